// The folders that every computer has.
#include <windows.h>

#include <filesystem>
#include <string>
#include <string_view>

#include "files/path.h"
#include "kernel/computer.h"
#include "kernel/faults.h"

using namespace platform;

namespace {

constexpr std::u16string_view kWindowsFolder = u"C:\\Windows";
constexpr std::u16string_view kTempFolder = u"C:\\Windows\\Temp\\";

const Resident made([] { std::filesystem::create_directories(realPath(kTempFolder).path); }, [] {});

// The length when the text fits, else the size that is needed.
DWORD deliver(std::u16string_view text, LPWSTR buffer, DWORD size) {
    if (text.size() >= size) return static_cast<DWORD>(text.size() + 1);
    buffer[text.copy(buffer, text.size())] = 0;
    return static_cast<DWORD>(text.size());
}

}  // namespace

DWORD WINAPI GetTempPathW(DWORD size, LPWSTR folder) {
    if (DWORD error = plannedFault("GetTempPathW")) return failed(error, 0u);
    return deliver(kTempFolder, folder, size);
}

UINT WINAPI GetWindowsDirectoryW(LPWSTR folder, UINT size) { return deliver(kWindowsFolder, folder, size); }
