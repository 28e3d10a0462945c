// The older device-options page. Its list of features, which the framework reads, is in legacy_controls.h.
#pragma once

#define IDD_DEVICE_OPTIONS_PAGE 41000
#define IDD_DEVICE_EQUIPMENT_PAGE 41001  // the same on the device sheet
#define IDS_PAGE_DEVICE_OPTIONS 41050

#define IDC_DEVICE_OPTIONS 1351
#define IDC_DEVICE_CANNOT_INSTALL 1599
#define IDC_DEVICE_MEMORY 1271
#define IDC_DEVICE_FEATURE_OPTION 1272
#define IDC_DEVICE_FEATURE_TEXT 1417  // in its place, for a feature that takes a text

// For a user who may not change the printer
#define IDC_DEVICE_FIXED_OPTIONS_LABEL 1112
#define IDC_DEVICE_FIXED_OPTIONS 1352
#define IDC_DEVICE_FIXED_MEMORY_LABEL 1761
#define IDC_DEVICE_FIXED_MEMORY 1419

// Controls whose text is the string of the same id
#define IDC_DEVICE_EQUIPMENT_GROUP 41002
#define IDC_DEVICE_FEATURES_GROUP 41003
#define IDC_DEVICE_OPTIONS_LABEL 1111
#define IDC_DEVICE_INSTALL 1604
#define IDC_DEVICE_UNINSTALL 1605
#define IDC_DEVICE_MEMORY_LABEL 1760
#define IDC_DEVICE_FEATURES_LABEL 1113
#define IDC_DEVICE_FEATURE_NAME 1790  // until a feature is selected

// Texts
#define IDS_DEVICE_NOT_INSTALLED 2450
#define IDS_DEVICE_INSTALLED 2451
#define IDS_DEVICE_NOT_SAVED 41051
