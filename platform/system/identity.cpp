// Who and what: the user, the computer, its Windows and its language.
#include <windows.h>

#include <cstdlib>
#include <utility>

#include "kernel/faults.h"
#include "registry/registry.h"
#include "system/environment.h"
#include "text/utf8.h"
#include "threads/token.h"

using namespace platform;
using registry::Value;

namespace {

// What the registry holds wins, so a test can change the answers below; the fallback serves a
// computer without the value.
Value setting(std::u16string_view key, std::u16string_view name, Value fallback) {
    return registry::read(key, name).value_or(std::move(fallback));
}

}  // namespace

std::u16string platform::computerName() {
    return setting(u"HKLM\\SYSTEM\\CurrentControlSet\\Control\\ComputerName\\ActiveComputerName", u"ComputerName",
                   Value::text(u"PRESSROOM"))
        .asText();
}

BOOL WINAPI GetUserNameW(LPWSTR name, LPDWORD size) {
    if (const DWORD error = plannedFault("GetUserNameW")) return failed(error, FALSE);
    // A token decides before the environment does. A service thread relies on this: USERNAME there
    // is not the user's, but ServiceThread has made sure of a token.
    const auto token = currentToken();
    const std::u16string user = token ? token->user : environmentVariable(u"USERNAME").value_or(u"");
    // The caller's room is kept aside while the size becomes what is needed, terminator included,
    // whether the name fits or not: "operator" makes it 9, and a room of 8 fails.
    const DWORD room = std::exchange(*size, static_cast<DWORD>(user.size() + 1));
    if (room < *size) return failed(ERROR_INSUFFICIENT_BUFFER, FALSE);
    name[user.copy(name, user.size())] = 0;
    return TRUE;
}

// Unlike GetUserNameW it answers the length without the terminator when the name fits.
BOOL WINAPI GetComputerNameW(LPWSTR name, LPDWORD size) {
    if (const DWORD error = plannedFault("GetComputerNameW")) return failed(error, FALSE);
    const std::u16string computer = computerName();
    const DWORD length = static_cast<DWORD>(computer.size());
    const DWORD room = std::exchange(*size, length);
    // "PRESSROOM" has 9 characters: a room of 9 fails and the size becomes 10, a room of 10
    // succeeds and the size becomes 9.
    if (room <= length) {
        *size = length + 1;
        return failed(ERROR_BUFFER_OVERFLOW, FALSE);
    }
    name[computer.copy(name, length)] = 0;
    return TRUE;
}

BOOL WINAPI GetVersionExW(LPOSVERSIONINFOW version) {
    // The caller must fill in the size first. The longer OSVERSIONINFOEXW has another size and is
    // refused.
    if (version->dwOSVersionInfoSize != sizeof *version) return failed(ERROR_INSUFFICIENT_BUFFER, FALSE);
    const auto part = [](std::u16string_view name, DWORD fallback) {
        return setting(u"HKLM\\SOFTWARE\\Microsoft\\Windows NT\\CurrentVersion", name, Value::number(fallback))
            .asNumber();
    };
    constexpr DWORD kWindowsNt = 2;
    *version = {.dwOSVersionInfoSize = sizeof *version,
                .dwMajorVersion = part(u"CurrentMajorVersionNumber", 10),
                .dwMinorVersion = part(u"CurrentMinorVersionNumber", 0),
                .dwBuildNumber = 0,
                .dwPlatformId = kWindowsNt,
                .szCSDVersion = {}};
    return TRUE;
}

LANGID WINAPI GetUserDefaultLangID() {
    const Value locale = setting(u"HKCU\\Control Panel\\International", u"Locale", Value::text(u"00000409"));
    // The registry has the language as hexadecimal text, as Machine::setLanguage() writes it:
    // "00000409" becomes 0x0409. The cast keeps the lower 16 bits.
    return static_cast<LANGID>(std::strtoul(utf8(locale.asText()).c_str(), nullptr, 16));
}
