/*
 * Keeps a check box, a number edit and its up-down control in step: setting the value or the
 * maximum ends in CheckedNumberEditRefresh, which enables the pair to match the box and corrects
 * the number.
 */
#include "ui/framework/controls/CheckedNumberEdit.h"

CheckedNumberEdit::CheckedNumberEdit(Dialog dialog, int checkBoxId, DWORD stringId, int editId, int upDownId)
    : dialog(dialog), checkBoxId(checkBoxId), stringId(stringId), editId(editId), upDownId(upDownId) {
    CheckedNumberEditSetRange(*this, maximum, minimum);
}

void CheckedNumberEditSetRange(const CheckedNumberEdit& edit, DWORD maximum, DWORD minimum) {
    // UDM_SETRANGE takes the upper limit in the low word and 16 bits for each.
    edit.dialog[edit.upDownId].send(UDM_SETRANGE, 0, MAKELPARAM(maximum, minimum));
}

void CheckedNumberEditEnable(const CheckedNumberEdit& edit, bool enabled) {
    edit.dialog.enable({edit.upDownId, edit.editId}, enabled);
}

void CheckedNumberEditSetMaximum(CheckedNumberEdit& edit, DWORD maximum) {
    edit.maximum = maximum;
    CheckedNumberEditSetRange(edit, edit.maximum, edit.minimum);
    CheckedNumberEditRefresh(edit);
}

void CheckedNumberEditSetValue(const CheckedNumberEdit& edit, DWORD value) {
    SetDlgItemInt(edit.dialog, edit.editId, value, FALSE);
    CheckedNumberEditRefresh(edit);
}

DWORD CheckedNumberEditGetValue(const CheckedNumberEdit& edit) { return edit.dialog[edit.editId].unsignedNumber(); }

void CheckedNumberEditRefresh(const CheckedNumberEdit& edit) {
    const bool counts = edit.dialog[edit.checkBoxId].isChecked();
    CheckedNumberEditEnable(edit, counts);
    const DWORD value = CheckedNumberEditGetValue(edit);
    // With 1 to 10, a 25 becomes 1, not 10, and so does an empty edit, which reads as 0.
    if (counts && (value < edit.minimum || value > edit.maximum))
        SetDlgItemInt(edit.dialog, edit.editId, edit.minimum, FALSE);
}
