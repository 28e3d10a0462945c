/*
 * Builds the engine's four objects, the media catalogue, the validator, the preferences and the
 * job ticket, and passes data between them. The service owns them, while they know each other only
 * through plain pointers that link() hands out, so link() must follow whenever one is replaced.
 * Any of them can be missing, which is why the methods test for null and report a status code.
 * Settings travel from the preferences to the ticket and to the validator, which checks them
 * against the media.
 */
#include "engine/TKV_Service.h"

#include <new>

namespace {

// An object for which there is no memory is missing: the service does without it.
template <typename Object, typename... Arguments>
std::unique_ptr<Object> Make(const Arguments&... arguments) {
    // Only a lack of memory is turned into null; any other exception from a constructor goes on to
    // the caller.
    try {
        return std::make_unique<Object>(arguments...);
    } catch (const std::bad_alloc&) {
        return nullptr;
    }
}

constexpr WCHAR kSeparator = ':';  // between names in a list

}  // namespace

TKV_Service::TKV_Service(WideView languageName, WideView sizesPath, WideView cataloguePath, bool locked) {
    // The catalogue takes the catalogue path before the sizes path, the reverse of this
    // constructor's parameters. Both have the same type, so the compiler would not notice a swap.
    _media = Make<TKV_Media>(languageName, cataloguePath, sizesPath, TEXT("white"), TEXT("plain"), kSeparator, locked);
    _status = setUp(TEXT("TKVPref"), languageName, false);
    // This runs even after a failed setup, so that the objects that do exist know each other.
    link();
}

// The other objects, which need the media.
LONG TKV_Service::setUp(WideView preferencePath, WideView languageName, bool skipConstraints) {
    // The order counts: the validator is built on the media, and the first failure ends the setup.
    // After kValidatorFailed, for instance, the validator exists but preferences and ticket have
    // not been made.
    if (!_media) return kNoMedia;
    _validation = Make<TKV_Validation>(_media.get(), skipConstraints);
    if (!_validation) return kNoValidation;
    if (_validation->getLastStatus() != 0) return kValidatorFailed;
    _preference = Make<TKV_Preference>(preferencePath, languageName);
    if (!_preference) return kNoPreference;
    _ticket = Make<TKV_JobTicket>(languageName);
    return _ticket ? 0 : kNoTicket;
}

// The objects borrow each other.
void TKV_Service::link() {
    // Null is passed on as well, so that nobody keeps a pointer to an object that is gone.
    if (_preference) _preference->setMedia(_media.get());
    if (_ticket) {
        _ticket->setPreference(_preference.get());
        _ticket->setMedia(_media.get());
    }
    if (_validation) {
        _validation->setMedia(_media.get());
        _validation->setPreference(_preference.get());
    }
}

// The whole engine.

LONG TKV_Service::loadTicketFromPreferences() {
    if (!_preference) return _status = kNoPreference;
    // Without a ticket there is nothing to fill, and the status of an earlier call is returned
    // unchanged.
    if (!_ticket) return _status;
    _ticket->setJobSettings(_preference->getJobSettings());
    _ticket->setCustomInsertion(_preference->getCustomInsertion());
    _ticket->setPdfSettings(_preference->getPdfSettings());
    _ticket->setNarrowBooks(_preference->getNarrowBooks());
    _ticket->setSheetOrder(_preference->getSheetOrder());
    _ticket->setMediaComments(_preference->getMediaComments());
    // The ticket's exceptions are dropped before the templates are added; otherwise a second call
    // would add them all again.
    _ticket->clearExceptions();
    for (const ExceptionRecord& exception : _preference->getExceptionTemplates())
        _ticket->addException(exception, false);
    return _status;
}

LONG TKV_Service::loadValidatorSelections() {
    // The result is 0 whether or not anything was selected, so it does not tell a caller that the
    // validator was filled.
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
    // The ticket gets the settings before they are checked, and so keeps them even when a conflict
    // is found.
    if (_ticket) _ticket->setJobSettings(settings);
    return TKV_ServiceValidation::checkJobConstraints(settings, *_media, *_validation);
}

