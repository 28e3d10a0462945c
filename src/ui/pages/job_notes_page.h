// The notes page: whether the printer prints an error page and on which medium, and four texts for the people who
// handle the job. Every change goes to the settings controller at once; the job page saves that.
#pragma once

#include "ui/framework/controls/dialog.h"

INT_PTR CALLBACK JobNotesPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam);
void JobNotesPageCommand(Dialog page, WPARAM wParam, LPARAM lParam);
void JobNotesPageInit(Dialog page);
