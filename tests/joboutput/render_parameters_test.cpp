/*
 * Checks the blocks of NUL-terminated "key=value" entries that are built from a printer's
 * configuration and a job's settings for the start of a job, for a sheet and for the end.
 * RenderJob makes a printer from a few traits and lets a test change the settings; it then asks a
 * builder for the size and once more for the bytes. Blocks are compared as text, so the order of
 * the entries counts as much as their values. Raster printers (image/tiff) and printer languages
 * get different blocks and have their own groups of tests; the last tests are about buffer sizes
 * and a missing printer.
 */
#include "joboutput/render_parameters.h"

#include <gtest/gtest.h>

#include "config/settings_lists.h"
#include "driver/settings_printer.h"
#include "joboutput/job_buffer.h"

using namespace std::literals;

namespace {

// The value is put between single quotes as it is, so it must not hold a single quote itself.
std::string renderData(const std::string& value) { return "<q:ZQMData value='" + value + "'/>"; }

// Joins one empty element per name; an empty list gives an empty string, which leaves the printer
// without switches.
std::string switches(std::initializer_list<const char*> names) {
    std::string elements;
    for (const char* name : names)
        elements += "<q:LanguageFeature ClassifyingID='"s + name + "'/>";
    return elements;
}

// The data of each option ends in the option's own index, so an entry such as "edge=1" tells both
// which feature was read and which option was chosen for it.
FeatureMarkup objectCorrection(const std::string& id, const std::string& object) {
    return {"q:ObjectColorCorrection",
            "ID='" + id + "' Object='" + object + "'",
            {{"First", "", renderData(id + "=0")}, {"Second", "", renderData(id + "=1")}}};
}

const FeatureMarkup kOnePaper = {
    "u:MediaSize", "ID='MediaSize' DefaultSetting='A4'", {{"A4", "ClassifyingID='iso_a4_210x297mm'"}}};

// A printer with the settings of a job. Blocks are shown with "|" in place of NUL.
struct RenderJob {
    explicit RenderJob(const SettingsPrinterTraits& traits) : printer(traits, ConfigModeJob) {}

    // As the render module asks: for the size first, then with a buffer of just that size.
    template <typename Build>
    static std::string blockOf(Build build) {
        // The first call has neither buffer nor room and serves only to set the size, so its
        // result is not looked at. The second must fit into exactly that size.
        DWORD size = 0;
        build(nullptr, size);
        // Filled with a visible character, so that a byte which is counted but never written shows
        // up in the compared text.
        std::vector<char> buffer(size, '?');
        EXPECT_EQ(build(buffer.data(), size), RenderBlock::written);
        // The second call has set the size to what it really wrote, which can be less than it
        // asked for, so the text is cut there.
        std::string block(buffer.data(), size);
        std::ranges::replace(block, '\0', '|');
        return block;
    }
    std::string start() {
        return blockOf([&](char* buffer, DWORD& size) {
            return JobBuildRenderParameters(buffer, size, TEXT("Menu"), settings, configuration);
        });
    }
    std::string sheet() {
        return blockOf([&](char* buffer, DWORD& size) {
            return JobBuildSheetRenderParameters(buffer, size, settings, *configuration);
        });
    }
    std::string end() {
        return blockOf([&](char* buffer, DWORD& size) {
            return JobBuildEndRenderParameters(buffer, size, settings, *configuration);
        });
    }
    // The entries of the first block from one key up to another, or to its end.
    std::string between(const std::string& first, const std::string& after = "?") {
        const std::string block = start();
        // A key that is missing gives the end of the block, and so an empty result; substr would
        // throw for npos. The search takes the first match of the text, so "duplex" also finds
        // "duplexManual".
        const size_t begin = std::min(block.find(first), block.size());
        // When the second key is not found, npos less the start is still at least the length of
        // what is left, so everything to the end is taken.
        return block.substr(begin, block.find(after, begin) - begin);
    }

