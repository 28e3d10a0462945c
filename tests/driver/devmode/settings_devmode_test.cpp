/*
 * Checks that driver settings survive being written to a text file and read back, and which keys
 * are written, accepted or ignored. Each test gets its machine and configuration from a
 * SettingsPrinter, and the single path in kPath and kFile names the settings file on that machine.
 * Text goes in through loaded(), which reads a file over the printer's defaults, and comes out
 * through saved(), which returns the text just written. Both use the same path, so a later call
 * replaces the file of an earlier one.
 */
#include "driver/devmode/settings_devmode.h"

#include <gtest/gtest.h>

#include "driver/devmode/exception_info.h"
#include "driver/settings_printer.h"

using platform::utf8;

namespace {

constexpr char kPath[] = "C:\\Saved.qst";
const WideText kFile = u"C:\\Saved.qst";

std::string saved(const SettingsPrinter& printer, const DriverDevmode& settings) {
    EXPECT_TRUE(SettingsWritePrinterSettings(kFile, *printer.configuration, settings));
    return printer.machine.read(kPath);
}

// The printer's default settings with those of a file.
DriverDevmode loaded(SettingsPrinter& printer, const std::string& lines, bool accepted = true) {
    // Only the first section header is supplied, so the lines passed in need their own line ends
    // and may open a further section. Reading over the defaults makes a refused file visible, as
    // its values do not arrive.
    printer.machine.write(kPath, "[PrinterSettings]\r\n" + lines);
    DriverDevmode settings = printer.defaults();
    EXPECT_EQ(SettingsReadPrinterSettings(kFile, *printer.configuration, settings), accepted);
    return settings;
}

std::string keysOf(const std::string& file) {
    std::string keys;
    // The search starts behind the first line end, which skips the section header. A space follows
    // each key, so a search for several keys in one text also proves that they are direct
    // neighbours.
    for (size_t start = file.find("\r\n") + 2, end; (end = file.find("\r\n", start)) != file.npos; start = end + 2)
        keys += file.substr(start, file.find('=', start) - start) + " ";
    return keys;
}

}  // namespace

TEST(SettingsDevmode, BringsBackEverySettingOfAFile) {
    for (const char* language : {"application/postscript", "image/tiff"})
        for (const DWORD watermark : {0u, 12u, 36u}) {
            SettingsPrinter printer({.language = language});
            // Any bytes will do, as long as every text ends in its field.
            DriverDevmode settings;
            BYTE* const bytes = reinterpret_cast<BYTE*>(&settings);
            // Odd bytes are zero, so a 16-bit unit holds one character from 65 to 117, and every
            // 22nd byte is zero as well. Bytes 2 and 3 give the letter C, while bytes 22 and 23
            // end a text, so at most ten characters stand in a row.
            for (size_t i = 0; i < sizeof settings; ++i)
                bytes[i] = static_cast<BYTE>(i % 2 || i % 22 == 0 ? 0 : 'A' + i % 53);
            // These fields must be set after the fill, which would overwrite them. The empty
            // exceptionInfo keeps the pattern from being taken for counts of styles and blocks.
            settings.priv.ulWMType = watermark;
            settings.priv.sExceptionInfoOffset = -656;
            settings.priv.extension.tcUvmPrinterAddress.set(u"10.0.0.7");
            settings.priv.extension.exceptionInfo = {};
            const std::string file = saved(printer, settings);

            DriverDevmode other = printer.defaults();
            EXPECT_TRUE(SettingsReadPrinterSettings(kFile, *printer.configuration, other));
            // The second file comes from settings that started as defaults, so equal text means
            // that no written value was lost or changed by reading. A field that the file does not
            // carry cannot show up in this comparison, hence the separate checks of single fields
            // below.
            EXPECT_TRUE(saved(printer, other) == file) << language << watermark << file << saved(printer, other);
            EXPECT_EQ(other.pub.dmCopies, settings.pub.dmCopies);
            EXPECT_EQ(other.priv.extension.sColorIndex, settings.priv.extension.sColorIndex);
            EXPECT_EQ(other.priv.extension.sColorCorrection, settings.priv.extension.sColorCorrection);
            EXPECT_EQ(other.priv.ulResFontOffset, printer.defaults().priv.ulResFontOffset);
        }
}

