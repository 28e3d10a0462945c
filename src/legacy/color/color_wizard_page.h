// The older page with a button and a picture for each of up to five programs that set up colours. It changes no
// setting.
//
// Their command lines come from a file in C:\TEMP, which every user of the computer can write. Keep the page out of the
// driver's page table for as long as that is so.
#pragma once

#include "ui/framework/controls/dialog.h"

INT_PTR CALLBACK ColorWizardPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam);
void ColorWizardPageCommand(Dialog page, WPARAM wParam, LPARAM lParam);
void ColorWizardPageInit(Dialog page);
