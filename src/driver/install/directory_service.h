// What people can search for when they look for a printer in the directory: duplex, stapling, trays, memory, papers.
#pragma once

#include "config/configuration.h"

// Saves the installed options as well. Also shared: in printer data, even when the printer's values lie in the user's
// own registry. False when the options or the memory were not saved; the directory may refuse unnoticed.
bool PublishDsDriverOptions(PrinterConfiguration& configuration, bool alsoShared);

// The names of the printer's own papers, and of the one that the user has chosen.
void PublishSupportedPapers(const PrinterConfiguration& configuration);
void PublishReadyPaper(HANDLE printer, WideView name);
