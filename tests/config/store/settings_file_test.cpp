/*
 * Checks how settings travel between records in memory and the sections of an INI-style file. Most
 * tests write through one function and compare the file's exact bytes, or write a file by hand and
 * see what the reader accepts. The sections for watermarks, sizes and fonts build on the same keys
 * with an index at the end, and the last test goes through a printer whose data names its settings
 * file. Reading is strict about incomplete entries, and a failed read is kept apart from an empty
 * section.
 */
#include "config/store/settings_file.h"

#include <gtest/gtest.h>

#include "config/settings_lists.h"
#include "config/store/printer_access.h"
#include "driver/devmode/devmode.h"
#include "testing/machine.h"

using namespace platform;

namespace {

constexpr char kPath[] = "C:\\Settings.qst";
// Must stay above kSection, which is built from it: globals of one file are initialized in the
// order of their definition.
const WideText kFile = TEXT("C:\\Settings.qst");
const SettingsSection kSection(kFile, TEXT("PrinterSettings"));

// The record and the text kDraftInFile describe the same watermark, so a change to one needs the
// same change in the other.
WatermarkRecord draft() {
    WatermarkRecord record;
    record.WMType = WatermarkText;
    SetFieldText(record.WMString, TEXT("DRAFT"));
    SetFieldText(record.WMFace, TEXT("Arial"));
    record.WMAngle = 450;
    record.WMCharSet = 238;
    record.WMSize = 72;
    // A COLORREF holds red in its lowest byte, so C0, 80, 0 appears in the file as 000080C0.
    record.WMColor = RGB(0xC0, 0x80, 0);
    record.WMTransparency = 50;
    record.WMPositionY = -254;
    return record;
}

constexpr char kDraftInFile[] =
    "WMType0=1\r\nWMString0=DRAFT\r\nWMAngle0=450\r\nWMCharSet0=238\r\nWMFace0=Arial\r\nWMBold0=0\r\nWMItalic0=0\r\n"
    "WMSize0=72\r\nWMColor0=000080C0\r\nWMOutline0=0\r\nWMTransparency0=50\r\nWMPlacement0=0\r\nWMPositionX0=0\r\n"
    "WMPositionY0=-254\r\n";

// A file with watermark 0 as above, its lines changed or added to, and as many watermarks as the number says.
std::string watermarksWith(const std::string& count, const std::string& changes) {
    // The changes are placed before the standard lines, so a changed key overrides the one that
    // follows. With no changes a blank line remains, which the reader has to skip.
    return "[Watermarks]\r\nNumWatermarks=" + count + "\r\n" + changes + "\r\n" +
           kDraftInFile;  // the first line counts
}

}  // namespace

TEST(SettingsSection, KeepsTextsAsTheyAre) {
    Machine machine;
    for (const WCHAR* text :
         {TEXT("DRAFT"), TEXT(""), TEXT(" two  words "), TEXT("\"quoted\""), TEXT("'s"), TEXT("a=b;c")}) {
        // The text makes two trips: written and read singly, then loaded and stored as a whole
        // section. The Windows profile functions strip outer quotes and blanks on reading, so such
        // texts need protection in the file. The lookup by "tEXT" shows that case does not matter
        // in keys.
        kSection.write(TEXT("Text"), text);
        EXPECT_EQ(utf8(kSection.text(TEXT("Text"), TEXT("missing"))), utf8(text));
        EXPECT_EQ(utf8(kSection.load()->text(TEXT("tEXT"), TEXT("missing"))), utf8(text));
        EXPECT_TRUE(kSection.store(*kSection.load()));
        EXPECT_EQ(utf8(kSection.text(TEXT("Text"), TEXT("missing"))), utf8(text));
    }
    // A line break inside a value must not start a new line in the file. Otherwise the text would
    // open a section of its own, and the count below would be 9 and not the default.
    kSection.write(TEXT("Text"), TEXT("x\r\n[Watermarks]\r\nNumWatermarks=9"));
    EXPECT_EQ(SettingsSection(kFile, TEXT("Watermarks")).number(TEXT("NumWatermarks"), -1), -1);
    EXPECT_EQ(machine.read(kPath).substr(0, 24), "[PrinterSettings]\r\nText=");

    // Longer than a small fixed buffer would hold, so the reader has to grow its own.
    const std::u16string longText(3000, u'x');
    kSection.write(TEXT("Long"), longText);
    EXPECT_EQ(kSection.text(TEXT("Long")), longText);
}

