// The dialog of settings that no page shows, with either inserted pages or page exceptions. It opens on a right double
// click on the logo of the paper page, where the driver INI has "AllowExtra". Its OK writes into the sheet's settings.
#pragma once

#include "pal/win32.h"

INT_PTR CALLBACK ExtraSettingsDlgProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);
