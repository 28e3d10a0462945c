/*
 * Checks the font substitution table that is built from the printer's description, the driver INI
 * and the fonts of the display. A table is a row of NUL-terminated names in pairs, system font
 * first, and the tests compare it with its NULs shown as bars. With true as the argument a list in
 * the INI wins over the description.
 */
#include "driver/install/font_substitution.h"

#include <gtest/gtest.h>

#include "driver/settings_printer.h"

using platform::utf8;

namespace {

std::string shown(WideText table) {
    std::ranges::replace(table, u'\0', u'|');
    return utf8(table);
}

constexpr char kSubstitutions[] =
    "<u:VendorExtension><q:FontSubstitution SystemFontName='Arial' DeviceFontName='Helvetica'/>"
    "<q:FontSubstitution SystemFontName='Symbol (Old)' DeviceFontName='Symbol'/>"
    "<q:FontSubstitution SystemFontName='Unknown' DeviceFontName='Courier'/></u:VendorExtension>";

}  // namespace

TEST(FontSubstitution, TakesFontsOfTheDisplay) {
    SettingsPrinter printer({.sections = kSubstitutions}, ConfigModePrinterEvents);
    // With this font on the display its pair counts, and it yields a second pair for the name
    // before the bracket, Symbol. Unknown is not on the display, so its pair drops out.
    printer.machine.addFont("Symbol (Old)", TRUETYPE_FONTTYPE);
    EXPECT_EQ(shown(BuildFontSubstitutionTable(*printer.configuration, true)),
              "Arial|Helvetica|Symbol (Old)|Symbol|Symbol|Symbol||");
    // Without a device context the table has no characters at all, not even the closing NUL that a
    // table without pairs has.
    printer.machine.fail("CreateDCW", ERROR_NOT_ENOUGH_MEMORY);
    EXPECT_TRUE(BuildFontSubstitutionTable(*printer.configuration, true).empty());
}

TEST(FontSubstitution, PrefersTheListOfTheDriverIni) {
    // FontSubSize fits the characters with their NULs: Arial takes 6 and Univers 8, together 14.
    const SettingsPrinter printer(
        {.ini = "[FontSubstitutions]\nFontSubSize=14\nNumFontSubs=1\nFontSubSys0=Arial\nFontSubPrt0=Univers\n",
         .sections = kSubstitutions},
        ConfigModePrinterEvents);
    EXPECT_EQ(shown(BuildFontSubstitutionTable(*printer.configuration, true)), "Arial|Univers|");
    EXPECT_EQ(shown(BuildFontSubstitutionTable(*printer.configuration, false)), "Arial|Helvetica||");
}

TEST(FontSubstitution, OfTheXpsPipelineNamesThePrintersFontsThatTheDisplayHasToo) {
    std::string fonts;
    for (const char* face : {"Arial", "Univers", "Gill (Narrow)", "Hebrew"})
        fonts += std::string("<q:DeviceFont FaceName='") + face +
                 "' OSCharacterSet='windows-1252'/>"
                 "<q:DeviceFontMetrics OperatingSystem='WINDOWS-NT-4'>FgEWAWMBLAIsAnkD</q:DeviceFontMetrics>";
    // Univers is missing from the display, and Hebrew is there in another character set than the
    // description's, so both stay out. Without the XPS pipeline the printer's fonts make no pairs
    // by themselves, which leaves the closing NUL.
    for (const auto& [isXps, table] :
         {std::pair{true, "Arial|Arial|Gill (Narrow)|Gill (Narrow)|Gill|Gill (Narrow)||"}, {false, "|"}}) {
        SettingsPrinter printer(
            {.xpsPipeline = isXps, .sections = "<u:VendorExtension>" + fonts + "</u:VendorExtension>"},
            ConfigModePrinterEvents);
        printer.machine.addFont("Gill (Narrow)", TRUETYPE_FONTTYPE)
            .addFont("Hebrew", TRUETYPE_FONTTYPE, HEBREW_CHARSET);
        EXPECT_EQ(shown(BuildFontSubstitutionTable(*printer.configuration, false)), table);
    }
}
