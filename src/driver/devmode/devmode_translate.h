// Values that Windows has for every printer. Applications write them without knowing this one.
#pragma once

#include "driver/devmode/devmode_rules.h"

// Puts the printer's own values in their place: for a paper that is given by its size or the name of a form, for an
// automatic bin, a named quality and Basic's True. A scale is brought within its limits.
void DevmodeTranslate(const PrinterLimits& printer, DEVMODEW& settings);
