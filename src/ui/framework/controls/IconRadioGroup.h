// A choice as a row of push buttons with icons. The selected one stays pressed, and a label says "Sides: Booklet".
//
//     constexpr IconChoice kPlaces[] = {{IDC_AT_START, IDS_AT_START, IDI_AT_START_ON, IDI_AT_START_OFF}, ...};
//     UiIconRadioGroupInit(page.state<JobInfoState>().place, page, IDC_PLACE_LABEL, IDS_PLACE, kPlaces);
#pragma once

#include "ui/framework/controls/dialog.h"

struct IconChoice {
    int controlId;  // a push button with BS_ICON
    DWORD stringId;
    WORD selectedIconId;
    WORD unselectedIconId;
};

struct IconRadioButton {
    Dialog dialog;
    int controlId = 0;
    DWORD stringId = 0;
    HICON selectedIcon = nullptr;  // shared: nobody destroys them
    HICON unselectedIcon = nullptr;
    bool selected = false;
};

// The button shows no icon until one of the three setters is called. Its string becomes its name for screen readers.
void UiIconButtonInit(IconRadioButton& button, Dialog dialog, const IconChoice& choice);
void UiIconButtonSetSelected(IconRadioButton& button);  // only the icon
void UiIconButtonSetUnselected(IconRadioButton& button);
void UiIconButtonSetState(IconRadioButton& button, bool on);  // the icon, and whether it is pressed
inline bool UiIconButtonIsSelected(const IconRadioButton& button) { return button.selected; }
inline int UiIconButtonGetControlId(const IconRadioButton& button) { return button.controlId; }
inline DWORD UiIconButtonGetStringId(const IconRadioButton& button) { return button.stringId; }

struct IconRadioGroup {
    Dialog dialog;
    int labelId = 0;
    DWORD labelStringId = 0;  // 0 keeps no label
    std::vector<IconRadioButton> buttons;
};

void UiIconRadioGroupInit(IconRadioGroup& group, Dialog dialog, int labelId, DWORD labelStringId,
                          std::span<const IconChoice> choices = {});
LONG UiIconRadioGroupAddButton(IconRadioGroup& group, const IconChoice& choice);  // 0, or -1 for an eleventh

// Returns 0 when the label was set, else -1. An id that no button has clears the selection.
LONG UiIconRadioGroupSelect(IconRadioGroup& group, int controlId);
int UiIconRadioGroupGetSelected(const IconRadioGroup& group);  // its control id; 0 for none
const IconRadioButton* UiIconRadioGroupFindSelected(const IconRadioGroup& group);
std::optional<WideText> UiIconRadioGroupFormatLabel(const IconRadioGroup& group);  // none for a button without string
