// The older page for covers and scaling. Its buttons lead to the paper options and the PostScript options, its logo
// to the extra settings.
#pragma once

#include "ui/framework/controls/dialog.h"

INT_PTR CALLBACK PaperPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam);
void PaperPageInit(Dialog page);
void PaperPageCommand(Dialog page, WPARAM wParam, LPARAM lParam);
