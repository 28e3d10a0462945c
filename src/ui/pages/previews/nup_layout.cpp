/*
 * Finds the columns and rows for a number of pages per sheet and works out what is written in each
 * cell. The table holds upright pages, and any other orientation swaps columns and rows. Whether
 * the sheet turns also follows from the table: it does when columns and rows differ.
 */
#include "ui/pages/previews/nup_layout.h"

#include <algorithm>
#include <string>
#include <utility>

#include "driver/devmode/devmode_modes.h"
#include "pal/decimal_text.h"
#include "ui/framework/sheet_choices.h"

namespace {

// For upright pages.
// clang-format off
constexpr NupLayout kLayouts[] = {
    // pages          columns rows inset
    {2,               2,      1,   3},
    {4,               2,      2,   3},
    {6,               3,      2,   3},
    {8,               4,      2,   2},
    {9,               3,      3,   2},
    {12,              4,      3,   2},
    {16,              4,      4,   2},
    {25,              5,      5,   2},
    {32,              8,      4,   2},
    {kBookletLayout,  2,      1,   3},
};
// clang-format on

// The eight reading orders are the combinations of these.
enum ReadingOrder : LONG { upwards = 1, leftwards = 2, byColumns = 4, orderCount = 8 };

LONG ReadingOrderOf(LONG pageOrder) {
    // Moves the second group of orders to start at 4, so that the bits can be tested: bottomRight
    // becomes 4, by columns, and the value after it 5, by columns and upwards.
    return pageOrder >= PageOrder::bottomRight ? pageOrder - PageOrder::bottomRight + byColumns : pageOrder;
}

}  // namespace

NupLayout NupLayout::of(LONG pagesPerSheet, SHORT orientation) {
    const auto found = std::ranges::find(kLayouts, pagesPerSheet, &NupLayout::pages);
    NupLayout layout = found != std::end(kLayouts) ? *found : NupLayout();
    if (orientation != DMORIENT_PORTRAIT) std::swap(layout.columns, layout.rows);
    return layout;
}

WideText NupLayout::label(LONG pageOrder, LONG column, LONG row) const {
    const LONG order = ReadingOrderOf(pageOrder);
    if (order < 0 || order >= orderCount) return {};

    if (columns * rows == 2) {  // two pages can only change places
        if (order > 1) return {};
        const WideView labels = pages == kBookletLayout ? TEXT("AB") : TEXT("12");
        // Either column or row is 0 here, so their sum is the cell's place, and order 1 swaps the
        // two. The second cell gets "2" in order 0 and "1" in order 1.
        return WideText(1, labels[(column + row + order) % 2]);
    }

    // Mirrors the cell first, so that the count below can start at the top left. With 3 columns
    // and 2 rows, the top left cell read leftwards becomes column 2 and gets 3; by columns as
    // well, it is 2 * 2 + 0 and gets 5.
    if (order & upwards) row = rows - 1 - row;
    if (order & leftwards) column = columns - 1 - column;
    const LONG place = (order & byColumns) ? column * rows + row : row * columns + column;
    return DecimalText(place + 1);
}

bool NupTurnsSheet(LONG pagesPerSheet) {
    const NupLayout layout = NupLayout::of(pagesPerSheet, DMORIENT_PORTRAIT);
    return layout.columns != layout.rows;
}

bool NupKeepsSheet(LONG pagesPerSheet) {
    // Any other number without a layout neither keeps nor turns the sheet.
    if (pagesPerSheet == 0 || pagesPerSheet == 1) return true;
    return NupLayout::of(pagesPerSheet, DMORIENT_PORTRAIT).isNup() && !NupTurnsSheet(pagesPerSheet);
}
