// The validator itself and its constraint file, which lies beside the media catalogue: Media.dat for Media.cat.
#include <algorithm>
#include <cstring>

#include "engine/base/TKV_SharedFile.h"
#include "engine/media/TKV_Media.h"
#include "engine/preferences/TKV_Preference.h"
#include "engine/validation/TKV_Validation.h"

namespace {

struct FileHeader {
    LONG groupCount;
    DWORD reserved[2];
};
static_assert(sizeof(FileHeader) == 12);

struct GroupHeader {
    WORD mode;
    SHORT current;
    DWORD entryCount;
};
static_assert(sizeof(GroupHeader) == 8);

constexpr DWORD kMostEntries = 65535;

// Takes the next record off the file. What is left of one that the file cuts is dropped.
template <typename Record>
bool TakeRecord(std::string_view& bytes, Record& record) {
    const bool whole = bytes.size() >= sizeof record;
    if (whole) std::memcpy(&record, bytes.data(), sizeof record);
    bytes.remove_prefix(whole ? sizeof record : bytes.size());
    return whole;
}

struct EmptyCatalogue : TKV_Media {
    EmptyCatalogue() { clearCatalogue(); }
};

}  // namespace

TKV_Validation::TKV_Validation(const TKV_Media* media, bool skipFile) : _media(media) {
    if (!media) return;
    if (!skipFile) {
        WideText path(media->getCataloguePath());
        if (path.size() < 5) return;
        path.replace(path.size() - 3, 2, TEXT("da"));
        _constraintFilePath = path;
        loadConstraintFile();
    }
    if (_status == 0) addBuiltInRules();
    _status = 0;  // a validator without its file allows everything
}

const TKV_Media& TKV_Validation::_catalogue() const {
    static const EmptyCatalogue none;
    return _media ? *_media : none;
}

void TKV_Validation::setPreference(const TKV_Preference* preference) {
    _preference = preference;
    if (preference)
        _currentMediaName = preference->getJobMediumName();
    else
        _status = kNoPreference;
}

// A file that ends early keeps what it has; the rules that a group announces and lacks are empty ones.
void TKV_Validation::loadConstraintFile() {
    const FileHandle file = OpenSharedFile(_constraintFilePath);
    if (!file) {
        _status = kCannotOpen;
        return;
    }
    std::string content;
    FileHeader header;
    const bool readable = ReadAll(file, content);
    std::string_view bytes = content;
    _status = kShortRead;
    if (!readable || !TakeRecord(bytes, header)) return;

    _groups.resize(SettingGroup::count);
    bool complete = true;
    for (LONG index = 0; index < std::min<LONG>(header.groupCount, SettingGroup::count); ++index) {
        GroupHeader head;
        if (!TakeRecord(bytes, head) || head.entryCount > kMostEntries) return;
        ConstraintGroup& group = _groups[index];
        group.mode = head.mode;
        group.current = head.current;
        group.saved = head.current;
        group.entries.resize(head.entryCount);
        for (ConstraintEntry& entry : group.entries)
            complete = TakeRecord(bytes, entry);
    }
    if (complete) _status = 0;
}
