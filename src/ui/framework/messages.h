// Messages of the driver to the user.
#pragma once

#include "config/configuration.h"

void UiShowErrorMessage(HWND owner, const PrinterConfiguration& configuration, DWORD titleId, DWORD textId);
