// The dialogs of the paper page write into the sheet's settings, and leave it to the page to have them applied.
#pragma once

#include "ui/framework/context/sheet_context.h"

bool DialogSettingsDiffer(const SheetContext& sheet);  // from those last applied
