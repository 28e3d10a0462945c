// The lower half of the device-options page: a list of the features that only the printer's description knows, and
// below it the choices or the text of the selected one. The settings get every change at once.
#pragma once

#include "ui/framework/controls/dialog.h"

void GenericFeaturesInit(Dialog page);
void GenericFeaturesCommand(Dialog page, WPARAM command);
bool GenericFeaturesChanged(const SheetContext& sheet);  // since the sheet was last applied

void DeviceOptionsPageFillFeatures(Dialog page);  // none is selected then
void DeviceOptionsPageShowFeature(Dialog page);   // the selected one, as the settings have it
