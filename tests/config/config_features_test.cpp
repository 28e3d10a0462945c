/*
 * Asks a configuration for the labels, values and availability of its duplex, color and generic
 * features. The configuration comes from the Press fixture or is built by hand, with addFeature
 * and addOption filling its model. The tests change it in place between questions, so the order of
 * the steps within a test matters.
 */
#include "config/config_features.h"

#include <gtest/gtest.h>

#include "config/config_color.h"
#include "config/config_options.h"
#include "config/config_texts.h"
#include "config/model/model_builder.h"
#include "config/press.h"

using platform::utf8;

TEST(ConfigFeatures, DuplexIsByHandUntilThereIsAUnitForIt) {
    const Press machine;
    const OwnedConfiguration press = machine.configure();
    EXPECT_EQ(utf8(ConfigGetDuplexFeatureLabel(*press)), "Print on both sides by hand");
    EXPECT_TRUE(ConfigIsDuplexOptionUnavailable(*press, 0));
    EXPECT_FALSE(ConfigIsDuplexOptionUnavailable(*press, 1));

    // No new configuration is needed: the installed unit changes the answers of this one, both the
    // label and whether option 0 can be chosen.
    ConfigInstallDuplexUnit(*press);
    EXPECT_EQ(utf8(ConfigGetDuplexFeatureLabel(*press)), "Print on both sides");
    EXPECT_FALSE(ConfigIsDuplexOptionUnavailable(*press, 0));
    EXPECT_EQ(ConfigCountDuplexOptions(*press), 2);
    EXPECT_EQ(ConfigGetDefaultDuplexValue(*press), DMDUP_SIMPLEX);
    // 0 is no DMDUP value but counts as the first option. A real value without an option gives -1
    // instead: the two options here are simplex and vertical, so horizontal has no index.
    EXPECT_EQ(ConfigDuplexValueToIndex(*press, 0), 0);
    EXPECT_EQ(ConfigDuplexValueToIndex(*press, DMDUP_HORIZONTAL), -1);
    EXPECT_EQ(ConfigDuplexIndexToValue(*press, 1), DMDUP_VERTICAL);
}

// A description can choose among the driver's texts, but brings none of its own.
TEST(ConfigFeatures, DuplexAndColorHaveTheSameNamesOnEveryPrinter) {
    const Press machine;
    const OwnedConfiguration press = machine.configure();
    press->model = {};
    // One text is the description's own, the other has a keyword that the driver knows. Just the
    // second kind may replace a duplex or color name, so "Living colors" must not turn up below.
    press->model.strings = {{TEXT("Vivid"), TEXT("Living colors")}, {TEXT("QIR_STR_OFF"), TEXT("QIR_STR_OFF")}};
    FeatureRecord& sides = addFeature(press->model, features::sides);
    for (const WCHAR* keyword : {TEXT("OneSided"), TEXT("TwoSidedLongEdge"), TEXT("TwoSidedShortEdge")})
        addOption(sides, keyword, keyword).stringId = TEXT("Vivid");
    EXPECT_EQ(utf8(ConfigGetDuplexOptionDisplayName(*press, 0)), "One-sided");
    EXPECT_EQ(utf8(ConfigGetDuplexOptionDisplayName(*press, 2)), "Two-sided, flipped on the short edge");
    sides.options[0].stringId = TEXT("QIR_STR_OFF");
    // Compared with the driver's text 4 rather than with a literal, so the wording may change
    // without breaking the test.
    EXPECT_EQ(utf8(ConfigGetDuplexOptionDisplayName(*press, 0)), utf8(ConfigLoadString(*press, 4)));

    FeatureRecord& colors = addFeature(press->model, features::color);
    // The number of colors decides the name, not the keyword: 1 gives "Black and white" and 3
    // gives "Color", whatever "Gray" and "Full" say.
    addOption(colors, TEXT("Gray")).rgbColorCount = 1;
    addOption(colors, TEXT("Full")).rgbColorCount = 3;
    colors.options[1].stringId = TEXT("Vivid");
    EXPECT_EQ(utf8(ConfigGetColorOptionDisplayName(*press, 0)), "Black and white");
    EXPECT_EQ(utf8(ConfigGetColorOptionDisplayName(*press, 1)), "Color");
    colors.options[1].stringId = TEXT("QIR_STR_OFF");
    EXPECT_EQ(utf8(ConfigGetColorOptionDisplayName(*press, 1)), utf8(ConfigLoadString(*press, 4)));
}

TEST(ConfigFeatures, GenericOnesAreKnownByPosition) {
    PrinterConfiguration press;
    addFeature(press.model, features::color);
    FeatureRecord& fold = addFeature(press.model, TEXT("Fold"));
    addOption(fold, TEXT("Off")).zqmData = {TEXT("a"), TEXT("b")};
    addOption(fold, TEXT("Half")).pjlCommands = {TEXT("@PJL SET FOLD=HALF")};
    // Generic features have positions of their own: Fold is second in the model, behind the color
    // feature, but generic feature 0.
    press.model.genericFeatures = {1, 1};
    EXPECT_EQ(ConfigGetGenericFeatureCount(press), 1);
    EXPECT_EQ(ConfigFindGenericFeature(press, TEXT("Fold")), 0);
    EXPECT_EQ(utf8(ConfigGetGenericFeatureId(press, 0)), "Fold");
    EXPECT_EQ(utf8(ConfigGetGenericFeatureOptionDisplayName(press, 0, 1)), "Half");
    // A NUL ends each piece of data, the last one too. The length of 4 has to be given, since the
    // literal alone would stop at its first NUL.
    EXPECT_EQ(ConfigGetGenericFeatureZqmData(press, 0), std::string("a\0b\0", 4));
    EXPECT_EQ(ConfigGetGenericFeatureOptionCommandLines(press, 0, 1), "@PJL SET FOLD=HALF\r\n");

    // With one generic feature, 1 is just past the end and -1 just before the start. Both get
    // neutral answers instead of an access outside the list.
    for (const LONG n : {1, -1}) {
        EXPECT_EQ(ConfigGetGenericFeatureId(press, n), nullptr);
        EXPECT_EQ(ConfigGetGenericFeatureOptionCount(press, n), 0);
        EXPECT_TRUE(ConfigIsGenericFeatureUnavailable(press, n));
        EXPECT_EQ(ConfigGetGenericFeatureZqmData(press, n), "");
    }
}
