/*
 * Opens, reads, changes, adds and removes printers, with the registry as their only store: a
 * handle holds a name and an access, but no settings. OpenPrinterW turns the name into a registry
 * key and settles the access. GetPrinterW and SetPrinterW then pass through admitted, which checks
 * the handle, the key and that access anew each time. While they and addPrinter go through a
 * printer's values they hold spoolerLock, shared for reading and exclusive for writing.
 */
#include "spooler/printers.h"

#include <atomic>
#include <mutex>

#include "files/access_lists.h"
#include "kernel/faults.h"
#include "registry/registry.h"
#include "spooler/drivers.h"
#include "spooler/impersonation.h"
#include "spooler/reply.h"
#include "system/environment.h"
#include "text/case.h"

namespace platform {
namespace {

constexpr std::u16string_view kPrintersKey = u"HKLM\\SYSTEM\\CurrentControlSet\\Control\\Print\\Printers\\";
constexpr std::u16string_view kServersKey =
    u"HKLM\\SOFTWARE\\Microsoft\\Windows NT\\CurrentVersion\\Print\\Providers\\Client Side Rendering Print Provider"
    u"\\Servers\\";

// The values of a printer's key, and where PRINTER_INFO_2 has them.
constexpr struct {
    std::u16string_view value;
    LPWSTR PRINTER_INFO_2W::*field;
} kTexts[] = {
    {u"Share Name", &PRINTER_INFO_2W::pShareName},
    {u"Port", &PRINTER_INFO_2W::pPortName},
    {u"Printer Driver", &PRINTER_INFO_2W::pDriverName},
    {u"Description", &PRINTER_INFO_2W::pComment},
    {u"Location", &PRINTER_INFO_2W::pLocation},
    {u"Separator File", &PRINTER_INFO_2W::pSepFile},
    {u"Print Processor", &PRINTER_INFO_2W::pPrintProcessor},
    {u"Datatype", &PRINTER_INFO_2W::pDatatype},
    {u"Parameters", &PRINTER_INFO_2W::pParameters},
};

// writePrinter and informationOf both walk this table and the one above, so a new row is stored as
// well as reported.
constexpr struct {
    std::u16string_view value;
    DWORD PRINTER_INFO_2W::*field;
} kNumbers[] = {
    {u"Attributes", &PRINTER_INFO_2W::Attributes},
    {u"Priority", &PRINTER_INFO_2W::Priority},
    {u"Default Priority", &PRINTER_INFO_2W::DefaultPriority},
    {u"StartTime", &PRINTER_INFO_2W::StartTime},
    {u"UntilTime", &PRINTER_INFO_2W::UntilTime},
    {u"Status", &PRINTER_INFO_2W::Status},
};

constexpr std::u16string_view kDevmode = u"Default DevMode";

// Stands where Windows keeps a security descriptor: the access that all users have.
constexpr std::u16string_view kUsersAccess = u"Security";

std::atomic<int> openHandles = 0;

std::u16string_view orEmpty(const WCHAR* text) { return text ? text : std::u16string_view(); }

// A device mode ends where it says itself, whatever the caller holds behind it. Without one the stored one stays.
DWORD writeDevmode(std::u16string_view key, const DEVMODEW* devmode) {
    if (!devmode) return 0;
    // The structure must at least reach past dmSize and dmDriverExtra, which the next line adds
    // up: 220 + 100 bytes, for example, store 320.
    if (devmode->dmSize < offsetof(DEVMODEW, dmFields)) return ERROR_INVALID_PARAMETER;
    const size_t size = devmode->dmSize + devmode->dmDriverExtra;
    registry::write(key, kDevmode, {REG_BINARY, {reinterpret_cast<const char*>(devmode), size}});
    return 0;
}

// Needs spoolerLock held exclusively. Whatever can be refused is refused before the first write,
// so an error leaves the registry as it was. A null text is stored as an empty one and replaces
// the old value, whereas a null device mode keeps it.
DWORD writePrinter(std::u16string_view key, const PRINTER_INFO_2W& printer) {
    if (!hasDriver(orEmpty(printer.pDriverName))) return ERROR_UNKNOWN_PRINTER_DRIVER;
    if (!hasPrintProcessor(orEmpty(printer.pPrintProcessor))) return ERROR_UNKNOWN_PRINTPROCESSOR;
    if (const DWORD error = writeDevmode(key, printer.pDevMode)) return error;
    for (const auto& [value, field] : kTexts)
        registry::write(key, value, orEmpty(printer.*field));
    for (const auto& [value, field] : kNumbers)
        registry::write(key, value, printer.*field);
    return 0;
}

// A printer keeps its name: nobody renames one. To pass a security descriptor, even an unchanged one, takes more than
// the right to administer.
DWORD changePrinter(const PrinterHandle& handle, const PRINTER_INFO_2W& printer) {
    // informationOf always attaches a descriptor, so a caller without WRITE_DAC who passes its
    // answer back has to null this field first.
    if (printer.pSecurityDescriptor && !(handle.access & WRITE_DAC)) return ERROR_ACCESS_DENIED;
    const PrinterName name(orEmpty(printer.pPrinterName));
    // The keys are compared, not the texts: with and without this computer's name in front, a name
    // means the same printer.
    return sameName(name.key, handle.name.key) ? writePrinter(handle.name.key, printer) : ERROR_INVALID_PRINTER_NAME;
}

// A printer without a stored device mode is no error: the field stays null, as add made it.
template <typename Information>
void answerDevmode(Reply<Information>& reply, std::u16string_view key) {
    if (const auto devmode = registry::read(key, kDevmode)) reply.block(&Information::pDevMode, devmode->data);
}

Reply<PRINTER_INFO_2W> informationOf(const PrinterName& name) {
    Reply<PRINTER_INFO_2W> reply;
    PRINTER_INFO_2W& printer = reply.add();
    for (const auto& [value, field] : kNumbers)
        printer.*field = registry::readNumber(name.key, value);
    for (const auto& [value, field] : kTexts)
        reply.text(field, registry::readText(name.key, value));
    // Server and printer name are reported as the handle was opened: for "Press 7" the server
    // stays null, even though "\\SRV1\Press 7" may lead to the same key.
    if (!name.server.empty()) reply.text(&PRINTER_INFO_2W::pServerName, name.server);
    reply.text(&PRINTER_INFO_2W::pPrinterName, name.text());
    answerDevmode(reply, name.key);
    // Only the right to administer counts here. The other bits of the stored access don't show in
    // the descriptor.
    const bool usersManage = registry::readNumber(name.key, kUsersAccess) & PRINTER_ACCESS_ADMINISTER;
    reply.block(&PRINTER_INFO_2W::pSecurityDescriptor, descriptorOf(usersManage ? "Users manage" : "Users print"));
    return reply;
}

}  // namespace

// "\\SRV1\Press 7" has its next backslash at 6, so the server is the first 6 characters and the
// printer starts at 7. "\\SRV1" alone leaves the printer empty.
PrinterName::PrinterName(std::u16string_view name) {
    if (name.starts_with(u"\\\\")) {
        const size_t end = name.find(u'\\', 2);
        server = name.substr(0, end);
        name.remove_prefix(end == name.npos ? name.size() : end + 1);
    }
    printer = name;
    // The key stays empty, and callers take that as an invalid name. A backslash let through would
    // lead into a subkey.
    if (printer.empty() || printer.find_first_of(u"\\,!") != printer.npos) return;  // no name of a printer
    // A printer named with this computer's own name gets the same key as without it. Others are
    // kept by server, as in "...\Servers\SRV1\Printers\Press 7".
    key = server.empty() || sameName(server, u"\\\\" + computerName())
              ? std::u16string(kPrintersKey) + printer
              : std::u16string(kServersKey) + server.substr(2) + u"\\Printers\\" + printer;
}

std::u16string PrinterName::text() const { return server.empty() ? printer : server + u"\\" + printer; }

PrinterHandle::PrinterHandle(PrinterName opened, DWORD granted) : name(std::move(opened)), access(granted) {
    ++openHandles;
}
PrinterHandle::~PrinterHandle() { --openHandles; }

int openPrinters() { return openHandles; }

std::shared_mutex spoolerLock;

std::shared_ptr<PrinterHandle> admitted(HANDLE handle, std::string_view call, const WCHAR* subject, DWORD access) {
    auto printer = objectOf<PrinterHandle>(handle);
    if (!printer) return nullptr;
    // The backslash is there even without a subject, so such a fault is planned for "Press 7\". A
    // planned fault goes before the real errors below.
    DWORD error = plannedFault(call, printer->name.text() + u"\\" + std::u16string(orEmpty(subject)));
    // A handle outlives its printer, so the key is looked up on each call.
    if (!error && !registry::hasKey(printer->name.key)) error = ERROR_PRINTER_DELETED;
    // Every bit asked for must have been granted. The default of 0 passes with any handle.
    if (!error && (printer->access & access) != access) error = ERROR_ACCESS_DENIED;
    return error ? failed(error, nullptr) : printer;
}

DWORD addPrinter(const PRINTER_INFO_2W& printer, DWORD usersAccess) {
    // This lock can't be taken twice by one thread, so the caller must not hold it.
    const std::unique_lock guard(spoolerLock);
    const PrinterName name(orEmpty(printer.pPrinterName));
    if (name.key.empty()) return ERROR_INVALID_PRINTER_NAME;
    if (registry::hasKey(name.key)) return ERROR_PRINTER_ALREADY_EXISTS;
    // These checks come before the values below, so a refused printer leaves no key behind.
    if (const DWORD error = writePrinter(name.key, printer)) return error;
    registry::write(name.key, u"Name", name.printer);
    registry::write(name.key, kUsersAccess, usersAccess);
    return 0;
}

DWORD removePrinter(std::u16string_view name) {
    const PrinterName removed(name);
    // A malformed name and a missing printer give the same status. Handles that are still open
    // stay valid objects, but admitted then answers ERROR_PRINTER_DELETED.
    return !removed.key.empty() && registry::removeKey(removed.key) ? 0 : ERROR_INVALID_PRINTER_NAME;
}

}  // namespace platform

