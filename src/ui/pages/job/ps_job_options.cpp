/*
 * Runs the dialog of PostScript options, whose values live in two places: the DEVMODE and, for the
 * boxes in kSavedBoxes, the job's settings too. On opening, the controls are filled from the
 * DEVMODE, the saved boxes are then set from the job's settings, and a copy of the DEVMODE is
 * kept. Defaults builds a new DEVMODE and shows it, OK stores flags, adjustments and halftone
 * screen and saves the boxes with the job, and Cancel restores the copy. The pass-through box is
 * the exception: a click saves it at once, and Cancel does not take that back.
 */
#include "ui/pages/job/ps_job_options.h"

#include <algorithm>

#include "controller/facade/job_settings.h"
#include "driver/devmode/devmode_default.h"
#include "ids/page_texts.h"
#include "ids/ps_job_options.h"
#include "ui/framework/controls/lists.h"
#include "ui/framework/controls/number_edits.h"
#include "ui/framework/routing.h"
#include "ui/pages/job/postscript_controls.h"

namespace {

constexpr ComboRow kLevels[] = {{kAlways, IDS_PSJOB_LEVEL_2, 2}, {kAlways, IDS_PSJOB_LEVEL_3, 3}};
constexpr ComboRow kFormats[] = {
    {kAlways, IDS_PSJOB_FORMAT_STANDARD, 0},
    {kAlways, IDS_PSJOB_FORMAT_ENCAPSULATED, LanguageFeature::encapsulated},
    {kAlways, IDS_PSJOB_FORMAT_STRUCTURED, LanguageFeature::structured},
};

constexpr PostScriptFlagControls kFlags = {
    .format = IDC_PSJOB_FORMAT,
    .mirror = IDC_PSJOB_MIRROR,
    .negative = IDC_PSJOB_NEGATIVE,
    .controlDBefore = IDC_PSJOB_CONTROL_D_BEFORE,
    .controlDAfter = IDC_PSJOB_CONTROL_D_AFTER,
    .compression = IDC_PSJOB_COMPRESSION,
    .passThrough = IDC_PSJOB_PASS_THROUGH,
    .errorPage = IDC_PSJOB_ERROR_PAGE,
};

// In hundredths, so 4.0 lines per inch. The limits after the control ids below are in the same
// unit: 60000 is 600.0, and an angle goes from 0 to 360.0.
constexpr LONG kLowestFrequency = 400;
constexpr HalftoneControls kHalftone = {
    .printerScreen = IDC_PSJOB_PRINTER_SCREEN,
    .userScreen = IDC_PSJOB_USER_SCREEN,
    .frequency = {IDC_PSJOB_FREQUENCY_LABEL, IDC_PSJOB_FREQUENCY, IDC_PSJOB_FREQUENCY_SPIN, kLowestFrequency,
                  kHighestHalftoneFrequency},
    .angle = {IDC_PSJOB_ANGLE_LABEL, IDC_PSJOB_ANGLE, IDC_PSJOB_ANGLE_SPIN, 0, kLargestHalftoneAngle},
};

// Boxes that are also saved with the job's settings. When the dialog opens, those count.
// clang-format off
constexpr struct SavedBox {
    int box;
    DWORD setting;
    // The bits to add for either state of the box. Compression checked adds nothing, while
    // compression cleared adds noImageCompression.
    DWORD flagWhenChecked, flagWhenClear;
} kSavedBoxes[] = {
    {IDC_PSJOB_CONTROL_D_BEFORE, Setting::controlDBefore,   LanguageFeature::controlDBefore, 0},
    {IDC_PSJOB_CONTROL_D_AFTER,  Setting::controlDAfter,    LanguageFeature::controlDAfter,  0},
    {IDC_PSJOB_COMPRESSION,      Setting::imageCompression, 0, LanguageFeature::noImageCompression},
    {IDC_PSJOB_PASS_THROUGH,     Setting::passThrough,      0, LanguageFeature::noPassThrough},
    {IDC_PSJOB_ERROR_PAGE,       Setting::postScriptErrors, 0, LanguageFeature::noErrorPage},
};

constexpr struct Adjustment {
    int edit, spinBar;
    SHORT PrivateDevmode::*field;
} kAdjustments[] = {
    {IDC_PSJOB_CONTRAST,   IDC_PSJOB_CONTRAST_SPIN,   &PrivateDevmode::sContrast},
    {IDC_PSJOB_BRIGHTNESS, IDC_PSJOB_BRIGHTNESS_SPIN, &PrivateDevmode::sBrightness},
};
// clang-format on
constexpr LONG kLargestAdjustment = 50;
constexpr DWORD kLongestAdjustment = 3;  // "-50"

struct OptionsState {
    DriverDevmode former;  // for Cancel
};

void SetTexts(Dialog dialog) {
    dialog.setTitle(IDS_PSJOB_TITLE);
    dialog.setOwnTexts({IDC_PSJOB_LANGUAGE_GROUP});
    dialog.setTexts({{IDC_PSJOB_CONTROL_D_GROUP, IDS_PSJOB_CONTROL_D},
                     {IDC_PSJOB_CONTROL_D_BEFORE, IDS_PSJOB_CONTROL_D_BEFORE},
                     {IDC_PSJOB_CONTROL_D_AFTER, IDS_PSJOB_CONTROL_D_AFTER},
                     {IDC_PSJOB_EFFECTS_GROUP, IDS_PSJOB_EFFECTS},
                     {IDC_PSJOB_MIRROR, IDS_PSJOB_MIRROR},
                     {IDC_PSJOB_NEGATIVE, IDS_PSJOB_NEGATIVE},
                     {IDC_PSJOB_SPECIAL_GROUP, IDS_PSJOB_SPECIAL},
                     {IDC_PSJOB_COMPRESSION, IDS_PSJOB_COMPRESSION},
                     {IDC_PSJOB_ERROR_PAGE, IDS_PSJOB_ERROR_PAGE},
                     {IDC_PSJOB_PASS_THROUGH, IDS_PSJOB_PASS_THROUGH},
                     {IDC_PSJOB_ADJUST_GROUP, IDS_PSJOB_ADJUST},
                     {IDC_PSJOB_HALFTONE_GROUP, IDS_PSJOB_HALFTONE},
                     {IDC_PSJOB_PRINTER_SCREEN, IDS_PSJOB_PRINTER_SCREEN},
                     {IDC_PSJOB_USER_SCREEN, IDS_PSJOB_USER_SCREEN},
                     {IDC_PSJOB_DEFAULTS, IDS_BUTTON_DEFAULTS},
                     {IDC_PSJOB_OK, IDS_BUTTON_OK},
                     {IDC_PSJOB_CANCEL, IDS_BUTTON_CANCEL}});
    dialog.setLabels({{IDC_PSJOB_LEVEL_LABEL, IDS_PSJOB_LEVEL},
                      {IDC_PSJOB_FORMAT_LABEL, IDS_PSJOB_FORMAT},
                      {IDC_PSJOB_CONTRAST_LABEL, IDS_PSJOB_CONTRAST},
                      {IDC_PSJOB_BRIGHTNESS_LABEL, IDS_PSJOB_BRIGHTNESS},
                      {IDC_PSJOB_SCREEN_LABEL, IDS_PSJOB_SCREEN},
                      {IDC_PSJOB_FREQUENCY_LABEL, IDS_PSJOB_FREQUENCY},
                      {IDC_PSJOB_ANGLE_LABEL, IDS_PSJOB_ANGLE}});
}

// The halftone screen is a parameter because OnDefaults shows HalftoneScreen{}, whatever the new
// DEVMODE says about it.
void ShowSettings(Dialog dialog, const HalftoneScreen& screen) {
    const PrivateDevmode& settings = dialog.devmode().priv;
    dialog.comboBox(IDC_PSJOB_LEVEL).selectData(settings.sLanguageLevel);
    ShowPostScriptFlags(dialog, kFlags);
    for (const Adjustment& adjustment : kAdjustments)
        dialog[adjustment.edit].setNumber(settings.*adjustment.field);
    ShowHalftoneScreen(dialog, kHalftone, screen);
}

void PsJobOptionsDialogInit(Dialog dialog) {
    SetTexts(dialog);
    UiFillComboFromTable(dialog, IDC_PSJOB_LEVEL, kLevels);
    UiFillComboFromTable(dialog, IDC_PSJOB_FORMAT, kFormats);
    for (const Adjustment& adjustment : kAdjustments) {
        dialog[adjustment.edit].limitText(kLongestAdjustment);
        UiMakeNumberEdit(dialog, adjustment.edit, NumberField::adjustment);
    }
    InitHalftoneEdits(dialog, kHalftone);

    PrivateDevmode& settings = dialog.devmode().priv;
    ShowSettings(dialog, HalftoneScreenOf(settings));
    for (const SavedBox& saved : kSavedBoxes) {
        // Only the value 1 counts as on. It overrules what ShowSettings has just put into the box,
        // so this loop has to follow that call.
        const bool on = UiGetFeature(saved.setting) == 1;
        dialog[saved.box].check(on);
        settings.ulLanguageFeatures |= on ? saved.flagWhenChecked : saved.flagWhenClear;
    }
    // The copy is taken after the loop, so Cancel brings back a DEVMODE with the flags that the
    // job's settings have added, not the one from before the dialog.
    dialog.state<OptionsState>().former = dialog.devmode();
    dialog.centerOnSheet();
}

void Store(Dialog dialog) {
    StorePostScriptFlags(dialog, kFlags);
    for (const SavedBox& saved : kSavedBoxes)
        UiSetOption(saved.setting, dialog[saved.box].isChecked());
    for (const Adjustment& adjustment : kAdjustments)
        dialog.devmode().priv.*adjustment.field = static_cast<SHORT>(dialog[adjustment.edit].number());
    StoreHalftoneScreen(dialog, kHalftone);
}

void OnDefaults(Dialog dialog) {
    // The whole DEVMODE is replaced, including what this dialog does not show. The job's settings
    // are untouched until OK, and Cancel can still bring back the former DEVMODE.
    dialog.devmode() =
        DevmodeBuildDefault(dialog.config(), FieldText(dialog.sheet().printerName), PresetSettings::none);
    ShowSettings(dialog, HalftoneScreen{});
}

// The pass-through box has counted since its click.
void OnCancel(Dialog dialog) {
    // The copy has to be restored first, as it would overwrite the flag set below. If the user has
    // cleared the box by a click, the setting is no longer 1, and the next step sets noPassThrough
    // whatever the copy holds.
    dialog.devmode() = dialog.state<OptionsState>().former;
    SetFlag(dialog.devmode().priv.ulLanguageFeatures, LanguageFeature::noPassThrough,
            UiGetFeature(Setting::passThrough) != 1);
}

void KeepAdjustmentWithinLimits(const Control& edit) {
    // 99 becomes 50 and -60 becomes -50. A number within the range is not retyped, so a correction
    // does not set off another one.
    const LONG value = std::clamp<LONG>(edit.number(), -kLargestAdjustment, kLargestAdjustment);
    if (value != edit.number()) edit.retype(value);
}

bool PsJobOptionsDialogCommand(Dialog dialog, WPARAM wParam, LPARAM) {
    switch (const int id = LOWORD(wParam)) {
        case IDC_PSJOB_OK:
            Store(dialog);
            dialog.end(TRUE);
            return true;
        case IDC_PSJOB_CANCEL:
        // Windows sends IDCANCEL for the Esc key, which has to undo the changes just as the button
        // does.
        case IDCANCEL:
            OnCancel(dialog);
            dialog.end(FALSE);
            return true;
        case IDC_PSJOB_DEFAULTS:
            OnDefaults(dialog);
            return true;
        case IDC_PSJOB_PASS_THROUGH:
            // Saved without waiting for OK. The flag in the DEVMODE follows when the dialog
            // closes, in Store or in OnCancel.
            UiSetOption(Setting::passThrough, dialog[id].isChecked());
            return true;
        case IDC_PSJOB_CONTRAST:
        case IDC_PSJOB_BRIGHTNESS:
            if (HIWORD(wParam) == EN_CHANGE) KeepAdjustmentWithinLimits(dialog[id]);
            return true;
        default:
            // The halftone controls pick out their own commands. The result is false even when one
            // of them was meant.
            OnHalftoneCommand(dialog, kHalftone, wParam);
            return false;
    }
}

void PsJobOptionsDialogOnVScroll(Dialog dialog, WORD code, int barId) {
    for (const Adjustment& adjustment : kAdjustments)
        if (barId == adjustment.spinBar)
            UiSpinIntEdit(dialog, code, adjustment.edit, -kLargestAdjustment, kLargestAdjustment);
    // A bar belongs to one of the two groups at most, and OnHalftoneScroll ignores bars that it
    // does not know, so it can be called without a test.
    OnHalftoneScroll(dialog, kHalftone, code, barId);
}

}  // namespace

INT_PTR CALLBACK PsJobOptionsDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr DialogRouting routing = {.onInit = PsJobOptionsDialogInit,
                                              .onCommand = PsJobOptionsDialogCommand,
                                              .onVScroll = PsJobOptionsDialogOnVScroll};
    return RouteDialogMessage(routing, dialog, message, wParam, lParam);
}
