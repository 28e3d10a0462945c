/*
 * Checks how trays, paper types and resolutions are numbered, found and named. Most tests build a
 * small model by hand and ask for its options by index, by value or by size; the last one changes
 * the trays of a configuration from the Press fixture. Lookups that find nothing do not all answer
 * alike: some give -1, 0 or an empty text, others fall back to the default option.
 */
#include "config/config_media.h"

#include <gtest/gtest.h>

#include "config/config_texts.h"
#include "config/model/model_builder.h"
#include "config/press.h"

using platform::utf8;

TEST(ConfigMedia, NamesTraysInThePrintersLanguage) {
    // Column n of the rows below belongs to bin n of this list. The options are added in the same
    // order, so n is also the tray's index.
    constexpr WORD kBins[] = {1, 2, 3, 4, 5, 6, 7, 8, 11, 255, 256, 260, 1024, 1025, 1026, 1027};
    PrinterConfiguration press;
    FeatureRecord& trays = addFeature(press.model, features::inputTray);
    for (const WORD bin : kBins)
        addOption(trays, TEXT("Tray")).tray.binId = bin;
    // Bin 11 shows the differences: 7 for PostScript, 8 for PCL and 11 for TIFF, which keeps most
    // numbers as they are. Bins 256 and 260 become 0 and 4 in the languages other than TIFF and
    // XPS, even in an unknown one. Bins 1026 and 1027 have the code of bin 4 in each row. The PCL6
    // row has no -1: bins 6 and 8 give 0 there.
    struct {
        const WCHAR* language;
        std::vector<int> codes;
    } const rows[] = {
        {TEXT("application/postscript"), {3, 1, 0, -1, -1, -1, -1, -1, 7, -1, 0, 4, -1, -1, -1, -1}},
        {TEXT("application/vnd.hp-PCL6"), {3, 5, 4, 2, 6, 0, 1, 0, 7, 0, 0, 4, 0, 1, 2, 2}},
        {TEXT("application/vnd.hp-PCL"), {4, 5, 1, 2, 6, -1, 7, -1, 8, -1, 0, 4, -1, 7, 2, 2}},
        {TEXT("image/tiff"), {1, 2, 3, 4, 5, 6, 7, 8, 11, 255, 256, 260, 1024, 1025, 4, 4}},
        {TEXT("application/vnd.ms-XPS"), std::vector(16, -1)},
        {TEXT("text/plain"), {-1, -1, -1, -1, -1, -1, -1, -1, -1, -1, 0, 4, -1, -1, -1, -1}},
    };
    for (const auto& row : rows) {
        press.model.outputLanguage = row.language;
        std::vector<int> codes;
        for (LONG tray = 0; tray < ConfigGetInputBinOptionCount(press); ++tray)
            codes.push_back(ConfigGetInputBinPdlCode(press, tray));
        EXPECT_EQ(codes, row.codes) << utf8(row.language);
        // The 16 trays have the indexes 0 to 15, so this is the first one past the end.
        EXPECT_EQ(ConfigGetInputBinPdlCode(press, 16), -1);
        EXPECT_EQ(ConfigGetInputBinPdlCode(press, -1), -1);
    }
}

TEST(ConfigMedia, CountsTypesFromOne) {
    PrinterConfiguration press;
    // 0 is no type's value, as they start at 1; it says that there is no such feature.
    EXPECT_EQ(ConfigGetDefaultMediaTypeValue(press), 0);
    FeatureRecord& types = addFeature(press.model, features::mediaType);
    types.defaultSetting = TEXT("Heavy");
    addOption(types, TEXT("Plain")).parameterValue = TEXT("PLAIN PAPER");
    addOption(types, TEXT("Heavy"));
    addOption(types, TEXT("Labels"));

    // Heavy is the default and has index 1, hence the value 2.
    EXPECT_EQ(ConfigGetDefaultMediaTypeValue(press), 2);
    EXPECT_EQ(ConfigMediaTypeValueToIndex(press, 3), 2);
    // 0 and 4 lie just outside the values 1 to 3. An unknown value leads to the default's index
    // and not to -1, so callers cannot tell it from Heavy.
    for (const SHORT unknown : {0, 4, -1, -32768})
        EXPECT_EQ(ConfigMediaTypeValueToIndex(press, unknown), 1) << unknown;
    // The parameter value goes before the keyword, which serves when there is none.
    EXPECT_EQ(ConfigGetMediaTypeNameAnsi(press, 0), "PLAIN PAPER");
    EXPECT_EQ(ConfigGetMediaTypeNameAnsi(press, 1), "Heavy");
    EXPECT_EQ(ConfigGetMediaTypeNameAnsi(press, 3), "");
}

