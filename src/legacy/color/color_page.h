// The older colour page: colour or black and white, and the correction of colours. Printers that take plain images also
// have their resolution, black text, contrast and brightness here, and the XPS pipeline its type of images.
#pragma once

#include "ui/framework/controls/dialog.h"

INT_PTR CALLBACK ColorPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam);
void ColorPageCommand(Dialog page, WPARAM wParam, LPARAM lParam);
void ColorPageInit(Dialog page);
