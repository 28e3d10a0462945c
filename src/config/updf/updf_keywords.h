// The keywords of printer descriptions that hold numbers: "iso_a4_210x297mm", "Resolution_600x1200", "memory_64MB".
// One that is written wrong gives zeros.
#pragma once

#include "config/model/description_model.h"

// Lengths in 0.01 mm.
struct KeywordSize {
    DWORD width = 0, height = 0;
    bool metric = false;
};

// The size stands after the last "_": "na_letter_8.5x11in".
KeywordSize ParseSizeKeyword(WideView keyword);

// "margins_left-4.2_top-4.2_right-4.2_bottom-4.2mm", tenths of a millimetre or thousandths of an inch.
Margins ParseMarginsKeyword(WideView keyword);

struct DotsPerInch {
    LONG horizontal = 0, vertical = 0;
};
DotsPerInch ParseResolutionKeyword(WideView keyword);

// In megabytes; kilobytes count as one at least.
LONG ParseMemoryKeyword(WideView keyword);

// "rgb-ff8000-orange"; none for a text that begins otherwise.
std::optional<COLORREF> ParseColorKeyword(WideView keyword);

// The bytes of a command in which "\n", "\r", "\t", "\\" and "\1B" stand for the bytes that they name.
std::string ParseCommand(WideView command);
