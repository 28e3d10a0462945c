// Common controls.
#pragma once

#include <order_of_headers.h>
#include <windows.h>

#include <commctrl.rh>

#define ICC_WIN95_CLASSES 0xFFu

typedef struct tagINITCOMMONCONTROLSEX {
    DWORD dwSize;
    DWORD dwICC;
} INITCOMMONCONTROLSEX;

#define UDM_SETRANGE (WM_USER + 101)  // up-down control; lParam: the maximum in the low word

// List views.
#define LVM_FIRST 0x1000u
#define LVM_GETITEMCOUNT (LVM_FIRST + 4)
#define LVM_DELETEITEM (LVM_FIRST + 8)
#define LVM_DELETEALLITEMS (LVM_FIRST + 9)
#define LVM_GETNEXTITEM (LVM_FIRST + 12)  // wParam: the row before the first to look at, or -1; lParam: LVNI_...
#define LVM_DELETECOLUMN (LVM_FIRST + 28)
#define LVM_SETEXTENDEDLISTVIEWSTYLE (LVM_FIRST + 54)  // wParam: the styles to change, 0 for all
#define LVM_INSERTITEMW (LVM_FIRST + 77)
#define LVM_INSERTCOLUMNW (LVM_FIRST + 97)
#define LVM_GETITEMTEXTW (LVM_FIRST + 115)
#define LVM_SETITEMTEXTW (LVM_FIRST + 116)

#define LVS_EX_GRIDLINES 0x1u
#define LVS_EX_FULLROWSELECT 0x20u

#define LVIF_TEXT 0x1u
#define LVIF_STATE 0x8u

#define LVIS_FOCUSED 0x1u
#define LVIS_SELECTED 0x2u

#define LVNI_SELECTED 0x2u

typedef struct tagLVITEMW {
    UINT mask;
    int iItem;
    int iSubItem;
    UINT state;
    UINT stateMask;
    LPWSTR pszText;
    int cchTextMax;
    int iImage;
    LPARAM lParam;
    int iIndent;
    int iGroupId;
    UINT cColumns;
    UINT* puColumns;
    int* piColFmt;
    int iGroup;
} LVITEMW;

#define LVCF_FMT 0x1u
#define LVCF_WIDTH 0x2u
#define LVCF_TEXT 0x4u
#define LVCF_SUBITEM 0x8u

#define LVCFMT_LEFT 0
#define LVCFMT_RIGHT 1
#define LVCFMT_CENTER 2

typedef struct tagLVCOLUMNW {
    UINT mask;
    int fmt;
    int cx;
    LPWSTR pszText;
    int cchTextMax;
    int iSubItem;
    int iImage;
    int iOrder;
    int cxMin;
    int cxDefault;
    int cxIdeal;
} LVCOLUMNW;

#define LVN_FIRST (0u - 100u)
#define LVN_ITEMCHANGED (LVN_FIRST - 1)

typedef struct tagNMLISTVIEW {
    NMHDR hdr;
    int iItem;
    int iSubItem;
    UINT uNewState;
    UINT uOldState;
    UINT uChanged;  // LVIF_...
    POINT ptAction;
    LPARAM lParam;
} NMLISTVIEW, *LPNMLISTVIEW;

extern "C" {
// Loads the version of the controls that the active activation context names.
BOOL WINAPI InitCommonControlsEx(const INITCOMMONCONTROLSEX* classes);
}
