/*
 * Splits lengths for display in the user's units and derives the default paper size from the same
 * regional setting.
 */
#include "pal/lengths.h"

#include <cstdlib>

namespace {

// Hundredths of an inch in a length below one.
LONG Hundredths(int64_t rest, bool negative, LengthRounding rounding) {
    if (rounding == LengthRounding::nearest)
        return static_cast<LONG>((rest * 100 + kHundredthsPerInch / 2) / kHundredthsPerInch);
    const LONG truncated = static_cast<LONG>(rest * 100 / kHundredthsPerInch);
    if (rounding == LengthRounding::down || rest * 100 % kHundredthsPerInch == 0) return truncated;
    // 680 beyond a whole inch is 26.77 hundredths: rounding up shows 27, rounding down 26.
    if (!negative) return truncated + 1;
    return truncated > 0 ? truncated - 1 : 0;
}

}  // namespace

bool LocaleIsMetric() {
    constexpr INT kUsSystem = 1;
    // A missing entry counts as the US system.
    return GetProfileIntW(TEXT("intl"), TEXT("iMeasure"), kUsSystem) != kUsSystem;
}

SHORT LocaleGetDefaultPaperSize() { return LocaleIsMetric() ? DMPAPER_A4 : DMPAPER_LETTER; }

ShownLength UiSplitLength(LONG length, bool metric, LengthRounding rounding) {
    // Widened first, because the lowest LONG has no positive counterpart.
    const int64_t magnitude = std::abs(int64_t{length});
    const int64_t unit = metric ? 100 : kHundredthsPerInch;
    ShownLength shown{static_cast<LONG>(magnitude / unit), static_cast<LONG>(magnitude % unit / 10)};
    if (!metric) shown.fraction = Hundredths(magnitude % unit, length < 0, rounding);
    // Rounding can fill the inch: 2539 gives 0 and 100, which becomes 1 and 0.
    if (shown.fraction == 100) shown = {shown.whole + 1, 0};
    if (length < 0) (shown.whole != 0 ? shown.whole : shown.fraction) *= -1;
    return shown;
}
