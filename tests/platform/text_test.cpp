/*
 * Checks how text is measured, drawn, broken into lines and turned into outlines. Fonts are
 * selected into a Paper, a small drawing surface whose ink method gives the rectangle that was
 * drawn on. ExtentIn measures on such a surface, and Glyph decodes the outline records of a
 * character into a short string and a bounding box, so that tests can compare shapes without
 * listing points. Expected numbers follow from the proportions of Arial and Courier New, mostly
 * with a tolerance of a pixel or so.
 */
#include <gtest/gtest.h>

#include <cstring>
#include <vector>

#include "drawing/drawing_objects.h"
#include "drawing/text_layout.h"
#include "platform/paper.h"
#include "testing/machine.h"

using namespace platform;

namespace {

// In a FIXED the fraction comes first, so {0, 1} is 1.0.
constexpr MAT2 kIdentity = {{0, 1}, {0, 0}, {0, 0}, {0, 1}};

// One pixel of paper is enough, since measuring draws nothing. The length is passed along because
// a view need not end in a zero.
SIZE ExtentIn(HFONT font, std::u16string_view text) {
    Paper paper(1, 1);
    SelectObject(paper, font);
    SIZE extent = {};
    EXPECT_TRUE(GetTextExtentPoint32W(paper, text.data(), static_cast<int>(text.size()), &extent));
    return extent;
}

// Asks for the size of the outline, fetches it and reads it contour by contour. The context must
// have an outline font selected, as a raster font yields GDI_ERROR instead of a size. A blank has
// an outline of 0 bytes: nothing is read, and the box keeps its inverted start values.
struct Glyph {
    GLYPHMETRICS metrics = {};
    std::string outline;
    std::string records;  // "(" for a contour, then "L" or "Q" with the number of points
    RECT box = {INT32_MAX, INT32_MAX, INT32_MIN, INT32_MIN};  // of all points, y upwards

    Glyph(HDC context, UINT character, UINT format = GGO_NATIVE) {
        outline.resize(GetGlyphOutlineW(context, character, format, &metrics, 0, nullptr, &kIdentity));
        const auto size = static_cast<DWORD>(outline.size());
        EXPECT_EQ(GetGlyphOutlineW(context, character, format, &metrics, size, outline.data(), &kIdentity), size);
        while (_at < size)
            readContour();
        // The lengths in the records must lead exactly to the end of the data.
        EXPECT_EQ(_at, size);
    }

  private:
    template <typename Value>
    Value read() {
        Value value;
        // Copied rather than cast, as the position need not be aligned for the type; at() throws
        // when a record would start behind the end.
        std::memcpy(&value, &outline.at(_at), sizeof value);
        _at += sizeof value;
        return value;
    }
    void readPoint() {
        // Only the whole part is used. The fraction is counted upwards from it, so -68.3 is stored
        // as -69 and 0.7 and gives -69. As y points upwards, box.top is the lowest point and
        // box.bottom the highest.
        const auto [x, y] = read<POINTFX>();
        box = {std::min<LONG>(box.left, x.value), std::min<LONG>(box.top, y.value), std::max<LONG>(box.right, x.value),
               std::max<LONG>(box.bottom, y.value)};
    }
    // A contour is a header with its length, its type and the starting point, followed by records
    // of a type, a number and that many points. The length includes the header, so the end is
    // counted from where the header began.
    void readContour() {
        const size_t start = _at;
        const size_t end = start + read<DWORD>();
        EXPECT_EQ(read<DWORD>(), DWORD{TT_POLYGON_TYPE});
        readPoint();
        records += '(';
        while (_at < end) {
            const WORD type = read<WORD>(), points = read<WORD>();
            records += (type == TT_PRIM_LINE ? "L" : "Q") + std::to_string(points);
            for (int i = 0; i < points; ++i)
                readPoint();
        }
    }
    size_t _at = 0;
};

}  // namespace

// In Arial an "H" is 0.722 em wide, and a line 1.117 em high.
TEST(Text, IsMeasuredUprightByItsEmOrItsLine) {
    // A negative height is that of the em: 2 * 0.722 * 1000 = 1444.
    EXPECT_EQ(ExtentIn(Arial(-1000), u"HH").cx, 1444);
    EXPECT_NEAR(ExtentIn(Arial(-1000), u"HH").cy, 1117, 35);
    // Turning by 45 degrees, given in tenths, leaves the extent as it is upright.
    EXPECT_EQ(ExtentIn(Arial(-1000, 450), u"HH").cx, 1444);
    // A positive height is that of the whole line, so the em comes out smaller.
    EXPECT_NEAR(ExtentIn(Arial(1000), u"HH").cy, 1000, 1);
    EXPECT_NEAR(ExtentIn(Arial(0), u"HH").cy, 16, 1);
    // This height has no positive counterpart in 32 bits, so it cannot simply be negated.
    EXPECT_GT(ExtentIn(Arial(INT32_MIN), u"HH").cx, 0);
}

