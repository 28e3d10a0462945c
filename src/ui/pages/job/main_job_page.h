// The job page, the first of a document's sheet: copies, print mode, media, paper and layout.
//
// It also serves the other pages. The settings controller that they all work with ends with its window, and only its
// apply saves that controller's settings for the jobs to come.
#pragma once

#include "ui/framework/controls/dialog.h"

INT_PTR CALLBACK MainJobPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam);
void MainJobPageCommand(Dialog page, WPARAM wParam, LPARAM lParam);
void MainJobPageInit(Dialog page);
