// The edits for contrast and brightness, which the colour page has for plain images and the dialog of PostScript
// options for other output. They hold numbers from -50 to 50.
#pragma once

#include "ui/framework/controls/dialog.h"

void InitAdjustments(Dialog dialog, DWORD longestText);  // with their labels; they show the settings

// Both ignore what is not theirs.
void OnAdjustmentCommand(Dialog dialog, WPARAM command);
void OnAdjustmentScroll(Dialog dialog, WORD code, int barId);

bool AdjustmentsDiffer(Dialog dialog);  // from the settings
void StoreAdjustments(Dialog dialog);
