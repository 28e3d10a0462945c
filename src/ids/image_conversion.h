// The dialog that is shown while a watermark's image is converted.
#pragma once

#define IDD_IMAGE_CONVERSION 42100
#define IDC_CONVERSION_TEXT 1928
#define IDC_CONVERSION_CLOSE 1632

#define IDS_CONVERSION_TITLE 1045
#define IDS_CONVERSION_RUNNING 1928
#define IDS_CONVERSION_FAILED 1929
