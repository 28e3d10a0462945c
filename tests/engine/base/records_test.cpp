/*
 * Checks the small building blocks of the engine's records: text fields with a fixed limit, the
 * encoding of wide text into bytes, the image shift and the character checks. The tests are
 * independent of each other and need no installed printer. Most of them run a table of inputs
 * against expected results, with the cases chosen at the edges of a limit or a range.
 */
#include "engine/base/TKV_Records.h"

#include <gtest/gtest.h>

#include "engine/media/TKV_CharCheck.h"
#include "engine/ticket/TKV_ImageShift.h"
#include "testing/machine.h"

using platform::utf8;

TEST(TextField, KeepsItsOwnLimitWhateverIsCopiedIntoIt) {
    JobSettingsRecord job;
    job.userName = std::u16string(300, 'u');
    EXPECT_EQ(job.userName.length(), 254u);

    // The target's limit counts, not the source's: of the 254 characters just 30 arrive.
    job.bodyMedia = job.userName;
    EXPECT_EQ(job.bodyMedia.length(), 30u);
    job.bodyMedia = job.userName;
    JobSettingsRecord copy;
    copy.bodyMedia = u"Letter";
    copy = job;
    EXPECT_EQ(copy, job);

    // The printer symbol takes two UTF-16 units, so the text has 31. Cutting at 30 would leave
    // half a pair, and the whole symbol is dropped instead.
    job.bodyMedia = std::u16string(29, 'u') + u"\U0001F5A8";  // would be split
    EXPECT_EQ(job.bodyMedia.length(), 29u);
    // The view is 7 units long, but the field ends at the null behind "A4".
    job.bodyMedia = std::u16string_view(u"A4\0rest", 7);
    EXPECT_EQ(utf8(job.bodyMedia), "A4");
}

TEST(WinEncoding, TurnsToUtf8OnlyWhereAnsiLosesSomething) {
    const struct {
        const char16_t* text;
        std::string encoded, ansi;
    } rows[] = {
        {u"Letter", "Letter", "Letter"},
        {u"", "", ""},
        {u"Größe €5",
         "Gr\xF6\xDF"
         "e \x80"
         "5",
         "Gr\xF6\xDF"
         "e \x80"
         "5"},
        {u"用紙", "utf8:用紙", "??"},
        {u"Łódź", "utf8:Łódź",
         "L\xF3"
         "dz"},  // what comes back as a similar letter is lost, too
    };
    for (const auto& row : rows) {
        TKV_WinEncoding<1> text;
        text.setText(row.text);
        EXPECT_EQ(text.text(), row.encoded);
        TKV_WinEncoding<0> ansiOnly;
        ansiOnly.setText(row.text);
        EXPECT_EQ(ansiOnly.text(), row.ansi);
    }
}

TEST(WinEncoding, EndsALongTextBehindAWholeCharacter) {
    TKV_WinEncoding<1> text;
    text.setText(std::u16string(254, u'紙'));
    // The prefix "utf8:" takes 5 bytes and each character 3, so 168 of the 254 fit: 5 + 504 = 509
    // bytes.
    EXPECT_EQ(text.text().size(), 5 + 168 * 3u);  // one more character would be the 512th byte
    EXPECT_TRUE(text.text().ends_with("紙"));
}

// Between a long side of 1008 and 1009 the offsets make a quarter turn: with placement mode, "5 7"
// becomes "7 -5". The back reverses the signs of the front for a short edge at 1008, but for a
// long edge at 1009.
TEST(ImageShift, TurnsTheOffsetsWithThePaper) {
    const struct {
        bool placementMode, shortEdge;
        LONG longSide;
        const char *front, *back;
    } rows[] = {
        // The slots after an offset of 5 to the right and 7 down.
        {true, false, 1008, "5 7 5 7", "5 7 5 7"},     {false, false, 1008, "-7 5 -7 5", "-7 5 -7 5"},
        {true, true, 1008, "5 7 5 7", "-5 -7 -5 -7"},  {false, true, 1008, "-7 5 -7 5", "7 -5 7 -5"},
        {true, false, 1009, "7 -5 7 -5", "-7 5 -7 5"}, {false, false, 1009, "5 7 5 7", "-5 -7 -5 -7"},
        {true, true, 1009, "7 -5 7 -5", "7 -5 7 -5"},  {false, true, 1009, "5 7 5 7", "5 7 5 7"},
    };
    const auto slotsOf = [](const ImageShiftSide& side) {
        std::string text;
        for (double slot : side.slots)
            text += (text.empty() ? "" : " ") + std::to_string(static_cast<int>(slot));
        return text;
    };
    for (const auto& row : rows) {
        ImageShiftRecord record, unsignedRecord(true);
        for (ImageShiftSide* side : {&record.front, &record.back, &unsignedRecord.front, &unsignedRecord.back}) {
            ImageShiftSetPlacementMode(*side, row.placementMode);
            ImageShiftSetShortEdge(*side, row.shortEdge);
            ImageShiftSetPageSize(*side, 612, row.longSide);
            ImageShiftSetEdgeA(*side, 5);
            ImageShiftSetEdgeC(*side, 5);
            ImageShiftSetEdgeB(*side, 7);
            ImageShiftSetEdgeD(*side, 7);
        }
        SCOPED_TRACE(testing::Message() << row.placementMode << row.shortEdge << row.longSide);
        EXPECT_EQ(slotsOf(record.front), row.front);
        EXPECT_EQ(slotsOf(record.back), row.back);
        // The record built with true must give no negative slot, whatever the row.
        EXPECT_EQ(slotsOf(unsignedRecord.back).find('-'), std::string::npos);
    }
}

TEST(CharacterChecks, RefuseWhatThePrinterCannotTake) {
    const struct {
        const char16_t* text;
        bool mediaName, ticketText;
    } rows[] = {
        {u"Letter_90*", true, true}, {u"Old Paper", false, true}, {u"a:b", false, true},
        {u"C:\\a", false, false},    {u"\u3000", false, true},    {u"\u00D7", false, true},
        {u"\u9FA5", true, true},     {u"\u9FA6", false, false},   {u"", true, true},
    };
    // A space, a colon or a multiplication sign is refused in media names only; a backslash fails
    // both checks. U+9FA5 is the last accepted ideograph in the table, U+9FA6 fails.
    for (const auto& row : rows) {
        EXPECT_EQ(CheckMediaNameChars(row.text), row.mediaName) << utf8(row.text);
        EXPECT_EQ(CheckTicketTextChars(row.text), row.ticketText) << utf8(row.text);
    }

    char16_t text[] = u"hot\\cold";
    EXPECT_TRUE(CheckTicketTextChars(text, 3, true));
    // The length decides what is looked at: 3 characters end before the backslash, 8 include it.
    // The failed check also cuts the text off there.
    EXPECT_FALSE(CheckTicketTextChars(text, 8, true));
    EXPECT_EQ(utf8(text), "hot");
    EXPECT_TRUE(CheckTicketTextChars(nullptr, 8, true));
}
