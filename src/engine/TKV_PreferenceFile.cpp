// The current format of the preferences files.
#include "engine/TKV_Media.h"
#include "engine/TKV_Preference.h"
#include "engine/TKV_PreferenceSections.h"
#include "engine/TKV_SharedFile.h"

namespace {

constexpr std::string_view kMagic = "WN648";  // the last digit is the format's version
// Only these four characters decide that a file is in the current format, so another version digit
// is accepted too. The reader still has to skip all five.
constexpr size_t kMagicSize = 4;

// Adds up the lengths of all texts in a section.
struct TextLengths {
    // This leaves out the fields that only legacy files hold, so that the sum covers just what the
    // writer puts out.
    static constexpr bool isLegacy = false;

    template <typename... Fields>
    void operator()(const Fields&... fields) {
        (_add(fields), ...);
    }
    size_t units = 0;

  private:
    // For a WideField this overload wins over the template below, which takes every other type,
    // NarrowField included, and adds nothing.
    void _add(const WideField& text) { units += text.length(); }
    template <typename Field>
    void _add(const Field&) {}
};

// The length that the job-settings section declares in its first field. Nobody relies on it.
DWORD JobSettingsLength(const JobSettingsRecord& job) {
    // Texts of 10 units in all give a declared length of 176.
    constexpr size_t kWithoutTexts = 166;
    TextLengths texts;
    JobSettingsFields(texts, job);
    return static_cast<DWORD>(kWithoutTexts + texts.units);
}

CatalogueSnapshot SnapshotOf(const TKV_Media& catalogue) {
    CatalogueSnapshot snapshot;
    snapshot.title = catalogue.getCatalogueTitle();
    snapshot.currentMedium = catalogue.getCurrentMediumName();
    for (LONG index = 0; index < catalogue.getMediaCount(); ++index)
        snapshot.media.push_back(catalogue.getMediumRecord(index));
    return snapshot;
}

}  // namespace

// The whole file behind its magic, for reading as well as for writing.
template <typename File>
void TKV_Preference::_currentFormat(File& file, CatalogueSnapshot& catalogue) {
    // When writing, this value goes into the file; when reading, the file's number replaces it and
    // is then dropped. It must still be read, because the fields behind it carry no names and are
    // found by their order alone.
    DWORD declaredLength = JobSettingsLength(_jobSettings);
    file(declaredLength);
    JobSettingsFields(file, _jobSettings);
    OptionCheckFields(file, _options);
    file(_narrowBooks, _sheetOrder);
    PdfFields(file, _pdf);
    CatalogueFields(file, catalogue);
    CustomInsertionFields(file, _customInsertion);
    TemplateFields(file, _templates);
    TrailerFields(file, _options);
}

void TKV_Preference::save() {
    _status = 0;
    if (_savePath.empty()) return;
    CatalogueSnapshot catalogue;
    // Without a catalogue the snapshot stays empty and a count of 0 is written, which keeps the
    // later sections in their place.
    if (_media) catalogue = SnapshotOf(*_media);
    FieldWriter content;
    content.raw(kMagic);
    _currentFormat(content, catalogue);

    // The file is created only when the content is complete in memory, so running out of memory
    // while building it leaves the old file as it was.
    const FileHandle file = CreateSharedFile(_savePath);
    if (file && !WriteAll(file, content.bytes())) _status = kIncompleteFile;
}

void TKV_Preference::load(WideView secondPath) {
    _status = 0;
    if (_loadPath.empty()) return;
    // A missing file is no error: the settings in memory stay and the status remains 0. The second
    // path is tried only when the first file exists but cannot be opened.
    if (GetFileAttributesW(_loadPath.c_str()) == INVALID_FILE_ATTRIBUTES) {
        deleteStaleTicketFiles(0);
        return;
    }
    FileHandle file = OpenSharedFile(_loadPath);
    if (!file && !secondPath.empty()) file = OpenSharedFile(secondPath);
    if (!file) return;

    std::string bytes;
    if (!ReadAll(file, bytes))
        _status = kIncompleteFile;
    else if (bytes.starts_with(kMagic.substr(0, kMagicSize)))
        _loadCurrent(bytes);
    else
        loadLegacy();
}

// What the format does not hold stays as it is in memory.
void TKV_Preference::_loadCurrent(std::string_view bytes) {
    FieldReader<false> file(bytes);
    file.raw(kMagic.size());
    CatalogueSnapshot catalogue;
    // Both texts start out empty, so that what they hold afterwards can only come from this file.
    _customInsertion.text.clear();
    _customInsertion.filePath.clear();
    _currentFormat(file, catalogue);
    _takeCatalogue(catalogue);
    // This has to follow the reading of both values, since the PDF setting overrules the sheet
    // order that the file holds.
    if (_pdf.lastSheetFirst) _sheetOrder = kLastSheetFirst;
    // 25 and 400 are still accepted, while 24 and 401 become 100. So does the 0 that a file ending
    // before its trailer yields.
    if (_options.scalingPercent < 25 || _options.scalingPercent > 400) _options.scalingPercent = 100;
}

void TKV_Preference::_takeCatalogue(CatalogueSnapshot& catalogue) {
    // The list is moved, not copied, so the snapshot's media must not be used after this call. An
    // empty title leaves the name as it was.
    _userMedia = std::move(catalogue.media);
    if (!catalogue.title.empty()) _languageName = catalogue.title;
}

DWORD TKV_Preference::saveWithSize() {
    save();
    // The size is kept because readSavedFile hands out the bytes only to a caller who names this
    // same number.
    return _recordedSize = _status == 0 ? getAltFileSize() : 0;
}

DWORD TKV_Preference::getAltFileSize() const {
    const FileHandle file = OpenSharedFile(_loadPath);
    const DWORD size = file ? GetFileSize(file.get(), nullptr) : 0;
    return size == INVALID_FILE_SIZE ? 0 : size;
}

void TKV_Preference::readSavedFile(void* bytes, DWORD size) const {
    std::string content;
    const FileHandle file = OpenSharedFile(_loadPath);
    // The caller's buffer must have room for the given size. It stays untouched, without a report,
    // when that is not the recorded size or the file has changed its length since.
    if (size != _recordedSize || !file || !ReadAll(file, content) || content.size() != size) return;
    content.copy(static_cast<char*>(bytes), size);
}
