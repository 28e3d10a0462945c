/*
 * Asks the read-only queries about models built by hand and compares the answers, often for a
 * whole list of indexes joined into one string. Such a list usually runs one past the last option,
 * so the final answer shows what a caller gets for an index that does not exist. The tests share
 * helpers but no model. Expected indexes follow from the order in which features and options are
 * added, so inserting one shifts the numbers after it.
 */
#include "config/model/model_queries.h"

#include <gtest/gtest.h>

#include <map>

#include "config/model/model_builder.h"
#include "testing/machine.h"
#include "xml/namespaces.h"

using namespace std::literals;
using platform::utf8;

namespace {

// The nearest index below a list, one well past its end, and both extremes, where careless index
// arithmetic would overflow.
constexpr LONG kOutOfRange[] = {INT_MIN, -1, 99, INT_MAX};

// A name in a print ticket as a person writes it: "psk:ISOA4", "oem:custom".
std::string qualified(const WideText& uri, const WideText& name) {
    // A namespace that is not listed is printed in full, so a printer's own URI shows up in the
    // expected text. With an empty namespace and an empty name the result is empty.
    const std::map<WideText, std::string> prefixes = {
        {uri::printSchemaKeywords, "psk:"}, {uri::privateTicket, "qim:"}, {uri::defaultPrinterTicket, "oem:"}};
    const auto prefix = prefixes.find(uri);
    return (prefix == prefixes.end() ? utf8(uri) : prefix->second) + utf8(name);
}

// What a family of questions answers for each option, side by side.
std::string each(LONG count, auto question) {
    // The question must answer a std::string, since the separator in front of it is a plain
    // literal. A blank precedes every answer but the first, so an empty last answer leaves a
    // trailing blank: "a" and "" give "a ".
    std::string answers;
    for (LONG index = 0; index < count; ++index)
        answers += (index ? " " : "") + question(index);
    return answers;
}

std::string shown(const DisplayName& name) { return utf8(name.text) + (name.isKeyword ? " (keyword)" : ""); }

OptionRecord& addPaper(FeatureRecord& papers, const WCHAR* name, const WCHAR* keyword, SHORT paperId) {
    OptionRecord& paper = addOption(papers, name, keyword);
    paper.paper.paperId = paperId;
    return paper;
}

// A4 with and without a tab, a poster of the printer's own, custom sizes.
DescriptionModel pressWithPapers() {
    // The order matters: A4Tab is 0, A4 is 1, Poster 2, Wide 3, A4Edge 4 and Custom 5. Options 0
    // and 4 name A4 as the paper they stand for, which keeps them out of the standard papers.
    DescriptionModel model;
    FeatureRecord& papers = addFeature(model, features::mediaSize);
    addPaper(papers, TEXT("A4Tab"), TEXT("oem_tab_225x297mm"), 511).paper.defaultMediaSize = TEXT("A4");
    OptionRecord& a4 = addPaper(papers, TEXT("A4"), TEXT("iso_a4_210x297mm"), DMPAPER_A4);
    a4.paper.margins = {420, 420, 420, 420};
    // Differs from the upright margins on the left, so a test can tell which set was answered.
    a4.paper.landscapeMargins = {500, 420, 500, 420};
    addPaper(papers, TEXT("Poster"), TEXT("oem_poster_330x1200mm"), 547).parameterValue = TEXT("35a");
    // The leading blank is deliberate: the value still has to count as a number.
    addPaper(papers, TEXT("Wide"), TEXT("oem_wide_432x279mm"), 4).parameterValue = TEXT(" 35");
    addPaper(papers, TEXT("A4Edge"), TEXT("iso_a4_210x297mm"), DMPAPER_A4).paper.defaultMediaSize = TEXT("A4");
    addPaper(papers, TEXT("Custom"), TEXT("custom"), DMPAPER_USER).paper.margins.top = 300;
    return model;
}

}  // namespace

