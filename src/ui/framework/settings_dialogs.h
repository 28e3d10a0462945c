// The dialogs in which the user names a file of saved settings, or chooses one. Neither touches the file.
// They serve an older page, which no sheet shows.
#pragma once

#include "ui/framework/controls/dialog.h"

struct SettingsFileChoice {
    WideText name;
    WideText path;
};

// None when the user cancels.
std::optional<SettingsFileChoice> SettingsAskForName(Dialog page);  // with the path for a new file
std::optional<SettingsFileChoice> SettingsAskForFile(Dialog page);

// Their argument is the SettingsFileChoice to fill. They end with 1, or with 0 when cancelled.
INT_PTR CALLBACK SettingsSaveDlgProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);
INT_PTR CALLBACK SettingsLoadDlgProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);
