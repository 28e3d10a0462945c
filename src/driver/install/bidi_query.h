// Asks the printer itself what is built into it.
#pragma once

#include "config/configuration.h"

// Installs and uninstalls what the printer reports. One that doesn't answer leaves the configuration as it is.
void ConfigQueryBidiOptions(const WCHAR* printerName, PrinterConfiguration& configuration);
void ConfigApplyBidiResults(IBidiSpl& device, const WCHAR* schema, PrinterConfiguration& configuration);
