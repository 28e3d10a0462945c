/*
 * Opens an address by finding the command registered for http, putting the address into it and
 * starting the result as a program. An empty command stands for any failure on the way and ends
 * the attempt.
 */
#include "ui/framework/web_link.h"

#include "pal/owners.h"
#include "pal/programs.h"

namespace {

RegistryKey OpenCommandKey() {
    const struct {
        HKEY root;
        const WCHAR* name;
    } places[] = {
        {HKEY_CURRENT_USER, TEXT("SOFTWARE\\Classes\\http\\shell\\open\\command")},
        {HKEY_LOCAL_MACHINE, TEXT("SOFTWARE\\Classes\\http\\shell\\open\\command")},
        {HKEY_CLASSES_ROOT, TEXT("http\\shell\\open\\command")},
    };
    // The user's own registration comes before the machine's, and the merged view last. The first
    // key that opens is used, even if its command then turns out to be unreadable.
    for (const auto& place : places)
        if (RegistryKey key; RegOpenKeyExW(place.root, place.name, 0, KEY_QUERY_VALUE, key.out()) == ERROR_SUCCESS)
            return key;
    return {};
}

WideText ReadBrowserCommand() {
    const RegistryKey key = OpenCommandKey();
    WCHAR command[MAX_PATH] = {};
    DWORD size = sizeof command;
    // The null name asks for the key's default value. The query also fails for a command too long
    // for the buffer, which then counts as no browser.
    if (!key || RegQueryValueExW(key.get(), nullptr, nullptr, nullptr, reinterpret_cast<BYTE*>(command), &size))
        return {};
    return WideText(FieldText(command));
}

// The address takes the place of "%1", and gets quotes unless the command has them.
WideText CommandLine(const WideText& command, const WideText& address) {
    // Only the first "%1" is replaced. For b.exe "%1" the quotes around it stay and enclose the
    // address; for b.exe %1 the address brings its own, and for plain b.exe it is appended in
    // quotes.
    const size_t place = command.find(TEXT("%1"));
    if (place == command.npos) return command + TEXT(" \"") + address + TEXT("\"");
    const WideText before = command.substr(0, place);
    const WideText after = command.substr(place + 2);
    if (after.starts_with('"')) return before + address + after;
    return before + TEXT(" \"") + address + TEXT("\" ") + after;
}

}  // namespace

void OpenWebAddress(const WideText& address) {
    const WideText command = ReadBrowserCommand();
    if (command.empty()) return;  // the address itself would be run
    // An array rather than a constant string, because CreateProcessW may write to the command line
    // it is given.
    WCHAR commandLine[MAX_PATH];
    SetFieldText(commandLine, CommandLine(command, address));
    StartProgram({.commandLine = commandLine, .flags = CREATE_NEW_PROCESS_GROUP});
}