    // The order of these members matters, as they are initialized from top to bottom: the settings
    // need the printer, the reference needs the settings, and the configuration is moved out of
    // the printer last. Tests must use this configuration, not printer.configuration.
    SettingsPrinter printer;
    DriverDevmode settings = printer.defaults();
    // Points into the settings of this very object, so a change through either name is seen by the
    // builders.
    DevmodeExtension& chosen = settings.priv.extension;
    SharedConfiguration configuration = std::move(printer.configuration);
};

}  // namespace

TEST(ParameterEntries, AskForMoreRoomThanTheyTake) {
    char bytes[] = "??????????????";
    // "dpi.x=600" takes ten bytes with its NUL, but the append wants room for 14. With 13 it
    // writes nothing, although the entry would fit, and moves the offset to 14, so the size asked
    // for is enough on the next try.
    JobBuffer tight(bytes, 13);
    JobAppendKeyNumber(tight, "dpi.x", 600);
    EXPECT_EQ(tight.offset, 14u);
    JobAppendRaw(tight, "a");  // nothing follows an entry that is missing
    EXPECT_STREQ(bytes, "??????????????");

    JobBuffer enough(bytes, 14);
    JobAppendKeyNumber(enough, "dpi.x", 600);
    // An empty text adds no bytes, not even a NUL; otherwise the offset below would be 15 instead
    // of 10 + 4 = 14.
    JobAppendRaw(enough, "");
    JobAppendRaw(enough, "a=b");
    EXPECT_EQ(enough.offset, 14u);
    // The string literal with the s suffix keeps its inner NULs, so both terminators are compared
    // too.
    EXPECT_EQ(std::string(bytes, 14), "dpi.x=600\0a=b\0"s);

    // Without a buffer the stated room of 100 does not count: the entry is only measured.
    // "size12=-1" would also take ten bytes and is counted as 14.
    JobBuffer none(nullptr, 100);
    JobAppendIndexedKeyNumber(none, "size", 12, -1);
    EXPECT_EQ(none.offset, 14u);
}

TEST(RasterParameters, TellAllThatTheUserChoseAtStartSheetAndEnd) {
    RenderJob job({.language = "image/tiff",
                   .features = {{"u:Color",
                                 "ID='Color' DefaultSetting='Full'",
                                 {{"Gray", "", "<u:RGBColor/>" + renderData("ink=k") + renderData("second=unused")},
                                  {"Full", "", "<u:RGBColor/><u:RGBColor/><u:RGBColor/>"}}},
                                {"u:OutputBin", "ID='OutputBin'", {{"Tray"}, {"Stacker", "", renderData("out=100%d")}}},
                                objectCorrection("all", "General"),
                                objectCorrection("chart", "Graphics"),
                                objectCorrection("photo", "Image"),
                                objectCorrection("text", "Text"),
                                objectCorrection("edge", "Text")}});
    // The corrections come by kind of object, in the order text, image, graphics, general,
    // whatever the order of the markup. "Full" and "Tray" have no data of their own and therefore
    // add no entry.
    EXPECT_EQ(job.start(),
              "modelName=QIR-900|text=0|edge=0|photo=0|chart=0|all=0|cmm=TRUE|dpi.x=600|dpi.y=600|contrast=0|"
              "brightness=0|duplexBackRotate=0|duplexManual=0|");

    // Selects "Gray", which has two pieces of data; only the first, "ink=k", reaches the block.
    job.chosen.sColorIndex = 0;
    job.chosen.sTextFeature[1] = job.chosen.sGraphicsFeature[0] = 1;
    // The photo entry disappears from the block, while the entries around it stay.
    job.chosen.sImageFeature[0] = 7;  // no such option
    // Option 1 of the output brings "out=100%d", whose percent sign must arrive unchanged, so the
    // text may not be used as a format.
    job.chosen.sResolution = job.chosen.sOutput = 1;
    job.settings.priv.sContrast = -5;
    job.settings.priv.sBrightness = 20;
    EXPECT_EQ(job.start(),
              "modelName=QIR-900|ink=k|text=0|edge=1|chart=1|all=0|cmm=TRUE|dpi.x=1200|dpi.y=600|contrast=-5|"
              "brightness=20|out=100%d|duplexBackRotate=0|duplexManual=0|");
    // A raster printer gets the same block at all three points of the job.
    EXPECT_EQ(job.sheet(), job.start());
    EXPECT_EQ(job.end(), job.start());
}