TEST(ModelQueries, FindOptionsInEveryFeatureOfTheName) {
    DescriptionModel model;
    addOption(addFeature(model, TEXT("Fold")), TEXT("Half"));
    FeatureRecord& second = addFeature(model, TEXT("Fold"));
    addOption(second, TEXT("None"));
    addOption(second, TEXT("Z"));
    second.defaultSetting = TEXT("Z");
    // The pointers lead into the model's vectors, so they are compared only after the last feature
    // and option have been added.
    EXPECT_EQ(ModelFindFeature(model, TEXT("Fold")), &model.features[0]);
    // The index counts within the feature that has the option. Z is 1 in the second feature;
    // counted through both it would be 2.
    EXPECT_EQ(ModelFindOptionIndex(model, TEXT("Fold"), TEXT("Z")), 1);
    EXPECT_EQ(ModelFindOption(model, TEXT("Fold"), TEXT("Z")), &second.options[1]);
    // Names are compared with their case.
    EXPECT_EQ(ModelFindOptionIndex(model, TEXT("Fold"), TEXT("z")), -1);
    EXPECT_EQ(ModelGetDefaultOptionIndex(model, TEXT("Fold")), 0);  // the first one names none
}

TEST(ModelQueries, MatchNothingInRecordsWithoutTexts) {
    DescriptionModel damaged;
    // The new records have no names. A search for a null name must not take two missing texts for
    // a match.
    damaged.features.resize(2);
    damaged.features[0].options.resize(1);
    damaged.features[0].object = nullptr;
    damaged.strings.resize(1);
    damaged.languageFeatures = {nullptr};
    // Both this and the next are ranges, a first index and a count. A count of 99 runs far past
    // the two features, so the queries have to stop at the end of the list.
    damaged.objectColorCorrections = {0, 99};
    damaged.genericFeatures = {1, 99};
    EXPECT_EQ(ModelFindFeature(damaged, nullptr), nullptr);
    EXPECT_EQ(ModelFindFeature(damaged, TEXT("")), nullptr);
    EXPECT_EQ(ModelFindOptionIndex(damaged, nullptr, nullptr), -1);
    EXPECT_FALSE(ModelHasLanguageFeature(damaged, nullptr));
    EXPECT_EQ(ModelGetObjectColorCorrection(damaged, nullptr, 0), nullptr);
    EXPECT_EQ(ModelFindGenericFeature(damaged, TEXT("Fold")), -1);
    EXPECT_EQ(shown(ModelGetModelDisplayName(damaged)), "");
    // Generic feature 0 is feature 1, which has no options.
    EXPECT_EQ(shown(ModelGetGenericFeatureOptionDisplayName(damaged, 0, 0)), "");
}

TEST(ModelQueries, ShowTheTextsOfTheUsersLanguage) {
    DescriptionModel model;
    // The second text equals its own id. Names found through it are expected to be marked as
    // keywords.
    model.strings = {{TEXT("str_finish"), TEXT("Finishing")}, {TEXT("QIR_STR_A4"), TEXT("QIR_STR_A4")}};
    model.modelName = TEXT("QIR_STR_A4");
    model.aboutStatements = {TEXT("str_finish"), TEXT("str_missing")};
    FeatureRecord& feature = addFeature(model, TEXT("Finish"));
    feature.stringId = TEXT("str_missing");
    addOption(feature, TEXT("Translated")).stringId = TEXT("str_finish");
    addOption(feature, TEXT("Keyword")).stringId = TEXT("QIR_STR_A4");
    addOption(feature, TEXT("Missing")).stringId = TEXT("str_missing");
    addOption(feature, TEXT("Nameless"));

    EXPECT_EQ(shown(ModelGetModelDisplayName(model)), "QIR_STR_A4 (keyword)");
    // The brackets make empty answers visible. A statement whose id has no text is shown as the
    // id; the third line does not exist and is empty.
    EXPECT_EQ(each(3, [&](LONG line) { return "[" + shown(ModelGetAboutStatement(model, line)) + "]"; }),
              "[Finishing] [str_missing] []");
    // Unlike an option, a feature whose id has no text is answered with nothing, not with the id.
    EXPECT_EQ(shown(ModelGetFeatureDisplayName(model, TEXT("Finish"))), "");
    const auto name = [&](LONG option) { return shown(ModelGetOptionDisplayName(model, TEXT("Finish"), option)); };
    const auto nameOrEmpty = [&](LONG option) {
        return "[" + shown(ModelGetOptionDisplayNameOrEmpty(model, TEXT("Finish"), option)) + "]";
    };
    // An option falls back from the text to the id, and without an id to its name. The fifth does
    // not exist, hence the trailing blank.
    EXPECT_EQ(each(5, name), "Finishing QIR_STR_A4 (keyword) str_missing Nameless ");
    // This variant has no fallback: a missing text and a missing id both give an empty name.
    EXPECT_EQ(each(5, nameOrEmpty), "[Finishing] [QIR_STR_A4 (keyword)] [] [] []");
    // The copy falls back to the id, the lookup to nothing, so only the lookup tells a caller that
    // the text is missing.
    EXPECT_EQ(utf8(ModelCopyLocalizedString(model, TEXT("str_missing"))), "str_missing");
    EXPECT_EQ(utf8(ModelLookupString(model, TEXT("str_missing"))), "");
}

