/*
 * Packs style and page records into the exception area of private settings and checks what
 * unpacking makes of them. Styles are built by filling a structure with one repeated byte and
 * packing it, so a field's value shows whether it was part of the record. The remaining tests
 * cover overlays of raster output and records whose lengths or counts do not fit.
 */
#include "driver/devmode/exception_info.h"

#include <gtest/gtest.h>

namespace {

WatermarkRecord watermark(const char16_t* text, const char16_t* file) {
    WatermarkRecord record;
    record.WMType = WatermarkText;
    SetFieldText(record.WMString, text);
    SetFieldText(record.WMFileName, file);
    return record;
}

// Settings with these records in their exception area.
PrivateDevmode settingsWith(BYTE styles, BYTE blocks, const std::vector<std::vector<BYTE>>& records) {
    // Starts from zeros, so whatever the records do not cover reads as empty. The counts are
    // passed separately and have to match the list of records.
    PrivateDevmode settings = {};
    settings.sExceptionInfoOffset = offsetof(DevmodeExtension, exceptionInfo);
    ExceptionInfo& info = settings.extension.exceptionInfo;
    info.bStyleCount = styles;
    info.bBlockCount = blocks;
    ExceptionCursor cursor(info);
    for (const std::vector<BYTE>& record : records) {
        // Puts the bytes down at the cursor; the skip by the same length then makes the next
        // record follow without a gap, as the reader expects.
        cursor.poke(record.data(), record.size());
        cursor.skip(record.size());
    }
    return settings;
}

std::vector<BYTE> style(BYTE type, const char16_t* file = u"", bool xpsPipeline = true) {
    ExceptionStyle style;
    // Gives 16-bit fields the value 0x1111 and 32-bit ones 0x11111111. The type has to be set
    // afterwards or the fill would overwrite it.
    std::memset(&style, 0x11, sizeof style);
    style.StyleType = type;
    return PackStyle(style, file, xpsPipeline);
}

}  // namespace

TEST(ExceptionInfo, UnpacksStylesAndTheirPages) {
    const std::vector watermarks = {watermark(u"DRAFT", u""), watermark(u"COPY", u"C:\\copy.wmk")};
    // Three styles are followed by two blocks. The bytes 2, 2, 5, 0, 7, 0 mean block 2 with two
    // pages, 5 and 7; block 0 has none.
    PrivateDevmode settings = settingsWith(3, 2,
                                           {style(ExceptionMedia),
                                            style(ExceptionOverlay, u"FORM.OVL"),
                                            style(ExceptionWatermark, u"C:\\copy.wmk"),
                                            {2, 2, 5, 0, 7, 0},
                                            {0, 0}});
    PageExceptions exceptions = DevmodeUnpackExceptionInfo(settings, watermarks, true);
    EXPECT_EQ(exceptions.styles[0].sheet.StyleMediaIndex, 0x1111);
    EXPECT_EQ(exceptions.styles[0].sheet.StylePaperSize, 0);  // not in a record of this type
    EXPECT_EQ(exceptions.styles[1].overlay.StyleOverlayFile.text(), u"FORM.OVL");
    EXPECT_EQ(exceptions.styles[2].watermark.StyleWMPositionY, 0x11111111);
    // The index of the watermark with the same file name, here the second. With an empty list it
    // is -1, as checked below.
    EXPECT_EQ(exceptions.styles[2].watermark.recordNumber, 1);
    EXPECT_EQ(exceptions.watermarkCount, 1);
    EXPECT_EQ(exceptions.blocks[2].BlockPageCount, 2);
    EXPECT_EQ(exceptions.blocks[2].BlockPage[1], 7);
    EXPECT_EQ(exceptions.blocks[0].BlockPageCount, 0);

    EXPECT_EQ(DevmodeUnpackExceptionInfo(settings, {}, true).styles[2].watermark.recordNumber, -1);
    settings.sExceptionInfoOffset = 0;
    EXPECT_EQ(DevmodeUnpackExceptionInfo(settings, watermarks, true).styles[0].StyleType, 0);
}

TEST(ExceptionInfo, KnowsOverlaysOfRasterOutputByTheirLayer) {
    PrivateDevmode settings = settingsWith(1, 0, {style(ExceptionOverlay, u"", false)});
    // The packed record stays the same and sOverlay alone changes, so the layer must come from the
    // settings: 6 gives 0, while 7 and 8 give 128.
    for (const auto& [overlay, layer] : {std::pair{6, 0}, {7, 128}, {8, 128}}) {
        settings.sOverlay = overlay;
        const ExceptionStyle unpacked = DevmodeUnpackExceptionInfo(settings, {}, false).styles[0];
        EXPECT_EQ(unpacked.overlay.StyleOverlayUnder, layer);
        EXPECT_TRUE(unpacked.overlay.StyleOverlayFile.text().empty());
    }
}

TEST(ExceptionInfo, NeverReachesBeyondTheArea) {
    std::vector<BYTE> longStyle = {40, 0, ExceptionMedia};
    longStyle.resize(40, 0x22);
    // The second record claims nine pages, of which eight are kept. The reader must still step
    // over the ninth: otherwise its bytes 9, 0 would pass for a block of their own, the count of
    // three would be used up early, and block 0 with page 6 would not be reached.
    PrivateDevmode settings = settingsWith(
        1, 3, {longStyle, {1, 9, 1, 0, 2, 0, 3, 0, 4, 0, 5, 0, 6, 0, 7, 0, 8, 0, 9, 0}, {3, 1, 9, 0}, {0, 1, 6, 0}});
    PageExceptions exceptions = DevmodeUnpackExceptionInfo(settings, {}, true);
    EXPECT_EQ(exceptions.styles[0].sheet.StylePaperWidth, 0x2222);
    EXPECT_EQ(exceptions.blocks[1].BlockPageCount, 8);
    EXPECT_EQ(exceptions.blocks[1].BlockPage[7], 8);
    EXPECT_EQ(exceptions.blocks[0].BlockPage[0], 6);

    // Sets both counts to 255. With the first length then zero the cursor does not move on, so the
    // loop over the styles has to end by its count.
    std::memset(&settings.extension.exceptionInfo, 0xFF, sizeof(ExceptionInfo));
    settings.extension.exceptionInfo.records[0] = 0;
    settings.extension.exceptionInfo.records[1] = 0;  // 255 styles, all in one place
    exceptions = DevmodeUnpackExceptionInfo(settings, {}, true);
    EXPECT_EQ(exceptions.watermarkCount, 0);
}
