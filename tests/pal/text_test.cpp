/*
 * Checks texts in fixed fields, tolerant number parsing and conversion to and from the ANSI code
 * page.
 */
#include "pal/text.h"

#include <gtest/gtest.h>

#include "testing/machine.h"

using platform::utf8;

TEST(FieldText, StopsAtTheFieldsEndWhenNobodyTerminatedIt) {
    // No terminator here, so only the array's size can end the reading.
    const WCHAR full[] = {'A', '4', 'R'};
    const WCHAR ended[] = {'A', 0, 'R'};
    EXPECT_EQ(utf8(FieldText(full)), "A4R");
    EXPECT_EQ(utf8(FieldText(ended)), "A");
}

TEST(SetFieldText, KeepsWhatFitsAndNeverSplitsACharacter) {
    // Room for three units and the terminator.
    WCHAR field[4];
    EXPECT_TRUE(SetFieldText(field, TEXT("A3+")));
    EXPECT_EQ(utf8(FieldText(field)), "A3+");
    EXPECT_FALSE(SetFieldText(field, TEXT("Letter")));
    EXPECT_EQ(utf8(FieldText(field)), "Let");
    EXPECT_FALSE(SetFieldText(field, TEXT("ab\U0001F5A8")));  // the printer takes two units, one is left
    EXPECT_EQ(utf8(FieldText(field)), "ab");
}

TEST(ParseNumbers, ReadWhatFilesHoldAndStopAtTheTypesLimits) {
    struct Row {
        const WCHAR* text;
        DWORD asUnsigned;
        LONG asInteger;
    };
    // Parsing skips leading blanks and stops at the first foreign character. A negative number is
    // 0 when read as unsigned, and values too large stay at the type's maximum.
    const Row rows[] = {
        {TEXT("512"), 512, 512},
        {TEXT(" \t42 dpi"), 42, 42},
        {TEXT("-32752"), 0, -32752},
        {TEXT(""), 0, 0},
        {TEXT("dpi"), 0, 0},
        {TEXT("4294967295"), 4294967295u, 2147483647},
        {TEXT("99999999999999999999"), 4294967295u, 2147483647},
    };
    for (const Row& row : rows) {
        EXPECT_EQ(ParseUnsigned(row.text), row.asUnsigned) << utf8(row.text);
        EXPECT_EQ(ParseInteger(row.text), row.asInteger) << utf8(row.text);
    }
}

TEST(AnsiText, ReplacesWhatTheCodePageLacks) {
    // The literals are split because a hex escape would swallow the "e" or "5" that follows.
    EXPECT_EQ(ToAnsi(TEXT("Größe €5 \u65E5")),
              "Gr\xF6\xDF"
              "e \x80"
              "5 ?");
    EXPECT_EQ(utf8(FromAnsi("\x80 5")), "€ 5");
}