TEST(ModelQueries, PairFontsOfTheSystemAndThePrinter) {
    DescriptionModel model;
    // System and printer fonts alternate, each ended by a null, and one more null ends the list.
    // The sv suffix keeps the nulls that a plain literal would be cut off at.
    model.fontSubstitutions = WideText(u"Arial\0Helvetica\0Courier New\0Courier\0\0"sv);
    model.fontSubstitutionCount = 3;  // one more than there are
    // Index 2 lies within the stated count but behind the end of the list, index 3 behind both.
    // The two must give empty pairs and not read on.
    EXPECT_EQ(each(4,
                   [&](LONG index) {
                       const FontSubstitutionPair pair = ModelGetFontSubstitutionPair(model, index);
                       return utf8(pair.systemFont) + "=" + utf8(pair.deviceFont);
                   }),
              "Arial=Helvetica Courier New=Courier = =");
}

TEST(ModelQueries, SendAnOptionsCommandsAsBytes) {
    DescriptionModel model;
    FeatureRecord& bins = addFeature(model, features::outputBin);
    OptionRecord& stacker = addOption(bins, TEXT("Stacker"));
    stacker.pjlCommands = {TEXT("@PJL SET OUTBIN=STACKER"), TEXT("@PJL SET NAME=\"Fächer\"")};
    stacker.zqmData = {TEXT("bin"), TEXT("Fächer")};
    // Each command is ended by CR LF. The umlaut becomes the single byte E4, not the two bytes of
    // UTF-8. The literal is split after it because the c that follows is a hex digit and would be
    // read into the escape.
    EXPECT_EQ(ModelGetOptionPjlCommands(model, features::outputBin, 0),
              "@PJL SET OUTBIN=STACKER\r\n@PJL SET NAME=\"F\xE4"
              "cher\"\r\n");
    // Here each text is ended by a null instead, the last one included, so the comparison needs
    // the length that sv carries.
    EXPECT_EQ(ModelGetOptionZqmData(model, features::outputBin, 0),
              "bin\0F\xE4"
              "cher\0"sv);
    EXPECT_EQ(ModelGetOptionZqmData(model, features::outputBin, 1), "");
}

TEST(PaperQueries, CountStandardPapersApart) {
    const DescriptionModel model = pressWithPapers();
    EXPECT_EQ(ModelGetStandardMediaSizeCount(model), 4);
    // Standard papers 0 to 3 are the options 1, 2, 3 and 5; there is no fifth.
    EXPECT_EQ(each(5, [&](LONG standard) { return std::to_string(ModelGetMediaSizeIndexOfStandard(model, standard)); }),
              "1 2 3 5 -1");
    // The way back. Options 0 and 4 answer 0, the standard index of the A4 that they stand for;
    // option 6 does not exist.
    EXPECT_EQ(each(7, [&](LONG option) { return std::to_string(ModelGetStandardIndexOfMediaSize(model, option)); }),
              "0 0 1 2 0 3 -1");
    // Only the paper with a tab is another one than the A4 that it stands for.
    EXPECT_EQ(each(7, [&](LONG option) { return std::to_string(ModelGetMediaSizeDefaultPaperId(model, option)); }),
              "9 0 0 0 0 0 0");
    EXPECT_EQ(ModelGetStandardMediaSizeId(model, 3), DMPAPER_USER);
    for (const LONG standard : kOutOfRange) {
        EXPECT_EQ(ModelGetStandardMediaSize(model, standard), nullptr);
        EXPECT_EQ(ModelGetStandardMediaSizeWidth(model, standard), 0u);
        // An index without a paper counts as disabled, so a caller does not offer it.
        EXPECT_TRUE(ModelIsStandardMediaSizeDisabled(model, standard));
        EXPECT_EQ(ModelGetMediaSizePclCode(model, standard), -1);
    }
}

