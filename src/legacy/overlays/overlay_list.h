// The sheet's overlay files in a list box. They are shown by their comments, and found again by them. The list is on
// the page or dialog in that slot; while there is none, nothing happens and nothing is selected.
#pragma once

#include "ui/framework/controls/dialog.h"

void OverlayFillList(const SheetContext& sheet, Slot slot);  // IDC_OVERLAY_LIST

// Without such a file, or for an empty name, nothing is selected.
void OverlaySelectByFileName(const SheetContext& sheet, Slot slot, int listId, WideView fileName);

// One of the sheet's overlays; null for none.
const OverlayFileEntry* OverlayGetSelectedEntry(const SheetContext& sheet, Slot slot, int listId);
