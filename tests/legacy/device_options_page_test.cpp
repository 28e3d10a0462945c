/*
 * Tests the device options page, which changes two kinds of data. Equipment and memory belong to
 * the printer and are written to its printer data on Apply or OK; feature settings belong to the
 * document and go into the generic feature fields of its devmode. The two are linked, since a unit
 * can bring features or take duplex and collation away, and a dependency in the printer
 * description can change other settings. Most tests edit that description before opening the
 * sheet, act as a user, and compare the whole devmode with an expected copy, so an unintended
 * change shows up as well.
 */
#include "ids/legacy_controls.h"
#include "legacy/older_pages.h"
#include "text/codepage.h"

using namespace platform;

namespace {

// Row numbers in the equipment list. The order is also that of the lines in InstallableOptions, so
// both have to change together.
enum Unit { kDisk, kDuplexUnit, kPaperDeck, kStacker, kFinisher, kPunch, kFolder, kBookletMaker, kInserter };

Printer press() { return samplePrinter("QIR-900"); }
std::string data(const OlderSheet& sheet, const char* name) { return sheet.machine.printerData("QIR-900", name); }
// Clearing accessGranted does not stop the sheet from storing: the equipment test below opens with
// this preparation and its data is written. The flag that blocks changes is accessDenied.
void asDeviceSheet(SheetContext& context) {
    context.isDeviceSheet = true;
    context.accessGranted = false;
}

}  // namespace

TEST(DeviceOptionsPage, StoresEquipmentAndMemoryWhenItIsApplied) {
    // The finisher is taken out at the start because the stacker cannot be installed while it is
    // there. Added after the stacker it is accepted, and both end up as 1.
    OlderSheet sheet(edited(edited(press(), "Finisher=1", "Finisher=0", "QIR-900.INI"), "PunchUnit=1", "PunchUnit=0",
                            "QIR-900.INI"));
    User& user = sheet.open("Device options", asDeviceSheet);
    const std::string former = data(sheet, "InstallableOptions");
    EXPECT_FALSE(user.enabled("Install") || user.enabled("Remove"));
    // Apply depends on the difference from the stored state, not on whether something was touched:
    // going back to 4 GB disables it again.
    EXPECT_TRUE(user.choose("Printer memory", "8 GB").enabled("Apply"));
    EXPECT_FALSE(user.choose("Printer memory", "4 GB").enabled("Apply"));

    EXPECT_TRUE(user.choose("Equipment", kDisk).click("Remove").enabled("Apply"));
    EXPECT_FALSE(user.enabled("Remove"));
    user.choose("Equipment", kStacker).click("Install").choose("Printer memory", "8 GB");
    EXPECT_EQ(user.text("Equipment"), "High-capacity stacker\tInstalled");
    EXPECT_TRUE(user.enabled("Remove") && !user.enabled("Install"));
    user.choose("Equipment", kFinisher).click("Install");
    // Install and Remove change only what the page shows; the printer data stays as it was until
    // OK.
    EXPECT_EQ(data(sheet, "InstallableOptions"), former);
    user.press("OK");

    EXPECT_EQ(user.result(), CPSUI_OK);
    EXPECT_EQ(data(sheet, "InstallableOptions"),
              "HardDisk=0\nDuplexUnit=1\nPaperDeck=1\nStackerUnit=1\nFinisher=1\nPunchUnit=0\nFoldUnit=0\n"
              "BookletMaker=0\nCoverInserter=0\n");
    // The directory value counts kilobytes. The 8 GB entry gives 7680 x 1024 = 7864320, less than
    // the 8388608 of a full 8 GB.
    EXPECT_EQ(data(sheet, "DsDriver\\printMemory"), std::to_string(7680 * 1024));
    EXPECT_EQ(sheet.open("Device options").text("Printer memory"), "8 GB");
}

