// Small operations on the controls of a dialog, by their ids. A missing control is harmless.
#pragma once

#include "ui/framework/controls/dialog.h"

// What Control and Dialog are made of.
bool UiIsButtonChecked(HWND dialog, int id);
void UiSetButtonCheck(HWND dialog, int id, bool checked);
bool UiEnableControl(HWND dialog, bool enabled, int id);  // whether it was disabled before
void UiShowControl(HWND dialog, int id, int showCommand);
void UiSetControlTextFromResource(Dialog dialog, int id, DWORD stringId);

// Moves a control and shows it: dx pixels right of an edge of one control, dy pixels below another.
enum class Edge { left, right };
constexpr LONG kSameTop = -777;  // as dy: level with that control
void UiPlaceControlRelative(Dialog dialog, int id, int horizontalId, int verticalId, LONG dx, LONG dy, Edge edge);

// Pixels from the top left corner of the parent, which for a modal dialog is the sheet.
constexpr LONG kCentered = -1;
namespace DialogTop {
enum : LONG { highest = 25, high = 30, raised = 60, usual = 80 };
}
bool UiCenterWindowInParent(HWND window, LONG x, LONG y);

// Gives an icon control its icon, for the time when it has something to say.
void UiHideIconControl(Dialog dialog, int id, HICON icon);

// Has the dialog paint the control's area anew before the call returns.
bool UiInvalidateControl(Dialog dialog, int id);
bool PageRedrawIfEnabled(const SheetContext& sheet, Slot slot, int id);

constexpr UINT kSimpleBeep = 0xFFFFFFFF;  // for MessageBeep, when an edit refuses what was typed

// Numbers with two decimals, as the user's locale writes them.
void UiSetFloatText(Dialog dialog, int id, float value);

// Nothing in the driver calls what follows.
bool UiLocaleUsesDecimalComma();
