/*
 * Checks the Win32 functions for INI files, both those that name a file and those for WIN.INI. A
 * test either puts bytes into the file through Machine and reads them by the API, or writes by the
 * API and compares the bytes. The helpers text, list and write all work on the same file, so a
 * Machine must exist before they are called.
 */
#include <gtest/gtest.h>
#include <windows.h>

#include <algorithm>
#include <thread>

#include "testing/machine.h"
#include "text/utf16.h"

using namespace platform;

namespace {

constexpr char kPath[] = "C:\\Press.ini";
constexpr const char16_t* kFile = u"C:\\Press.ini";

// The result is cut by the returned length, not by the terminator, so a length that is too large
// brings "~" into the text. The size may be at most 64, the length of the buffer.
std::string text(const char16_t* section, const char16_t* key, const char16_t* fallback = u"none", DWORD size = 64) {
    WCHAR buffer[64];
    std::ranges::fill(buffer, u'~');
    const DWORD length = GetPrivateProfileStringW(section, key, fallback, buffer, size, kFile);
    return utf8({buffer, length});
}

// A list as it stands in the buffer, with its terminators as "|".
std::string list(const char16_t* section, DWORD size, bool keys = false) {
    // The first "~" marks the end of what was written, so the text shows the terminators as well
    // as the returned length. No list under test may contain "~" itself.
    WCHAR buffer[64];
    std::ranges::fill(buffer, u'~');
    // Without a key the function lists the names of the keys, and without a section as well those
    // of the sections.
    const DWORD length = keys ? GetPrivateProfileStringW(section, nullptr, u"", buffer, size, kFile)
                              : GetPrivateProfileSectionW(section, buffer, size, kFile);
    std::ranges::replace(buffer, u'\0', u'|');
    return std::to_string(length) + ' ' + utf8({buffer, std::ranges::find(buffer, u'~')});
}

void write(const char16_t* section, const char16_t* key, const char16_t* value) {
    EXPECT_TRUE(WritePrivateProfileStringW(section, key, value, kFile));
}

}  // namespace

TEST(IniFiles, AnswerValuesAsWindowsReadsThem) {
    Machine machine;
    // "Stray" stands before any section and cannot be reached. "NAME" repeats "Name" in other
    // case, and the first of the two counts.
    machine.write(kPath,
                  "Stray=1\r\n"
                  " [ Press ] \r\n"
                  ";Name=comment\r\n"
                  "Name = \t Größe \r\n"
                  "Quoted=\" two \"\r\n"
                  "Half=\"x\r\n"
                  "Empty=\r\n"
                  "Equation=a=b\r\n"
                  "Flag\r\n"
                  "NAME=second\n"
                  "[press]\n"
                  "Other=1");
    // The ö of "Größe" is stored as the bytes C3 B6. Read as two characters of the ANSI code page,
    // they become Ã and ¶, which utf8 turns into C3 83 C2 B6. Quotes are dropped only as a pair,
    // so "Half" keeps its one, and "Flag" has no "=" and thus no value.
    const struct {
        const char16_t *section, *key;
        const char* value;
    } rows[] = {
        {u"PRESS", u"name",
         "Gr\xC3\x83\xC2\xB6\xC3\x83\xC5\xB8"
         "e"},  // UTF-8 is no encoding of INI files
        {u"Press", u"Quoted", " two "},
        {u"Press", u"Half", "\"x"},
        {u"Press", u"Empty", ""},
        {u"Press", u"Equation", "a=b"},
        {u"Press", u"Flag", "none"},
        {u"Press", u"Other", "none"},  // the first of two equal sections counts
        {u"", u"Stray", "none"},
        {u"None", u"Name", "none"},
    };
    for (const auto& row : rows)
        EXPECT_EQ(text(row.section, row.key), row.value) << utf8(row.key);
    // Size 3 has room for two characters and the terminator, so "a=b" is cut to "a=".
    EXPECT_EQ(text(u"Press", u"Equation", u"", 3), "a=");
    // A fallback loses its trailing blanks but keeps the leading one.
    EXPECT_EQ(text(u"Press", u"None", u" blank  "), " blank");
    EXPECT_EQ(text(u"Press", u"None", u" "), "");
    EXPECT_EQ(text(u"Press", u"None", nullptr), "");
}

