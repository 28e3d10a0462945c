#include "controller/facade/settings_files.h"

#include "controller/facade/current_controller.h"
#include "engine/base/TKV_SharedFile.h"
#include "pal/file_status.h"

void UiSetPreferencePath(WideView path) { CallController(&TKV_Controller::setPreferencePath, path); }

bool UiSaveSettingsFile(const WideText& path, SavedFor documents) {
    const bool isNew = FileIsMissing(path);
    if (!CurrentController() || path.empty() || !CreateSharedFile(path)) return false;
    UiSetPreferencePath(path);
    CallController(&TKV_Controller::commitPageExceptions);
    const LONG status = documents == SavedFor::allDocuments
                            ? CallController(&TKV_Controller::savePreferencesForAllDocuments)
                            : CallController(&TKV_Controller::savePreferences);
    const bool isSaved = status == 0 && UiIsSettingsFile(path);
    if (!isSaved && isNew) DeleteFileW(path.c_str());
    return isSaved;
}

void UiLoadSettingsFile(const WideText& path, const WideText& otherwise) {
    CallController(&TKV_Controller::loadSettingsFile, path, otherwise);
}

void UiLoadSettingsOfJob(const WideText& path) { CallController(&TKV_Controller::loadSettingsOfJob, path); }

void UiRestorePageExceptions() { CallController(&TKV_Controller::restorePageExceptions); }
bool UiIsSettingsFile(WideView path) { return TKV_Preference::isPreferencesFile(path); }

bool UiHasStartedFromSettingsFile(WideView path) { return CallController(&TKV_Controller::hasStartedFrom, path); }

void UiPurgeStaleTicketFiles(DWORD minutes) { CallController(&TKV_Controller::purgeStaleTicketFiles, minutes); }

WideText UiGetUserDefinedMediaPath() { return CallController(&TKV_Controller::getUserDefinedMediaPath); }

// Nothing in the driver calls what follows.
void UiSetPreferenceAlternatePath(WideView path) { CallController(&TKV_Controller::setPreferenceAlternatePath, path); }
WideText UiGetPreferencePath() { return CallController(&TKV_Controller::getPreferencePath); }
LONG UiSavePreferences() {
    CallController(&TKV_Controller::commitPageExceptions);
    return CallController(&TKV_Controller::savePreferences);
}
WideText UiGetPreferenceAlternatePath() { return CallController(&TKV_Controller::getPreferenceAlternatePath); }
DWORD UiSavePreferenceData() {
    CallController(&TKV_Controller::commitPageExceptions);
    return CallController(&TKV_Controller::savePreferencesWithSize);
}
void UiGetPreferenceData(void* bytes, DWORD size) { CallController(&TKV_Controller::getPreferenceData, bytes, size); }
void UiPutPreferenceData(const void* bytes, DWORD size) {
    CallController(&TKV_Controller::putPreferenceData, bytes, size);
    CallController(&TKV_Controller::restorePageExceptions);
}
DWORD UiGetReservedWord() { return CurrentController() ? TKV_Controller::getReservedWord() : 7; }
