#include "system/environment.h"

#include <windows.h>

#include "files/access_lists.h"
#include "files/path.h"
#include "kernel/faults.h"
#include "registry/registry.h"
#include "system/service.h"
#include "text/case.h"
#include "text/utf8.h"

namespace platform {
namespace {

// Where Windows keeps variables; the first that has one wins. A service has only those of the computer.
constexpr std::u16string_view kUsersKeys[] = {u"HKCU\\Volatile Environment", u"HKCU\\Environment"};
constexpr std::u16string_view kComputersKey = u"HKLM\\SYSTEM\\CurrentControlSet\\Control\\Session Manager\\Environment";

std::u16string valueOf(std::u16string_view name) { return environmentVariable(name).value_or(u""); }

}  // namespace

std::optional<std::u16string> environmentVariable(std::u16string_view name) {
    const bool isService = isServiceThread();
    for (std::u16string_view key : kUsersKeys)
        if (const auto value = registry::read(key, name); value && !isService) return value->asText();
    if (const auto value = registry::read(kComputersKey, name)) return value->asText();
    if (sameName(name, u"USERNAME")) return isService ? computerName() + u'$' : u"operator";
    if (sameName(name, u"USERPROFILE"))
        return isService ? u"C:\\Windows\\System32\\config\\systemprofile" : u"C:\\Users\\" + valueOf(u"USERNAME");
    if (sameName(name, u"LOCALAPPDATA")) return valueOf(u"USERPROFILE") + u"\\AppData\\Local";
    if (sameName(name, u"TMP")) return isService ? u"C:\\Windows\\Temp" : valueOf(u"LOCALAPPDATA") + u"\\Temp";
    return std::nullopt;
}

void makeUserFolders() {
    std::filesystem::create_directories(realPath(valueOf(u"TMP")).path);
    setAccessList(realPath(valueOf(u"USERPROFILE")).path, utf8(valueOf(u"USERNAME")) + " change");
}

}  // namespace platform

using namespace platform;

DWORD WINAPI GetEnvironmentVariableW(LPCWSTR name, LPWSTR value, DWORD size) {
    if (const DWORD error = plannedFault("GetEnvironmentVariableW", name)) return failed(error, 0u);
    const auto found = environmentVariable(name);
    if (!found) return failed(ERROR_ENVVAR_NOT_FOUND, 0u);
    if (found->size() >= size) return static_cast<DWORD>(found->size() + 1);
    value[found->copy(value, found->size())] = 0;
    return static_cast<DWORD>(found->size());
}
