// The folders that every computer has, and the one where a program is.
#include <shlobj.h>
#include <windows.h>

#include <filesystem>
#include <string>
#include <string_view>

#include "files/access_lists.h"
#include "files/path.h"
#include "kernel/computer.h"
#include "kernel/faults.h"
#include "system/environment.h"
#include "text/codepage.h"

using namespace platform;

namespace {

constexpr std::u16string_view kWindowsFolder = u"C:\\Windows";
constexpr std::u16string_view kCommonDataFolder = u"C:\\ProgramData";

// Every user may add to the common folder, and change only what they have made there.
void makeFolders() {
    // realPath gives a full path even when several folders are missing, and create_directories
    // makes them all.
    std::filesystem::create_directories(realPath(u"C:\\Windows\\Temp").path);
    setAccessList(realPath(kCommonDataFolder).path, "Creator change, Users add");
}
const Resident made(makeFolders, [] {});

// The length when the text fits, else the size that is needed.
template <typename Text, typename Unit>
DWORD deliver(const Text& text, Unit* buffer, DWORD size) {
    // The zero needs a place too: a text of 3 fits a size of 4 and answers 3, while a size of 3
    // answers 4 and leaves the buffer alone.
    if (text.size() >= size) return static_cast<DWORD>(text.size() + 1);
    buffer[text.copy(buffer, text.size())] = 0;
    return static_cast<DWORD>(text.size());
}

std::u16string withSeparator(std::u16string path) {
    if (!path.ends_with(u'\\')) path += u'\\';
    return path;
}

std::u16string temporaryFolder() {
    // The first variable with a valid path wins. An unset one counts as empty text, for which
    // fullPath answers empty. Whether the folder exists isn't checked.
    for (const char16_t* variable : {u"TMP", u"TEMP", u"USERPROFILE"})
        if (const std::u16string found = fullPath(environmentVariable(variable).value_or(u"")); !found.empty())
            return withSeparator(found);
    return withSeparator(std::u16string(kWindowsFolder));
}

}  // namespace

DWORD WINAPI GetTempPathW(DWORD size, LPWSTR folder) {
    if (DWORD error = plannedFault("GetTempPathW")) return failed(error, 0u);
    return deliver(temporaryFolder(), folder, size);
}

DWORD WINAPI GetTempPathA(DWORD size, LPSTR folder) {
    // Uses the name of the wide call, so a fault planned for that one meets both.
    if (DWORD error = plannedFault("GetTempPathW")) return failed(error, 0u);
    return deliver(toAnsi(temporaryFolder()), folder, size);
}

DWORD WINAPI GetFullPathNameW(LPCWSTR name, DWORD size, LPWSTR path, LPWSTR*) {
    if (DWORD error = plannedFault("GetFullPathNameW", name)) return failed(error, 0u);
    const bool asFolder = std::u16string_view(name).find_last_of(u"\\/") + 1 == std::u16string_view(name).size();
    // fullPath drops a separator at the end, so it is put back: "C:\Temp\" keeps its own. A root
    // already has one, and withSeparator adds no second.
    return deliver(asFolder ? withSeparator(fullPath(name)) : fullPath(name), path, size);
}

// "." adds no part of its own, so the full path is that of the current folder.
DWORD WINAPI GetCurrentDirectoryW(DWORD size, LPWSTR folder) { return deliver(fullPath(u"."), folder, size); }

BOOL WINAPI SetCurrentDirectoryW(LPCWSTR folder) {
    const RealPath found = realPath(folder);
    if (found.error) return failed(found.error, FALSE);
    // Needed because realPath also finds plain files and refuses them only when the name ends with
    // a separator.
    if (!std::filesystem::is_directory(found.path)) return failed(ERROR_DIRECTORY, FALSE);
    setCurrentFolder(folder);
    return TRUE;
}

UINT WINAPI GetWindowsDirectoryW(LPWSTR folder, UINT size) { return deliver(kWindowsFolder, folder, size); }

BOOL WINAPI SHGetSpecialFolderPathW(HWND, LPWSTR path, int folder, BOOL create) {
    *path = 0;
    if (DWORD error = plannedFault("SHGetSpecialFolderPathW")) return failed(error, FALSE);
    if (folder != CSIDL_COMMON_APPDATA) return failed(ERROR_INVALID_PARAMETER, FALSE);
    // The result is ignored, since the folder may exist already; the lookup on the next line
    // decides.
    if (create) CreateDirectoryW(kCommonDataFolder.data(), nullptr);
    if (const DWORD error = realPath(kCommonDataFolder).error) return failed(error, FALSE);
    // No size is passed in, so the caller's buffer must hold MAX_PATH characters.
    deliver(kCommonDataFolder, path, MAX_PATH);
    return TRUE;
}
