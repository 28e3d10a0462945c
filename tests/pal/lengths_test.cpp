/*
 * Checks how the locale picks units and paper, how a length is split into the two numbers a dialog
 * shows, and how a color is written in a print ticket. Lengths are in hundredths of a millimeter.
 */
#include "pal/lengths.h"

#include <gtest/gtest.h>

#include "drawing/color_text.h"
#include "testing/machine.h"

TEST(Locale, ChoosesUnitsAndPaper) {
    platform::Machine machine;
    EXPECT_FALSE(LocaleIsMetric());
    EXPECT_EQ(LocaleGetDefaultPaperSize(), DMPAPER_LETTER);
    // "0" stands for metric; without the value inches and Letter apply.
    machine.setRegistry("[HKCU\\Control Panel\\International]\n\"iMeasure\"=\"0\"");
    EXPECT_TRUE(LocaleIsMetric());
    EXPECT_EQ(LocaleGetDefaultPaperSize(), DMPAPER_A4);
}

TEST(Lengths, AreShownWithinTheirLimits) {
    using enum LengthRounding;
    constexpr bool kMetric = true, kInches = false;
    struct Row {
        LONG length;
        bool metric;
        LengthRounding rounding;
        LONG whole, fraction;
    };
    // Metric rows are cut after the tenth whatever the rounding: 2159 is 21.59 mm and shows 21 and
    // 5. Inches divide by 2540: 21000 gives 8.267, so 8.27 or, rounded down, 8.26. When the whole
    // part is 0, the fraction carries the sign. INT_MIN has no positive counterpart in a LONG.
    const Row rows[] = {
        {2159, kMetric, nearest, 21, 5},
        {-95, kMetric, nearest, 0, -9},
        {-2159, kMetric, up, -21, 5},
        {21590, kInches, nearest, 8, 50},
        {21000, kInches, nearest, 8, 27},
        {21000, kInches, down, 8, 26},
        {21000, kInches, up, 8, 27},
        {21590, kInches, up, 8, 50},
        {5079, kInches, nearest, 2, 0},  // 1.9996 in
        {5079, kInches, up, 2, 0},
        {5079, kInches, down, 1, 99},
        {-127, kInches, nearest, 0, -5},
        {-127, kInches, up, 0, -5},
        {-2541, kInches, up, -1, 0},  // never below the length itself
        {INT_MIN, kInches, nearest, -845466, 0},
    };
    for (const Row& row : rows) {
        const ShownLength shown = UiSplitLength(row.length, row.metric, row.rounding);
        EXPECT_EQ(shown.whole, row.whole) << row.length;
        EXPECT_EQ(shown.fraction, row.fraction) << row.length;
    }
}

TEST(Colors, AreOpaqueInPrintTickets) { EXPECT_EQ(platform::utf8(PtFormatArgbColor(RGB(1, 128, 255))), "#FF0180FF"); }
