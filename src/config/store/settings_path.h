// Where a user's settings for a printer are kept: in one file of the user's folder, whose name is in printer data.
#pragma once

#include "pal/text.h"

// Empty while the spooler does not tell the name of the file or of the driver.
WideText SettingsGetFilePath(HANDLE printer);
WideText SettingsGetFilePath(HANDLE printer, const WideText& userFolder);  // for callers who have the folder already

// The name of the printer's settings file in the user's folder. A printer without one gets a new name, and so
// does one whose name leads out of the folder: it may come from a server. Empty when it cannot be read.
WideText PrinterDataGetSettingsFileName(HANDLE printer);
DWORD PrinterDataSetSettingsFileName(HANDLE printer, WideView name);
