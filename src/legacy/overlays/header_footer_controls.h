// The controls for header and footer on the overlay page. What the user changes there goes into the sheet's settings at
// once.
#pragma once

#include "ui/framework/controls/dialog.h"

void InitHeaderFooterControls(Dialog page);
void EnableHeaderFooterControls(Dialog page, bool enabled);
void OnHeaderFooterCommand(Dialog page, WPARAM command);  // ignores what is not theirs
void HeaderFooterPageDrawItem(Dialog page, const DRAWITEMSTRUCT& item);

bool HeaderFooterTextChanged(const DevmodeExtension& settings, const DevmodeExtension& saved);
bool HeaderFooterFontChanged(const DevmodeExtension& settings, const DevmodeExtension& saved);
