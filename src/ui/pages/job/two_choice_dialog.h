// A question with two answers (IDD_TWO_CHOICE), which no page asks at present. It ends with 1 or 2 for the answer, and
// with -1 after Cancel.
#pragma once

#include "pal/win32.h"

INT_PTR CALLBACK TwoChoiceDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);
