// The pages of the driver's two property sheets, in the order of their tabs.
#pragma once

#include <array>

#include "ui/framework/sheet_pages.h"

// Slot, title, template on the document sheet and on the device sheet, dialog procedure, command and init handler.
inline constexpr std::array<PageTableEntry, 0> PageTable = {};

inline constexpr SheetPages kDriverPages = {.table = PageTable};
