/*
 * Runs the parsers for size, margin, resolution, memory, colour and command keywords on tables of
 * input and expected result. Refusal shows in the result itself: zeros, an empty optional, or for
 * a command the text as it was written. In the tables a failed row prints its keyword, since the
 * loops go on after a failure.
 */
#include "config/updf/updf_keywords.h"

#include <gtest/gtest.h>

#include "text/utf8.h"

using platform::utf8;

namespace {

// A millimetre counts 100 and an inch 2540, so 8.5 in gives 21590, and 8.1234 in, which is
// 20633.436, gives 20633. Four decimals are accepted and five refused, as are a point with no
// digit after it, a missing name before the size, another unit and a number that is too large. A
// refused keyword leaves both sides zero and metric false.
TEST(DescriptionKeywords, SizesAreInHundredthsOfAMillimetre) {
    const struct {
        const WCHAR* keyword;
        DWORD width, height;
        bool metric;
    } cases[] = {
        {TEXT("iso_a4_210x297mm"), 21000, 29700, true},
        {TEXT("na_letter_8.5x11in"), 21590, 27940, false},
        {TEXT("press_226.05x297mm"), 22605, 29700, true},  // each side has digits of its own
        {TEXT("press_8.1234x85.5000in"), 20633, 217170, false},
        {TEXT("press_8.12345x11in"), 0, 0, false},
        {TEXT("press_8.x11in"), 0, 0, false},
        {TEXT("210x297mm"), 0, 0, false},
        {TEXT("press_210x297cm"), 0, 0, false},
        {TEXT("press_210x297 mm"), 0, 0, false},
        {TEXT("press_99999999999x297mm"), 0, 0, false},
        {TEXT("mm"), 0, 0, false},
        {TEXT(""), 0, 0, false},
    };
    for (const auto& row : cases) {
        const KeywordSize size = ParseSizeKeyword(row.keyword);
        EXPECT_EQ(std::tuple(size.width, size.height, size.metric), std::tuple(row.width, row.height, row.metric))
            << utf8(row.keyword);
    }
}

// Unlike a size, a side needs its decimals: left-4 spoils the keyword and clears the three good
// sides as well. 0.250 in becomes 635, from 0.25 × 2540.
TEST(DescriptionKeywords, MarginsNeedAllFourSides) {
    const struct {
        const WCHAR* keyword;
        DWORD left, top, right, bottom;
    } cases[] = {
        {TEXT("margins_left-4.2_top-5.0_right-6.1_bottom-0.5mm"), 420, 500, 610, 50},
        {TEXT("margins_left-0.250_top-0.250_right-0.250_bottom-1.000in"), 635, 635, 635, 2540},
        {TEXT("margins_left-4_top-4.2_right-4.2_bottom-4.2mm"), 0, 0, 0, 0},
        {TEXT("margins_left-4.2_top-4.2_right-4.2mm"), 0, 0, 0, 0},
        {TEXT("margins_left-4.2_top-4.2_right-4.2_bottom-4.2x_mm"), 0, 0, 0, 0},
        {TEXT("margins_left-99999999999.9_top-4.2_right-4.2_bottom-4.2mm"), 0, 0, 0, 0},
    };
    for (const auto& row : cases) {
        const Margins margins = ParseMarginsKeyword(row.keyword);
        EXPECT_EQ(std::tuple(margins.left, margins.top, margins.right, margins.bottom),
                  std::tuple(row.left, row.top, row.right, row.bottom))
            << utf8(row.keyword);
    }
}

TEST(DescriptionKeywords, ResolutionsMemoryAndColorsAreNumbers) {
    const DotsPerInch dpi = ParseResolutionKeyword(TEXT("Resolution_600x1200"));
    EXPECT_EQ(std::pair(dpi.horizontal, dpi.vertical), std::pair(600, 1200));
    EXPECT_EQ(ParseResolutionKeyword(TEXT("Resolution_600x1200dpi")).horizontal, 0);
    EXPECT_EQ(ParseResolutionKeyword(TEXT("Resolution_600")).horizontal, 0);

    // 512KB is half a megabyte and yields 1, not 0, which is the result for a refused keyword.
    const std::pair<const WCHAR*, LONG> sizes[] = {
        {TEXT("memory_64MB"), 64}, {TEXT("memory_512KB"), 1}, {TEXT("memory_2048KB"), 2},
        {TEXT("memory_64"), 0},    {TEXT("memory_MB"), 0},    {TEXT("64MB"), 0},
    };
    for (const auto& [keyword, size] : sizes)
        EXPECT_EQ(ParseMemoryKeyword(keyword), size) << utf8(keyword);

    // Red lands in the lowest byte, so FF 80 00 turns into 0x0080FF. Black is 0 in this layout,
    // which is why a refusal is an empty optional.
    EXPECT_EQ(ParseColorKeyword(TEXT("rgb-FF8000-orange")), 0x000080FFu);
    EXPECT_EQ(ParseColorKeyword(TEXT("#FF8000")), std::nullopt);
}

TEST(DescriptionKeywords, CommandsNameTheBytesThatCannotBeWritten) {
    // A backslash and two hexadecimal digits make one byte. The expected literal is split because
    // an E directly after \x1B would be read as part of the same escape. An incomplete or unknown
    // escape stays as written, with its backslash.
    const std::pair<const WCHAR*, std::string_view> cases[] = {
        {TEXT("\\1BE"),
         "\x1B"
         "E"},
        {TEXT("a\\\\b\\n\\r\\t"), "a\\b\n\r\t"},
        {TEXT("\\x\\"), "\\x\\"},
        {TEXT("\\1"), "\\1"},
        {TEXT("\\1G"), "\\1G"},
        {TEXT("\u00E9\u0416"), "\xE9?"},  // in the system's code page
    };
    for (const auto& [command, bytes] : cases)
        EXPECT_EQ(ParseCommand(command), bytes) << utf8(command);
}

}  // namespace
