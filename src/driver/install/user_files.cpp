/*
 * Deletes what a printer leaves behind with its users: the settings file and the files of its
 * watermarks. One entry point is given the path of a single settings file, the other looks for
 * that file below each profile folder. Both remove the watermark files first and go on when a
 * deletion fails.
 */
#include "driver/install/user_files.h"

#include "config/config_watermarks.h"
#include "config/store/printer_access.h"
#include "config/store/printer_data_store.h"
#include "config/store/settings_path.h"
#include "driver/devmode/watermark_output.h"

namespace {

void DeleteWatermarkFiles(HANDLE printer) {
    const OwnedConfiguration configuration(ConfigCreate(printer, ConfigModeCapabilities));
    if (!configuration) return;
    for (WatermarkRecord watermark : ConfigGetWatermarks(*configuration))
        WatermarkRemoveFiles(watermark, *configuration);
}

// The folder with a folder for each user.
WideText ProfilesFolder() {
    const WideText profile = UserVariable(TEXT("USERPROFILE")).value_or(WideText());
    // C:\Users\Name becomes C:\Users. Without the variable the result is empty, at which the
    // caller stops.
    return profile.substr(0, profile.rfind('\\'));
}

}  // namespace

void DeletePrinterUserFiles(HANDLE printer, const WideText& settingsPath) {
    if (settingsPath.empty()) return;
    DeleteWatermarkFiles(printer);
    DeleteFileW(settingsPath.c_str());
}

// Finds the files of users without a LOCALAPPDATA. Those below that folder stay: nobody has asked their users.
void DeletePrinterFilesAllUsers(HANDLE printer) {
    const WideText profiles = ProfilesFolder();
    if (profiles.empty()) return;
    const WideText name = PrinterDataGetSettingsFileName(printer);
    if (name.empty()) return;
    const WideText file = TEXT("\\Application Data\\") + UserPrinterFolderName(printer) + TEXT("\\") + name;
    DeleteWatermarkFiles(printer);
    WIN32_FIND_DATAW user;
    const FindHandle search(FindFirstFileW((profiles + TEXT("\\*.*")).c_str(), &user));
    // The search also yields "." and ".." and plain files. Where such a path names no file,
    // DeleteFileW merely fails and the loop goes on.
    for (BOOL found = search ? TRUE : FALSE; found; found = FindNextFileW(search.get(), &user))
        DeleteFileW((profiles + TEXT("\\") + user.cFileName + file).c_str());
}