// A job is punched or not: which holes it gets is no matter of constraints.
LONG TKV_Service::checkConstraint(LONG group, LONG value, LONG& conflictGroup, bool commit) {
    // Every nonzero value becomes 1: 3 and 1 ask the same question, and 0 stays 0.
    if (group == SettingGroup::punch) value = value != 0;
    return askOr(kNoValidation, &TKV_Validation::checkValue, group, value, conflictGroup, commit);
}

// Media catalogue.

bool TKV_Service::loadCatalogue(WideView path, bool reloadSizes) {
    // The path is remembered only after a successful load; a failed one leaves the catalogue path
    // and the preferences' remembered path alone.
    if (!ask(&TKV_Media::loadCatalogue, path, reloadSizes)) return false;
    _media->setCataloguePath(path);
    if (_preference) _preference->writeRememberedCataloguePath(path);
    return true;
}

LONG TKV_Service::getMediumRecord(LONG index, MediaRecord& medium) const {
    if (!_media) return kNoMedia;
    // With five media the indexes 0 to 4 are valid. On a failure the caller's record is not
    // touched.
    if (index < 0 || index >= _media->getMediaCount()) return kBadIndex;
    medium = _media->getMediumRecord(index);
    // These two fields are set in the caller's record after the copy: whether a medium is
    // printable follows from its sides, whatever the catalogue's record says.
    medium.reserved1 = kUnset;
    medium.printable = medium.sides != 0;
    return 0;
}

LONG TKV_Service::countAttributes(int list) {
    // The comma stores the status and yields -1, which keeps a missing catalogue apart from an
    // empty list with its 0.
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

// New objects.

std::unique_ptr<TKV_Service> TKV_Service::makeWithoutFiles(WideView languageName, DWORD mediaOption) {
    auto service = std::make_unique<TKV_Service>();
    service->_media = Make<TKV_Media>(mediaOption);
    // The validator is told to skip its constraints here, unlike in the public constructor. The
    // service is returned even when the setup failed, so its status has to be looked at.
    service->_status = service->setUp(TEXT("setting.dsf"), languageName, true);
    service->link();
    return service;
}

LONG TKV_Service::recreateMedia(WideView languageName, WideView sizesPath, WideView cataloguePath, bool locked) {
    // The assignment destroys the old catalogue while the other objects still point to it, so
    // link() has to come before anything uses them.
    _media = Make<TKV_Media>(languageName, cataloguePath, sizesPath, WideView(), WideView(), kSeparator, locked);
    link();
    return _status = _media ? 0 : kNoMedia;
}

LONG TKV_Service::recreatePreference(WideView languageName) {
    _preference = Make<TKV_Preference>(TEXT("Ubq_TKV.prf"), languageName);
    link();
    // A missing catalogue is reported even though the new preferences exist and stay in place.
    return _status = !_preference ? kNoPreference : _media ? 0 : kNoMedia;
}

LONG TKV_Service::createJobTicket(WideView languageName) {
    // A ticket that is already there is kept with its content; only the links are renewed.
    if (!_ticket) _ticket = Make<TKV_JobTicket>(languageName);
    link();
    return _status = !_ticket ? kNoTicket : !_media ? kNoMedia : _preference ? 0 : kNoPreference;
}

LONG TKV_Service::recreateValidation(WideView constraintFilePath) {
    // The constraints are skipped at construction because their file is not known yet; the path
    // has to be set before reload() can read it.
    if (_media) _validation = Make<TKV_Validation>(_media.get(), true);
    if (!_media || !_validation) return _status = kNoValidation;
    _validation->setConstraintFilePath(constraintFilePath);
    _validation->reload();
    // The new validator stays and is linked even when loading failed; only the status tells of it.
    _status = _validation->getLastStatus();
    link();
    return _status;
}
