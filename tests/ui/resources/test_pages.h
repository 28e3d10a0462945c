// Pages that exist only for the tests of the framework. Their library also has all texts and dialogs of the driver.
#pragma once

#define IDD_TEST_PAGE 9001
#define IDD_TEST_OLDER_PAGE 9002  // stands for the media, paper, colour and device-options pages
#define IDD_TEST_PANEL 9013

#define IDC_TEST_EDIT 1410
#define IDC_TEST_SPIN 1510
#define IDC_TEST_COMBO 1260
#define IDC_TEST_COMBO_LABEL 1791
#define IDC_TEST_LIST 1360
#define IDC_TEST_TABLE 2025
#define IDC_TEST_CHECK 1710
#define IDC_TEST_OTHER_CHECK 2012  // of no range that the constraint check watches
#define IDC_TEST_HELP_ICON 1559
#define IDC_TEST_ICON_LABEL 2000
#define IDC_TEST_ICON_A 2001
#define IDC_TEST_ICON_B 2002

#define IDI_TEST_ON 9001
#define IDI_TEST_OFF 9002
