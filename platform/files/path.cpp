/*
 * Translates Windows paths into paths on the real disk, where case matters. split cuts a name into
 * a root and cleaned parts, starting from the current folder where the name is relative; join puts
 * them together again, which is all that fullPath does, without looking at the disk. realPath
 * hands the parts to find, which tries the spelling as given, then the remembered spellings, and
 * at last searches folder by folder. The current folder and the remembered spellings are shared by
 * all calls.
 */
#include "files/path.h"

#include <dirent.h>
#include <unistd.h>

#include <algorithm>
#include <memory>
#include <mutex>
#include <shared_mutex>
#include <span>
#include <unordered_map>
#include <vector>

#include "kernel/computer.h"
#include "text/case.h"
#include "text/utf8.h"

namespace platform {
namespace {

constexpr size_t kLongestPart = 255;

// After split without an error, names holds no empty part, "." or "..". With an error the other
// fields mean nothing.
struct Parts {
    std::u16string root{};  // "C:" or "\\server\share"
    std::vector<std::u16string> names{};
    bool asFolder = false;  // ends with a separator: only a folder is meant
    DWORD error = 0;
};

const Parts kDrive = {.root = u"C:"};
Parts currentFolder = kDrive;

bool isSeparator(char16_t unit) { return unit == '\\' || unit == '/'; }

bool isAllowed(std::u16string_view name) {
    return name.size() <= kLongestPart && std::ranges::none_of(name, [](char16_t unit) {
               return unit < 32 || std::u16string_view(u"<>:\"|?*").find(unit) != std::u16string_view::npos;
           });
}

// "NUL", "com1.txt" and their like name devices in every folder, never files.
bool isDevice(std::u16string_view name) {
    // Only the text before the first full stop counts, without blanks at its end: "nul .txt"
    // becomes "nul". When nothing but blanks is left, npos + 1 gives 0 and the name becomes empty.
    name = name.substr(0, name.find(u'.'));
    name = name.substr(0, name.find_last_not_of(u' ') + 1);
    for (std::u16string_view device : {u"CON", u"PRN", u"AUX", u"NUL"})
        if (sameName(name, device)) return true;
    return name.size() == 4 && name[3] >= '1' && name[3] <= '9' &&
           (sameName(name.substr(0, 3), u"COM") || sameName(name.substr(0, 3), u"LPT"));
}

// Cuts the text up to the next separator and drops that separator: "a\b" gives "a" and leaves "b".
// Both "a" and "a\" leave nothing, so split must note a separator at the end beforehand.
std::u16string_view takePart(std::u16string_view& text) {
    const size_t length = std::ranges::find_if(text, isSeparator) - text.begin();
    std::u16string_view part = text.substr(0, length);
    text.remove_prefix(std::min(length + 1, text.size()));
    return part;
}

// Windows drops one full stop at the end of a folder's name, and all full stops and blanks at the end of the path.
std::u16string_view withoutIgnoredEnd(std::u16string_view name, bool last) {
    // A part of nothing but full stops and blanks becomes empty, because npos + 1 is 0.
    if (last) return name.substr(0, name.find_last_not_of(u". ") + 1);
    if (name.ends_with(u'.') && !name.ends_with(u"..")) name.remove_suffix(1);
    return name;
}

// Example: "Temp.\.\b.txt. " gives the names "Temp" and "b.txt". The first loses its full stop,
// "." becomes empty and is skipped, and the last part loses its whole tail.
Parts split(std::u16string_view name) {
    Parts path;
    if (name.empty()) return {.error = ERROR_PATH_NOT_FOUND};
    path.asFolder = isSeparator(name.back());
    if (name.size() >= 2 && isSeparator(name[0]) && isSeparator(name[1])) {
        name.remove_prefix(2);
        const std::u16string server(takePart(name)), share(takePart(name));
        // The server "." is refused because "\\.\" leads to devices, not to a share.
        if (server.empty() || share.empty() || server == u"." || !isAllowed(server) || !isAllowed(share))
            return {.error = ERROR_INVALID_NAME};
        path.root = u"\\\\" + server + u"\\" + share;
    } else if (name.size() >= 2 && name[1] == ':') {
        path.root = {upperCase(name[0]), u':'};
        if (path.root[0] < 'A' || path.root[0] > 'Z') return {.error = ERROR_INVALID_NAME};
        // What follows the drive starts at its root, with or without a separator: "c:a.txt" means
        // C:\a.txt.
        name.remove_prefix(2);
    } else {
        path.root = currentFolder.root;
        // "\a.txt" takes only the drive or share from the current folder, "a.txt" its names too.
        if (!isSeparator(name[0])) path.names = currentFolder.names;
    }
    while (!name.empty()) {
        std::u16string_view part = takePart(name);
        if (part == u"..") {
            // At the root ".." has nowhere to go and is dropped, so a name can't climb out of its
            // drive or share.
            if (!path.names.empty()) path.names.pop_back();
            continue;
        }
        // In "Temp.\" the part is a folder's name although no text follows it, hence the second
        // condition.
        part = withoutIgnoredEnd(part, name.empty() && !path.asFolder);
        if (part.empty()) continue;
        if (!isAllowed(part)) return {.error = ERROR_INVALID_NAME};
        if (isDevice(part)) return {.error = ERROR_FILE_NOT_FOUND};
        path.names.emplace_back(part);
    }
    return path;
}

std::u16string join(const Parts& path) {
    std::u16string whole = path.root;
    for (const std::u16string& name : path.names)
        whole += u'\\' + name;
    // Only a bare root ends with a backslash: "C:\", but "C:\Temp". FindFirstFileW recognises a
    // root by this.
    if (path.names.empty()) whole += u'\\';
    return whole;
}

bool exists(const std::string& path) { return access(path.c_str(), F_OK) == 0; }

// How the disk spells paths that were asked for in another spelling. An entry holds as long as its file exists.
class Spellings {
  public:
    std::string find(const std::string& asked) {
        std::shared_lock guard(_lock);
        auto entry = _known.find(asked);
        // An entry whose file is gone counts as unknown. It stays until remember overwrites it
        // after the next successful search.
        return entry != _known.end() && exists(entry->second) ? entry->second : std::string();
    }
    void remember(const std::string& asked, const std::string& real) {
        std::unique_lock guard(_lock);
        _known[asked] = real;
    }
    void forget() {
        std::unique_lock guard(_lock);
        _known.clear();
    }