TEST(PaperQueries, NamePapersForPrintTickets) {
    DescriptionModel model = pressWithPapers();
    const auto name = [&](LONG option) {
        return qualified(ModelGetMediaSizePtNamespace(model, option), ModelGetMediaSizePtName(model, option));
    };
    // A keyword known to the print schema gives the schema's name. Other papers keep their
    // keyword, in the printer's namespace.
    EXPECT_EQ(each(7, name),
              "oem:oem_tab_225x297mm psk:ISOA4 oem:oem_poster_330x1200mm oem:oem_wide_432x279mm "
              "psk:ISOA4 oem:custom ");
    // A name of its own goes before the keyword, and the namespace follows from that name: option
    // 1 leaves the schema's namespace although its keyword is still that of A4.
    model.features[0].options[0].printTicketOptionName = TEXT("ISOA4TAB");
    model.features[0].options[1].printTicketOptionName = TEXT("OurA4");
    EXPECT_EQ(each(2, name), "psk:ISOA4TAB oem:OurA4");
    model.printerNamespaceUri = TEXT("http://press.example/");
    EXPECT_EQ(name(1), "http://press.example/OurA4");
}

TEST(PaperQueries, AnswerTheParametersThatAreNoNumbers) {
    DescriptionModel model = pressWithPapers();
    EXPECT_EQ(utf8(ModelGetMediaSizeParameterText(model, 2)), "35a");
    // The value is the number 35, so there is no text to answer.
    EXPECT_EQ(utf8(ModelGetMediaSizeParameterText(model, 3)), "");
    // Only the first entry spells out the pair; the bare braces after it take over its type. A
    // sign counts as part of a number only if a digit follows at once, so "- 1" is text.
    for (const auto& [value, text] :
         {std::pair{TEXT(" -1"), ""}, {TEXT("+7"), ""}, {TEXT("-"), "-"}, {TEXT("- 1"), "- 1"}}) {
        model.features[0].options[3].parameterValue = value;
        EXPECT_EQ(utf8(ModelGetMediaSizeParameterText(model, 3)), text);
    }
}

TEST(PaperQueries, TurnMarginsWithThePaper) {
    const DescriptionModel model = pressWithPapers();
    EXPECT_EQ(ModelGetMediaSizeMargins(model, 1, false).left, 420u);
    // The landscape margins are stored apart. Working them out from the upright ones, all 420,
    // could not give 500.
    EXPECT_EQ(ModelGetMediaSizeMargins(model, 1, true).left, 500u);
    EXPECT_EQ(ModelGetCustomMediaSizeMargins(model, false).top, 300u);
    // A paper that does not exist has margins of zero.
    EXPECT_EQ(ModelGetMediaSizeMargins(model, 99, false).top, 0u);
}

TEST(PaperQueries, PreferTheLocalesPaper) {
    platform::Machine machine;
    const DescriptionModel model = pressWithPapers();
    EXPECT_EQ(utf8(ModelFindDefaultPaperOption(model)->name), "A4Tab");  // without Letter the first one
    // In Windows 0 stands for the metric system. A4 is then preferred and found at index 1,
    // although A4Tab comes first.
    machine.setRegistry("[HKCU\\Control Panel\\International]\n\"iMeasure\"=\"0\"");
    EXPECT_EQ(utf8(ModelFindDefaultPaperOption(model)->name), "A4");
    EXPECT_EQ(ModelFindDefaultPaperOption({}), nullptr);
}

