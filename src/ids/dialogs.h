// Dialog templates of the resource libraries, their controls, and icons.
#pragma once

// The pages
#define IDD_JOB_PAGE 16
#define IDD_FINISHING_PAGE 15
#define IDD_EXCEPTIONS_PAGE 17
#define IDD_NOTES_PAGE 19
#define IDD_JOB_INFO_PAGE 18
#define IDD_IMAGE_PAGE 20
#define IDD_WATERMARKS_PAGE 10
#define IDD_FONTS_PAGE 12
#define IDD_DEVICE_FONTS_PAGE 1031
#define IDD_SUMMARY_PAGE 23
#define IDD_ABOUT_PAGE 1098
#define IDD_ABOUT 1099

// Controls that any page may have
#define IDC_SHARED_HEADING 1120
#define IDC_SAVED_SETTINGS_LABEL 1144
#define IDC_SAVED_SETTINGS 1299
#define IDC_APPLY_SAVED_SETTINGS 1620
#define IDC_ABOUT 1601
#define IDC_PREVIEW 1551
#define IDC_PREVIEW_CAPTION 1820
#define IDC_PREVIEW_LINE_FIRST 1825  // five lines that name the chief settings
#define IDC_PREVIEW_LINE_LAST 1829
#define IDC_LOGO 1555

// The buttons that end most dialogs
#define IDC_OK 1602
#define IDC_CANCEL 1603

// The message dialog
#define IDD_MESSAGE 22
#define IDC_MESSAGE_TEXT 1009
#define IDC_MESSAGE_OK 1020

// Saving settings under a name, and choosing saved ones
#define IDD_SAVE_SETTINGS 1083
#define IDD_LOAD_SETTINGS 1084
#define IDC_SETTINGS_NAME_LABEL 1830
#define IDC_SETTINGS_NAME 1445
#define IDC_SETTINGS_LIST 1364

// Icons before the names of fonts
#define IDI_TRUETYPE_FONT 64018
#define IDI_DEVICE_FONT 64062
