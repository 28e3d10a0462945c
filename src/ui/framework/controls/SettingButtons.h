// A row of icon buttons for a setting whose values count from 1: the first button stands for 1, the second for 2.
//
//     SettingButtons modes;
//     modes.init(page, IDC_MODE_LABEL, IDS_MODE, kModes);
//     if (const std::optional<DWORD> mode = modes.valueOf(clicked)) ...
//     modes.showValue(UiGetFeature(Setting::errorPage));
#pragma once

#include "ui/framework/controls/IconRadioGroup.h"

class SettingButtons {
  public:
    void init(Dialog page, int labelId, DWORD labelStringId, std::span<const IconChoice> choices) {
        UiIconRadioGroupInit(_group, page, labelId, labelStringId, choices);
        showValue(1);
    }

    // None for a control that is not one of the buttons.
    std::optional<DWORD> valueOf(int controlId) const {
        for (size_t index = 0; index < _group.buttons.size(); ++index)
            if (_group.buttons[index].controlId == controlId) return static_cast<DWORD>(index + 1);
        return std::nullopt;
    }
    DWORD value() const { return valueOf(UiIconRadioGroupGetSelected(_group)).value_or(1); }

    // An unknown value is shown as 1. Call it after every click, for a click releases the button that was held down.
    void showValue(LONG value) {
        const bool isKnown = value >= 1 && value <= std::ssize(_group.buttons);
        UiIconRadioGroupSelect(_group, _group.buttons.at(isKnown ? value - 1 : 0).controlId);
    }

    void show(bool shown) const {
        _group.dialog[_group.labelId].show(shown);
        for (const IconRadioButton& button : _group.buttons)
            _group.dialog[button.controlId].show(shown);
    }

  private:
    IconRadioGroup _group;
};