TEST(DeviceOptionsPage, AUnitThatHasNoPlaceSaysWhy) {
    OlderSheet sheet;
    User& user = sheet.open("Device options").choose("Equipment", kStacker);  // the finisher stands there
    EXPECT_TRUE(user.visible(IDC_DEVICE_CANNOT_INSTALL));
    EXPECT_FALSE(user.enabled("Install") || user.enabled("Remove"));
    EXPECT_FALSE(user.choose("Equipment", kFolder).visible(IDC_DEVICE_CANNOT_INSTALL));
}

TEST(DeviceOptionsPage, AUnitBringsItsFeaturesAndTheListKeepsItsPlace) {
    const std::string stackSize =
        R"(<updf:FeatureReference ID="JobStackSize"><updf:FeatureRecordReference ID="Sheets"/></updf:FeatureReference>)";
    const std::string folder = R"(<updf:InstallableOption ID="FoldUnit" StringID="FOLD_UNIT" ShippingUnit="false">)";
    // The inner edit takes the stack size feature away from its former place and the outer one
    // attaches it to the folding unit, so the feature exists only while that unit is installed.
    OlderSheet sheet(edited(edited(press(), stackSize, ""), folder, folder + stackSize));
    User& user = sheet.open("Device options").choose("Printer features", 0);
    EXPECT_EQ(user.items("Printer features").size(), 4u);
    const Control list = sheet.page()[IDC_DEVICE_OPTIONS];
    // The list is made too short for its nine rows, since a list that shows everything cannot be
    // scrolled and the top row would prove nothing.
    list.setBounds({20, 50, 300, 110});
    user.choose("Equipment", kFolder);
    list.send(LB_SETTOPINDEX, kPunch);
    user.click("Install");
    // Installing changes the text of a row, and the scroll position must survive that. The feature
    // list grows from four to five entries and has no chosen feature afterwards, so Setting is
    // disabled.
    EXPECT_EQ(list.send(LB_GETTOPINDEX), kPunch);
    EXPECT_EQ(user.items("Printer features").size(), 5u);
    EXPECT_FALSE(user.enabled("Setting"));
}

TEST(DeviceOptionsPage, WithoutTheDuplexUnitTheSettingsAreOneSided) {
    // Manual duplex is removed from the description too; otherwise the printer could still print
    // on both sides without the unit.
    OlderSheet sheet(edited(press(), "ID=\"ManualDuplex\">", "ID=\"Nothing\">"));
    User& user = sheet.open("Device options", [](SheetContext& context) {
        asDeviceSheet(context);
        context.devmode->pub.dmDuplex = DMDUP_HORIZONTAL;
        context.devmode->priv.sBookletPrint = 1;
        // Fills the field to its last byte, leaving no terminating null.
        std::ranges::fill(context.devmode->priv.cCollatePJL, 'x');
    });
    user.choose("Equipment", kDuplexUnit).click("Remove").press("Apply");
    DriverDevmode expected = sheet.defaultSettings();
    // Everything the unit made possible returns to the defaults, booklet and collation text
    // included, and the devmode no longer claims the duplex field.
    expected.pub.dmFields &= ~DM_DUPLEX;
    EXPECT_EQ(differences(sheet.after(), expected), "");
    EXPECT_EQ(data(sheet, "DsDriver\\printDuplexSupported"), "00");

    // Zero is no valid duplex value, as DMDUP_SIMPLEX is 1. Installing the unit has to bring back
    // the default along with the DM_DUPLEX flag.
    sheet.settings().pub.dmDuplex = 0;
    user.click("Install").press("OK");
    expected.pub.dmFields |= DM_DUPLEX;
    EXPECT_EQ(differences(sheet.after(), expected), "");
    EXPECT_EQ(data(sheet, "DsDriver\\printDuplexSupported"), "01");
}

