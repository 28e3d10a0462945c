// The spooler's 8-bit calls. Each converts what it gets, goes the way of its wide twin, and converts the answer.
#include <winddiui.h>
#include <winspool.h>

#include <cstring>
#include <memory>
#include <vector>

#include "kernel/faults.h"
#include "spooler/narrow_devmode.h"
#include "spooler/printers.h"
#include "spooler/reply.h"
#include "text/codepage.h"

using namespace platform;

namespace {

#define BOTH(field) \
    { &PRINTER_INFO_2W::field, &PRINTER_INFO_2A::field }
// The texts that GetPrinterA converts one by one. The numbers and the device mode go their own
// ways there.
constexpr std::pair<LPWSTR PRINTER_INFO_2W::*, LPSTR PRINTER_INFO_2A::*> kTexts[] = {
    BOTH(pServerName), BOTH(pPrinterName), BOTH(pShareName),      BOTH(pPortName), BOTH(pDriverName), BOTH(pComment),
    BOTH(pLocation),   BOTH(pSepFile),     BOTH(pPrintProcessor), BOTH(pDatatype), BOTH(pParameters),
};
#undef BOTH

// What a wide call answers; empty when it fails.
template <typename Query>
std::vector<BYTE> answerOf(Query query) {
    // The first query gets an empty block and so learns the size; the block grows to it and the
    // query runs again. Because this is a loop, it also copes with an answer that has grown in
    // between. Any other error ends it.
    std::vector<BYTE> block;
    for (DWORD needed = 0; !query(block.data(), static_cast<DWORD>(block.size()), &needed); block.resize(needed))
        if (GetLastError() != ERROR_INSUFFICIENT_BUFFER) return {};
    return block;
}

using Library = std::unique_ptr<std::remove_pointer_t<HMODULE>, decltype(&FreeLibrary)>;

// The result keeps the driver's module loaded and frees it at the end of its life, so functions
// found in it must not be called after that. It is null when the driver can't be found or loaded.
Library userInterfaceOf(HANDLE printer) {
    const std::vector<BYTE> block = answerOf([=](BYTE* driver, DWORD size, DWORD* needed) {
        return GetPrinterDriverW(printer, nullptr, 3, driver, size, needed);
    });
    const auto* const driver = reinterpret_cast<const DRIVER_INFO_3W*>(block.data());
    return {driver ? LoadLibraryW(driver->pConfigFile) : nullptr, FreeLibrary};
}

}  // namespace

BOOL WINAPI OpenPrinterA(LPSTR name, LPHANDLE printer, LPPRINTER_DEFAULTSA defaults) {
    // OpenPrinterW looks at nothing but the access in these defaults, so the other two fields stay
    // null.
    PRINTER_DEFAULTSW access = {nullptr, nullptr, defaults ? defaults->DesiredAccess : 0};
    return OpenPrinterW(fromAnsi(name ? name : "").data(), printer, &access);
}

// Level 2, without the security descriptor.
BOOL WINAPI GetPrinterA(HANDLE printer, DWORD level, LPBYTE information, DWORD size, LPDWORD needed) {
    if (level != 2) return failed(ERROR_INVALID_LEVEL, FALSE);
    const std::vector<BYTE> block =
        answerOf([=](BYTE* wide, DWORD room, DWORD* wanted) { return GetPrinterW(printer, 2, wide, room, wanted); });
    if (block.empty()) return FALSE;
    const auto& wide = *reinterpret_cast<const PRINTER_INFO_2W*>(block.data());

    Reply<PRINTER_INFO_2A> reply;
    constexpr size_t kNumbers = offsetof(PRINTER_INFO_2W, Attributes);
    // From Attributes to the end, both structures hold the same numbers at the same offsets, so
    // one copy does for all. The pointers in front are not copied: they would lead into the wide
    // block, which is gone when this call returns.
    std::memcpy(reinterpret_cast<BYTE*>(&reply.add()) + kNumbers, block.data() + kNumbers, sizeof wide - kNumbers);
    // A text that is null stays null. The terminator is added here because block, unlike text,
    // attaches the bytes as they are.
    for (const auto& [from, to] : kTexts)
        if (wide.*from) reply.block(to, toAnsi(wide.*from) + '\0');
    if (wide.pDevMode) reply.block(&PRINTER_INFO_2A::pDevMode, narrowDevmode(*wide.pDevMode));
    return reply.write(information, size, needed);
}

// It shows no sheet: the User opens those.
LONG WINAPI DocumentPropertiesA(HWND, HANDLE printer, LPSTR name, PDEVMODEA output, PDEVMODEA input, DWORD mode) {
    if (!admitted(printer, "DocumentPropertiesA")) return -1;
    if (mode & DM_PROMPT) return failed(ERROR_NOT_SUPPORTED, -1);
    // Has to live until the last call of driver below, which points into it.
    const Library library = userInterfaceOf(printer);
    const FARPROC exported = library ? GetProcAddress(library.get(), "DrvDocumentPropertySheets") : nullptr;
    if (!exported) return -1;
    const auto driver = reinterpret_cast<PFNPROPSHEETUI>(reinterpret_cast<void*>(exported));

    std::u16string printerName = fromAnsi(name ? name : "");
    DOCUMENTPROPERTYHEADER request = {sizeof request, 0, printer, printerName.data(), nullptr, nullptr, 0, 0};
    // With no mode and no output, the driver answers with the size of its wide device mode, its
    // private part included.
    const LONG size = driver(nullptr, reinterpret_cast<LPARAM>(&request));
    if (size < LONG{sizeof(DEVMODEW)}) return -1;
    // The narrow structure is 64 bytes shorter, and the private part is the same: a driver's 220 +
    // 100 bytes become 156 + 100.
    if (mode == 0) return size - LONG{sizeof(DEVMODEW) - sizeof(DEVMODEA)};

    std::vector<std::byte> wideInput, wideOutput(size);
    // Without DM_IN_BUFFER the caller's input is ignored, even if there is one.
    if (input && (mode & DM_IN_BUFFER)) wideInput = wideDevmode(*input);
    request.pdmIn = reinterpret_cast<DEVMODEW*>(wideInput.data());
    request.pdmOut = reinterpret_cast<DEVMODEW*>(wideOutput.data());
    request.cbOut = size;
    request.fMode = mode;
    if (driver(nullptr, reinterpret_cast<LPARAM>(&request)) <= 0) return -1;
    if (output && (mode & DM_OUT_BUFFER)) narrowDevmode(*request.pdmOut).copy(reinterpret_cast<char*>(output), size);
    return IDOK;
}
