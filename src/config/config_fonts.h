// The fonts in the printer, and which of them replace fonts of the system.
//
// The description lists them while the printer is set up (ConfigModePrinterEvents); later they come from printer data.
#pragma once

#include <span>

#include "config/configuration.h"
#include "config/model/model_queries.h"
#include "config/store/printer_data_store.h"

struct DeviceFont {
    WideText name;
    DWORD characterSet = 0;  // 0, 2 for symbols, 128 for shift-jis
};

WORD ConfigGetDeviceFontCount(const PrinterConfiguration& configuration);
DeviceFont ConfigGetDeviceFont(const PrinterConfiguration& configuration, LONG index);
void ConfigStoreDeviceFonts(const PrinterConfiguration& configuration);  // the description's, in printer data

// What the render module needs to know of them.
DWORD ConfigGetDeviceFontMetricsSize(const PrinterConfiguration& configuration);
void ConfigCopyDeviceFontMetrics(const PrinterConfiguration& configuration, std::span<BYTE> buffer);  // what fits

// Substitutions that the description proposes, and the printer's own: system font, printer font, ... with a NUL after
// each and one at the end.
LONG ConfigGetFontSubstitutionCount(const PrinterConfiguration& configuration);
FontSubstitutionPair ConfigGetFontSubstitution(const PrinterConfiguration& configuration, LONG index);
StoredValue ConfigReadFontSubstitutions(const PrinterConfiguration& configuration);

// For texts that the printer sets itself.
LONG ConfigGetDefaultFontSize(const PrinterConfiguration& configuration);  // points
WideText ConfigGetDefaultFixedFont(const PrinterConfiguration& configuration);
WideText ConfigGetDefaultProportionalFont(const PrinterConfiguration& configuration);