TEST(SettingsSection, IsLoadedAndStoredWholeHoweverLong) {
    Machine machine;
    SettingsValues values;
    // A hundred values of 400 characters exceed the 32,767 that GetPrivateProfileSection can
    // return. The last value also has characters outside a Western code page.
    for (LONG index = 0; index < 100; ++index)
        values.write({TEXT("Key"), index}, WideText(400, 'x') + (index == 99 ? TEXT("見本") : TEXT("")));
    EXPECT_TRUE(kSection.store(values));
    const SettingsValues loaded = kSection.load().value();
    for (LONG index = 0; index < 100; ++index)
        EXPECT_EQ(loaded.find({TEXT("Key"), index}), values.find({TEXT("Key"), index})) << index;

    // Both ways to read the file fail here, so load has to report failure. An empty result would
    // look like a section without settings, as the missing file below does.
    machine.fail("CreateFileW", ERROR_SHARING_VIOLATION).fail("GetPrivateProfileSectionW", ERROR_SHARING_VIOLATION);
    EXPECT_FALSE(kSection.load());
    machine.failNothing();
    EXPECT_TRUE(kSection.store({}));
    EXPECT_TRUE(kSection.load().value().empty());
    EXPECT_TRUE(SettingsSection(TEXT("C:\\None\\None.qst"), TEXT("Any")).load().value().empty());
}

TEST(SettingsSection, KeepsTextsThatTheCodePageLacks) {
    Machine machine;
    // The literal is split after \xDF because a hex escape would take the following e as another
    // digit. The file is in the ANSI code page, and the write below must add Japanese text without
    // damaging the name already there.
    machine.write(kPath,
                  "[PrinterSettings]\r\nName=Gr\xF6\xDF"
                  "e\r\n");
    kSection.write(TEXT("Text"), TEXT("見本"));
    EXPECT_EQ(utf8(kSection.text(TEXT("Text"))), "見本");
    EXPECT_EQ(utf8(kSection.text(TEXT("Name"))), "Größe");

    // On a full disk the file keeps what it had.
    machine.write(kPath, "[PrinterSettings]\r\nName=old\r\n").leaveDiskSpace(0);
    // The write reports failure and leaves the old content, so the file must not be emptied before
    // the new content is safely on disk.
    EXPECT_FALSE(kSection.write(TEXT("Text"), TEXT("見本")));
    machine.failNothing();
    EXPECT_EQ(utf8(kSection.text(TEXT("Name"))), "old");
}

TEST(SettingsSection, CarriesTheFieldsOfARecord) {
    Machine machine;
    // Numbers take the width of their field: 70000 becomes 4464, that is 70000 - 65536, in 16
    // bits, while 99999999999 stops at the largest 32-bit value. Hexadecimal -1f is stored as
    // FFFFFFE1. Texts are cut to their field, here to 12 characters or to 11 bytes.
    const struct {
        SettingsField field;
        std::string stored, expected;  // what the file holds, and what it holds after reading and writing
    } rows[] = {
        {SETTINGS_FIELD(DriverDevmode, pub.dmCopies), "70000", "4464"},
        {SETTINGS_FIELD(DriverDevmode, priv.sScaleTarget), "-1", "-1"},
        {SETTINGS_FIELD(DriverDevmode, priv.usCenterMargin), "65535", "65535"},
        {SETTINGS_FIELD(DriverDevmode, priv.sMargins).as(SettingsForm::signedNumber), "-32752", "-32752"},
        {SETTINGS_FIELD(DriverDevmode, priv.lBindLongBack), " 99999999999", "2147483647"},
        {SETTINGS_FIELD(DriverDevmode, priv.ulLanguageFeatures).as(SettingsForm::hexadecimal), "f00000aB", "F00000AB"},
        {SETTINGS_FIELD(DriverDevmode, priv.ulLanguageFeatures).as(SettingsForm::hexadecimal), "-1f", "FFFFFFE1"},
        {SETTINGS_FIELD(DriverDevmode, priv.extension.WMCharSet), "255", "255"},
        {SETTINGS_FIELD(DriverDevmode, priv.wcOverlayFile), "123456789012345", "123456789012"},
        {SETTINGS_FIELD(DriverDevmode, priv.extension.cGenericFeature[7]),
         "Gr\xF6\xDF"
         "e 123456789",
         "Gr\xF6\xDF"
         "e 12345"},
    };
    DriverDevmode settings;
    for (const auto& row : rows) {
        // The pattern makes leftovers visible: a field that is only partly set, or a text without
        // its terminator, would change what is written back.
        std::memset(&settings, 0xAA, sizeof settings);
        machine.write(kPath, "[PrinterSettings]\r\nKey3=" + row.stored + "\r\n");
        SettingsValues values = kSection.load().value();
        // A missing key returns false, so a caller can tell it from a value that was read.
        EXPECT_FALSE(values.read({TEXT("Key"), 4}, row.field, &settings));
        EXPECT_TRUE(values.read({TEXT("Key"), 3}, row.field, &settings));
        values.write({TEXT("Key"), 3}, row.field, &settings);
        EXPECT_TRUE(kSection.store(values));
        EXPECT_EQ(machine.read(kPath), "[PrinterSettings]\r\nKey3=" + row.expected + "\r\n");
    }
}

