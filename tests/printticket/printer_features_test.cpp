// The features in the printer's own namespace.
#include "printticket/bound_provider.h"

namespace {

struct PrinterFeatures : testing::Test, BoundProvider {
    // The base BoundProvider is complete before the members are made, so defaults() can be called
    // here.
    DriverDevmode settings = defaults();
    // A change through this reference is a change of settings, which is what the tests convert.
    DevmodeExtension& extension = settings.priv.extension;
};

// Four levels, from the preset down to one detail: "Text" and "oem:TextColorCorrectionOption_1"
// put that option into oem:TextColorCorrectionFeature_0, inside oem:TextColorCorrection, inside
// oem:ManualSettings. The two levels between have no option of their own.
std::string manualCorrection(const std::string& kind, const std::string& option) {
    const std::string ofKind =
        feature("oem:" + kind + "ColorCorrection", "", {}, feature("oem:" + kind + "ColorCorrectionFeature_0", option));
    return feature("oem:DocumentColorCorrection", "oem:ColorCorrectionPreset_4", {},
                   feature("oem:ManualSettings", "", {}, ofKind));
}

}  // namespace

TEST(RasterFeatures, GoBothWays) {
    BoundProvider press(kRaster);
    const Ticket all = press.capabilities();
    EXPECT_EQ(all.outline("oem:DocumentScreen"), "oem:DocumentScreen*(oem:Default+ oem:User+)");
    EXPECT_EQ(all.outline("oem:DocumentProfile"), "oem:DocumentProfile*(oem:Default+ oem:None+ oem:User+)");
    EXPECT_EQ(all.options("oem:JobImageType"), "oem:JPEGHigh oem:JPEGMed oem:JPEGLow oem:PNG");
    EXPECT_FALSE(all.has("oem:DocumentHeader"));
    EXPECT_FALSE(all.has("oem:DocumentHeaderFooterFontName"));

    const DriverDevmode chosen =
        press.settingsOf(feature("oem:DocumentScreen", "oem:User") + feature("oem:DocumentProfile", "oem:User") +
                         feature("oem:JobImageType", "oem:JPEGLow"));
    // Screen and profile count from 0 in the order of the outlines above, so oem:User is 1 for the
    // one and 2 for the other. The image type does not count that way: oem:JPEGLow, third in its
    // list, is 3.
    EXPECT_EQ(chosen.priv.extension.sScreen, 1);
    EXPECT_EQ(chosen.priv.extension.sProfile, 2);
    EXPECT_EQ(chosen.priv.extension.sImageType, 3);
    const Ticket ticket = press.ticketOf(chosen);
    EXPECT_EQ(ticket.outline("oem:DocumentScreen"), "oem:DocumentScreen(oem:User)");
    EXPECT_EQ(ticket.options("oem:DocumentProfile"), "oem:User");
    EXPECT_EQ(ticket.options("oem:JobImageType"), "oem:JPEGLow");
    // The first option has the right name in the wrong namespace, the second is unknown; neither
    // changes a setting.
    EXPECT_EQ(press.changesBy(feature("oem:DocumentScreen", "psk:User") + feature("oem:DocumentProfile", "oem:Mine")),
              "");
}

TEST_F(PrinterFeatures, OtherOutputHasAnImageTypeOnly) {
    extension.sImageType = 0;
    const Ticket ticket = ticketOf(settings);
    EXPECT_EQ(ticket.options("oem:JobImageType"), "oem:JPEGMed");
    EXPECT_FALSE(ticket.has("oem:DocumentScreen"));
    EXPECT_FALSE(ticket.has("oem:DocumentProfile"));
}

TEST_F(PrinterFeatures, ColorCorrectionHasItsDetailsWithTheManualPreset) {
    const Ticket all = capabilities();
    EXPECT_EQ(all.value("oem:DocumentColorCorrection/oem:ColorCorrectionPreset_0/psk:DisplayName"), "Automatic");
    EXPECT_EQ(all.outline("oem:DocumentColorCorrection/oem:ManualSettings/oem:ImageColorCorrection"),
              "oem:ImageColorCorrection'Photographs'(oem:ImageColorCorrectionFeature_0'Picture'*("
              "oem:ImageColorCorrectionOption_0+'Perceptual' oem:ImageColorCorrectionOption_1+'Saturation'))");
    // The details are in the capabilities, but not in a ticket with another preset than the manual
    // one.
    EXPECT_EQ(ticketOf(settings).outline("oem:DocumentColorCorrection"),
              "oem:DocumentColorCorrection(oem:ColorCorrectionPreset_0)");

    const std::pair<std::string, SHORT(DevmodeExtension::*)[4]> kKinds[] = {
        {"Text", &DevmodeExtension::sTextFeature},
        {"Image", &DevmodeExtension::sImageFeature},
        {"Graphics", &DevmodeExtension::sGraphicsFeature},
        {"General", &DevmodeExtension::sGeneralFeature},
    };
    for (const auto& [kind, field] : kKinds) {
        const std::string name = "oem:" + kind + "ColorCorrection";
        const DriverDevmode chosen = settingsOf(manualCorrection(kind, name + "Option_1"));
        // The number of the preset is the setting: oem:ColorCorrectionPreset_4 gives 4. The number
        // at the end of the detail's option goes to the first element of the array for its kind.
        EXPECT_EQ(chosen.priv.extension.sColorCorrection, 4);
        EXPECT_EQ((chosen.priv.extension.*field)[0], 1) << kind;
        EXPECT_EQ(ticketOf(chosen).options("oem:DocumentColorCorrection/oem:ManualSettings/" + name + "/" + name +
                                           "Feature_0"),
                  name + "Option_1");
        // A number that is not on offer must not reach the settings: both names leave 0 there.
        for (const char* unknown : {"Option_2", "Option_-1"})
            EXPECT_EQ((settingsOf(manualCorrection(kind, name + unknown)).priv.extension.*field)[0], 0) << unknown;
    }
}

