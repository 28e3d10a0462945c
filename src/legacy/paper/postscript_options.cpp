/*
 * Edits the PostScript side of the settings in a modal dialog: scale, output format and flags,
 * contrast and brightness, and the halftone screen. The scale is handled here, while shared
 * helpers do the rest, told by two constant tables which controls to use. Initialization loads
 * everything from the settings, and OK writes it all back in one go without refusing anything.
 * Commands and scrolling are offered to each helper in turn.
 */
#include "legacy/paper/postscript_options.h"

#include <algorithm>

#include "ids/adjustments.h"
#include "ids/dialogs.h"
#include "ids/paper_page.h"
#include "ids/strings.h"
#include "ids/ticket_texts.h"
#include "legacy/common/adjustments.h"
#include "legacy/common/help_icons.h"
#include "ui/framework/controls/lists.h"
#include "ui/framework/controls/number_edits.h"
#include "ui/framework/routing.h"
#include "ui/pages/job/postscript_controls.h"

namespace {

constexpr int kHelpIcons[] = {IDC_OLDPS_NO_USER_SCREEN};

// Counts characters, not digits, and serves both the scale and the adjustments. The minus sign
// takes one, so "-50" fits and "-100" would not.
constexpr DWORD kLongestNumber = 3;  // "400", "-50"

// The values are the feature bits themselves, with 0 for none of them, so the list allows one
// format at a time.
constexpr ComboRow PostScriptOutputTable[] = {
    {kAlways, IDS_PT_PS_NORMAL, 0},
    {kAlways, IDS_PT_PS_ENCAPSULATED, LanguageFeature::encapsulated},
    {kAlways, IDS_PT_PS_TAGGED_BINARY, LanguageFeature::taggedBinary},
    {kAlways, IDS_PT_PS_STRUCTURED, LanguageFeature::structured},
};

// Mirror and negative have the same control ids as in the paper options. That works because ids
// need to be unique only within one dialog.
constexpr PostScriptFlagControls kFlags = {.format = IDC_OLDPS_FORMAT,
                                           .mirror = IDC_OPTIONS_MIRROR,
                                           .negative = IDC_OPTIONS_NEGATIVE,
                                           .controlDBefore = IDC_OLDPS_CONTROL_D_BEFORE,
                                           .controlDAfter = IDC_OLDPS_CONTROL_D_AFTER,
                                           .compression = IDC_OLDPS_COMPRESSION,
                                           .passThrough = IDC_OLDPS_PASS_THROUGH,
                                           .errorPage = IDC_OLDPS_ERROR_PAGE};

constexpr HalftoneControls kScreen = {
    .printerScreen = IDC_OLDPS_PRINTER_SCREEN,
    .userScreen = IDC_OLDPS_USER_SCREEN,
    .frequency = {IDC_OLDPS_FREQUENCY_LABEL, IDC_OLDPS_FREQUENCY, IDC_OLDPS_FREQUENCY_SPIN, 0,
                  kHighestHalftoneFrequency},
    .angle = {IDC_OLDPS_ANGLE_LABEL, IDC_OLDPS_ANGLE, IDC_OLDPS_ANGLE_SPIN, 0, kLargestHalftoneAngle}};

// The limits depend on the printer, so they are asked for at each use instead of being kept.
NumberLimits ScaleLimits(Dialog dialog) { return UiGetNumberLimits(dialog.config(), NumberField::zoom); }

void InitScale(Dialog dialog) {
    dialog[IDC_OLDPS_SCALE].limitText(kLongestNumber);
    UiMakeNumberEdit(dialog, IDC_OLDPS_SCALE, NumberField::zoom);
    dialog[IDC_OLDPS_SCALE].setNumber(dialog.devmode().pub.dmScale);
    // The scale is shown in any case but can be edited only where the public scale is applied.
    dialog.enable({IDC_OLDPS_SCALE_LABEL, IDC_OLDPS_SCALE, IDC_OLDPS_SCALE_SPIN, IDC_PAPER_PERCENT},
                  IsPublicScaleApplied(dialog.devmode()));
}

// A scale that the user could not edit is not held to the limits.
void StoreScale(Dialog dialog) {
    const Control edit = dialog[IDC_OLDPS_SCALE];
    const NumberLimits limits = ScaleLimits(dialog);
    DWORD scale = edit.unsignedNumber();
    // With limits of 25 and 400, for example, an entry of 10 is stored as 25 and one of 500 as
    // 400, without a message. A disabled edit still holds the number InitScale put there, which
    // goes back as it is.
    if (edit.isEnabled()) scale = std::clamp<DWORD>(scale, limits.minimum, limits.maximum);
    dialog.devmode().pub.dmScale = static_cast<SHORT>(scale);
}

// Of the screen's controls, those that only this dialog has.
void FollowScreen(Dialog dialog) {
    // The button is read, not the settings, so this works both at the start and after a click. The
    // icon is offered while the user's own screen is not chosen.
    const bool isUsers = dialog[IDC_OLDPS_USER_SCREEN].isChecked();
    dialog.enable({IDC_OLDPS_FREQUENCY_UNIT, IDC_OLDPS_ANGLE_UNIT}, isUsers);
    dialog[IDC_OLDPS_NO_USER_SCREEN].offer(!isUsers);
}

void InitScreen(Dialog dialog) {
    InitHalftoneEdits(dialog, kScreen);
    // Must check the right button before FollowScreen reads it.
    ShowHalftoneScreen(dialog, kScreen, HalftoneScreenOf(dialog.devmode().priv));
    FollowScreen(dialog);
}

void MakeReadOnly(Dialog dialog) {
    // Lists the controls one by one, so a new input has to be added here too. OK and Cancel are
    // not among them and go on working.
    dialog.enable(
        {IDC_OLDPS_FORMAT,          IDC_OLDPS_SCALE,          IDC_OLDPS_SCALE_SPIN,     IDC_OLDPS_CONTROL_D_BEFORE,
         IDC_OLDPS_CONTROL_D_AFTER, IDC_OPTIONS_MIRROR,       IDC_OPTIONS_NEGATIVE,     IDC_OLDPS_COMPRESSION,
         IDC_OLDPS_PASS_THROUGH,    IDC_OLDPS_ERROR_PAGE,     IDC_OLDPS_PRINTER_SCREEN, IDC_OLDPS_USER_SCREEN,
         IDC_OLDPS_FREQUENCY,       IDC_OLDPS_FREQUENCY_SPIN, IDC_OLDPS_ANGLE,          IDC_OLDPS_ANGLE_SPIN,
         IDC_ADJUST_CONTRAST,       IDC_ADJUST_CONTRAST_SPIN, IDC_ADJUST_BRIGHTNESS,    IDC_ADJUST_BRIGHTNESS_SPIN},
        false);
}

void PostScriptOptionsDlgInit(Dialog dialog) {
    HideHelpIcons(dialog, kHelpIcons);
    dialog.setTitle(IDS_OLDPS_TITLE);
    dialog.setTexts({{IDC_OLDPS_OK, IDS_OK}, {IDC_CANCEL, IDS_CANCEL}});
    dialog.setOwnLabels({IDC_OLDPS_FORMAT_LABEL, IDC_OLDPS_SCALE_LABEL, IDC_OLDPS_SCREEN_LABEL,
                         IDC_OLDPS_FREQUENCY_LABEL, IDC_OLDPS_ANGLE_LABEL});
    dialog.setOwnTexts({IDC_OLDPS_OUTPUT_GROUP, IDC_PAPER_PERCENT, IDC_OLDPS_CONTROL_D_GROUP,
                        IDC_OLDPS_CONTROL_D_BEFORE, IDC_OLDPS_CONTROL_D_AFTER, IDC_OLDPS_EFFECTS_GROUP,
                        IDC_OPTIONS_MIRROR, IDC_OPTIONS_NEGATIVE, IDC_OLDPS_SPECIAL_GROUP, IDC_OLDPS_COMPRESSION,
                        IDC_OLDPS_PASS_THROUGH, IDC_OLDPS_ERROR_PAGE, IDC_OLDPS_SCREEN_GROUP, IDC_OLDPS_PRINTER_SCREEN,
                        IDC_OLDPS_USER_SCREEN, IDC_OLDPS_FREQUENCY_UNIT, IDC_OLDPS_ANGLE_UNIT});
    InitScale(dialog);
    // The format list needs its rows before ShowPostScriptFlags can show the stored format in it.
    UiFillComboFromTable(dialog, IDC_OLDPS_FORMAT, PostScriptOutputTable);
    ShowPostScriptFlags(dialog, kFlags);
    InitAdjustments(dialog, kLongestNumber);
    InitScreen(dialog);
    // Must follow the other steps, because InitScale and InitScreen enable controls according to
    // the settings and would undo it.
    if (dialog.sheet().noPermission) MakeReadOnly(dialog);
    dialog.centerOnSheet();
}

bool PostScriptOptionsDlgCommand(Dialog dialog, WPARAM wParam, LPARAM) {
    switch (wParam) {
        case MAKEWPARAM(IDC_OLDPS_OK, BN_CLICKED):
            StoreScale(dialog);
            StorePostScriptFlags(dialog, kFlags);
            StoreAdjustments(dialog);
            StoreHalftoneScreen(dialog, kScreen);
            dialog.end(TRUE);
            // Returns at once, so the helpers below do not see the OK of a dialog that has ended.
            return true;
        case MAKEWPARAM(IDC_OLDPS_PRINTER_SCREEN, BN_CLICKED):
        case MAKEWPARAM(IDC_OLDPS_USER_SCREEN, BN_CLICKED):
            FollowScreen(dialog);
            break;
    }
    // The two screen buttons get here as well: FollowScreen handles just the units and the icon,
    // and the rest is left to the helper.
    OnHalftoneCommand(dialog, kScreen, wParam);
    OnAdjustmentCommand(dialog, wParam);
    return false;
}

void PostScriptOptionsDlgOnVScroll(Dialog dialog, WORD code, int barId) {
    const NumberLimits limits = ScaleLimits(dialog);
    // Other scroll bars pass this line untouched and are left to the two helpers, which get the
    // bar's id.
    if (barId == IDC_OLDPS_SCALE_SPIN) UiSpinIntEdit(dialog, code, IDC_OLDPS_SCALE, limits.minimum, limits.maximum);
    OnHalftoneScroll(dialog, kScreen, code, barId);
    OnAdjustmentScroll(dialog, code, barId);
}

}  // namespace

INT_PTR CALLBACK PostScriptOptionsDlgProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    // Cancel gives FALSE and stores nothing, since the settings are written only in the OK branch.
    static constexpr DialogRouting routing = {.onInit = PostScriptOptionsDlgInit,
                                              .onCommand = PostScriptOptionsDlgCommand,
                                              .cancelButton = IDC_CANCEL,
                                              .cancelResult = FALSE,
                                              .onVScroll = PostScriptOptionsDlgOnVScroll,
                                              .helpIcons = kHelpIcons};
    return RouteDialogMessage(routing, dialog, message, wParam, lParam);
}
