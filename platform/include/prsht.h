// Pages of property sheets.
#pragma once

#include <order_of_headers.h>
#include <windows.h>

#define PSP_USETITLE 0x8u

// Messages to the sheet.
#define PSM_CHANGED (WM_USER + 104)  // wParam: the page that now differs from what was applied
#define PSM_APPLY (WM_USER + 110)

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
} PROPSHEETPAGEW;
static_assert(sizeof(PROPSHEETPAGEW) == 104 && offsetof(PROPSHEETPAGEW, hbmHeader) == 96);

#define PROPSHEETPAGEW_V3_SIZE 96
