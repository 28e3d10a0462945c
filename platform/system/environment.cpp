/*
 * Answers environment variables from the registry, with built-in defaults for a few names, mostly
 * those of a user's folders. The lookups meet in variableOf(): GetEnvironmentVariableW and
 * makeUserFolders() reach it through environmentVariable(), which picks the user by the calling
 * thread, while ExpandEnvironmentStringsForUserW passes the user of a token. Nothing is cached
 * here, so a change in the registry shows at the next call.
 */
#include "system/environment.h"

#include <userenv.h>
#include <windows.h>

#include "files/access_lists.h"
#include "files/path.h"
#include "kernel/faults.h"
#include "registry/registry.h"
#include "spooler/impersonation.h"
#include "system/service.h"
#include "text/case.h"
#include "text/utf8.h"
#include "threads/token.h"

namespace platform {
namespace {

// Where Windows keeps variables; the first that has one wins.
constexpr std::u16string_view kUsersKeys[] = {u"HKCU\\Volatile Environment", u"HKCU\\Environment"};
constexpr std::u16string_view kComputersKey = u"HKLM\\SYSTEM\\CurrentControlSet\\Control\\Session Manager\\Environment";

// Of the user who is logged on, and has the keys.
std::optional<std::u16string> storedForUser(std::u16string_view name) {
    for (std::u16string_view key : kUsersKeys)
        if (const auto value = registry::read(key, name)) return value->asText();
    return std::nullopt;
}

// Reads the keys directly: variableOf() calls this to compare users, so going through it would
// never end.
std::u16string loggedOnUser() { return storedForUser(u"USERNAME").value_or(u"operator"); }

// Without a user it is that of a service, the spooler too, which has only the variables of the computer.
std::optional<std::u16string> variableOf(const std::optional<std::u16string>& user, std::u16string_view name) {
    // Goes through the whole lookup again, so a stored USERPROFILE moves the default LOCALAPPDATA
    // and TMP along with it.
    const auto below = [&](std::u16string_view variable, const char16_t* folder) {
        return variableOf(user, variable).value_or(u"") + folder;
    };
    // These keys belong to whoever is logged on. Another user gets the computer's variables and
    // the defaults.
    if (user && sameName(*user, loggedOnUser()))
        if (const auto value = storedForUser(name)) return value;
    if (const auto value = registry::read(kComputersKey, name)) return value->asText();
    if (sameName(name, u"USERNAME")) return user ? *user : computerName() + u'$';
    if (sameName(name, u"USERPROFILE"))
        return user ? u"C:\\Users\\" + *user : u"C:\\Windows\\System32\\config\\systemprofile";
    if (sameName(name, u"LOCALAPPDATA")) return below(u"USERPROFILE", u"\\AppData\\Local");
    if (sameName(name, u"TMP")) return user ? below(u"LOCALAPPDATA", u"\\Temp") : u"C:\\Windows\\Temp";
    return std::nullopt;
}

// Replaces names between percent signs in one pass; inserted values are not searched again. In
// "a%X%b" the signs are at 1 and 3, so X is looked up and "b" remains. If X is unknown, "%X%"
// stays as written.
std::u16string expand(std::u16string_view source, const std::u16string& user) {
    std::u16string text;
    while (true) {
        const size_t start = source.find(u'%');
        const size_t end = start == source.npos ? start : source.find(u'%', start + 1);
        // A sign without a partner is plain text, and so is all that follows it.
        if (end == source.npos) return text.append(source);
        const auto value = variableOf(user, source.substr(start + 1, end - start - 1));
        text.append(source.substr(0, start))
            .append(value.value_or(std::u16string(source.substr(start, end + 1 - start))));
        source.remove_prefix(end + 1);
    }
}

std::u16string valueOf(std::u16string_view name) { return environmentVariable(name).value_or(u""); }

}  // namespace

std::optional<std::u16string> environmentVariable(std::u16string_view name) {
    return variableOf(isServiceThread() || actsAsSpooler() ? std::nullopt : std::optional(loggedOnUser()), name);
}

void makeUserFolders() {
    // By default TMP lies inside the profile, so making it first makes the profile too, before
    // that gets its access list.
    std::filesystem::create_directories(realPath(valueOf(u"TMP")).path);
    setAccessList(realPath(valueOf(u"USERPROFILE")).path, utf8(valueOf(u"USERNAME")) + " change");
}

}  // namespace platform

using namespace platform;

DWORD WINAPI GetEnvironmentVariableW(LPCWSTR name, LPWSTR value, DWORD size) {
    if (const DWORD error = plannedFault("GetEnvironmentVariableW", name)) return failed(error, 0u);
    const auto found = environmentVariable(name);
    if (!found) return failed(ERROR_ENVVAR_NOT_FOUND, 0u);
    // The size counts the terminator. For a value of 5 characters a size of 5 answers 6, the room
    // needed, and leaves the buffer alone; a size of 6 answers 5.
    if (found->size() >= size) return static_cast<DWORD>(found->size() + 1);
    value[found->copy(value, found->size())] = 0;
    return static_cast<DWORD>(found->size());
}

BOOL WINAPI ExpandEnvironmentStringsForUserW(HANDLE handle, LPCWSTR source, LPWSTR destination, DWORD size) {
    const auto token = objectOf<Token>(handle);
    if (!token) return FALSE;
    if (const DWORD error = plannedFault("ExpandEnvironmentStringsForUserW", source)) return failed(error, FALSE);
    constexpr DWORD kNeeded = TOKEN_QUERY | TOKEN_IMPERSONATE | TOKEN_DUPLICATE;
    // All three rights must be there; a token with some of them is refused.
    if ((token->access & kNeeded) != kNeeded) return failed(ERROR_ACCESS_DENIED, FALSE);
    // Who has never logged on here has no folders.
    if (realPath(variableOf(token->user, u"USERPROFILE").value_or(u"")).error)
        return failed(ERROR_FILE_NOT_FOUND, FALSE);

    const std::u16string text = expand(source, token->user);
    if (text.size() >= size) return failed(ERROR_INSUFFICIENT_BUFFER, FALSE);
    destination[text.copy(destination, text.size())] = 0;
    return TRUE;
}
