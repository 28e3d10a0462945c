// Contrast and brightness, on the older colour page and in the dialog of PostScript options.
#pragma once

// Controls whose text is the string of the same id
#define IDC_ADJUST_GROUP 1128
#define IDC_ADJUST_CONTRAST_LABEL 1845
#define IDC_ADJUST_BRIGHTNESS_LABEL 1846

#define IDC_ADJUST_CONTRAST 1430
#define IDC_ADJUST_CONTRAST_SPIN 1512
#define IDC_ADJUST_BRIGHTNESS 1431
#define IDC_ADJUST_BRIGHTNESS_SPIN 1513
