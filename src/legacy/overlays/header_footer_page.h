// The older page for overlays, headers and footers. It stores the fields and the font of header and footer. Which
// overlay is printed it only shows: neither that choice nor the removal of an overlay outlasts the sheet.
#pragma once

#include "ui/framework/controls/dialog.h"

INT_PTR CALLBACK HeaderFooterPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam);
void HeaderFooterPageCommand(Dialog page, WPARAM wParam, LPARAM lParam);
void HeaderFooterPageInit(Dialog page);