TEST(SettingsValues, AreReadAndWrittenOneByOne) {
    Machine machine;
    const WCHAR* const section = TEXT("Misc");
    // The file does not exist yet, so each reader returns the default it was given.
    EXPECT_EQ(SettingsReadInt(section, TEXT("Number"), -7, kFile), -7);
    EXPECT_EQ(SettingsReadHex(section, TEXT("Flags"), 0xCACA0001, kFile), 0xCACA0001);
    EXPECT_EQ(SettingsReadAnsiText(section, TEXT("Text"), "\xDF", kFile), "\xDF");

    SettingsWriteLong(section, TEXT("Number"), -1, kFile);
    SettingsWriteHex(section, TEXT("Flags"), 0xF000000B, kFile);
    SettingsWriteAnsiText(section, TEXT("Text"), "Gr\xF6\xDF", kFile);
    EXPECT_EQ(machine.read(kPath), "[Misc]\r\nNumber=-1\r\nFlags=F000000B\r\nText=Gr\xF6\xDF\r\n");
    EXPECT_EQ(SettingsReadInt(section, TEXT("Number"), 0, kFile), -1);
    EXPECT_EQ(SettingsReadHex(section, TEXT("Flags"), 0, kFile), 0xF000000B);
    EXPECT_EQ(SettingsReadAnsiText(section, TEXT("Text"), "", kFile), "Gr\xF6\xDF");
    // The same text is read by another form: -1 as hexadecimal becomes all 32 bits set.
    EXPECT_EQ(SettingsReadHex(section, TEXT("Number"), 0, kFile), 0xFFFFFFFF);
}

TEST(BrandingText, IsABlankWhereTheDriverIniHasNone) {
    Machine machine;
    machine.write(kPath, "[BrandingStrings]\r\nCompanyName=Acme Print\r\nShortName=\r\n");
    EXPECT_EQ(ReadBrandingText(kFile, TEXT("CompanyName")), TEXT("Acme Print"));
    // A key that is present but empty counts as an answer. The blank is returned just for a
    // missing key or when there is no file.
    EXPECT_EQ(ReadBrandingText(kFile, TEXT("ShortName")), TEXT(""));
    EXPECT_EQ(ReadBrandingText(kFile, TEXT("timeout")), TEXT(" "));
    EXPECT_EQ(ReadBrandingText({}, TEXT("timeout")), TEXT(" "));
}

TEST(WatermarkSection, ComesBackAsItWasWritten) {
    Machine machine;
    WatermarkRecord logo;
    logo.WMType = WatermarkImage;
    SetFieldText(logo.WMString, TEXT("Logo"));
    SetFieldText(logo.WMImageName, TEXT("C:\\logo.png"));
    logo.WMScaleX = 150;
    logo.WMScaleY = 80;
    logo.WMResolution = 600;
    logo.WMWidth = 40;
    logo.WMHeight = 30;
    SetFieldText(logo.WMFileName, TEXT("C:\\1.wmb"));
    // The two kinds write different keys: an image has no font, size or colour lines, and a text
    // has no image, scale or file lines. Each line carries the index of its record.
    SettingsWriteWatermarkSection(kFile, {{draft(), logo}});
    EXPECT_EQ(machine.read(kPath),
              std::string("[Watermarks]\r\nNumWatermarks=2\r\n") + kDraftInFile +
                  "WMType1=2\r\nWMString1=Logo\r\nWMAngle1=0\r\nWMImageName1=C:\\logo.png\r\nWMImageBmpName1=\r\n"
                  "WMBmp1=0\r\nWMScaleX1=150\r\nWMScaleY1=80\r\nWMTransparency1=0\r\nWMPlacement1=0\r\n"
                  "WMPositionX1=0\r\nWMPositionY1=0\r\nWMFileName1=C:\\1.wmb\r\nWMResolution1=600\r\nWMWidth1=40\r\n"
                  "WMHeight1=30\r\n");

    const auto records = SettingsReadWatermarkSection(kFile);
    ASSERT_EQ(records.size(), 2u);
    EXPECT_TRUE(records[0] == draft());
    EXPECT_TRUE(records[1] == logo);
}

