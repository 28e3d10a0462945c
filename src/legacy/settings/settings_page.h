// The older page whose buttons save, load and restore all settings at once.
#pragma once

#include "ui/framework/controls/dialog.h"

INT_PTR CALLBACK SettingsPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam);
void SettingsPageCommand(Dialog page, WPARAM wParam, LPARAM lParam);
void SettingsPageInit(Dialog page);
