// What TKV_Controller offers and nothing in the driver calls.
#include "controller/TKV_Controller.h"
#include "engine/pages/TKV_PageLists.h"
#include "ids/strings.h"

namespace {

// Thin wrappers pass requests to the engine service in _service, the page ranges in
// _pageCollection, or a fixed paper table. Either object may be absent, so a wrapper then falls
// back to an empty, default or error result, or does nothing. _lastStatus is shared: preference,
// attribute and job-settings calls write it, and a later one can overwrite an earlier result.
// Paper sizes are in tenths of a millimetre, so Letter's 2159 by 2794 is 215.9 by 279.4 mm, and a
// second field of 0 marks a size listed without a DMPAPER constant.
constexpr StandardPaperRecord kStandardPapers[] = {
    {IDS_PAPER_LETTER, DMPAPER_LETTER, 2159, 2794},
    {IDS_PAPER_LEGAL, DMPAPER_LEGAL, 2159, 3556},
    {IDS_PAPER_TABLOID, DMPAPER_TABLOID, 2794, 4318},
    {IDS_PAPER_9X11, DMPAPER_9X11, 2286, 2794},
    {IDS_PAPER_A4, DMPAPER_A4, 2100, 2970},
    {IDS_PAPER_A3, DMPAPER_A3, 2970, 4200},
    {IDS_PAPER_A4_TAB, 0, 2250, 2970},
    {IDS_PAPER_A5, DMPAPER_A5, 1480, 2100},
    {IDS_PAPER_STATEMENT, DMPAPER_STATEMENT, 1397, 2159},
    {IDS_PAPER_7X8_5, 0, 1778, 2159},
    {IDS_PAPER_9X12, 0, 2286, 3048},
    {IDS_PAPER_8X10_5, 0, 2032, 2667},
    {IDS_PAPER_9X14, 0, 2286, 3556},
    {IDS_PAPER_8X10, 0, 2032, 2540},
    {IDS_PAPER_8_5X10, 0, 2159, 2540},
    {IDS_PAPER_RA3, 0, 2150, 3050},  // this name and the next are crossed; nothing shows them
    {IDS_PAPER_RA4, 0, 3050, 4300},
    {IDS_PAPER_14X17, 0, 3556, 4318},
    {IDS_PAPER_12X18, 0, 3048, 4572},
    {IDS_PAPER_14X18, 0, 3556, 4572},
    {IDS_PAPER_B4_JIS, DMPAPER_B4, 2570, 3640},
    {IDS_PAPER_B5_JIS, DMPAPER_B5, 1820, 2570},
    {IDS_PAPER_152X215, 0, 1520, 2150},
    {IDS_PAPER_148X225, 0, 1480, 2250},
    {IDS_PAPER_5X8, 0, 1270, 2032},
    {IDS_PAPER_5_25X8, 0, 1334, 2032},
    {IDS_PAPER_5X8_5, 0, 1270, 2159},
    {IDS_PAPER_5_5X9, 0, 1397, 2286},
    {IDS_PAPER_6X9, 0, 1524, 2286},
    {IDS_PAPER_7X9, 0, 1778, 2286},
};

}  // namespace

// Clearing comes first, so a folder of kPathCapacity characters or more leaves no remembered file
// instead of the previous one. The file name is appended without a separator, so the folder must
// end with its own.
void TKV_Controller::setRememberedCatalogueFile(WideView folder, bool pcl) {
    _rememberedCatalogueFile.clear();
    if (folder.size() >= kPathCapacity) return;
    _rememberedCatalogueFile = WideText(folder) + (pcl ? TEXT("PCLUserDefinedPath") : TEXT("PSUserDefinedPath"));
}

std::string TKV_Controller::getBuildString() const { return EncodedForPrinter(_buildText); }

// Records kNoPreference only when the service is absent. Success leaves _lastStatus as it was, so
// an older error can still be there.
bool TKV_Controller::_needPreferences() {
    if (!_service) _lastStatus = TKV_Service::kNoPreference;
    return _service != nullptr;
}

WideText TKV_Controller::getPreferencePath() const { return _text(&TKV_Service::getPreferencePath); }

WideText TKV_Controller::getPreferenceAlternatePath() const { return _text(&TKV_Service::getPreferenceAltPath); }

// Without a service this returns kNoPreference, because _needPreferences has just stored it in
// _lastStatus.
LONG TKV_Controller::getPreferenceStatus() {
    return _needPreferences() ? _service->getPreferenceStatus() : _lastStatus;
}

void TKV_Controller::clearUserMedia() {
    if (_needPreferences()) _service->clearUserMedia();
}

// Without a service the caller's record is left untouched, so it should be initialised beforehand.
void TKV_Controller::getExceptionTemplate(LONG index, ExceptionRecord& exception) const {
    if (_service) _service->getExceptionTemplate(index, exception);
}

