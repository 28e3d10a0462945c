// The older device-options page: the printer's equipment and memory, and on a document sheet the features that only the
// printer's description knows. The sheet's configuration has a change of the equipment at once; the printer gets it
// when the page is applied.
#pragma once

#include "legacy/device/generic_features.h"

INT_PTR CALLBACK DeviceOptionsPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam);
void DeviceOptionsPageOnCommand(Dialog page, WPARAM wParam, LPARAM lParam);
void DeviceOptionsPageInit(Dialog page);

inline constexpr PageFeatureControls kDeviceOptionsPageFeatures = {.showFeature = DeviceOptionsPageShowFeature};
