/*
 * Reads and changes ini files as whole texts, and keeps parsed texts in memory for as long as the
 * file on disk has the same version. Readers share the lock `files`, while a change holds it alone
 * from opening to writing. A change does not update the memory; the next read finds another
 * version and parses again.
 */
#include "profile/ini_file.h"

#include <sys/stat.h>

#include <ctime>
#include <map>
#include <mutex>
#include <shared_mutex>

#include "files/open_file.h"
#include "text/case.h"
#include "text/codepage.h"
#include "text/utf16.h"

namespace platform {
namespace {

constexpr DWORD kShared = FILE_SHARE_READ | FILE_SHARE_WRITE;

// Readers never see a file that is half written.
std::shared_mutex files;

// Changes whenever the file's content does.
struct Version {
    ino_t file;
    off_t size;
    timespec changed;
    bool operator==(const Version& other) const {
        return file == other.file && size == other.size && changed.tv_sec == other.changed.tv_sec &&
               changed.tv_nsec == other.changed.tv_nsec;
    }
};

// Asks the open file and not its path, so the version belongs to the file that is then read, even
// if the path is given to another.
Version versionOf(const OpenFile& file) {
    struct stat status = {};
    fstat(file.descriptor(), &status);
    return {status.st_ino, status.st_size, status.st_ctim};
}

// A change within the same tick of the disk's clock would leave the version as it is. Only a version that the clock has
// left behind tells a later change apart.
bool isSettled(const Version& version) {
    timespec now;
    clock_gettime(CLOCK_REALTIME_COARSE, &now);
    // Strictly later: a file changed in the current tick, or stamped in the future, is not settled
    // and is parsed again at each read.
    return now.tv_sec != version.changed.tv_sec ? now.tv_sec > version.changed.tv_sec
                                                : now.tv_nsec > version.changed.tv_nsec;
}

class ReadFiles {
  public:
    // The caller shares ownership, so its text outlives a replacement by remember.
    std::shared_ptr<const IniText> find(const std::u16string& path, const Version& version) {
        std::shared_lock guard(_lock);
        const auto known = _texts.find(path);
        return known != _texts.end() && known->second.version == version ? known->second.text : nullptr;
    }
    void remember(const std::u16string& path, const Version& version, std::shared_ptr<const IniText> text) {
        std::unique_lock guard(_lock);
        _texts[path] = {version, std::move(text)};
    }

  private:
    struct Known {
        Version version;
        std::shared_ptr<const IniText> text;
    };
    std::shared_mutex _lock;
    std::map<std::u16string, Known, NameOrder> _texts;
};

std::string contentOf(OpenFile& file) {
    std::string bytes(file.size(), '\0');
    DWORD read;
    file.read(bytes.data(), static_cast<DWORD>(bytes.size()), read);
    bytes.resize(read);
    return bytes;
}

bool isUtf16(std::string_view bytes) { return bytes.starts_with(kUtf16Mark); }

IniText parse(std::string_view bytes) {
    return IniText(isUtf16(bytes) ? fromUtf16Bytes(bytes.substr(kUtf16Mark.size())) : fromAnsi(bytes));
}

std::u16string pathOf(std::u16string_view name) {
    // "win.ini" becomes C:\Windows\win.ini, while a name with a slash, backslash or colon stays as
    // it is.
    const bool bare = name.find_first_of(u"\\/:") == name.npos;
    return (bare ? u"C:\\Windows\\" : u"") + std::u16string(name);
}

}  // namespace

std::shared_ptr<const IniText> readIniFile(std::u16string_view name) {
    static ReadFiles known;
    std::shared_lock guard(files);
    const std::u16string path = pathOf(name);
    const auto file = openFile(path, {.share = kShared});
    if (!file) return nullptr;
    const Version version = versionOf(*file);
    if (auto text = known.find(path, version)) return text;
    // Must come before the reading. Asked afterwards, the clock could have moved on past a change
    // made in the meantime with the same stamp, and the old text would be kept as current.
    const bool settled = isSettled(version);
    auto text = std::make_shared<const IniText>(parse(contentOf(*file)));
    if (settled) known.remember(path, version, text);
    return text;
}

// Returns 0 or the error code of the step that failed.
DWORD changeIniFile(std::u16string_view name, bool create, const std::function<void(IniText&)>& change) {
    std::unique_lock guard(files);
    const auto file = openFile(pathOf(name), {.access = GENERIC_READ | GENERIC_WRITE,
                                              .share = kShared,
                                              .disposition = create ? OPEN_ALWAYS : OPEN_EXISTING});
    if (!file) return GetLastError();
    const std::string old = contentOf(*file);
    IniText ini = parse(old);
    change(ini);
    const std::u16string text = ini.text();
    // The file keeps its encoding; a new one has no mark yet and is written as ANSI.
    const std::string bytes = isUtf16(old) ? std::string(kUtf16Mark) + utf16Bytes(text) : toAnsi(text);
    // Equal bytes are not written, so the version stays and remembered texts remain valid.
    if (bytes == old) return 0;

    // The room is taken first: on a full disk the file keeps what it had.
    if (DWORD error = file->resize(bytes.size())) return error;
    uint64_t position;
    DWORD written;
    // Reading has moved the position, so writing must go back to the start.
    file->seek(0, FILE_BEGIN, position);
    return file->write(bytes.data(), static_cast<DWORD>(bytes.size()), written);
}

}  // namespace platform
