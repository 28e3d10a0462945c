// Makes settings that passed the checks fit the printer.
#pragma once

#include "config/configuration.h"
#include "driver/devmode/devmode.h"

// Brings them into line with its papers, media types, colours, resolutions and what it can do with a sheet.
void DevmodeFit(DriverDevmode& settings, const PrinterConfiguration& configuration);

// An application may have changed a paper code or a resolution without what goes with it. Settings that agree stay as
// they are.
void DevmodeFitChangedFields(DriverDevmode& settings, const PrinterConfiguration& configuration);

// A custom paper may stand for a standard one, on which it is printed then. False when nothing changed. Only for the
// settings of a job: an application that kept them would have its next paper scaled too.
bool DevmodeApplyCustomSizeTarget(DriverDevmode& settings, const PrinterConfiguration& configuration);

// The last step of every merge; true when it may have changed the settings. No printer of this driver needs one.
constexpr bool DevmodeFinalHook(DriverDevmode&, const PrinterConfiguration&) { return true; }
