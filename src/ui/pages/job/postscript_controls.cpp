/*
 * Moves PostScript flags and a halftone screen between the DEVMODE and a dialog whose control ids
 * the caller passes in. For the flags one table drives both directions, so showing and storing use
 * the same rules. The halftone numbers pass through three forms: text with one decimal, hundredths
 * while they are checked, and tenths in the DEVMODE. A dialog calls InitHalftoneEdits when it
 * opens, and passes its commands and scrolling on so that the edits keep within their limits.
 */
#include "ui/pages/job/postscript_controls.h"

#include <algorithm>

#include "ui/framework/controls/number_edits.h"

namespace {

// clang-format off
constexpr struct FlagBox {
    int PostScriptFlagControls::*box;
    DWORD flag;
    bool setWhenChecked;
} kFlagBoxes[] = {
    {&PostScriptFlagControls::mirror,         LanguageFeature::mirror,             true},
    {&PostScriptFlagControls::negative,       LanguageFeature::negative,           true},
    {&PostScriptFlagControls::controlDBefore, LanguageFeature::controlDBefore,     true},
    {&PostScriptFlagControls::controlDAfter,  LanguageFeature::controlDAfter,      true},
    {&PostScriptFlagControls::compression,    LanguageFeature::noImageCompression, false},
    {&PostScriptFlagControls::passThrough,    LanguageFeature::noPassThrough,      false},
    {&PostScriptFlagControls::errorPage,      LanguageFeature::noErrorPage,        false},
};
// clang-format on

constexpr bool kOneDecimal = true;  // the metric form of a length edit
constexpr LONG kHundredthsInTenth = 10;
constexpr DWORD kLongestHalftoneText = 5;  // "600.0"
constexpr size_t kShortestWholeText = 3;   // "4.0"

LONG ValueOf(Dialog dialog, const HalftoneEdit& field) {
    return std::clamp(UiGetLengthEditValue(dialog, field.edit, kOneDecimal), field.minimum, field.maximum);
}

SHORT TenthsOf(Dialog dialog, const HalftoneEdit& field) {
    // The tenths fit a SHORT where the hundredths would not: 60000, for 600.0, becomes 6000.
    return static_cast<SHORT>(ValueOf(dialog, field) / kHundredthsInTenth);
}

void KeepWithinLimits(Dialog dialog, const HalftoneEdit& field) {
    const LONG value = ValueOf(dialog, field);
    // Text within the limits is not rewritten, so the caret stays put while the user types, and a
    // change notification caused by the rewriting finds nothing more to do.
    if (value == UiGetLengthEditValue(dialog, field.edit, kOneDecimal)) return;
    UiSetLengthEditValue(dialog, field.edit, value, kOneDecimal);
    dialog[field.edit].moveCaretToEnd();
}

// A "1" that is too small may yet become "150": it is left alone until the user goes on or leaves the edit.
void OnEditNotification(Dialog dialog, const HalftoneEdit& field, WORD code) {
    // From three characters on, a number is judged at once: where the limits are 4.0 and 600.0,
    // "700" becomes "600.0" and "3.0" becomes "4.0".
    const bool isWhole = dialog[field.edit].text().size() >= kShortestWholeText;
    if (code == EN_KILLFOCUS || (code == EN_CHANGE && isWhole)) KeepWithinLimits(dialog, field);
}

void EnableHalftoneEdits(Dialog dialog, const HalftoneControls& controls) {
    for (const HalftoneEdit& field : {controls.frequency, controls.angle})
        dialog.enable({field.label, field.edit, field.spinBar}, dialog[controls.userScreen].isChecked());
}

}  // namespace

void ShowPostScriptFlags(Dialog dialog, const PostScriptFlagControls& controls) {
    const DWORD flags = dialog.devmode().priv.ulLanguageFeatures;
    dialog.comboBox(controls.format).selectData(static_cast<LONG>(flags & LanguageFeature::kFormats));
    // Two truth values are compared: for compression, a clear noImageCompression gives false ==
    // false, and the box is checked.
    for (const FlagBox& row : kFlagBoxes)
        dialog[controls.*row.box].check(((flags & row.flag) != 0) == row.setWhenChecked);
}

