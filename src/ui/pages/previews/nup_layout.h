// How several pages lie on one sheet of a preview, and what is written on each.
#pragma once

#include "pal/text.h"

struct NupLayout {
    LONG pages = 1;  // or kBookletLayout
    LONG columns = 1;
    LONG rows = 1;
    LONG inset = 0;  // pixels around each page

    // One page for a number that has no layout.
    static NupLayout of(LONG pagesPerSheet, SHORT orientation);

    bool isNup() const { return pages > 1; }

    // The page's number, or its letter in a booklet. Empty when the layout does not have that order.
    WideText label(LONG pageOrder, LONG column, LONG row) const;
};

// For 2, 6, 8, 12 and 32 pages and a booklet, the sheet lies when the pages stand.
bool NupTurnsSheet(LONG pagesPerSheet);
bool NupKeepsSheet(LONG pagesPerSheet);  // and for a square number it stands as they do
