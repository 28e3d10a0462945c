// Colours as print tickets write them: "#FFC0C0C0", with alpha, red, green and blue.
#pragma once

#include "pal/text.h"

WideText PtFormatArgbColor(COLORREF color);
