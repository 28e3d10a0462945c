// Colours as print tickets write them: "#FFC0C0C0", with alpha, red, green and blue.
#pragma once

#include "pal/text.h"

WideText PtFormatArgbColor(COLORREF color);
COLORREF PtParseArgbColor(WideView text);  // without its alpha; black for a text of another form
