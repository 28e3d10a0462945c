/*
 * Drives the job log and compares the file it writes, character by character, under a fixed clock
 * and time zone. A log is opened for the current thread, and later writes find it without being
 * given it. The first entry brings a header of three lines; each entry then gets time,
 * indentation, kind and source. Further tests cover overlong text, characters outside the code
 * page, the choice of folder, callbacks and hex dumps. Closing the log makes later writes silent
 * again.
 */
#include "pal/portable/palLog.h"

#include <gtest/gtest.h>

#include "pal/portable/pal.h"
#include "registry/registry.h"
#include "testing/machine.h"

using platform::Machine;
using platform::registry::write;

namespace {

using namespace std::chrono_literals;

// A log at 11:05:09 in Berlin, in summer.
class PalLog : public ::testing::Test {
  protected:
    // The clock runs in UTC: 09:05:09 less the active bias of -120 minutes gives 11:05:09. Folder,
    // clock and zone are set up before the log is initialized.
    PalLog() {
        machine.write("C:\\Temp\\keep", "");
        machine.setClock(platform::Time{std::chrono::sys_days{2024y / 7 / 3} + 9h + 5min + 9s + 42ms});
        const std::u16string zone = u"HKLM\\SYSTEM\\CurrentControlSet\\Control\\TimeZoneInformation";
        write(zone, u"Bias", DWORD(-60));
        write(zone, u"DaylightBias", DWORD(-60));
        write(zone, u"ActiveTimeBias", DWORD(-120));
        palLogInitialize();
    }
    // Runs before the members are destroyed, so the machine still exists while the log shuts down.
    ~PalLog() override { palLogTerminate(); }

    // What the log holds after its first three lines, the job header.
    std::string entries() const {
        const std::string log = machine.read("C:\\Temp\\palLog.txt");
        size_t start = 0;
        // Each round moves behind the next line feed. The file must hold the full header, or the
        // search starts over at 0.
        for (int line = 0; line < 3; ++line)
            start = log.find('\n', start) + 1;
        return log.substr(start);
    }

    Machine machine;
};

}  // namespace

TEST_F(PalLog, IsSilentForAThreadThatOpenedNone) {
    // Logging must not disturb an error that the caller has yet to report, so the last error is
    // set first and compared afterwards.
    SetLastError(ERROR_DISK_FULL);
    palLogWrite(palLogError, "cmnFileStream::read", "Attempt to read from inactive stream; nm: %ls", TEXT("a"));
    EXPECT_EQ(GetLastError(), ERROR_DISK_FULL);
    EXPECT_FALSE(machine.has("C:\\Temp\\palLog.txt"));
}

TEST_F(PalLog, StartsWithTheJobAndIndentsWhatIsEntered) {
    // The percent sign shows that a job name is not taken as a format.
    palLogContext* log = palLogOpen(nullptr, nullptr, "Invoice 100%");
    SetLastError(ERROR_DISK_FULL);
    palLogWrite(palLogError, "cmnStream::copy", "Unexpected end reading source stream");
    palLogWrite(palLogEnter, "job", nullptr);
    // Stands two blanks further in because of the entry above. Its own line feed replaces the
    // usual line end.
    palLogWrite(palLogEngineWarning, "media", "%d trays\n", 3);
    palLogWrite(palLogLeave, "job", nullptr);
    // A continuation has blanks in place of the time and omits its source.
    palLogWrite(palLogContinuation, "unseen", "%s", "100% done");
    palLogWrite(palLogRenderError, nullptr, "late");
    palLogWriteSource(palLogNote, 1, "other source", nullptr);  // this log takes no sources
    EXPECT_EQ(GetLastError(), ERROR_DISK_FULL);
    EXPECT_EQ(machine.read("C:\\Temp\\palLog.txt"),
              "----------------------------------\r\n"
              "JOB ENTER: Wed Jul  3 11:05:09 2024\r\n"
              "JOB NAME: Invoice 100%\r\n"
              "11.05.09:042 >>>ERROR>>>cmnStream::copy: Unexpected end reading source stream\r\n"
              "11.05.09:042 ->job\r\n"
              "11.05.09:042   ZQM: >>>WARNING>>>media: 3 trays\n"
              "11.05.09:042 <-job\r\n"
              "                100% done\r\n"
              "11.05.09:042 DRV: >>>ERROR>>>: late\r\n");
    // The plain error and the renderer's error count; the engine's warning does not.
    EXPECT_EQ(palLogErrorCount(log), 2u);

    // A reset deletes the file and clears the count but keeps the log open. The next write begins
    // a new header, so the job can be renamed in between.
    palLogReset(log);
    EXPECT_EQ(palLogErrorCount(log), 0u);
    EXPECT_FALSE(machine.has("C:\\Temp\\palLog.txt"));
    palLogSetJobName(log, "Letter");
    palLogWrite(palLogNote, "again", nullptr);
    EXPECT_EQ(entries(), "11.05.09:042 again\r\n");
    palLogClose(log);
    palLogWrite(palLogNote, "after the end", nullptr);
    EXPECT_EQ(entries(), "11.05.09:042 again\r\n");
}

