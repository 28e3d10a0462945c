// Settings without a dialog: what an application asks for, made to fit the printer.
#pragma once

#include "config/configuration.h"
#include "driver/devmode/devmode.h"

// Fills the output of a document-properties request. -1 when the printer's configuration cannot be built, else 1.
LONG DevmodeMerge(const DOCUMENTPROPERTYHEADER& request);

// Brings settings that passed the checks into line with the printer: its papers, media types, colours, resolutions and
// what it can do with a sheet.
void DevmodeFit(DriverDevmode& settings, const PrinterConfiguration& configuration);

// A custom paper may stand for a standard one, on which it is printed then. False when nothing changed.
bool DevmodeApplyCustomSizeTarget(DriverDevmode& settings, const PrinterConfiguration& configuration);

// The last step of every merge; true when it may have changed the settings. No printer of this driver needs one.
constexpr bool DevmodeFinalHook(DriverDevmode&, const PrinterConfiguration&) { return true; }
