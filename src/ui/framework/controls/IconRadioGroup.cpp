/*
 * Makes a row of push buttons act as one choice. Initializing a group loads two icons for each
 * button and, where it has a string, sets its name; UiIconRadioGroupSelect then gives the buttons
 * their icon and pressed look and writes the label. The selection is held in the buttons' own
 * flags, which ShowIcon sets, so the getters and the label text read it from there and not from
 * the windows. After initializing, nothing is selected until a select call.
 */
#include "ui/framework/controls/IconRadioGroup.h"

#include <algorithm>

#include "pal/containers.h"

namespace {

constexpr size_t kMostButtons = 10;

HICON LoadSharedIcon(Dialog dialog, WORD id) {
    // An empty dialog has no sheet to take the resources from.
    if (!dialog) return nullptr;
    return static_cast<HICON>(
        LoadImageW(dialog.sheet().hResources, MAKEINTRESOURCEW(id), IMAGE_ICON, 0, 0, LR_DEFAULTSIZE | LR_SHARED));
}

void ShowIcon(IconRadioButton& button, bool selected) {
    const HICON icon = selected ? button.selectedIcon : button.unselectedIcon;
    button.dialog[button.controlId].send(BM_SETIMAGE, IMAGE_ICON, reinterpret_cast<LPARAM>(icon));
    button.selected = selected;
}

}  // namespace

void UiIconButtonInit(IconRadioButton& button, Dialog dialog, const IconChoice& choice) {
    button = {.dialog = dialog,
              .controlId = choice.controlId,
              .stringId = choice.stringId,
              .selectedIcon = LoadSharedIcon(dialog, choice.selectedIconId),
              .unselectedIcon = LoadSharedIcon(dialog, choice.unselectedIconId)};
    if (choice.stringId) dialog[choice.controlId].setText(dialog.plainString(choice.stringId));
}

void UiIconButtonSetSelected(IconRadioButton& button) { ShowIcon(button, true); }
void UiIconButtonSetUnselected(IconRadioButton& button) { ShowIcon(button, false); }

void UiIconButtonSetState(IconRadioButton& button, bool on) {
    ShowIcon(button, on);
    button.dialog[button.controlId].send(BM_SETSTATE, on);
}

void UiIconRadioGroupInit(IconRadioGroup& group, Dialog dialog, int labelId, DWORD labelStringId,
                          std::span<const IconChoice> choices) {
    // Assigning afresh drops the buttons of an earlier call.
    group = {dialog, labelId, labelStringId, {}};
    for (const IconChoice& choice : choices)
        UiIconRadioGroupAddButton(group, choice);
}

LONG UiIconRadioGroupAddButton(IconRadioGroup& group, const IconChoice& choice) {
    // Checked before the vector grows, so a refused button leaves the group as it was.
    if (group.buttons.size() == kMostButtons) return -1;
    UiIconButtonInit(group.buttons.emplace_back(), group.dialog, choice);
    return 0;
}

LONG UiIconRadioGroupSelect(IconRadioGroup& group, int controlId) {
    // The flags are updated first, because the label is built from the button they mark.
    for (IconRadioButton& button : group.buttons)
        UiIconButtonSetState(button, button.controlId == controlId);
    const std::optional<WideText> label = group.labelStringId ? UiIconRadioGroupFormatLabel(group) : std::nullopt;
    if (!label) return -1;
    group.dialog[group.labelId].setText(*label);
    return 0;
}

int UiIconRadioGroupGetSelected(const IconRadioGroup& group) {
    const IconRadioButton* const button = UiIconRadioGroupFindSelected(group);
    return button ? UiIconButtonGetControlId(*button) : 0;
}

const IconRadioButton* UiIconRadioGroupFindSelected(const IconRadioGroup& group) {
    return FirstWhere(group.buttons, UiIconButtonIsSelected);
}

std::optional<WideText> UiIconRadioGroupFormatLabel(const IconRadioGroup& group) {
    const IconRadioButton* const button = UiIconRadioGroupFindSelected(group);
    const DWORD valueId = button ? UiIconButtonGetStringId(*button) : 0;
    // No selection and a selected button without a string end alike: no label is built, and the
    // old text stays.
    if (!valueId) return std::nullopt;
    return group.dialog.string(group.labelStringId) + TEXT(": ") + group.dialog.plainString(valueId);
}
