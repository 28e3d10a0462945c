// The papers that the driver knows by itself, by the paper code of a DEVMODE.
#pragma once

#include <windows.h>

#include <array>

#include "pal/text.h"

struct PaperTableRow {
    SHORT code;                   // the row's position
    WideView schemaName;          // "ISOA4", in print tickets; empty for none
    WideView selfDescribingName;  // "iso_a4_210x297mm", in printer descriptions; empty for none
    int width, height;            // 0.1 mm
    SHORT pcl5Code;               // -1 for none
    SHORT pclXlCode;              // likewise
    bool metric;
    bool envelope = false;
};

extern const std::array<PaperTableRow, 120> PaperTable;

// The first paper that matches, or DMPAPER_USER. Sizes are portrait, in 0.1 mm, and may differ by half a millimetre.
SHORT PaperTableFindBySize(SHORT width, SHORT height);
SHORT PaperTableFindBySelfDescribingName(const WCHAR* name);
SHORT PaperTableFindBySchemaName(const WCHAR* name);
