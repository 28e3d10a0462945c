/*
 * Checks how the elements below Features become feature and option records, above all the numbers
 * that Windows print settings use for papers and trays. Each test writes a few records, loads them
 * through Description and reads the options back by index, so the order of the records in the text
 * is the order of the expectations. Several rules share one pattern: a known keyword gives a fixed
 * number, a numeric parameter gives another, and what is left gets a number from a range of its
 * own. The last test feeds in misplaced elements and counts the features and options that remain.
 */
#include <gtest/gtest.h>

#include "config/updf/descriptions.h"

namespace {

std::string Papers(const std::string& records) {
    return Features("<u:MediaSize ID='MediaSize'>" + records + "</u:MediaSize>");
}
// An empty parameter leaves the Parameter element out altogether, which is not the same as giving
// it an empty value.
std::string Paper(const std::string& keyword, const std::string& parameter = "") {
    return "<u:MediaSizeRecord ClassifyingID='" + keyword + "'>" +
           (parameter.empty() ? "" : "<u:Parameter ID='Size' Value='" + parameter + "'/>") + "</u:MediaSizeRecord>";
}

TEST(DescriptionFeatures, PapersGetTheIdsOfPrintSettings) {
    // Mixes known sizes, unknown sizes with and without a numeric parameter, the custom size and
    // two custom records, so that each way to an id occurs next to the others.
    const Description description(
        Papers(Paper("iso_a4_210x297mm") + Paper("press_sra3_320x450mm") + Paper("press_banner_300x900mm", "35") +
               Paper("press_card_100x200mm", "35x") + Paper("custom", "7") +
               "<u:CustomMediaSizeRecord ClassifyingID='press_trimmed_200x290mm' DefaultMediaSize='A4'/>"
               "<u:CustomMediaSizeRecord ClassifyingID='iso_a3_297x420mm'/>"));
    std::vector<std::pair<int, int>> ids;
    for (const OptionRecord& option : description[0].options)
        ids.emplace_back(option.paper.paperId, option.paper.pclCode);
    // A4 and A3 have the ids Windows defines, 9 and 8, and custom has 256. A numeric parameter
    // gives 512 more than itself, so 35 becomes 547. The others count down from 511 as they need
    // an id: 511, 510, 509. The value 35x is not a number as a whole, so it gives neither an id
    // nor a code, and -1 stands for no code.
    EXPECT_EQ(ids, (std::vector<std::pair<int, int>>{
                       {9, -1}, {511, -1}, {547, 35}, {510, -1}, {256, 7}, {509, -1}, {8, -1}}));

    const auto& a4 = description[0].options[0].paper;
    // Sizes are kept in hundredths of a millimetre, so 210 mm becomes 21000.
    EXPECT_EQ(std::tuple(a4.width, a4.height, a4.metric, a4.envelope), std::tuple(21000u, 29700u, true, false));
    const auto& trimmed = description[0].options[5].paper;
    // The size comes from the keyword here too, 200 mm as 20000, while the record keeps its mark
    // as a custom one and the name of its default size.
    EXPECT_EQ(std::tuple(trimmed.width, trimmed.customSizeRecord, Shown(trimmed.defaultMediaSize)),
              std::tuple(20000u, true, "A4"));
}

// A paper without a usable parameter takes its code from the output language: for A4 that is 2 in
// PCL6 and 26 in the older PCL. PostScript has no such codes and leaves -1.
TEST(DescriptionFeatures, PapersGetTheCodesOfTheOutputLanguage) {
    const std::pair<std::string, int> cases[] = {
        {"application/vnd.hp-PCL6", 2}, {"image/vnd.hp-PCL6", 2},       {"application/vnd.hp-PCL", 26},
        {"image/vnd.hp-PCL5", 26},      {"application/postscript", -1},
    };
    for (const auto& [language, code] : cases) {
        // The second A4 carries 99x, which is not wholly numeric and must fall back to the same
        // code as the first. The header stands before the features, so the language is known when
        // the papers are read.
        const Description description(Capabilities("<u:Header><u:PageDescriptionLanguage PDLMajorLevel='" + language +
                                                   "'/></u:Header><u:Features><u:MediaSize>" +
                                                   Paper("iso_a4_210x297mm") + Paper("iso_a4_210x297mm", "99x") +
                                                   "</u:MediaSize></u:Features>"));
        EXPECT_EQ(description[0].options[0].paper.pclCode, code) << language;
        EXPECT_EQ(description[0].options[1].paper.pclCode, code) << language;
    }
}

TEST(DescriptionFeatures, PapersThatNoIdIsLeftForAreLeftOut) {
    std::string papers;
    // More papers than there are free ids. Those from 511 down to 257 make 255, so 45 of the 300
    // are dropped.
    for (int count = 0; count < 300; ++count)
        papers += Paper("press_slip_100x200mm");
    const Description description(Papers(papers + Paper("iso_a4_210x297mm")));
    const std::vector<OptionRecord>& options = description[0].options;
    // These are 255 slips and the A4. The A4 comes after the ids have run out and is still kept,
    // because its own id of 9 does not come from that range.
    ASSERT_EQ(options.size(), 256);
    EXPECT_EQ(options[254].paper.paperId, 257);
    EXPECT_EQ(options[255].paper.paperId, 9);
}

TEST(DescriptionFeatures, LandscapeMarginsAreThoseOfPortraitUnlessGiven) {
    const std::string margins = "HardwareMargins='margins_left-1.0_top-2.0_right-3.0_bottom-4.0mm'";
    const Description description(
        Papers("<u:MediaSizeRecord " + margins + "/><u:MediaSizeRecord " + margins +
               " HardwareMarginsLandscape='margins_left-5.0_top-6.0_right-7.0_bottom-8.0mm'/>"));
    // 4.0 mm is 400 hundredths. The landscape value equals the portrait one side for side, so the
    // bottom stays the bottom and is not turned with the page.
    EXPECT_EQ(description[0].options[0].paper.landscapeMargins.bottom, 400);
    EXPECT_EQ(description[0].options[1].paper.margins.bottom, 400);
    EXPECT_EQ(description[0].options[1].paper.landscapeMargins.bottom, 800);
}

TEST(DescriptionFeatures, TraysGetTheIdsOfPrintSettings) {
    const std::string command = "<q:CustomCommand value='feed'/>", parameter = "<u:Parameter ID='Tray' Value='3'/>";
    // The position of a row is also the position of its tray, and the last id depends on it. A row
    // inserted above the last one changes the expected 245.
    const struct {
        std::string keyword, content;
        int binId;
    } cases[] = {
        {"auto-select", "", 7},
        {"device-setting", "", 1024},
        {"top", "", 1},
        {"middle", "", 3},
        {"bottom", "", 2},
        {"large-capacity", "", 11},
        {"envelope", "", 5},
        {"manual", "", 4},
        {"drawer", "", 7},
        {"top", parameter, 259},
        {"top", parameter + command, 245},  // 255 less its position
    };
    std::string trays;
    for (const auto& row : cases)
        trays += "<u:MediaInputTrayCheckRecord ClassifyingID='" + row.keyword + "'>" + row.content +
                 "</u:MediaInputTrayCheckRecord>";
    const Description description(Features("<u:MediaInputTrayCheck>" + trays + "</u:MediaInputTrayCheck>"));
    // A plain keyword gives a fixed id, and drawer ends up with the same 7 as auto-select. A
    // parameter takes precedence over the keyword and is added to 256, so 3 becomes 259. A custom
    // command takes precedence over both: the tray at position 10, counted from 0, gets 255 - 10 =
    // 245.
    for (size_t tray = 0; tray < std::size(cases); ++tray)
        EXPECT_EQ(description[0].options[tray].tray.binId, cases[tray].binId) << tray;
}

TEST(DescriptionFeatures, ResolutionForWindowsIsTheSmallerOneUnlessGiven) {
    // The same keyword three times, with no Windows value, with 1200 and with 0. A value of 0
    // counts as not given, so the third falls back to 600, the smaller of 600 and 1200.
    const Description description(
        Features("<u:PrinterResolution>"
                 "<u:PrinterResolutionRecord ClassifyingID='Resolution_600x1200'/>"
                 "<u:PrinterResolutionRecord ClassifyingID='Resolution_600x1200'><q:WindowsResolution value='1200'/>"
                 "</u:PrinterResolutionRecord>"
                 "<u:PrinterResolutionRecord ClassifyingID='Resolution_600x1200'><q:WindowsResolution value='0'/>"
                 "</u:PrinterResolutionRecord></u:PrinterResolution>"));
    const std::vector<OptionRecord>& options = description[0].options;
    EXPECT_EQ(std::tuple(options[0].resolution.windows, options[1].resolution.windows, options[2].resolution.windows),
              std::tuple(600, 1200, 600));
}

TEST(DescriptionFeatures, ColorCorrectionCommandsLieInOneBlock) {
    // In a string command a backslash and two hex digits stand for one byte, so this one is two
    // bytes long: 1B and the letter E.
    const std::string escape = "<q:ColorCorrectionCommand type='xsd:string' value='\\1BE'/>",
                      binary = "<q:ColorCorrectionCommand type='xsd:base64Binary' value='AAAA'/>",
                      plain = "<q:ColorCorrectionCommand type='string' value='abc'/>",
                      untyped = "<q:ColorCorrectionCommand value='xyz'/>";
    const Description description(
        Features("<q:ObjectColorCorrection Object='Text'><q:ObjectColorCorrectionRecord>" + escape + escape +
                 "</q:ObjectColorCorrectionRecord><q:ObjectColorCorrectionRecord>" + binary + plain + untyped +
                 "</q:ObjectColorCorrectionRecord></q:ObjectColorCorrection>"));
    const std::vector<BYTE>& commands = description.model.colorCorrectionCommands;
    // The commands of all options follow each other without separators. The binary and the untyped
    // command add no bytes, while string is accepted with and without its xsd prefix. The literal
    // is split after \\x1B because a hex escape would otherwise take in the E as a further digit.
    EXPECT_EQ(std::string(commands.begin(), commands.end()),
              "\x1B"
              "E\x1B"
              "Eabc");
    const std::vector<OptionRecord>& options = description[0].options;
    // Each option finds its commands by offset and length. The first has two commands of two
    // bytes, so the second starts at 4 and has the three bytes of abc.
    EXPECT_EQ(std::pair(options[0].command.offset, options[0].command.length), std::pair(0u, 4u));
    EXPECT_EQ(std::pair(options[1].command.offset, options[1].command.length), std::pair(4u, 3u));
    EXPECT_EQ(description.model.textObjects, 1);
}

TEST(DescriptionFeatures, TypedValuesTakeTheCommandsOfTheirFeature) {
    const std::string command = "<q:PJLCommand value='SET ACCOUNT=%s'/>";
    // The three generic features carry the command in different places: after the typed value,
    // inside it, and both on the feature and on its record.
    const Description description(
        Features("<u:Color/><u:Sides/><u:Collation/>"
                 "<u:GenericFeature><u:VariableStringValue ID='Text' StringID='T' MaximumLength='11'/>" +
                 command +
                 "</u:GenericFeature>"
                 "<u:GenericFeature><u:VariableValue ID='Number' Minimum='1' Step='2' Maximum='9'>" +
                 command +
                 "</u:VariableValue></u:GenericFeature>"
                 "<u:GenericFeature>" +
                 command + "<u:GenericFeatureRecord>" + command + "</u:GenericFeatureRecord></u:GenericFeature>"));
    // Color, Sides and Collation take the indexes 0 to 2, so the generic features form a run of
    // three that starts at 3.
    EXPECT_EQ(std::pair(description.model.genericFeatures.first, description.model.genericFeatures.count),
              std::pair(3, 3));
    // A list would be shown with commas, so this also proves that the command is there once. In
    // the last feature the record's command and the feature's do not add up to two.
    for (size_t feature : {3, 4, 5})
        EXPECT_EQ(Shown(description[feature].options[0].pjlCommands), "SET ACCOUNT=%s") << feature;
    EXPECT_EQ(description[3].options[0].range.maximumLength, 11);
    // The StringID of a typed value is not taken over as the text of its option.
    EXPECT_EQ(Shown(description[3].options[0].stringId), "(none)");
    EXPECT_EQ(description[4].options[0].range.maximum, 9);
}

TEST(DescriptionFeatures, OnlyTheFirstParameterCounts) {
    const Description description(
        Features("<u:MediaType><u:MediaTypeRecord><u:Parameter ID='A' Value='1'/><u:Parameter ID='B' Value='2'/>"
                 "</u:MediaTypeRecord></u:MediaType>"));
    // The second parameter neither replaces the first value nor is joined to it.
    EXPECT_EQ(Shown(description[0].options[0].parameterValue), "1");
}

// Each has an end without a begin, or one thing inside another of its kind.
TEST(DescriptionFeatures, MisplacedElementsLeaveNothingHalfDone) {
    // The expected text has one digit per feature, the number of its options: 00 means two
    // features without options, and an empty text means no feature at all. Records count only
    // directly inside their own feature, and a record still open when its feature ends is dropped.
    // A feature nested in another's record is ignored, yet the outer record survives. Names from
    // the wrong namespace give no feature, and neither does CompositeFeature.
    const struct {
        std::string features, options;
    } cases[] = {
        {"<u:ColorRecord/><u:Color><u:ColorRecord/></u:Color>", "1"},
        {"<u:Color><u:Other></u:ColorRecord></u:Color>", "0"},
        {"<u:Other></u:Color><u:Color/>", "0"},
        {"<u:Color><u:ColorRecord><u:Sides><u:SidesRecord/></u:Sides></u:ColorRecord></u:Color>", "1"},
        {"<u:Color><u:ColorRecord><u:SidesRecord/></u:ColorRecord><u:ColorRecord/></u:Color>", "2"},
        {"<u:Color><u:ColorRecord></u:Color></u:Other><u:Sides><u:RGBColor/></u:Sides>", "00"},
        {"<q:Color/><u:ColorCorrection/><Color/><x:Color xmlns:x='urn:x'/>", ""},
        {"<u:CompositeFeature><u:CompositeFeatureRecord/></u:CompositeFeature>", ""},
        {"<u:NumberUp><u:NumberUpRecord/></u:NumberUp><u:MediaColor><u:MediaColorRecord/></u:MediaColor>", "11"},
    };
    for (const auto& row : cases) {
        const Description description(Features(row.features));
        std::string options;
        // The counts are joined without a separator, so the rows must keep each feature below ten
        // options to stay readable.
        for (const FeatureRecord& feature : description.model.features)
            options += std::to_string(feature.options.size());
        EXPECT_EQ(options, row.options) << row.features;
    }
}

}  // namespace
