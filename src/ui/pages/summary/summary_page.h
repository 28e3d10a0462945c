// The summary page: all settings of the job in one list, and the user's templates.
#pragma once

#include "ui/framework/controls/dialog.h"

INT_PTR CALLBACK SummaryPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam);
void SummaryPageOnCommand(Dialog page, WPARAM wParam, LPARAM lParam);
void SummaryPageInit(Dialog page);
