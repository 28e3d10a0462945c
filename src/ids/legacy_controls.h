// Controls of the older pages that the framework and the preview read. The labels among them show the string of their
// own id.
#pragma once

// Media page
#define IDC_MEDIA_PAPER 1251
#define IDC_MEDIA_PAPER_LABEL 1751
#define IDC_MEDIA_TRAY 1252
#define IDC_MEDIA_TRAY_LABEL 1754
#define IDC_MEDIA_TYPE 1294
#define IDC_MEDIA_TYPE_LABEL 1791
#define IDC_MEDIA_OUTPUT_BIN 1253
#define IDC_MEDIA_OUTPUT_BIN_LABEL 1755
#define IDC_MEDIA_COPIES 1401
#define IDC_MEDIA_COLLATE 1701
#define IDC_MEDIA_REVERSE_ORDER 1708
#define IDC_MEDIA_ORIENTATION 1295
#define IDC_MEDIA_ROTATE 1702
#define IDC_MEDIA_DUPLEX_FIRST 1205  // radio buttons for the first three options
#define IDC_MEDIA_DUPLEX_LAST 1207
#define IDC_MEDIA_DUPLEX_SAMPLE 1553
#define IDC_MEDIA_PAGES_PER_SHEET 1256
#define IDC_MEDIA_PAGE_BORDERS 1703
#define IDC_MEDIA_PAGE_ORDER 1273
#define IDC_MEDIA_RIGHT_BINDING 1719

// Paper page
#define IDC_PAPER_FRONT_COVER 1260
#define IDC_PAPER_BACK_COVER 1263
#define IDC_PAPER_TARGET 1255
#define IDC_PAPER_SCALE_TO_TARGET 1718
#define IDC_PAPER_CENTER_ON_TARGET 1723
#define IDC_PAPER_ZOOM 1406
#define IDC_PAPER_CENTER_ZOOMED 1725

// Its dialogs
#define IDC_OPTIONS_SEPARATORS 1257
#define IDC_EXTRA_INSERTS 1287

// Colour page
#define IDC_COLOR_MODE_FIRST 1208  // radio buttons for the first two options
#define IDC_COLOR_MODE_LAST 1209
#define IDC_COLOR_RESOLUTION 1254
#define IDC_COLOR_RESOLUTION_LABEL 1763

// Device-options page
#define IDC_DEVICE_FEATURES 1356
