// Colour correction in a DEVMODE: which options it chooses for each kind of object, and where their commands lie.
#pragma once

#include "config/configuration.h"
#include "driver/devmode/devmode.h"

// Takes over what the chosen "ColorCorrection" option sets for the objects.
void DevmodeApplyColorCorrectionPreset(DevmodeExtension& settings, const PrinterConfiguration& configuration);

// Lists the commands of the options chosen for the objects. The render module sends them.
void DevmodeSetColorCorrectionCommands(PrivateDevmode& settings, const PrinterConfiguration& configuration);
void DevmodeClearColorCorrectionCommands(PrivateDevmode& settings);
