// Pages of property sheets.
#pragma once

#include <order_of_headers.h>
#include <windows.h>

#define PSP_USETITLE 0x8u
#define PSP_HASHELP 0x20u  // the sheet's Help button is enabled on this page
#define PSP_USEFUSIONCONTEXT 0x4000u

// Messages to the sheet.
#define PSM_CHANGED (WM_USER + 104)    // wParam: the page that now differs from what was applied
#define PSM_UNCHANGED (WM_USER + 109)  // wParam: the page that no longer does
#define PSM_APPLY (WM_USER + 110)      // TRUE when every page agreed

// What the sheet tells a page with WM_NOTIFY. The page answers through DWLP_MSGRESULT.
#define PSN_FIRST (0u - 200u)
#define PSN_SETACTIVE (PSN_FIRST - 0)
#define PSN_KILLACTIVE (PSN_FIRST - 1)  // TRUE keeps the user on the page
#define PSN_APPLY (PSN_FIRST - 2)       // PSNRET_...
#define PSN_RESET (PSN_FIRST - 3)
#define PSN_HELP (PSN_FIRST - 5)
#define PSN_QUERYCANCEL (PSN_FIRST - 9)  // TRUE keeps the sheet open

#define PSNRET_NOERROR 0
#define PSNRET_INVALID 1
#define PSNRET_INVALID_NOCHANGEPAGE 2

typedef struct _PSHNOTIFY {
    NMHDR hdr;
    LPARAM lParam;  // PSN_APPLY: TRUE for OK, FALSE for Apply
} PSHNOTIFY, *LPPSHNOTIFY;

struct _PSP;
typedef struct _PSP* HPROPSHEETPAGE;

typedef struct _PROPSHEETPAGEW {
    DWORD dwSize;
    DWORD dwFlags;
    HINSTANCE hInstance;
    LPCWSTR pszTemplate;
    HICON hIcon;
    LPCWSTR pszTitle;
    DLGPROC pfnDlgProc;
    LPARAM lParam;
    LPVOID pfnCallback;
    UINT* pcRefParent;
    LPCWSTR pszHeaderTitle;
    LPCWSTR pszHeaderSubTitle;
    HANDLE hActCtx;  // version 3 ends after it
    HBITMAP hbmHeader;
} PROPSHEETPAGEW, *LPPROPSHEETPAGEW;
static_assert(sizeof(PROPSHEETPAGEW) == 104 && offsetof(PROPSHEETPAGEW, hbmHeader) == 96);

#define PROPSHEETPAGEW_V3_SIZE 96