TEST(DeviceOptionsPage, FeaturesTakeAnOptionOrAText) {
    OlderSheet sheet;
    User& user = sheet.open("Device options");
    EXPECT_FALSE(user.enabled("Setting"));
    EXPECT_TRUE(user.choose("Printer features", 1).choose("Toner saver", "On").enabled("Apply"));
    EXPECT_FALSE(user.choose("Toner saver", "Off").enabled("Apply"));
    // Eleven characters fit, so the text ends after the n. The list row shows the cut text at
    // once, before anything is saved.
    EXPECT_TRUE(user.choose("Printer features", 3).type("Cost center", "Café-2024-north").enabled("Apply"));
    EXPECT_EQ(user.text("Printer features"), "Cost center\tCafé-2024-n");
    user.choose("Printer features", 4).type("Sheets in a stack", "500");
    user.choose("Printer features", 0).choose("Offset stacking", 2);
    EXPECT_EQ(user.text("Printer features"), "Offset stacking\t" + user.text("Offset stacking"));
    const std::vector<std::string> rows = user.items("Printer features");
    user.press("OK");

    DriverDevmode expected = sheet.before;
    expected.priv.extension.sGenericFeature[0] = 2;
    // Each text takes 12 bytes, 11 characters and a null, so the second starts at byte 12 and 12 +
    // 3 = 15 are copied. The literal is split because \0500 would be read as the octal escape \050
    // followed by a 0. E9 is é in the Western code page.
    std::memcpy(expected.priv.extension.cGenericFeature,
                "Caf\xE9-2024-n\0"
                "500",
                15);
    EXPECT_EQ(differences(sheet.after(), expected), "");
    EXPECT_EQ(sheet.openWith("Device options", expected).items("Printer features"), rows);
    EXPECT_EQ(user.choose("Printer features", 3).text("Cost center"), "Café-2024-n");
    EXPECT_FALSE(user.enabled("Apply"));
}

TEST(DeviceOptionsPage, ATextStaysInItsPlace) {
    OlderSheet sheet;
    // The entry of the second text feature is set to -9, which is no usable place. Text typed for
    // that feature must then leave the devmode untouched.
    sheet.open("Device options",
               [](SheetContext& context) { context.devmode->priv.extension.sGenericFeature[4] = -9; });
    sheet.user.choose("Printer features", 4).type("Sheets in a stack", "12345678901");
    EXPECT_EQ(differences(sheet.after(), sheet.before), "");

    // The text is set by code instead of being typed, so a limit on typing does not apply. Of the
    // 40 characters only 11 may reach the devmode, and the neighbouring text must stay as it is.
    sheet.user.choose("Printer features", 3).run([&] {
        sheet.page()[IDC_DEVICE_FEATURE_TEXT].setText(WideText(40, 'x'));
    });
    DriverDevmode expected = sheet.before;
    std::fill_n(expected.priv.extension.cGenericFeature[0], 11, 'x');
    EXPECT_EQ(differences(sheet.after(), expected), "");
}

TEST(DeviceOptionsPage, ADoubleByteTextIsCutBetweenTwoCharacters) {
    OlderSheet sheet;
    const OtherAnsiPage japanese(932);
    // In code page 932 this character takes two bytes. Five of them fill 10 of the 11 bytes and a
    // sixth would need 12, so it is dropped whole and one byte stays free.
    User& user = sheet.open("Device options").choose("Printer features", 3).type("Cost center", "秘秘秘秘秘秘");
    EXPECT_EQ(user.text("Printer features"), "Cost center\t秘秘秘秘秘");
    // With the single-byte A in front, five characters fill exactly 1 + 10 = 11 bytes, and the B
    // is lost.
    user.choose("Printer features", 4).type("Sheets in a stack", "A秘秘秘秘秘B").press("OK");

    const std::string five = "\x94\xE9\x94\xE9\x94\xE9\x94\xE9\x94\xE9";
    DriverDevmode expected = sheet.before;
    std::ranges::copy(five, expected.priv.extension.cGenericFeature[0]);
    std::ranges::copy("A" + five, expected.priv.extension.cGenericFeature[1]);
    EXPECT_EQ(differences(sheet.after(), expected), "");
    sheet.openWith("Device options", expected).choose("Printer features", 4);
    EXPECT_EQ(user.text("Sheets in a stack"), "A秘秘秘秘秘");
    // Showing the stored text must not count as a change, so Apply stays disabled after reopening.
    EXPECT_FALSE(user.enabled("Apply"));
}

