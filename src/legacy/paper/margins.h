// The lengths of the dialog of paper options: the page's margins, the shift for binding and the margins of a booklet.
// The settings keep each twice: in dots for the render module, and as it was typed, to show it again unrounded.
#pragma once

#include "ui/framework/controls/dialog.h"

// Takes out of the settings what a booklet cannot have. That, and a switch of units, outlast Cancel.
void InitMargins(Dialog dialog);

void OnMarginCommand(Dialog dialog, WPARAM command);  // ignores what is not theirs
void MoreOptionsDlgOnVScroll(Dialog dialog, WORD code, int barId);

// In dots of that resolution. When a margin does not fit the paper, it tells the user and stores no dots at all.
[[nodiscard]] bool StoreMargins(Dialog dialog, DWORD resolution);
