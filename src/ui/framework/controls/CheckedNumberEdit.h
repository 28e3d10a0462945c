// A number edit with an up-down control that counts only while a check box is checked. No page has one so far.
#pragma once

#include "ui/framework/controls/dialog.h"

struct CheckedNumberEdit {
    CheckedNumberEdit(Dialog dialog, int checkBoxId, DWORD stringId, int editId, int upDownId);

    Dialog dialog;
    int checkBoxId;
    DWORD stringId;
    int editId;
    int upDownId;
    DWORD minimum = 1;
    DWORD maximum = 32767;
};

void CheckedNumberEditSetRange(const CheckedNumberEdit& edit, DWORD maximum, DWORD minimum);  // of the up-down control
void CheckedNumberEditEnable(const CheckedNumberEdit& edit, bool enabled);
void CheckedNumberEditSetMaximum(CheckedNumberEdit& edit, DWORD maximum);
void CheckedNumberEditSetValue(const CheckedNumberEdit& edit, DWORD value);
DWORD CheckedNumberEditGetValue(const CheckedNumberEdit& edit);

// Follows the check box. While that is checked, a value out of range becomes the minimum.
void CheckedNumberEditRefresh(const CheckedNumberEdit& edit);
