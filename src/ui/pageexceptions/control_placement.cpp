/*
 * Moves dialog controls to places worked out from the current bounds of other controls, and shows
 * them. Bounds are read at the time of each call, so a control that serves as an anchor must be in
 * its own final place first.
 */
#include "ui/pageexceptions/control_placement.h"

#include "drawing/geometry.h"

namespace {

LONG WidthOf(const Control& control) { return ::WidthOf(control.bounds()); }

LONG MiddleOf(const Control& control) { return control.bounds().left + WidthOf(control) / 2; }

void ShowAt(const Control& control, LONG left, LONG top) {
    control.moveTo({left, top});
    control.show();
}

}  // namespace

void UiPlaceControlBelowRight(Dialog dialog, int id, int horizontalId, int verticalId, LONG dx, LONG dy) {
    ShowAt(dialog[id], dialog[horizontalId].bounds().left + dx, dialog[verticalId].bounds().top + dy);
}

void UiPlaceControlRow(Dialog dialog, std::initializer_list<int> ids, int anchorId, LONG gap, LONG dy) {
    const RECT anchor = dialog[anchorId].bounds();
    LONG left = anchor.left;
    for (const int id : ids) {
        ShowAt(dialog[id], left, anchor.bottom + dy);
        // An anchor at 10, a gap of 4 and widths of 50 and 30 put the controls at 10 and 64.
        left += WidthOf(dialog[id]) + gap;
    }
}

void UiStretchControlBetween(Dialog dialog, int id, int aboveId, int rightId, int bottomId, LONG dy) {
    const RECT above = dialog[aboveId].bounds();
    dialog[id].setBounds(
        {above.left, above.bottom + dy, dialog[rightId].bounds().right, dialog[bottomId].bounds().bottom});
    dialog[id].show();
}

void UiCenterControlUnder(Dialog dialog, int id, int middleId, int lineId, LONG dx) {
    ShowAt(dialog[id], MiddleOf(dialog[middleId]) - WidthOf(dialog[id]) / 2 + dx, dialog[lineId].bounds().top);
}

void UiCenterControlPair(Dialog dialog, int leftId, int rightId, int middleId, int lineId) {
    constexpr LONG kHalfGap = 8;
    const LONG middle = MiddleOf(dialog[middleId]);
    const LONG top = dialog[lineId].bounds().top;
    // With the middle at 100 and a left control 40 wide, the left one spans 52 to 92 and the right
    // one starts at 108.
    ShowAt(dialog[leftId], middle - kHalfGap - WidthOf(dialog[leftId]), top);
    ShowAt(dialog[rightId], middle + kHalfGap, top);
}
