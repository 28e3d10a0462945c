/*
 * Checks how a settings holder takes in stored printer settings and which job stream lists it
 * derives from them: PJL lines, render parameters, color commands and page exceptions. The tests
 * start from a LoadedHolder, which has already loaded its defaults. Some look at the result of
 * that load. Others change the private settings and then call Load or BuildJobStreamLists, because
 * the lists don't follow a changed field by themselves. Lists are compared as one joined string,
 * so that order, number and split of the entries are checked together.
 */
#include <gtest/gtest.h>

#include "driver/devmode/stored_default.h"
#include "printticket/devmode/loaded_holder.h"

using namespace platform;

namespace {

// The brackets keep neighbouring entries apart and show an empty entry as "[]", while an empty
// list gives an empty string.
std::string joined(const JobStreamList& list) {
    std::string text;
    for (const WideText& entry : list)
        text += "[" + utf8(entry) + "]";
    return text;
}

// The size is deduced from the array, so the whole field is zeroed and longer text is cut at its
// end. Text that fills the field leaves no terminator.
template <size_t size>
void put(char (&field)[size], std::string_view text) {
    std::ranges::fill(field, '\0');
    text.copy(field, size);
}

}  // namespace

TEST(DevmodeHolder, TakesUsableSettingsAndOtherwiseThePrintersDefaultAsAWhole) {
    LoadedHolder press;
    // Copies a complete loaded structure, so that just the fields changed below can decide whether
    // it is accepted.
    DriverDevmode stored = press.holder.devmode;
    stored.pub.dmCopies = 7;
    // Three copy counts tell the sources apart: 3 from the caller, 7 from the printer's default, 1
    // when that default can't be read.
    DevmodeWritePrinterDefault(press.printer.handle.get(), stored);

    DriverDevmode given = stored;
    given.pub.dmCopies = 3;
    // No DMORIENT value is 9. The field is corrected alone, and the 3 copies beside it survive.
    given.pub.dmOrientation = 9;
    // The bytes are Windows-1252. The literal is split because the "e" would otherwise be read as
    // another hex digit of \xDF.
    put(given.priv.cJobComment,
        "Gr\xFC\xDF"
        "e");
    press.holder.Load(&given.pub);
    EXPECT_EQ(press.pub.dmCopies, 3);
    EXPECT_EQ(press.pub.dmOrientation, DMORIENT_PORTRAIT);
    // The correction also reaches the caller's structure, so Load must be given writable memory.
    EXPECT_EQ(given.pub.dmOrientation, DMORIENT_PORTRAIT);
    EXPECT_EQ(utf8(press.holder.jobComment), "Grüße");

    // A bad private part discards the public part with it: the copies become 7, not 3, and the
    // earlier job comment goes too.
    given.priv.ulVersion = 0;  // the public part is still good
    press.holder.Load(&given.pub);
    EXPECT_EQ(press.pub.dmCopies, 7);
    EXPECT_EQ(utf8(press.holder.jobComment), "");

    // With GetPrinterW failing, the stored 7 copies are out of reach, yet Load still has to leave
    // a complete structure with a valid private version.
    press.printer.machine.fail("GetPrinterW", ERROR_ACCESS_DENIED);
    press.holder.Load(nullptr);
    EXPECT_EQ(press.pub.dmCopies, 1);
    EXPECT_EQ(press.priv.ulVersion, kPrivateVersion);
}

TEST(DevmodeHolder, ListsTheLinesOfThePjl) {
    LoadedHolder press({.language = "application/vnd.hp-PCL"});
    EXPECT_EQ(joined(press.holder.lists.startPjl), "[@PJL JOB DISPLAY=\"!JOBNAME\"]");

    // A line counts once a line feed ends it; carriage returns around it and empty lines are
    // dropped, and so is an unended rest. The start marker vanishes without a replacement. The
    // last text fills the field, so the scan has to stop at the field's size.
    const std::pair<std::string, std::string> cases[] = {
        {"A\r\n@PJL SET QIRSTARTJOB=1\r\nB\r\n", "[A][B]"},
        {"A\n\rB\nC\r\n\r\n", "[A][B][C]"},
        {"A\r\nunfinished", "[A]"},
        {"unfinished", ""},
        {"@PJL SET QIRSTARTJOB=1\n", "[@PJL SET QIRSTARTJOB=1]"},           // not the marker without its CR
        {std::string(639, 'x') + '\n', "[" + std::string(639, 'x') + "]"},  // no terminator in the field
    };
    for (const auto& [text, lines] : cases) {
        put(press.priv.cStartJobPJL, text);
        // The lists are rebuilt, not extended; otherwise the lines of the previous case would show
        // up here.
        BuildJobStreamLists(press.holder);
        EXPECT_EQ(joined(press.holder.lists.startPjl), lines) << text;
    }
}

TEST(DevmodeHolder, ListsTheEndOfTheJobInPlaceOfItsMarker) {
    LoadedHolder press({.language = "application/vnd.hp-PCL"});
    // Unlike the start marker, the end marker is replaced where it stands, so A stays before the
    // end of the job and B after it.
    put(press.priv.cEndJobPJL, "A\r\n@PJL SET QIRENDJOB=1\r\nB\r\n");
    BuildJobStreamLists(press.holder);
    EXPECT_EQ(joined(press.holder.lists.endPjl), "[A][@PJL EOJ][B]");
    EXPECT_TRUE(press.holder.lists.startZqmData.empty());

    // This setting drops the generated EOJ line but keeps the lines that the field itself brings.
    press.priv.sNoPJL = 1;
    BuildJobStreamLists(press.holder);
    EXPECT_EQ(joined(press.holder.lists.endPjl), "[A][B]");
}

