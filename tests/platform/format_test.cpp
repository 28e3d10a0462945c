/*
 * Formats into fixed buffers and compares the text, with wide results turned into UTF-8 and narrow
 * ones left as raw bytes. The two helpers expect S_OK, so the cases of cut text call the functions
 * directly, and those of unfitting arguments do so inside death tests.
 */
#include <gtest/gtest.h>
#include <strsafe.h>
#include <windows.h>

#include <clocale>
#include <cstring>

#include "testing/machine.h"

using platform::utf8;

namespace {

template <typename... Arguments>
std::string wideFormat(const WCHAR* format, Arguments... arguments) {
    WCHAR buffer[128];
    EXPECT_EQ(StringCchPrintfW(buffer, 128, format, arguments...), S_OK);
    return utf8(buffer);
}

// The bytes come back unconverted, so a letter outside ASCII is expected as its code page byte: ü
// is \xFC.
template <typename... Arguments>
std::string narrowFormat(const char* format, Arguments... arguments) {
    char buffer[128];
    EXPECT_EQ(StringCchPrintfA(buffer, 128, format, arguments...), S_OK);
    return buffer;
}

}  // namespace

TEST(Format, TextLettersFollowTheFormatsWidth) {
    EXPECT_EQ(wideFormat(u"%s\\%ls.%hs", u"C:\\Größe", u"cfg", "xml"), "C:\\Größe\\cfg.xml");
    // The literal is split after \xFC because the c of "cker" is a hexadecimal digit and would
    // join the escape.
    EXPECT_EQ(narrowFormat("nm: %ls, %s, %lc%c", u"Drücker", "abc", u'ü', 'x'),
              "nm: Dr\xFC"
              "cker, abc, \xFCx");
    char cut[16];
    // 日 has no byte in the code page, so the text ends before it and the call reports a short
    // buffer, although 16 places would have been enough.
    EXPECT_EQ(StringCchPrintfA(cut, 16, "nm: %ls, %s", u"a日b", "abc"), STRSAFE_E_INSUFFICIENT_BUFFER);
    EXPECT_STREQ(cut, "nm: a");
    EXPECT_EQ(wideFormat(u"%s|%-5s|%5.2s|%%", static_cast<const WCHAR*>(nullptr), u"A4", u"Letter"),
              "(null)|A4   |   Le|%");
    const char run[] = {'&', 'a', 'm'};  // no terminator
    EXPECT_EQ(narrowFormat("seq: '%.*s'", 3, run), "seq: '&am'");
}

TEST(Format, NumbersHaveTheSizeThatWindowsGivesThem) {
    const DWORD all = 0xFFFFFFFF;
    EXPECT_EQ(narrowFormat("%d %u %lu %08lX %x", -1, all, all, 0xBEEFu, -1),
              "-1 4294967295 4294967295 0000BEEF ffffffff");
    // %hd keeps the low 16 bits: 70000 - 65536 = 4464. The sign counts towards the width, so -42
    // becomes -042.
    EXPECT_EQ(narrowFormat("%hd %02d%03d|%04d|%-4d|%4d", 70000, 7, 7, -42, 5, 5), "4464 07007|-042|5   |   5");
    EXPECT_EQ(narrowFormat("%I64d %I64X %.4X", int64_t{-5000000000}, uint64_t{1} << 40, 0xAB),
              "-5000000000 10000000000 00AB");
    EXPECT_EQ(narrowFormat("%d", INT32_MIN), "-2147483648");
}

TEST(Format, RealNumbersHaveAPointInEveryLocale) {
    std::setlocale(LC_ALL, "de_DE.UTF-8");  // where the machine has it
    // 2.005 is stored slightly below its decimal value and gives 2.00; -1.25 is stored exactly,
    // and the tie goes to the even digit.
    EXPECT_EQ(narrowFormat("%.2f %f %g %g %g %6.1f", 2.005, 0.5, 4e-7, 3e9, 0.25f, -1.25),
              "2.00 0.500000 4e-07 3e+09 0.25   -1.2");
    // The locale belongs to the whole process, so it is put back for the tests that follow.
    std::setlocale(LC_ALL, "C");
}

TEST(Format, ACutTextIsTerminatedAndReported) {
    WCHAR field[6];
    EXPECT_EQ(StringCchPrintfW(field, 6, u"%s", u"Letter"), STRSAFE_E_INSUFFICIENT_BUFFER);
    EXPECT_EQ(utf8(field), "Lette");
    EXPECT_EQ(StringCchPrintfW(field, 6, u"%5d", 12), S_OK);
    EXPECT_EQ(utf8(field), "   12");
    EXPECT_EQ(StringCchPrintfW(field, 0, u""), STRSAFE_E_INVALID_PARAMETER);
    EXPECT_EQ(StringCchCopyW(field, 6, u"A4"), S_OK);
    EXPECT_EQ(StringCchCopyW(field, 6, u"A4-Rotated"), STRSAFE_E_INSUFFICIENT_BUFFER);
    EXPECT_EQ(utf8(field), "A4-Ro");
}

TEST(FormatDeathTest, ALetterThatDoesNotFitItsArgumentEndsTheProgram) {
    char buffer[32];
    EXPECT_DEATH(StringCchPrintfA(buffer, 32, "%d, %s", 1, u"wide"), "\"%d, %s\" does not fit its argument");
    EXPECT_DEATH(StringCchPrintfA(buffer, 32, "%d", int64_t{1}), "size of its argument");
    EXPECT_DEATH(StringCchPrintfA(buffer, 32, "%d %d", 1), "has no argument");
    EXPECT_DEATH(StringCchPrintfA(buffer, 32, "%n"), "is not known");
}
