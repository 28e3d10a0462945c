// What people can search for when they look for a printer in the directory: duplex, stapling, trays, memory.
#pragma once

#include "config/configuration.h"

// Saves the installed options as well. Also shared: in printer data, even when the printer's values lie in the user's
// own registry.
void PublishDsDriverOptions(PrinterConfiguration& configuration, bool alsoShared);