TEST(WatermarkSection, IsReadUpToItsFirstIncompleteEntry) {
    Machine machine;
    const struct {
        std::string count, changes;
        size_t read;
    } rows[] = {
        {"1", "", 1},
        {"2147483647", "", 1},
        {"-2", "", 0},
        {"1", "WMFace0=", 0},
        {"1", "WMSize0=-1", 0},
        {"1", "WMColor0=FFFFFFFF", 0},
        {"1", "WMType0=2", 0},
        {"1", "WMType0=2\r\nWMImageName0=x", 1},
        {"3", "WMType1=2\r\nWMString1=x\r\nWMType2=2\r\nWMString2=x\r\nWMImageName2=x", 1},
        {"2", "WMType0=0\r\nWMType1=2\r\nWMString1=x\r\nWMImageName1=x", 2},  // an emptied one hides no other
    };
    // The count is an upper limit, so 2147483647 reads the one entry present. Reading stops at an
    // incomplete entry, which is why a complete entry 2 behind a broken entry 1 is lost and one
    // record is returned. An entry of type 0 counts as read and does not stop it.
    for (const auto& row : rows) {
        machine.write(kPath, watermarksWith(row.count, row.changes));
        EXPECT_EQ(SettingsReadWatermarkSection(kFile).size(), row.read) << row.count << ' ' << row.changes;
    }
    // Keys that belong to images are ignored in a text watermark, so these fields keep their empty
    // defaults.
    machine.write(kPath, watermarksWith("1", "WMFileName0=C:\\1.wmb\r\nWMResolution0=600\r\nWMHeight0=5"));
    const auto records = SettingsReadWatermarkSection(kFile);
    EXPECT_TRUE(records.size() == 1 && !*records[0].WMFileName && !records[0].WMResolution && !records[0].WMHeight);
}

TEST(CustomSizeSection, CountsOnlyWhenItIsComplete) {
    Machine machine;
    PrinterConfiguration configuration;
    configuration.userSizes = {{21005, 29705, 1, TEXT("Slip")}, {10160, 15240, 0, TEXT("4 x 6")}};
    SettingsWriteCustomSizeSection(kFile, configuration);
    const std::string text = machine.read(kPath);
    EXPECT_EQ(text,
              "[CustomSizes]\r\nNumCustomSizes=2\r\nCustomName0=Slip\r\nCustomWidth0=21005\r\nCustomLength0=29705\r\n"
              "CustomMetric0=1\r\nCustomName1=4 x 6\r\nCustomWidth1=10160\r\nCustomLength1=15240\r\n"
              "CustomMetric1=0\r\n");
    const auto sizes = SettingsReadCustomSizeSection(kFile);
    ASSERT_EQ(sizes.size(), 2u);
    // Compares raw bytes, so the part of the name after its terminator has to match as well.
    EXPECT_EQ(std::memcmp(sizes.data(), configuration.userSizes.data(), 2 * sizeof sizes[0]), 0);

    // Cuts off the last line, which leaves the second size without its metric. The count still
    // says two, so the complete first size is given up too.
    machine.write(kPath, text.substr(0, text.find("CustomMetric1")));
    EXPECT_TRUE(SettingsReadCustomSizeSection(kFile).empty());
}