TEST(DevmodeHolder, ListsRenderParametersAndNoCommandsForImages) {
    LoadedHolder press({.language = "image/tiff", .features = correctionFeatures()});
    const JobStreamLists& lists = press.holder.lists;
    for (const JobStreamList* list : {&lists.startZqmData, &lists.sheetZqmData, &lists.endZqmData}) {
        // Looks for a part of the list, so other parameters may surround the two resolutions, but
        // these must be adjacent and in this order.
        EXPECT_NE(joined(*list).find("[dpi.x=600][dpi.y=600]"), std::string::npos) << joined(*list);
        EXPECT_EQ(std::ranges::count(*list, WideText()), 0);
    }
    // The joined texts are empty together only if none of the three lists has an entry.
    EXPECT_EQ(joined(lists.startColorCommands) + joined(lists.startPjl) + joined(lists.endPjl), "");
}

TEST(DevmodeHolder, ListsOtherParametersAtEachPlaceForImagesInsideALanguage) {
    LoadedHolder press({.language = "image/vnd.hp-PCL6"});
    const JobStreamLists& lists = press.holder.lists;
    EXPECT_TRUE(joined(lists.startZqmData).starts_with("[pjl=]")) << joined(lists.startZqmData);
    EXPECT_TRUE(joined(lists.sheetZqmData).starts_with("[modelName=")) << joined(lists.sheetZqmData);
    EXPECT_EQ(joined(lists.endZqmData), "");
}

TEST(DevmodeHolder, ListsColorCommandsAsTheLanguageWantsThem) {
    // PostScript gets the commands as plain lines, so the first one splits into soft and text. The
    // PCL languages get one Base64 entry per command with its line ends inside: c29mdA0KdGV4dAo=
    // is "soft\r\ntext\n". The switch moves the entries to the pages for PCL6 but not for PCL.
    const struct {
        std::string language, switches, atStart, onPages;
    } cases[] = {
        {"application/postscript", "", "[soft][text][flat]", ""},
        {"application/vnd.hp-PCL6", "", "[c29mdA0KdGV4dAo=][ZmxhdA==]", ""},
        {"application/vnd.hp-PCL6", languageSwitch("PCL6-PageColorCmds"), "", "[c29mdA0KdGV4dAo=][ZmxhdA==]"},
        {"application/vnd.hp-PCL", languageSwitch("PCL6-PageColorCmds"), "[c29mdA0KdGV4dAo=][ZmxhdA==]", ""},
    };
    for (const auto& row : cases) {
        LoadedHolder press({.language = row.language, .switches = row.switches, .features = correctionFeatures()});
        EXPECT_EQ(joined(press.holder.lists.startColorCommands), row.atStart) << row.language;
        EXPECT_EQ(joined(press.holder.lists.pageColorCommands), row.onPages) << row.language;
    }
}

// The description's commands are "soft\r\ntext\n" "sharp" "flat" "vivid", 25 bytes.
TEST(DevmodeHolder, TakesOnlyRangesThatLieWithinTheCommands) {
    LoadedHolder press({.features = correctionFeatures()});
    DriverDevmode given = press.holder.devmode;
    PrivateDevmode& settings = given.priv;
    settings.acceptMark = 'B';
    // In the joined commands, soft starts at 0, text at 6, sharp at 11, flat at 16 and vivid at
    // 20. Offset 11 with length 2 therefore gives "sh".
    std::tie(settings.sTextHdrOffset, settings.sTextHdrLength) = std::pair(11, 2);
    std::tie(settings.sImageHdrOffset, settings.sImageHdrLength) = std::pair(-1, 4);
    std::tie(settings.sGraphicsHdrOffset, settings.sGraphicsHdrLength) = std::pair(16, 2);
    // Ends exactly at byte 25 and is accepted; the image range below would end at 26 and is
    // dropped whole, not shortened.
    std::tie(settings.sTextOffset, settings.sTextLength) = std::pair(20, 5);
    std::tie(settings.sImageOffset, settings.sImageLength) = std::pair(20, 6);
    // Covers "ft\r\nte", so one range gives two lines.
    std::tie(settings.sGraphicsOffset, settings.sGraphicsLength) = std::pair(2, 6);
    settings.extension.ColorCommand[0] = {30000, 0x1FFF};
    // Bit 0x2000 is not part of the length: the range is one byte long and gives "s".
    settings.extension.ColorCommand[15] = {0, 0x2000 | 1};
    settings.extension.sGenericFeature[1] = 3;  // would be the length of a 17th range
    // The count is far beyond the array, so reading has to stop after the 16th range whatever the
    // count says.
    settings.sGenColorCmdCount = 32767;
    press.holder.Load(&given.pub);

    const JobStreamLists& lists = press.holder.lists;
    EXPECT_EQ(joined(lists.startColorCommands), "[sh][fl][flat][s]");
    EXPECT_EQ(joined(lists.textColorCommands), "[vivid]");
    EXPECT_EQ(joined(lists.imageColorCommands), "");
    EXPECT_EQ(joined(lists.graphicsColorCommands), "[ft][te]");
}

TEST(DevmodeHolder, UnpacksPageExceptionsOnlyWhereTheSettingsHaveThem) {
    for (const auto& [language, type] :
         {std::pair("image/tiff", ExceptionMedia), {"application/postscript", ExceptionNone}}) {
        LoadedHolder press({.language = language});
        press.priv.extension.exceptionInfo = {1, 0, {8, 0, ExceptionMedia}};
        // A leftover of another type proves that unpacking overwrites the slot: with media for
        // image/tiff, with none for PostScript.
        press.holder.exceptions.styles[0].StyleType = ExceptionOverlay;  // from a ticket
        BuildJobStreamLists(press.holder);
        EXPECT_EQ(press.holder.exceptions.styles[0].StyleType, type) << language;
    }
}
