/*
 * Checks the conversion between UTF-8 and UTF-16 on two levels. The plain functions turn one block
 * into another and say how much of the source they used; Convert calls them. The cmnTranscode
 * streams do the same through a buffer over another stream, so they must carry on correctly when a
 * block ends inside a character; ReadAll reads them to the end in pieces of a chosen size. Sizes,
 * counts and offsets are in bytes, also where the text is UTF-16.
 */
#include "cmn/cmnTranscode.h"

#include <gtest/gtest.h>

#include "cmn/cmnStreamMem.h"
#include "testing/machine.h"
#include "text/utf16.h"

namespace {

const std::u16string kPrinter = u"\U0001F5A8";

struct Converted {
    std::string bytes;  // or the bytes of the text
    DWORD consumed;
};

Converted Convert(cmnConversion conversion, std::string_view source, DWORD room = 1000) {
    // Blocks of exactly the right size let the sanitizer see every step beyond them.
    const std::vector<char> from(source.begin(), source.end());
    std::vector<char> to(room);
    // Both counts work in two directions: they go in as the bytes offered and the room available,
    // and come back as the bytes consumed and written.
    DWORD consumed = static_cast<DWORD>(from.size());
    conversion(consumed, from.data(), room, to.data());
    return {{to.data(), room}, consumed};
}

// Reads everything in pieces of this size, as UTF-16 text.
template <typename Transcoder>
std::u16string ReadAll(std::string bytes, DWORD pieceSize) {
    cmnStreamMem stream(bytes.data(), bytes.size(), cmnStream::accessRead);
    Transcoder transcoder(&stream, cmnStream::accessRead);
    // This succeeds without a mark too, so the same helper serves texts with and without one.
    EXPECT_TRUE(transcoder.skipByteOrderMark());
    std::u16string text;
    // The 1 only lets the loop start. A successful read of no bytes is the end of the text.
    for (DWORD count = 1; count != 0;) {
        std::vector<WCHAR> piece(pieceSize / 2);
        EXPECT_TRUE(transcoder.read(piece.data(), pieceSize, count));
        text.append(piece.data(), count / 2);
    }
    return text;
}

}  // namespace

TEST(TranscodeUTF8toUTF16, DecodesWhatIsWholeAndFits) {
    struct Row {
        std::string source;
        std::u16string text;
        // Counted in source bytes: in the first row 1 + 3 + 4 = 8. What is not consumed has to be
        // offered again with the bytes that follow.
        DWORD consumed;
        // Counted in bytes of output: the 31 in the last row hold 15 units, and the odd byte stays
        // unused.
        DWORD room = 1000;
    };
    // In the row with "caf", E9 announces three bytes, so "<" and "/" are taken as its followers:
    // 0x9000 + (0x3C << 6) + 0x2F = 0x9F2F. In the row before it, C1 81 gives 0x41, an "A".
    const Row rows[] = {
        {"A\xE2\x82\xAC\xF0\x9D\x84\x9E", u"A€\U0001D11E", 8},
        {"sixteen letters and more: Gr\xC3\xB6\xC3\x9F"
         "e",
         u"sixteen letters and more: Größe", 33},
        {"A\x80"
         "B\xFF",
         u"AB", 4},                                            // bytes that lead nothing are skipped
        {"A\xE2\x82", u"A", 1},                                // the rest may still come
        {"A\xF0\x9D\x84\x9E", u"A", 1, 4},                     // no room for the second half
        {"\xC1\x81\xE0\x81\x81\xED\xA0\x80", u"AA\xD800", 8},  // neither overlong forms nor surrogates are refused
        {"caf\xE9</r>", u"caf\x9F2Fr>", 8},                    // nor what follows a lead byte
        {"0123456789abcdef!", u"0123456789abcde", 15, 31},
    };
    for (const Row& row : rows) {
        const Converted converted = Convert(TranscodeUTF8toUTF16, row.source, row.room);
        EXPECT_EQ(converted.bytes, platform::utf16Bytes(row.text)) << row.source;
        EXPECT_EQ(converted.consumed, row.consumed) << row.source;
    }
}

