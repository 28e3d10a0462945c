/*
 * Reads and changes the job's settings through the current controller and keeps nothing itself.
 * Most functions are one controller call, with a fallback where 0 or an empty text would mislead.
 * UiGiveJobToUser, UiGetUsualPunchValue and UiGetJobSettingsText do more: they combine several
 * settings or pick one from a whole record. A conflict that UiSetFeature reports is left to its
 * caller.
 */
#include "controller/facade/job_settings.h"

#include <tuple>

#include "controller/facade/current_controller.h"

LONG UiGetFeature(DWORD id) { return AskControllerOr(kNoController, &TKV_Controller::getFeature, id); }

LONG UiSetFeature(DWORD id, DWORD value, WideView text, DWORD extra) {
    return AskControllerOr(kNoController, &TKV_Controller::setFeature, id, value, text, extra);
}

void UiSetOption(DWORD id, DWORD value) { CallController(&TKV_Controller::setOption, id, value); }

WideText UiGetJobSettingText(DWORD id) { return CallController(&TKV_Controller::getJobSettingText, id); }

WideText UiGetJobSettingsText(DWORD id) {
    JobSettingsRecord job;
    // The controller fills the whole record, even though one medium is wanted. An identifier that
    // is none of the six below ends in the empty text.
    CallController(&TKV_Controller::fillJobSettings, job);
    switch (id) {
        case Setting::bodyMedium:
            return WideText(job.bodyMedia);
        case Setting::secondMedium:
            return WideText(job.secondMedia);
        case Setting::frontCoverMedium:
            return WideText(job.frontCoverMedia);
        case Setting::backCoverMedium:
            return WideText(job.backCoverMedia);
        case Setting::errorPageMedium:
            return WideText(job.errorPageMedia);
        case Setting::separatorMedium:
            return WideText(job.separatorMedia);
    }
    return {};
}

void UiResetJobSettings() { CallController(&TKV_Controller::resetJobSettings); }

bool UiTestAndClearSettingsReplaced() { return CallController(&TKV_Controller::testAndClearSettingsReplaced); }

Change UiTestAndClearChanged(Watched what) {
    return CallController(&TKV_Controller::testAndClearChanged, what) ? Change::changed : Change::unchanged;
}

// Names that merely repeat the former user count as not given. If the job was userA's and is
// stored as "userA", giving it to userB stores it as "userB", while a name such as "Reports"
// stays.
void UiGiveJobToUser(const WideText& user) {
    // The former name has to be read before the next line overwrites it, or the comparison below
    // would be with the new user. For an empty user it is left empty, so no name that was given is
    // replaced by nothing.
    const WideText former = user.empty() ? WideText() : UiGetJobSettingText(Setting::userName);
    std::ignore = UiSetFeature(Setting::userName, 1, user);
    const auto isNameless = [&former](DWORD flag, DWORD name) {
        const WideText given = UiGetJobSettingText(name);
        // A name counts only while its flag is exactly 1; with storing or sending off, it is left
        // alone.
        return UiGetFeature(flag) == 1 && (given.empty() || given == former);
    };
    if (isNameless(Setting::storeOn, Setting::store)) std::ignore = UiSetFeature(Setting::store, 1, user);
    // The name is read under ripPath but written as the text of ripDestination. The value 1 is the
    // one that the flag already has, so the destination itself does not change.
    if (isNameless(Setting::ripDestination, Setting::ripPath))
        std::ignore = UiSetFeature(Setting::ripDestination, 1, user);
}

DWORD UiGetCopies() { return AskControllerOr(1, &TKV_Controller::getCopies); }
void UiSetCopies(SHORT copies) { CallController(&TKV_Controller::setCopies, copies); }

DWORD UiGetPunchValue() { return CallController(&TKV_Controller::getPunchValue); }

DWORD UiGetUsualPunchValue() {
    const DWORD punch = UiGetPunchValue();
    // The usual pattern is looked up just when the job has none: a job with pattern 3 returns 3
    // whatever the language.
    return punch != 0 ? punch : CallController(&TKV_Controller::getLanguageDefaultMode);
}

void UiSetPreferenceOption(DWORD value) { CallController(&TKV_Controller::setPdfOption, value); }

CustomInsertionBlock UiGetCustomInsertion() { return CallController(&TKV_Controller::getCustomInsertion); }

void UiSetCustomInsertion(DWORD kind, DWORD place, std::string_view text, WideView filePath) {
    // The block is marked enabled even when the text and the path are empty, so this call does not
    // switch an insertion off.
    CustomInsertionBlock block{.enabled = true, .kind = kind, .place = place};
    block.text = text;
    block.filePath = filePath;
    CallController(&TKV_Controller::setCustomInsertion, block);
}

// Nothing in the driver calls what follows.
bool UiAreDefaultsLoaded() { return CallController(&TKV_Controller::areDefaultsLoaded); }
