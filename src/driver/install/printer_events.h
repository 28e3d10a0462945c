// A printer's life as the spooler tells it: installed, connected, changed, deleted, given a newer driver.
#pragma once

#include "pal/text.h"

// Implements DrvPrinterEvent. False when a new printer cannot be opened.
bool HandlePrinterEvent(WideView printerName, INT event, LPARAM parameter);

// Implements DrvUpgradePrinter. False when the printer cannot be opened or its description cannot be read.
bool UpgradePrinter(WideView printerName);
