// Edits for whole numbers and for lengths, which the user steps with a scroll bar beside them or with the keyboard: Up,
// Down, Page Up, Page Down, Home for the usual value and End for the largest.
//
//     UiMakeNumberEdit(dialog, IDC_WATERMARK_ANGLE, NumberField::angle);         // when the dialog opens
//     UiSpinIntEdit(dialog, code, IDC_WATERMARK_ANGLE, 0, 359);                  // on WM_VSCROLL
#pragma once

#include "pal/lengths.h"
#include "ui/framework/controls/dialog.h"

// Whole numbers

// What an edit holds decides the limits of its keys. Its id cannot: dialogs use the same ids for different things.
enum class NumberField : BYTE {
    copies = 1,
    zoom,        // percent
    imageScale,  // percent
    fontSize,    // points
    angle,       // degrees
    darkness,    // percent
    signaturePages,
    adjustment,   // contrast and brightness
    borderWidth,  // dots
};
struct NumberLimits {
    LONG minimum;
    LONG home;
    LONG maximum;
};
NumberLimits UiGetNumberLimits(const PrinterConfiguration& configuration, NumberField field);

void UiMakeNumberEdit(Dialog dialog, int id, NumberField field);
LRESULT CALLBACK PageNumberEditProc(HWND edit, UINT message, WPARAM wParam, LPARAM lParam);

// SB_LINEUP adds a step, SB_LINEDOWN takes one away; every code brings the value into its range. A step is 1, and 4 in
// an edit for signature pages.
void UiSpinIntEdit(Dialog dialog, WORD scrollCode, int id, LONG minimum, LONG maximum);

// Lengths, in 0.01 mm. They are shown as millimetres with one decimal or as inches with two.

// The unit that the user has chosen.
inline bool IsMetric(Dialog dialog) { return dialog.devmode().priv.extension.metric != 0; }

enum class LengthField : BYTE {
    bindingShift = 101,
    paperWidth,
    paperHeight,
    position,  // of a watermark
    leftMargin,
    rightMargin,
    topMargin,
    bottomMargin,
    bookletMargin,

    // No lengths, but hundredths with one decimal shown, whatever unit the user has chosen
    halftoneFrequency,
    halftoneAngle,
};
NumberLimits UiGetLengthLimits(const SheetContext& sheet, LengthField field, bool metric);

void UiMakeLengthEdit(Dialog dialog, int id, LengthField field);
LRESULT CALLBACK PageLengthEditProc(HWND edit, UINT message, WPARAM wParam, LPARAM lParam);

// A step is 0.1 mm or 0.1 inch.
void UiSpinLengthEdit(Dialog dialog, WORD scrollCode, int id, LONG minimum, LONG maximum, bool metric);

// 0 for a text that is no number, -2 without a window.
LONG UiGetLengthEditValue(Dialog dialog, int id, bool metric);
void UiSetLengthEditValue(Dialog dialog, int id, LONG length, bool metric,
                          LengthRounding rounding = LengthRounding::nearest);

struct TypedLength {
    LONG whole = 0;
    LONG fraction = 0;      // tenths of a millimetre, or hundredths of an inch
    bool negative = false;  // never of 0
};
TypedLength UiParseLengthText(WideView text, WideView separator, bool metric);
