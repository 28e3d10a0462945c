/*
 * Formats decimal texts with GetNumberFormatW under two user languages and compares both the text
 * and the returned size. Input that is refused leaves the buffer as it was.
 */
#include <gtest/gtest.h>

#include "testing/machine.h"

using namespace platform;

TEST(NumberFormat, HasTwoDecimalsAndTheSignsOfTheUsersLanguage) {
    constexpr LANGID english = 0x409, german = 0x407;
    // -0.001 rounds to zero and loses its sign. The last value is a proper number, but as
    // 12,345,678,901,234.00 it needs 21 letters and the buffer has 16 places.
    const struct {
        LANGID language;
        const WCHAR* value;
        const char* expected;
    } rows[] = {
        {english, u"1.0", "1.00"},         {german, u"2.5", "2,50"},     {german, u"-1234567.891", "-1.234.567,89"},
        {english, u"999.995", "1,000.00"}, {english, u"007", "7.00"},    {english, u".5", "0.50"},
        {english, u"-0.001", "0.00"},      {english, u"", "untouched"},  {german, u"2,5", "untouched"},
        {english, u"1.2.3", "untouched"},  {english, u"-", "untouched"}, {english, u"12345678901234", "untouched"},
    };
    Machine machine;
    for (const auto& row : rows) {
        machine.setLanguage(row.language);
        WCHAR text[16] = u"untouched";
        const int size = GetNumberFormatW(LOCALE_USER_DEFAULT, LOCALE_NOUSEROVERRIDE, row.value, nullptr, text, 16);
        EXPECT_EQ(utf8(text), row.expected);
        // The size counts the terminator and is 0 on failure.
        EXPECT_EQ(size, utf8(text) == "untouched" ? 0 : std::ssize(utf8(text)) + 1);
    }
}