TEST(PaperQueries, LimitCustomSizesByTheTrays) {
    DescriptionModel model = pressWithPapers();
    // Without trays the smallest width is above the largest, so no custom size fits.
    EXPECT_EQ(ModelGetMinCustomPaperWidth(model), INT_MAX);
    EXPECT_EQ(ModelGetMaxCustomPaperWidth(model), 0);
    FeatureRecord& trays = addFeature(model, features::inputTray);
    // After the bin's id come the smallest width and height, then the largest width and height.
    addOption(trays, TEXT("Tray1")).tray = {1, 9800, 14800, 33000, 48800};
    // A smallest width of 0 sets no limit; otherwise the answer below would be 0 and not 9800. The
    // largest width comes from tray 1 and the largest height from this one, so the limits need not
    // belong to a single tray.
    addOption(trays, TEXT("Tray2")).tray = {2, 0, 21000, 21600, 120000};
    EXPECT_EQ(ModelGetMinCustomPaperWidth(model), 9800);
    EXPECT_EQ(ModelGetMinCustomPaperHeight(model), 14800);
    EXPECT_EQ(ModelGetMaxCustomPaperWidth(model), 33000);
    EXPECT_EQ(ModelGetMaxCustomPaperHeight(model), 120000);
    // Custom was added last, so this removes it. The trays are still there, but the limits become
    // those of a printer without trays.
    model.features[0].options.pop_back();  // the printer takes no custom sizes
    EXPECT_EQ(ModelGetMinCustomPaperWidth(model), INT_MAX);
    EXPECT_EQ(ModelGetMaxCustomPaperHeight(model), 0);
}

TEST(MediaQueries, NameTraysForPrintTickets) {
    DescriptionModel model;
    FeatureRecord& trays = addFeature(model, features::inputTray);
    addOption(trays, TEXT("Any"), TEXT("auto-select"));
    addOption(trays, TEXT("Printer"), TEXT("device-setting"));
    addOption(trays, TEXT("Upper"), TEXT("top"));
    addOption(trays, TEXT("Hand")).printTicketOptionName = TEXT("ManualFeed1");
    addOption(trays, TEXT("Box")).printTicketOptionName = TEXT("Cassette");
    // The first two keywords have names in the schema. "top" has none here, and the tray falls
    // back to its option name, not to the keyword as papers do. A print ticket name decides its
    // own namespace, so the last two differ.
    EXPECT_EQ(each(5,
                   [&](LONG tray) {
                       return qualified(ModelGetInputBinPtNamespace(model, tray), ModelGetInputBinPtName(model, tray));
                   }),
              "psk:AutoSelect psk:UsePrinterSetting oem:Upper qim:ManualFeed1 psk:Cassette");
}

TEST(MediaQueries, FallBackToTheDefaultTray) {
    DescriptionModel model;
    EXPECT_EQ(ModelGetDefaultInputBinId(model), DMBIN_AUTO);
    FeatureRecord& trays = addFeature(model, features::inputTray);
    // A feature without options is treated like a missing one.
    EXPECT_EQ(ModelGetDefaultInputBinId(model), DMBIN_AUTO);
    addOption(trays, TEXT("Upper")).tray.binId = 1;
    OptionRecord& absent = addOption(trays, TEXT("Lower"));
    absent.tray.binId = 2;
    absent.offered = false;
    addOption(trays, TEXT("Any")).tray.binId = 7;
    trays.defaultSetting = TEXT("Any");
    EXPECT_EQ(ModelFindInputBinById(model, 1), 0);
    // Id 2 belongs to Lower, which is not offered. The answer 2 is the index of the default tray
    // Any, whose id is 7.
    EXPECT_EQ(ModelFindInputBinById(model, 2), 2);
    EXPECT_EQ(ModelGetDefaultInputBinId(model), 7);
}

TEST(MediaQueries, NameMediaForPrintTickets) {
    DescriptionModel model;
    FeatureRecord& types = addFeature(model, features::mediaType);
    addOption(types, TEXT("Tabs"), TEXT("full-cut-tabs"));
    addOption(types, TEXT("Linen"), TEXT("oem-linen")).parameterValue = TEXT("LINEN");
    FeatureRecord& colors = addFeature(model, features::mediaColor);
    addOption(colors, TEXT("Grey"), TEXT("rgb-bebebe-grey"));
    addOption(colors, TEXT("Mint"), TEXT("oem-mint"));
    EXPECT_EQ(each(3,
                   [&](LONG type) {
                       return qualified(ModelGetMediaTypePtNamespace(model, type),
                                        ModelGetMediaTypePtName(model, type));
                   }),
              "psk:TabStockFull oem:oem-linen ");
    // Colours without a schema name take the option's name instead: Mint, not oem-mint.
    EXPECT_EQ(each(3,
                   [&](LONG color) {
                       return qualified(ModelGetMediaColorPtNamespace(model, color),
                                        ModelGetMediaColorPtName(model, color));
                   }),
              "psk:Gray oem:Mint ");
    // Tabs has no parameter value, so its name serves as the parameter.
    EXPECT_EQ(each(3, [&](LONG type) { return utf8(ModelGetMediaTypeParameter(model, type)); }), "Tabs LINEN ");
}

