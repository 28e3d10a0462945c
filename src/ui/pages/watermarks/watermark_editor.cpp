/*
 * Edits a copy of a watermark record in a modal dialog. ShowRecord puts the record into the
 * controls, and WatermarkEditorReadControls builds a new one from them whenever the preview is
 * painted, the trial is made or the user accepts. Until acceptance the dialog's argument keeps the
 * record as it was opened, which is what emptied number fields and a missing font fall back on.
 * OnFieldCommand corrects input and decides whether the preview is redrawn. AskForWatermark hands
 * out the copy only when the dialog ended with kDialogAccepted.
 */
#include "ui/pages/watermarks/watermark_editor.h"

#include <algorithm>
#include <cstdlib>

#include "drawing/gdi.h"
#include "driver/devmode/watermark_list.h"
#include "ids/page_texts.h"
#include "ids/watermark_controls.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/framework/controls/lists.h"
#include "ui/framework/controls/number_edits.h"
#include "ui/framework/messages.h"
#include "ui/framework/routing.h"
#include "ui/framework/sheet_watermarks.h"
#include "ui/pages/fonts/font_pairs.h"
#include "ui/pages/watermarks/watermark_preview_setup.h"

namespace {

constexpr LONG kSmallestSize = 2, kLargestSize = 400;    // points
constexpr LONG kLargestAngle = 359;                      // degrees
constexpr LONG kBlack = 100;                             // darkness in percent
constexpr DWORD kLongestNumber = 3, kLongestOffset = 8;  // characters
// One element of the field is kept for the terminating null.
constexpr DWORD kLongestText = std::extent_v<decltype(WatermarkRecord::WMString)> - 1;

constexpr ComboRow kPlacements[] = {
    {kAlways, IDS_WM_CENTER, WatermarkPlacement::center},
    {kAlways, IDS_WM_TOP_LEFT, WatermarkPlacement::topLeft},
    {kAlways, IDS_WM_TOP, WatermarkPlacement::top},
    {kAlways, IDS_WM_TOP_RIGHT, WatermarkPlacement::topRight},
    {kAlways, IDS_WM_LEFT, WatermarkPlacement::left},
    {kAlways, IDS_WM_RIGHT, WatermarkPlacement::right},
    {kAlways, IDS_WM_BOTTOM_LEFT, WatermarkPlacement::bottomLeft},
    {kAlways, IDS_WM_BOTTOM, WatermarkPlacement::bottom},
    {kAlways, IDS_WM_BOTTOM_RIGHT, WatermarkPlacement::bottomRight},
    {kAlways, IDS_WM_TILED, WatermarkPlacement::tiled},
};

WatermarkRecord& Record(Dialog dialog) { return dialog.argument<WatermarkRecord>(); }
void Redraw(Dialog dialog) { UiInvalidateControl(dialog, IDC_WM_PREVIEW); }

// Adding 128 rounds the division. Grey 0 gives 100 - 128 / 255 = 100, grey 255 gives 100 - 25628 /
// 255 = 0, and grey 128 gives 100 - 12928 / 255 = 50.
LONG DarknessOf(COLORREF color) { return kBlack - (GetRValue(GreyOf(color)) * kBlack + 128) / 255; }

// Rounds to the nearest grey: 50 percent gives (50 * 255 + 50) / 100 = 128. DarknessOf turns each
// result back into the same percentage, but there are more greys than percentages, so a grey of
// 127 is shown as 50 and comes back as 128.
COLORREF ColorOf(LONG darkness) {
    const LONG grey = ((kBlack - std::clamp<LONG>(darkness, 0, kBlack)) * 255 + kBlack / 2) / kBlack;
    return RGB(grey, grey, grey);
}

// The reading order, which the user switches with Ctrl and Shift

bool ReadsRightToLeft(const Control& edit) {
    return (GetWindowLongPtrW(edit.window(), GWL_EXSTYLE) & WS_EX_RTLREADING) != 0;
}

void SetReadingOrder(const Control& edit, bool rightToLeft) {
    const auto set = [&](int styles, LONG_PTR flag) {
        // Only the one flag changes; the edit's other style bits are written back as they were.
        const LONG_PTR others = GetWindowLongPtrW(edit.window(), styles) & ~flag;
        SetWindowLongPtrW(edit.window(), styles, rightToLeft ? others | flag : others);
    };
    set(GWL_EXSTYLE, WS_EX_RTLREADING);
    set(GWL_STYLE, ES_RIGHT);
}

// Numbers

// As it was when the editor opened.
LONG NumberBefore(Dialog dialog, int id) {
    const WatermarkRecord& record = Record(dialog);
    if (id == IDC_WM_SIZE) return static_cast<LONG>(record.WMSize);
    // The record holds tenths of a degree, so 450 is shown as 45. An id that is neither the size
    // nor the angle is taken for the darkness.
    return id == IDC_WM_ANGLE ? record.WMAngle / 10 : DarknessOf(record.WMColor);
}

// An emptied field changes nothing.
LONG NumberIn(Dialog dialog, int id) {
    // The text is tested and not the number, because 0 is a real value for the angle and the
    // darkness.
    return dialog[id].text().empty() ? NumberBefore(dialog, id) : dialog[id].number();
}

// Offsets, in 0.01 mm

LONG FarthestOffset(Dialog dialog) {
    return UiGetLengthLimits(dialog.sheet(), LengthField::position, IsMetric(dialog)).maximum;
}
LONG OffsetIn(Dialog dialog, int id) { return UiGetLengthEditValue(dialog, id, IsMetric(dialog)); }

// A limit is rounded into the range.
void ShowOffset(Dialog dialog, int id, LONG offset) {
    const LONG farthest = FarthestOffset(dialog);
    // For a negative limit, up is the direction towards zero. Rounded outwards, the field could
    // show a value beyond the limit, which LimitOffset would find and correct again at the next
    // change.
    const LengthRounding rounding = offset < -farthest  ? LengthRounding::up
                                    : offset > farthest ? LengthRounding::down
                                                        : LengthRounding::nearest;
    UiSetLengthEditValue(dialog, id, std::clamp(offset, -farthest, farthest), IsMetric(dialog), rounding);
}

void ShowOffsets(Dialog dialog, POINT offset, bool metric) {
    // The flag is set first, because ShowOffset asks IsMetric for the unit to write in.
    dialog.devmode().priv.extension.metric = metric;
    const DWORD unit = metric ? IDS_MILLIMETRE_SIGN : IDS_INCH_SIGN;
    dialog.setTexts({{IDC_WM_X_UNIT, unit}, {IDC_WM_Y_UNIT, unit}});
    ShowOffset(dialog, IDC_WM_X, offset.x);
    ShowOffset(dialog, IDC_WM_Y, offset.y);
}

void WatermarkEditorToggleUnits(Dialog dialog) {
    // Both offsets are read in the old unit before ShowOffsets switches it. They travel in 0.01
    // mm, so one inch is 2540 whichever unit the fields show.
    ShowOffsets(dialog, {OffsetIn(dialog, IDC_WM_X), OffsetIn(dialog, IDC_WM_Y)}, !IsMetric(dialog));
}

// Between the record and the controls

// The list has no selection for a font that this computer lacks. The watermark keeps that font: one without any could
// not be read from the settings file again.
void ReadFont(Dialog dialog, WatermarkRecord& record) {
    // LF_FACESIZE includes the terminating null, so 31 characters are left for the name.
    const WideText face = dialog.comboBox(IDC_WM_FONT).selectedText().substr(0, LF_FACESIZE - 1);
    if (face.empty()) {
        // The opened record may have no font name itself; then the default watermark supplies one.
        // Name and character set are taken from the same record, so that they belong together.
        const WatermarkRecord before = *Record(dialog).WMFace ? Record(dialog) : DefaultTextWatermark();
        SetFieldText(record.WMFace, FieldText(before.WMFace));
        record.WMCharSet = before.WMCharSet;
    } else {
        SetFieldText(record.WMFace, face);
        record.WMCharSet = static_cast<BYTE>(FontSubstitutionFindScreenFontCharset(dialog.sheet().screenFonts, face));
    }
}

WatermarkRecord WatermarkEditorReadControls(Dialog dialog) {
    // Starts afresh: what is not set below is not carried over from the opened record.
    WatermarkRecord record;
    record.WMType = WatermarkText;
    SetFieldText(record.WMString, dialog[IDC_WM_TEXT].text());
    record.WMRTL = ReadsRightToLeft(dialog[IDC_WM_TEXT]);
    ReadFont(dialog, record);
    // Clamped here too, because the field may be below the minimum while the user types. On the
    // way to 12 it holds 1, and the preview then uses 2.
    record.WMSize = std::clamp(NumberIn(dialog, IDC_WM_SIZE), kSmallestSize, kLargestSize);
    record.WMBold = dialog[IDC_WM_BOLD].isChecked();
    record.WMItalic = dialog[IDC_WM_ITALIC].isChecked();
    record.WMOutline = dialog[IDC_WM_OUTLINE].isChecked();
    // Degrees are clamped before they become tenths, so the largest value is 3590, which fits a
    // SHORT.
    record.WMAngle = static_cast<SHORT>(std::clamp<LONG>(NumberIn(dialog, IDC_WM_ANGLE), 0, kLargestAngle) * 10);
    record.WMColor = ColorOf(NumberIn(dialog, IDC_WM_DARKNESS));
    record.WMPlacement = static_cast<WORD>(dialog.comboBox(IDC_WM_PLACEMENT).selectedData());
    record.WMPositionX = OffsetIn(dialog, IDC_WM_X);
    record.WMPositionY = OffsetIn(dialog, IDC_WM_Y);
    return record;
}

void ShowRecord(Dialog dialog, const WatermarkRecord& record) {
    dialog[IDC_WM_TEXT].setText(FieldText(record.WMString));
    SetReadingOrder(dialog[IDC_WM_TEXT], record.WMRTL);
    const ItemList fonts = dialog.comboBox(IDC_WM_FONT);
    fonts.select(fonts.findText(FieldText(record.WMFace)));
    dialog[IDC_WM_SIZE].setNumber(static_cast<LONG>(record.WMSize));
    dialog[IDC_WM_BOLD].check(record.WMBold);
    dialog[IDC_WM_ITALIC].check(record.WMItalic);
    // Checking a box from code sends no BN_CLICKED, so OnFieldCommand does not force an outlined
    // watermark to full darkness here.
    dialog[IDC_WM_OUTLINE].check(record.WMOutline);
    dialog[IDC_WM_DARKNESS].setNumber(DarknessOf(record.WMColor));
    dialog[IDC_WM_ANGLE].setNumber(record.WMAngle / 10);
    dialog.comboBox(IDC_WM_PLACEMENT).selectData(record.WMPlacement);
    // The primary language alone decides, so English of any country starts with inches. The user
    // can switch with the unit button.
    const bool metric = PRIMARYLANGID(GetUserDefaultLangID()) != LANG_ENGLISH;
    ShowOffsets(dialog, {record.WMPositionX, record.WMPositionY}, metric);
}

// Opening

void LabelControls(Dialog dialog, bool isNew) {
    dialog.setTitle(isNew ? IDS_WM_NEW_TITLE : IDS_WM_EDIT_TITLE);
    dialog.setOwnTexts(
        {IDC_WM_LETTERING_GROUP, IDC_WATERMARK_PREVIEW_GROUP, IDC_WM_SIZE_UNIT, IDC_WM_ANGLE_UNIT, IDC_WM_OFFSET_HINT});
    dialog.setLabels({{IDC_WM_TEXT_LABEL, IDS_WM_TEXT},
                      {IDC_WM_FONT_LABEL, IDS_WM_FONT},
                      {IDC_WM_SIZE_LABEL, IDS_WM_SIZE},
                      {IDC_WM_STYLE_LABEL, IDS_WM_STYLE},
                      {IDC_WM_DARKNESS_LABEL, IDS_WM_DARKNESS},
                      {IDC_WM_ANGLE_LABEL, IDS_WM_ANGLE},
                      {IDC_WM_X_LABEL, IDS_WM_X},
                      {IDC_WM_Y_LABEL, IDS_WM_Y}});
    dialog.setOwnLabels({IDC_WM_PLACEMENT_LABEL});
    dialog.setTexts({{IDC_WM_BOLD, IDS_WM_BOLD},
                     {IDC_WM_ITALIC, IDS_WM_ITALIC},
                     {IDC_WM_OUTLINE, IDS_WM_OUTLINE},
                     {IDC_WM_POSITION_GROUP, IDS_WM_POSITION},
                     {IDC_WM_CHANGE_UNIT, IDS_WM_CHANGE_UNIT},
                     {IDC_WM_CANCEL, IDS_BUTTON_CANCEL}});
    dialog.setText(IDC_WM_ACCEPT, isNew ? IDS_BUTTON_ADD : IDS_BUTTON_OK);
    dialog[IDC_WM_DARKNESS_UNIT].setText(TEXT("%"));
}

void PrepareFields(Dialog dialog) {
    // Keeps the typed text within the record's field.
    dialog[IDC_WM_TEXT].limitText(kLongestText);
    // A font of another kind is not offered. A record that names one gets no selection, and
    // ReadFont keeps its name.
    for (const ScreenFont& font : dialog.sheet().screenFonts)
        if (font.kind == ScreenFont::trueType) dialog.comboBox(IDC_WM_FONT).add(font.name);
    UiFillComboFromTable(dialog, IDC_WM_PLACEMENT, kPlacements);
    for (const auto& [id, field] : {std::pair{IDC_WM_SIZE, NumberField::fontSize},
                                    {IDC_WM_DARKNESS, NumberField::darkness},
                                    {IDC_WM_ANGLE, NumberField::angle}}) {
        dialog[id].limitText(kLongestNumber);
        UiMakeNumberEdit(dialog, id, field);
    }
    for (const int id : {IDC_WM_X, IDC_WM_Y}) {
        dialog[id].limitText(kLongestOffset);
        UiMakeLengthEdit(dialog, id, LengthField::position);
    }
}

void WatermarkEditorInit(Dialog dialog) {
    // Has to be read before the next line replaces the record. The defaults go into the dialog's
    // argument, so that NumberBefore and ReadFont have something to fall back on for a new
    // watermark as well.
    const bool isNew = Record(dialog).WMType == WatermarkNone;
    if (isNew) Record(dialog) = DefaultTextWatermark();
    dialog[isNew ? IDC_WM_ACCEPT_EDITED : IDC_WM_ACCEPT_NEW].offer(false);
    dialog[IDC_WM_ACCEPT_NEW].enable(false);
    LabelControls(dialog, isNew);
    PrepareFields(dialog);
    // Comes after PrepareFields, since a font or placement can be selected only once the boxes
    // have their entries.
    ShowRecord(dialog, Record(dialog));
    dialog.centerOnSheet();
}

// Commands

void PutBackEmptied(Dialog dialog, int id) {
    // NumberIn has used this same value while the field was empty, so filling it in changes
    // nothing in the preview.
    if (dialog[id].text().empty()) dialog[id].setNumber(NumberBefore(dialog, id));
}

void WatermarkEditorCheckSize(Dialog dialog) {
    PutBackEmptied(dialog, IDC_WM_SIZE);
    // The minimum is enforced when the focus leaves and on acceptance, not at each keystroke:
    // otherwise the 1 of 12 would become 2 at once.
    if (dialog[IDC_WM_SIZE].number() < kSmallestSize) dialog[IDC_WM_SIZE].setNumber(kSmallestSize);
}

void LimitNumber(const Control& edit, LONG largest) {
    // Writes only when the number is too large. The EN_CHANGE that this causes then finds a number
    // within the limit, and the correction ends there.
    if (edit.number() > largest) edit.setNumber(largest);
}

void LimitOffset(Dialog dialog, int id) {
    const LONG offset = OffsetIn(dialog, id);
    if (std::abs(offset) > FarthestOffset(dialog)) ShowOffset(dialog, id, offset);
}

void OnTextChanged(Dialog dialog) {
    const bool hasText = !dialog[IDC_WM_TEXT].text().empty();
    dialog[IDC_WM_ACCEPT].enable(hasText);
    // Without text there is nothing to accept, so the Enter key cancels.
    dialog.setDefaultButton(hasText ? IDC_WM_ACCEPT : IDC_WM_CANCEL);
}

// False when the user wants to change the watermark first. The focus is then on the field that would help.
bool AcceptsWarning(Dialog dialog, DWORD titleId, DWORD textId, int fieldId) {
    if (UiAskOkCancel(dialog, dialog.config(), titleId, textId) != IDCANCEL) return true;
    dialog[fieldId].focus();
    return false;
}

// What cannot be printed shows only when the overlay is made. A job that does not start gives no reason to ask.
// CreateWatermarkFile keeps the sheet's controller out of the job's way, with all that is not saved yet.
bool PassesTrial(Dialog dialog) {
    WatermarkRecord trial = WatermarkEditorReadControls(dialog);
    // The file is made whether or not the watermark is outlined, because the test of WMChanged
    // below needs the attempt too. Too large an overlay leads to a question only for outlined
    // text.
    const bool isCutOff = CreateWatermarkFile(dialog.sheet(), trial, true) == OverlayTooLarge && trial.WMOutline;
    // Done before the questions, so the trial's files are removed whichever answer is given.
    WatermarkDeleteFiles(trial);
    if (isCutOff && !AcceptsWarning(dialog, IDS_WM_TOO_LARGE_TITLE, IDS_WM_TOO_LARGE, IDC_WM_SIZE)) return false;
    return !trial.WMChanged || AcceptsWarning(dialog, IDS_WM_TEXT_CHANGED_TITLE, IDS_WM_TEXT_CHANGED, IDC_WM_FONT);
}

bool OnAccept(Dialog dialog) {
    // Enter presses the default button without taking the focus from the size field, so its
    // EN_KILLFOCUS may not have come yet.
    WatermarkEditorCheckSize(dialog);
    if (!PassesTrial(dialog)) return false;
    // Read again from the controls, so that nothing the trial left in its own record is stored.
    Record(dialog) = WatermarkEditorReadControls(dialog);
    dialog.end(kDialogAccepted);
    return true;
}

// True when the watermark may look different now.
bool OnFieldCommand(Dialog dialog, WPARAM command) {
    // The low word of a WM_COMMAND's wParam is the control and the high word the notification, so
    // each case matches one event of one control.
    switch (command) {
        case MAKEWPARAM(IDC_WM_TEXT, EN_CHANGE):
            OnTextChanged(dialog);
            return true;
        case MAKEWPARAM(IDC_WM_SIZE, EN_CHANGE):
            // Only the upper limit applies during typing: 450 becomes 400 at its third digit.
            LimitNumber(dialog[IDC_WM_SIZE], kLargestSize);
            return true;
        case MAKEWPARAM(IDC_WM_SIZE, EN_KILLFOCUS):
            WatermarkEditorCheckSize(dialog);
            return false;
        case MAKEWPARAM(IDC_WM_DARKNESS, EN_KILLFOCUS):
        case MAKEWPARAM(IDC_WM_ANGLE, EN_KILLFOCUS):
            PutBackEmptied(dialog, LOWORD(command));
            return false;
        case MAKEWPARAM(IDC_WM_OUTLINE, BN_CLICKED):  // thin grey lines would hardly show
            // The new number sends EN_CHANGE in its turn, which passes through the darkness case
            // below.
            if (dialog[IDC_WM_OUTLINE].isChecked()) dialog[IDC_WM_DARKNESS].setNumber(kBlack);
            return true;
        case MAKEWPARAM(IDC_WM_DARKNESS, EN_CHANGE):
            LimitNumber(dialog[IDC_WM_DARKNESS], kBlack);
            return true;
        case MAKEWPARAM(IDC_WM_ANGLE, EN_CHANGE):
            LimitNumber(dialog[IDC_WM_ANGLE], kLargestAngle);
            return true;
        case MAKEWPARAM(IDC_WM_X, EN_CHANGE):
        case MAKEWPARAM(IDC_WM_Y, EN_CHANGE):
            LimitOffset(dialog, LOWORD(command));
            return true;
        case MAKEWPARAM(IDC_WM_CHANGE_UNIT, BN_CLICKED):
            WatermarkEditorToggleUnits(dialog);
            return true;
        // Switching the reading order leaves the text as it is and so brings no EN_CHANGE; these
        // notifications are what gets the preview redrawn.
        case MAKEWPARAM(IDC_WM_TEXT, EN_ALIGN_LTR_EC):
        case MAKEWPARAM(IDC_WM_TEXT, EN_ALIGN_RTL_EC):
        case MAKEWPARAM(IDC_WM_FONT, CBN_SELCHANGE):
        case MAKEWPARAM(IDC_WM_BOLD, BN_CLICKED):
        case MAKEWPARAM(IDC_WM_ITALIC, BN_CLICKED):
        case MAKEWPARAM(IDC_WM_PLACEMENT, CBN_SELCHANGE):
            return true;
    }
    return false;
}

bool WatermarkEditorCommand(Dialog dialog, WPARAM wParam, LPARAM) {
    switch (LOWORD(wParam)) {
        case IDC_WM_ACCEPT:
        case IDC_WM_ACCEPT_NEW:
            // False when the user went back from a warning; the dialog then stays open with its
            // controls unchanged but for a corrected size.
            return OnAccept(dialog);
    }
    if (OnFieldCommand(dialog, wParam)) Redraw(dialog);
    return false;
}

void WatermarkEditorSpin(Dialog dialog, WORD code, int barId) {
    const LONG farthest = FarthestOffset(dialog);
    switch (barId) {
        case IDC_WM_SIZE_SPIN:
            return UiSpinIntEdit(dialog, code, IDC_WM_SIZE, kSmallestSize, kLargestSize);
        case IDC_WM_ANGLE_SPIN:
            return UiSpinIntEdit(dialog, code, IDC_WM_ANGLE, 0, kLargestAngle);
        case IDC_WM_DARKNESS_SPIN:
            // The arrows stop at 1 percent. A typed 0 is taken as well, and ColorOf makes it 255,
            // plain white.
            return UiSpinIntEdit(dialog, code, IDC_WM_DARKNESS, 1, kBlack);
        case IDC_WM_X_SPIN:
            return UiSpinLengthEdit(dialog, code, IDC_WM_X, -farthest, farthest, IsMetric(dialog));
        case IDC_WM_Y_SPIN:
            return UiSpinLengthEdit(dialog, code, IDC_WM_Y, -farthest, farthest, IsMetric(dialog));
    }
}

void WatermarkEditorPaint(Dialog dialog) {
    // Painted from the controls, so the preview shows changes that the record does not have yet.
    WatermarkPaintPreview(dialog, IDC_WM_PREVIEW, WatermarkEditorReadControls(dialog));
}

INT_PTR CALLBACK WatermarkEditorProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr DialogRouting routing = {.onInit = WatermarkEditorInit,
                                              .onCommand = WatermarkEditorCommand,
                                              .cancelButton = IDC_WM_CANCEL,
                                              .onPaint = WatermarkEditorPaint,
                                              .onVScroll = WatermarkEditorSpin};
    return RouteDialogMessage(routing, dialog, message, wParam, lParam);
}

}  // namespace

std::optional<WatermarkRecord> AskForWatermark(Dialog page, const WatermarkRecord& record) {
    // The dialog writes into this copy, so the caller's record stays as it is, also when the user
    // accepts.
    WatermarkRecord edited = record;
    if (RunModalDialog(page, IDD_WATERMARK_EDITOR, WatermarkEditorProc, &edited) != kDialogAccepted)
        return std::nullopt;
    return edited;
}