TEST(ColorCorrection, IsNoFeatureOfAPrinterWithoutAChoiceOfPresets) {
    EXPECT_FALSE(BoundProvider(kPcl).capabilities().has("oem:DocumentColorCorrection"));

    // The two replacements comment out the description from the record "Proof" to the end of the
    // list. What is left is too little for a choice, so the feature is gone altogether.
    BoundProvider withOne(edited(kPostScript, "CFG.XML",
                                 {{"<qim:ColorCorrectionRecord ID=\"Proof\"", "<!--"},
                                  {"</qim:ColorCorrection>", "--></qim:ColorCorrection>"}}));
    EXPECT_FALSE(withOne.capabilities().has("oem:DocumentColorCorrection"));
}

TEST_F(PrinterFeatures, HeaderIsOnWhenItHasATextAndItsOverlay) {
    // The text alone leaves the header off; the ticket tells oem:On once the overlay mode and the
    // file are set too.
    SetFieldText(extension.HeaderText, u"Page|&|");
    EXPECT_EQ(ticketOf(settings).options("oem:DocumentHeader"), "oem:Off");

    settings.priv.sOverlay = OverlayMode::over;
    SetFieldText(settings.priv.wcOverlayFile, u"HDRFTR.HFO");
    const Ticket ticket = ticketOf(settings);
    EXPECT_EQ(ticket.outline("oem:DocumentHeader"),
              "oem:DocumentHeader(oem:On(oem:HeaderData->oem:DocumentHeaderData))");
    EXPECT_EQ(ticket.value("oem:DocumentHeaderData"), "Page|&|");
    // The footer has the same overlay but no text, so it stays off and has no parameter.
    EXPECT_EQ(ticket.options("oem:DocumentFooter"), "oem:Off");
    EXPECT_FALSE(ticket.has("oem:DocumentFooterData"));

    // The overlay counts in the second file field as well.
    std::swap(settings.priv.wcOverlayFile, settings.priv.wcOverlayFile2);
    EXPECT_EQ(ticketOf(settings).options("oem:DocumentHeader"), "oem:On");

    const Ticket all = capabilities();
    EXPECT_EQ(all.outline("oem:DocumentFooter"),
              "oem:DocumentFooter*(oem:Off+ oem:On+(oem:FooterData->oem:DocumentFooterData))");
    // The default "||" is as long as the least length, 2: an empty text still has its two bars.
    EXPECT_EQ(all.outline("oem:DocumentFooterData"),
              "oem:DocumentFooterData'Footer'(psf:DataType=xsd:string psf:DefaultValue=|| psf:MinLength=2 "
              "psf:MaxLength=31 psf:UnitType=characters psf:Mandatory=psk:Conditional)");
}

TEST(Header, IsNoFeatureOfTheXpsPipeline) {
    const Ticket all = BoundProvider(kXps).capabilities();
    EXPECT_FALSE(all.has("oem:DocumentHeader"));
    EXPECT_FALSE(all.has("oem:DocumentHeaderFooterFontName"));
}

TEST_F(PrinterFeatures, TicketSetsAndClearsTheFootersText) {
    SetFieldText(extension.FooterText, u"old||");
    const std::string on = feature("oem:DocumentFooter", "oem:On");
    // Turning the footer on without a text keeps the old one. A text of 40 letters is cut to the
    // greatest length, 31, and turning the footer off leaves "||", not an empty field.
    EXPECT_EQ(changesBy(on, settings), "");
    EXPECT_EQ(changesBy(on + parameter("oem:DocumentFooterData", std::string(40, 'x')), settings),
              "FooterText: old|| -> " + std::string(31, 'x'));
    EXPECT_EQ(changesBy(feature("oem:DocumentFooter", "oem:Off"), settings), "FooterText: old|| -> ||");
}

