// The printers of this computer. They live in the registry, below the keys where Windows keeps them.
#pragma once

#include <winspool.h>

#include <shared_mutex>
#include <string>
#include <string_view>

#include "kernel/objects.h"

namespace platform {

struct PrinterName {
    explicit PrinterName(std::u16string_view name);  // "Press 7" or "\\SRV1\Press 7"
    std::u16string text() const;

    std::u16string server;  // "\\SRV1"; empty when none was named
    std::u16string printer;
    std::u16string key;  // of a printer on this computer, or of what this computer knows of another one's
};

struct PrinterHandle : Object {
    PrinterHandle(PrinterName opened, DWORD granted);
    ~PrinterHandle() override;

    const PrinterName name;
    const DWORD access;
};

int openPrinters();  // handles that nobody has closed yet

// The printer behind a handle when a call may go on: the handle is open, no fault is planned for the call, the printer
// is still there and the handle has the access. Else null and the last error. The subject of a planned fault is the
// printer's name with that of the value or form behind it: "Press 7\Settings".
std::shared_ptr<PrinterHandle> admitted(HANDLE handle, std::string_view call, const WCHAR* subject = nullptr,
                                        DWORD access = 0);

// Held by every call that reads or writes more than one value. Those that only read share it.
extern std::shared_mutex spoolerLock;

// What installing and removing a printer does to the computer. Users have the given access to it. Status.
DWORD addPrinter(const PRINTER_INFO_2W& printer, DWORD usersAccess);
DWORD removePrinter(std::u16string_view name);

}  // namespace platform