TEST(RasterParameters, NameTheUsersProfileAndScreenWhereTheyAreChosen) {
    RenderJob job({.language = "image/tiff"});
    SettingsWriteProfile(job.printer.handle.get(), TEXT("C:\\Coated.icc"));
    SettingsWriteScreen(job.printer.handle.get(), TEXT("Fine.scr"));
    // Stored file names alone change nothing; the choice in the settings decides whether they are
    // sent.
    EXPECT_EQ(job.between("cmm", "dpi"), "cmm=TRUE|");
    // The two numbers do not mean the same for both: 1 turns color management off for the profile
    // but takes the user's file for the screen. With 2 it is the profile's file that is sent, and
    // no screen.
    job.chosen.sProfile = job.chosen.sScreen = 1;
    EXPECT_EQ(job.between("cmm", "dpi"), "cmm=FALSE|halftone=Fine.scr|");
    job.chosen.sProfile = job.chosen.sScreen = 2;
    EXPECT_EQ(job.between("cmm", "dpi"), "cmm=TRUE|profile=C:\\Coated.icc|");
}

TEST(RasterParameters, HaveManualDuplexForTwoSidedJobsOfPrintersWithoutThatFeature) {
    const FeatureMarkup byHand = {"q:ManualDuplex",
                                  "ID='ManualDuplex' BackRotate='true' BackReverseOrder='true'",
                                  {{"Long", "ClassifyingID='TwoSidedLongEdge'"}}};
    {
        // Without the u:Sides feature a two-sided job still passes on the BackRotate of the
        // markup, but reports no manual duplex.
        RenderJob job({.language = "image/tiff", .features = {byHand}, .without = {"u:Sides"}});
        job.settings.pub.dmDuplex = DMDUP_VERTICAL;
        EXPECT_EQ(job.between("duplex"), "duplexBackRotate=1|duplexManual=0|");
    }
    RenderJob job({.language = "image/tiff", .features = {byHand}});  // the duplex unit takes its place
    job.settings.pub.dmDuplex = DMDUP_HORIZONTAL;
    const std::string entries = "duplexManual=1|duplexManualFrontReverse=0|duplexManualBackReverse=1|";
    // The search starts at the first "duplexManual", so the duplexBackRotate entry before it is
    // not part of the result.
    EXPECT_EQ(job.between("duplexManual"), entries);
    // The tray for the backs has an entry only once a bin is set.
    job.settings.priv.sManDuplexBackBin = 4;
    EXPECT_EQ(job.between("duplexManual"), entries + "duplexManualBackTray=4|");
}

TEST(RasterParameters, ReverseTheBacksWithTheFronts) {
    // BothReverseOrder alone must turn both entries to 1; with BackReverseOrder, as in the test
    // before, the fronts stay at 0.
    RenderJob job({.language = "image/tiff",
                   .features = {{"q:ManualDuplex", "ID='ManualDuplex' BothReverseOrder='true'", {{"Long"}}}}});
    job.settings.pub.dmDuplex = DMDUP_VERTICAL;
    EXPECT_EQ(job.between("duplexManual"), "duplexManual=1|duplexManualFrontReverse=1|duplexManualBackReverse=1|");
}

TEST(RasterParameters, LeaveOutAFeatureThatThePrinterDoesNotHave) {
    const FeatureMarkup gloss = {"u:GenericFeature", "ID='Gloss'", {{"On", "", renderData("gloss=1")}}};
    // The feature is given as a section of its own instead of through the features of the printer.
    // Its option 0 is chosen and has data, yet no "gloss" entry may appear.
    RenderJob job({.language = "image/tiff", .sections = "<u:Features>" + gloss.text() + "</u:Features>"});
    job.chosen.sGenericFeature[0] = 0;
    EXPECT_EQ(job.between("duplexManual"), "duplexManual=0|");
}

