// Messages of the driver to the user: the system's message boxes. Where no user is they are not shown.
#pragma once

#include "config/configuration.h"

void UiShowErrorMessage(HWND owner, const PrinterConfiguration& configuration, DWORD titleId, DWORD textId);
int UiAskOkCancel(HWND owner, const PrinterConfiguration& configuration, DWORD titleId,
                  DWORD textId);  // IDOK, IDCANCEL