TEST(SettingsDevmode, WritesWhatBelongsToTheOutput) {
    const auto keysFor = [](const char* language) {
        const SettingsPrinter printer({.language = language});
        return keysOf(saved(printer, printer.defaults()));
    };
    const std::string printed = keysFor("application/postscript"), images = keysFor("image/tiff");
    // Position 0 makes these the first keys of the file, in exactly this order. The searches below
    // begin with a space so that a longer key with the same ending does not match.
    EXPECT_EQ(printed.find("Orientation PaperSize Copies DefaultSource PrintQuality Color Duplex YResolution Collate "),
              0u);
    EXPECT_NE(printed.find(" Screen ColorCommandOffset0 ColorCommandLength0 ColorCommandOffset1 "), printed.npos);
    EXPECT_NE(printed.find(" GeneralFeature3 InsertPages0 "), printed.npos);
    EXPECT_NE(images.find(" GeneralFeature3 StyleCount BlockCount WMTransparency "), images.npos);
    EXPECT_NE(images.find(" WMPages WMPlacement "), images.npos);
    EXPECT_EQ(images.find("InsertPage"), images.npos);
}

TEST(SettingsDevmode, ReadsOnlyFilesForTheSamePrinter) {
    SettingsPrinter printer;
    EXPECT_EQ(loaded(printer, "Copies=3\r\n").pub.dmCopies, 3);
    EXPECT_EQ(loaded(printer, "Copies=3\r\n[SettingsInfo]\r\ncfgConfig=CFG.XML\r\n").pub.dmCopies, 3);
    // The name differs from the accepted one only in its case, and that is enough to refuse the
    // file. Copies then stays at the default of 1, although its line comes before the section that
    // causes the refusal.
    EXPECT_EQ(loaded(printer, "Copies=3\r\n[SettingsInfo]\r\ncfgConfig=cfg.xml\r\n", false).pub.dmCopies, 1);
}

TEST(SettingsDevmode, TakesValuesAsTheFieldsHoldThem) {
    SettingsPrinter printer;
    const DriverDevmode settings = loaded(printer,
                                          "Copies=70000\r\nCollate=1\r\nInsertPageOffset=-1\r\nScaleTarget=-1\r\n"
                                          "VariableGenericFeature2=Tender documents\r\nWMFileName=C:\\logo.bmp\r\n"
                                          "LanguageFeatures=80000400\r\nHeaderText=" +
                                              std::string(40, 'x') + "\r\n");
    // The field has 16 bits, so 70000 wraps to 70000 - 65536 = 4464 instead of being limited or
    // refused.
    EXPECT_EQ(settings.pub.dmCopies, 4464);
    EXPECT_EQ(settings.priv.sCollate, 1);
    // The -1 given for InsertPageOffset must not arrive here, since the offset keeps its fixed
    // value.
    EXPECT_EQ(settings.priv.sExceptionInfoOffset, -656);
    EXPECT_EQ(settings.priv.sScaleTarget, -1);
    // Texts are cut to fit their field with its end mark: 11 of 16 characters remain here, and 31
    // of 40 in HeaderText.
    EXPECT_STREQ(settings.priv.extension.cGenericFeature[2], "Tender docu");
    EXPECT_EQ(utf8(settings.priv.wcWMFileName), "C:\\logo.bmp");
    // The digits in the file are read as hexadecimal although they have no prefix.
    EXPECT_EQ(settings.priv.ulLanguageFeatures, 0x80000400);
    EXPECT_EQ(WideView(settings.priv.extension.HeaderText).size(), 31u);
}

