// Colour in a DEVMODE: which options it chooses for the page and for each kind of object, and where the commands of the
// colour correction lie.
#pragma once

#include "config/configuration.h"
#include "driver/devmode/devmode.h"

// Raster printers are told the option of the "Color" feature, while applications, tickets and settings files ask for
// colour or black and white by dmColor. The option stays when it is of that kind.
void DevmodeChooseColorOption(DriverDevmode& settings, const PrinterConfiguration& configuration);

// Takes over what the chosen "ColorCorrection" option sets for the objects.
void DevmodeApplyColorCorrectionPreset(DevmodeExtension& settings, const PrinterConfiguration& configuration);

// Lists the commands of the options chosen for the objects. The render module sends them.
void DevmodeSetColorCorrectionCommands(PrivateDevmode& settings, const PrinterConfiguration& configuration);
void DevmodeClearColorCorrectionCommands(PrivateDevmode& settings);