TEST(ConfigMedia, KnowsResolutionsByTheirDots) {
    PrinterConfiguration press;
    FeatureRecord& resolutions = addFeature(press.model, features::resolution);
    resolutions.defaultSetting = TEXT("Draft");
    // Dots across, dots down and the value that Windows is given. The last one tells Fine and Fast
    // apart, which have the same dots.
    addOption(resolutions, TEXT("Fine")).resolution = {600, 600, 601};
    addOption(resolutions, TEXT("Draft")).resolution = {300, 300, 300};
    addOption(resolutions, TEXT("Fast")).resolution = {600, 600, 602};
    addOption(resolutions, TEXT("Tall")).resolution = {600, 1200, 1200};

    // Fast has these dots too, but the first match counts.
    EXPECT_EQ(ConfigFindResolutionByDpi(press, 600, 600), 0);
    EXPECT_EQ(ConfigFindResolutionByDpi(press, 600, 1200), 3);
    // The directions are not interchangeable: there is 600 x 1200 but not 1200 x 600, so the
    // default at index 1 is taken.
    EXPECT_EQ(ConfigFindResolutionByDpi(press, 1200, 600), 1);
    resolutions.options[0].offered = false;  // the one behind it is another print mode, not a substitute
    EXPECT_EQ(ConfigFindResolutionByDpi(press, 600, 600), 1);

    // Equal directions are written as one number.
    EXPECT_EQ(utf8(ConfigGetResolutionOptionDisplayName(press, 1)), "300");
    EXPECT_EQ(utf8(ConfigGetResolutionOptionDisplayName(press, 3)), "600x1200");
    EXPECT_EQ(ConfigGetResolutionY(press, 3), 1200);
    EXPECT_EQ(ConfigLookupResolutionWindowsValue(press, 0), 601);
    EXPECT_EQ(ConfigGetResolutionX(press, 4), 0);
}

TEST(ConfigMedia, IsLabelledByTheDescriptionOrElseTheDriver) {
    const Press machine;
    const OwnedConfiguration press = machine.configure();
    press->model.strings = {{TEXT("Drawers"), TEXT("Drawers")},  // not a keyword of the driver's
                            {TEXT("QIR_STR_TRAY_1"), TEXT("QIR_STR_TRAY_1")},
                            {TEXT("Rear"), TEXT("At the back")}};
    // A reference into the configuration's own model, so each change below shows in the next
    // question.
    FeatureRecord& trays = *ModelFindFeature(press->model, features::inputTray);
    trays.options[0].stringId = TEXT("QIR_STR_TRAY_1");
    trays.options[1].stringId = TEXT("Rear");
    // The keyword is one of the driver's, so its text 3075 is loaded and the description's string,
    // which merely repeats the keyword, is not shown.
    EXPECT_EQ(utf8(ConfigGetInputBinOptionDisplayName(*press, 0)), utf8(ConfigLoadString(*press, 3075)));
    EXPECT_EQ(utf8(ConfigGetInputBinOptionDisplayName(*press, 1)), "At the back");
    EXPECT_EQ(utf8(ConfigGetInputBinOptionDisplayName(*press, 2)), "Feeder");
    EXPECT_EQ(utf8(ConfigGetInputBinOptionDisplayName(*press, 3)), "");

    EXPECT_EQ(utf8(ConfigGetInputBinFeatureLabel(*press)), "Input tray");
    // This string repeats its keyword too, but the driver has no such keyword, so it is shown as
    // it stands.
    trays.stringId = TEXT("Drawers");
    EXPECT_EQ(utf8(ConfigGetInputBinFeatureLabel(*press)), "Drawers");
    EXPECT_EQ(utf8(ConfigGetMediaTypeFeatureLabel(*press)), "Paper type");
    EXPECT_EQ(utf8(ConfigGetMediaColorFeatureLabel(*press)), "Paper color");
    EXPECT_EQ(utf8(ConfigGetOutputBinFeatureLabel(*press)), "Output tray");
    EXPECT_EQ(utf8(ConfigGetResolutionFeatureLabel(*press)), "Resolution");
    EXPECT_EQ(utf8(ConfigGetFeatureLabel(*press, features::mediaSize)), "Paper size");
}
