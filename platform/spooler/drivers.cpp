#include "spooler/drivers.h"

#include <algorithm>

#include "files/path.h"
#include "kernel/faults.h"
#include "registry/registry.h"
#include "spooler/printers.h"
#include "spooler/reply.h"
#include "text/case.h"
#include "text/utf16.h"

namespace platform {
namespace {

constexpr std::u16string_view kDriversKey =
    u"HKLM\\SYSTEM\\CurrentControlSet\\Control\\Print\\Environments\\Windows x64\\Drivers\\Version-3\\";
constexpr std::u16string_view kProcessorsKey =
    u"HKLM\\SYSTEM\\CurrentControlSet\\Control\\Print\\Environments\\Windows x64\\Print Processors\\";
constexpr std::u16string_view kProcessorFolder = u"C:\\Windows\\System32\\spool\\prtprocs\\x64\\";
constexpr std::u16string_view kEnvironment = u"Windows x64";
constexpr std::u16string_view kSystemProcessor = u"winprint";  // every computer has it
constexpr std::u16string_view kDependentFiles = u"Dependent Files";

// The files of a driver, and where DRIVER_INFO_3 has them.
constexpr struct {
    std::u16string_view value;
    LPWSTR DRIVER_INFO_3W::*field;
} kFiles[] = {
    {u"Driver", &DRIVER_INFO_3W::pDriverPath},
    {u"Data File", &DRIVER_INFO_3W::pDataFile},
    {u"Configuration File", &DRIVER_INFO_3W::pConfigFile},
    {u"Help File", &DRIVER_INFO_3W::pHelpFile},
};

std::u16string joined(std::u16string_view folder, std::u16string_view name) {
    return std::u16string(folder).append(name);
}

std::u16string pathOf(std::u16string_view file) {
    return file.find(u'\\') == file.npos ? joined(kDriverFolder, file) : std::u16string(file);
}

// Visits the texts of a list; each ends with a NUL, and an empty one ends the list.
template <typename Visit>
void forEachText(const WCHAR* list, Visit visit) {
    for (std::u16string_view text = list; !text.empty(); text = text.data() + text.size() + 1)
        visit(text);
}

// A driver without a help file or without dependent files has null there.
Reply<DRIVER_INFO_3W> informationOf(std::u16string_view driver) {
    const std::u16string key = joined(kDriversKey, driver);
    Reply<DRIVER_INFO_3W> reply;
    reply.add().cVersion = registry::readNumber(key, u"Version");
    reply.text(&DRIVER_INFO_3W::pName, driver);
    reply.text(&DRIVER_INFO_3W::pEnvironment, kEnvironment);
    for (const auto& [value, field] : kFiles) {
        const std::u16string file = registry::readText(key, value);
        if (!file.empty()) reply.text(field, pathOf(file));
    }
    if (const auto dependent = registry::read(key, kDependentFiles)) {
        std::u16string paths;
        forEachText(fromUtf16Bytes(dependent->data).c_str(),
                    [&paths](std::u16string_view file) { paths += pathOf(file) + u'\0'; });
        reply.text(&DRIVER_INFO_3W::pDependentFiles, paths);
    }
    return reply;
}

bool isThisEnvironment(const WCHAR* environment) { return !environment || sameName(environment, kEnvironment); }

}  // namespace

void addDriver(const DRIVER_INFO_3W& driver) {
    const std::u16string key = joined(kDriversKey, driver.pName);
    registry::removeKey(key);
    registry::write(key, u"Version", driver.cVersion);
    for (const auto& [value, field] : kFiles)
        if (driver.*field) registry::write(key, value, std::u16string_view(driver.*field));
    if (!driver.pDependentFiles) return;
    std::u16string files;
    forEachText(driver.pDependentFiles, [&files](std::u16string_view file) { files.append(file) += u'\0'; });
    registry::write(key, kDependentFiles, registry::Value::text(files, REG_MULTI_SZ));
}

bool hasDriver(std::u16string_view name) { return !name.empty() && registry::hasKey(joined(kDriversKey, name)); }

bool hasPrintProcessor(std::u16string_view name) {
    return sameName(name, kSystemProcessor) || (!name.empty() && registry::hasKey(joined(kProcessorsKey, name)));
}

}  // namespace platform

using namespace platform;

BOOL WINAPI GetPrinterDriverW(HANDLE handle, LPWSTR environment, DWORD level, LPBYTE information, DWORD size,
                              LPDWORD needed) {
    const auto printer = admitted(handle, "GetPrinterDriverW");
    if (!printer) return FALSE;
    if (!isThisEnvironment(environment)) return failed(ERROR_INVALID_ENVIRONMENT, FALSE);
    if (level != 3) return failed(ERROR_INVALID_LEVEL, FALSE);
    const std::shared_lock guard(spoolerLock);
    const std::u16string driver = registry::readText(printer->name.key, u"Printer Driver");
    if (!hasDriver(driver)) return failed(ERROR_UNKNOWN_PRINTER_DRIVER, FALSE);
    return informationOf(driver).write(information, size, needed);
}

// Only this computer's own print processors are known.
BOOL WINAPI EnumPrintProcessorsW(LPWSTR server, LPWSTR environment, DWORD level, LPBYTE processors, DWORD size,
                                 LPDWORD needed, LPDWORD returned) {
    if (const DWORD error = plannedFault("EnumPrintProcessorsW")) return failed(error, FALSE);
    if (server) return failed(ERROR_INVALID_NAME, FALSE);
    if (!isThisEnvironment(environment)) return failed(ERROR_INVALID_ENVIRONMENT, FALSE);
    if (level != 1) return failed(ERROR_INVALID_LEVEL, FALSE);
    std::vector<std::u16string> names = registry::keysIn(kProcessorsKey);
    names.insert(names.begin(), std::u16string(kSystemProcessor));
    Reply<PRINTPROCESSOR_INFO_1W> reply;
    for (const std::u16string& name : names) {
        reply.add();
        reply.text(&PRINTPROCESSOR_INFO_1W::pName, name);
    }
    return reply.write(processors, size, needed, returned);
}

// The file has to lie in the folder of the print processors already.
BOOL WINAPI AddPrintProcessorW(LPWSTR server, LPWSTR environment, LPWSTR file, LPWSTR name) {
    if (!file || !name || !*name) return failed(ERROR_INVALID_PARAMETER, FALSE);
    if (const DWORD error = plannedFault("AddPrintProcessorW", name)) return failed(error, FALSE);
    if (server) return failed(ERROR_INVALID_NAME, FALSE);
    if (!isThisEnvironment(environment)) return failed(ERROR_INVALID_ENVIRONMENT, FALSE);
    if (const DWORD error = realPath(joined(kProcessorFolder, file)).error) return failed(error, FALSE);
    registry::write(joined(kProcessorsKey, name), u"Driver", std::u16string_view(file));
    return TRUE;
}
