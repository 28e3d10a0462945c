#include "system/environment.h"

#include <windows.h>

#include "files/path.h"
#include "kernel/faults.h"
#include "registry/registry.h"
#include "text/case.h"

namespace platform {
namespace {

// Where Windows keeps variables; the first that has one wins.
constexpr std::u16string_view kKeys[] = {
    u"HKCU\\Volatile Environment",
    u"HKCU\\Environment",
    u"HKLM\\SYSTEM\\CurrentControlSet\\Control\\Session Manager\\Environment",
};

std::u16string valueOf(std::u16string_view name) { return environmentVariable(name).value_or(u""); }

}  // namespace

std::optional<std::u16string> environmentVariable(std::u16string_view name) {
    for (std::u16string_view key : kKeys)
        if (const auto value = registry::read(key, name)) return value->asText();
    if (sameName(name, u"USERNAME")) return u"operator";
    if (sameName(name, u"USERPROFILE")) return u"C:\\Users\\" + valueOf(u"USERNAME");
    if (sameName(name, u"LOCALAPPDATA")) return valueOf(u"USERPROFILE") + u"\\AppData\\Local";
    if (sameName(name, u"TMP")) return valueOf(u"LOCALAPPDATA") + u"\\Temp";
    return std::nullopt;
}

void makeUserFolders() { std::filesystem::create_directories(realPath(valueOf(u"TMP")).path); }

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
