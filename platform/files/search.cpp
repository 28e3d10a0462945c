// Searching a folder by a pattern.
#include <sys/stat.h>
#include <windows.h>

#include <algorithm>
#include <filesystem>
#include <string>
#include <vector>

#include "files/file_status.h"
#include "files/path.h"
#include "kernel/faults.h"
#include "kernel/objects.h"
#include "text/case.h"
#include "text/codepage.h"
#include "text/utf8.h"

using namespace platform;

namespace {

// "*" stands for any text and "?" for at most one character; a full stop before "*" may also stand for none, so that
// "*.*" finds every name.
bool matches(std::u16string_view pattern, std::u16string_view name) {
    // "*.*" finds "README" like this: the first "*" takes all six letters, the full stop meets an
    // empty name with only "*" behind it, and that "*" takes nothing.
    if (pattern.empty()) return name.empty();
    const std::u16string_view rest = pattern.substr(1);
    switch (pattern[0]) {
        case '*':
            // Tries every length from nothing to the whole rest of the name, and the first that
            // lets the remaining pattern fit decides.
            for (size_t taken = 0; taken <= name.size(); ++taken)
                if (matches(rest, name.substr(taken))) return true;
            return false;
        case '?':
            return (!name.empty() && name[0] != '.' && matches(rest, name.substr(1))) ||
                   ((name.empty() || name[0] == '.') && matches(rest, name));
        case '.':
            if (name.empty()) return rest.find_first_not_of(u"*?") == rest.npos && matches(rest, name);
            [[fallthrough]];
        default:
            return !name.empty() && upperCase(pattern[0]) == upperCase(name[0]) && matches(rest, name.substr(1));
    }
}

// The whole result is gathered when the search begins, so files that come or go later don't change
// what the following calls deliver. next is the index of the entry to hand out next.
struct Search final : Object {
    std::vector<WIN32_FIND_DATAW> found;
    size_t next = 0;
};

// Cuts a name that is too long and leaves room for the zero, which goes right behind the copied
// characters.
void copyName(std::u16string_view name, WCHAR* field, size_t size) { field[name.copy(field, size - 1)] = 0; }

WIN32_FIND_DATAW describe(const std::filesystem::path& path, std::u16string_view name) {
    WIN32_FIND_DATAW data = {};
    struct stat file;
    // A file that vanished since the folder was listed is still reported, with its names and zeros
    // for the rest.
    if (stat(path.c_str(), &file) == 0) {
        data.dwFileAttributes = attributesOf(file);
        // These fields of stat hold no time of creation, so the earlier of the last status change
        // and the last write is given.
        data.ftCreationTime = fileTimeOf(std::min(file.st_ctim, file.st_mtim, [](const timespec& a, const timespec& b) {
            return a.tv_sec != b.tv_sec ? a.tv_sec < b.tv_sec : a.tv_nsec < b.tv_nsec;
        }));
        data.ftLastAccessTime = fileTimeOf(file.st_atim);
        data.ftLastWriteTime = fileTimeOf(file.st_mtim);
        const uint64_t size = S_ISDIR(file.st_mode) ? 0 : file.st_size;
        // The size goes out in two halves: 5 GiB gives 1 in the high one and 1073741824 in the low
        // one.
        data.nFileSizeHigh = static_cast<DWORD>(size >> 32);
        data.nFileSizeLow = static_cast<DWORD>(size);
    }
    copyName(name, data.cFileName, std::size(data.cFileName));
    copyName(shortName(name), data.cAlternateFileName, std::size(data.cAlternateFileName));
    return data;
}

// The folder's names that fit the pattern, by their long or their 8.3 form, in the order in which Windows lists them.
std::vector<std::u16string> listFolder(const std::filesystem::path& folder, std::u16string_view pattern, bool root) {
    std::vector<std::u16string> names;
    std::error_code ignored;
    // With the error code, a folder that can't be opened yields no entries instead of an
    // exception.
    for (const auto& entry : std::filesystem::directory_iterator(folder, ignored))
        names.push_back(wide(entry.path().filename().string()));
    std::ranges::sort(names, NameOrder());
    // Put in after sorting so that they come first. The filter below applies to them as well, so
    // "*.txt" drops both.
    if (!root) names.insert(names.begin(), {u".", u".."});
    std::erase_if(names, [&](const std::u16string& name) {
        const std::u16string alternate = shortName(name);
        // Because the short form counts too, "*.htm" also finds "page.html", whose 8.3 extension
        // is "HTM".
        return !matches(pattern, name) && (alternate.empty() || !matches(pattern, alternate));
    });
    return names;
}

WIN32_FIND_DATAA narrow(const WIN32_FIND_DATAW& wide) {
    WIN32_FIND_DATAA data = {};
    data.dwFileAttributes = wide.dwFileAttributes;
    data.ftCreationTime = wide.ftCreationTime;
    data.ftLastAccessTime = wide.ftLastAccessTime;
    data.ftLastWriteTime = wide.ftLastWriteTime;
    data.nFileSizeHigh = wide.nFileSizeHigh;
    data.nFileSizeLow = wide.nFileSizeLow;
    // At most one character less than the field is copied, and data began as zeros, so the text
    // stays terminated.
    toAnsi(wide.cFileName).copy(data.cFileName, std::size(data.cFileName) - 1);
    toAnsi(wide.cAlternateFileName).copy(data.cAlternateFileName, std::size(data.cAlternateFileName) - 1);
    return data;
}

}  // namespace

