// What the choices of the media page are in the settings.
#pragma once

#include "ui/framework/controls/dialog.h"

// Selects the settings' values in the lists, which are filled.
void MediaPageShowSettings(Dialog page);

// Compares the page with the settings and tells the sheet.
void MediaPageCheckChanged(Dialog page);

void MediaPageStoreSettings(Dialog page);

// With its width and length. A user-defined size that stays keeps those that the application gave it.
void StorePaper(const SheetContext& sheet, SHORT paperId);
