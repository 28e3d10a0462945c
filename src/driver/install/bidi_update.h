// The printer reports that something was built in or taken out.
#pragma once

#include "config/configuration.h"

// Takes over what the report says. One that is cut short makes the driver ask the printer for the rest.
void ApplyBidiReport(PrinterConfiguration& configuration, const WCHAR* printerName, WideView report);
