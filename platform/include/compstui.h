// The common property-sheet service, which puts the pages of printer drivers into one sheet.
#pragma once

#include <order_of_headers.h>
#include <prsht.h>

// Why the service calls a driver's sheet function. The function returns above 0 for success.
#define PROPSHEETUI_REASON_INIT 0
#define PROPSHEETUI_REASON_GET_INFO_HEADER 1
#define PROPSHEETUI_REASON_DESTROY 2
#define PROPSHEETUI_REASON_SET_RESULT 3
#define PROPSHEETUI_REASON_GET_ICON 4
#define PROPSHEETUI_REASON_BEFORE_INIT 5

// What a driver asks of the service, with the meaning of the two arguments.
#define CPSFUNC_ADD_PROPSHEETPAGEW 1  // PROPSHEETPAGEW, 0: the page's handle, 0 when it was refused
#define CPSFUNC_SET_RESULT 9          // page handle, CPSUI_... value: above 0 when it was passed on

#define CPSUI_CANCEL 0
#define CPSUI_OK 1

typedef LONG_PTR(CALLBACK* PFNCOMPROPSHEET)(HANDLE sheet, UINT function, LPARAM argument1, LPARAM argument2);

typedef struct _PROPSHEETUI_INFO {
    WORD cbSize;
    WORD Version;
    WORD Flags;
    WORD Reason;
    HANDLE hComPropSheet;
    PFNCOMPROPSHEET pfnComPropSheet;
    LPARAM lParamInit;
    ULONG_PTR UserData;  // the driver's own; kept from call to call
    ULONG_PTR Result;
} PROPSHEETUI_INFO, *PPROPSHEETUI_INFO;
static_assert(sizeof(PROPSHEETUI_INFO) == 48);

#define PROPSHEETUI_INFO_VERSION 0x0100

// What the driver may change with PROPSHEETUI_REASON_GET_INFO_HEADER, just before the sheet is shown.
typedef struct _PROPSHEETUI_INFO_HEADER {
    WORD cbSize;
    WORD Flags;
    LPWSTR pTitle;
    HWND hWndParent;
    HINSTANCE hInst;
    ULONG_PTR IconID;
} PROPSHEETUI_INFO_HEADER;

// What the driver gets with PROPSHEETUI_REASON_SET_RESULT.
typedef struct _SETRESULT_INFO {
    WORD cbSize;
    WORD wReserved;
    HANDLE hSetResult;  // the page
    LRESULT Result;
} SETRESULT_INFO;

typedef LONG(CALLBACK* PFNPROPSHEETUI)(PPROPSHEETUI_INFO information, LPARAM parameter);
