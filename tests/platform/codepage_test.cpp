/*
 * Checks the conversions between wide text and bytes in the ANSI code page and in UTF-8, and the
 * raising of letters to capitals. The tests compare three things: the converted text, the returned
 * length and the last error. Sound input must survive, while unsuitable input must give a
 * look-alike, a substitute or an error, depending on the flags.
 */
#include <gtest/gtest.h>
#include <windows.h>

#include <cstring>

#include "testing/machine.h"

using platform::utf8;
using platform::wide;

namespace {

std::string encode(std::u16string_view text, DWORD flags = 0, const char* substitute = nullptr, BOOL* used = nullptr) {
    // The explicit length means no terminator is written, so the result is cut to the returned
    // count; texts here must fit into 64 bytes.
    char buffer[64];
    const int length = WideCharToMultiByte(CP_ACP, flags, text.data(), static_cast<int>(text.size()), buffer,
                                           sizeof buffer, substitute, used);
    return {buffer, static_cast<size_t>(length)};
}

}  // namespace

TEST(CodePage, EveryAnsiByteSurvivesTheWayToWideTextAndBack) {
    char bytes[256];
    for (int i = 0; i < 256; ++i)
        bytes[i] = static_cast<char>(i);
    WCHAR text[256];
    ASSERT_EQ(MultiByteToWideChar(CP_ACP, 0, bytes, 256, text, 256), 256);
    EXPECT_EQ(text[0x80], 0x20AC);
    EXPECT_EQ(text[0x9F], 0x0178);
    // The code page assigns no character to these five bytes, so they pass as the control codes of
    // equal value.
    for (int gap : {0x81, 0x8D, 0x8F, 0x90, 0x9D})
        EXPECT_EQ(text[gap], gap);
    char back[256];
    // Without best fits a byte can only return through its exact counterpart, not through a
    // look-alike.
    ASSERT_EQ(WideCharToMultiByte(CP_ACP, WC_NO_BEST_FIT_CHARS, text, 256, back, 256, nullptr, nullptr), 256);
    EXPECT_EQ(std::memcmp(bytes, back, 256), 0);
}

TEST(CodePage, WhatAnsiLacksBecomesALookAlikeOrTheSubstitute) {
    // Starts as TRUE so that the check below proves the call wrote FALSE: look-alikes do not count
    // as substitutes.
    BOOL used = TRUE;
    EXPECT_EQ(encode(u"Łódź −5", 0, nullptr, &used),
              "L\xF3"
              "dz -5");
    EXPECT_FALSE(used);
    EXPECT_EQ(encode(u"Łódź", WC_NO_BEST_FIT_CHARS, "_", &used),
              "_\xF3"
              "d_");
    EXPECT_TRUE(used);
    EXPECT_EQ(encode(u"\U0001F5A8 日"), "?? ?");  // unit by unit: a surrogate pair gives two
}

TEST(CodePage, Utf8RefusesWhatIsNotUtf8) {
    struct Row {
        std::string bytes, read;
    };
    const Row rows[] = {
        {"Gr\xC3\xB6\xC3\x9F"
         "e \xF0\x9F\x96\xA8",
         "Größe 🖨"},
        {"a\xE4"
         "b",
         "a�b"},                       // an ANSI letter
        {"\xC0\xBC", "��"},            // overlong "<"
        {"\xED\xA0\x80", "���"},       // a surrogate
        {"\xF4\x90\x80\x80", "����"},  // above U+10FFFF
        {"\xE2\x82"
         "x",
         "�x"},  // cut short: one mark for what could have begun a character
        {"\xE2\x82", "�"},
    };
    for (const Row& row : rows) {
        WCHAR text[32];
        const int size = static_cast<int>(row.bytes.size());
        int length = MultiByteToWideChar(CP_UTF8, 0, row.bytes.data(), size, text, 32);
        EXPECT_EQ(utf8({text, static_cast<size_t>(length)}), row.read);
        length = MultiByteToWideChar(CP_UTF8, MB_ERR_INVALID_CHARS, row.bytes.data(), size, text, 32);
        // The strict call must fail for exactly those rows in which the lenient one left a
        // replacement mark.
        EXPECT_EQ(length == 0, row.read.find("�") != std::string::npos) << row.read;
    }
    // This error stems from the last row, which therefore has to be an invalid one.
    EXPECT_EQ(GetLastError(), ERROR_NO_UNICODE_TRANSLATION);
    // The literal is split because the b would otherwise be read as another hexadecimal digit.
    EXPECT_EQ(utf8(std::u16string_view(u"a\xD83D"
                                       u"b")),
              "a�b");
}

TEST(CodePage, SizesFollowThePublishedProtocol) {
    const WCHAR text[] = u"Maß";
    char bytes[4];
    EXPECT_EQ(WideCharToMultiByte(CP_ACP, 0, text, -1, nullptr, 0, nullptr, nullptr), 4);  // with the terminator
    // Without the terminator M and a take one byte each and ß two; with it the text needs five,
    // one more than the buffer below has.
    EXPECT_EQ(WideCharToMultiByte(CP_UTF8, 0, text, 3, nullptr, 0, nullptr, nullptr), 4);
    SetLastError(0);
    EXPECT_EQ(WideCharToMultiByte(CP_UTF8, 0, text, -1, bytes, 4, nullptr, nullptr), 0);
    EXPECT_EQ(GetLastError(), ERROR_INSUFFICIENT_BUFFER);
    EXPECT_EQ(MultiByteToWideChar(CP_ACP, 0, "abc", 0, nullptr, 0), 0);
    EXPECT_EQ(GetLastError(), ERROR_INVALID_PARAMETER);
    BOOL used;
    // The buffer would suffice here; it is the pointer for the substitute flag that UTF-8 does not
    // accept.
    EXPECT_EQ(WideCharToMultiByte(CP_UTF8, 0, text, 3, bytes, 4, nullptr, &used), 0);
    EXPECT_EQ(GetLastError(), ERROR_INVALID_PARAMETER);
}

TEST(CharUpper, TakesATextOrASingleUnit) {
    WCHAR path[] = u"c:\\größe\\é.ini";
    EXPECT_EQ(CharUpperW(path), path);
    EXPECT_EQ(utf8(path), "C:\\GRÖßE\\É.INI");
    // A value that fits into 16 bits is taken as a character instead of an address, and its
    // capital comes back the same way.
    EXPECT_EQ(CharUpperW(reinterpret_cast<LPWSTR>(ULONG_PTR{u'ö'})), reinterpret_cast<LPWSTR>(ULONG_PTR{u'Ö'}));
}