void StorePostScriptFlags(Dialog dialog, const PostScriptFlagControls& controls) {
    DWORD& flags = dialog.devmode().priv.ulLanguageFeatures;
    const LONG format = dialog.comboBox(controls.format).selectedData();
    // The old format bits are cleared first, as the formats are alternatives. A negative item data
    // must not get in: -1 has all bits set and would raise every flag.
    flags = (flags & ~LanguageFeature::kFormats) | std::max<LONG>(format, 0);
    for (const FlagBox& row : kFlagBoxes)
        SetFlag(flags, row.flag, dialog[controls.*row.box].isChecked() == row.setWhenChecked);
}

HalftoneScreen HalftoneScreenOf(const PrivateDevmode& settings) {
    // StoreHalftoneScreen writes zeros for the printer's screen, so the stored numbers are of no
    // use then: the defaults, 60.0 and 45.0, stand ready in the edits instead.
    if (!settings.extension.bHTUser) return {};
    return {.isUsers = true,
            .frequency = settings.sHalftoneFrequency * kHundredthsInTenth,
            .angle = settings.sHalftoneAngle * kHundredthsInTenth};
}

void InitHalftoneEdits(Dialog dialog, const HalftoneControls& controls) {
    dialog[controls.frequency.edit].limitText(kLongestHalftoneText);
    dialog[controls.angle.edit].limitText(kLongestHalftoneText);
    UiMakeLengthEdit(dialog, controls.frequency.edit, LengthField::halftoneFrequency);
    UiMakeLengthEdit(dialog, controls.angle.edit, LengthField::halftoneAngle);
}

void ShowHalftoneScreen(Dialog dialog, const HalftoneControls& controls, const HalftoneScreen& screen) {
    dialog[controls.printerScreen].check(!screen.isUsers);
    dialog[controls.userScreen].check(screen.isUsers);
    UiSetLengthEditValue(dialog, controls.frequency.edit, screen.frequency, kOneDecimal);
    UiSetLengthEditValue(dialog, controls.angle.edit, screen.angle, kOneDecimal);
    // EnableHalftoneEdits reads the radio button, which must be set by now.
    EnableHalftoneEdits(dialog, controls);
}

void StoreHalftoneScreen(Dialog dialog, const HalftoneControls& controls) {
    PrivateDevmode& settings = dialog.devmode().priv;
    const bool isUsers = dialog[controls.userScreen].isChecked();
    settings.extension.bHTUser = isUsers;
    // TenthsOf clamps once more, so a number that is still half typed comes within the limits too:
    // "1" in a field that starts at 4.0 is stored as 40 tenths.
    settings.sHalftoneFrequency = isUsers ? TenthsOf(dialog, controls.frequency) : SHORT{0};
    settings.sHalftoneAngle = isUsers ? TenthsOf(dialog, controls.angle) : SHORT{0};
}

void OnHalftoneCommand(Dialog dialog, const HalftoneControls& controls, WPARAM command) {
    const int id = LOWORD(command);
    // No notification code is tested here, since enabling the edits again changes nothing.
    if (id == controls.printerScreen || id == controls.userScreen) EnableHalftoneEdits(dialog, controls);
    for (const HalftoneEdit& field : {controls.frequency, controls.angle})
        if (id == field.edit) OnEditNotification(dialog, field, HIWORD(command));
}

void OnHalftoneScroll(Dialog dialog, const HalftoneControls& controls, WORD code, int barId) {
    for (const HalftoneEdit& field : {controls.frequency, controls.angle})
        if (barId == field.spinBar)
            UiSpinLengthEdit(dialog, code, field.edit, field.minimum, field.maximum, kOneDecimal);
}
