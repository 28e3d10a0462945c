// The two About dialogs and the About page.
#pragma once

// The dialog behind the About button of a page. It has IDC_LOGO too.
#define IDC_ABOUT_LINE_FIRST 1796
#define IDC_ABOUT_LINE_LAST 1816
#define IDC_ABOUT_DEVICE 1556
#define IDC_ABOUT_CLOSE 1632

#define IDS_ABOUT_DESCRIPTION_VERSION 1930
#define IDS_ABOUT_MODULE_VERSION 1818

// The branded dialog
#define IDD_BRANDED_ABOUT 13
#define IDC_BRAND_LOGO 1005
#define IDC_BRAND_BUILD 1003
#define IDC_BRAND_VERSION 1008
#define IDC_BRAND_CREDITS_LINK 1004
#define IDC_BRAND_CREDITS 1006
#define IDC_BRAND_CLOSE 1002

#define IDS_BRAND_BUILD 10114
#define IDS_BRAND_PCL_DRIVER 3601
#define IDS_BRAND_POSTSCRIPT_DRIVER 2014
#define IDS_BRAND_CREDITS_LINK 41250
#define IDS_CREDITS_FIRST 23001  // they follow one another without a gap
#define IDS_CREDITS_LAST 23192