HANDLE WINAPI FindFirstFileW(LPCWSTR pattern, LPWIN32_FIND_DATAW data) {
    if (DWORD error = plannedFault("FindFirstFileW", pattern)) return failed(error, INVALID_HANDLE_VALUE);
    const std::u16string_view whole = pattern;
    // "C:\Temp\*.txt" is cut into "C:\Temp\" and "*.txt". The separator stays with the folder, so
    // realPath answers 267 when that name belongs to a file.
    const size_t nameStart = whole.find_last_of(u"\\/:") + 1;  // 0 when there is no folder
    const std::u16string folder(nameStart ? whole.substr(0, nameStart) : u".");
    const RealPath real = realPath(folder);
    // For realPath a missing last part is a missing file, but here that part is the folder to be
    // searched, so 2 becomes 3.
    if (real.error == ERROR_FILE_NOT_FOUND) return failed(ERROR_PATH_NOT_FOUND, INVALID_HANDLE_VALUE);
    if (real.error) return failed(real.error, INVALID_HANDLE_VALUE);

    auto search = std::make_shared<Search>();
    const bool root = fullPath(folder).ends_with(u'\\');
    for (const std::u16string& name : listFolder(real.path, whole.substr(nameStart), root))
        search->found.push_back(describe(real.path / utf8(name), name));
    // A search without a match gets no handle. Hence the first entry is there to be handed out
    // below.
    if (search->found.empty()) return failed(ERROR_FILE_NOT_FOUND, INVALID_HANDLE_VALUE);
    *data = search->found[search->next++];
    return openHandle(std::move(search));
}

HANDLE WINAPI FindFirstFileA(LPCSTR pattern, LPWIN32_FIND_DATAA data) {
    WIN32_FIND_DATAW wideData;
    const HANDLE search = FindFirstFileW(fromAnsi(pattern).c_str(), &wideData);
    // The caller's data stays untouched when the search fails, as wideData was never filled then.
    if (search != INVALID_HANDLE_VALUE) *data = narrow(wideData);
    return search;
}

BOOL WINAPI FindNextFileW(HANDLE handle, LPWIN32_FIND_DATAW data) {
    const auto search = objectOf<Search>(handle);
    if (!search) return FALSE;
    if (DWORD error = plannedFault("FindNextFileW")) return failed(error, FALSE);
    // next stays at the end, so every further call gets the same answer until the handle is
    // closed.
    if (search->next == search->found.size()) return failed(ERROR_NO_MORE_FILES, FALSE);
    *data = search->found[search->next++];
    return TRUE;
}

BOOL WINAPI FindNextFileA(HANDLE search, LPWIN32_FIND_DATAA data) {
    WIN32_FIND_DATAW wideData;
    if (!FindNextFileW(search, &wideData)) return FALSE;
    *data = narrow(wideData);
    return TRUE;
}

// The type is checked first, so that a handle to another kind of object isn't closed here.
BOOL WINAPI FindClose(HANDLE search) { return objectOf<Search>(search) && closeHandle(search); }
