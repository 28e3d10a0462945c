// The settings record in readable form: the section "PrinterSettings" of a settings file.
#pragma once

#include "config/configuration.h"
#include "driver/devmode/devmode.h"

// What the file lacks keeps its value; values are not checked. False, and nothing read, when the file cannot be
// read or was made for another printer description.
bool SettingsReadPrinterSettings(const WideText& path, const PrinterConfiguration& configuration,
                                 DriverDevmode& settings);

// False when the file cannot be written.
[[nodiscard]] bool SettingsWritePrinterSettings(const WideText& path, const PrinterConfiguration& configuration,
                                                const DriverDevmode& settings);
