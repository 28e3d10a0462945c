// Settings files, and what the controller has to bring up to date when one was read.
#include <tuple>

#include "controller/TKV_Controller.h"
#include "controller/exception_records.h"
#include "driver/devmode/devmode_modes.h"
#include "pal/file_status.h"

void TKV_Controller::setPreferencePath(WideView path) { _tell(&TKV_Service::setPreferencePath, path, kPathCapacity); }

void TKV_Controller::setPreferenceAlternatePath(WideView path) {
    _tell(&TKV_Service::setPreferenceAltPath, path, kPathCapacity);
}

bool TKV_Controller::hasStartedFrom(WideView path) const {
    return _service && path == _initialSettingsPath && !_service->werePreferencesUnreadable(path);
}

LONG TKV_Controller::savePreferences() { return _service ? _service->savePreferences() : kNoEngine; }

LONG TKV_Controller::savePreferencesForAllDocuments() {
    if (!_service) return kNoEngine;
    const JobSettingsRecord ofDocument = _service->getJobSettings();
    JobSettingsRecord ofAll = ofDocument;
    for (WideField* const name : {&ofAll.storedJobName, &ofAll.ripPath})
        if (*name == ofAll.userName) name->clear();  // each user's jobs get their own
    ofAll.userName.clear();
    if (ofAll.copies <= kTooManyCopies) ofAll.copies = 1;  // a larger number has no other place
    _service->setJobSettings(ofAll);
    const LONG status = _service->savePreferences();
    _service->setJobSettings(ofDocument);
    return status;
}

LONG TKV_Controller::loadDefaultSettingsStatus() {
    if (!_service) return kNoEngine;
    _defaultsLoaded = true;
    return _service->loadPreferences();
}

void TKV_Controller::loadDefaultSettings() {
    if (!_service) return;
    loadDefaultSettingsStatus();
    _selectSettingsInValidator();
}

void TKV_Controller::loadSettingsFile(WideView path, WideView otherwise) {
    if (!_service) return;
    const WideView name = path.empty() ? otherwise : path;
    _service->setPreferenceAltPath(name, name.size());
    _service->loadPreferences(name);
    const std::optional<WideText> catalogue = getRememberedCataloguePath();
    // A sheet's media outlast a catalogue that is only out of reach, and nobody is kept from saving for want of it.
    if (catalogue && FileExists(*catalogue)) std::ignore = loadMediaCatalogue(*catalogue, true);
    if (!catalogue || FileIsMissing(*catalogue) || _printsJob) _keepMediaInCatalogue();

    _selectSettingsInValidator();
    restorePageExceptions();
    _loadPlacement();
    _settingsReplaced = true;
}

void TKV_Controller::loadSettingsOfJob(WideView path) {
    _printsJob = true;
    loadSettingsFile(path, {});
}

void TKV_Controller::commitPageExceptions() {
    if (!_pageCollection) return;
    clearExceptionTemplates();
    for (const ExceptionRecord& record : RecordsToSave(*_pageCollection, _job()))
        addExceptionTemplate(record);
}

void TKV_Controller::restorePageExceptions() {
    if (!_pageCollection) return;
    RestoreFromRecords(*_pageCollection, _service->getExceptionTemplates(), _job(), _languageId != LANG_ENGLISH);
    // They restrict the job's settings before their own page is opened. What is printed has been checked then.
    if (!_printsJob) loadValidatorExceptions();
}
