// Values that Windows has for every printer. Applications write them without knowing this one.
#pragma once

#include "driver/devmode/devmode_rules.h"

// Puts the printer's own values in their place: those of a paper that is given by its size or the name of a form, of
// "automatic" for a bin and "high" for a resolution, of Basic's True, and the nearest scale that there is.
void DevmodeTranslate(const PrinterLimits& printer, DEVMODEW& settings);
