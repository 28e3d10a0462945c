/*
 * Moves page exceptions between the keys of a settings file and the packed run of styles, then
 * blocks, inside ExceptionInfo. Both directions walk that run with an ExceptionCursor and take
 * most style keys from one table, kStyleRows, so a key added there is both read and written.
 * Reading lays what the file gives over the bytes already at the cursor and puts the result back
 * in place. Records vary in length, so each has to be passed before the next can be found.
 */
#include "driver/devmode/settings_exceptions.h"

namespace {

struct StyleRow {
    const WCHAR* key;
    SettingsField field;
    ExceptionType first, last;  // of the types that have it

    // Compares by range, so it leans on the numeric order of ExceptionType: the types from
    // ExceptionMedia to ExceptionSheetAfter have to stay together. Overlay rows count in the XPS
    // pipeline alone.
    bool isOf(const ExceptionStyle& style, bool xpsPipeline) const {
        return style.StyleType >= first && style.StyleType <= last && (first != ExceptionOverlay || xpsPipeline);
    }
};
// Makes the key from the field's own name: renaming a field renames its key, and values in
// existing files are no longer found.
#define KEY(name, part) TEXT(#name), SETTINGS_FIELD(ExceptionStyle, part.name)
constexpr StyleRow kStyleRows[] = {
    {KEY(StyleBin, sheet), ExceptionMedia, ExceptionSheetAfter},
    {KEY(StyleMediaIndex, sheet), ExceptionMedia, ExceptionSheetAfter},
    {KEY(StylePaperSize, sheet), ExceptionSheetBefore, ExceptionSheetAfter},
    {KEY(StylePaperLength, sheet), ExceptionSheetBefore, ExceptionSheetAfter},
    {KEY(StylePaperWidth, sheet), ExceptionSheetBefore, ExceptionSheetAfter},
    {KEY(StyleOverlayUnder, overlay), ExceptionOverlay, ExceptionOverlay},
    {KEY(StyleWMOver, watermark), ExceptionWatermark, ExceptionWatermark},
    {KEY(StyleWMPlacement, watermark), ExceptionWatermark, ExceptionWatermark},
    {KEY(StyleWMPositionX, watermark), ExceptionWatermark, ExceptionWatermark},
    {KEY(StyleWMPositionY, watermark), ExceptionWatermark, ExceptionWatermark},
    {KEY(StyleWMWidth, watermark), ExceptionWatermark, ExceptionWatermark},
    {KEY(StyleWMLength, watermark), ExceptionWatermark, ExceptionWatermark},
    {KEY(StyleWMResolution, watermark), ExceptionWatermark, ExceptionWatermark},
    {KEY(StyleWMAlpha, watermark), ExceptionWatermark, ExceptionWatermark},
};
#undef KEY

constexpr SettingsField kStyleCount = SETTINGS_FIELD(ExceptionInfo, bStyleCount);
constexpr SettingsField kBlockCount = SETTINGS_FIELD(ExceptionInfo, bBlockCount);
constexpr SettingsField kStyleType = SETTINGS_FIELD(ExceptionStyle, StyleType);
constexpr SettingsField kStyleUsage = SETTINGS_FIELD(ExceptionStyle, StyleUsage);
constexpr SettingsField kBlockStyleIndex = SETTINGS_FIELD(ExceptionBlock, BlockStyleIndex);
constexpr SettingsField kBlockPageCount = SETTINGS_FIELD(ExceptionBlock, BlockPageCount);
// A page number is read into a WORD of its own, not into a structure, hence offset 0.
constexpr SettingsField kPage = SettingsFieldAt<WORD>(0);

// Styles of two types name a file.
struct FileKey {
    const WCHAR* name = nullptr;
    size_t offset = 0;
};
FileKey FileKeyOf(const ExceptionStyle& style, bool xpsPipeline) {
    if (style.StyleType == ExceptionWatermark) return {TEXT("StyleWMFileName"), kWatermarkFileOffset};
    if (style.StyleType == ExceptionOverlay && xpsPipeline) return {TEXT("StyleOverlayFile"), kOverlayFileOffset};
    return {};
}

// False when the record ends beyond the area.
bool ReadStyle(const SettingsValues& section, LONG index, bool xpsPipeline, ExceptionCursor& cursor) {
    // The bytes in place serve as defaults. StyleType has to be read before the other keys, since
    // isOf and FileKeyOf choose by it.
    ExceptionStyle style = cursor.peek<ExceptionStyle>();
    section.read({TEXT("StyleType"), index}, kStyleType, &style);
    section.read({TEXT("StyleUsage"), index}, kStyleUsage, &style);
    for (const StyleRow& row : kStyleRows)
        if (row.isOf(style, xpsPipeline)) section.read({row.key, index}, row.field, &style);
    WideText fileName;
    if (const FileKey key = FileKeyOf(style, xpsPipeline); key.name) {
        // style.length is still the length found in place, so the old name is looked up in the old
        // record, before poke overwrites it.
        fileName = section.text({key.name, index}, cursor.fileName(key.offset, style.length));
        fileName.resize(FittingLength(fileName, MAX_PATH));
    }
    const std::vector<BYTE> record = PackStyle(style, fileName, xpsPipeline);
    // The cursor moves on by the size PackStyle gave, not by the old length, so the next style
    // starts right behind this one.
    cursor.poke(record.data(), record.size());
    return cursor.skip(record.size());
}

bool ReadBlock(const SettingsValues& section, LONG index, ExceptionCursor& cursor) {
    ExceptionBlock block = cursor.peek<ExceptionBlock>();
    section.read({TEXT("BlockStyleIndex"), index}, kBlockStyleIndex, &block);
    section.read({TEXT("BlockPageCount"), index}, kBlockPageCount, &block);
    // Head and page list are checked together before anything is written, so the skips below need
    // no check of their own. With three pages, BlockLength(3) has to fit.
    if (!cursor.holds(BlockLength(block.BlockPageCount))) return false;
    cursor.poke(&block, BlockLength(0));
    cursor.skip(BlockLength(0));
    // The second index counts pages within the block: block 1 with two pages reads BlockPage 1, 0
    // and then 1, 1.
    for (LONG i = 0; i < block.BlockPageCount; ++i) {
        WORD page = cursor.peek<Packed<WORD>>();
        section.read({TEXT("BlockPage"), index, i}, kPage, &page);
        cursor.poke(&page, sizeof page);
        cursor.skip(sizeof page);
    }
    return true;
}

}  // namespace

