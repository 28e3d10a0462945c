// Settings that users have saved under a name, and the defaults that stand beside them in the list of a property sheet.
#pragma once

#include <span>
#include <vector>

#include "config/configuration.h"
#include "driver/devmode/devmode.h"

// The numbers by which the pages of a sheet know the entries.
enum class SavedSettings : DWORD {
    builtInDefault = 1,
    current = 2,               // the printer's own file in the user's folder
    userFile = 3,              // in the user's folder
    userIni = 4,               // there too, with the extension INI
    driverFile = 5,            // beside the driver's render module
    temporaryFile = 6,         // in C:\TEMP, for anybody
    temporaryIni = 7,          // there too, with the extension INI
    administratorDefault = 8,  // with the settings of the driver INI and of the external file
    printerDefault = 9,        // as the spooler keeps it for all users
};
struct SavedSettingsEntry {
    SavedSettings kind;
    WideText path;  // empty for defaults
    WideText name;  // for the user
};

// The whole list in its order, without files that were made for another printer description than the settings'.
std::vector<SavedSettingsEntry> SettingsBuildSavedList(const PrinterConfiguration& configuration,
                                                       const DriverDevmode& settings);
std::vector<SavedSettingsEntry> SettingsScanSavedFiles(const PrinterConfiguration& configuration,
                                                       const DriverDevmode& settings, SavedSettings kind);

// A whole file: the settings with all lists that belong to them. False when the file cannot be written, and
// when the configuration could not read one of its lists: the file would pass for a whole one.
[[nodiscard]] bool SettingsWriteFile(const WideText& path, WideView name, const PrinterConfiguration& configuration,
                                     const DriverDevmode& settings, std::span<const WatermarkRecord> watermarks,
                                     WideView fontSubstitutions);

// What a settings file says of itself: its name for the user, and the printer description that it is for.
[[nodiscard]] bool SettingsWriteInfo(const WideText& path, WideView name, const DriverDevmode& settings);
