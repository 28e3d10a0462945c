/*
 * Checks how colour mode, rendering intent, colour management, photo intent and digital signatures
 * pass between driver settings and tickets. Tables of rows go to the helpers of choices.h, which
 * start each row from a fresh copy of the defaults, so no row sees the change of another. Settings
 * that survive the round trip stand in expectBothWays, those that are only checked in the written
 * ticket in expectWritten, and foreign tickets in expectRead. The later tests edit CFG.XML of a
 * sample before the press is built, to see what happens when the printer's description lacks an
 * option or forces colour.
 */
#include "printticket/features/choices.h"

namespace {

// Renames the option instead of cutting it out, so the element stays in place but no longer
// answers to the ID "Color".
const std::pair<std::string, std::string> kNoColorOption = {"Color ID=\"Color\"", "Color ID=\"A\""};

}  // namespace

TEST(ColorFeatures, SettingsComeBackFromTheirTicket) {
    BoundProvider press;
    const std::string intent = "psk:PageICMRenderingIntent", management = "psk:PageColorManagement";
    // dmColor and sColorIndex change together because reading a ticket sets both; a row with only
    // one of them would show a difference on the way back.
    expectBothWays(press, {
                              {SET(), "psk:PageOutputColor", "psk:Color"},
                              {SET(s.pub.dmColor = DMCOLOR_MONOCHROME, s.priv.extension.sColorIndex = 0),
                               "psk:PageOutputColor", "psk:Grayscale"},
                              {SET(s.pub.dmICMIntent = 1), intent, "psk:BusinessGraphics"},
                              {SET(s.pub.dmICMIntent = 2), intent, "psk:Photo"},
                              {SET(s.pub.dmICMIntent = 3), intent, "psk:RelativeColorimetric"},
                              {SET(s.pub.dmICMIntent = 4), intent, "psk:AbsoluteColorimetric"},
                              {SET(s.pub.dmICMMethod = 1), management, "psk:None"},
                              {SET(s.pub.dmICMMethod = 2), management, "psk:System"},
                              {SET(s.pub.dmICMMethod = 3), management, "psk:Driver"},
                              {SET(s.pub.dmICMMethod = 4), management, "psk:Device"},
                              {SET(s.priv.extension.sPhotoIntent = 3), "psk:PagePhotoPrintingIntent", "psk:PhotoBest"},
                          });
    // These rows would not come back the same. Methods 0 and 1 are both written as psk:None, for
    // instance, and reading cannot tell which of them it was. The second row shows that a method
    // counts only while its bit in dmFields is set: 3 would otherwise be psk:Driver.
    expectWritten(press, {
                             {SET(s.pub.dmICMMethod = 0), management, "psk:None"},
                             {SET(s.pub.dmICMMethod = 3; s.pub.dmFields &= ~DM_ICMMETHOD), management, "psk:None"},
                             {SET(s.priv.extension.sPhotoIntent = 4), "psk:PagePhotoPrintingIntent", "(absent)"},
                             {SET(s.priv.extension.sDigitalSignature = 2), "psk:JobDigitalSignatureProcessing",
                              "psk:PrintOnlyValidSignatures"},
                         });
}

TEST(ColorFeatures, TicketsOfOtherProgramsAreRead) {
    BoundProvider press;
    // An empty string means that the ticket changes nothing. An option with a known name but the
    // wrong prefix, such as oem:Grayscale or qim:Photo, is passed over, while an unknown photo
    // intent puts 0 in place of the old value.
    expectRead(press, {
                          {feature("psk:PageOutputColor", "psk:Monochrome"), "dmColor: 2 -> 1, sColorIndex: 1 -> 0"},
                          {feature("psk:PageOutputColor", "psk:Color"), "dmColor: 1 -> 2, sColorIndex: 0 -> 1",
                           SET(s.pub.dmColor = 1, s.priv.extension.sColorIndex = 0)},
                          {feature("psk:PageOutputColor", "oem:Grayscale"), ""},
                          {feature("psk:PageICMRenderingIntent", "qim:Photo"), ""},
                          {feature("psk:PageICMRenderingIntent", "psk:Photographs"), "dmICMIntent: 4 -> 2",
                           SET(s.pub.dmICMIntent = DMICM_ABS_COLORIMETRIC)},
                          {feature("psk:PagePhotoPrintingIntent", "oem:Unheard"), "sPhotoIntent: 2 -> 0",
                           SET(s.priv.extension.sPhotoIntent = 2)},
                      });
    // The base has both ICM bits cleared, so if the result has them, they come from reading the
    // intent and the management feature.
    const DriverDevmode read = press.settingsOf(
        feature("psk:PageICMRenderingIntent", "psk:Photo") + feature("psk:PageColorManagement", "psk:None") +
            feature("psk:JobDigitalSignatureProcessing", "psk:PrintOnlyValidSignatures"),
        defaultsWith(press, SET(s.pub.dmFields &= ~(DM_ICMINTENT | DM_ICMMETHOD))));
    EXPECT_EQ(read.pub.dmFields, press.defaults().pub.dmFields);
    EXPECT_EQ(SHORT{read.priv.extension.sDigitalSignature}, 2);
}

