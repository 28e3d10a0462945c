// The dialog behind "PostScript options" of the paper page. Its OK writes into the sheet's settings.
#pragma once

#include "pal/win32.h"

INT_PTR CALLBACK PostScriptOptionsDlgProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);
