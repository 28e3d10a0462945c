/*
 * Shows the version information in the driver's module file, and the path from which the running
 * module was loaded. The first is read from the file on disk, the second is asked of the module's
 * handle.
 */
#include <strsafe.h>

#include "commands.h"

using platform::utf8;
using platform::wide;

void showVersion(Host& host, const Arguments&) {
    const std::u16string path = wide(host.modulePath());
    // A file without version information gives size 0 and an empty buffer. The next call then
    // fails and reports it.
    std::vector<BYTE> version(GetFileVersionInfoSizeW(path.c_str(), nullptr));
    if (!GetFileVersionInfoW(path.c_str(), 0, static_cast<DWORD>(version.size()), version.data()))
        throw Problem(host.modulePath() + " has no version");
    auto text = [&](std::u16string name) {
        // Will point into the version buffer, not to a copy, so the buffer has to outlive each use
        // of the lambda.
        void* value = nullptr;
        UINT length = 0;
        // The block for US English (0409) and code page 1252 (04E4). A name that is not in this
        // block yields "(none)".
        name = u"\\StringFileInfo\\040904E4\\" + name;
        return VerQueryValueW(version.data(), name.c_str(), &value, &length) ? textOrNone(static_cast<LPCWSTR>(value))
                                                                             : "(none)";
    };
    WCHAR loaded[MAX_PATH] = {};
    GetModuleFileNameW(host.module().handle(), loaded, MAX_PATH);

    Columns table;
    table.add({"Product", text(u"ProductName")});
    table.add({"Module", text(u"FileDescription")});
    table.add({"Version", text(u"FileVersion")});
    table.add({"Rights", text(u"LegalCopyright")});
    table.add({"Loaded from", utf8(loaded)});
    table.print();
}