TEST(MediaQueries, NameBinsByTheKeywordThatOnlyOneHas) {
    DescriptionModel model;
    FeatureRecord& bins = addFeature(model, features::outputBin);
    addOption(bins, TEXT("Top"), TEXT("top"));
    addOption(bins, TEXT("Stacker1"), TEXT("stacker"));
    addOption(bins, TEXT("Stacker2"), TEXT("stacker"));
    addOption(bins, TEXT("Plain"));
    addOption(bins, TEXT("Mail"), TEXT("mailbox")).printTicketOptionName = TEXT("Mailbox1");
    // "stacker" belongs to two bins and would not tell them apart, so both use their names, as
    // does the bin without a keyword. A print ticket name goes before all of this.
    EXPECT_EQ(each(5, [&](LONG bin) { return utf8(ModelGetOutputBinPtName(model, bin)); }),
              "top Stacker1 Stacker2 Plain Mailbox1");
}

TEST(DuplexQueries, TurnPagesByHandOnlyWithoutADuplexUnit) {
    DescriptionModel model;
    EXPECT_FALSE(ModelHasDuplexFeature(model));
    addOption(addFeature(model, features::manualDuplex), TEXT("Long"), TEXT("TwoSidedLongEdge"));
    FeatureRecord& sides = addFeature(model, features::sides);
    addOption(sides, TEXT("One"), TEXT("OneSided"));
    OptionRecord& twoSided = addOption(sides, TEXT("Short"), TEXT("TwoSidedShortEdge"));
    twoSided.offered = false;
    // The feature has a two-sided option, but one that is not offered does not count as a duplex
    // unit.
    EXPECT_FALSE(ModelHasDeviceDuplex(model));
    EXPECT_TRUE(ModelHasManualDuplex(model));
    twoSided.offered = true;
    EXPECT_TRUE(ModelHasDeviceDuplex(model));
    EXPECT_FALSE(ModelHasManualDuplex(model));
    // Hiding the whole feature has the same effect as withdrawing its two-sided option.
    sides.shown = false;
    EXPECT_TRUE(ModelHasManualDuplex(model));
}

TEST(DuplexQueries, TranslateBetweenOptionsAndDeviceModes) {
    DescriptionModel model;
    // Both features get the same options, so differing answers come from the queries and not from
    // the data.
    for (const WCHAR* name : {features::sides, features::manualDuplex}) {
        FeatureRecord& feature = addFeature(model, name);
        addOption(feature, TEXT("Short"), TEXT("TwoSidedShortEdge"));
        addOption(feature, TEXT("Long"), TEXT("TwoSidedLongEdge"));
        addOption(feature, TEXT("One"), TEXT("OneSided"));
        addOption(feature, TEXT("Fold"), TEXT("oem-fold"));
    }
    // In a DEVMODE 1 is one-sided, 2 turns on the long edge and 3 on the short edge. Whatever is
    // neither edge, or does not exist, counts as one-sided.
    EXPECT_EQ(each(5, [&](LONG option) { return std::to_string(ModelSidesOptionToDmDuplex(model, option)); }),
              "3 2 1 1 1");
    // The way back, for the values 0 to 4. 0 is no DEVMODE value but is taken as one-sided, option
    // 2; 4 finds no option.
    EXPECT_EQ(each(5, [&](LONG value) { return std::to_string(ModelDmDuplexToSidesOption(model, value)); }),
              "2 2 1 0 -1");
    EXPECT_EQ(ModelDmDuplexToManualDuplexOption(model, -32768), -1);
    EXPECT_EQ(each(4,
                   [&](LONG option) {
                       return qualified(ModelGetSidesPtNamespace(model, option), ModelGetSidesPtName(model, option));
                   }),
              "psk:TwoSidedShortEdge psk:TwoSidedLongEdge psk:OneSided oem:Fold");
    // The same keyword that is a schema name for the sides stays in the printer's namespace here.
    EXPECT_EQ(qualified(ModelGetManualDuplexPtNamespace(model, 1), ModelGetManualDuplexPtName(model, 1)),
              "oem:TwoSidedLongEdge");
}