WideText TKV_Controller::getCurrentMediumName() const { return _text(&TKV_Service::getCurrentMediumName); }

std::optional<MediaSizeTexts> TKV_Controller::getSizeEntryTexts(LONG index) const {
    WideView width, height, name;
    bool millimetres = false;
    // Any status other than 0 counts as failure here, positive ones included, unlike in
    // _attribute.
    if (!_service || _service->getSizeTextsAndName(index, width, height, millimetres, name) != 0) return std::nullopt;
    // The views are copied into owned texts, so the result does not depend on how long the service
    // keeps its own.
    return MediaSizeTexts{WideText(width), WideText(height), millimetres};
}

// The millimetres flag is dropped here; a caller that must know the unit needs getSizeEntryTexts.
std::optional<SheetSize<WideText>> TKV_Controller::getSizeTexts(LONG index) const {
    const std::optional<MediaSizeTexts> entry = getSizeEntryTexts(index);
    if (!entry) return std::nullopt;
    return SheetSize<WideText>{entry->width, entry->height};
}

// Only a negative status is a failure: it is kept in _lastStatus and the fallback is returned. A
// status of -2 for a colour, for example, gives "white" and leaves -2 behind. A missing service
// also gives the fallback, but records nothing.
WideText TKV_Controller::_attribute(LONG (TKV_Service::*get)(LONG, WideView&) const, LONG index, WideView otherwise) {
    if (!_service) return WideText(otherwise);
    WideView text;
    const LONG status = std::invoke(get, *_service, index, text);
    if (status >= 0) return WideText(text);
    _lastStatus = status;
    return WideText(otherwise);
}

WideText TKV_Controller::getPaperColourText(LONG index) {
    return _attribute(&TKV_Service::getPaperColourText, index, TEXT("white"));
}

WideText TKV_Controller::getPaperTypeText(LONG index) {
    return _attribute(&TKV_Service::getPaperTypeText, index, TEXT("plain"));
}

// Unlike colour and type, a missing service gives an empty text here; "75" is returned only when
// the lookup itself fails.
WideText TKV_Controller::getPaperWeightText(LONG index) {
    return _service ? _attribute(&TKV_Service::getPaperWeightText, index, TEXT("75")) : WideText();
}

// The span points into a static table, so it stays valid and the caller frees nothing.
std::span<const StandardPaperRecord> TKV_Controller::standardPapers() { return kStandardPapers; }

// The index counts within _offeredPapers, not within the table above. When no entry is found, the
// table's first row, Letter, is returned, so that row must stay first.
StandardPaperRecord TKV_Controller::getStandardPaper(LONG index) const {
    const StandardPaperRecord* paper = EntryAt(_offeredPapers, index);
    return paper ? *paper : kStandardPapers[0];
}

void TKV_Controller::updatePageRangeItem(LONG range, DWORD itemId, DWORD value) {
    if (_pageCollection) _pageCollection->updateItem(range, itemId, value);
}

void TKV_Controller::removePageRangesWithItem(PageSpan pages, DWORD itemId) {
    if (TKV_PageCollection* collection = _toEdit(pages))
        collection->removeRangesWithItem(pages.firstPage, pages.lastPage, itemId);
}

// The validator's exceptions are reloaded even when there was no collection to edit.
void TKV_Controller::removePageRange(PageSpan pages) {
    if (TKV_PageCollection* collection = _toEdit(pages)) collection->removeRange(pages.firstPage, pages.lastPage);
    loadValidatorExceptions();
}

// A result of 0 can also mean that there is no collection.
LONG TKV_Controller::getPageRangeSettingCount(LONG range) const {
    return _pageCollection ? _pageCollection->getRangeTextCount(range) : 0;
}

// Left to itself, the collection lets an older shift keep some of these pages.
void TKV_Controller::setShiftRange(PageSpan pages, const ShiftSetting& setting) {
    TKV_PageCollection* collection = _toEdit(pages);
    if (!collection || setting.featureId != PageFeature::imageShift) return;
    // This must precede setShift; afterwards it would also take the pages out of the shift just
    // stored.
    collection->removePagesFromShiftRanges(pages.firstPage, pages.lastPage);
    collection->setShift(pages.firstPage, pages.lastPage, setting);
}

std::optional<std::array<float, 4>> TKV_Controller::getShiftSettingForRange(PageSpan pages) const {
    // A missing collection is mapped to -1, so it takes the same exit as a range that was not
    // found.
    const LONG range = _pageCollection ? _pageCollection->findShiftRange(pages.firstPage, pages.lastPage) : -1;
    if (range < 0) return std::nullopt;
    return getShiftSetting(range, 0).setting.offsets;
}

