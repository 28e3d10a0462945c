#include "driver/devmode/exception_info.h"

#include "config/config_language.h"

namespace {

// As much of the record as belongs to its type. A watermark is known by its place in the list from here on.
ExceptionStyle UnpackStyle(const ExceptionCursor& cursor, const PrivateDevmode& settings,
                           std::span<const WatermarkRecord> watermarks, bool xpsPipeline) {
    ExceptionStyle style = cursor.peek<ExceptionStyle>();
    const auto cut = [&](size_t size) {
        if (size < sizeof style) std::memset(reinterpret_cast<BYTE*>(&style) + size, 0, sizeof style - size);
    };
    switch (style.StyleType) {
        case ExceptionOverlay:
            if (xpsPipeline) break;
            cut(kStyleHead);
            if (HasExceptionOverlayUnder(settings)) style.overlay.StyleOverlayUnder = kRasterOverlayUnder;
            break;
        case ExceptionWatermark: {
            const WideText name = cursor.fileName(kWatermarkFileOffset, style.length);
            cut(kWatermarkFileOffset + sizeof(WCHAR));
            style.watermark.recordNumber = WatermarkFindByName(watermarks, name);
            break;
        }
        default:
            cut(style.length);
    }
    return style;
}

}  // namespace

bool ExceptionCursor::skip(size_t size) {
    const bool inside = holds(size);
    _rest = _rest.subspan(std::min(size, _rest.size()));
    return inside;
}

WideText ExceptionCursor::fileName(size_t offset, size_t recordLength) const {
    const size_t end = std::min(recordLength, _rest.size());
    if (offset >= end) return {};
    WideText name((end - offset) / sizeof(WCHAR), WCHAR{});
    std::memcpy(name.data(), &_rest[offset], name.size() * sizeof(WCHAR));
    name.resize(std::min(name.find(WCHAR{}), name.size()));
    return name;
}

std::vector<BYTE> PackStyle(const ExceptionStyle& style, WideView fileName, bool xpsPipeline) {
    size_t length = kStyleHead;
    size_t nameOffset = 0;
    switch (style.StyleType) {
        case ExceptionMedia:
            length = 8;
            break;
        case ExceptionSheetBefore:
        case ExceptionSheetAfter:
            length = 14;
            break;
        case ExceptionOverlay:
            if (!xpsPipeline) break;
            nameOffset = kOverlayFileOffset;
            length = sizeof style + fileName.size() * sizeof(WCHAR);
            break;
        case ExceptionWatermark:
            nameOffset = kWatermarkFileOffset;
            length = nameOffset + (fileName.size() + 1) * sizeof(WCHAR);
            break;
    }
    std::vector<BYTE> record(length);
    std::memcpy(record.data(), &style, nameOffset ? nameOffset : length);
    if (nameOffset) std::memcpy(&record[nameOffset], fileName.data(), fileName.size() * sizeof(WCHAR));
    const Packed<WORD> size = static_cast<WORD>(length);
    std::memcpy(record.data(), &size, sizeof size);
    return record;
}

bool HasPageExceptions(const PrinterConfiguration& configuration) {
    return ConfigIsImageOutput(configuration) || ConfigIsXpsPipeline(configuration);
}

bool HasExceptionOverlayUnder(const PrivateDevmode& settings) {
    return settings.sOverlay == OverlayMode::overWithExceptionUnder ||
           settings.sOverlay == OverlayMode::underWithExceptionUnder;
}

PageExceptions DevmodeUnpackExceptionInfo(const PrivateDevmode& settings, std::span<const WatermarkRecord> watermarks,
                                          bool xpsPipeline) {
    PageExceptions exceptions;
    std::memset(&exceptions, 0, sizeof exceptions);
    if (settings.sExceptionInfoOffset != offsetof(DevmodeExtension, exceptionInfo)) return exceptions;

    ExceptionInfo info = settings.extension.exceptionInfo;
    ExceptionCursor cursor(info);
    for (size_t i = 0; i < info.bStyleCount && cursor.holds(kStyleHead); ++i) {
        const ExceptionStyle style = UnpackStyle(cursor, settings, watermarks, xpsPipeline);
        if (i < exceptions.styles.size()) {
            exceptions.styles[i] = style;
            exceptions.watermarkCount += style.StyleType == ExceptionWatermark;
        }
        cursor.skip(style.length);
    }
    for (size_t i = 0; i < info.bBlockCount && cursor.holds(BlockLength(0)); ++i) {
        ExceptionBlock block = cursor.peek<ExceptionBlock>();
        cursor.skip(BlockLength(block.BlockPageCount));
        if (block.BlockStyleIndex >= exceptions.blocks.size()) continue;
        block.BlockPageCount = std::min<BYTE>(block.BlockPageCount, std::size(block.BlockPage));
        std::fill(block.BlockPage + block.BlockPageCount, std::end(block.BlockPage), WORD{});
        exceptions.blocks[block.BlockStyleIndex] = block;
    }
    return exceptions;
}

LONG WatermarkFindByName(std::span<const WatermarkRecord> watermarks, WideView name) {
    const auto found = std::ranges::find_if(watermarks, [&](const WatermarkRecord& watermark) {
        return FieldText(watermark.WMFileName) == name || FieldText(watermark.WMString) == name;
    });
    return name.empty() || found == watermarks.end() ? -1 : static_cast<LONG>(found - watermarks.begin());
}
