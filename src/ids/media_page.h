// The older media page. Those of its controls that the framework reads are in legacy_controls.h.
#pragma once

#define IDD_MEDIA_PAGE 40100
#define IDS_PAGE_MEDIA 40150

#define IDC_MEDIA_COPIES_SPIN 1501
#define IDC_MEDIA_NO_DUPLEX 1559
#define IDC_MEDIA_NO_NUP 1583
#define IDC_MEDIA_SIGNATURE 1413
#define IDC_MEDIA_SIGNATURE_SPIN 1506

// Controls whose text is the string of the same id
#define IDC_MEDIA_PAPER_GROUP 40101
#define IDC_MEDIA_JOB_GROUP 40102
#define IDC_MEDIA_PAGE_GROUP 40103
#define IDC_MEDIA_LAYOUT_GROUP 40104
#define IDC_MEDIA_SIGNATURE_HINT 40105
#define IDC_MEDIA_COPIES_LABEL 1753
#define IDC_MEDIA_ORIENTATION_LABEL 1101
#define IDC_MEDIA_DUPLEX_GROUP 1109
#define IDC_MEDIA_PAGES_PER_SHEET_LABEL 1110
#define IDC_MEDIA_PAGE_ORDER_LABEL 1819
#define IDC_MEDIA_SIGNATURE_LABEL 1752

// Pages per sheet
#define IDS_NUP_1 2320
#define IDS_NUP_BOOKLET 2322
#define IDS_NUP_2 2321
#define IDS_NUP_4 2323
#define IDS_NUP_6 2324
#define IDS_NUP_8 2325
#define IDS_NUP_9 2326
#define IDS_NUP_12 2328
#define IDS_NUP_16 2327
#define IDS_NUP_25 2329
#define IDS_NUP_32 2319

// The order of two pages on a sheet
#define IDS_TWO_UP_ORDER 2346
#define IDS_TWO_UP_LEFT_FIRST 2338
#define IDS_TWO_UP_RIGHT_FIRST 2339
#define IDS_TWO_UP_TOP_FIRST 2340
#define IDS_TWO_UP_BOTTOM_FIRST 2341
