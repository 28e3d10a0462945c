#include "ui/framework/facade/job_settings.h"

#include <tuple>

#include "pal/user_name.h"
#include "ui/framework/facade/current_controller.h"

LONG UiGetFeature(DWORD id) { return AskControllerOr(kNoController, &TKV_Controller::getFeature, id); }

LONG UiSetFeature(DWORD id, DWORD value, WideView text, DWORD extra) {
    return AskControllerOr(kNoController, &TKV_Controller::setFeature, id, value, text, extra);
}

WideText UiGetJobSettingText(DWORD id) { return CallController(&TKV_Controller::getJobSettingText, id); }

WideText UiGetJobSettingsText(DWORD id) {
    JobSettingsRecord job;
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

bool UiAreDefaultsLoaded() { return CallController(&TKV_Controller::areDefaultsLoaded); }
bool UiTestAndClearSettingsReplaced() { return CallController(&TKV_Controller::testAndClearSettingsReplaced); }

Change UiTestAndClearChanged(Watched what) {
    return CallController(&TKV_Controller::testAndClearChanged, what) ? Change::changed : Change::unchanged;
}

void UiGiveJobToUser() {
    const WideText user = LogonUserName();
    std::ignore = UiSetFeature(Setting::userName, 1, user);
    const auto isNameless = [](DWORD flag, DWORD name) {
        return UiGetFeature(flag) == 1 && UiGetJobSettingText(name).empty();
    };
    if (isNameless(Setting::storeOn, Setting::store)) std::ignore = UiSetFeature(Setting::store, 1, user);
    if (isNameless(Setting::ripDestination, Setting::ripPath))
        std::ignore = UiSetFeature(Setting::ripDestination, 1, user);
}

DWORD UiGetJobSettingsWord() { return AskControllerOr(1, &TKV_Controller::getCopies); }
void UiSetJobSettingsWord(SHORT copies) { CallController(&TKV_Controller::setCopies, copies); }

DWORD UiGetPunchValue() { return CallController(&TKV_Controller::getPunchValue); }

DWORD UiGetSetting218() {
    const DWORD punch = UiGetPunchValue();
    return punch != 0 ? punch : CallController(&TKV_Controller::getLanguageDefaultMode);
}

void UiSetPreferenceOption(DWORD value) { CallController(&TKV_Controller::setPdfOption, value); }

CustomInsertionBlock UiGetCustomInsertion() { return CallController(&TKV_Controller::getCustomInsertion); }

void UiSetCustomInsertion(DWORD kind, DWORD place, std::string_view text, WideView filePath) {
    CustomInsertionBlock block{.enabled = true, .kind = kind, .place = place};
    block.text = text;
    block.filePath = filePath;
    CallController(&TKV_Controller::setCustomInsertion, block);
}

bool UiGetOptionCheck1163() { return CallController(&TKV_Controller::getOptionCheck1163); }
bool UiGetOptionCheck1164() { return CallController(&TKV_Controller::getOptionCheck1164); }
bool UiGetOptionCheck1186() { return CallController(&TKV_Controller::getOptionCheck1186); }
bool UiGetOptionCheck1187() { return CallController(&TKV_Controller::getOptionCheck1187); }
bool UiGetOptionCheck1188() { return CallController(&TKV_Controller::getOptionCheck1188); }
void UiSetOptionCheck1163(bool on) { CallController(&TKV_Controller::setOptionCheck1163, on); }
void UiSetOptionCheck1164(bool on) { CallController(&TKV_Controller::setOptionCheck1164, on); }
void UiSetOptionCheck1186(bool on) { CallController(&TKV_Controller::setOptionCheck1186, on); }
void UiSetOptionCheck1187(bool on) { CallController(&TKV_Controller::setOptionCheck1187, on); }
void UiSetOptionCheck1188(bool on) { CallController(&TKV_Controller::setOptionCheck1188, on); }
