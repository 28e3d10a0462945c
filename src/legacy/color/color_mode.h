// The radio buttons of the colour page, which stand for the first two options of the Color feature, and the sample
// beside them. On a page that does not exist nothing happens, and no button is checked.
#pragma once

#include "ui/framework/controls/dialog.h"

void ColorPageInitColorModeButtons(Dialog page);
void ColorPageCheckColorMode(Dialog page, LONG option);  // an option without a button stands for the default one
LONG ColorPageGetCheckedColorMode(Dialog page);          // the option; -1 for none
SHORT ColorPageGetColorModeValue(Dialog page);           // as dmColor; 0 for none

// For the page's row in a page table.
inline constexpr PageFeatureControls kColorPageFeatures = {.initButtons = ColorPageInitColorModeButtons,
                                                           .checkButton = ColorPageCheckColorMode,
                                                           .checkedButton = ColorPageGetCheckedColorMode,
                                                           .checkedValue = ColorPageGetColorModeValue};

void PreviewDrawColorMode(Dialog page, HDC dc);  // three bands, in colours or in greys
