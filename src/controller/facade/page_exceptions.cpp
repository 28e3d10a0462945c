/*
 * Passes edits, queries and checks of page exceptions and image shifts to the settings controller,
 * which owns both lists. The setters here do not call the checks: a caller asks first, or edits
 * and then puts back a copy. Single edits name pages or the index of a range, while the functions
 * for spans hand over the whole list in one call. Names of media are shortened on their way into a
 * range.
 */
#include "controller/facade/page_exceptions.h"

#include "controller/facade/current_controller.h"

namespace {

// The result is a view into the caller's text, not a copy, so that text has to live until the
// controller call returns.
WideView KeptPartOf(WideView text) {
    constexpr size_t kLongest = 31;
    // At most 31 characters are kept, and FittingLength decides where the cut falls. A name of 40
    // is shortened, and an empty one stays empty.
    return text.substr(0, FittingLength(text, kLongest));
}

}  // namespace

// Setting.

void UiSetPageRangeFeatureText(PageSpan pages, DWORD textId, WideView text, DWORD featureId, DWORD value) {
    CallController(&TKV_Controller::setPageRangeFeatureText, pages, textId, KeptPartOf(text), featureId, value);
}

void UiSetPageRangeFeatureSimple(PageSpan pages, DWORD featureId, DWORD value) {
    CallController(&TKV_Controller::setPageRangeValue, pages, featureId, value);
}

void UiSetPageRangeItem(LONG range, DWORD itemId, DWORD value) {
    // The range is named by index, so look it up after the last edit and not before.
    CallController(&TKV_Controller::setPageRangeItem, range, itemId, value);
}

// Removing.

void UiRemoveFeatureFromPageRange(PageSpan pages, DWORD featureId, DWORD value) {
    CallController(&TKV_Controller::removePageRangeFeature, pages, featureId, value);
}

// This is an edit as well, so a loop that removes several ranges has to ask for the count and the
// indexes again after each call.
void UiRemovePageRangeAt(LONG range) { CallController(&TKV_Controller::removePageRangeAt, range); }

// Take the copy before the first edit of a group. Putting it back returns to that moment, so edits
// made since then that did not conflict are undone too.
TKV_PageCollection UiCopyPageExceptions() { return CallController(&TKV_Controller::copyPageExceptions); }
void UiPutBackPageExceptions(const TKV_PageCollection& pages) {
    CallController(&TKV_Controller::putBackPageExceptions, pages);
}

// Reading.

DWORD UiGetPageExceptionEdits() { return CallController(&TKV_Controller::getPageExceptionEdits); }
LONG UiGetPageRangeCount() { return CallController(&TKV_Controller::getPageRangeCount); }
PageSpan UiGetPageRange(LONG range) { return CallController(&TKV_Controller::getPageRange, range); }
LONG UiGetPageRangeItemCount(LONG range) { return CallController(&TKV_Controller::getPageRangeItemCount, range); }

RangeItem UiGetPageRangeItem(LONG range, LONG item) {
    return CallController(&TKV_Controller::getPageRangeItem, range, item);
}

PageRangeText UiGetPageRangeSetting(LONG range, LONG text) {
    return CallController(&TKV_Controller::getPageRangeSetting, range, text);
}

LONG UiFindPageRangeWithItem(PageSpan pages, DWORD itemId) {
    // The fallback has to be -1, since 0 is the index of the first range and would look like a
    // find.
    return AskControllerOr(-1, &TKV_Controller::findPageRangeWithItem, pages, itemId);
}

// Image shifts.

void UiRemoveShiftRangesWithin(PageSpan pages) { CallController(&TKV_Controller::removeShiftRangesWithin, pages); }
void UiClearShiftRanges() { CallController(&TKV_Controller::clearShiftRanges); }
LONG UiGetShiftRangeCount() { return CallController(&TKV_Controller::getShiftRangeCount); }
PageSpan UiGetShiftRangeBounds(LONG range) { return CallController(&TKV_Controller::getShiftRangeBounds, range); }

ShiftItem UiGetShiftSetting(LONG range, LONG item) {
    // The fallback spells out its zeros: feature 0, no pairing, mode 0.
    constexpr ShiftItem kZeros{.setting{.featureId = 0, .pairingFlag = false, .placementMode = 0}};
    return AskControllerOr(kZeros, &TKV_Controller::getShiftSetting, range, item);
}

// Conflicts.

