// The keyboard: who has the focus, and what a dialog makes of Tab, Enter, Esc and F1.
#pragma once

#include "windows/window.h"

namespace platform {

// As the dialog manager moves the focus: all the text of an edit gets selected.
void focusControl(HWND control);

// The first control of a dialog at which Tab stops; null when there is none.
HWND firstTabStop(const Window& dialog);

// A key goes down and up while this top-level dialog is in front.
void pressKey(HWND dialog, int virtualKey);

}  // namespace platform
