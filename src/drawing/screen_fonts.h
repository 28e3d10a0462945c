// The fonts of the display that can stand beside a printer's own: TrueType and device fonts.
#pragma once

#include <vector>

#include "ids/dialogs.h"
#include "pal/text.h"

struct ScreenFont {
    WideText name;
    enum Kind : DWORD { trueType = IDI_TRUETYPE_FONT, device = IDI_DEVICE_FONT } kind;
    DWORD characterSet;
};
using ScreenFontList = std::vector<ScreenFont>;

ScreenFontList SheetEnumScreenFonts(HDC context);  // each family once