void ReadPageExceptions(const SettingsValues& section, bool xpsPipeline, ExceptionInfo& info) {
    section.read(TEXT("StyleCount"), kStyleCount, &info);
    section.read(TEXT("BlockCount"), kBlockCount, &info);
    ExceptionCursor cursor(info);
    bool fits = true;
    for (LONG i = 0; fits && i < info.bStyleCount; ++i)
        fits = ReadStyle(section, i, xpsPipeline, cursor);
    for (LONG i = 0; fits && i < info.bBlockCount; ++i)
        fits = ReadBlock(section, i, cursor);
    // After a misfit the place of what follows is unknown, and the records written so far no
    // longer match the counts. Zero counts void the whole list.
    if (!fits) info.bStyleCount = info.bBlockCount = 0;
}

void WritePageExceptions(SettingsValues& section, bool xpsPipeline, const ExceptionInfo& info) {
    section.write(TEXT("StyleCount"), info.bStyleCount);
    section.write(TEXT("BlockCount"), info.bBlockCount);
    // The cursor can also write, through poke, so it walks a copy and the caller's info stays
    // const.
    ExceptionInfo records = info;
    ExceptionCursor cursor(records);
    for (LONG i = 0; i < info.bStyleCount && cursor.holds(kStyleHead); ++i) {
        const ExceptionStyle style = cursor.peek<ExceptionStyle>();
        section.write({TEXT("StyleType"), i}, style.StyleType);
        section.write({TEXT("StyleUsage"), i}, style.StyleUsage);
        for (const StyleRow& row : kStyleRows)
            if (row.isOf(style, xpsPipeline)) section.write({row.key, i}, row.field, &style);
        if (const FileKey key = FileKeyOf(style, xpsPipeline); key.name)
            section.write({key.name, i}, cursor.fileName(key.offset, style.length));
        cursor.skip(style.length);
    }
    for (LONG i = 0; i < info.bBlockCount; ++i) {
        const ExceptionBlock block = cursor.peek<ExceptionBlock>();
        if (!cursor.holds(BlockLength(block.BlockPageCount))) return;
        section.write({TEXT("BlockStyleIndex"), i}, block.BlockStyleIndex);
        section.write({TEXT("BlockPageCount"), i}, block.BlockPageCount);
        cursor.skip(BlockLength(0));
        for (LONG page = 0; page < block.BlockPageCount; ++page) {
            section.write({TEXT("BlockPage"), i, page}, cursor.peek<Packed<WORD>>());
            cursor.skip(sizeof(WORD));
        }
    }
}
