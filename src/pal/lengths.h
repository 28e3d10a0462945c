// Units of length: how the user measures, and how a length is shown.
#pragma once

#include "pal/win32.h"

bool LocaleIsMetric();
SHORT LocaleGetDefaultPaperSize();  // DMPAPER_A4 or DMPAPER_LETTER

// From 0.01 mm, in which the configuration measures, to the 0.1 mm of settings and printer data.
constexpr LONG InTenths(LONGLONG hundredths) { return static_cast<LONG>((hundredths + 5) / 10); }

enum class LengthRounding { nearest, down, up };

// Millimetres and tenths, or inches and hundredths. The fraction carries the sign of a length whose whole part is 0.
struct ShownLength {
    LONG whole;
    LONG fraction;
};

// The length is in 0.01 mm. Only inches are rounded: up for a minimum, down for a maximum, so that what is shown lies
// within both.
ShownLength UiSplitLength(LONG length, bool metric, LengthRounding rounding = LengthRounding::nearest);
