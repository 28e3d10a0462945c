// The older media page: paper, trays, copies, orientation, duplex and pages per sheet. The settings get its choices
// when it is applied.
#pragma once

#include "legacy/media/media_controls.h"

INT_PTR CALLBACK MediaPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam);
void MediaPageCommand(Dialog page, WPARAM wParam, LPARAM lParam);
void MediaPageInit(Dialog page);

inline constexpr PageFeatureControls kMediaPageFeatures = {.initButtons = MediaPageInitDuplexButtons,
                                                           .checkButton = MediaPageCheckDuplex,
                                                           .checkedButton = MediaPageGetCheckedDuplex,
                                                           .checkedValue = MediaPageGetDuplexValue,
                                                           .fillOutputBins = MediaPageFillOutputBins};
