// The watermark page. The watermarks belong to the user and are saved when the page is applied, which it also is when
// it comes to the front again; which of them is printed is a setting of the document.
#pragma once

#include "ui/framework/controls/dialog.h"

INT_PTR CALLBACK WatermarkPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam);
void WatermarkPageCommand(Dialog page, WPARAM wParam, LPARAM lParam);
void WatermarkPageInit(Dialog page);

std::span<WatermarkRecord> SheetWatermarks(SheetContext& sheet);  // without the empty one at the end

// Fills a list box with the names of the sheet's watermarks. An item's data is the index in SheetContext::watermarks.
enum class ListedWatermarks {
    allAndNone,   // "(No watermark)" comes first, with the data -1
    withOverlay,  // those that have an overlay file; on the XPS pipeline, which needs none, all
};
void WatermarkFillList(Dialog dialog, int listId, ListedWatermarks listed);

void WatermarkPageSpin(Dialog page, WORD code, int barId);  // nothing calls it while the page has no transparency