TEST(TranscodeUTF16toUTF8, EncodesWhatIsWholeAndFits) {
    struct Row {
        std::u16string source;
        std::string bytes;
        DWORD consumed;
        DWORD room = 1000;
    };
    // The first source has five units, the last character being a pair, hence 10 bytes. A high
    // half at the end waits for its partner. With room for 4, "A" leaves three bytes where the
    // pair needs four, so the pair is not consumed at all.
    const Row rows[] = {
        {u"A\u00E9€\U0001D11E", "A\xC3\xA9\xE2\x82\xAC\xF0\x9D\x84\x9E", 10},
        {u"sixteen letters and more: Größe",
         "sixteen letters and more: Gr\xC3\xB6\xC3\x9F"
         "e",
         62},
        {u"A\xD83D", "A", 2},
        {u"A\U0001D11E", "A", 2, 4},
        {u"A€", "A", 2, 3},
    };
    for (const Row& row : rows) {
        const Converted converted = Convert(TranscodeUTF16toUTF8, platform::utf16Bytes(row.source), row.room);
        EXPECT_EQ(converted.bytes, row.bytes);
        EXPECT_EQ(converted.consumed, row.consumed) << row.bytes;
    }
}

TEST(TranscodeUTF32toUTF16, WritesOneCharacter) {
    WCHAR units[2];
    EXPECT_EQ(TranscodeUTF32toUTF16(0x1F5A8, units), 2u);
    EXPECT_EQ(std::u16string(units, 2), kPrinter);
    // 0xFFFF is the last value that fits one unit. 0x110000 lies just above the Unicode range and
    // yields no units.
    EXPECT_EQ(TranscodeUTF32toUTF16(0xFFFF, units), 1u);
    EXPECT_EQ(TranscodeUTF32toUTF16(0x110000, units), 0u);
}

TEST(CmnTranscode, RecognisesTheEncodingByTheFirstBytes) {
    // UTF-16 is recognised without a mark by the zero byte after "<". Plain "<?xml" has no such
    // sign and stays unknown.
    const std::pair<std::string, DWORD> rows[] = {
        {"\xEF\xBB\xBF<a/>", encodingUTF8},
        {"\xFF\xFE", encodingUTF16},
        {platform::utf16Bytes(u"<?xml"), encodingUTF16},
        {"<?xml", encodingUnknown},
        {"\xFE\xFF\0<", encodingUnknown},
        {"<", encodingUnknown},
    };
    for (const auto& [bytes, expected] : rows) {
        std::string copy = bytes;
        cmnStreamMem stream(copy.data(), copy.size(), cmnStream::accessRead);
        // A value that is none of those expected shows whether the call really sets it.
        DWORD encoding = 99;
        EXPECT_TRUE(cmnTranscode::sniffEncoding(&stream, encoding));
        EXPECT_EQ(encoding, expected) << bytes;
        // Sniffing only looks: the offset is still 0, so a mark is there to be skipped afterwards.
        EXPECT_EQ(stream.getOffset(), 0);
    }
    cmnStreamMem empty(nullptr, 0, cmnStream::accessRead);
    DWORD encoding;
    // Without a single byte the call fails, whereas one byte is enough for the answer "unknown".
    EXPECT_FALSE(cmnTranscode::sniffEncoding(&empty, encoding));
}

// The buffer ends within characters, and so do the caller's pieces.
TEST(CmnTranscode, ReadsTheSameTextInPiecesOfAnySize) {
    std::u16string text;
    // A line takes 15 bytes in UTF-8, and every seventh has one more, so the edges of buffer and
    // pieces fall at changing places within the characters.
    for (int line = 0; line < 3000; ++line)
        text += u"Größe €" + kPrinter + (line % 7 ? u"" : u"x");
    const std::string utf8 = platform::utf8(text);
    // Four bytes are the least that can hold a surrogate pair. The text has fewer than 55000 bytes
    // in UTF-16, so the largest piece has room for all of it.
    for (DWORD pieceSize : {4, 6, 100, 8192, 100000}) {
        EXPECT_TRUE(ReadAll<cmnTranscodeUTF8>("\xEF\xBB\xBF" + utf8, pieceSize) == text) << pieceSize;
        EXPECT_TRUE(ReadAll<cmnTranscodeUTF8>(utf8, pieceSize) == text) << pieceSize;
        EXPECT_TRUE(ReadAll<cmnTranscodeUTF16>("\xFF\xFE" + platform::utf16Bytes(text), pieceSize) == text)
            << pieceSize;
    }
    // A character that does not fit stays; one that never becomes whole ends the text.
    EXPECT_EQ(ReadAll<cmnTranscodeUTF8>(platform::utf8(kPrinter), 2), u"");
    EXPECT_EQ(ReadAll<cmnTranscodeUTF8>("A\xE2\x82", 100), u"A");
    // Half a unit at the end is dropped in the same way as half a character.
    EXPECT_EQ(ReadAll<cmnTranscodeUTF16>(platform::utf16Bytes(u"AB") + "C", 100), u"AB");
    // A whole buffer of bytes that mean nothing is not the end.
    EXPECT_EQ(ReadAll<cmnTranscodeUTF8>(std::string(5000, '\x80') + "A", 100), u"A");
}

