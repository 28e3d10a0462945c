// What the spooler keeps for all users of a printer: its default settings and its spool folder.
#pragma once

#include <optional>

#include "config/configuration.h"
#include "driver/devmode/devmode.h"

// The default settings as they are stored: nobody has checked them. DevmodeReadPrinterDefault does.
std::optional<DriverDevmode> ReadStoredDefault(HANDLE printer);
void DevmodeWritePrinterDefault(HANDLE printer, DriverDevmode& settings);
bool SetPrinterGlobalDevmode(HANDLE printer, DriverDevmode& settings);  // for users without settings of their own

// Jobs of raster printers are large: they are spooled where the administrator wants them.
void SetPrinterSpoolDirectory(const PrinterConfiguration& configuration, WideView printerName);
