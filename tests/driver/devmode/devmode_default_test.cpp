/*
 * Builds default settings for sample printers and checks the public and private parts. A
 * SettingsPrinter describes the device through markup, switches, registry data and an ini file,
 * and defaults() turns that into a DriverDevmode. The tests vary one source at a time: output
 * language, missing features, the user's country, and the files of an administrator.
 */
#include "driver/devmode/devmode_default.h"

#include <gtest/gtest.h>

#include "driver/devmode/devmode_validate.h"
#include "driver/settings_printer.h"

using platform::utf8;

namespace {

// The default Hot is the third option, so its feature is expected to hold index 2.
const FeatureMarkup kGlue = {"u:GenericFeature", "ID='Glue' DefaultSetting='Hot'", {{"Off"}, {"Cold"}, {"Hot"}}};
const FeatureMarkup kShelf = {"u:GenericFeature", "ID='Shelf'", {kTextOption}};
const FeatureMarkup kClient = {"u:GenericFeature", "ID='Client'", {kTextOption}};

// Each name becomes one LanguageFeature element, and an empty list gives an empty text, which adds
// nothing to the description.
std::string switches(std::initializer_list<const char*> names) {
    std::string text;
    for (const char* name : names)
        text += "<q:LanguageFeature ClassifyingID='" + std::string(name) + "'/>";
    return text;
}

}  // namespace

// The validators may correct the settings they are given. Working on a copy and comparing it
// bytewise with the original shows that fresh defaults pass without any change, for each language
// and both pipelines.
TEST(DevmodeDefault, NeedsNoRepair) {
    for (const char* language : {"application/postscript", "application/vnd.hp-PCL", "application/vnd.hp-PCL6",
                                 "image/tiff", "image/vnd.hp-PCL5", "application/vnd.ms-XPS"})
        for (const bool xpsPipeline : {false, true}) {
            const SettingsPrinter printer({.language = language, .xpsPipeline = xpsPipeline});
            const DriverDevmode built = printer.defaults();
            DriverDevmode settings = built;
            EXPECT_TRUE(DevmodeValidatePublic(*printer.configuration, settings.pub)) << language;
            EXPECT_TRUE(DevmodeValidatePrivate(*printer.configuration, settings.priv)) << language;
            EXPECT_EQ(std::memcmp(&settings, &built, sizeof settings), 0) << language;
        }
}

TEST(DevmodeDefault, ComesFromWhatThePrinterCanDo) {
    const SettingsPrinter printer({.features = {kGlue, kShelf, kClient}, .data = {{"BasePdfSize", 700}}});
    const DriverDevmode settings = printer.defaults();
    const DEVMODEW& pub = settings.pub;
    EXPECT_EQ(utf8({pub.dmDeviceName, 32}), "Press 7" + std::string(25, '\0'));
    // The sum is grouped: 0x10 is the scale bit, 0x1000 duplex, and 0x3800800 joins color, the two
    // color matching fields and the media type.
    EXPECT_EQ(pub.dmFields, 0xE70Fu | 0x10 | 0x1000 | 0x3800800);
    EXPECT_EQ(pub.dmPaperSize, 1);
    // Lengths are in tenths of a millimetre: 11 inches times 254 is 2794.
    EXPECT_EQ(pub.dmPaperLength, 2794);
    EXPECT_EQ(pub.dmDefaultSource, 1024);
    EXPECT_EQ(pub.dmPrintQuality, 600);
    EXPECT_EQ(pub.dmColor, 2);
    EXPECT_EQ(pub.dmICMMethod, 1u);
    EXPECT_EQ(pub.dmMediaType, 1u);

    const PrivateDevmode& priv = settings.priv;
    EXPECT_EQ(priv.ulResFontOffset, 700u);
    EXPECT_EQ(utf8(priv.wcDefaultFont), "Courier");
    EXPECT_EQ(priv.sMediaTypeIndex, 2);
    EXPECT_EQ(priv.reserved1770, 2);      // the render module wants it
    EXPECT_EQ(priv.sMaxPageFeature, 16);  // "(inserter) tray" and its end
    EXPECT_STREQ(priv.cStartJobPJL, "@PJL JOB DISPLAY=\"!JOBNAME\"\r\n@PJL SET QIRSTARTJOB=1\r\n");
    EXPECT_STREQ(priv.cEndJobPJL, "@PJL SET QIRENDJOB=1\r\n");
    EXPECT_EQ(utf8(FileNameOf(priv.extension.tcCfgFileName)), "CFG.XML");
    EXPECT_EQ(priv.extension.sOutput, 1);
    EXPECT_EQ(priv.extension.sGenericFeature[0], 2);
    EXPECT_EQ(priv.extension.sGenericFeature[1], -1);  // the first text, and the second one
    EXPECT_EQ(priv.extension.sGenericFeature[2], -2);
}

TEST(DevmodeDefault, FollowsTheUsersCountry) {
    SettingsPrinter printer;
    // The value 0 means metric. It must be in the registry before defaults() is called, and then
    // A4, 2100 by 2970 tenths of a millimetre, replaces Letter.
    printer.machine.setRegistry("[HKCU\\Control Panel\\International]\n\"iMeasure\"=\"0\"");
    const DriverDevmode settings = printer.defaults();
    EXPECT_EQ(settings.pub.dmPaperSize, 9);
    EXPECT_EQ(settings.pub.dmPaperWidth, 2100);
    EXPECT_EQ(settings.priv.extension.metric, 1);
}