TEST(RasterParameters, HaveTheOptionsAndTextsOfFeaturesThatOnlyTheDescriptionKnows) {
    DescribedOption medium = kTextOption;
    // Only the first %s is replaced by the typed text; the rest, "%s%n", has to come out as it
    // stands.
    medium.content = renderData("media=%s;%s%n");
    RenderJob job({.language = "image/tiff",
                   .features = {{"u:GenericFeature", "ID='Medium'", {medium}},
                                {"u:GenericFeature", "ID='Gloss'", {{"Off"}, {"On", "", renderData("gloss=1")}}}}});
    std::memcpy(job.chosen.cGenericFeature[0], "A4X", 4);
    // Copies the twelve letters without their NUL, so the reader must stop at the end of the field
    // and not look for a terminator.
    std::memcpy(job.chosen.cGenericFeature[7], "no-end-to-it", 12);
    // A negative medium stands for a typed text: -1 is text 0, -8 is text 7, and -9 would be text
    // 8, beyond the last. A gloss of 2 lies past its two options and gives nothing. The last row
    // has both ends of a SHORT.
    const struct {
        SHORT medium, gloss;
        const char* entries;
    } rows[] = {
        {-1, 1, "media=A4X;%s%n|gloss=1|"},
        {-2, 0, ""},  // nothing typed
        {-8, 2, "media=no-end-to-it;%s%n|"},
        {-9, -1, ""},  // there are eight texts, and "Off" takes none
        {-32768, 32767, ""},
    };
    for (const auto& row : rows) {
        job.chosen.sGenericFeature[0] = row.medium;
        job.chosen.sGenericFeature[1] = row.gloss;
        EXPECT_EQ(job.between("duplexManual"), "duplexManual=0|"s + row.entries) << row.medium;
    }
}

TEST(LanguageParameters, ListThePapersAndWhatTheLanguageCanDo) {
    const FeatureMarkup papers = {
        "u:MediaSize",
        "ID='MediaSize' DefaultSetting='A4'",
        {{"A4",
          "ClassifyingID='iso_a4_210x297mm' HardwareMargins='margins_left-5.0_top-5.0_right-4.0_bottom-3.0mm' "
          "HardwareMarginsLandscape='margins_left-1.0_top-2.0_right-4.0_bottom-3.0mm'"},
         {"Slip", "ClassifyingID='press_slip_100x200mm'", "<u:Parameter ID='Size' Value='35s'/>"}}};
    RenderJob job({.features = {papers}});
    // Cleared first because building the start block writes to the settings it is given; the check
    // after the block sees the new value.
    job.settings.priv.reserved1770 = 0;
    job.settings.priv.sBrightness = job.settings.priv.sContrast = 5;  // the language has no commands for them
    // Paper sizes are in hundredths of a millimeter, margins in ten-thousandths of an inch, cut
    // off: 5 mm is 1968.5 and becomes 1968. The edges are not in the same order: the portrait
    // entry ends with bottom and right, the landscape entry with right and bottom. The block
    // closes with one more NUL, which a raster block does not have.
    EXPECT_EQ(job.start(),
              "pjl=|lightnessSaturationCommands=0|"
              "paperSize.dimensions0=21000,29700|paperSize.dmPaperSize0=9|paperSize.pdlIndex0=-1|"
              "paperSize.margins0=1968,1968,1181,1574|paperSize.margins.landscape0=393,787,1574,1181|"
              "paperSize.dimensions1=10000,20000|paperSize.dmPaperSize1=511|paperSize.pdlIndex1=-1|"
              "paperSize.pdlString1=35s|paperSize.margins1=0,0,0,0|paperSize.margins.landscape1=0,0,0,0|"
              "duplexManual=0|displayJobName=1|deviceCollate=0|noDuplexCommands=0|mono=0||");
    EXPECT_EQ(job.settings.priv.reserved1770, 2);
    // The sheet block of a printer language begins like that of a raster printer, not like its own
    // start block.
    EXPECT_TRUE(job.sheet().starts_with("modelName=QIR-900|cmm=TRUE|"));
}

