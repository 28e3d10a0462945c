// The settings that a printer starts with.
#pragma once

#include "config/configuration.h"
#include "driver/devmode/devmode.h"

// Made from what the printer can do and the user's country. With the administrator's settings: those of the driver INI,
// and of the external file that it names for the user or the user's group, on top.
enum class PresetSettings { none, administrators };
DriverDevmode DevmodeBuildDefault(const PrinterConfiguration& configuration, WideView printerName,
                                  PresetSettings presets);

// Without the server's name and what the spooler adds after a comma.
WideText CleanPrinterName(WideView name);
