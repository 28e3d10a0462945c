/*
 * Checks the PostScript settings, and job interleaving at the end, on their way between settings
 * and tickets. Format, Ctrl+D, error page and image compression share the bits of
 * ulLanguageFeatures, so each feature may change only its own bits. The halftone screen is an
 * option with two parameters that count only together. The tables write tickets from changed
 * settings, read tickets into given ones and look at the capabilities, also for a printer that
 * speaks another language.
 */
#include "printticket/features/choices.h"

namespace {

// The names of the screen's parameters are made from kHalftone by adding Frequency or Angle.
const std::string kFormat = "qim:DocumentPSFormat", kControlD = "qim:DocumentPSControlD",
                  kErrorPage = "qim:DocumentPSErrorPage", kCompression = "qim:DocumentPSImageCompression",
                  kHalftone = "qim:DocumentPSHalftone";

// Adds bits to the ones already set, so flags(0) stands for the unchanged defaults.
SettingsChange flags(DWORD added) { return SET(s.priv.ulLanguageFeatures |= added); }
// Uses the largest frequency and angle that are allowed, so the round trip covers the upper limits
// too.
void ownScreen(DriverDevmode& s) {
    s.priv.extension.bHTUser = 1;
    s.priv.sHalftoneFrequency = 6000;
    s.priv.sHalftoneAngle = 3600;
}

// Frequency and angle stand beside the feature as parameters, not inside its option.
std::string screen(int frequency, int angle) {
    return feature(kHalftone, "qim:User") + parameter(kHalftone + "Frequency", frequency) +
           parameter(kHalftone + "Angle", angle);
}

}  // namespace

TEST(PostScriptFeatures, SettingsComeBackFromTheirTicket) {
    BoundProvider press;
    // A set bit can also switch something off: 0x4 drops the error page and 0x1 the compression.
    // Ctrl+D has one bit for each side of the job, and 0x60 is both.
    expectBothWays(press, {
                              {flags(0), kFormat, "qim:Normal"},
                              {flags(0x80), kFormat, "qim:EncapsulatedPostScript"},
                              {flags(0x100), kFormat, "qim:DocumentStructuringConventions"},
                              {flags(0x200), kFormat, "qim:TaggedBinaryControlProtocol"},
                              {flags(0), kControlD, "qim:None"},
                              {flags(0x20), kControlD, "qim:Before"},
                              {flags(0x40), kControlD, "qim:After"},
                              {flags(0x60), kControlD, "qim:BeforeAndAfter"},
                              {flags(0), kErrorPage, "qim:PrintErrorPage"},
                              {flags(0x4), kErrorPage, "qim:None"},
                              {flags(0), kCompression, "qim:CompressImages"},
                              {flags(0x1), kCompression, "qim:None"},
                              {SET(), kHalftone, "qim:Printer"},
                              {SET(), kHalftone + "Angle", "(absent)"},
                              {ownScreen, kHalftone, "qim:User"},
                          });
    // Two formats at once, 0x80 and 0x100, can't be told in one option, and the first wins. This
    // is only written, since reading it back would give 0x80 alone.
    expectWritten(press, {{flags(0x180), kFormat, "qim:EncapsulatedPostScript"}});
}

TEST(PostScriptFeatures, AnOptionChangesItsOwnFlagsAndNoValueOutOfRangeIsTaken) {
    BoundProvider press;
    // All ten bits are set, so any bit that a feature clears shows up in the difference.
    const SettingsChange all = SET(s.priv.ulLanguageFeatures = 1023);
    // The format owns 0x380: Normal takes 896 from 1023 and leaves 127, while
    // EncapsulatedPostScript keeps its 0x80 and leaves 255. qim:After clears only 0x20, giving
    // 991. A screen is taken whole or not at all: a frequency outside 1 to 6000, an angle outside
    // 0 to 3600 or a missing angle leaves even bHTUser at 0. Contrast and brightness stop at 50
    // either way, and a value beyond is dropped, not cut to the limit.
    expectRead(press, {
                          {feature(kFormat, "qim:EncapsulatedPostScript"), "ulLanguageFeatures: 1023 -> 255", all},
                          {feature(kFormat, "qim:Normal"), "ulLanguageFeatures: 1023 -> 127", all},
                          {feature(kFormat, "psk:Normal"), "", all},
                          {feature(kControlD, "qim:None"), "ulLanguageFeatures: 1023 -> 927", all},
                          {feature(kControlD, "qim:After"), "ulLanguageFeatures: 1023 -> 991", all},
                          {feature(kErrorPage, "qim:PrintErrorPage"), "ulLanguageFeatures: 1023 -> 1019", all},
                          {feature(kCompression, "qim:CompressImages"), "ulLanguageFeatures: 1023 -> 1022", all},
                          {feature(kHalftone, "qim:Printer"),
                           "sHalftoneFrequency: 6000 -> 0, sHalftoneAngle: 3600 -> 0, bHTUser: 1 -> 0", ownScreen},
                          {screen(1, 0), "sHalftoneFrequency: 0 -> 1, bHTUser: 0 -> 1"},
                          {screen(0, 450), ""},
                          {screen(6001, 450), ""},
                          {screen(600, -1), ""},
                          {screen(600, 3601), ""},
                          {feature(kHalftone, "qim:User") + parameter(kHalftone + "Frequency", 600), ""},
                          {parameter("qim:DocumentPSContrast", -50) + parameter("qim:DocumentPSBrightness", 50),
                           "sContrast: 0 -> -50, sBrightness: 0 -> 50"},
                          {parameter("qim:DocumentPSContrast", -51) + parameter("qim:DocumentPSBrightness", 51), ""},
                      });
}