LONG UiCheckPageExceptionFeature(PageSpan pages, DWORD featureId, WideView medium, DWORD value) {
    // Without a controller the result is 0, which reads as "no conflict", in line with
    // UiCountAllowedSpans.
    return CallController(&TKV_Controller::checkPageExceptionFeature, pages, featureId, medium, value);
}

LONG UiCheckHolesInPageRange(LONG range) { return CallController(&TKV_Controller::checkHolesInPageRange, range); }
void UiLoadValidatorExceptions() { CallController(&TKV_Controller::loadValidatorExceptions); }
bool UiValidatePageExceptions() { return CallController(&TKV_Controller::validatePageExceptions); }
// Without a controller UiValidatePageExceptions returns false, and the count of 1 agrees with
// that: a failed check does not come with zero errors. The code of that one error is then 0.
LONG UiGetValidationErrorCount() { return AskControllerOr(1, &TKV_Controller::getValidationErrorCount); }
LONG UiGetValidationErrorCode(LONG index) { return CallController(&TKV_Controller::getValidationErrorCode, index); }

// Thousands of picked pages.

size_t UiCountAllowedSpans(std::span<const PageSpan> spans, DWORD featureId, WideView medium, DWORD value) {
    // The result is also the index of the first span that conflicts: 2 out of 5 means that spans 0
    // and 1 pass and span 2 does not. A result equal to the size means that all pass, which is the
    // fallback too.
    return AskControllerOr(spans.size(), &TKV_Controller::countAllowedSpans, spans, featureId, medium, value);
}

void UiSetMediumOnSpans(std::span<const PageSpan> spans, WideView medium) {
    // The name is cut once, and the same shortened view serves all spans.
    CallController(&TKV_Controller::setMediumOnSpans, spans, KeptPartOf(medium));
}

void UiSetInsertOnSpans(std::span<const PageSpan> spans, DWORD featureId, WideView medium, DWORD value) {
    // The medium's name is cut as in UiSetPageRangeFeatureText, so both ways of adding an insert
    // pass on the same name.
    CallController(&TKV_Controller::setInsertOnSpans, spans, featureId, KeptPartOf(medium), value);
}

void UiSetLayoutOnSpans(std::span<const PageSpan> spans, std::span<const RangeItem> layout) {
    // One list of items applies to all the spans. Pages that need different layouts take separate
    // calls.
    CallController(&TKV_Controller::setLayoutOnSpans, spans, layout);
}

void UiSetSubsetOnSpans(std::span<const PageSpan> spans, DWORD output, std::span<const RangeItem> items) {
    CallController(&TKV_Controller::setSubsetOnSpans, spans, output, items);
}

void UiRemoveSubsetsFromSpans(std::span<const PageSpan> spans) {
    CallController(&TKV_Controller::removeSubsetsFromSpans, spans);
}

bool UiHasSubsetOnSpans(std::span<const PageSpan> spans) {
    return CallController(&TKV_Controller::hasSubsetOnSpans, spans);
}

// The setting is shared in the same way: one shift for all the spans.
void UiSetShiftOnSpans(std::span<const PageSpan> spans, const ShiftSetting& setting) {
    CallController(&TKV_Controller::setShiftOnSpans, spans, setting);
}

// Nothing in the driver calls what follows.
void UiUpdatePageRangeItem(LONG range, DWORD itemId, DWORD value) {
    CallController(&TKV_Controller::updatePageRangeItem, range, itemId, value);
}
void UiSetPageRangeItemValue(PageSpan pages, DWORD itemId, DWORD value) {
    const LONG range = UiFindPageRangeWithItem(pages, itemId);
    // Where no range covers the pages with this item, nothing happens. No range is made for it.
    if (range < 0) return;
    // With a job pattern of 3, the value 1 writes 3 and the value 4 writes 4. If the job is not
    // punched, the value 1 writes 0. The index is still good here because nothing is edited
    // between the search and this call.
    UiUpdatePageRangeItem(range, itemId, value == 1 ? CallController(&TKV_Controller::getPunchValue) : value);
}
void UiRemovePageRangesWithItem(PageSpan pages, DWORD itemId) {
    CallController(&TKV_Controller::removePageRangesWithItem, pages, itemId);
}
void UiRemovePageRange(PageSpan pages) { CallController(&TKV_Controller::removePageRange, pages); }
void UiClearPageRanges() { CallController(&TKV_Controller::clearPageRanges); }
LONG UiGetPageRangeSettingCount(LONG range) { return CallController(&TKV_Controller::getPageRangeSettingCount, range); }
void UiSetShiftRange(PageSpan pages, const ShiftSetting& setting) {
    CallController(&TKV_Controller::setShiftRange, pages, setting);
}
