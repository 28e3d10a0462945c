// The popup help of the older pages, for SheetPages::popupHelp. It has a table of its own because the driver's pages
// use many of the same control ids.
#pragma once

#include <span>

#include "pal/win32.h"

extern const std::span<const DWORD> kOlderPopupHelp;
