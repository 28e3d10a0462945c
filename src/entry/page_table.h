// The pages of the driver's two property sheets, in the order of their tabs.
#pragma once

#include "ui/framework/sheet_pages.h"

inline constexpr SheetPages kDriverPages = {};
