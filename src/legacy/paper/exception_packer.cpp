/*
 * Turns the three edited slots back into packed records. Each slot that is kept gives one style
 * record and one block, collected in two buffers; at the end all styles are written, followed by
 * all blocks. The names of watermarks that are no longer listed are still read from the old
 * records, so those must stay intact until the loop is over. The overlay mode is also worked out
 * aside and written together with the records.
 */
#include "legacy/paper/exception_packer.h"

#include <cstddef>

#include "config/config_language.h"
#include "config/paper_dimensions.h"

namespace {

using Bytes = std::vector<BYTE>;

// Takes over where the watermark lies and how large it is. Returns the name by which the record knows it.
WideView TakeWatermark(ExceptionStyle& style, const WatermarkRecord& watermark) {
    style.watermark.StyleWMPlacement = static_cast<BYTE>(watermark.WMPlacement);
    style.watermark.StyleWMPositionX = watermark.WMPositionX;
    style.watermark.StyleWMPositionY = watermark.WMPositionY;
    style.watermark.StyleWMWidth = static_cast<LONG>(watermark.WMWidth);
    style.watermark.StyleWMLength = static_cast<LONG>(watermark.WMHeight);
    style.watermark.StyleWMResolution = watermark.WMResolution;
    // A watermark with a file is known by that file, one without by its text.
    return *watermark.WMFileName ? FieldText(watermark.WMFileName) : FieldText(watermark.WMString);
}

// Unpacking has no room for it.
WideText StoredWatermarkName(ExceptionInfo info, size_t slot) {
    // Records differ in length, so a record is reached only by skipping those before it: for slot
    // 2, records 0 and 1. This relies on slot n still being what was unpacked from record n.
    ExceptionCursor cursor(info);
    for (size_t before = 0; before < slot; ++before)
        cursor.skip(cursor.peek<ExceptionStyle>().length);
    return cursor.fileName(kWatermarkFileOffset, cursor.peek<ExceptionStyle>().length);
}

// Empty for a style that is left out.
Bytes StyleRecord(const PrinterConfiguration& configuration, ExceptionStyle style,
                  std::span<const WatermarkRecord> watermarks, WideView storedWatermark) {
    WideText fileName;
    // The style is a copy, so what is filled in here reaches the record but not the caller's
    // exceptions. Kinds without a case are packed as they are, with an empty file name.
    switch (style.StyleType) {
        case ExceptionNone:
            return {};
        case ExceptionSheetBefore:
        case ExceptionSheetAfter: {
            // The record carries the measurements beside the paper's id, so they are looked up
            // anew for the paper now chosen.
            const PaperDimensions size = GetPaperDimensions(configuration, style.sheet.StylePaperSize);
            style.sheet.StylePaperLength = static_cast<SHORT>(size.length);
            style.sheet.StylePaperWidth = static_cast<SHORT>(size.width);
            break;
        }
        case ExceptionOverlay:
            fileName = style.overlay.StyleOverlayFile.text();
            break;
        case ExceptionWatermark: {
            const LONG number = style.watermark.recordNumber;
            // The signed size keeps -1 from passing as a large number. With three watermarks, 0 to
            // 2 are listed, while -1 and 3 are not and take the stored name.
            const bool isListed = number >= 0 && number < std::ssize(watermarks);
            if (!isListed && style.length == 0) return {};
            fileName = isListed ? TakeWatermark(style, watermarks[number]) : storedWatermark;
            break;
        }
    }
    return PackStyle(style, fileName, ConfigIsXpsPipeline(configuration));
}

void Append(Bytes& records, const void* record, size_t size) {
    records.insert(records.end(), static_cast<const BYTE*>(record), static_cast<const BYTE*>(record) + size);
}

// Raster output has the layer of an exception's overlay in the job's overlay mode, not in the record.
SHORT WithExceptionLayer(SHORT mode, bool isUnder) {
    // One mode holds both the job's layer and the exception's. From oddEvenOver, an exception
    // below gives overWithExceptionUnder; putting it above again gives over. Modes without an
    // overlay case stay as they are.
    switch (mode) {
        case OverlayMode::over:
        case OverlayMode::oddEvenOver:
            return isUnder ? SHORT{OverlayMode::overWithExceptionUnder} : mode;
        case OverlayMode::under:
        case OverlayMode::oddEvenUnder:
            return isUnder ? SHORT{OverlayMode::underWithExceptionUnder} : mode;
        case OverlayMode::overWithExceptionUnder:
            return isUnder ? mode : SHORT{OverlayMode::over};
        case OverlayMode::underWithExceptionUnder:
            return isUnder ? mode : SHORT{OverlayMode::under};
        default:
            return mode;
    }
}

}  // namespace

void DevmodePackExceptionInfo(const PrinterConfiguration& configuration, const PageExceptions& exceptions,
                              std::span<const WatermarkRecord> watermarks, PrivateDevmode& settings) {
    ExceptionInfo& info = settings.extension.exceptionInfo;
    Bytes styles, blocks;
    BYTE count = 0;
    SHORT overlayMode = settings.sOverlay;
    for (size_t slot = 0; slot < exceptions.styles.size(); ++slot) {
        const ExceptionStyle& style = exceptions.styles[slot];
        // Reads the old records, so it must come before anything is written to info.
        const Bytes record = StyleRecord(configuration, style, watermarks, StoredWatermarkName(info, slot));
        if (record.empty()) continue;
        Append(styles, record.data(), record.size());

        ExceptionBlock block = exceptions.blocks[slot];
        // Counts only the kept styles, not the slots. With slot 0 empty and slots 1 and 2 in use,
        // the indices are 0 and 1.
        block.BlockStyleIndex = count++;
        // Must come before BlockLength, which sizes the block by this count. Odd or even pages
        // thus take no room for a list.
        if (!HasPageList(style.StyleUsage)) block.BlockPageCount = 0;
        Append(blocks, &block, BlockLength(block.BlockPageCount));

        // With several overlay exceptions, the last one decides the mode.
        if (style.StyleType == ExceptionOverlay && !ConfigIsXpsPipeline(configuration))
            overlayMode = WithExceptionLayer(overlayMode, style.overlay.StyleOverlayUnder == kRasterOverlayUnder);
    }
    // Up to here the settings have only been read.
    if (styles.size() + blocks.size() > sizeof info.records) return;

    info.bStyleCount = info.bBlockCount = count;
    std::ranges::copy(styles, info.records);
    std::ranges::copy(blocks, info.records + styles.size());
    settings.sOverlay = overlayMode;
    settings.sExceptionInfoOffset = offsetof(DevmodeExtension, exceptionInfo);  // 0 would hide them
}
