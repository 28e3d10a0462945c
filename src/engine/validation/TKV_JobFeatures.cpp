// What the job has on pages without an exception: from the settings controller, the preferences or the selections.
#include "engine/media/TKV_Media.h"
#include "engine/preferences/TKV_Preference.h"
#include "engine/validation/TKV_Validation.h"

void TKV_Validation::setJobFeature(DWORD featureId, WideView text, DWORD value) {
    switch (featureId) {
        case Setting::bodyMedium:
            _job.mediumName = text;
            break;
        case Setting::sides:
            _job.plexMode = value;
            break;
        case Setting::destination:
            _job.destination = value;
            break;
        case PageFeature::jobTrim:
            _job.trim = value;
            break;
        case PageFeature::jobJog:
            _job.jog = value;
            break;
        case PageFeature::punch:
            _job.punch = value;
            break;
    }
}

void TKV_Validation::loadJobFeatures(bool fromPreferences) {
    const auto selected = [this](LONG group) { return static_cast<DWORD>(getGroupValue(group, true)); };
    if (fromPreferences && _preference && _usePreferenceDefaults) {
        _job.mediumName = _preference->getJobMediumName();
        _job.plexMode = _preference->getJobSides();
        _job.destination = _preference->getJobDestination();
        _job.trim = _preference->getJobTrim();
        _job.jog = _preference->getJobJog();
        _job.punch = _preference->getPdfOption() != 0;
    } else {
        _job.mediumName = _catalogue().getMediumName(getGroupValue(SettingGroup::bodyMedium, true));
        _job.plexMode = selected(SettingGroup::plex);
        _job.destination = selected(SettingGroup::destination);
        _job.trim = selected(SettingGroup::trim);
        _job.jog = selected(SettingGroup::jog);
        _job.punch = selected(SettingGroup::punch) != 0;
    }
    if (!fromPreferences) _currentMediaName = _job.mediumName;
}
