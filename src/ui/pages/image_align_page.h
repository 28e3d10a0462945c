// The image page: how far the image is moved on the sheet, which borders stay blank, and how it is turned. Every change
// goes to the settings controller at once; the job page saves that.
#pragma once

#include "ui/framework/controls/dialog.h"

INT_PTR CALLBACK ImageAlignPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam);
void ImageAlignPageCommand(Dialog page, WPARAM wParam, LPARAM lParam);
void ImageAlignPageInit(Dialog page);

// Has the page applied with the others, but withdraws its claim on the Apply button. Nothing calls it at present.
void ImageAlignPageMarkChanged(Dialog page);
