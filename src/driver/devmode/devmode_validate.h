// Settings come from applications, from stored defaults and from jobs, and may be damaged, foreign or of another driver
// version. Two faults are repaired in place; a third, or a record of another shape, makes a part of it useless.
#pragma once

#include "config/configuration.h"
#include "driver/devmode/devmode.h"

// The settings to work with: the caller's, as far as they are usable, and the printer's stored default in place of the
// rest. Takes any record, or none. The caller's record is repaired as well. Of a record without the driver's private
// part, an application's own or another driver's, the fields count that it names.
DriverDevmode DevmodeAcceptInput(const PrinterConfiguration& configuration, DEVMODEW* input);

// The printer's stored default. Built anew when there is none, or a useless one.
DriverDevmode DevmodeReadPrinterDefault(const PrinterConfiguration& configuration);

// False for a part that must be replaced as a whole; repairs made until then stay. A public part that is accepted has
// the driver's private part after it.
bool DevmodeValidatePublic(const PrinterConfiguration& configuration, DEVMODEW& settings);
bool DevmodeValidatePrivate(const PrinterConfiguration& configuration, PrivateDevmode& settings);

// The same with a configuration made for the call. False too when the printer has none.
bool DevmodeValidatePublic(HANDLE printer, DEVMODEW& settings);
bool DevmodeValidatePrivate(HANDLE printer, PrivateDevmode& settings);