using namespace platform;

BOOL WINAPI OpenPrinterW(LPWSTR text, LPHANDLE handle, LPPRINTER_DEFAULTSW defaults) {
    if (!handle) return failed(ERROR_INVALID_PARAMETER, FALSE);
    *handle = nullptr;
    const PrinterName name(orEmpty(text));
    if (const DWORD error = plannedFault("OpenPrinterW", name.text())) return failed(error, FALSE);
    if (name.key.empty() || !registry::hasKey(name.key)) return failed(ERROR_INVALID_PRINTER_NAME, FALSE);

    // Without defaults, or with an access of 0 in them, the caller asks for the right to print.
    const DWORD asked = defaults && defaults->DesiredAccess ? defaults->DesiredAccess : PRINTER_ACCESS_USE;
    const DWORD allowed = actsAsSpooler() ? PRINTER_ALL_ACCESS : registry::readNumber(name.key, kUsersAccess);
    // One bit too many refuses the whole request: asking for 12 (administer and use) where 8 (use)
    // is allowed leaves 4. The handle gets what was asked, not all that is allowed, so a later
    // SetPrinterW fails unless the right to administer was asked for here.
    if (asked & ~allowed) return failed(ERROR_ACCESS_DENIED, FALSE);
    *handle = openHandle(std::make_shared<PrinterHandle>(name, asked));
    return TRUE;
}

