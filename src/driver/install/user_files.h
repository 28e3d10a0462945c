// Files that users have for a printer, which go with it: settings, and what was made from their watermarks.
#pragma once

#include "pal/text.h"

void DeletePrinterUserFiles(HANDLE printer, const WideText& settingsPath);
void DeletePrinterFilesAllUsers(HANDLE printer);
