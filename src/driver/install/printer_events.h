// A printer's life as the spooler tells it: installed, connected, changed, deleted, given a newer driver.
#pragma once

#include "pal/text.h"

// Implements DrvPrinterEvent. False when a new printer cannot be opened.
bool HandlePrinterEvent(WideView printerName, INT event, LPARAM parameter);

// Implements DrvUpgradePrinter. False, and nothing changes, when the printer cannot be opened, or its description, its
// equipment or the user's paper sizes cannot be read.
bool UpgradePrinter(WideView printerName);
