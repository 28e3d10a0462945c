#include "engine/service/TKV_Service.h"

#include <algorithm>
#include <new>

namespace {

// An object for which there is no memory is missing: the service does without it.
template <typename Object, typename... Arguments>
std::unique_ptr<Object> Make(const Arguments&... arguments) {
    try {
        return std::make_unique<Object>(arguments...);
    } catch (const std::bad_alloc&) {
        return nullptr;
    }
}

constexpr WCHAR kSeparator = ':';  // between names in a list

}  // namespace

TKV_Service::TKV_Service(WideView languageName, WideView sizesPath, WideView cataloguePath, bool locked) {
    setup(languageName, sizesPath, cataloguePath, locked);
}

void TKV_Service::setup(WideView languageName, WideView sizesPath, WideView cataloguePath, bool locked) {
    setupWithConstraints(languageName, sizesPath, cataloguePath, {}, locked);
}

void TKV_Service::setupWithConstraints(WideView languageName, WideView sizesPath, WideView cataloguePath,
                                       WideView constraintFilePath, bool locked) {
    _media = Make<TKV_Media>(languageName, cataloguePath, sizesPath, TEXT("white"), TEXT("plain"), kSeparator, locked);
    if (_media) _validation = makeValidation(constraintFilePath);
    _status = completeObjects(TEXT("TKVPref"), languageName, languageName);
}

// Without a path the constraint file is the one beside the catalogue, which may be missing; a file that is named may
// not.
std::unique_ptr<TKV_Validation> TKV_Service::makeValidation(WideView constraintFilePath) const {
    auto validation = Make<TKV_Validation>(_media.get(), !constraintFilePath.empty());
    if (validation && !constraintFilePath.empty()) {
        validation->setConstraintFilePath(constraintFilePath);
        validation->reload();
    }
    return validation;
}

// Makes what needs the media and the validator, unless one of these has failed.
LONG TKV_Service::completeObjects(WideView preferencePath, WideView languageName, WideView ticketLanguageName) {
    if (!_media) return kNoMedia;
    if (!_validation) return kNoValidation;
    if (_validation->getLastStatus() != 0) return kValidatorFailed;
    _preference = Make<TKV_Preference>(preferencePath, languageName);
    if (!_preference) return kNoPreference;
    _ticket = Make<TKV_JobTicket>(ticketLanguageName);
    linkMedia();
    linkPreference();
    return _ticket ? 0 : kNoTicket;
}

// The objects borrow each other.

void TKV_Service::linkMedia() {
    if (_preference) _preference->setMedia(_media.get());
    if (_ticket) _ticket->setMedia(_media.get());
    if (_validation) _validation->setMedia(_media.get());
}

void TKV_Service::linkPreference() {
    if (_ticket) _ticket->setPreference(_preference.get());
    if (_validation) _validation->setPreference(_preference.get());
}

// The whole engine.

LONG TKV_Service::loadTicketFromPreferences() {
    if (!_preference) {
        _status = kNoPreference;
        return _status;
    }
    if (!_ticket) return _status;
    _ticket->setJobSettings(_preference->getJobSettings());
    _ticket->setCustomInsertion(_preference->getCustomInsertion());
    _ticket->setPdfSettings(_preference->getPdfSettings());
    _ticket->setNarrowBooks(_preference->getNarrowBooks());
    _ticket->setSheetOrder(_preference->getSheetOrder());
    _ticket->setMediaComments(_preference->getMediaComments());
    _ticket->clearExceptions();
    for (const ExceptionRecord& exception : _preference->getExceptionTemplates())
        _ticket->addException(exception, false);
    return _status;
}

LONG TKV_Service::loadValidatorSelections() {
    if (!_preference || !_media || !_validation) return 0;
    _validation->selectJobSettings(_preference->getJobSettings());
    if (_preference->getExceptionTemplateCount() == 0) return 0;
    _validation->clearExceptions();
    std::vector<ExceptionRecord> exceptions = _preference->getExceptionTemplates();
    std::ranges::stable_sort(exceptions, {}, &ExceptionRecord::firstPage);  // so that each finds its place at the end
    for (const ExceptionRecord& exception : exceptions)
        _validation->insertException(exception);
    return 0;
}

