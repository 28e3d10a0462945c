/*
 * Plain macros, so that a resource script can include them as well as C++ code; the controls are
 * numbered from 10, apart from the dialogs.
 */
#pragma once

#define IDD_CONTROLS 1
#define IDD_NOTE 2
#define IDD_MARGINS 3
#define IDD_UNKNOWN_CLASS 4
#define IDD_BUSY 5

#define IDC_COPIES 10
#define IDC_COPIES_BAR 11
#define IDC_NOTES 12
#define IDC_COLLATE 13
#define IDC_PORTRAIT 14
#define IDC_LANDSCAPE 15
#define IDC_INCHES 16
#define IDC_PAPER 17
#define IDC_MEDIA 18
#define IDC_RANGES 19
#define IDC_MORE 20
#define IDC_PREVIEW 21
#define IDC_SWATCH 22
#define IDC_ZOOM 23
#define IDC_FRONT_LEFT 30
#define IDC_BACK_LEFT 31
#define IDC_PAGE_APPLY 32