TEST(LanguageParameters, TellWhatThePrinterDoesByItself) {
    // Each row changes one trait, and just one of the three entries turns to 1.
    const std::pair<SettingsPrinterTraits, const char*> rows[] = {
        {{.features = {{"q:DeviceCollation", "ID='DeviceCollation'", {}}}},
         "deviceCollate=1|noDuplexCommands=0|mono=0||"},
        {{.switches = switches({"NoDuplexCmds"})}, "deviceCollate=0|noDuplexCommands=1|mono=0||"},
        {{.without = {"u:Color"}}, "deviceCollate=0|noDuplexCommands=0|mono=1||"},
    };
    for (const auto& [traits, entries] : rows)
        EXPECT_EQ(RenderJob(traits).between("deviceCollate"), entries);
}

TEST(LanguageParameters, EndWithTheSwitchesOfPcl) {
    // The keys depend on the language: the first two rows share theirs, PCL6 has others. A switch
    // can turn an entry off as well as on: the one for custom paper sets customPaperCommands to 0,
    // while the one for CID sets noCID to 1.
    const struct {
        const char* language;
        std::string switches;
        const char* entries;
    } rows[] = {
        {"application/vnd.hp-PCL", "", "customPaperCommands=1|noPclOnCollate=0|noCID=0|"},
        {"image/vnd.hp-PCL5", switches({"PCL5-NoCustomPaperCmds", "PCL5-NoCidCmd"}),
         "customPaperCommands=0|noPclOnCollate=0|noCID=1|"},
        {"application/vnd.hp-PCL6", switches({"NoPclOnCollate", "PCL6-DeltaRow"}),
         "noPclOnCollate=1|duplexOrientDepend=0|languageLevel=3|deltaRow=1|"},
        {"application/vnd.hp-PCL6", switches({"PCL6-OrientDuplex"}),
         "noPclOnCollate=0|duplexOrientDepend=1|languageLevel=3|deltaRow=0|"},
    };
    for (const auto& row : rows)
        EXPECT_EQ(RenderJob({.language = row.language, .switches = row.switches}).between("mono"),
                  "mono=0|"s + row.entries + "|");
}

TEST(LanguageParameters, CarryTheColorCommandsAndTheRangesThatAreChosen) {
    const FeatureMarkup correction = {"q:ObjectColorCorrection",
                                      "ID='Page' Object='General'",
                                      {{"Rich", "", "<q:ColorCorrectionCommand type='string' value='A'/>"}}};
    RenderJob job({.switches = switches({"PCL5-LightSatCmds"}), .features = {correction}});
    PrivateDevmode& settings = job.settings.priv;
    // A negative count gives no correctionGeneral entries at all.
    settings.sGenColorCmdCount = -1;
    settings.sContrast = 3;
    // The commands are sent as Base64, so the single byte "A" becomes "QQ=="; the size counts the
    // bytes before encoding.
    const std::string commands = "colorCorrectionCommandsSize=1|colorCorrectionCommands=QQ==|";
    // Brightness is missing here because it is 0; a printer language gets only the values that
    // differ from 0, a raster printer gets both.
    EXPECT_EQ(job.between("color", "paperSize"), commands + "lightnessSaturationCommands=1|contrast=3|");

    settings.sImageHdrOffset = 4;
    settings.sImageHdrLength = 5;
    settings.sGenColorCmdCount = 2;
    // The two top bits of a length are marks and are taken off: 0x8001 is sent as 1 and 0x4000 +
    // 5000 as 5000. The length is not compared with the size of the commands, which is 1 here.
    job.chosen.ColorCommand[0] = {0, 0x8001};
    job.chosen.ColorCommand[1] = {1, 0x4000 + 5000};
    settings.sBrightness = -7;
    EXPECT_EQ(job.between("color", "paperSize"),
              commands +
                  "correctionImage=4,5|correctionGeneral0=0,1|correctionGeneral1=1,5000|"
                  "lightnessSaturationCommands=1|brightness=-7|contrast=3|");

    // At most sixteen ranges are sent, so number 15 is the last before the next key, however large
    // the count.
    settings.sGenColorCmdCount = 500;
    EXPECT_EQ(job.between("correctionGeneral15", "lightness"), "correctionGeneral15=0,0|");
}

