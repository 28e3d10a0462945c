// The page exceptions page: settings that hold for some pages of the document only. The user picks pages, chooses one
// of six panels and applies its settings, which go to the settings controller at once; the job page saves that.
#pragma once

#include "ui/framework/controls/dialog.h"

INT_PTR CALLBACK PageExceptionPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam);
void PageExceptionOnCommand(Dialog page, WPARAM wParam, LPARAM lParam);
void PageExceptionInit(Dialog page);