TEST(CmnTranscode, CountsTheBytesOfTheFile) {
    std::string bytes =
        "\xEF\xBB\xBFGr\xC3\xB6\xC3\x9F"
        "e";
    cmnStreamMem stream(bytes.data(), bytes.size(), cmnStream::accessRead);
    cmnTranscodeUTF8 transcoder(&stream, cmnStream::accessRead);
    WCHAR text[8];
    DWORD count;
    EXPECT_TRUE(transcoder.skipByteOrderMark());
    EXPECT_TRUE(transcoder.peek(text, sizeof text, count));
    EXPECT_EQ(std::u16string(text, count / 2), u"Größe");
    // Only the mark counts so far. The peek has filled the buffer, but the offset follows what the
    // caller has read.
    EXPECT_EQ(transcoder.getOffset(), 3);
    EXPECT_TRUE(transcoder.read(text, 6, count));
    // Six bytes of text are "G", "r" and "ö", which take 1 + 1 + 2 bytes in the file: 3 + 4 = 7.
    EXPECT_EQ(transcoder.getOffset(), 7);
    EXPECT_FALSE(transcoder.writeText(text, 6, count));
    EXPECT_EQ(transcoder.getError(), cmnStream::errorAccess);
}

TEST(CmnTranscode, WritesTextThroughItsBuffer) {
    std::u16string text;
    // 500 rounds of nine units give 9000 bytes as UTF-16 and 7500 as UTF-8, both more than 4096.
    while (text.size() < 4500)
        text += u"Größe €" + kPrinter;
    for (const bool asUtf8 : {true, false}) {
        std::string written(20000, '\0');
        cmnStreamMem stream(written.data(), written.size(), cmnStream::accessWrite);
        std::unique_ptr<cmnTranscode> transcoder;
        if (asUtf8)
            transcoder = std::make_unique<cmnTranscodeUTF8>(&stream, cmnStream::accessWrite);
        else
            transcoder = std::make_unique<cmnTranscodeUTF16>(&stream, cmnStream::accessWrite);
        DWORD count;
        EXPECT_TRUE(transcoder->writeText(text.data(), static_cast<DWORD>(text.size() * 2), count));
        // The count is of the UTF-16 bytes taken from the caller, whatever number was written.
        EXPECT_EQ(count, text.size() * 2);
        // Part of the text has reached the stream by now; what is still held follows at close, so
        // the result is compared only after that.
        EXPECT_GE(stream.getOffset(), 4096);
        EXPECT_TRUE(transcoder->close());
        const std::string expected = asUtf8 ? platform::utf8(text) : platform::utf16Bytes(text);
        EXPECT_TRUE(written.substr(0, stream.getOffset()) == expected);
    }
}

TEST(CmnTranscode, WritesWholeUnitsAfterAnOddNumberOfBytes) {
    std::u16string text;
    // The last unit is 0x100 + 2999 * 7 = 0x5301, well below the surrogates at 0xD800, so each
    // unit is a character by itself.
    for (char16_t unit = 0x100; text.size() < 3000; unit += 7)
        text += unit;
    std::string written(7000, '\0');
    cmnStreamMem stream(written.data(), written.size(), cmnStream::accessWrite);
    cmnTranscodeUTF16 transcoder(&stream, cmnStream::accessWrite);
    DWORD count;
    // write passes the byte on unconverted. After it the units start at odd offsets, so one of
    // them can lie across the edge of a buffer of even size, and it must not lose or swap its
    // halves.
    EXPECT_TRUE(transcoder.write("!", 1, count));
    EXPECT_TRUE(transcoder.writeText(text.data(), 6000, count));
    EXPECT_TRUE(transcoder.close());
    EXPECT_TRUE(written.substr(0, stream.getOffset()) == "!" + platform::utf16Bytes(text));
}