TEST(LanguageParameters, HaveManualDuplexForTwoSidedJobsOfPrintersWithoutAnyDuplex) {
    RenderJob job({.without = {"u:Sides"}});
    // A one-sided job has the single entry duplexManual=0; the details follow only when the job is
    // two-sided. Unlike for a raster printer, the tray for the backs is then sent even when it is
    // 0.
    EXPECT_EQ(job.between("duplex", "display"), "duplexManual=0|");
    job.settings.pub.dmDuplex = DMDUP_VERTICAL;
    EXPECT_EQ(job.between("duplex", "display"),
              "duplexManual=1|duplexManualFrontReverse=0|duplexManualBackReverse=0|duplexBackRotate=0|"
              "duplexManualBackTray=0|");
}

TEST(LanguageParameters, EndAJobWithItsPjlIfItHasAny) {
    RenderJob job({.language = "application/vnd.hp-PCL6"});
    EXPECT_EQ(job.end(), "pjl=@PJL EOJ\r\n||");

    // With PJL turned off nothing is left to send. That counts as written, with a size of 0 and an
    // empty string in the buffer, and not as a failure.
    job.settings.priv.sNoPJL = 1;
    char buffer[] = "??";
    DWORD size = 2;
    EXPECT_EQ(JobBuildEndRenderParameters(buffer, size, job.settings, *job.configuration), RenderBlock::written);
    EXPECT_EQ(size, 0u);
    EXPECT_STREQ(buffer, "");
}

TEST(RenderParameters, FillABufferOfAnySizeWithWholeEntriesAndReportASizeThatIsEnough) {
    for (const char* language : {"image/tiff", "application/vnd.hp-PCL6"}) {
        RenderJob job({.language = language, .features = {kOnePaper}});
        const auto build = [&](std::vector<char>& buffer, DWORD& size) {
            // Passes null where start() passes a text, and the blocks must still be equal.
            return JobBuildRenderParameters(buffer.data(), size, nullptr, job.settings, job.configuration);
        };
        std::string whole = job.start();
        std::ranges::replace(whole, '|', '\0');
        // Goes a little beyond the size of the block, because entries ask for more room than they
        // take, so even a buffer of the exact size can be too small.
        for (DWORD room = 1; room < whole.size() + 10; ++room) {
            std::vector<char> buffer(room);
            DWORD size = room;
            if (build(buffer, size) == RenderBlock::tooLarge) {
                const std::string_view part(buffer.data(), room);
                // An empty buffer gives npos, and npos + 1 wraps around to 0.
                const size_t written = part.find_last_not_of('\0') + 1;
                // One NUL is compared along with the written part, so an entry that was cut short,
                // such as "dpi.x=60", does not pass as the beginning of "dpi.x=600".
                EXPECT_TRUE(written == 0 || whole.starts_with(part.substr(0, written + 1))) << room;
                // The reported size must be enough at the first retry, but may be larger than the
                // block; the final size is what the text is cut to.
                buffer = std::vector<char>(size);
                ASSERT_EQ(build(buffer, size), RenderBlock::written) << room;
            }
            EXPECT_EQ(std::string(buffer.data(), size), whole) << room;
        }
    }
}

TEST(RenderParameters, FailWithoutAPrinter) {
    DriverDevmode settings = {};
    const auto configuration = std::make_shared<PrinterConfiguration>();
    for (const HANDLE printer : {HANDLE{}, INVALID_HANDLE_VALUE}) {
        configuration->printer = printer;
        // Starts at 9 so that a builder which fails without setting the size to 0 is noticed.
        DWORD start = 9, sheet = 9, end = 9;
        EXPECT_EQ(JobBuildRenderParameters(nullptr, start, nullptr, settings, configuration), RenderBlock::failed);
        EXPECT_EQ(JobBuildSheetRenderParameters(nullptr, sheet, settings, *configuration), RenderBlock::failed);
        EXPECT_EQ(JobBuildEndRenderParameters(nullptr, end, settings, *configuration), RenderBlock::failed);
        EXPECT_EQ(start + sheet + end, 0u);
    }
}
