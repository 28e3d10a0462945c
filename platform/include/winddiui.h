// What the spooler, the print dialogs and the graphics engine call in the user-interface module of a printer driver.
#pragma once

#include <compstui.h>
#include <order_of_headers.h>
#include <winspool.h>

// Further bits of the mode in DOCUMENTPROPERTYHEADER; the first four stand in wingdi.h.
#define DM_NOPERMISSION 0x20u
#define DM_USER_DEFAULT 0x40u

typedef struct _DOCUMENTPROPERTYHEADER {
    WORD cbSize;
    WORD Reserved;
    HANDLE hPrinter;
    LPWSTR pszPrinterName;
    PDEVMODEW pdmIn;
    PDEVMODEW pdmOut;
    // Counted in bytes. A device mode is dmSize plus dmDriverExtra long: with 220 public bytes and
    // 100 of the driver's own it takes 320, so sizeof(DEVMODEW) alone is too small a measure.
    DWORD cbOut;
    DWORD fMode;
} DOCUMENTPROPERTYHEADER;
// Holds with 8-byte pointers: two WORDs and 4 bytes of padding, then four pointers, put cbOut at 8
// + 32 = 40.
static_assert(sizeof(DOCUMENTPROPERTYHEADER) == 48 && offsetof(DOCUMENTPROPERTYHEADER, cbOut) == 40);

typedef struct _DEVICEPROPERTYHEADER {
    WORD cbSize;
    WORD Flags;
    HANDLE hPrinter;
    LPWSTR pszPrinterName;
} DEVICEPROPERTYHEADER;
static_assert(sizeof(DEVICEPROPERTYHEADER) == 24);

typedef struct _DEVQUERYPRINT_INFO {
    WORD cbSize;
    WORD Level;
    HANDLE hPrinter;
    DEVMODEW* pDevMode;
    LPWSTR pszErrorStr;
    // Counts characters, not bytes, as does cchNeeded.
    DWORD cchErrorStr;
    DWORD cchNeeded;
} DEVQUERYPRINT_INFO, *PDEVQUERYPRINT_INFO;

typedef struct _DRIVER_UPGRADE_INFO_1 {
    LPWSTR pPrinterName;
    LPWSTR pOldDriverDirectory;
} DRIVER_UPGRADE_INFO_1;

#define PRINTER_EVENT_CONFIGURATION_CHANGE 0
#define PRINTER_EVENT_ADD_CONNECTION 1
#define PRINTER_EVENT_DELETE_CONNECTION 2
#define PRINTER_EVENT_INITIALIZE 3
#define PRINTER_EVENT_DELETE 4
#define PRINTER_EVENT_CACHE_REFRESH 5
#define PRINTER_EVENT_CACHE_DELETE 6
#define PRINTER_EVENT_ATTRIBUTES_CHANGED 7
#define PRINTER_EVENT_CONFIGURATION_UPDATE 8

// The numbers do not follow the course of a job: STARTDOCPOST is 13, yet it comes before the first
// STARTPAGE, 6. Don't compare them for order.
#define DOCUMENTEVENT_CREATEDCPRE 1
#define DOCUMENTEVENT_CREATEDCPOST 2
#define DOCUMENTEVENT_RESETDCPRE 3
#define DOCUMENTEVENT_RESETDCPOST 4
#define DOCUMENTEVENT_STARTDOCPRE 5
#define DOCUMENTEVENT_STARTPAGE 6
#define DOCUMENTEVENT_ENDPAGE 7
#define DOCUMENTEVENT_ENDDOCPRE 8
#define DOCUMENTEVENT_ABORTDOC 9
#define DOCUMENTEVENT_DELETEDC 10
#define DOCUMENTEVENT_ESCAPE 11
#define DOCUMENTEVENT_ENDDOCPOST 12
#define DOCUMENTEVENT_STARTDOCPOST 13
#define DOCUMENTEVENT_QUERYFILTER 14

#define DOCUMENTEVENT_SUCCESS 1
#define DOCUMENTEVENT_UNSUPPORTED 0
// Not zero, so a plain truth test takes a failure for success; compare with the constants.
#define DOCUMENTEVENT_FAILURE (-1)

typedef struct _DOCEVENT_CREATEDCPRE {
    PWSTR pszDriver;
    PWSTR pszDevice;
    PDEVMODEW pdm;
    BOOL bIC;
} DOCEVENT_CREATEDCPRE;
// Three pointers and a BOOL make 28 bytes, padded to 32 for the pointers' alignment.
static_assert(sizeof(DOCEVENT_CREATEDCPRE) == 32);

typedef struct _DOCEVENT_FILTER {
    UINT cbSize;
    UINT cElementsAllocated;
    UINT cElementsNeeded;
    UINT cElementsReturned;
    // Declared with one element, so sizeof gives 20. Room for n events takes 16 + 4 * n bytes: 72
    // for all 14.
    DWORD aDocEventCall[1];  // cElementsAllocated of them
} DOCEVENT_FILTER;

// Exported by the driver.
extern "C" {
LONG WINAPI DrvDocumentPropertySheets(PPROPSHEETUI_INFO information, LPARAM parameter);
LONG WINAPI DrvDevicePropertySheets(PPROPSHEETUI_INFO information, LPARAM parameter);
DWORD WINAPI DrvDeviceCapabilities(HANDLE printer, LPWSTR deviceName, WORD capability, PVOID output, PDEVMODEW devmode);
BOOL WINAPI DevQueryPrintEx(PDEVQUERYPRINT_INFO information);
BOOL WINAPI DrvConvertDevMode(LPWSTR printerName, PDEVMODEW input, PDEVMODEW output, PLONG needed, DWORD mode);
BOOL WINAPI DrvUpgradePrinter(DWORD level, LPBYTE information);
BOOL WINAPI DrvPrinterEvent(LPWSTR printerName, INT event, DWORD flags, LPARAM parameter);
// The event decides what the two buffers hold: DOCUMENTEVENT_CREATEDCPRE passes a
// DOCEVENT_CREATEDCPRE as input, DOCUMENTEVENT_QUERYFILTER a DOCEVENT_FILTER as output.
INT WINAPI DrvDocumentEvent(HANDLE printer, HDC context, INT event, ULONG inputSize, PVOID input, ULONG outputSize,
                            PVOID output);
}
