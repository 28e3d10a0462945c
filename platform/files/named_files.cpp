// Files and folders by their names: attributes, copies, temporary names.
#include <sys/stat.h>
#include <windows.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <chrono>
#include <string>
#include <vector>

#include "files/access_lists.h"
#include "files/file_status.h"
#include "files/open_file.h"
#include "files/path.h"
#include "kernel/faults.h"
#include "text/codepage.h"

using namespace platform;

namespace {

constexpr size_t kLongestFolder = 247;  // leaves room for an 8.3 name

// Copies in blocks from the current positions until a read gives nothing; answers 0 or the first
// error.
DWORD copyContents(OpenFile& source, OpenFile& copy) {
    std::vector<char> block(64 * 1024);
    while (true) {
        DWORD count, written;
        if (DWORD error = source.read(block.data(), static_cast<DWORD>(block.size()), count)) return error;
        if (count == 0) return 0;
        if (DWORD error = copy.write(block.data(), count, written)) return error;
    }
}

}  // namespace

BOOL WINAPI DeleteFileW(LPCWSTR name) {
    if (DWORD error = plannedFault("DeleteFileW", name)) return failed(error, FALSE);
    const RealPath file = realPath(name);
    DWORD error = file.error;
    if (!error) error = mayUse(file.path, "change") ? deleteFile(file.path) : ERROR_ACCESS_DENIED;
    if (error) return failed(error, FALSE);
    // Forgotten after the deletion has succeeded, so that a later file of this name inherits from
    // its folder instead of getting the old list.
    setAccessList(file.path, std::nullopt);
    return TRUE;
}

BOOL WINAPI DeleteFileA(LPCSTR name) { return DeleteFileW(fromAnsi(name).c_str()); }

BOOL WINAPI CopyFileW(LPCWSTR existing, LPCWSTR copy, BOOL failIfExists) {
    // Both names form the subject, so a planned fault can aim at either.
    if (DWORD error = plannedFault("CopyFileW", existing + std::u16string(u"\n") + copy)) return failed(error, FALSE);
    const DWORD shared = FILE_SHARE_READ | FILE_SHARE_WRITE;
    const auto source = openFile(existing, {.share = shared});
    if (!source) return FALSE;
    // Must come before the target is opened: CREATE_ALWAYS would empty the source if both names
    // led to the same file.
    if (realPath(existing).path == realPath(copy).path) return failed(ERROR_SHARING_VIOLATION, FALSE);
    const auto target = openFile(
        copy, {.access = GENERIC_WRITE, .share = shared, .disposition = failIfExists ? CREATE_NEW : CREATE_ALWAYS});
    if (!target) return FALSE;
    if (DWORD error = copyContents(*source, *target)) return failed(error, FALSE);

    // The copy is as old and as read-only as its source.
    struct stat status;
    // This follows the copying because each write would renew the time of change. The mode can
    // lose its write bits here, as the target is already open.
    fstat(source->descriptor(), &status);
    const timespec times[] = {status.st_atim, status.st_mtim};
    futimens(target->descriptor(), times);
    fchmod(target->descriptor(), status.st_mode);
    return TRUE;
}

BOOL WINAPI MoveFileExW(LPCWSTR existing, LPCWSTR name, DWORD flags) {
    if (DWORD error = plannedFault("MoveFileExW", existing + std::u16string(u"\n") + name)) return failed(error, FALSE);
    const RealPath from = realPath(existing), to = realPath(name);
    if (from.error) return failed(from.error, FALSE);
    // A target that doesn't exist yet is the usual case; its path is then filled in all the same
    // and used below.
    if (to.path.empty() || (to.error && to.error != ERROR_FILE_NOT_FOUND)) return failed(to.error, FALSE);
    // The source needs "change" since it vanishes from its place. A new target needs "add" in its
    // folder, while an existing one needs "change" itself.
    const bool isAllowed =
        mayUse(from.path, "change") && (to.error ? mayUse(to.path.parent_path(), "add") : mayUse(to.path, "change"));
    if (!isAllowed) return failed(ERROR_ACCESS_DENIED, FALSE);
    if (DWORD error = moveFile(from.path, to.path, flags & MOVEFILE_REPLACE_EXISTING)) return failed(error, FALSE);
    // After the move, so that a failed one leaves both lists as they were.
    moveAccessList(from.path, to.path);
    return TRUE;
}

DWORD WINAPI GetFileAttributesW(LPCWSTR name) {
    if (DWORD error = plannedFault("GetFileAttributesW", name)) return failed(error, INVALID_FILE_ATTRIBUTES);
    const RealPath file = realPath(name);
    if (file.error) return failed(file.error, INVALID_FILE_ATTRIBUTES);
    if (!mayUse(file.path, "read")) return failed(ERROR_ACCESS_DENIED, INVALID_FILE_ATTRIBUTES);
    struct stat status;
    if (stat(file.path.c_str(), &status) < 0) return failed(errorFrom(errno), INVALID_FILE_ATTRIBUTES);
    return attributesOf(status);
}

