// The driver's own values for dmDefaultSource and the other bins of the settings, beside the DMBIN_ values of Windows.
#pragma once

#include "pal/win32.h"

constexpr SHORT kTrayByMedium = 1024;  // the printer takes the tray that holds the medium
constexpr SHORT kAnyTray = 1025;
constexpr SHORT kManualFeed1 = 1026, kManualFeed2 = 1027;
constexpr SHORT kOverlayBin = 1028;  // while an overlay file is made: neither bin nor paper are the printer's
