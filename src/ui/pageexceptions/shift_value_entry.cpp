#include "ui/pageexceptions/shift_value_entry.h"

#include "ids/exceptions_page.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/pages/shift_entry.h"

namespace {

constexpr struct ShiftEdit {
    int edit;
    int bar;
    int follower = 0;  // the edit of the back that can take its value
} kShiftEdits[] = {
    {IDC_EXC_FRONT_X, IDC_EXC_FRONT_X_SCROLL, IDC_EXC_BACK_X},
    {IDC_EXC_FRONT_Y, IDC_EXC_FRONT_Y_SCROLL, IDC_EXC_BACK_Y},
    {IDC_EXC_BACK_X, IDC_EXC_BACK_X_SCROLL},
    {IDC_EXC_BACK_Y, IDC_EXC_BACK_Y_SCROLL},
};

}  // namespace

void PageExceptionFilterShiftEdit(PageExceptionEditor& editor, int edit) {
    const Dialog page = editor.page;
    FilterShiftEdit(page, edit, ShiftField::pageShift, editor.shift.unit());
    for (const ShiftEdit& field : kShiftEdits)
        if (field.edit == edit && field.follower && page[IDC_EXC_BACK_AS_FRONT].isChecked())
            UiSetFloatText(page, field.follower, ReadShiftEdit(page, edit));
    page[IDC_EXC_SHIFT_APPLY].enable(page[IDC_EXC_SHIFT].isChecked());  // the edits are also cleared while it is off
}

// The edit's notification of its new text does the rest.
void PageExceptionStepShiftValue(PageExceptionEditor& editor, WORD scrollCode, int bar) {
    for (const ShiftEdit& field : kShiftEdits)
        if (field.bar == bar)
            StepShiftEdit(editor.page, field.edit, scrollCode, ShiftField::pageShift, editor.shift.unit());
}
