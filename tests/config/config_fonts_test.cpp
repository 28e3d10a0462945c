/*
 * Follows the printer's fonts from the description into the printer's data and back, and checks
 * the default fonts and the list of screen fonts. A configuration filled by hand stores its fonts;
 * one that is made afterwards for the same printer reads them from there.
 */
#include "config/config_fonts.h"

#include <gtest/gtest.h>

#include "config/press.h"
#include "drawing/screen_fonts.h"

using platform::utf8;

TEST(ConfigFonts, ComeFromTheDescriptionUntilTheyAreStored) {
    const Press machine;
    // Longer than the 63 characters that are left of a name once it has been stored, so that the
    // cut can be seen.
    const WideText longName(100, 'x');
    PrinterConfiguration setup;
    setup.mode = ConfigModePrinterEvents;
    setup.printer = machine.printer.get();
    setup.model.deviceFonts = {{TEXT("Press Gothic"), 0}, {nullptr, 0}, {longName.c_str(), 128}};
    EXPECT_EQ(ConfigGetDeviceFontCount(setup), 3);
    EXPECT_EQ(utf8(ConfigGetDeviceFont(setup, 1).name), "");
    EXPECT_EQ(ConfigGetDeviceFont(setup, 2).name, longName);
    EXPECT_EQ(utf8(ConfigGetDeviceFont(setup, 3).name), "");
    // Nothing is stored yet, so a configuration made for the same printer has no fonts. This must
    // be asked before the next step.
    EXPECT_EQ(ConfigGetDeviceFontCount(*machine.configure()), 0);

    ConfigStoreDeviceFonts(setup);
    // The font without a name is counted and stored as well, which keeps the last one at index 2.
    EXPECT_EQ(machine.data("NumFonts"), "3");
    const OwnedConfiguration press = machine.configure();
    ASSERT_EQ(ConfigGetDeviceFontCount(*press), 3);
    EXPECT_EQ(utf8(ConfigGetDeviceFont(*press, 0).name), "Press Gothic");
    EXPECT_EQ(ConfigGetDeviceFont(*press, 2).name, longName.substr(0, 63));
    EXPECT_EQ(ConfigGetDeviceFont(*press, 2).characterSet, 128u);
}

TEST(ConfigFonts, HaveDefaultsForTextsOfThePrinter) {
    // Without a description the driver's own defaults apply; a value set in the model replaces
    // just its own default.
    PrinterConfiguration press;
    EXPECT_EQ(ConfigGetDefaultFontSize(press), 12);
    EXPECT_EQ(utf8(ConfigGetDefaultFixedFont(press)), "Courier");
    EXPECT_EQ(utf8(ConfigGetDefaultProportionalFont(press)), "Arial");
    press.model.defaultFontSize = 10;
    press.model.fixedFont = TEXT("Press Mono");
    EXPECT_EQ(ConfigGetDefaultFontSize(press), 10);
    EXPECT_EQ(utf8(ConfigGetDefaultFixedFont(press)), "Press Mono");
}

TEST(ScreenFonts, AreTheScalableFamiliesOfTheDisplay) {
    platform::Machine machine;
    // The second Arial, with character set 2, adds no line to the list: Arial appears once, with
    // character set 0. Press Gothic is a device font and has a different kind from the others.
    machine.addFont("Press Gothic", DEVICE_FONTTYPE, 128).addFont("Arial", TRUETYPE_FONTTYPE, 2);
    const HDC display = CreateDCW(TEXT("DISPLAY"), nullptr, nullptr, nullptr);
    std::string text;
    for (const ScreenFont& font : SheetEnumScreenFonts(display))
        text += utf8(font.name) + ' ' + std::to_string(font.kind) + ' ' + std::to_string(font.characterSet) + '\n';
    DeleteDC(display);
    EXPECT_EQ(text,
              "Arial 64018 0\nCourier New 64018 0\nTimes New Roman 64018 0\nSymbol 64018 2\nPress Gothic 64062 128\n");
}
