// The papers that the driver knows by itself, by the paper code of a DEVMODE.
#pragma once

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

    // The same size in other units
    int inchWidth = ToThousandthsOfInch(width, metric), inchHeight = ToThousandthsOfInch(height, metric);  // 0.001 in
    int pointWidth = ToPoints(inchWidth), pointHeight = ToPoints(inchHeight);

    // Inch sizes are multiples of 0.005 in, which 0.1 mm cannot hold exactly.
    static constexpr int ToThousandthsOfInch(int length, bool metric) {
        const int thousandths = (length * 1000 + 127) / 254;
        return metric ? thousandths : (thousandths + 2) / 5 * 5;
    }
    static constexpr int ToPoints(int thousandthsOfInch) { return (thousandthsOfInch * 72 + 500) / 1000; }
};

extern const std::array<PaperTableRow, 120> PaperTable;

// The first paper that matches, or DMPAPER_USER. Sizes are portrait, in 0.1 mm, and may differ by half a millimetre.
SHORT PaperTableFindBySize(SHORT width, SHORT height);
SHORT PaperTableFindBySelfDescribingName(const WCHAR* name);
SHORT PaperTableFindBySchemaName(const WCHAR* name);