BOOL WINAPI ClosePrinter(HANDLE handle) {
    // A handle of another kind is refused here and stays open.
    if (!objectOf<PrinterHandle>(handle)) return FALSE;
    closeHandle(handle);
    return TRUE;
}

BOOL WINAPI GetPrinterW(HANDLE handle, DWORD level, LPBYTE information, DWORD size, LPDWORD needed) {
    const auto printer = admitted(handle, "GetPrinterW");
    if (!printer) return FALSE;
    const std::shared_lock guard(spoolerLock);
    if (level == 2) return informationOf(printer->name).write(information, size, needed);
    if (level != 8) return failed(ERROR_INVALID_LEVEL, FALSE);
    Reply<PRINTER_INFO_8W> reply;
    // The record is there even without a device mode, so the call then succeeds with a null
    // pointer.
    reply.add();
    answerDevmode(reply, printer->name.key);
    return reply.write(information, size, needed);
}

BOOL WINAPI SetPrinterW(HANDLE handle, DWORD level, LPBYTE information, DWORD command) {
    const auto printer = admitted(handle, "SetPrinterW", nullptr, PRINTER_ACCESS_ADMINISTER);
    if (!printer) return FALSE;
    if (command != 0) return failed(ERROR_INVALID_PRINTER_COMMAND, FALSE);
    if (!information) return failed(ERROR_INVALID_PARAMETER, FALSE);
    // Taken before the level is looked at, so that a reader sees all of a change or nothing of it.
    const std::unique_lock guard(spoolerLock);
    DWORD error = 0;
    if (level == 2)
        error = changePrinter(*printer, *reinterpret_cast<const PRINTER_INFO_2W*>(information));
    else if (level == 8)
        error = writeDevmode(printer->name.key, reinterpret_cast<const PRINTER_INFO_8W*>(information)->pDevMode);
    else
        error = ERROR_INVALID_LEVEL;
    return error ? failed(error, FALSE) : TRUE;
}