TEST(PostScriptFeatures, OtherLanguagesNeitherOfferNorTakeThem) {
    BoundProvider press(kPcl);
    const Ticket offer = press.capabilities();
    for (const std::string& name : {kFormat, kControlD, kErrorPage, kCompression, kHalftone, kHalftone + "Angle"})
        EXPECT_FALSE(offer.has(name)) << name;
    // The values are valid ones, so it is the printer's language that keeps them from being taken.
    expectRead(press,
               {{feature(kFormat, "qim:Normal") + feature(kErrorPage, "qim:PrintErrorPage") + screen(600, 450), ""}});
}

TEST(PostScriptFeatures, CapabilitiesListEveryOption) {
    const Ticket offer = BoundProvider().capabilities();
    EXPECT_EQ(offer.outline(kControlD), kControlD +
                                            "'Send Ctrl+D'*(qim:None+'None' qim:Before+'Before the job' "
                                            "qim:After+'After the job' qim:BeforeAndAfter+)");
    // The option for a custom screen only points to its two parameters. Their definitions are
    // checked separately below.
    EXPECT_EQ(offer.outline(kHalftone),
              kHalftone +
                  "'Halftone screen'*(qim:Printer+'Printer's screen' qim:User+'Custom screen'("
                  "qim:HalftoneFrequency->qim:DocumentPSHalftoneFrequency "
                  "qim:HalftoneAngle->qim:DocumentPSHalftoneAngle))");
    // The frequency counts tenths of a line per inch, so the default of 600 is 60 lines.
    EXPECT_EQ(offer.outline(kHalftone + "Frequency"),
              "qim:DocumentPSHalftoneFrequency'Screen frequency'(psf:DataType=xsd:integer psf:DefaultValue=600 "
              "psf:MinValue=0 psf:MaxValue=6000 psf:Multiple=1 psf:UnitType=tenths of line per inch "
              "psf:Mandatory=psk:Conditional)");
    EXPECT_EQ(offer.value(kHalftone + "Angle/psf:MaxValue"), "3600");
}

TEST(JobInterleaving, IsWrittenForTheDocumentWriterAndReadForAnyPrinter) {
    const std::string name = "mxdw:JobInterleaving";
    {
        // The plain XPS sample doesn't write the feature but still reads it from a ticket.
        BoundProvider press(kXps);
        expectWritten(press, {{SET(), name, "(absent)"}});
        expectRead(press, {{feature(name, "mxdw:ON"), "sInterleaving: 0 -> 1"}});
    }
    // Puts the entry directly below its section heading by replacing the heading with itself and
    // the new line. This makes the same sample count as the document writer.
    BoundProvider writer(edited(kXps, "QIR-900-XPS.INI", {{"[PrinterDriver]", "[PrinterDriver]\nMXDWConfig=1"}}));
    EXPECT_EQ(writer.capabilities().outline(name), name + "*(mxdw:OFF+ mxdw:ON+)");
    // Both 1 and 2 mean on, but reading mxdw:ON sets 1. The value 2 is therefore only checked in
    // writing.
    expectWritten(writer, {{SET(), name, "mxdw:OFF"}, {SET(s.priv.extension.sInterleaving = 2), name, "mxdw:ON"}});
}
