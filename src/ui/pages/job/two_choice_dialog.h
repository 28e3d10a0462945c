// A question with two answers (IDD_TWO_CHOICE), which no page asks at present. It ends with one of these.
#pragma once

#include "pal/win32.h"

namespace TwoChoice {
enum : INT_PTR { cancelled = -1, first = 1, second };
}

INT_PTR CALLBACK TwoChoiceDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);
