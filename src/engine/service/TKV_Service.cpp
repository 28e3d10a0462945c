#include "engine/service/TKV_Service.h"

#include <algorithm>

// The whole engine.

void TKV_Service::loadTicketFromPreferences() {
    _ticket.setJobSettings(_preference.getJobSettings());
    _ticket.setCustomInsertion(_preference.getCustomInsertion());
    _ticket.setPdfSettings(_preference.getPdfSettings());
    _ticket.setNarrowBooks(_preference.getNarrowBooks());
    _ticket.setSheetOrder(_preference.getSheetOrder());
    _ticket.setMediaComments(_preference.getMediaComments());
    _ticket.clearExceptions();
    for (const ExceptionRecord& exception : _preference.getExceptionTemplates())
        _ticket.addException(exception, false);
}

void TKV_Service::loadValidatorSelections() {
    _validation.selectJobSettings(_preference.getJobSettings());
    if (_preference.getExceptionTemplateCount() == 0) return;
    _validation.clearExceptions();
    std::vector<ExceptionRecord> exceptions = _preference.getExceptionTemplates();
    std::ranges::stable_sort(exceptions, {}, &ExceptionRecord::firstPage);  // so that each finds its place at the end
    for (const ExceptionRecord& exception : exceptions)
        _validation.insertException(exception);
}

// A job is punched or not: which holes it gets is no matter of constraints.
LONG TKV_Service::checkConstraint(LONG group, LONG value, LONG& conflictGroup, bool commit) {
    if (group == SettingGroup::punch) value = value != 0;
    return _validation.checkValue(group, value, conflictGroup, commit);
}

// Media catalogue.

bool TKV_Service::loadCatalogue(WideView path, bool reloadSizes) {
    if (!_media.loadCatalogue(path, reloadSizes)) return false;
    _media.setCataloguePath(path);
    // Every job loads the remembered catalogue, while other jobs read which one that is: the file stays as it is then.
    WideText remembered;
    if (_preference.readRememberedCataloguePath(remembered, 1024) && remembered == path) return true;
    _preference.writeRememberedCataloguePath(path);
    return true;
}

// Preferences.

LONG TKV_Service::savePreferences() {
    _preference.save();
    _status = _preference.getStatus();
    return _status;
}

LONG TKV_Service::loadPreferences(WideView secondPath) {
    _preference.load(secondPath);
    _status = _preference.getStatus();
    return _status;
}

// Nothing in the driver calls what follows.

LONG TKV_Service::getMediumRecord(LONG index, MediaRecord& medium) const {
    if (index < 0 || index >= _media.getMediaCount()) return kBadIndex;
    medium = _media.getMediumRecord(index);
    medium.reserved1 = kUnset;
    medium.printable = medium.sides != 0;
    return 0;
}
