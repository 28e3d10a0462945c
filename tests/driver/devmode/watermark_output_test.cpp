/*
 * Checks how a watermark record is turned into the fields of the driver settings, and how its
 * files are named and removed. The fixture holds one machine, one printer, a record and the
 * settings; written() runs the conversion for a kind of output and sums up the result as a short
 * text. Record and settings persist between calls within a test, so each expectation builds on the
 * changes made before it.
 */
#include "driver/devmode/watermark_output.h"

#include <gtest/gtest.h>

#include "config/store/printer_access.h"
#include "driver/devmode/watermark_list.h"
#include "testing/machine.h"

using namespace platform;

namespace {

enum Output { postScript, plainImages, xpsPipeline };

class WatermarkOutput : public testing::Test {
  public:
    WatermarkOutput() {
        machine.install(samplePrinter("QIR-900"));
        printer = OpenPrinterByName(TEXT("QIR-900"));
        record = DefaultTextWatermark();
        SetFieldText(record.WMString, TEXT("DRAFT"));
        SetFieldText(record.WMFileName, TEXT("C:\\1.wmb"));
        SetFieldText(record.WMColorFile, TEXT("C:\\1.wmc"));
        settings.pub.dmColor = DMCOLOR_COLOR;
    }

    // PostScript needs no change because it is what the sample printer is expected to have. Each
    // call creates a new configuration, so a changed language does not carry over to the next
    // output.
    OwnedConfiguration configurationFor(Output output) {
        OwnedConfiguration configuration(ConfigCreate(printer.get(), ConfigModeSheets));
        configuration->xpsPipeline = output == xpsPipeline;
        if (output == plainImages) configuration->model.outputLanguage = TEXT("image/tiff");
        return configuration;
    }

    void makeImage() {
        // The width follows 14 bytes of file header and 4 bytes of header size, at offset 18, and
        // the height follows at 22. The zeros are added as counted strings because a zero inside a
        // literal would end it.
        std::string bmp = "BM" + std::string(12, '\0') + "\x28" + std::string(3, '\0') + "\x40";  // 64 x 32 pixels
        machine.write("C:\\logo.bmp", bmp + std::string(3, '\0') + "\x20" + std::string(40, '\0'));
        record = {};
        record.WMType = WatermarkImage;
        SetFieldText(record.WMImageName, TEXT("C:\\logo.png"));
        SetFieldText(record.WMImageBmpName, TEXT("C:\\logo.bmp"));
        record.WMScaleX = 150;
        record.WMScaleY = 100;
    }

    // The kind of the watermark, its file and its size, as the settings have them.
    std::string written(Output output, DWORD resolution = 600) {
        WriteWatermark(settings, record, *configurationFor(output), resolution);
        const PrivateDevmode& watermark = settings.priv;
        return std::to_string(watermark.ulWMType) + ' ' + utf8(FieldText(watermark.wcWMFileName)) + ' ' +
               std::to_string(watermark.szlWMSize.cx) + 'x' + std::to_string(watermark.szlWMSize.cy);
    }

    // The machine is declared first so that it exists before the printer is opened and is
    // destroyed after the handle.
    Machine machine;
    PrinterHandle printer;
    WatermarkRecord record;
    DriverDevmode settings = {};
};

}  // namespace

TEST_F(WatermarkOutput, NamesTheOverlayOfAText) {
    record.WMPositionX = -127;
    record.WMPositionY = 254;
    EXPECT_EQ(written(postScript), "36 C:\\1.wmb 0x0");
    // Positions are in hundredths of a millimetre, 2540 to the inch: -127 * 600 / 2540 = -30 dots.
    // The vertical one also changes its sign, so 254 becomes -60.
    EXPECT_EQ(settings.priv.ptlWMPosition.x, -30);
    EXPECT_EQ(settings.priv.ptlWMPosition.y, -60);
    // The colour overlay needs both colour output and a colour mode that asks for it, so
    // monochrome goes back to the .wmb file. Mode 42 selects the .wmc file even then.
    settings.priv.ulColorMode = 1;
    EXPECT_EQ(written(postScript), "36 C:\\1.wmc 0x0");
    settings.pub.dmColor = DMCOLOR_MONOCHROME;
    EXPECT_EQ(written(postScript), "36 C:\\1.wmb 0x0");
    settings.priv.ulColorMode = 42;
    EXPECT_EQ(written(postScript), "36 C:\\1.wmc 0x0");
}

