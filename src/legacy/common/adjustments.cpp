#include "legacy/common/adjustments.h"

#include <algorithm>

#include "ids/adjustments.h"
#include "ui/framework/controls/number_edits.h"

namespace {

constexpr struct Adjustment {
    int label, edit, spinBar;
    SHORT PrivateDevmode::*field;
} kAdjustments[] = {
    {IDC_ADJUST_BRIGHTNESS_LABEL, IDC_ADJUST_BRIGHTNESS, IDC_ADJUST_BRIGHTNESS_SPIN, &PrivateDevmode::sBrightness},
    {IDC_ADJUST_CONTRAST_LABEL, IDC_ADJUST_CONTRAST, IDC_ADJUST_CONTRAST_SPIN, &PrivateDevmode::sContrast},
};

NumberLimits Limits(Dialog dialog) { return UiGetNumberLimits(dialog.config(), NumberField::adjustment); }

SHORT ValueOf(Dialog dialog, const Adjustment& adjustment) {
    const NumberLimits limits = Limits(dialog);
    return static_cast<SHORT>(std::clamp(dialog[adjustment.edit].number(), limits.minimum, limits.maximum));
}

void KeepWithinLimits(Dialog dialog, const Adjustment& adjustment) {
    const Control edit = dialog[adjustment.edit];
    const SHORT value = ValueOf(dialog, adjustment);
    if (value != edit.number()) edit.retype(value);
}

}  // namespace

void InitAdjustments(Dialog dialog, DWORD longestText) {
    dialog.setOwnTexts({IDC_ADJUST_GROUP});
    for (const Adjustment& adjustment : kAdjustments) {
        dialog.setOwnLabels({adjustment.label});
        dialog[adjustment.edit].limitText(longestText);
        UiMakeNumberEdit(dialog, adjustment.edit, NumberField::adjustment);
        dialog[adjustment.edit].setNumber(dialog.devmode().priv.*adjustment.field);
    }
}

void OnAdjustmentCommand(Dialog dialog, WPARAM command) {
    for (const Adjustment& adjustment : kAdjustments)
        if (command == MAKEWPARAM(adjustment.edit, EN_CHANGE)) KeepWithinLimits(dialog, adjustment);
}

void OnAdjustmentScroll(Dialog dialog, WORD code, int barId) {
    const NumberLimits limits = Limits(dialog);
    for (const Adjustment& adjustment : kAdjustments)
        if (barId == adjustment.spinBar) UiSpinIntEdit(dialog, code, adjustment.edit, limits.minimum, limits.maximum);
}

bool AdjustmentsDiffer(Dialog dialog) {
    return std::ranges::any_of(kAdjustments, [&](const Adjustment& adjustment) {
        return ValueOf(dialog, adjustment) != dialog.devmode().priv.*adjustment.field;
    });
}

void StoreAdjustments(Dialog dialog) {
    for (const Adjustment& adjustment : kAdjustments)
        dialog.devmode().priv.*adjustment.field = ValueOf(dialog, adjustment);
}
