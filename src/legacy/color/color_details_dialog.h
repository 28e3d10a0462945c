// The details of colour correction: the features of each kind of object on a page, with the options that the settings
// choose for them.
#pragma once

#include "ui/framework/controls/dialog.h"

// Under a manual correction, an option of ColorCorrection, the user can change them in the sheet's settings.
void ShowColorDetails(Dialog page, LONG correction);

bool ObjectCorrectionsDiffer(const DevmodeExtension& left, const DevmodeExtension& right);
