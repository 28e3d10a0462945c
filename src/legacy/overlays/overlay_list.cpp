/*
 * Fills a page's list box with the comments of the sheet's overlays and finds rows and entries
 * again by that text. The comment is the only link between them, so of several overlays with the
 * same comment the first is found.
 */
#include "legacy/overlays/overlay_list.h"

#include <algorithm>

#include "ids/header_footer_page.h"
#include "pal/containers.h"

namespace {

// The comment of an overlay that the driver makes anew for each sheet.
constexpr WideView kVariableOverlay = TEXT("*var ovl*");

WideView CommentOf(const OverlayFileEntry& entry) { return FieldText(entry.wcComment); }

// ItemList::findText would not mind the letter case.
int FindExactText(const ItemList& list, WideView text) {
    for (int index = 0; index < list.count(); ++index)
        if (list.itemText(index) == text) return index;
    return ItemList::kNone;
}

}  // namespace

// Filling leaves no selection to rely on, so callers select a row afterwards.
void OverlayFillList(const SheetContext& sheet, Slot slot) {
    const ItemList list = PageInSlot(sheet, slot).listBox(IDC_OVERLAY_LIST);
    list.clear();
    for (const OverlayFileEntry& entry : sheet.overlays)
        if (!EqualIgnoringCase(CommentOf(entry), kVariableOverlay)) list.add(CommentOf(entry));
}

void OverlaySelectByFileName(const SheetContext& sheet, Slot slot, int listId, WideView fileName) {
    const ItemList list = PageInSlot(sheet, slot).listBox(listId);
    // Without a match nothing stays selected. The same holds for the variable overlay, which has
    // no row.
    list.select(ItemList::kNone);
    for (const OverlayFileEntry& entry : sheet.overlays)
        if (FieldText(entry.wcFileName) == fileName) list.select(FindExactText(list, CommentOf(entry)));
}

// The result points into sheet.overlays, so changing that container can make it invalid.
const OverlayFileEntry* OverlayGetSelectedEntry(const SheetContext& sheet, Slot slot, int listId) {
    const ItemList list = PageInSlot(sheet, slot).listBox(listId);
    if (list.selection() == ItemList::kNone) return nullptr;
    const WideText comment = list.selectedText();
    return FirstWith(sheet.overlays, WideView(comment), CommentOf);
}
