// Which fonts of the printer replace fonts of the system. The driver publishes the table for the render module, and the
// user changes it.
#pragma once

#include <span>

#include "config/configuration.h"
#include "config/store/printer_data_store.h"

// System font, printer font, ... with a NUL after each and one at the end. With the driver INI, its list replaces the
// one that the printer's description proposes. Empty when the display's fonts cannot be listed.
WideText BuildFontSubstitutionTable(const PrinterConfiguration& configuration, bool useDriverIni);

// The printer's table after an update. It keeps what is stored, but for printer fonts that are gone, and gets the
// proposals for those that are new: what somebody has deleted stays away.
WideText UpdateFontSubstitutionTable(const PrinterConfiguration& configuration, WideView stored, WideView proposed,
                                     std::span<const DeviceFontEntry> formerFonts);

// To a table without its final NUL. A system font that it has already keeps its printer font.
void AddFontSubstitution(WideText& table, WideView systemFont, WideView printerFont);
