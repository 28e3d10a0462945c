// The job information page: whether the printer prints the job, passes it on or stores it, which printer it needs, and
// what the user adds to its ticket. Every change goes to the settings controller at once; the job page saves that.
#pragma once

#include "ui/framework/controls/dialog.h"

INT_PTR CALLBACK JobInfoPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam);
void JobInfoPageCommand(Dialog page, WPARAM wParam, LPARAM lParam);
void JobInfoPageInit(Dialog page);