TEST(FontSubstitutionSection, KeepsThePairsWithinTheirSize) {
    Machine machine;
    // The 25 units include the empty partner of Symbol, a single NUL as unit 24, and the
    // terminator of the list as unit 25.
    const WideText pairs(TEXT("Arial\0Helvetica\0Symbol\0\0"), 25);
    SettingsWriteFontSubstitutionSection(kFile, pairs);
    const std::string text = machine.read(kPath);
    EXPECT_EQ(text,
              "[FontSubstitutions]\r\nFontSubSize=25\r\nFontSubSys0=Arial\r\nFontSubPrt0=Helvetica\r\n"
              "FontSubSys1=Symbol\r\nFontSubPrt1=\r\nNumFontSubs=2\r\n");
    EXPECT_EQ(SettingsReadFontSubstitutionSection(kFile), pairs);

    // FontSubSize fixes the length of the result: with no pairs it is 25 NULs, and with size 10
    // the second name is cut to Hel so that its NUL still fits. A negative or too large size, or
    // fewer pairs in the file than the count says, gives no result at all.
    const struct {
        std::string changes;
        std::optional<WideText> read;
    } rows[] = {
        {"NumFontSubs=0", WideText(25, 0)},
        {"NumFontSubs=-3", {}},
        {"FontSubSize=-7", {}},
        {"FontSubSize=40000", {}},
        {"FontSubSize=6", {}},  // no room for the second pair
        {"FontSubSize=10\r\nNumFontSubs=1", WideText(TEXT("Arial\0Hel"), 10)},
        {"NumFontSubs=3", {}},
    };
    for (const auto& row : rows) {
        // Keeps the text from the end of its header line onward, so the changes stand first and
        // override the lines below.
        machine.write(kPath, "[FontSubstitutions]\r\n" + row.changes + text.substr(text.find("\r\n")));
        EXPECT_EQ(SettingsReadFontSubstitutionSection(kFile), row.read) << row.changes;
    }
    // Writing no pairs removes the section with its header, which leaves this file empty.
    SettingsWriteFontSubstitutionSection(kFile, {});
    EXPECT_EQ(machine.read(kPath), "");
}

TEST(InstallableOptionsSection, IsReadAsAList) {
    Machine machine;
    machine.write(kPath, "[InstallableOptions]\r\nDisk=1\r\nDuplex = 0\r\n");
    // The blanks around the equals sign are dropped. The entries take 7 and 9 units with their
    // NULs, and one more NUL ends the list.
    EXPECT_EQ(SettingsReadInstallableOptionsSection(kFile), WideText(TEXT("Disk=1\0Duplex=0\0"), 17));
    machine.write(kPath, "[InstallableOptions]\r\n");
    EXPECT_TRUE(SettingsReadInstallableOptionsSection(kFile).empty());
}

TEST(InstallableOptionsSection, IsWrittenWhole) {
    Machine machine;
    machine.write(kPath, "[InstallableOptions]\r\nGone=1\r\n");
    PrinterConfiguration configuration;
    configuration.model.installableOptions.resize(2);
    configuration.model.installableOptions[0].name = TEXT("Disk");
    configuration.model.installableOptions[0].installed = true;
    configuration.model.installableOptions[1].name = TEXT("Duplex");
    SettingsWriteInstallableOptionsSection(kFile, configuration);
    // Gone has vanished because the section is replaced and not merged. Memory is written after
    // the options, although the model has no option of that name.
    EXPECT_EQ(machine.read(kPath), "[InstallableOptions]\r\nDisk=1\r\nDuplex=0\r\nMemory=0\r\n");
}

TEST(PrinterSettingsFile, HoldsWhatBelongsToThePrinter) {
    Machine machine;
    machine.install({.files = {{"PRESS.INI",
                                "[CustomSizes]\r\nNumCustomSizes=1\r\nCustomName0=Slip\r\nCustomWidth0=1\r\n"
                                "CustomLength0=1\r\nCustomMetric0=1\r\n"}},
                     .data = {{"Settings", "press.qst"}}});
    const PrinterHandle printer = OpenPrinterByName(TEXT("Press 7"));
    // The printer's settings file does not exist yet, so the sizes come from the driver's INI
    // file.
    EXPECT_EQ(SettingsReadCustomSizes(printer.get()).size(), 1u);
    EXPECT_TRUE(SettingsReadProfile(printer.get()).empty());

    // These writes create press.qst, the file named by the Settings value. From then on a section
    // missing there means an empty list and no longer leads back to the INI file.
    SettingsWriteProfile(printer.get(), TEXT("press.icc"));
    SettingsWriteScreen(printer.get(), TEXT("fine"));
    EXPECT_TRUE(SettingsWriteWatermarks(printer.get(), {{draft()}}));
    EXPECT_EQ(SettingsReadProfile(printer.get()), TEXT("press.icc"));
    EXPECT_EQ(SettingsReadScreen(printer.get()), TEXT("fine"));
    EXPECT_EQ(SettingsReadWatermarks(printer.get()).size(), 1u);
    EXPECT_TRUE(SettingsReadCustomSizes(printer.get()).empty());  // the printer's own file counts now
}