BOOL WINAPI SetFileAttributesW(LPCWSTR name, DWORD attributes) {
    if (DWORD error = plannedFault("SetFileAttributesW", name)) return failed(error, FALSE);
    const RealPath file = realPath(name);
    if (file.error) return failed(file.error, FALSE);
    struct stat status;
    if (stat(file.path.c_str(), &status) < 0) return failed(errorFrom(errno), FALSE);
    // Files in a read-only folder can still be created and changed, so only files take the attribute.
    if (S_ISDIR(status.st_mode)) return TRUE;
    // Setting the attribute takes the write bits from everybody, but clearing it gives back the
    // owner's alone: 0666 becomes 0444 and then 0644. That one bit is what attributesOf looks at.
    const mode_t readOnly = status.st_mode & ~(S_IWUSR | S_IWGRP | S_IWOTH);
    const mode_t mode = (attributes & FILE_ATTRIBUTE_READONLY) ? readOnly : status.st_mode | S_IWUSR;
    return chmod(file.path.c_str(), mode) < 0 ? failed(errorFrom(errno), FALSE) : TRUE;
}

BOOL WINAPI CreateDirectoryW(LPCWSTR name, LPSECURITY_ATTRIBUTES security) {
    if (DWORD error = plannedFault("CreateDirectoryW", name)) return failed(error, FALSE);
    if (fullPath(name).size() > kLongestFolder) return failed(ERROR_FILENAME_EXCED_RANGE, FALSE);
    const RealPath folder = realPath(name);
    // Here finding the path is the failure; "not found" is the one error that lets the call go on.
    if (!folder.error) return failed(ERROR_ALREADY_EXISTS, FALSE);
    if (folder.error != ERROR_FILE_NOT_FOUND) return failed(folder.error, FALSE);
    if (!mayUse(folder.path.parent_path(), "add")) return failed(ERROR_ACCESS_DENIED, FALSE);
    // Something else may have made the folder since the check above, so EEXIST gets the same
    // answer as there.
    if (mkdir(folder.path.c_str(), 0777) < 0)
        return failed(errno == EEXIST ? ERROR_ALREADY_EXISTS : errorFrom(errno), FALSE);
    // A descriptor without a list leaves the folder inheriting, just as no security attributes do.
    if (security) setAccessList(folder.path, accessListIn(security->lpSecurityDescriptor));
    return TRUE;
}

UINT WINAPI GetTempFileNameW(LPCWSTR folder, LPCWSTR prefix, UINT unique, LPWSTR name) {
    if (DWORD error = plannedFault("GetTempFileNameW", folder)) return failed(error, 0u);
    const RealPath real = realPath(folder);
    if (real.error || !std::filesystem::is_directory(real.path)) return failed(ERROR_DIRECTORY, 0u);
    std::u16string start = folder;
    if (!start.ends_with(u'\\')) start += u'\\';
    start += std::u16string_view(prefix).substr(0, 3);
    // The size of the literal includes its terminator, 9 in all, so folder, backslash and prefix
    // may take up to 251 characters.
    if (start.size() + std::size(u"FFFF.tmp") > MAX_PATH) return failed(ERROR_BUFFER_OVERFLOW, 0u);

    // Writes the number in hexadecimal without leading zeros: 26 leaves the remainder 10, "A",
    // then 1, giving "1A". The caller's buffer must have room for MAX_PATH characters.
    const auto write = [&](UINT number) {
        static constexpr char16_t kDigits[] = u"0123456789ABCDEF";
        std::u16string digits;
        for (; number > 0 || digits.empty(); number /= 16)
            digits.insert(digits.begin(), kDigits[number % 16]);
        const std::u16string whole = start + digits + u".tmp";
        name[whole.copy(name, whole.size())] = 0;
    };
    // With a number from the caller, the name is just composed; no file is made and none is looked
    // for.
    if (unique & 0xFFFF) {
        write(unique & 0xFFFF);
        return unique;
    }
    // Shared by all threads and started from the clock at the first call that gets here. It wraps
    // at 16 bits, and 0 is skipped below because that answer means failure.
    static std::atomic<uint16_t> next = std::chrono::system_clock::now().time_since_epoch().count() / 1'000'000;
    for (int tries = 0; tries < 0xFFFF; ++tries) {
        const uint16_t number = ++next;
        if (number == 0) continue;
        write(number);
        // CREATE_NEW tests and creates in one step, so two callers cannot get the same name. The
        // file is closed at once and stays behind, empty, to hold the name.
        if (openFile(name, {.access = GENERIC_WRITE, .disposition = CREATE_NEW})) return number;
        // A taken name leads to the next number; another error ends the search, with the last
        // error kept for the caller.
        if (GetLastError() != ERROR_FILE_EXISTS) return 0;
    }
    return 0;
}

UINT WINAPI GetTempFileNameA(LPCSTR folder, LPCSTR prefix, UINT unique, LPSTR name) {
    WCHAR wide[MAX_PATH];
    const UINT number = GetTempFileNameW(fromAnsi(folder).c_str(), fromAnsi(prefix).c_str(), unique, wide);
    // Copies at most 259 bytes and then the terminator, so the caller needs a buffer of MAX_PATH
    // bytes. On failure it stays untouched.
    if (number) name[toAnsi(wide).copy(name, MAX_PATH - 1)] = 0;
    return number;
}