TEST(CollationQueries, FollowTheDeviceMode) {
    DescriptionModel model;
    FeatureRecord& collation = addFeature(model, features::deviceCollation);
    collation.pjlVariable = TEXT("QTY");
    addOption(collation, TEXT("Off"), TEXT("Uncollated"));
    addOption(collation, TEXT("On"), TEXT("Collated"));
    EXPECT_EQ(each(3, [&](LONG value) { return std::to_string(ModelDmCollateToDeviceCollationOption(model, value)); }),
              "0 1 -1");
    // This asks for another feature than deviceCollation, and the model does not have it.
    EXPECT_EQ(ModelDmCollateToCollationOption(model, DMCOLLATE_TRUE), -1);
    EXPECT_EQ(ModelGetCollationPjlVariable(model), "QTY");
}

TEST(ColorQueries, TakeAPressForColourUnlessItSaysMonochrome) {
    DescriptionModel model;
    EXPECT_FALSE(ModelHasColorOption(model));
    // The two queries lean in different directions when nothing is known: no colour option is
    // reported, yet the value for the device mode is colour.
    EXPECT_EQ(ModelGetColorDmValue(model, 0), DMCOLOR_COLOR);
    FeatureRecord& colors = addFeature(model, features::color);
    addOption(colors, TEXT("Black")).rgbColorCount = 1;
    EXPECT_FALSE(ModelHasColorOption(model));
    addOption(colors, TEXT("Full")).rgbColorCount = 3;
    EXPECT_TRUE(ModelHasColorOption(model));
    // One colour gives 1, monochrome. Three colours give 2, and so does the option that does not
    // exist.
    EXPECT_EQ(each(3, [&](LONG option) { return std::to_string(ModelGetColorDmValue(model, option)); }), "1 2 2");
}

TEST(MemoryQueries, FindTheOptionOfASize) {
    DescriptionModel model;
    // Without the feature there is no default to fall back to, so the answer is 0.
    EXPECT_EQ(ModelGetRamAvailableMemoryForSize(model, 512), 0);
    FeatureRecord& ram = addFeature(model, features::ram);
    // The size comes first, then what is available of it.
    addOption(ram, TEXT("Small")).memory = {512, 400};
    addOption(ram, TEXT("Standard")).memory = {1024, 900};
    addOption(ram, TEXT("Large")).memory = {2048, 1900};
    ram.defaultSetting = TEXT("Standard");
    EXPECT_EQ(ModelGetRamAvailableMemoryForSize(model, 2048), 1900);
    // No option has 4096, so the default, Standard, answers with its 900. The same holds for 0.
    EXPECT_EQ(ModelGetRamAvailableMemoryForSize(model, 4096), 900);
    EXPECT_EQ(ModelGetRamAvailableMemoryForSize(model, 0), 900);
    EXPECT_EQ(ModelFindRamByAvailableMemory(model, 400), 0);
    // No option has exactly 401 available; the answer is Standard.
    EXPECT_EQ(ModelFindRamByAvailableMemory(model, 401), 1);
}

