// The short texts of a job. Its ticket is tested through the module's exports.
#include "joboutput/job_text.h"

#include <gtest/gtest.h>

#include "config/config_media.h"
#include "driver/settings_printer.h"

namespace {

// What a buffer of this size holds afterwards, with "|" for NUL, and the size that is reported.
template <typename Writer>
std::string outcome(Writer write, DWORD size, const DriverDevmode& settings, const SettingsPrinter& printer) {
    // Filled with dots, so that bytes the writer leaves alone can be told from the NULs it writes.
    // The buffer keeps its size while the writer changes the number: "(inserter) tray||| is 15" is
    // 18 bytes, of which 15 are reported.
    std::vector<char> buffer(size, '.');
    const bool fits = write(buffer.data(), size, settings, *printer.configuration);
    std::ranges::replace(buffer, '\0', '|');
    return std::string(buffer.begin(), buffer.end()) + (fits ? " is " : " needs ") + std::to_string(size);
}

}  // namespace

TEST(PostScriptCopies, AreOneWhereThePrinterCannotBeToldToCollate) {
    // Only with this switch does the printer get the command for copies at all.
    const SettingsPrinter printer({.switches = "<q:LanguageFeature ClassifyingID='PS-AltCopiesCmd'/>"});
    const struct {
        SHORT collate, privateCollate;
        const char* variable;
        const char* copies;
    } rows[] = {{0, 0, "", "7"}, {1, 0, "", "1"}, {0, 5, "", "1"}, {1, 1, "QTY", "7"}};
    DriverDevmode settings = printer.defaults();
    settings.pub.dmCopies = 7;
    for (const auto& row : rows) {
        settings.pub.dmCollate = row.collate;
        settings.priv.sCollate = row.privateCollate;
        std::strcpy(settings.priv.cCollatePJL, row.variable);
        // 54 counts the one digit, 52 further characters and the NUL.
        EXPECT_EQ(outcome(JobWritePsCopies, 54, settings, printer),
                  row.copies + std::string(" 1 dict dup /NumCopies 4 -1 roll put setpagedevice\r\n| is 54"));
    }
    // One byte less and nothing is written, but the size needed is reported.
    EXPECT_EQ(outcome(JobWritePsCopies, 53, settings, printer), std::string(53, '.') + " needs 54");
}

TEST(PostScriptCopies, AreOnlyForPrintersThatAskForThem) {
    const SettingsPrinter printer;
    // Having nothing to write is a success with size 0, and the buffer stays as it was.
    EXPECT_EQ(outcome(JobWritePsCopies, 3, printer.defaults(), printer), "... is 0");
}

TEST(SheetCommand, IsThatOfTheTrayAndNeverHalfOfIt) {
    const SettingsPrinter printer;
    DriverDevmode settings = printer.defaults();
    // Unlike the other writers, this one clears the whole buffer, even without a command.
    EXPECT_EQ(outcome(JobWriteSheetCommand, 3, settings, printer), "||| is 0");
    settings.pub.dmDefaultSource = ConfigGetInputBinId(*printer.configuration, 2);
    EXPECT_EQ(outcome(JobWriteSheetCommand, 18, settings, printer), "(inserter) tray||| is 15");
    // Success reports the length without the NUL, failure the size with it. So 15 characters fit
    // into 16 bytes, but 15 bytes are too few and stay cleared.
    EXPECT_EQ(outcome(JobWriteSheetCommand, 16, settings, printer), "(inserter) tray| is 15");
    EXPECT_EQ(outcome(JobWriteSheetCommand, 15, settings, printer), std::string(15, '|') + " needs 16");
    EXPECT_EQ(outcome(JobWriteSheetCommand, 0, settings, printer), " needs 16");
}

TEST(EndOfJob, IsPjlWhereTheJobHasAny) {
    const struct {
        const char* language;
        SHORT noPjl;
        DWORD size;
        const char* outcome;
    } rows[] = {
        {"application/postscript", 0, 12, "@PJL EOJ\r\n|. is 11"},
        {"application/vnd.hp-PCL6", 0, 11, "@PJL EOJ\r\n| is 11"},
        {"application/vnd.hp-PCL6", 0, 10, ".......... needs 11"},
        {"application/vnd.hp-PCL6", 1, 2, ".. is 1"},
        {"application/vnd.hp-PCL6", 1, 0, " needs 1"},
        {"application/vnd.ms-XPS", 0, 2, ".. is 1"},
        {"image/vnd.hp-PCL5", 0, 2, ".. is 1"},
    };
    for (const auto& row : rows) {
        const SettingsPrinter printer({.language = row.language});
        DriverDevmode settings = printer.defaults();
        settings.priv.sNoPJL = row.noPjl;
        EXPECT_EQ(outcome(JobWriteEndPjl, row.size, settings, printer), row.outcome) << row.language;
    }
}

TEST(JobTexts, NeverFitWithoutABuffer) {
    const SettingsPrinter printer;
    DWORD size = 100;
    // 100 bytes would be enough, but without a buffer the call fails and reports the size needed:
    // ten characters and the NUL.
    EXPECT_FALSE(JobWriteEndPjl(nullptr, size, printer.defaults(), *printer.configuration));
    EXPECT_EQ(size, 11u);
}
