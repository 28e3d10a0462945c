#include "engine/TKV_Service.h"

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

}  // namespace

TKV_Service::TKV_Service(WideView languageName, WideView sizesPath, WideView cataloguePath, bool locked) {
    _status = setUp(languageName, sizesPath, cataloguePath, locked);
}

LONG TKV_Service::setUp(WideView languageName, WideView sizesPath, WideView cataloguePath, bool locked) {
    _media = Make<TKV_Media>(languageName, cataloguePath, sizesPath, TEXT("white"), TEXT("plain"), WCHAR{':'}, locked);
    if (!_media) return kNoMedia;
    _validation = Make<TKV_Validation>(_media.get());
    if (!_validation) return kNoValidation;
    if (_validation->getLastStatus() != 0) return kValidatorFailed;
    _preference = Make<TKV_Preference>(TEXT("TKVPref"), languageName);
    if (!_preference) return kNoPreference;
    _preference->setMedia(_media.get());
    _ticket = Make<TKV_JobTicket>(languageName);
    if (!_ticket) return kNoTicket;
    _ticket->setPreference(_preference.get());
    _ticket->setMedia(_media.get());
    _validation->setPreference(_preference.get());
    return 0;
}

// The whole engine.

LONG TKV_Service::loadTicketFromPreferences() {
    if (!_preference) return _status = kNoPreference;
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
    for (const ExceptionRecord& exception : _preference->getExceptionTemplates())
        _validation->insertException(exception);
    return 0;
}

LONG TKV_Service::checkJobConstraints(const JobSettingsRecord& settings) {
    if (!_media || !_validation) return _status = _media ? kNoValidation : kNoMedia;
    if (_ticket) _ticket->setJobSettings(settings);
    return TKV_ServiceValidation::checkJobConstraints(settings, *_media, *_validation);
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
    if (_preference) _preference->writeRememberedCataloguePath(path);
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
    return _media ? static_cast<LONG>(_media->getAttributeList(list).size()) : (_status = kNoMedia, -1);
}

// Preferences.

LONG TKV_Service::savePreferences() {
    ask(&TKV_Preference::save);
    return _status = askOr(kNoPreference, &TKV_Preference::getStatus);
}

LONG TKV_Service::loadPreferences(WideView secondPath) {
    ask(&TKV_Preference::load, secondPath);
    return _status = askOr(kNoPreference, &TKV_Preference::getStatus);
}
