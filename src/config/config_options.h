// What is built into the printer: its installable options and its memory. Installing or removing an option loads the
// description anew, because it decides which features, papers and trays there are: texts and records taken from the
// model before are gone then.
#pragma once

#include "config/configuration.h"

LONG ConfigGetInstallableOptionCount(const PrinterConfiguration& configuration);
WideText ConfigGetInstallableOptionDisplayName(const PrinterConfiguration& configuration, LONG option);
bool ConfigIsInstallableOptionInstalled(const PrinterConfiguration& configuration, LONG option);
bool ConfigIsInstallableOptionAttachable(const PrinterConfiguration& configuration, LONG option);

// An option comes with those that it requires, and goes alone.
void ConfigInstallOption(PrinterConfiguration& configuration, LONG option);
void ConfigUninstallOption(PrinterConfiguration& configuration, LONG option);

// What the printer itself reports.
void ConfigInstallInputBinUnit(PrinterConfiguration& configuration, const WCHAR* bin);
void ConfigUninstallInputBinUnit(PrinterConfiguration& configuration, const WCHAR* bin);
void ConfigInstallOutputBinUnit(PrinterConfiguration& configuration, const WCHAR* bin);
void ConfigUninstallOutputBinUnit(PrinterConfiguration& configuration, const WCHAR* bin);
void ConfigInstallDuplexUnit(PrinterConfiguration& configuration);
void ConfigUninstallDuplexUnit(PrinterConfiguration& configuration);
void ConfigInstallHardDisk(PrinterConfiguration& configuration);
void ConfigUninstallHardDisk(PrinterConfiguration& configuration);

// "name=1" or "name=0" with NUL for each option, and a NUL at the end, as printer data keeps them.
WideText ConfigGetInstallableOptionsString(const PrinterConfiguration& configuration);
bool ConfigInstallableOptionsChanged(const PrinterConfiguration& configuration);  // since they were read or saved
// Saves the memory too. Also shared: in printer data, even when the printer's values lie in the user's own registry.
// False when either was not stored, as always when the options could not be read.
bool ConfigSaveInstallableOptions(PrinterConfiguration& configuration, bool alsoShared);

// Memory, in megabytes. Only what is available to jobs counts as the printer's memory size (ConfigGetMemorySize).
LONG ConfigGetRamOptionCount(const PrinterConfiguration& configuration);
bool ConfigIsRamOptionDisabled(const PrinterConfiguration& configuration, LONG option);
WideText ConfigGetRamOptionDisplayName(const PrinterConfiguration& configuration, LONG option);
LONG ConfigGetSelectedRamOption(const PrinterConfiguration& configuration);
WideText ConfigGetSelectedRamDisplayName(const PrinterConfiguration& configuration);
LONG ConfigGetSelectedRamSize(const PrinterConfiguration& configuration);
void ConfigSelectRamOption(PrinterConfiguration& configuration, LONG option);    // out of range: the default one
void ConfigSetRamSize(PrinterConfiguration& configuration, DWORD reportedSize);  // as the printer reports it; is saved