TEST(DeviceOptionsPage, TheCollationVariableComesAndGoesWithTheUnitThatCollates) {
    const std::string unit = R"(<updf:InstallableOption ID="FoldUnit" StringID="FOLD_UNIT" ShippingUnit="false">)";
    const std::string collation =
        R"(<updf:FeatureReference ID="DeviceCollation"><updf:FeatureRecordReference ID="Collated"/></updf:FeatureReference>)";
    // The printer's own collation reference is disabled first, so that the folding unit is the
    // only source of it. The field then holds QTY while the unit is installed and is empty after
    // its removal.
    const Printer without =
        edited(samplePrinter("QIR-900-PCL"), "Reference ID=\"DeviceCollation", "Reference ID=\"None");
    OlderSheet sheet(edited(without, unit, unit + collation));
    User& user = sheet.open("Device options").choose("Equipment", kFolder);
    user.click("Install").press("Apply");
    EXPECT_STREQ(sheet.after().priv.cCollatePJL, "QTY");
    user.click("Remove").press("Apply");
    EXPECT_STREQ(sheet.after().priv.cCollatePJL, "");
}

TEST(DeviceOptionsPage, WhatAFeatureChangesOnTheMediaPageIsAppliedWithIt) {
    // Opens a fresh sheet whose description has one more dependency: turning the toner saver on
    // sets the given feature. The caller then checks a devmode field that belongs to paper or
    // duplex rather than to this page's list.
    const auto appliedWith = [](const std::string& setting) {
        OlderSheet sheet(edited(press(), "</updf:BaseUnit>", R"(<updf:Dependency>
            <updf:FeatureCondition FeatureID="PageTonerSaver" ConditionOperator="Equal" FeatureSetting="On"/>
            <updf:Action><updf:SetFeature )" + setting + "/></updf:Action></updf:Dependency></updf:BaseUnit>"));
        sheet.open("Device options").choose("Printer features", 1).choose("Toner saver", "On").press("OK");
        return sheet.after();
    };
    EXPECT_EQ(appliedWith(R"(FeatureID="Sides" FeatureSetting="LongEdge")").pub.dmDuplex, DMDUP_VERTICAL);
    EXPECT_EQ(appliedWith(R"(FeatureID="MediaType" FeatureSetting="Bond")").priv.sMediaTypeIndex, 3);
}

TEST(DeviceOptionsPage, ShowsTheFeatureThatAConstraintHasChanged) {
    OlderSheet sheet(edited(press(), "</updf:BaseUnit>", R"(<updf:Dependency>
        <updf:FeatureCondition FeatureID="JobOffsetStacking" ConditionOperator="Equal" FeatureSetting="EachJob"/>
        <updf:Action><updf:SetFeature FeatureID="PageTonerSaver" FeatureSetting="On"/></updf:Action>
        </updf:Dependency></updf:BaseUnit>)"));
    // The third option is EachJob, which triggers the dependency. The row of the toner saver has
    // to change although the offset stacking row is the chosen one, and that choice has to stay.
    User& user = sheet.open("Device options").choose("Printer features", 0).choose("Offset stacking", 2);
    EXPECT_EQ(user.items("Printer features")[1], "Toner saver\tOn");
    EXPECT_TRUE(user.text("Printer features").starts_with("Offset stacking"));
    EXPECT_EQ(sheet.after().priv.extension.sGenericFeature[1], 1);
}

TEST(DeviceOptionsPage, OffersMemoryOnlyWhereThereIsAChoice) {
    {
        // Without the 2 GB and 8 GB records only 4 GB remains, and a list with one entry is shown
        // disabled. Without any memory records, as below, neither memory control appears.
        OlderSheet sheet(edited(edited(press(), "<updf:RAMRecord ID=\"Memory2GB\"", "<updf:Unknown"),
                                "<updf:RAMRecord ID=\"Memory8GB\"", "<updf:Unknown"));
        EXPECT_FALSE(sheet.open("Device options").enabled("Printer memory"));
    }
    OlderSheet sheet(edited(press(), "updf:RAM", "updf:Unknown"));
    User& user = sheet.open("Device options").choose("Equipment", kDisk);
    EXPECT_FALSE(user.visible(IDC_DEVICE_MEMORY) || user.visible(IDC_DEVICE_FIXED_MEMORY) || user.enabled("Apply"));
}

TEST(DeviceOptionsPage, ListsNoOptionThatThePrinterDoesNotOffer) {
    OlderSheet sheet(edited(edited(press(), R"(<updf:FeatureRecordReference ID="EachSet"/>)", ""),
                            R"(<updf:FeatureRecordReference ID="Memory2GB"/>)", ""));
    User& user = sheet.open("Device options").choose("Printer features", 0);
    EXPECT_EQ(user.items("Printer memory"), (std::vector<std::string>{"4 GB", "8 GB"}));
    // With EachSet gone, the second row is EachJob, yet 2 is stored. The devmode holds the
    // option's place in the full description, not its row in the list.
    user.choose("Offset stacking", 1).press("OK");
    EXPECT_EQ(sheet.after().priv.extension.sGenericFeature[0], 2);
}

TEST(DeviceOptionsPage, WhoMayNotChangeThePrinterChangesOnlyFeatures) {
    OlderSheet sheet;
    const TestSheet::Preparation reasons[] = {[](SheetContext& context) { context.accessDenied = true; },
                                              [](SheetContext& context) { context.config->unread.equipment = true; }};
    // The value is deleted beforehand so that a write by either of the two sheets would be
    // noticed.
    DeletePrinterDataExW(sheet.printer, TEXT("DsDriver"), TEXT("printMemory"));
    for (const auto& reason : reasons) {
        User& user = sheet.open("Device options", reason);
        // The controls for changing equipment and memory are hidden, but the same facts remain
        // readable in others. The fixed memory text does not keep the focus, which moves on to
        // About.
        EXPECT_FALSE(user.visible(IDC_DEVICE_OPTIONS) || user.visible("Install") || user.visible(IDC_DEVICE_MEMORY));
        EXPECT_EQ(user.items("Equipment")[kDisk], "Hard disk\tInstalled");
        EXPECT_EQ(user.text("Printer memory"), "4 GB");
        EXPECT_TRUE(user.focus(IDC_DEVICE_FIXED_MEMORY).focused("About"));
        user.choose("Printer features", 1).choose("Toner saver", "On").press("OK");
        // Feature settings belong to the document, so they are still saved without the right to
        // change the printer.
        EXPECT_EQ(user.settings<DriverDevmode>().priv.extension.sGenericFeature[1], 1);
        EXPECT_EQ(data(sheet, "DsDriver\\printMemory"), "");
    }
}

TEST(DeviceOptionsPage, ACallThatFailsCostsNoEquipment) {
    OlderSheet sheet;
    User& user = sheet.open("Device options").choose("Equipment", kFolder);
    const std::string former = data(sheet, "InstallableOptions");
    // While this file cannot be opened, Install has no effect: the row stays as it was and there
    // is nothing to apply. After failNothing the same click works.
    sheet.machine.fail("CreateFileW", ERROR_SHARING_VIOLATION, "CFG.XML");
    EXPECT_EQ(user.click("Install").text("Equipment"), "Folding unit\tNot installed");
    EXPECT_FALSE(user.enabled("Apply") || user.enabled("Remove"));

    // The failure now comes while saving. The user is told, and the former equipment stays stored.
    sheet.machine.failNothing().fail("SetPrinterDataW", ERROR_ACCESS_DENIED, "InstallableOptions");
    EXPECT_TRUE(says(user.click("Install").press("OK").dismiss(), "could not be saved"));
    EXPECT_EQ(data(sheet, "InstallableOptions"), former);

    // Memory is stored by a separate call, and its failure alone has to lead to the same message.
    sheet.machine.failNothing().fail("SetPrinterDataW", ERROR_ACCESS_DENIED, "Memory");
    sheet.open("Device options").choose("Printer memory", "8 GB");
    EXPECT_TRUE(says(user.press("OK").dismiss(), "could not be saved"));
}
