// What the panels check, write and read in the engine through the page sets.
#include "controller/facade/job_settings.h"
#include "ids/exceptions_page.h"
#include "pal/decimal_text.h"
#include "ui/framework/message_dialog.h"
#include "ui/pageexceptions/pageSetController.h"
#include "ui/pages/summary/exception_texts.h"

namespace {

// A negative conflict is a status of the engine, which has no text.
WideText ConflictText(Dialog page, LONG conflict) {
    // A positive conflict is itself the id of the string to show. Any other is added as a number
    // to the general text, so -3 ends in " (-3)".
    if (conflict > 0) return page.string(conflict);
    return page.string(IDS_EXC_PLEASE_CHECK) + TEXT(" (") + DecimalText(conflict) + TEXT(")");
}

// As many as a message has room for.
WideText ValidationErrorsText(Dialog page) {
    constexpr size_t kLongestMessage = 1023;
    WideText message;
    for (LONG index = 0, count = UiGetValidationErrorCount(); index < count; ++index) {
        const LONG code = UiGetValidationErrorCode(index);
        if (code == 0) continue;
        const WideText paragraph = page.string(code) + kEmptyLine;
        // A paragraph that does not fit is left out whole, but a shorter one after it may still
        // get in: at 900 characters one of 200 is passed over, as 1100 exceeds 1023, and a next
        // one of 100 is added. The line breaks of kEmptyLine count too.
        if (message.size() + paragraph.size() <= kLongestMessage) message += paragraph;
    }
    return message;
}

}  // namespace

bool pageSetController::setConflictChecking(bool on) {
    _checksConflicts = on;
    if (!on) {
        UiShowMessage(_page, IDS_EXC_CONFLICTS_UNCHECKED);
        return false;
    }
    UiValidatePageExceptions();
    const bool hasConflicts = UiGetValidationErrorCount() > 0;
    const WideText message = ValidationErrorsText(_page);
    if (!message.empty()) UiShowMessageText(_page, message);
    return hasConflicts;
}

LONG pageSetController::setExceptionValue(PageSpan pages, DWORD featureId, WideView medium, DWORD value, Store store) {
    // With checking off the conflict is 0 at once and the value goes on to be stored. A conflict
    // found here ends the call before anything is written.
    const LONG conflict = _checksConflicts ? UiCheckPageExceptionFeature(pages, featureId, medium, value) : 0;
    if (conflict != 0) UiShowMessageText(_page, ConflictText(_page, conflict));
    if (conflict != 0 || store == Store::no) return conflict;

    switch (featureId) {
        case PageFeature::medium:
            // The medium that the pages had goes before the new one is written. Its text is kept
            // under kMediumText, whereas that of an insert goes under the feature's own id.
            removeRangeFeature(pages, featureId, value);
            if (!medium.empty()) setRangeText(pages, kMediumText, medium, featureId, value);
            setRangeValue(pages, featureId, value);
            break;
        case PageFeature::insertBefore:
        case PageFeature::insertAfter:
            if (!medium.empty()) setRangeText(pages, featureId, medium, featureId, value);
            setRangeValue(pages, featureId, value);
            break;
        case PageFeature::punch:
            // Punching ignores the given pages and value: each range of the engine gets
            // UiGetPunchValue. Passing false saves a reload of the validator per range; the one
            // below the switch serves them all.
            for (LONG range = 0; range < getEngineRangeCount(); ++range)
                setEngineRangeItem(range, featureId, UiGetPunchValue(), false);
            break;
    }
    if (_checksConflicts || featureId == PageFeature::punch) UiLoadValidatorExceptions();
    return 0;
}

void pageSetController::setEngineRangeItem(LONG range, DWORD itemId, DWORD value, bool refreshValidator) {
    UiSetPageRangeItem(range, itemId, value);
    if (refreshValidator) UiLoadValidatorExceptions();
}

// UiClearPageRanges would take the image shifts too. Layout settings have to go by name, or they would come back.
void pageSetController::clearEngineRanges() {
    for (const DWORD feature : kMarkFeatures)
        removeRangeFeature(kAllPages, feature, kUnset);
    // From the last to the first, because a removal moves the later ranges down: with three ranges
    // the indices are 2, 1, 0 and none is skipped.
    for (LONG range = getEngineRangeCount() - 1; range >= 0; --range)
        removeEngineRangeAt(range);
    UiLoadValidatorExceptions();
}

WideText pageSetController::getEngineRangeMediaText(PageSpan pages) const {
    const LONG range = findEngineRangeWithItem(pages, PageFeature::medium);  // a page has only one medium
    return range >= 0 && getEngineRange(range).isOn(pages) ? getEngineRangeSetting(range).text : WideText();
}

std::map<std::pair<LONG, LONG>, WideText> pageSetController::getEngineRangeMedia() const {
    std::map<std::pair<LONG, LONG>, WideText> media;
    for (LONG range = 0; range < getEngineRangeCount(); ++range) {
        const PageSpan pages = getEngineRange(range);
        // A range without a medium gets no entry. Two ranges on the same pages share a key, so the
        // text of the later one replaces the earlier.
        if (FindItemValue(ItemsOfRange(range), PageFeature::medium))
            media[{pages.firstPage, pages.lastPage}] = getEngineRangeSetting(range).text;
    }
    return media;
}