// Value 230 comes first in the parameters. Both are DWORD references, so swapped arguments would
// compile unnoticed.
void TKV_Controller::getSettingValues229And230(DWORD& value230, DWORD& value229) const {
    value230 = getSettingValue230();
    value229 = getSettingValue229();
}

// An option of 0 counts as not set and gives way to the language's default mode.
DWORD TKV_Controller::getPdfOptionOrDefault() const {
    const DWORD option = getPdfOption();
    return option != 0 ? option : getLanguageDefaultMode();
}

// _lastStatus is reset before the settings are handed over, to 0 or, without a service, to
// kNoEngine.
void TKV_Controller::storeJobSettings(const JobSettingsRecord& settings) {
    _lastStatus = _service ? 0 : kNoEngine;
    _tell(&TKV_Service::setJobSettings, settings);
}

LONG TKV_Controller::checkJobSettings(const JobSettingsRecord& settings) {
    return _askValidator(kNoEngine, &TKV_Service::checkJobConstraints, settings);
}

// Uses the same service call as storeJobSettings, but a missing service is recorded as
// kNoPreference, and success does not reset _lastStatus.
void TKV_Controller::setPreferenceJobSettings(const JobSettingsRecord& settings) {
    if (_needPreferences()) _service->setJobSettings(settings);
}

void TKV_Controller::getFactoryJobSettings(JobSettingsRecord& settings) {
    if (_needPreferences()) settings = _service->getDefaultJobSettings();
}

WideText TKV_Controller::getTicketDriverBuild() const { return _text(&TKV_Service::getTicketDriverBuild); }

ExceptionRecord TKV_Controller::getDefaultException() const {
    return _service ? _service->getDefaultTicketException() : ExceptionRecord();
}

CustomInsertionBlock TKV_Controller::getTicketCustomInsertion() const {
    return _service ? _service->getTicketCustomInsertion() : CustomInsertionBlock();
}

std::string TKV_Controller::toAnsiText(WideView text) {
    constexpr size_t kLongest = 1023;
    // The limit applies after conversion, so it counts bytes of the ANSI text: 1500 bytes are cut
    // to the first 1023.
    return ToAnsi(text).substr(0, kLongest);
}

bool TKV_Controller::containsText(const WCHAR* text, const WCHAR* part) {
    // Both pointers are tested first because a view cannot be built from null. An empty part is
    // found in every text, so it gives true.
    return text && part && WideView(text).find(part) != WideView::npos;
}

void TKV_Controller::setValidatorGroupValue(LONG group, LONG value) {
    _tell(&TKV_Service::setValidatorGroupValue, group, value);
}

void TKV_Controller::setValidatorMedium(LONG medium) { _tell(&TKV_Service::setValidatorMedium, medium); }

void TKV_Controller::clearValidatorKeys() { _tell(&TKV_Service::clearValidatorKeys); }

// Hands back an answer, which setValidatorGroupValue does not.
LONG TKV_Controller::setValidatorGroupValueChecked(LONG group, LONG value) {
    return _askValidator(TKV_Service::kNoValidation, &TKV_Service::setValidatorGroupValueChecked, group, value);
}

LONG TKV_Controller::checkExceptionKeys(bool apply) {
    return _askValidator(TKV_Service::kNoValidation, &TKV_Service::checkExceptionKeys, apply);
}

LONG TKV_Controller::checkMediumSelection(LONG medium) {
    return _askValidator(TKV_Service::kNoValidation, &TKV_Service::checkMediumSelection, medium);
}

LONG TKV_Controller::checkExceptionMedia() { return _askValidator(0, &TKV_Service::checkExceptionMedia, DWORD{0}); }

LONG TKV_Controller::validateExceptions() { return _askValidator(0, &TKV_Service::validateExceptions); }

LONG TKV_Controller::getValidatorExceptionCount() { return _askValidator(0, &TKV_Service::getValidatorExceptionCount); }

void TKV_Controller::addValidatorException(const ExceptionRecord& exception) {
    // The validator is caught up before it receives the new exception, so keep this order.
    _catchUpValidator();
    _tell(&TKV_Service::addValidatorException, exception);
}

// Asks about the medium feature only; the removal methods below let the caller choose the type.
LONG TKV_Controller::checkValidatorException(LONG page) {
    return _askValidator(0, &TKV_Service::checkValidatorException, page, PageFeature::medium);
}

LONG TKV_Controller::removeValidatorException(LONG page, DWORD type) {
    return _askValidator(0, &TKV_Service::removeValidatorException, page, type);
}

LONG TKV_Controller::removeValidatorExceptionRange(PageSpan pages, DWORD type) {
    return _askValidator(0, &TKV_Service::removeValidatorExceptionRange, pages.firstPage, pages.lastPage, type);
}
