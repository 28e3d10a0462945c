// The job page's dialog of PostScript options. It ends with TRUE after OK and with FALSE after Cancel.
//
// Cancel does not undo everything: the Defaults button resets the whole DEVMODE at once, and the pass-through box
// counts from its click on.
#pragma once

#include "pal/win32.h"

INT_PTR CALLBACK PsJobOptionsDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);
