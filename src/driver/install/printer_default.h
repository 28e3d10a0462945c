// What becomes of the printer's default settings when it gets a newer driver.
#pragma once

#include "config/configuration.h"

// What is stored and sound stays. Only what is new gets its default, and what the driver's files decide follows them.
// A printer without default settings gets some. Those that cannot be read are left alone.
void UpdatePrinterDefault(const PrinterConfiguration& configuration, WideView printerName);
