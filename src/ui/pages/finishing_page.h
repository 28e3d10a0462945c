// The finishing page: where the sheets go and in which order, and how they are stapled, trimmed and punched. Every
// change goes to the settings controller at once; the job page saves that.
#pragma once

#include "ui/framework/controls/dialog.h"

INT_PTR CALLBACK FinishingPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam);
void FinishingPageOnCommand(Dialog page, WPARAM wParam, LPARAM lParam);
void FinishingPageInit(Dialog page);