TEST_F(WatermarkOutput, DescribesATextToTheXpsPipeline) {
    record.WMOutline = 1;
    // The two spaces enclose an empty file name: this output gets the text's own properties, and
    // the type alone tells outlined (28) from plain (12).
    EXPECT_EQ(written(xpsPipeline), "28  0x0");
    EXPECT_EQ(WatermarkFindRecord({&record, 1}, settings.priv), 0);
    record.WMOutline = 0;
    EXPECT_EQ(written(xpsPipeline), "12  0x0");
}

TEST_F(WatermarkOutput, NamesAnImageAndItsSize) {
    makeImage();
    // The size is that of the bitmap times the scale: 64 * 150 % = 96 and 32 * 100 % = 32. A
    // record resolution of 300 at an output of 600 then doubles both to 192 x 64.
    EXPECT_EQ(written(postScript), "6 C:\\logo.bmp 96x32");
    EXPECT_EQ(WatermarkFindRecord({&record, 1}, settings.priv), 0);
    record.WMResolution = 300;
    EXPECT_EQ(written(postScript), "6 C:\\logo.bmp 192x64");
    EXPECT_EQ(written(plainImages), "36  192x64");  // its overlay file is still to be made
    // The original image is named here, but the size still comes from the bitmap, as no logo.png
    // exists on this machine.
    EXPECT_EQ(written(xpsPipeline), "6 C:\\logo.png 192x64");
    machine.write("C:\\logo.bmp", "BM, cut short");
    EXPECT_EQ(written(postScript), "6 C:\\logo.bmp 0x0");
}

TEST_F(WatermarkOutput, MakesNamesForOverlayFiles) {
    const OwnedConfiguration configuration = configurationFor(postScript);
    WatermarkNameFiles(record, *configuration, false);
    const WideText folder = configuration->workingFolder, file = record.WMFileName, colorFile = record.WMColorFile;
    EXPECT_TRUE(file.starts_with(folder) && file.ends_with(TEXT(".wmb"))) << utf8(file);
    EXPECT_EQ(colorFile, file.substr(0, file.size() - 1) + TEXT("c"));

    // With true as the last argument PostScript loses its colour file, whereas the other two
    // outputs get the same name in both fields.
    WatermarkNameFiles(record, *configuration, true);
    EXPECT_FALSE(*record.WMColorFile);
    for (Output output : {xpsPipeline, plainImages}) {
        WatermarkNameFiles(record, *configurationFor(output), true);
        EXPECT_EQ(FieldText(record.WMFileName), FieldText(record.WMColorFile));
    }
}

TEST_F(WatermarkOutput, DeletesOnlyWhatTheDriverMade) {
    const OwnedConfiguration configuration = configurationFor(xpsPipeline);
    const std::string folder = utf8(GetUserPrinterFolder(printer.get()));
    machine.write("C:\\1.wmb", "overlay").write("C:\\font.ttf", "the user's").write(folder + "\\font.ttf", "a copy");

    SetFieldText(record.WMFontFile, TEXT("C:\\font.ttf"));
    WatermarkRemoveFiles(record, *configuration);
    // The path begins with the user's folder but climbs out of it, so comparing the start of the
    // text is not enough. The next one does the same with forward slashes, which Windows also
    // accepts as separators.
    SetFieldText(record.WMFontFile, wide(folder + "\\..\\..\\..\\..\\..\\..\\font.ttf"));
    WatermarkRemoveFiles(record, *configuration);
    SetFieldText(record.WMFontFile, wide(folder + "\\../../../../../../font.ttf"));
    WatermarkRemoveFiles(record, *configuration);
    EXPECT_TRUE(machine.has("C:\\font.ttf"));

    // Another folder of the same name is not the user's.
    const size_t last = folder.rfind('\\') + 1;
    const std::string other = folder.substr(0, last) + "../" + folder.substr(last) + "\\font.ttf";
    machine.write(other, "another's");
    SetFieldText(record.WMFontFile, wide(other));
    WatermarkRemoveFiles(record, *configuration);
    EXPECT_TRUE(machine.has(other));

    SetFieldText(record.WMFontFile, wide(folder + "\\font.ttf"));
    WatermarkRemoveFiles(record, *configuration);
    EXPECT_FALSE(machine.has(folder + "\\font.ttf"));
    // The overlay outlived all the calls for the XPS pipeline; the same record removes it once the
    // configuration is for PostScript.
    EXPECT_TRUE(machine.has("C:\\1.wmb"));

    WatermarkRemoveFiles(record, *configurationFor(postScript));
    EXPECT_FALSE(machine.has("C:\\1.wmb"));
}