TEST(Text, IsDrawnByItsAlignmentAndTurnedCounterClockwise) {
    // An "L" of 40 pixels advances by about 22. Centred on x = 40 it starts at 29 and has its ink
    // from 32 to 50. Turned by 90 degrees from the left, what went right goes up: 3 to 21 across
    // becomes y 37 down to 19, and the height of 28 reaches from x 40 to 12.
    const struct {
        UINT alignment;
        LONG escapement;
        RECT ink;  // of an "L" of 40 pixels: 3 to 21 across, 28 high
    } cases[] = {
        {TA_LEFT | TA_TOP, 0, {43, 48, 61, 76}},           {TA_CENTER | TA_BASELINE, 0, {32, 12, 50, 40}},
        {TA_RIGHT | TA_BOTTOM, 0, {21, 3, 39, 31}},        {TA_LEFT | TA_BASELINE, 900, {12, 19, 40, 37}},
        {TA_CENTER | TA_BASELINE, 1800, {30, 40, 48, 68}},
    };
    for (const auto& [alignment, escapement, expected] : cases) {
        Paper paper(80, 80);
        SelectObject(paper, Arial(-40, escapement));
        SetTextAlign(paper, alignment);
        TextOutA(paper, 40, 40, "L", 1);
        const RECT ink = paper.ink();
        // Right and bottom are the first pixels without ink, as usual for a RECT.
        for (LONG RECT::*edge : {&RECT::left, &RECT::top, &RECT::right, &RECT::bottom})
            EXPECT_NEAR(ink.*edge, expected.*edge, 1) << alignment << " at " << escapement;
    }
}

TEST(Text, HasItsColourAndBackgroundAndIsClipped) {
    Paper paper(40, 50);
    SelectObject(paper, Arial(-40));
    SetTextColor(paper, kRed);
    SetBkColor(paper, kBlue);
    const RECT cell = {0, 0, 10, 30};
    // The text starts at the corner of the cell but is larger than it both ways, so its right and
    // bottom edges come from the clipping. The background is drawn with the text and counts as
    // ink.
    ExtTextOutW(paper, 0, 0, ETO_CLIPPED, &cell, u"L", 1, nullptr);
    EXPECT_EQ(GetPixel(paper, 5, 20), kRed);
    EXPECT_EQ(GetPixel(paper, 1, 20), kBlue);
    EXPECT_EQ(paper.ink().right, 10);
    EXPECT_EQ(paper.ink().bottom, 30);
}

