/*
 * Checks cmnString and its narrow form cmnStringA: how they grow, cut, convert and format text,
 * and how they write numbers. The rest is about limits. An allocation that is refused, or a format
 * that cannot be made to fit, must end in an exception and leave the string usable.
 */
#include "cmn/cmnString.h"

#include <gtest/gtest.h>

#include "cmn/cmnException.h"
#include "short_of_memory.h"
#include "testing/machine.h"

using platform::utf8;

// Keeps memory short: a block above this size is refused instead of ending the test.
extern "C" const char* __asan_default_options() { return "allocator_may_return_null=1:max_allocation_size_mb=64"; }

namespace {

template <typename Action>
std::string MessageOf(Action action) {
    try {
        action();
    } catch (const cmnException& exception) {
        return exception.what();
    }
    return "nothing was raised";
}

}  // namespace

TEST(String, GrowsWhereTheTerminatorWouldNotFit) {
    cmnString text(11);
    // Ten characters and the terminator fill the 11 places exactly. One more character forces
    // growth, to 11 + 256 = 267.
    text.append('=', 10);
    EXPECT_EQ(text.capacity(), 11u);
    text.append(TEXT('>'));
    EXPECT_EQ(text.capacity(), 267u);
    // The count limits what is taken: "tray" out of "tray 1".
    text.append(TEXT("tray 1"), 4);
    text.append(-42);
    EXPECT_EQ(utf8(text.text()), "==========>tray-42");

    const cmnString copy(text);
    text.removeFront(11);
    text.removeBack(4);
    EXPECT_EQ(utf8(text.text()), "tra");
    // Removing more than the three characters left empties the string and does no harm.
    text.removeFront(10);
    EXPECT_EQ(utf8(text.text()), "");
    // The copy has its own text and keeps all of it: 11 + 4 + 3 = 18.
    EXPECT_EQ(copy.length(), 18u);
}

TEST(String, FormatsIntoWhateverRoomItNeeds) {
    cmnString text(300);
    text.appendFormat(TEXT(""));
    EXPECT_EQ(text.capacity(), 300u);
    const std::u16string name(1000, u'n');
    text.appendFormat(TEXT("%s"), name.c_str());
    EXPECT_EQ(text.text(), name);

    cmnStringA narrow(TEXT("A\u0142"));  // one byte of each unit
    // The constructor keeps the low byte of each unit, so U+0142 became 0x42. This append converts
    // to the ANSI code page instead, where a character without a counterpart turns into a question
    // mark.
    narrow.append(TEXT("Größe \u65E5"));
    EXPECT_STREQ(narrow.text(),
                 "A\x42Gr\xF6\xDF"
                 "e ?");
}

TEST(String, AppendsNumbersWithoutNeedlessDigits) {
    struct Row {
        FLOAT number;
        std::string text;
    };
    // -2147483648 is the smallest 32-bit integer and is written in full; 3e9 lies beyond the
    // largest, 2147483647, and gets an exponent.
    const Row rows[] = {
        {2.5f, "2.5"},     {-0.25f, "-0.25"},
        {3.0f, "3"},       {0.0f, "0"},
        {0.1f, "0.1"},     {12.000001f, "12.000001"},
        {0.9999999f, "1"}, {0.0000004f, "4e-07"},
        {3e9f, "3e+09"},   {-2147483648.0f, "-2147483648"},
    };
    for (const Row& row : rows) {
        cmnStringA text;
        text.append(row.number);
        EXPECT_EQ(text.text(), row.text);
    }
}

TEST(String, StaysAsItWasWhenMemoryIsShort) {
    const ShortOfMemory shortage;
    cmnStringA text("tray");
    // The size in the message counts the terminator, 4 + 1 = 5, and the amount is kTooMuch in
    // decimal.
    EXPECT_EQ(MessageOf([&] { text.append('x', kTooMuch); }),
              "cmnStringA::_grow: Failed to increase string size; sz: 5, amt: 268435456");
    EXPECT_STREQ(text.text(), "tray");
    EXPECT_EQ(MessageOf([] { cmnString reserved(kTooMuch); }),
              "cmnString::_grow: Failed to grow buffer; sz: 0, amt: 268435456");
}

// The C library answers "too small" for ever to a character that it cannot convert.
TEST(String, GivesUpOnAFormatThatNeverFits) {
    constexpr size_t kLongest = size_t{1} << 24;
    cmnStringA text(kLongest);
    const std::string endless(kLongest, 'x');
    // The text alone fills all 2^24 places, and its terminator needs one more. Growth has to stop
    // with an exception there, or a format that never fits would be tried without end.
    EXPECT_TRUE(MessageOf([&] { text.appendFormat("%s", endless.c_str()); }).starts_with("cmnStringA::_grow: "));
    EXPECT_STREQ(text.text(), "");
}

TEST(String, TakesAFormatHoweverLongItIsAlready) {
    constexpr size_t kLong = size_t{1} << 24;
    cmnStringA text(std::string(kLong, 'x').c_str());
    // The limit is on the room for the new piece, not on the whole length: the string already
    // holds 2^24 characters, and two more still fit.
    text.appendFormat("%d", 42);
    EXPECT_STREQ(text.text() + kLong, "42");
}
