// The dialog behind "More options" of the paper page: separators, the quality of the output, posters and margins. Its
// OK writes into the sheet's settings.
#pragma once

#include "legacy/paper/extra_sheets.h"

INT_PTR CALLBACK MoreOptionsDlgProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);

bool OffersResolution(const PrinterConfiguration& configuration);
bool OffersBlackText(const PrinterConfiguration& configuration);
extern const ExtraSheets kSeparators;