TEST(Text, InARectangleIsCentredOrWrappedAndStaysInside) {
    Paper centred(60, 60), wrapped(60, 60);
    RECT area = {0, 0, 60, 60};
    DrawTextW(centred, u"H", -1, &area, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
    const RECT ink = centred.ink();
    // The margins on both sides are equal when the two edges add up to the width of the paper.
    EXPECT_NEAR(ink.left + ink.right, 60, 2);
    EXPECT_NEAR(ink.top + ink.bottom, 60, 3);

    area = {0, 0, 40, 22};
    // The result is the height of both lines, although the area is too low for them and the
    // drawing stops at 22.
    EXPECT_EQ(DrawTextW(wrapped, u"Build 12345678", -1, &area, DT_WORDBREAK), 2 * ExtentIn(Arial(16), u"B").cy);
    EXPECT_EQ(wrapped.ink().bottom, 22);
    EXPECT_LE(wrapped.ink().right, 40);
}

TEST(Text, BreaksIntoLines) {
    LOGFONTW courier = logicalFont(u"Courier New", ANSI_CHARSET);
    courier.lfHeight = -10;  // 6 pixels for each character
    // Seven characters fit on a line. Spaces at a break are dropped; a word that is too long stays
    // whole, even with a hyphen, unless DT_EDITCONTROL cuts it after seven characters. "\r\n" is
    // one break, so the "\n" behind it leaves an empty line. Of "&&&" the first two make one "&"
    // and the third only marks the D. "book..." is again seven characters.
    const std::tuple<const char16_t*, UINT, const char*> cases[] = {
        {u"one two  three", DT_WORDBREAK, "one two|three|"},
        {u"a stapled-booklet b", DT_WORDBREAK, "a|stapled-booklet|b|"},
        {u"a stapled-booklet", DT_WORDBREAK | DT_EDITCONTROL, "a|stapled|-bookle|t|"},
        {u"one\r\n\ntwo three four", DT_LEFT, "one||two three four|"},
        {u"R&&&D", DT_SINGLELINE, "R&D|"},
        {u"R&D", DT_NOPREFIX, "R&D|"},
        {u"booklets", DT_END_ELLIPSIS, "book...|"},
    };
    for (const auto& [text, format, expected] : cases) {
        const TextLayout layout(Typeface(courier), text, 7 * 6, format);
        std::string lines;
        for (const std::u16string& line : layout.lines())
            lines += utf8(line) + '|';
        EXPECT_EQ(lines, expected);
    }
}

TEST(Glyphs, ComeAsContoursOfLinesAndSplines) {
    Paper paper(1, 1);
    GLYPHMETRICS metrics;
    EXPECT_EQ(GetGlyphOutlineW(paper, 'L', GGO_NATIVE, &metrics, 0, nullptr, &kIdentity), GDI_ERROR) << "a raster font";
    SelectObject(paper, Arial(-100));

    // An "L" has six corners: one is the start in the header, the other five are the points of a
    // single line record.
    EXPECT_EQ(Glyph(paper, 'L').records, "(L5") << "the way back to the start is left out";
    const Glyph ring(paper, 'O');
    EXPECT_EQ(std::ranges::count(ring.records, '('), 2);
    EXPECT_EQ(ring.records.find('L'), std::string::npos);
    EXPECT_NE(ring.records.find_first_of("3456789"), std::string::npos) << "a record has several points off the curve";

    const Glyph blank(paper, ' ');
    EXPECT_EQ(blank.outline, "");
    // A space has no outline but still advances, by 0.278 em.
    EXPECT_EQ(blank.metrics.gmCellIncX, 28);

    char small[16];
    EXPECT_EQ(GetGlyphOutlineW(paper, 'L', GGO_NATIVE, &metrics, sizeof small, small, &kIdentity), GDI_ERROR);
    // In the ANSI code page 0x80 is the euro sign, so both calls must reach the same glyph.
    EXPECT_EQ(GetGlyphOutlineA(paper, 0x80, GGO_NATIVE, &metrics, 0, nullptr, &kIdentity),
              Glyph(paper, u'€').outline.size());
}

TEST(Glyphs, OfATurnedFontRiseInTheirOutlineAndFallInTheirIncrement) {
    Paper paper(1, 1);
    SelectObject(paper, Arial(-100, 900));
    const Glyph upwards(paper, 'L');
    // After a quarter turn the height of the letter lies to the left of the origin and its width
    // above it, which is positive in an outline.
    EXPECT_NEAR(upwards.box.left, -69, 1);
    EXPECT_NEAR(upwards.box.bottom, 52, 1);
    EXPECT_EQ(upwards.metrics.gmCellIncX, 0);
    // The increment is in device units, where up is negative: 0.556 em of 100 is 56.
    EXPECT_EQ(upwards.metrics.gmCellIncY, -56);

    SelectObject(paper, Arial(-100, 450));
    const GLYPHMETRICS diagonal = Glyph(paper, 'L').metrics;
    // 56 along the diagonal is 56 * 0.707, about 39, each way.
    EXPECT_EQ(diagonal.gmCellIncX, 39);
    EXPECT_EQ(diagonal.gmCellIncY, -39);
}

TEST(Glyphs, OfHebrewArePlacedFromRightToLeft) {
    Paper paper(1, 1);
    // A charset that the font does not know falls back to ANSI, which needs no special placement.
    SelectObject(paper, Arial(-100, 0, 254));
    EXPECT_EQ(GetTextCharset(paper), ANSI_CHARSET);
    EXPECT_EQ(GetFontLanguageInfo(paper), 0u);
    SelectObject(paper, Arial(-100, 0, HEBREW_CHARSET));
    const DWORD needs = GetFontLanguageInfo(paper);

    WCHAR placed[8] = {}, glyphs[8] = {};
    // Both arrays have 8 places for 7 characters, so the zero left in placed ends the string. The
    // 8 in nGlyphs is the room going in and becomes the number used.
    GCP_RESULTSW results = {sizeof results, placed, nullptr, nullptr, nullptr, nullptr, glyphs, 8, 0};
    EXPECT_NE(GetCharacterPlacementW(paper, u"\u05D0\u05D1 \u05D2 A4", 7, 0, &results, needs), 0u);
    EXPECT_EQ(results.nGlyphs, 7u);
    // The Hebrew run is reversed as a whole, with its space, while "A4" keeps its order and its
    // place at the end.
    EXPECT_EQ(utf8(placed), "\u05D2 \u05D1\u05D0 A4");
    // The array holds glyph indexes and not characters, hence the flag.
    EXPECT_EQ(Glyph(paper, glyphs[5], GGO_NATIVE | GGO_GLYPH_INDEX).outline, Glyph(paper, 'A').outline);
}