TEST(SettingsDevmode, ForgetsAWatermarkThatTheFileLacks) {
    SettingsPrinter printer;
    DriverDevmode settings = printer.defaults();
    settings.priv.ulWMType = 12;
    settings.priv.extension.tcUvmPrinterAddress.set(u"10.0.0.7");
    settings.priv.extension.WMPtSize = 72;
    printer.machine.write(kPath, "[PrinterSettings]\r\nWMPtSize=9\r\n");
    EXPECT_TRUE(SettingsReadPrinterSettings(kFile, *printer.configuration, settings));
    // Without a type in the file the old watermark is switched off, and the 9 points that the file
    // does name are not taken over. The printer address is emptied as well, though the file says
    // nothing about it.
    EXPECT_EQ(settings.priv.ulWMType, 0u);
    EXPECT_EQ(settings.priv.extension.WMPtSize, 72);
    EXPECT_TRUE(settings.priv.extension.tcUvmPrinterAddress.text().empty());
}

TEST(SettingsDevmode, KeepsPageExceptions) {
    // The order of these lines matters, because the last check looks for the whole text as one
    // piece in the saved file. A new key has to go where the writer puts it.
    const std::string lines =
        "StyleCount=3\r\nBlockCount=2\r\n"
        "StyleType0=6\r\nStyleUsage0=1\r\nStyleWMOver0=1\r\nStyleWMPlacement0=3\r\nStyleWMPositionX0=-100\r\n"
        "StyleWMPositionY0=200\r\nStyleWMWidth0=300\r\nStyleWMLength0=400\r\nStyleWMResolution0=600\r\n"
        "StyleWMAlpha0=128\r\nStyleWMFileName0=C:\\marks\\draft01.wmk\r\n"
        "StyleType1=5\r\nStyleUsage1=0\r\nStyleOverlayUnder1=128\r\nStyleOverlayFile1=FORM.OVL\r\n"
        "StyleType2=2\r\nStyleUsage2=2\r\nStyleBin2=257\r\nStyleMediaIndex2=3\r\nStylePaperSize2=-1\r\n"
        "StylePaperLength2=2970\r\nStylePaperWidth2=2100\r\n"
        "BlockStyleIndex0=2\r\nBlockPageCount0=0\r\nBlockStyleIndex1=0\r\nBlockPageCount1=3\r\nBlockPage1-0=1\r\n"
        "BlockPage1-1=5\r\nBlockPage1-2=60000\r\n";
    SettingsPrinter printer({.language = "image/tiff", .xpsPipeline = true});
    const DriverDevmode settings = loaded(printer, lines);
    const PageExceptions exceptions = DevmodeUnpackExceptionInfo(settings.priv, {}, true);
    // The record's length depends on its text: 27 bytes plus two for each of the 20 characters of
    // C:\marks\draft01.wmk, which makes 67.
    EXPECT_EQ(exceptions.styles[0].length, 27 + 2 * 20);
    EXPECT_EQ(exceptions.styles[1].overlay.StyleOverlayFile.text(), u"FORM.OVL");
    EXPECT_EQ(exceptions.styles[2].sheet.StylePaperWidth, 2100);
    // A page number above 32767 must not turn negative on its way through the packed form.
    EXPECT_EQ(exceptions.blocks[0].BlockPage[2], 60000);
    EXPECT_NE(saved(printer, settings).find(lines), std::string::npos);
}

TEST(SettingsDevmode, DropsPageExceptionsThatDoNotFit) {
    SettingsPrinter printer({.language = "image/tiff"});
    // Each text asks for more than the packed exceptions can hold: by a long file name, by sheer
    // counts, or by two blocks of 255 pages. The file as a whole is still accepted, as loaded()
    // expects by default, but both counts end at 0 and no part of the exceptions is kept.
    for (const std::string& lines :
         {std::string("StyleCount=255\r\nStyleType0=6\r\nStyleWMFileName0=" + std::string(500, 'x')),
          std::string("StyleCount=255\r\nBlockCount=255\r\nBlockPageCount1=255"),
          std::string("BlockCount=3\r\nBlockPageCount0=255\r\nBlockPageCount1=255")}) {
        const DriverDevmode settings = loaded(printer, lines + "\r\n");
        EXPECT_EQ(settings.priv.extension.exceptionInfo.bStyleCount, 0);
        EXPECT_EQ(settings.priv.extension.exceptionInfo.bBlockCount, 0);
        EXPECT_EQ(settings.priv.extension.sWMTransparency, 50);
    }
}