// Each row gives a language and its switches, then the two words of flags expected for the render
// module. A switch may also take a flag away: plain PCL has 0x80081, and the PCL row with switches
// lacks its lowest bit.
TEST(DevmodeDefault, TellsTheRenderModuleAboutTheOutputLanguage) {
    const struct {
        const char* language;
        std::string switches;
        DWORD features, further;
    } cases[] = {
        {"application/postscript", "", 0x80080000, 0},
        {"application/postscript", switches({"PS-LongEdgeFeed", "PS-Collate1", "NoEuro", "NoCopyCmds"}), 0xC0080400,
         0x8000000},
        {"application/vnd.hp-PCL", "", 0x80081, 0},
        {"application/vnd.hp-PCL",
         switches({"PCL5-NoCustomPaperCmds", "PCL5-AdjustIWTopLeft", "NoCopyCmds", "NoPclOnCollate"}), 0x8084280, 0},
        {"application/vnd.hp-PCL6", switches({"PCL6-Rop10Wm", "PCL6-Jpeg", "PCL6-CollatedPageCopies"}), 0x80105,
         0x4000000},
        {"image/tiff", switches({"IMAGE-GrayConvert", "NoDuplexCmds", "NoCopyCmds"}), 0x180001, 0},
    };
    for (const auto& expected : cases) {
        const SettingsPrinter printer({.language = expected.language, .switches = expected.switches});
        const DriverDevmode settings = printer.defaults();
        EXPECT_EQ(settings.priv.ulLanguageFeatures, expected.features) << expected.language << expected.switches;
        EXPECT_EQ(settings.priv.ulReserved0, expected.further) << expected.language << expected.switches;
    }
}

TEST(DevmodeDefault, KnowsPrintersWithLessOrMore) {
    const SettingsPrinter plain(
        {.switches = switches({"PS-NoPJL"}), .without = {"u:Color", "u:Sides", "u:MediaType", "u:OutputBin"}});
    const DriverDevmode settings = plain.defaults();
    // Without PJL the JOB DISPLAY line is gone, but the QIRSTARTJOB line remains.
    EXPECT_STREQ(settings.priv.cStartJobPJL, "@PJL SET QIRSTARTJOB=1\r\n");
    EXPECT_EQ(settings.priv.sNoPJL, 1);
    EXPECT_EQ(settings.priv.sNumColors, 2);
    EXPECT_EQ(settings.pub.dmColor, 0);
    // Compared with the fully equipped printer, the bits for duplex, color, color matching and
    // media type are missing, while scale stays in.
    EXPECT_EQ(settings.pub.dmFields, 0xE71Fu);

    const SettingsPrinter forced({.switches = switches({"ForceColorOutput"}), .without = {"u:Color"}});
    EXPECT_EQ(forced.defaults().priv.ulColorMode, 42u);

    const SettingsPrinter profiled(
        {.features = {{"q:ColorCorrection", "ID='ColorCorrection'", {{"Icc", "ClassifyingID='icc'"}}},
                      {"q:DeviceCollation", "ID='DeviceCollation' PJLVariable='COLLATIONMODES'", {{"On"}}}}});
    EXPECT_EQ(profiled.defaults().pub.dmICMMethod, 2u);
    // The variable's name has 14 characters, of which 11 are kept.
    EXPECT_STREQ(profiled.defaults().priv.cCollatePJL, "COLLATIONMO");
}

// The printer's own ini sets 3 copies and names a file for each user, whose path depends on the
// user's group. That file wins only when the group is known and the file belongs to this printer's
// configuration.
TEST(DevmodeDefault, TakesTheAdministratorsSettings) {
    SettingsPrinter printer({.ini = "[PrinterDriver]\nExternalSettings=C:\\Shared\\$GROUPNAME$\\$USERNAME$.ini\n"
                                    "Groups=C:\\Shared\\groups.ini\n[PrinterSettings]\nCopies=3\nColor=1\n"});
    printer.machine.setUser("Ada");
    // Builds the settings anew on each call, so it sees the files written in between.
    const auto copies = [&] { return printer.defaults(PresetSettings::administrators).pub.dmCopies; };
    EXPECT_EQ(copies(), 3);
    // Without asking for the administrator's presets the ini has no effect.
    EXPECT_EQ(printer.defaults().pub.dmCopies, 1);
    const DevmodeExtension chosen = printer.defaults(PresetSettings::administrators).priv.extension;
    EXPECT_EQ(chosen.sColorIndex, 0) << "which is black and white";

    printer.machine.write("C:\\Shared\\Proofs\\Ada.ini", "[PrinterSettings]\nCopies=5\n");
    EXPECT_EQ(copies(), 3);  // nobody says which group she is in
    // Now $GROUPNAME$ becomes Proofs and $USERNAME$ becomes Ada, which leads to the file written
    // above.
    printer.machine.write("C:\\Shared\\groups.ini", "[UserGroups]\nAda=Proofs\n");
    EXPECT_EQ(copies(), 5);
    // The file names OTHER.XML while the printer uses CFG.XML, so its 7 copies are ignored and the
    // 3 from the printer's ini return.
    printer.machine.write("C:\\Shared\\Proofs\\Ada.ini",
                          "[SettingsInfo]\ncfgConfig=OTHER.XML\n[PrinterSettings]\nCopies=7\n");
    EXPECT_EQ(copies(), 3);
}

TEST(DevmodeDefault, CleansPrinterNames) {
    // A server prefix goes, and so do the known suffixes after a comma. A comma that belongs to
    // the name, as in ", big", must stay.
    const std::pair<const WCHAR*, const char*> cases[] = {
        {u"Press 7", "Press 7"},
        {u"\\\\SRV1\\Press 7,LocalOnly", "Press 7"},
        {u"Press 7,DrvConvert,DEVMODE", "Press 7"},
        {u"Press 7, big", "Press 7, big"},
    };
    for (const auto& [name, clean] : cases)
        EXPECT_EQ(utf8(CleanPrinterName(name)), clean);
}
