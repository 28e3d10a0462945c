// The job page's dialog of PostScript options. It ends with TRUE after OK and with FALSE after Cancel.
//
// Its Defaults button resets the whole DEVMODE. Cancel undoes everything but the pass-through box, which counts from
// its click on.
#pragma once

#include "pal/win32.h"

INT_PTR CALLBACK PsJobOptionsDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);
