// The font substitution page, and its dialog for one substitution.
#pragma once

// Controls of the page
#define IDC_FONTS_USE 1446
#define IDC_FONTS_LIST_LABEL 1448
#define IDC_FONTS_LIST 1449
#define IDC_FONTS_NEW 1450
#define IDC_FONTS_EDIT 1451
#define IDC_FONTS_DELETE 1452
#define IDC_FONTS_DEFAULTS 1453

// Controls whose text is the string of the same id
#define IDC_FONTS_MANAGER 1650
#define IDC_FONTS_GROUP 42200
#define IDC_FONTS_HINT 42201

// The dialog
#define IDD_FONT_PAIR 21
#define IDC_PAIR_SYSTEM_FONTS_LABEL 1454  // for a new substitution
#define IDC_PAIR_SYSTEM_FONTS 1455
#define IDC_PAIR_SYSTEM_FONT_LABEL 1457  // in their place, for one that is edited
#define IDC_PAIR_SYSTEM_FONT 1456
#define IDC_PAIR_REPLACED_BY 1458
#define IDC_PAIR_PRINTER_FONTS_LABEL 1459
#define IDC_PAIR_PRINTER_FONTS 1460
#define IDC_PAIR_OK 1461
#define IDC_PAIR_CANCEL 1462

// Texts
#define IDS_FONTS_USE 3003
#define IDS_FONTS_LIST 3043
#define IDS_FONTS_NOT_SAVED 42250
#define IDS_FONTS_NOT_ALLOWED 42715
#define IDS_FONTS_UNREAD 42716
#define IDS_PAIR_NEW_TITLE 3622
#define IDS_PAIR_EDIT_TITLE 3623
#define IDS_PAIR_SYSTEM_FONT 3044
#define IDS_PAIR_REPLACED_BY 3045
#define IDS_PAIR_PRINTER_FONT 3046
#define IDS_PAIR_NONE_FITS 42251