TEST_F(PalLog, CutsWhatIsTooLongButNeverTheLineEnd) {
    palLogContext* log = palLogOpen(nullptr, nullptr, "job");
    for (int level = 0; level < 20; ++level)
        palLogWrite(palLogEnter, nullptr, nullptr);
    // Removes the twenty lines but not the depth they reached. At two blanks a level that would be
    // 40, and the log stops at 32.
    palLogReset(log);
    palLogWrite(palLogNote, "w", "%s", std::string(5000, 'x').c_str());
    palLogClose(log);
    const std::string text = machine.read("C:\\Temp\\palLog.txt");
    // Header and entry together make 2047 characters, and the cut falls before the line end.
    EXPECT_EQ(text.size(), 2047u);
    EXPECT_TRUE(text.ends_with("xxx\r\n"));
    EXPECT_NE(text.find(":042 " + std::string(32, ' ') + "w: xxx"), std::string::npos);  // 20 levels, 32 blanks
}

TEST_F(PalLog, HasNamesFromAllOverTheWorld) {
    palLogContext* log = palLogOpen(nullptr, nullptr, "job");
    palLogWrite(palLogNote, "w", "%ls, '%lc', %s", TEXT("€ Łucja"), u'€', "end");
    palLogClose(log);
    // The file is in the ANSI code page: the euro sign is the byte 0x80, and the Polish letter,
    // which is missing there, becomes a plain L.
    EXPECT_EQ(entries(), "11.05.09:042 w: \x80 Lucja, '\x80', end\r\n");
}

TEST_F(PalLog, LiesWhereTheRegistrySaysElseWhereTheCallerSays) {
    machine.write("C:\\Logs\\keep", "").write("C:\\Own\\keep", "");
    const auto written = [&](LPCWSTR folder, std::string_view path) {
        palLogContext* log = palLogOpenW(folder, TEXT("a.log"), nullptr);
        palLogWrite(palLogNote, "here", nullptr);
        palLogClose(log);
        return machine.has(path);
    };
    EXPECT_TRUE(written(nullptr, "C:\\Temp\\a.log"));
    EXPECT_TRUE(written(TEXT("C:\\Own\\"), "C:\\Own\\a.log"));
    machine.write("C:\\€\\keep", "");
    EXPECT_TRUE(written(TEXT("C:\\€"), "C:\\€\\a.log"));

    const std::u16string key = u"HKLM\\SOFTWARE\\Quillane Imaging";
    // The registry's folder wins over the one the caller passes.
    write(key, u"OutputDir", u"C:\\Logs");
    EXPECT_TRUE(written(TEXT("C:\\Own"), "C:\\Logs\\a.log"));

    // Left from the second call above; it would make the last check pass without a new log. The
    // folder of 300 characters is too long and gives way to the caller's.
    palFileDeleteA("C:\\Own\\a.log");
    write(key, u"OutputDir", std::u16string(300, u'x'));
    EXPECT_TRUE(written(TEXT("C:\\Own"), "C:\\Own\\a.log"));
}

TEST_F(PalLog, HandsTheChosenKindsToItsCallbackWhichMayLogItself) {
    static std::vector<std::string> seen;
    palLogContext* log = palLogOpen(nullptr, nullptr, "job");
    // Bit kind - 1 selects a kind, so a warning, kind 2, is bit 1. The note logged inside is not
    // selected and does not call back again. The list is static because a lambda without captures
    // is needed here.
    palLogSetCallback(log, 1u << (palLogWarning - 1), [](DWORD kind, DWORD length, LPCSTR entry) {
        seen.push_back(std::to_string(kind) + std::string(entry, length));
        palLogWrite(palLogNote, "callback", nullptr);
    });
    palLogWrite(palLogNote, "first", nullptr);
    palLogWrite(palLogWarning, "second", nullptr);
    // The leading 2 is the kind, joined to the time 11.05.09.
    EXPECT_EQ(seen, std::vector<std::string>{"211.05.09:042 >>>WARNING>>>second\r\n"});
    EXPECT_TRUE(entries().ends_with("second\r\n11.05.09:042 callback\r\n"));
    palLogClose(log);
}

TEST_F(PalLog, DumpsBytesInColumns) {
    palLogContext* log = palLogOpen(nullptr, nullptr, "job");
    std::string data;
    // Gives 34 bytes from 0x40 to 0x61. A row takes 32, so two are left for offset 0x20, and the
    // 30 missing ones leave 90 blanks before the text column.
    for (char c = 0; c < 34; ++c)
        data += static_cast<char>(c + 'A' - 1);
    palLogHexDump("DEVMODE", 34, "private", data.data(), true);
    palLogHexDump(nullptr, 2, nullptr, data.data(), false);
    const std::string indent(14, ' ');
    EXPECT_EQ(entries(), indent + "DEVMODE: 34, private:\r\n" +  //
                             indent +
                             "  0000  40 41 42 43 44 45 46 47 48 49 4A 4B 4C 4D 4E 4F"
                             " 50 51 52 53 54 55 56 57 58 59 5A 5B 5C 5D 5E 5F  @ABCDEFGHIJKLMNOPQRSTUVWXYZ[\\]^_\r\n" +
                             indent + "  0020  60 61" + std::string(90, ' ') + "  `a\r\n" +  //
                             indent + "  0000  40 41\r\n");
    palLogClose(log);
}

TEST(PalLogLookupName, SaysWhenItKnowsNone) {
    const palLogName names[] = {{4, "tray"}, {4, "second"}, {9, "bin"}};
    // The first of two equal numbers wins. Below, a count of 2 hides the third name.
    EXPECT_STREQ(palLogLookupName(names, 3, 4), "tray");
    EXPECT_STREQ(palLogLookupName(names, 2, 9), "<unknown>");
}
