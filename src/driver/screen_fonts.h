// The fonts of the display that can stand beside a printer's own: TrueType and device fonts.
#pragma once

#include <windows.h>

#include <vector>

#include "pal/text.h"

struct ScreenFont {
    WideText name;
    enum Kind : DWORD { trueType = 64018, device = 64062 } kind;  // also the ids of their icons
    DWORD characterSet;
};
using ScreenFontList = std::vector<ScreenFont>;

ScreenFontList SheetEnumScreenFonts(HDC context);  // each family once