TEST(ColorFeatures, CapabilitiesListWhatTheDescriptionHas) {
    const Ticket offer = BoundProvider().capabilities();
    EXPECT_EQ(offer.outline("psk:PageOutputColor"),
              "psk:PageOutputColor'Output color'*(psk:Color+'Color' psk:Grayscale+'Black and white')");
    EXPECT_EQ(offer.outline("psk:PageICMRenderingIntent"),
              "psk:PageICMRenderingIntent'Rendering intent'*(psk:RelativeColorimetric+'Proof' "
              "psk:AbsoluteColorimetric+'Match' psk:BusinessGraphics+'Graphics' psk:Photo+'Picture')");
    EXPECT_EQ(offer.outline("psk:PageColorManagement"),
              "psk:PageColorManagement'Color correction'*(psk:Driver+'Auto' psk:Device+'Use printer settings' "
              "psk:System+'ICC profile' psk:None+'None')");
    EXPECT_EQ(offer.outline("psk:PagePhotoPrintingIntent"),
              "psk:PagePhotoPrintingIntent'Photo printing'*(psk:None+'None' psk:PhotoDraft+'Draft' "
              "psk:PhotoStandard+'Standard' psk:PhotoBest+'Best')");
}

// A missing option and a missing feature differ here. Without its option an intent or method
// leaves the feature out of the ticket, but the photo and signature features are still written,
// with a fixed option, when the description has no such feature.
TEST(ColorFeatures, WhatTheDescriptionLacksIsNotWritten) {
    BoundProvider press(edited(kPostScript, "CFG.XML",
                               {{"ClassifyingID=\"Perceptual\"", ""},
                                {"ClassifyingID=\"icc\"", ""},
                                {"Intent ID=\"PagePhotoPrintingIntent\"", "Intent ID=\"A\""},
                                {"Feature ID=\"JobDigitalSignatureProcessing\"", "Feature ID=\"B\""}}));
    expectWritten(press, {
                             {SET(s.pub.dmICMIntent = DMICM_CONTRAST), "psk:PageICMRenderingIntent", "(absent)"},
                             {SET(s.pub.dmICMMethod = DMICMMETHOD_SYSTEM), "psk:PageColorManagement", "(absent)"},
                             {SET(), "psk:PagePhotoPrintingIntent", "psk:None"},
                             {SET(), "psk:JobDigitalSignatureProcessing", "psk:PrintInvalidSignaturesWithErrorReport"},
                         });
    // Only psk:System goes, as its option was the one marked "icc"; the other three keep their
    // order.
    EXPECT_EQ(press.capabilities().options("psk:PageColorManagement"), "psk:Driver psk:Device psk:None");
}

// Without the colour option even the unchanged defaults are written as psk:Monochrome, and a
// ticket that asks for colour changes nothing.
TEST(ColorFeatures, AMonochromePrinterStaysSo) {
    BoundProvider press(
        edited(kPostScript, "CFG.XML", {kNoColorOption, {"Intent ID=\"RenderingIntent\"", "Intent ID=\"B\""}}));
    expectWritten(
        press, {{SET(), "psk:PageOutputColor", "psk:Monochrome"}, {SET(), "psk:PageICMRenderingIntent", "(absent)"}});
    expectRead(press, {{feature("psk:PageOutputColor", "psk:Color"), ""}});
}

TEST(ColorFeatures, ForcedColorCannotBeSwitchedOff) {
    BoundProvider press(edited(kPostScript, "CFG.XML", {kNoColorOption, {"PS-OrientDuplex", "ForceColorOutput"}}));
    expectWritten(press, {{SET(), "psk:PageOutputColor", "psk:Color"}});
    // The ticket asks for grey, yet dmColor goes to 2, which is DMCOLOR_COLOR. The 0 before it is
    // what the defaults of this edited printer hold.
    expectRead(press, {{feature("psk:PageOutputColor", "psk:Grayscale"), "dmColor: 0 -> 2"}});
}

// Here the colour option keeps its ID, so ForceColorOutput does not override the user's choice and
// monochrome survives both ways.
TEST(ColorFeatures, AChoiceOfColorsCountsOnAPrinterWithForcedColorToo) {
    BoundProvider press(edited(kPostScript, "CFG.XML", {{"PS-OrientDuplex", "ForceColorOutput"}}));
    expectBothWays(press, {{SET(s.pub.dmColor = DMCOLOR_MONOCHROME, s.priv.extension.sColorIndex = 0),
                            "psk:PageOutputColor", "psk:Grayscale"}});
}
