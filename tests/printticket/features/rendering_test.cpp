/*
 * Checks how bitmap fonts, borderless margins, mirrored and negative pages, black text and device
 * fonts travel between the driver's settings and a print ticket. A bound provider writes changed
 * settings as a ticket and reads ticket parts back into settings, and what it offers in its
 * capabilities is compared with what it accepts. A row that needs other starting values than the
 * defaults brings them along as a change.
 */
#include "printticket/features/choices.h"

TEST(Rendering, SettingsComeBackFromTheirTicket) {
    BoundProvider press;
    expectBothWays(press,
                   {
                       {SET(s.priv.sBitmapFonts = 32767), "psk:PageTrueTypeFontMode", "psk:DownloadAsRasterFont"},
                       {SET(s.priv.sMargins = 1), "psk:PageBorderless", "psk:Borderless"},
                       {SET(s.priv.ulLanguageFeatures |= 0x8), "psk:PageMirrorImage", "psk:MirrorImageHeight"},
                       {SET(s.priv.ulLanguageFeatures |= 0x8; s.pub.dmOrientation = DMORIENT_LANDSCAPE),
                        "psk:PageMirrorImage", "psk:MirrorImageWidth"},
                       {SET(s.priv.ulLanguageFeatures |= 0x10), "psk:PageNegativeImage", "psk:Negative"},
                       {SET(s.priv.sBlackText = 1), "qim:PageBlackText", "qim:BlackText"},
                   });
    // The lowest bit of sMargins decides: 2 has it clear and is written as None, while 0x101 has
    // it set and is written as Borderless.
    expectWritten(press, {
                             {SET(s.priv.sMargins = 2), "psk:PageBorderless", "psk:None"},
                             {SET(s.priv.sMargins = 0x101), "psk:PageBorderless", "psk:Borderless"},
                         });
    // Turning an option off clears its own bits and keeps the rest. From 0x101 (257) None leaves
    // 256, and from 0x19 (25) removing 0x8 and 0x10 leaves 1. An empty text expects no change, as
    // for the black text, where None comes with the psk prefix instead of qim.
    expectRead(press,
               {
                   {feature("psk:PageTrueTypeFontMode", "psk:Automatic"), "sBitmapFonts: 32767 -> 0",
                    SET(s.priv.sBitmapFonts = 32767)},
                   {feature("psk:PageBorderless", "psk:None"), "sMargins: 257 -> 256", SET(s.priv.sMargins = 0x101)},
                   {feature("psk:PageBorderless", "psk:None"), "", SET(s.priv.sMargins = MarginMode::user)},
                   {feature("psk:PageMirrorImage", "psk:None") + feature("psk:PageNegativeImage", "psk:None"),
                    "ulLanguageFeatures: 25 -> 1", SET(s.priv.ulLanguageFeatures = 0x19)},
                   {feature("qim:PageBlackText", "psk:None"), "", SET(s.priv.sBlackText = 1)},
               });
}

// In PCL the flags for mirror and negative mean something else, so a ticket must not reach them.
TEST(Rendering, APrinterNeitherOffersNorTakesWhatItCannotDo) {
    // The place of a feature in this list is the place of its sign in the expected strings below,
    // so a new feature needs a sign in every row.
    const std::pair<std::string, std::string> features[] = {
        {"psk:PageTrueTypeFontMode", "psk:DownloadAsRasterFont"},
        {"psk:PageBorderless", "psk:Borderless"},
        {"psk:PageMirrorImage", "psk:MirrorImageWidth"},
        {"psk:PageNegativeImage", "psk:Negative"},
        {"qim:PageBlackText", "qim:BlackText"},
    };
    // Signs three and four are mirror and negative, missing for PCL and raster. An unknown
    // EdgeToEdge turns PCL's ++--+ into +---+, so borderless goes and the rest stays.
    const std::pair<platform::Printer, std::string> printers[] = {
        {platform::samplePrinter(kPostScript), "+++++"},
        {platform::samplePrinter(kPcl), "++--+"},
        {platform::samplePrinter(kRaster), "++--+"},
        {platform::samplePrinter(kXps), "-+++-"},
        {speaking(kXps, "image/tiff"), "-++-+"},
        {edited(kPcl, "CFG.XML", {{"EdgeToEdge", "Unknown"}}), "+---+"},
    };
    for (const auto& [printer, expected] : printers) {
        BoundProvider press(printer);
        const Ticket offer = press.capabilities();
        std::string offered, taken;
        for (const auto& [name, option] : features) {
            offered += offer.has(name + "/" + option) ? '+' : '-';
            // Taking is noticed by a change against the defaults, so an option listed above must
            // differ from the default settings.
            taken += press.changesBy(feature(name, option)).empty() ? '-' : '+';
        }
        EXPECT_EQ(offered, expected) << printer.name;
        EXPECT_EQ(taken, expected) << printer.name;
    }
}

TEST(Rendering, DeviceFontsAreSubstitutedWhereThePrinterHasAny) {
    const std::string name = "psk:PageDeviceFontSubstitution";
    {
        BoundProvider press(kRaster);
        EXPECT_FALSE(press.capabilities().has(name));
        expectWritten(press, {{SET(), name, "(absent)"}});
    }
    BoundProvider press;
    ASSERT_TRUE((*press.module->find<decltype(DrvPrinterEvent)>("DrvPrinterEvent"))(press.name(),
                                                                                    PRINTER_EVENT_INITIALIZE, 0, 0));
    press.provider = press.unboundProvider();  // the fonts are in the printer's data now
    // The replacement starts out unbound and has to be bound before it is asked for capabilities.
    ASSERT_EQ(press.bind(*press.provider), S_OK);
    EXPECT_EQ(press.capabilities().outline(name), name + "'Use printer fonts'*(psk:On+'Yes' psk:Off+'No')");
    expectBothWays(press, {{SET(), name, "psk:On"}, {SET(s.priv.ulNumResFonts = 0), name, "psk:Off"}});
    // On brings back the printer's number of fonts, here 4, and not just a flag.
    expectRead(press, {{feature(name, "psk:On"), "ulNumResFonts: 0 -> 4", SET(s.priv.ulNumResFonts = 0)}});
}
