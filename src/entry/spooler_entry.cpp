// What the spooler, the graphics engine and print dialogs ask of a printer without showing anything.

#include "config/store/printer_access.h"
#include "driver/devmode/devmode_merge.h"
#include "driver/install/printer_events.h"
#include "driver/printing/device_capabilities.h"
#include "driver/printing/document_events.h"
#include "entry/exports.h"
#include "pal/guard.h"

namespace {

// 0, or the error for the caller.
DWORD ConvertSettings(WideView printerName, DEVMODEW* input, DEVMODEW* output, LONG size) {
    constexpr LONG kSize = sizeof(DriverDevmode);
    if (size < kSize || !output) return ERROR_INSUFFICIENT_BUFFER;
    const PrinterHandle printer = OpenPrinterByName(printerName);
    if (!printer) return ERROR_INVALID_PRINTER_NAME;
    WideText name(printerName);
    const DWORD mode = input ? DM_COPY | DM_IN_BUFFER : DM_UPDATE;
    const LONG merged = DevmodeMerge({.cbSize = sizeof(DOCUMENTPROPERTYHEADER),
                                      .Reserved = 0,
                                      .hPrinter = printer.get(),
                                      .pszPrinterName = name.data(),
                                      .pdmIn = input,
                                      .pdmOut = output,
                                      .cbOut = kSize,
                                      .fMode = mode});
    return merged > 0 ? ERROR_SUCCESS : ERROR_FILE_NOT_FOUND;
}

}  // namespace

LONG WINAPI DrvDocumentProperties(HWND, HANDLE printer, LPWSTR deviceName, PDEVMODEW output, PDEVMODEW input,
                                  DWORD mode) {
    // Nobody tells how large the output is. It is trusted to hold as much as the input.
    const DWORD size = (mode & DM_IN_BUFFER) && input ? input->dmSize : sizeof(DEVMODEW);
    DOCUMENTPROPERTYHEADER request = {.cbSize = sizeof request,
                                      .Reserved = 0,
                                      .hPrinter = printer,
                                      .pszPrinterName = deviceName,
                                      .pdmIn = input,
                                      .pdmOut = output,
                                      .cbOut = size,
                                      .fMode = mode};
    return DrvDocumentPropertySheets(nullptr, reinterpret_cast<LPARAM>(&request));
}

// This driver has no dialog of advanced settings.
LONG WINAPI DrvAdvancedDocumentProperties(HWND, HANDLE, LPWSTR, PDEVMODEW, PDEVMODEW) {
    constexpr LONG kNoDialog = 10;
    return kNoDialog;
}

// Settings of any driver version, or none, become settings for the printer as it is now.
BOOL WINAPI DrvConvertDevMode(LPWSTR printerName, PDEVMODEW input, PDEVMODEW output, PLONG needed, DWORD) {
    DWORD error = ERROR_INVALID_PARAMETER;
    if (needed) {
        error = Guarded<DWORD>(ERROR_NOT_ENOUGH_MEMORY,
                               [&] { return ConvertSettings(ViewOf(printerName), input, output, *needed); });
        *needed = sizeof(DriverDevmode);
    }
    SetLastError(error);
    return error == ERROR_SUCCESS;
}

DWORD WINAPI DrvDeviceCapabilities(HANDLE printer, LPWSTR deviceName, WORD capability, PVOID output, PDEVMODEW) {
    return Guarded<DWORD>(GDI_ERROR,
                          [&] { return GetDeviceCapability(printer, ViewOf(deviceName), capability, output); });
}

// Every job may be printed: the settings were checked when they were chosen.
BOOL WINAPI DevQueryPrintEx(PDEVQUERYPRINT_INFO) { return TRUE; }

BOOL WINAPI DrvPrinterEvent(LPWSTR printerName, INT event, DWORD, LPARAM parameter) {
    return Guarded(false, [&] { return HandlePrinterEvent(ViewOf(printerName), event, parameter); });
}

BOOL WINAPI DrvUpgradePrinter(DWORD, LPBYTE information) {
    const auto* const upgrade = reinterpret_cast<const DRIVER_UPGRADE_INFO_1*>(information);
    const bool upgraded = upgrade && Guarded(false, [&] { return UpgradePrinter(ViewOf(upgrade->pPrinterName)); });
    SetLastError(upgraded ? ERROR_SUCCESS : ERROR_FILE_NOT_FOUND);
    return upgraded;
}

INT WINAPI DrvDocumentEvent(HANDLE printer, HDC context, INT event, ULONG inputSize, PVOID input, ULONG outputSize,
                            PVOID output) {
    return Guarded(DOCUMENTEVENT_UNSUPPORTED,
                   [&] { return HandleDocumentEvent(printer, context, event, inputSize, input, outputSize, output); });
}
