// Which fonts of the printer replace fonts of the system. The driver publishes the table for the render module, and the
// user changes it.
#pragma once

#include "config/configuration.h"

// System font, printer font, ... with a NUL after each and one at the end. With the driver INI, its list replaces the
// one that the printer's description proposes. Empty when the display's fonts cannot be listed.
WideText BuildFontSubstitutionTable(const PrinterConfiguration& configuration, bool useDriverIni);

// To a table without its final NUL. A system font that it has already keeps its printer font.
void AddFontSubstitution(WideText& table, WideView systemFont, WideView printerFont);
