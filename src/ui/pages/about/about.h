// What the driver says about itself: the printer's description and the versions of the driver's modules.
#pragma once

#include "pal/win32.h"

INT_PTR CALLBACK AboutButtonDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);

// For a sheet that has no other page.
INT_PTR CALLBACK AboutPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam);
