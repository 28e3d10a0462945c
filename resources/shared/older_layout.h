// What the older pages have in common, beyond layout.h.
//
//     IDD_MEDIA_PAGE DIALOGEX 0, 0, PAGE_WIDTH, PAGE_HEIGHT
//     STYLE PAGE_STYLE
//     FONT 8, "MS Shell Dlg"
//     BEGIN
//         GROUPBOX "", IDC_MEDIA_PAPER_GROUP, 7, 7, 299, 68
//         ...
//         OLDER_PAGE_CONTROLS
//     END
//
// A page's own controls lie between 7 and 306 across, and between 7 and 292 down. The access keys A, B, U and V are
// taken.
#pragma once

#include "ids/dialogs.h"
#include "layout.h"

// The column with preview and logo at the right, and the row with the saved settings at the bottom. The framework gives
// them their texts, and PageOnPaint paints them.
// clang-format off
#define OLDER_PAGE_CONTROLS                                                     \
    GROUPBOX   "", IDC_SHARED_HEADING,         313,   7, 120, 285               \
    LTEXT      "", IDC_PREVIEW,                320,  20, 106, 130, PAINTED_AREA \
    CTEXT      "", IDC_PREVIEW_CAPTION,        320, 154, 106,   9               \
    LTEXT      "", IDC_PREVIEW_LINE_FIRST,     320, 174, 106,   9               \
    LTEXT      "", IDC_PREVIEW_LINE_FIRST + 1, 320, 185, 106,   9               \
    LTEXT      "", IDC_PREVIEW_LINE_FIRST + 2, 320, 196, 106,   9               \
    LTEXT      "", IDC_PREVIEW_LINE_FIRST + 3, 320, 207, 106,   9               \
    LTEXT      "", IDC_PREVIEW_LINE_LAST,      320, 218, 106,   9               \
    LTEXT      "", IDC_LOGO,                   320, 255, 106,  30, PAINTED_AREA \
    LTEXT      "", IDC_SAVED_SETTINGS_LABEL,     7, 302,  56,   9               \
    COMBOBOX       IDC_SAVED_SETTINGS,          66, 300, 186, 120, COMBO_STYLE  \
    PUSHBUTTON "", IDC_APPLY_SAVED_SETTINGS,   256, 299,  50,  14               \
    PUSHBUTTON "", IDC_ABOUT,                  383, 299,  50,  14
// clang-format on

// Stands 4 right of a control and says, on a click, why that cannot be used. 16 pixels square.
#define HELP_ICON(id, x, y) ICON "", id, x, y, 11, 10, SS_REALSIZECONTROL

// Directly right of an edit, and after it in the tab order.
#define SPIN_BAR(id, x, y) SCROLLBAR id, x, y, 10, 13, SBS_VERT
