// The older page of the user's own paper sizes. The sheet's configuration has every change at once; the settings file,
// the spooler and the render module get them when the page is applied.
#pragma once

#include "ui/framework/controls/dialog.h"

INT_PTR CALLBACK CustomSizePageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam);
void CustomSizePageCommand(Dialog page, WPARAM wParam, LPARAM lParam);
void CustomSizePageInit(Dialog page);
void CustomSizePageApply(Dialog page);  // nothing for a page without changes
