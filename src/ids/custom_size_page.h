// The older page of the user's own paper sizes, and its dialog for one size.
#pragma once

#define IDD_CUSTOM_SIZE_PAGE 40200
#define IDS_PAGE_CUSTOM_SIZES 40250
#define IDC_SIZES_LIST 1353

// Controls whose text is the string of the same id
#define IDC_SIZES_GROUP 40201
#define IDC_SIZES_HINT 40202
#define IDC_SIZES_LIST_LABEL 1756
#define IDC_SIZES_NEW 1606
#define IDC_SIZES_EDIT 1607
#define IDC_SIZES_DELETE 1608

// The dialog
#define IDD_CUSTOM_SIZE 1018
#define IDC_SIZE_NAME 1403
#define IDC_SIZE_WIDTH 1404
#define IDC_SIZE_WIDTH_SPIN 1522
#define IDC_SIZE_WIDTH_UNIT 1766
#define IDC_SIZE_LENGTH 1405
#define IDC_SIZE_LENGTH_SPIN 1523
#define IDC_SIZE_LENGTH_UNIT 1768
#define IDC_SIZE_OK 1609
#define IDC_SIZE_ADD 1610  // in its place, for a new size

// Its controls whose text is the string of the same id
#define IDC_SIZE_NAME_LABEL 1764
#define IDC_SIZE_GROUP 1104
#define IDC_SIZE_WIDTH_LABEL 1765
#define IDC_SIZE_LENGTH_LABEL 1767
#define IDC_SIZE_UNITS 1646

// Texts
#define IDS_SIZES_NOT_SAVED 40251
#define IDS_SIZE_NEW_TITLE 1018
#define IDS_SIZE_EDIT_TITLE 1019
#define IDS_SIZE_ADD 1652
#define IDS_SIZE_NAME_USED_TITLE 1093
#define IDS_SIZE_NAME_USED 2509
#define IDS_SIZE_LIMITS_TITLE 1091
#define IDS_SIZE_MIN_WIDTH 2513
#define IDS_SIZE_MAX_WIDTH 2514
#define IDS_SIZE_MIN_LENGTH 2515
#define IDS_SIZE_MAX_LENGTH 2516
