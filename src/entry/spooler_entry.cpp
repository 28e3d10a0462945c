// What the spooler and print dialogs ask of the printer's settings.
#include <winddiui.h>

// Every job may be printed: the settings were checked when they were chosen.
BOOL WINAPI DevQueryPrintEx(PDEVQUERYPRINT_INFO) { return TRUE; }

// This driver has no dialog of advanced settings.
LONG WINAPI DrvAdvancedDocumentProperties(HWND, HANDLE, LPWSTR, PDEVMODEW, PDEVMODEW) {
    constexpr LONG kNoDialog = 10;
    return kNoDialog;
}