TEST_F(PrinterFeatures, HeadersFontGoesBothWays) {
    const std::string font = "oem:DocumentHeaderFooterFont";
    SetFieldText(extension.hf_lfFaceName, u"Garamond");
    extension.hf_lfHeight = 72;
    extension.hf_lfWeight = 700;
    extension.hf_lfItalic = 255;
    extension.hf_lfUnderline = 1;
    // The setting has blue in the third byte and red in the lowest, so this is red 00, green 80,
    // blue FF. The ticket puts opacity first and red before blue: #FF0080FF.
    extension.hf_rgbColor = 0x00FF8000;
    const Ticket ticket = ticketOf(settings);
    std::string values;
    for (const std::string& name : ticket.names()) {
        if (name.starts_with(font)) values += name.substr(font.size()) + "=" + ticket.value(name) + " ";
    }
    EXPECT_EQ(values, "Name=Garamond Size=72 Weight=700 Italic=1 Strikeout=0 Underline=1 Color=#FF0080FF ");

    // The ticket knows 0 and 1 for italics, so 255 comes back as 1; nothing else is lost.
    EXPECT_EQ(lostOnTheWay(settings), "hf_lfItalic: 255 -> 1");
    // 73 and 3 are ignored, not moved to the nearest size allowed.
    EXPECT_EQ(changesBy(parameter(font + "Size", 73)), "");
    EXPECT_EQ(changesBy(parameter(font + "Size", 3)), "");
    EXPECT_EQ(capabilities().outline(font + "Weight"),
              font +
                  "Weight(psf:DataType=xsd:integer psf:DefaultValue=400 psf:MinValue=100 psf:MaxValue=900 "
                  "psf:Multiple=100 psf:Mandatory=psk:Unconditional)");
}

TEST_F(PrinterFeatures, GenericFeatureOffersItsOptions) {
    EXPECT_EQ(capabilities().outline("oem:JobOffsetStacking"),
              "oem:JobOffsetStacking'Offset stacking'*(oem:Off+'Off' oem:EachSet+'Each set' oem:EachJob+'Each job')");
    const DriverDevmode chosen = settingsOf(feature("oem:JobOffsetStacking", "oem:EachJob"));
    // The options count from 0, so the third one is 2.
    EXPECT_EQ(chosen.priv.extension.sGenericFeature[0], 2);
    EXPECT_EQ(ticketOf(chosen).options("oem:JobOffsetStacking"), "oem:EachJob");
    // An unknown option does not keep the 2 of the settings passed in but goes back to 0.
    EXPECT_EQ(settingsOf(feature("oem:JobOffsetStacking", "oem:Never"), chosen).priv.extension.sGenericFeature[0], 0);
}

TEST(GenericFeatures, AreConstrainedWhereThePrinterLacksThem) {
    // The printer's description loses its references to EachJob and JobAccount, while JobStackSize
    // keeps its own for comparison. The options stay in the capabilities, marked with ! where the
    // others have +.
    BoundProvider press(edited(kPostScript, "CFG.XML",
                               {{"<updf:FeatureRecordReference ID=\"EachJob\"/>", ""},
                                {"FeatureReference ID=\"JobAccount\"", "FeatureReference ID=\"Other\""}}));
    const Ticket all = press.capabilities();
    EXPECT_EQ(all.outline("oem:JobOffsetStacking/oem:EachJob"), "oem:EachJob!'Each job'");
    EXPECT_EQ(all.outline("oem:JobAccount/?"), "?!(oem:UserInput->oem:JobAccountUserInput)");
    EXPECT_EQ(all.outline("oem:JobStackSize/?"), "?+(oem:UserInput->oem:JobStackSizeUserInput)");
}

TEST_F(PrinterFeatures, GenericFeatureWithOneOptionTellsItsText) {
    std::strcpy(extension.cGenericFeature[1], "500");
    const Ticket ticket = ticketOf(settings);
    EXPECT_EQ(ticket.outline("oem:JobStackSize"), "oem:JobStackSize(?(oem:UserInput->oem:JobStackSizeUserInput))");
    EXPECT_EQ(ticket.value("oem:JobStackSizeUserInput"), "500");
    EXPECT_EQ(ticket.value("oem:JobAccountUserInput"), "");
    EXPECT_EQ(capabilities().value("oem:JobAccountUserInput/psf:MaxLength"), "11");
    EXPECT_EQ(lostOnTheWay(settings), "");
    // The text is found through the reference, whatever the parameter is called. It is cut after
    // 11 characters, so "Spring+Sons Ltd" ends with "Sons".
    const std::string typed = feature("oem:JobStackSize", "", reference("oem:UserInput", "oem:Typed"));
    EXPECT_EQ(changesBy(typed + parameter("oem:Typed", "Spring+Sons Ltd"), settings),
              "cGenericFeature[1]: 500 -> Spring+Sons");

    // This option has a name and no reference, so the parameter is ignored even under its usual
    // name.
    const std::string named = feature("oem:JobStackSize", "oem:Sheets");
    EXPECT_EQ(changesBy(named + parameter("oem:JobStackSizeUserInput", "900"), settings), "");
    EXPECT_FALSE(ticketOf(settings, named).has("oem:JobStackSizeUserInput"));
}
