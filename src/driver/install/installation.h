// What the spooler's printer data says of a printer: the files of its driver, and what the render module needs to know
// of its papers, fonts, colours and media. It is published when a printer is installed or gets a newer driver.
#pragma once

#include "config/configuration.h"
#include "driver/devmode/devmode.h"

// The value of printer data that names the render library, and how the name of the driver's own ends.
constexpr const WCHAR* kRenderLibraryValue = TEXT("RenderLib");
constexpr const WCHAR* kRenderLibrarySuffix = TEXT("rlib.dll");

// Files of the driver that the driver INI may name. For those that it does not, the driver's own files are searched.
enum NamedFile : DWORD {
    NamedDescription = 0x1,
    NamedOutputModule = 0x2,
    NamedRenderLibrary = 0x4,
    NamedFontList = 0x8,
};
// Returns which files it names. Its installable options are those of a new printer: what is known to be built in stays.
DWORD PublishDriverIni(HANDLE printer, bool withOptions = true);
void SetDefaultDriverFileNames(HANDLE printer, bool all, DWORD named);  // without "all" only the description

// Also shared: in printer data, even when the printer's values lie in the user's own registry.
void PublishDescriptionData(PrinterConfiguration& configuration, bool alsoShared);

// The user's settings file for the printer. False when there is one already.
bool SettingsEnsureFile(const PrinterConfiguration& configuration, const DriverDevmode& settings);

// What a user needs before the first sheet or job: that file, and the driver's paper sizes among the system's forms.
// True when there was anything to do. The configuration does not know the new forms.
bool ProvideNewUser(PrinterConfiguration& configuration, const DriverDevmode& settings);

// Starts the program that brings the printer's fonts to this computer.
void RunFontInstaller(HANDLE printer);
void RunFontInstallerToItsEnd(HANDLE printer);

// Raster jobs are spooled in a format that only the driver's own print processor knows.
void RegisterPrintProcessor(HANDLE printer);
