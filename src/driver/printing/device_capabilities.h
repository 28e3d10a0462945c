// What the printer can do, as print dialogs ask it.
#pragma once

#include "pal/text.h"

// Answers one DC_ question. A list is written to the output when there is one, and the result is its length; the caller
// asks without an output first. GDI_ERROR when the printer's configuration cannot be built.
DWORD GetDeviceCapability(HANDLE printer, WideView deviceName, WORD capability, void* output);
