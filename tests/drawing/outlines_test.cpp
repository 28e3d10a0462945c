/*
 * Checks the integer geometry used for drawing: sines and arc tangents in tenths of a degree,
 * fixed-point rounding, and the conversion of TrueType outlines to cubic curves. Outlines are
 * written as 32-bit words, passed as bytes to GlyphContours, and the resulting points are compared
 * as text.
 */
#include <gtest/gtest.h>

#include <bit>
#include <cmath>

#include "drawing/byte_operations.h"
#include "drawing/fixed_angles.h"
#include "drawing/glyph_outline.h"

namespace {

std::string textOf(const BezierPoints& points) {
    std::string text;
    for (const POINT point : points)
        text += (text.empty() ? "" : " ") + std::to_string(point.x) + "," + std::to_string(point.y);
    return text;
}

// An outline from its 32-bit words.
std::vector<BezierPoints> contoursOf(const std::vector<DWORD>& words) {
    return GlyphContours({reinterpret_cast<const BYTE*>(words.data()), words.size() * sizeof(DWORD)});
}
// A FIXED number has its whole part in the high half, so at(9) is 9.0.
constexpr DWORD at(DWORD whole) { return whole << 16; }
// The curve header holds the type in its low half and the number of points in its high half.
constexpr DWORD curve(WORD type, DWORD points) { return type | (points << 16); }

}  // namespace

TEST(FixedAngles, KeepTheirRounding) {
    using Row = std::pair<SHORT, LONG>;
    // Sines are scaled by 10000. An angle of 5 is half a degree and gives 87, while 899 must stay
    // 9999 although the exact value is 9999.98.
    for (const auto& [angle, sine] :
         {Row{5, 87}, {15, 262}, {899, 9999}, {901, 9999}, {3599, -17}, {3600, 0}, {-900, -10000}})
        EXPECT_EQ(FixedSin(angle), sine) << angle;
    for (SHORT angle = 0; angle <= 3600; ++angle)
        ASSERT_NEAR(FixedCos(angle), 10000 * std::cos(angle * M_PI / 1800), 1.5) << angle;

    const SHORT arcs[][3] = {{10, 10, 450},   {0, 10, 900}, {-10, 0, 1800}, {0, -10, 2700},    {10, -1, 3543},
                             {100, 173, 600}, {1000, 1, 1}, {0, 0, 0},      {30000, -1, 3600}, {-100, -173, 2400}};
    for (const auto& [x, y, angle] : arcs)
        EXPECT_EQ(FixedAtan2(x, y), angle) << x << " " << y;
    EXPECT_EQ(textOf({PolarToPoint(100, 450), PolarToPoint(-100, 0), RotatePoint({100, 0}, 450)}), "71,71 -99,0 70,70");

    // The values are 16.16 numbers: 0x18000 is 1.5 and goes to 2, while -0x8000 is -0.5 and goes
    // up to 0.
    const LONG values[][3] = {{0x18000, 2, 1}, {-0x8000, 0, -1}, {-0x8001, -1, -1}, {0x1000A, 1, 2}, {0x1000B, 1, 1}};
    for (const auto& [value, nearest, byDigit] : values) {
        EXPECT_EQ(FixedToInt(std::bit_cast<FIXED>(value)), nearest) << value;
        EXPECT_EQ(FixedRoundByDigit(std::bit_cast<FIXED>(value)), byDigit) << value;
    }
    static_assert(SwapBytes32(0x01020304) == 0x04030201 && AbsShort(-32768) == 32768);
}

TEST(GlyphOutline, BecomesClosedCubicCurves) {
    EXPECT_EQ(textOf(contoursOf({36, 24, 0, 0, curve(TT_PRIM_LINE, 2), at(9), 0, 0, 0}).at(0)),
              "0,0 9,0 0,0 9,0 0,0 9,0 0,0");
    // The first word is the contour's size: 11 words are 44 bytes. Between the control points 0,6
    // and 12,6 lies an implied point 6,6. Each quadratic piece becomes cubic by going two thirds
    // of the way to its control point, hence 0,4 and 2,6. A straight piece back to 0,0 closes the
    // contour.
    EXPECT_EQ(textOf(contoursOf({44, 24, 0, 0, curve(TT_PRIM_QSPLINE, 3), 0, at(6), at(12), at(6), at(12), 0}).at(0)),
              "0,0 0,4 2,6 6,6 10,6 12,4 12,0 0,0 12,0 0,0");
}

TEST(GlyphOutline, EndsAtWhatIsDamaged) {
    // The second header has type 23 instead of 24, which ends the reading, so the intact third one
    // isn't reached.
    EXPECT_EQ(contoursOf({16, 24, 0, 0, 16, 23, 0, 0, 16, 24, 0, 0}).size(), 1u);
    EXPECT_EQ(contoursOf({0, 24, 0, 0}).size(), 0u);
    EXPECT_EQ(contoursOf({99, 24, 0, 0}).size(), 0u);
    // The curve announces two points but the 28 bytes hold only one, so just the starting point
    // remains.
    EXPECT_EQ(textOf(contoursOf({28, 24, 0, 0, curve(TT_PRIM_LINE, 2), at(1), 0}).at(0)), "0,0");
}