// A job is punched or not: which holes it gets is no matter of constraints.
LONG TKV_Service::checkConstraint(LONG group, LONG value, LONG& conflictGroup, bool commit) {
    if (group == SettingGroup::punch) value = value != 0;
    return askOr(kNoValidation, &TKV_Validation::checkValue, group, value, conflictGroup, commit);
}

// Media catalogue.

bool TKV_Service::loadCatalogue(WideView path, bool reloadSizes) {
    if (!ask(&TKV_Media::loadCatalogue, path, reloadSizes)) return false;
    _media->setCataloguePath(path);
    // Every job loads the remembered catalogue, while other jobs read which one that is: the file stays as it is then.
    WideText remembered;
    if (!_preference || (_preference->readRememberedCataloguePath(remembered, 1024) && remembered == path)) return true;
    _preference->writeRememberedCataloguePath(path);
    return true;
}

LONG TKV_Service::getMediumRecord(LONG index, MediaRecord& medium) const {
    if (!_media) return kNoMedia;
    if (index < 0 || index >= _media->getMediaCount()) return kBadIndex;
    medium = _media->getMediumRecord(index);
    medium.reserved1 = kUnset;
    medium.printable = medium.sides != 0;
    return 0;
}

LONG TKV_Service::countAttributes(int list) {
    if (_media) return static_cast<LONG>(_media->getAttributeList(list).size());
    _status = kNoMedia;
    return -1;
}

// Preferences.

LONG TKV_Service::savePreferences() {
    ask(&TKV_Preference::save);
    _status = askOr(kNoPreference, &TKV_Preference::getStatus);
    return _status;
}

LONG TKV_Service::loadPreferences(WideView secondPath) {
    ask(&TKV_Preference::load, secondPath);
    _status = askOr(kNoPreference, &TKV_Preference::getStatus);
    return _status;
}

// Other engines, and new objects.

TKV_Service TKV_Service::TKV_ServiceWithConstraints(WideView languageName, WideView sizesPath, WideView cataloguePath,
                                                    WideView constraintFilePath, bool locked) {
    TKV_Service service;
    service.setupWithConstraints(languageName, sizesPath, cataloguePath, constraintFilePath, locked);
    return service;
}

TKV_Service TKV_Service::TKV_ServiceFromSettingsFile(WideView languageName, DWORD mediaOption) {
    TKV_Service service;
    service._media = Make<TKV_Media>(mediaOption);
    if (service._media) service._validation = Make<TKV_Validation>(service._media.get(), true);
    service._status = service.completeObjects(TEXT("setting.dsf"), languageName, TEXT("English"));
    return service;
}

LONG TKV_Service::recreateMedia(WideView languageName, WideView sizesPath, WideView cataloguePath, bool locked) {
    _media = Make<TKV_Media>(languageName, cataloguePath, sizesPath, WideView(), WideView(), kSeparator, locked);
    linkMedia();
    _status = _media ? 0 : kNoMedia;
    return _status;
}

LONG TKV_Service::recreatePreference(WideView languageName) {
    _preference = Make<TKV_Preference>(TEXT("Ubq_TKV.prf"), languageName);
    linkMedia();
    linkPreference();
    _status = !_preference ? kNoPreference : _media ? 0 : kNoMedia;
    return _status;
}

LONG TKV_Service::createJobTicket(WideView languageName) {
    if (_ticket) return 0;
    _ticket = Make<TKV_JobTicket>(languageName);
    if (!_ticket) {
        _status = kNoTicket;
        return _status;
    }
    _ticket->setMedia(_media.get());
    _ticket->setPreference(_preference.get());
    _status = !_media ? kNoMedia : _preference ? 0 : kNoPreference;
    return _status;
}

LONG TKV_Service::recreateValidation(WideView constraintFilePath) {
    if (_media) _validation = makeValidation(constraintFilePath);
    if (!_media || !_validation) {
        _status = kNoValidation;
        return _status;
    }
    _status = _validation->getLastStatus();
    _validation->setPreference(_preference.get());
    return _status;
}
