// Units of length: how the user measures, and how a length is shown.
#pragma once

#include "pal/win32.h"

bool LocaleIsMetric();
SHORT LocaleGetDefaultPaperSize();  // DMPAPER_A4 or DMPAPER_LETTER

constexpr double kMillimetresPerInch = 25.4;
constexpr LONG kTenthsPerInch = 254, kHundredthsPerInch = 2540;  // of a millimetre
constexpr LONG kPointsPerInch = 72;

// From 0.01 mm, in which the configuration measures, to the 0.1 mm of settings and printer data.
constexpr LONG InTenths(LONGLONG hundredths) { return static_cast<LONG>((hundredths + 5) / 10); }

// From 0.01 mm to dots, with halves rounded away from zero. The result may be too large for the caller's field.
constexpr LONGLONG HundredthsToDots(LONG hundredths, LONGLONG resolution) {
    const LONGLONG product = hundredths * resolution;
    return (product + (product < 0 ? -kHundredthsPerInch : kHundredthsPerInch) / 2) / kHundredthsPerInch;
}

enum class LengthRounding { nearest, down, up };

// Millimetres and tenths, or inches and hundredths. The fraction carries the sign of a length whose whole part is 0.
struct ShownLength {
    LONG whole;
    LONG fraction;
};

// The length is in 0.01 mm. Only inches are rounded: up for a minimum, down for a maximum, so that what is shown lies
// within both.
ShownLength UiSplitLength(LONG length, bool metric, LengthRounding rounding = LengthRounding::nearest);
