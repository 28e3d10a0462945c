// The edits for the small lengths that place the image on the sheet. They hold inches or millimetres with two decimals,
// as the user's locale writes them, and are stepped with a scroll bar beside them.
//
//     FilterShiftEdit(page, IDC_FRONT_X, ShiftField::alignment, unit);        // on every notification of the edit
//     StepShiftEdit(page, IDC_FRONT_X, code, ShiftField::alignment, unit);    // on WM_VSCROLL
//     const float frontX = ReadShiftEdit(page, IDC_FRONT_X);
//
// An edit that is rewritten notifies its page again before these functions return.
#pragma once

#include "controller/controller_records.h"
#include "ui/framework/controls/dialog.h"

enum class ShiftField {
    alignment,  // of the whole job: 0.8 inch or 20.32 mm either way
    pageShift,  // of some pages: the same
    edgeErase,  // up to 1 inch or 25.4 mm
};

// The number with which the text begins, with a point or a comma; 0 when there is none.
float ReadShiftEdit(Dialog page, int edit);

// A text that is too long or no plain number gets a beep, and is replaced by what can be made of it. A number that is
// more than 0.01 beyond the limit is replaced by the limit in silence. Any other text stays as it was typed.
void FilterShiftEdit(Dialog page, int edit, ShiftField field, PlacementUnit unit);

// SB_LINEUP adds 0.01, SB_LINEDOWN takes it away; every code brings the value within its limits. Returns the new value.
float StepShiftEdit(Dialog page, int edit, WORD scrollCode, ShiftField field, PlacementUnit unit);

// A length that was given in the other unit.
float ConvertShiftTo(PlacementUnit unit, float length);

// What follows the caption of the fields' check box: " (0 .. 25.4mm)".
WideView ShiftRangeText(ShiftField field, PlacementUnit unit);