  private:
    std::shared_mutex _lock;
    std::unordered_map<std::string, std::string> _known;
} spellings;

const Resident forgetting([] {},
                          [] {
                              spellings.forget();
                              currentFolder = kDrive;
                          });

// The name under which the folder holds the file; empty when it holds none.
std::string nameInFolder(const std::string& folder, std::u16string_view asked) {
    const std::unique_ptr<DIR, int (*)(DIR*)> listing(opendir(folder.c_str()), closedir);
    std::string byShortName;
    // A folder that can't be opened gives a null listing: the loop ends at once and the answer is
    // empty.
    while (const dirent* entry = listing ? readdir(listing.get()) : nullptr) {
        const std::u16string name = wide(entry->d_name);
        if (sameName(name, asked)) return entry->d_name;
        // An 8.3 match is only kept in mind, since a later entry may bear the very name asked for,
        // and that one wins. Without "~" in the name, no short names are worked out.
        if (asked.find(u'~') != asked.npos && sameName(shortName(name), asked)) byShortName = entry->d_name;
    }
    return byShortName;
}

struct Found {
    std::string path;
    DWORD error;
};

// Calls itself for the folder until a spelling exists or is known, then corrects one part on each
// way back. With "c/Temp/a.txt" on disk, "c/temp/A.TXT" first finds "c/Temp", then lists it and
// finds "a.txt".
Found find(const std::string& root, std::span<const std::u16string> names) {
    std::string asked = root;
    for (const std::u16string& name : names)
        asked += '/' + utf8(name);
    if (exists(asked)) return {asked, 0};
    if (names.empty()) return {asked, ERROR_PATH_NOT_FOUND};

    if (std::string known = spellings.find(asked); !known.empty()) return {known, 0};

    const Found folder = find(root, names.first(names.size() - 1));
    const std::string last = utf8(names.back());
    if (folder.error || !std::filesystem::is_directory(folder.path))
        return {folder.path + '/' + last, ERROR_PATH_NOT_FOUND};
    const std::string held = nameInFolder(folder.path, names.back());
    if (held.empty()) return {folder.path + '/' + last, ERROR_FILE_NOT_FOUND};
    // Each folder on the way was remembered by its own call, so other files in it are found
    // without listing its parents again.
    spellings.remember(asked, folder.path + '/' + held);
    return {folder.path + '/' + held, 0};
}

// Where a drive or a share lies. Servers and shares are found in any case because their folders are in lower case.
std::string rootFolder(std::u16string_view root) {
    std::u16string folder;
    if (root.ends_with(u':'))
        folder = root.substr(0, 1);
    else
        folder = u"network/" + std::u16string(root.substr(2));
    // "C:" becomes "c", and "\\Server\Share" becomes "network/server/share".
    for (char16_t& unit : folder)
        unit = unit == '\\' ? u'/' : lowerCase(unit);
    return (computerFolder() / utf8(folder)).string();
}

}  // namespace

RealPath realPath(std::u16string_view name) {
    const Parts parts = split(name);
    if (parts.error) return {{}, parts.error};
    // MAX_PATH is 260 and counts the zero at the end, so 259 characters are the most that pass.
    if (join(parts).size() >= MAX_PATH) return {{}, ERROR_PATH_NOT_FOUND};
    Found found = find(rootFolder(parts.root), parts.names);
    if (found.error && parts.root.starts_with(u'\\') && !exists(rootFolder(parts.root)))
        found.error = ERROR_BAD_NET_NAME;
    if (!found.error && parts.asFolder && !std::filesystem::is_directory(found.path)) found.error = ERROR_DIRECTORY;
    return {std::move(found.path), found.error};
}

std::u16string fullPath(std::u16string_view name) {
    const Parts parts = split(name);
    return parts.error ? std::u16string() : join(parts);
}

// The name must have been checked before, as SetCurrentDirectoryW does, because a refused one
// would leave an empty root. A relative name is still split against the old folder, which is
// replaced only afterwards.
void setCurrentFolder(std::u16string_view name) { currentFolder = split(name); }

// Stored paths hold these names, so they must not depend on what else the folder holds: always the form that Windows
// itself takes once the simple ones are used up, two letters and a hash.
std::u16string shortName(std::u16string_view name) {
    constexpr std::u16string_view kAllowed = u"ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789!#$%&'()-@^_`{}~";
    const std::u16string upper = upperCase(name);
    const std::u16string_view whole = upper;
    // Without a full stop rfind gives npos, and the cut falls at the end: all is base and the
    // extension is empty.
    const size_t dot = std::min(whole.rfind(u'.'), whole.size());
    const std::u16string_view base = whole.substr(0, dot), extension = whole.substr(std::min(dot + 1, whole.size()));
    const auto isShort = [&](std::u16string_view part, size_t longest) {
        return part.size() <= longest && part.find_first_not_of(kAllowed) == part.npos;
    };
    // "a.b.txt" isn't short: its base "a.b" holds a full stop, which isn't in kAllowed.
    if (!base.empty() && isShort(base, 8) && isShort(extension, 3)) return {};

    const auto allowedStart = [&](std::u16string_view part, size_t length) {
        std::u16string start;
        for (char16_t unit : part)
            if (start.size() < length && kAllowed.find(unit) != kAllowed.npos) start += unit;
        return start;
    };
    uint32_t hash = 2166136261u;
    // Runs over the upper-case name, so every spelling of a name gets the same short one. The
    // unsigned product may wrap.
    for (char16_t unit : whole)
        hash = (hash ^ unit) * 16777619u;
    std::u16string made = allowedStart(base, 2);
    for (int digit = 0; digit < 4; ++digit, hash /= 36)
        made += kAllowed[hash % 36];
    // Two letters at most, four digits, "~" and a figure from 1 to 9 keep the base within 8. "my
    // notes.html" becomes "MY", four digits, "~", a figure and ".HTM".
    made += {u'~', static_cast<char16_t>('1' + hash % 9)};
    if (const std::u16string end = allowedStart(extension, 3); !end.empty()) made += u'.' + end;
    return made;
}

}  // namespace platform
