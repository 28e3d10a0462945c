/*
 * Turns the offsets typed in four edits into points and writes them to the engine as a shift of
 * the target pages. The controls hold the input themselves; the one value kept here is the unit,
 * which has to match the numbers shown. A new text in an edit notifies the page, whose handler can
 * change other controls, so the order of the steps matters in several methods.
 */
#include "ui/pageexceptions/peImageController.h"

#include <algorithm>

#include "controller/facade/image_placement.h"
#include "ids/exceptions_page.h"
#include "ids/page_texts.h"
#include "pal/lengths.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/pageexceptions/target_ranges.h"
#include "ui/pages/shift_entry.h"
#include "ui/pages/summary/exception_texts.h"

namespace {

// In the order of a shift's offsets.
constexpr std::array kEdits = {IDC_EXC_FRONT_X, IDC_EXC_FRONT_Y, IDC_EXC_BACK_X, IDC_EXC_BACK_Y};

}  // namespace

peImageController::peImageController(Dialog page, pageSetController& pageSets) : _page(page), _pageSets(pageSets) {
    const ImageAlignment ofJob = UiGetImageAlignment(PlacementUnit::millimetres);
    _unit = ofJob.unit;
    _page[IDC_EXC_BACK_AS_FRONT].check();
    _page[_unit == PlacementUnit::inches ? IDC_EXC_INCHES : IDC_EXC_MILLIMETRES].check();
    showRangeText();
    _page[IDC_EXC_PORTRAIT].check(ofJob.mode == PlacementMode::portrait);
    _page[IDC_EXC_LANDSCAPE].check(ofJob.mode != PlacementMode::portrait);
    clearValues();
    // Brings the back in line with the box checked above: it takes the zeros of the front and is
    // disabled.
    setBackSameAsFront(true);
}

void peImageController::showRangeText() {
    _page[IDC_EXC_SHIFT].setText(_page.string(IDS_IMAGE_SHIFT).append(ShiftRangeText(ShiftField::pageShift, _unit)));
}

void peImageController::enableControls(bool enabled) {
    _page.enable(
        {IDC_EXC_FRONT_LABEL, IDC_EXC_FRONT_X_LABEL, IDC_EXC_FRONT_X, IDC_EXC_FRONT_X_SCROLL, IDC_EXC_FRONT_Y_LABEL,
         IDC_EXC_FRONT_Y, IDC_EXC_FRONT_Y_SCROLL, IDC_EXC_BACK_AS_FRONT, IDC_EXC_SHIFT_RESET_LABEL, IDC_EXC_SHIFT_RESET,
         IDC_EXC_PORTRAIT, IDC_EXC_LANDSCAPE, IDC_EXC_INCHES, IDC_EXC_MILLIMETRES, IDC_EXC_SHIFT_APPLY},
        enabled);
    enableBack(enabled && !_page[IDC_EXC_BACK_AS_FRONT].isChecked());
}

void peImageController::enableBack(bool enabled) {
    _page.enable({IDC_EXC_BACK_LABEL, IDC_EXC_BACK_X_LABEL, IDC_EXC_BACK_X, IDC_EXC_BACK_X_SCROLL, IDC_EXC_BACK_Y_LABEL,
                  IDC_EXC_BACK_Y, IDC_EXC_BACK_Y_SCROLL},
                 enabled);
}

void peImageController::clearValues() {
    for (const int edit : kEdits)
        UiSetFloatText(_page, edit, 0);
    // Comes last, as the page's handler for a new text enables Apply again while the panel's box
    // is checked.
    _page[IDC_EXC_SHIFT_APPLY].enable(false);
}

void peImageController::setBackSameAsFront(bool isSame) {
    if (isSame) {
        UiSetFloatText(_page, IDC_EXC_BACK_X, ReadShiftEdit(_page, IDC_EXC_FRONT_X));
        UiSetFloatText(_page, IDC_EXC_BACK_Y, ReadShiftEdit(_page, IDC_EXC_FRONT_Y));
    }
    // The back can be edited only when it may differ from the front and the panel's box is
    // checked.
    enableBack(!isSame && _page[IDC_EXC_SHIFT].isChecked());
}

// All four are read first: a new text on the front may be copied to the back at once.
void peImageController::changeUnit(PlacementUnit unit) {
    // Set before the first new text, because the page's handler filters an edit by unit() when it
    // is notified.
    _unit = unit;
    std::array<float, kEdits.size()> lengths;
    std::ranges::transform(kEdits, lengths.begin(), [&](int edit) { return ReadShiftEdit(_page, edit); });
    for (size_t index = 0; index < kEdits.size(); ++index)
        UiSetFloatText(_page, kEdits[index], ConvertShiftTo(unit, lengths[index]));
    showRangeText();
}

float peImageController::readValue(int edit) const {
    const double length = ReadShiftEdit(_page, edit);
    // An inch has 72 points, so 25.4 typed as millimetres becomes 1 inch here and 72 points below.
    const double inches = _unit == PlacementUnit::inches ? length : length / kMillimetresPerInch;
    return inches == 0 ? 0 : static_cast<float>(inches * 72);  // "-0" is no shift either
}

void peImageController::apply() {
    const bool backAsFront = _page[IDC_EXC_BACK_AS_FRONT].isChecked();
    const float frontX = readValue(IDC_EXC_FRONT_X);
    const float frontY = readValue(IDC_EXC_FRONT_Y);
    // With the box checked the front's values are used directly, whatever the edits of the back
    // hold.
    const float backX = backAsFront ? frontX : readValue(IDC_EXC_BACK_X);
    const float backY = backAsFront ? frontY : readValue(IDC_EXC_BACK_Y);
    // The offsets are in points with either unit; metric only records which one the user had
    // chosen.
    const ShiftSetting shift = {
        .pairingFlag = backAsFront,
        .metric = _unit == PlacementUnit::millimetres,
        .placementMode = _page[IDC_EXC_PORTRAIT].isChecked() ? PlacementMode::portrait : PlacementMode::landscape,
        .offsets = {frontX, frontY, backX, backY}};

    // For all ranges, zeros stand for no shift at all, on pages that are not listed either.
    if (TargetModeOf(_pageSets) == TargetMode::allRanges && shift.offsets == ShiftSetting().offsets)
        UiClearShiftRanges();
    else
        UiSetShiftOnSpans(TargetRanges(_pageSets), shift);

    // Reached after clearing as well, which is then confirmed with four zeros.
    ConfirmApplied(_page, IDS_IMAGE_SHIFT, ShiftOffsetsText(_page, shift.offsets));
}
