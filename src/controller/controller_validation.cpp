// Conflicts: of page exceptions, and the validator that knows them.
#include <algorithm>
#include <utility>

#include "controller/TKV_Controller.h"
#include "controller/exception_records.h"
#include "engine/pages/TKV_PageLists.h"

namespace {

constexpr DWORD kCheckedFeatures[] = {
    PageFeature::medium, PageFeature::insertBefore, PageFeature::insertAfter, PageFeature::plex,
    PageFeature::side,   PageFeature::punch,        PageFeature::output,      PageFeature::trim,
    PageFeature::jog,    PageFeature::mediumOrNone,
};

bool IsChecked(DWORD featureId) { return std::ranges::count(kCheckedFeatures, featureId) != 0; }

constexpr LONG kNoValidator = TKV_Service::kNoValidation;

}  // namespace

// The validator checks a change against the settings that it has selected, so it has to know those of a file too.
void TKV_Controller::_selectSettingsInValidator() {
    _service->loadValidatorSelections();
    clearValidatorExceptions();  // it gets those from loadValidatorExceptions
    _service->setValidatorSelection(SettingGroup::frontCoverPunch, _job().frontCoverPunch);
    _service->setValidatorSelection(SettingGroup::backCoverPunch, _job().backCoverPunch);
    _service->setValidatorSelection(SettingGroup::sheetOrder, static_cast<LONG>(getSheetOrder()));
}

// Page exceptions.

// Tells the validator about the job, and returns the page exceptions that it needs for a check of these pages. Holes
// speak against no medium: sheets that cannot be punched stay whole.
ExceptionRecords TKV_Controller::_prepareCheck(PageSpan pages, DWORD featureId, DWORD value) {
    const JobSettingsRecord& job = _job();
    const DWORD punch = IsSubstitution(featureId) ? 0 : job.punch;
    setValidatorJobValue(Setting::bodyMedium, job.bodyMedia, 0);
    setValidatorJobValue(Setting::sides, {}, job.sidesCode);
    setValidatorJobValue(Setting::destination, {}, job.destination);
    setValidatorJobValue(PageFeature::jobTrim, {}, job.trim);
    setValidatorJobValue(PageFeature::jobJog, {}, job.jog);
    setValidatorJobValue(PageFeature::punch, {}, punch);
    return RecordsToCheck(*_pageCollection, pages, value, punch != 0);
}

LONG TKV_Controller::checkPageExceptionFeature(PageSpan pages, DWORD featureId, WideView medium, DWORD value) {
    if (!_pageCollection || !IsChecked(featureId)) return 0;
    if (featureId == PageFeature::punch) value = getPunchValue();
    return checkExceptionFeature(pages, _prepareCheck(pages, featureId, value), featureId, medium, value);
}

size_t TKV_Controller::countAllowedSpans(std::span<const PageSpan> spans, DWORD featureId, WideView medium,
                                         DWORD value) {
    if (!_pageCollection || !IsChecked(featureId)) return spans.size();
    if (featureId == PageFeature::punch) value = getPunchValue();
    return _service->countAllowedSpans(spans, _prepareCheck(kAllPages, featureId, value), featureId, medium, value);
}

LONG TKV_Controller::checkHolesInPageRange(LONG range) {
    const PageRangeEntry* entry = _pageCollection ? EntryAt(_pageCollection->getRanges(), range) : nullptr;
    if (!entry || !IsSubstitution(entry->kind) || entry->texts.empty()) return 0;
    return _checkHolesIn(entry->texts.front().text);
}

// Between transparencies there are no such sheets, which would be a conflict, but they may come back. A medium whose
// size is not known, as while the size list cannot be read, is taken to fit the punch.
LONG TKV_Controller::_checkHolesIn(WideView medium) {
    if (medium.empty() || Sides::AreTransparencies(_job().sidesCode)) return 0;
    if (getMediaSizeText(findMediaByName(medium)).width.empty()) return 0;
    setValidatorJobValue(PageFeature::punch, {}, getPunchValue());
    return checkExceptionFeature({}, {}, PageFeature::punch, medium, getPunchValue());
}

bool TKV_Controller::validatePageExceptions() {
    return !_pageCollection || _service->validateJobSettings(_job(), RecordsToValidate(*_pageCollection));
}

// The editor asks for this after each of thousands of edits. The validator gets its copy when it is next consulted.
void TKV_Controller::loadValidatorExceptions() {
    if (!_pageCollection) return;
    clearValidatorExceptions();
    _validatorExceptionsDue = getPageRangeCount() > 0;
}

void TKV_Controller::_catchUpValidator() {
    if (!std::exchange(_validatorExceptionsDue, false)) return;
    ExceptionRecords records = RecordsToHold(*_pageCollection);
    std::ranges::stable_sort(records, {}, &ExceptionRecord::firstPage);  // else each insert would move all later ones
    for (const ExceptionRecord& record : records)
        _service->addValidatorException(record);
}

void TKV_Controller::clearValidatorExceptions() {
    _validatorExceptionsDue = false;
    _tell(&TKV_Service::clearValidatorExceptions);
}

// The validator's operations that have nothing to do with its copy of the page exceptions.

LONG TKV_Controller::checkExceptionFeature(PageSpan pages, const std::vector<ExceptionRecord>& exceptions,
                                           DWORD featureId, WideView medium, DWORD value) const {
    if (!_service) return kNoValidator;
    return _service->checkExceptionFeature(pages.firstPage, pages.lastPage, exceptions, featureId, medium, value);
}

void TKV_Controller::setValidatorJobValue(DWORD featureId, WideView text, DWORD value) {
    _tell(&TKV_Service::setValidatorJobValue, featureId, text, value);
}

void TKV_Controller::clearValidatorMediaUses() { _tell(&TKV_Service::clearValidatorMediaUses); }

// Those that have.

LONG TKV_Controller::checkFeatureConstraint(LONG group, LONG value, LONG& conflictGroup, bool commit) {
    return _askValidator(0, &TKV_Service::checkConstraint, group, value, conflictGroup, commit);
}