TEST(IniFiles, AnswerNumbers) {
    Machine machine;
    // Reading stops at the first character that is no digit. Text without a number gives 0, and
    // only an empty value gives the fallback 7. 4294967295 fills all 32 bits and is -1 when taken
    // as signed.
    const std::pair<const char16_t*, INT> rows[] = {
        {u"42", 42}, {u"-32752", -32752}, {u"70000 dpi", 70000}, {u"0x1F", 31}, {u"dpi", 0},
        {u"", 7},    {u"4294967295", -1},
    };
    for (const auto& [value, number] : rows) {
        write(u"S", u"K", value);
        EXPECT_EQ(static_cast<INT>(GetPrivateProfileIntW(u"S", u"K", 7, kFile)), number) << utf8(value);
    }
    EXPECT_EQ(static_cast<INT>(GetPrivateProfileIntW(u"S", u"None", -1, kFile)), -1);
}

TEST(IniFiles, AnswerListsWithBothTerminators) {
    Machine machine;
    machine.write(kPath, "[Options]\r\nDisk = \"1\"\r\n;off\r\nFinisher\r\nTray=0\r\n\r\n[None]\r\n");
    // 8, 8 and 6 characters, each with a terminator, make 25; the one that ends the list is not
    // counted. Blanks around "=" and the comment are gone, but the quotes stay.
    EXPECT_EQ(list(u"Options", 64), "25 Disk=\"1\"|Finisher|Tray=0||");
    // 26 is the smallest size that holds the whole list.
    EXPECT_EQ(list(u"Options", 26), "25 Disk=\"1\"|Finisher|Tray=0||");
    // One less, and the last character is given up to keep both terminators; the length is then
    // the size minus 2, here 23.
    EXPECT_EQ(list(u"Options", 25), "23 Disk=\"1\"|Finisher|Tray=||");
    // "Finisher" has no "=" and is not listed as a key.
    EXPECT_EQ(list(u"Options", 64, true), "10 Disk|Tray||");
    EXPECT_EQ(list(u"None", 64), "0 |");
    EXPECT_EQ(list(nullptr, 64, true), "13 Options|None||");
}

TEST(IniFiles, KeepTheirOrderAndEverythingThatWasNotChanged) {
    Machine machine;
    // Mixes both kinds of line end and leaves the last line without one, to show which bytes a
    // change touches.
    machine.write(kPath, "; our press\n[A]\nOne = 1\n\n[B]\r\nTwo=2");
    // The key is found in any case and keeps its spelling "One", but its line is written anew,
    // without blanks and with CR LF. "Three" goes before the blank line that ends the section, and
    // "Two=2" gets a line end before "Four" follows.
    write(u"a", u"ONE", u"11");
    write(u"A", u"Three", u"3");
    write(u"B", u"Four", u"4");
    write(u"C", u"Five", u"5");
    EXPECT_EQ(machine.read(kPath),
              "; our press\n[A]\nOne=11\r\nThree=3\r\n\n[B]\r\nTwo=2\r\nFour=4\r\n[C]\r\nFive=5\r\n");
    // No value deletes the key, and no key deletes the section. Deleting a section that does not
    // exist succeeds too.
    write(u"A", u"One", nullptr);
    write(u"B", nullptr, nullptr);
    write(u"None", nullptr, nullptr);
    // Replaces all lines of the section, so "Five" goes. The literal's own terminator is the
    // second one, which ends the list.
    EXPECT_TRUE(WritePrivateProfileSectionW(u"C", u"Disk=1\0Tray=0\0", kFile));
    EXPECT_EQ(machine.read(kPath), "; our press\n[A]\nThree=3\r\n\n[C]\r\nDisk=1\r\nTray=0\r\n");
}

TEST(IniFiles, AreNewIn8BitsAndStayInUtf16) {
    Machine machine;
    // A new file is written in the ANSI code page: ö and ß become the bytes F6 and DF, and the
    // Japanese characters, which it lacks, become "?".
    write(u"S", u"Name", u"Größe 日本");
    EXPECT_EQ(machine.read(kPath),
              "[S]\r\nName=Gr\xF6\xDF"
              "e ??\r\n");
    // A file that begins with the UTF-16 mark is read and written as UTF-16, so here nothing is
    // lost.
    machine.write(kPath, std::string(kUtf16Mark) + utf16Bytes(u"[S]\r\nName=日本\r\n"));
    EXPECT_EQ(text(u"S", u"Name"), "日本");
    write(u"S", u"Name", u"東京");
    EXPECT_EQ(machine.read(kPath), std::string(kUtf16Mark) + utf16Bytes(u"[S]\r\nName=東京\r\n"));
}

