// What the spooler keeps for all users of a printer: its default settings, its render module, its spool folder.
#pragma once

#include "config/configuration.h"
#include "driver/devmode/devmode.h"

// The stored default settings. Built anew when there are none, and when they are checked and useless.
DriverDevmode DevmodeReadPrinterDefault(const PrinterConfiguration& configuration, bool validate = true);
void DevmodeWritePrinterDefault(HANDLE printer, DriverDevmode& settings);
bool SetPrinterGlobalDevmode(HANDLE printer, DriverDevmode& settings);  // for users without settings of their own

WideText FindRenderModulePath(const PrinterConfiguration& configuration);  // empty when there is none
WORD GetRenderModuleVersion(const PrinterConfiguration& configuration);    // 0x0401 for 4.1

// Size of the binary description file without what the driver appended to it.
DWORD PrinterDataReadBasePdfSize(HANDLE printer);

// Jobs of raster printers are large: they are spooled where the administrator wants them.
void SetPrinterSpoolDirectory(const PrinterConfiguration& configuration, WideView printerName);