TEST(ColorCorrectionQueries, PresetTheObjectsOfAPage) {
    DescriptionModel model;
    FeatureRecord& corrections = addFeature(model, features::colorCorrection);
    // Each preset pairs the name of a feature with that of one of its options.
    addOption(corrections, TEXT("Vivid"), TEXT("auto-select")).presets = {{TEXT("Ink"), TEXT("Rich")},
                                                                          {TEXT("Photo"), TEXT("Gone")}};
    addOption(corrections, TEXT("Own"), TEXT("manual"));
    // Three features from index 1 on: Photo, Toner and Ink, which are added below in this order.
    model.objectColorCorrections = {1, 3};
    for (const auto& [name, object] :
         {std::pair{TEXT("Photo"), TEXT("Image")}, {TEXT("Toner"), TEXT("Text")}, {TEXT("Ink"), TEXT("Text")}}) {
        FeatureRecord& feature = addFeature(model, name);
        feature.object = object;
        addOption(feature, TEXT("Rich")).command = {10, 4};
        // The data carries the feature's name, so an answer shows which feature it came from.
        addOption(feature, TEXT("Normal")).zqmData = {name};
        feature.defaultSetting = TEXT("Normal");
    }

    // The preset speaks of the second text feature; for the photo it names an option that is gone.
    EXPECT_EQ(ModelGetObjectColorCorrectionPresetOption(model, 0, TEXT("Text"), 0), 1);
    // Text feature 1 is Ink, preset to Rich, option 0. Text feature 0 is Toner, which has no
    // preset and keeps its default Normal, option 1.
    EXPECT_EQ(ModelGetObjectColorCorrectionPresetOption(model, 0, TEXT("Text"), 1), 0);
    EXPECT_EQ(ModelGetObjectColorCorrectionPresetOption(model, 0, TEXT("Image"), 0), 1);
    // There is no colour correction 2. The answer is then 0, not the default of the feature.
    EXPECT_EQ(ModelGetObjectColorCorrectionPresetOption(model, 2, TEXT("Image"), 0), 0);

    EXPECT_EQ(ModelGetTextColorCorrectionZqmData(model, 1, 1), "Ink\0"sv);
    EXPECT_EQ(ModelGetObjectColorCorrectionCommandRange(model, TEXT("Text"), 1, 0).offset, 10);
    for (const LONG n : kOutOfRange) {
        // Here the number of the text feature is out of range, in the next line the option.
        EXPECT_EQ(ModelGetObjectColorCorrectionOptionCount(model, TEXT("Text"), n), 0);
        EXPECT_EQ(ModelGetObjectColorCorrectionCommandRange(model, TEXT("Text"), 0, n).length, 0);
    }

    EXPECT_EQ(each(3, [&](LONG option) { return std::to_string(ModelGetColorCorrectionKind(model, option)); }),
              "8 4 0");
    EXPECT_TRUE(ModelHasManualColorCorrection(model));
    EXPECT_TRUE(ModelHasAutoOrManualColorCorrection(model));
    EXPECT_FALSE(ModelHasIccColorCorrection(model));
}

TEST(GenericFeatureQueries, NameThemForPrintTickets) {
    DescriptionModel model;
    // Takes index 0, so that the numbers of generic features differ from those of the features by
    // one.
    addFeature(model, features::color);
    for (const WCHAR* name : {TEXT("PageGloss"), TEXT("Slip"), TEXT("pageSlip")})
        addOption(addFeature(model, name), TEXT("On"));
    addFeature(model, TEXT("Bind")).printTicketFeatureName = TEXT("psk:JobBindAllDocuments");
    addFeature(model, TEXT("Wrap")).printTicketFeatureName = TEXT("Wrapping");
    model.genericFeatures = {1, 5};
    // A name without Page in front gets Document, and the case counts: pageSlip becomes
    // DocumentpageSlip. A print ticket name is used without that addition, and a psk: in front of
    // it selects the schema's namespace.
    EXPECT_EQ(each(6,
                   [&](LONG n) {
                       return qualified(ModelGetGenericFeaturePtNamespace(model, n),
                                        ModelGetGenericFeaturePtName(model, n));
                   }),
              "oem:PageGloss oem:DocumentSlip oem:DocumentpageSlip psk:JobBindAllDocuments oem:Wrapping ");
    // Feature 2 is generic feature 1, Slip. The prefix moves from the name into the namespace.
    model.features[2].options[0].printTicketOptionName = TEXT("psk:On");
    EXPECT_EQ(utf8(ModelGetGenericFeatureOptionPtName(model, 1, 0)), "On");
    EXPECT_EQ(ModelGetGenericFeatureOptionPtNamespace(model, 1, 0), uri::printSchemaKeywords);

    EXPECT_EQ(ModelFindGenericFeature(model, TEXT("Slip")), 1);
    // The feature exists but lies before the generic ones.
    EXPECT_EQ(ModelFindGenericFeature(model, features::color), -1);
    for (const LONG n : kOutOfRange) {
        EXPECT_TRUE(ModelIsGenericFeatureUnavailable(model, n));
        EXPECT_TRUE(ModelIsGenericFeatureOptionUnavailable(model, n, 0));
    }
}