TEST(IniFiles, RefuseChangesAndThenStayAsTheyWere) {
    Machine machine;
    // Answers 0 for success, or else the error, which must be fetched before another call can
    // replace it.
    const auto refused = [](const char16_t* value, const char16_t* file = kFile) {
        return WritePrivateProfileStringW(u"S", u"Key", value, file) ? 0 : GetLastError();
    };
    // Deleting a key from a file that does not exist fails, and does not create the file.
    EXPECT_EQ(refused(nullptr), ERROR_FILE_NOT_FOUND);
    EXPECT_FALSE(machine.has(kPath));
    EXPECT_EQ(refused(u"1", u"C:\\none\\Press.ini"), ERROR_PATH_NOT_FOUND);
    EXPECT_EQ(refused(u"1"), 0u);
    // "12345" in place of "1" needs 4 bytes more, and only 3 are left.
    machine.leaveDiskSpace(3);
    EXPECT_EQ(refused(u"12345"), ERROR_DISK_FULL);
    machine.failNothing().fail("WritePrivateProfileStringW", ERROR_ACCESS_DENIED, "press.ini[S]Key");
    EXPECT_EQ(refused(u"2"), ERROR_ACCESS_DENIED);
    machine.failNothing();
    SetFileAttributesW(kFile, FILE_ATTRIBUTE_READONLY);
    EXPECT_EQ(refused(u"2"), ERROR_ACCESS_DENIED);
    EXPECT_EQ(machine.read(kPath), "[S]\r\nKey=1\r\n");
}

TEST(IniFiles, ShowEveryChangeAtOnce) {
    Machine machine;
    // Two writes can fall into the same tick of the file's clock. As the size is the same too,
    // neither tells that a copy kept in memory is out of date.
    for (int i = 0; i < 200; ++i) {
        const std::string digit(1, static_cast<char>('0' + i % 10));
        machine.write(kPath, "[S]\r\nKey=" + digit + "\r\n");  // always the same size
        EXPECT_EQ(text(u"S", u"Key"), digit);
    }
    // All threads change the same file, each its own key. If two changes overlapped, one could
    // write back the file without the other's value, and a thread would miss what it just wrote.
    std::vector<std::thread> threads;
    for (const char16_t* key : {u"a", u"b", u"c", u"d"})
        threads.emplace_back([key] {
            for (int i = 0; i < 100; ++i) {
                const std::u16string value = wide(std::to_string(i));
                write(u"S", key, value.c_str());
                EXPECT_EQ(text(u"S", key), utf8(value));
            }
        });
    for (std::thread& thread : threads)
        thread.join();
}

TEST(WinIni, TakesTheLocaleFromTheUsersRegistry) {
    Machine machine;
    WCHAR separator[4];
    // Nothing is set yet, so both calls answer their fallback.
    EXPECT_EQ(GetProfileIntW(u"intl", u"iMeasure", 1), 1u);
    EXPECT_EQ(GetProfileStringW(u"intl", u"sDecimal", u".", separator, 4), 1u);
    // For "intl" the registry wins over the file: iMeasure is 0, not the 2 of WIN.INI. Other
    // sections still come from the file, as Width shows.
    machine.setRegistry("[HKCU\\Control Panel\\International]\n\"iMeasure\"=\"0\"\n\"sDecimal\"=\",\"");
    machine.write("C:\\Windows\\WIN.INI", "[intl]\r\niMeasure=2\r\n[Desktop]\r\nWidth=5\r\n");
    EXPECT_EQ(GetProfileIntW(u"Intl", u"imeasure", 1), 0u);
    EXPECT_EQ(GetProfileStringW(u"intl", u"sDecimal", u".", separator, 4), 1u);
    EXPECT_EQ(utf8(separator), ",");
    EXPECT_EQ(GetProfileIntW(u"Desktop", u"Width", 1), 5u);
}
