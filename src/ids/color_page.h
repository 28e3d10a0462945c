// The older colour page with its two dialogs, and the page of colour wizards. The controls that the framework reads are
// in legacy_controls.h, contrast and brightness in adjustments.h.
#pragma once

// The colour page
#define IDD_COLOR_PAGE 1060
#define IDS_PAGE_COLOR 1060
#define IDC_COLOR_SAMPLE 1557
#define IDC_COLOR_CORRECTION 1266
#define IDC_COLOR_PRESETS_LABEL 1792  // in the place of the correction's label where there is nothing more to set
#define IDC_COLOR_NO_CORRECTION 1570
#define IDC_COLOR_INTENT 1281
#define IDC_COLOR_IMAGE_TYPE 1283

// Its controls whose text is the string of the same id
#define IDC_COLOR_MODE_GROUP 1114
#define IDC_COLOR_MODE_HINT 40602
#define IDC_COLOR_CORRECTION_GROUP 40600
#define IDC_COLOR_CORRECTION_LABEL 1132
#define IDC_COLOR_DETAILS 1611
#define IDC_COLOR_INTENT_LABEL 1864
#define IDC_COLOR_CORRECTION_HINT 40605
#define IDC_COLOR_ADJUST_HINT 40606
#define IDC_COLOR_QUALITY_GROUP 40601
#define IDC_COLOR_BLACK_TEXT 1709
#define IDC_COLOR_IMAGE_TYPE_LABEL 1866

#define IDS_IMAGE_TYPE_SMALL_JPEG 2210
#define IDS_IMAGE_TYPE_MEDIUM_JPEG 2211
#define IDS_IMAGE_TYPE_FINE_JPEG 2212
#define IDS_IMAGE_TYPE_PNG 2213

// The details of colour correction
#define IDD_COLOR_DETAILS 1063
#define IDD_COLOR_DETAILS_WITH_GENERAL 1064
#define IDD_COLOR_DETAILS_OF_IMAGES 1065  // for a printer that takes its pages as images inside a language
#define IDS_DETAILS_MANUAL_TITLE 1062
#define IDS_DETAILS_TITLE 1063
#define IDC_DETAILS_OK 1624

// It has these four controls for each kind of object: the kind is added to the id.
#define IDC_DETAILS_GROUP 1140  // shows the string of its id
#define IDC_DETAILS_LIST 1360
#define IDC_DETAILS_SETTING_LABEL 1850
#define IDC_DETAILS_SETTING 1276
#define DETAILS_TEXT 0
#define DETAILS_IMAGE 1
#define DETAILS_GRAPHICS 2
#define DETAILS_GENERAL 3

// Colour profile and halftone screen
#define IDD_COLOR_PROFILE 1062
#define IDS_PROFILE_TITLE 40650
#define IDC_PROFILE_GROUP 1135  // both groups show the string of their id
#define IDC_PROFILE_CHOICE 1284
#define IDC_PROFILE_FILE_LABEL 40603
#define IDC_PROFILE_FILE 1438
#define IDC_PROFILE_BROWSE 1648
#define IDC_SCREEN_GROUP 1136
#define IDC_SCREEN_CHOICE 1285
#define IDC_SCREEN_FILE_LABEL 40604
#define IDC_SCREEN_FILE 1439
#define IDC_SCREEN_BROWSE 1649
#define IDC_PROFILE_OK 1640

#define IDS_COLOR_FILE_STANDARD 2666
#define IDS_COLOR_FILE_OWN 2667
#define IDS_COLOR_FILE_BROWSE 1655
#define IDS_FILTER_ALL_FILES 2423

// The colour wizards
#define IDD_COLOR_WIZARD_PAGE 1068
#define IDS_PAGE_COLOR_WIZARDS 1068
#define IDC_WIZARD_GROUP 41300  // this and the next show the string of their id
#define IDC_WIZARD_HINT 1901
#define IDC_WIZARD_FIRST 1657
#define IDC_WIZARD_PICTURE_FIRST 1592
