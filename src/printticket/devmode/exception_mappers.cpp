/*
 * Reads and changes the page exceptions in a holder by their ticket number. Each exception is
 * split over two parallel arrays: its style holds kind, usage and choices, its block the listed
 * pages. Values are brought into range on the way in or out, so that callers meet only kinds and
 * usages they know.
 */
#include "printticket/devmode/exception_mappers.h"

#include "driver/devmode/page_numbers.h"
#include "printticket/devmode/media_mappers.h"
#include "printticket/devmode/watermark_mappers.h"

namespace {

// Numbers start at 1 and the array at 0. A number out of range makes at() throw.
auto& ExceptionBlockSlot(auto& holder, LONG n) { return holder.exceptions.blocks.at(n - 1); }

// Serves both directions: a sheet after the pages is read, and also stored, as a sheet before
// them. An unknown byte counts as no exception.
ExceptionType KindOf(BYTE type) {
    switch (type) {
        case ExceptionMedia:
        case ExceptionWatermark:
        case ExceptionOverlay:
            return static_cast<ExceptionType>(type);
        case ExceptionSheetBefore:
        case ExceptionSheetAfter:
            return ExceptionSheetBefore;
        default:
            return ExceptionNone;
    }
}

}  // namespace

ExceptionType ExceptionSlotGetKind(const DevmodeHolder& holder, LONG n) {
    return KindOf(ExceptionStyleSlot(holder, n).StyleType);
}

void ExceptionSlotSetKind(DevmodeHolder& holder, LONG n, ExceptionType kind) {
    ExceptionStyleSlot(holder, n).StyleType = KindOf(kind);
}

ExceptionUsage ExceptionSlotGetUsage(const DevmodeHolder& holder, LONG n) {
    const BYTE usage = ExceptionStyleSlot(holder, n).StyleUsage;
    // A stored value beyond the last known usage is read as listed pages.
    return usage <= ExceptionOtherPages ? static_cast<ExceptionUsage>(usage) : ExceptionListedPages;
}

// The usage has to be set before the pages are added, because setting it empties the list.
void ExceptionSlotSetUsage(DevmodeHolder& holder, LONG n, ExceptionUsage usage) {
    ExceptionStyleSlot(holder, n).StyleUsage = usage;
    ExceptionBlockSlot(holder, n).BlockPageCount = 0;
}

WideText ExceptionSlotFormatPages(const DevmodeHolder& holder, LONG n) {
    return FormatPageNumbers(ExceptionBlockSlot(holder, n));
}

void ExceptionSlotAddPage(DevmodeHolder& holder, LONG n, WORD page) {
    ExceptionBlock& block = ExceptionBlockSlot(holder, n);
    // The count is also the next free index: after pages 1 and 3 it is 2, and page 5 goes to
    // BlockPage[2]. A page that finds no room is dropped without notice, and duplicates are kept.
    if (block.BlockPageCount < std::size(block.BlockPage)) block.BlockPage[block.BlockPageCount++] = page;
}

void ExceptionSlotSetMediaType(DevmodeHolder& holder, LONG n, LONG type) {
    // A type the printer lacks leaves the former one in place.
    if (IsMediaType(holder, type)) ExceptionStyleSlot(holder, n).sheet.StyleMediaIndex = static_cast<SHORT>(type);
}

WORD ExceptionSlotGetWatermarkPlacement(const DevmodeHolder& holder, LONG n) {
    return WatermarkPlacementToCode(ExceptionStyleSlot(holder, n).watermark.StyleWMPlacement);
}

void ExceptionSlotSetWatermarkPlacement(DevmodeHolder& holder, LONG n, WORD placement) {
    // Checked before the value is narrowed to a byte; otherwise 256 would be stored as 0 and pass
    // for another placement.
    if (placement >= WatermarkPlacement::scaledToPage) placement = WatermarkPlacement::center;
    ExceptionStyleSlot(holder, n).watermark.StyleWMPlacement = static_cast<BYTE>(placement);
}

void ExceptionSlotSetOverlayFile(DevmodeHolder& holder, LONG n, WideView path) {
    ExceptionStyleSlot(holder, n).overlay.StyleOverlayFile.set(FileNameOf(path));
}
