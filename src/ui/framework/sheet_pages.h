// What the pages of a sheet do together.
#pragma once

#include "ui/framework/context/sheet_context.h"

// Shows the sheet's settings anew on those open pages that read them from the record, after all of it was replaced.
void SheetRefreshPages(SheetContext& sheet, bool changed);

void PageFillSavedSettingsCombo(SheetContext& sheet, HWND page);
