// List views in report form. Every change of a row's state is notified, whoever makes it.
#include <commctrl.h>

#include <algorithm>
#include <utility>

#include "text/buffers.h"
#include "windows/controls/controls.h"
#include "windows/messages.h"

namespace platform {
namespace {

int rowCount(const Window& view) { return static_cast<int>(view.table.rows.size()); }
int columnCount(const Window& view) { return static_cast<int>(view.table.columns.size()); }
bool hasRow(const Window& view, int row) { return row >= 0 && row < rowCount(view); }
bool hasColumn(const Window& view, int column) { return column >= 0 && column < columnCount(view); }

// Replaces just the bits in mask and leaves the rest: a row in state 1 (LVIS_FOCUSED) given state
// 2 under mask 2 (LVIS_SELECTED) ends in state 3. A row that doesn't exist is ignored, and bits
// that already have the wanted value notify nobody.
void changeState(Window& view, int row, UINT state, UINT mask) {
    if (!hasRow(view, row)) return;
    TableState::Row& changed = view.table.rows[row];
    const UINT before = std::exchange(changed.state, (changed.state & ~mask) | (state & mask));
    if (changed.state == before) return;
    NMLISTVIEW change = {.hdr = {view.handle, static_cast<UINT_PTR>(view.id), LVN_ITEMCHANGED},
                         .iItem = row,
                         .iSubItem = 0,
                         .uNewState = changed.state,
                         .uOldState = before,
                         .uChanged = LVIF_STATE,
                         .ptAction = {},
                         .lParam = 0};
    // The new state is already stored here, so the parent's handler sees it if it asks. The
    // handler runs before this call returns and may change the rows, which is why the reference to
    // the row isn't used afterwards.
    SendMessageW(GetParent(view.handle), WM_NOTIFY, view.id, reinterpret_cast<LPARAM>(&change));
}

// One row at most has the focus, and in some views the selection.
void setState(Window& view, int row, UINT state, UINT mask, bool selectedAlone) {
    // The bits being turned on that just one row may hold. With state 3 and mask 3 this is 1 if
    // several rows may be selected, so the others lose the focus and keep their selection. When
    // bits are merely cleared it is 0 and the loop is skipped.
    const UINT exclusive = state & mask & (LVIS_FOCUSED | (selectedAlone ? LVIS_SELECTED : 0));
    // The count is read anew on every pass because the notification may have changed the rows.
    for (int other = 0; exclusive && other < rowCount(view); ++other)
        if (other != row) changeState(view, other, 0, exclusive);
    // The other rows give up their bits first, so the parent hears of the old selection going
    // before the new one comes.
    changeState(view, row, state, mask);
}

bool setText(Window& view, int row, int column, LPCWSTR text) {
    // Column 0 is accepted even in a view without columns, since it is the item's own text.
    if (!hasRow(view, row) || (column != 0 && !hasColumn(view, column))) return false;
    auto& cells = view.table.rows[row].cells;
    // A row has cells only as far as text was set: text for column 3 in a row with one cell makes
    // four, with 1 and 2 empty. The cells aren't shortened here.
    cells.resize(std::max<size_t>(cells.size(), column + 1));
    cells[column] = text ? text : u"";
    return true;
}

LRESULT getText(const Window& view, int row, const LVITEMW& item) {
    // The cast turns a negative subitem into a huge number, so one comparison refuses both ends. A
    // cell the row doesn't have yet reads as empty text.
    const bool exists = hasRow(view, row) && static_cast<size_t>(item.iSubItem) < view.table.rows[row].cells.size();
    return copyText(exists ? view.table.rows[row].cells[item.iSubItem] : u"", item.pszText,
                    std::max(item.cchTextMax, 0));
}

LRESULT insertRow(Window& view, const LVITEMW& item) {
    if (item.iItem < 0 || item.iSubItem != 0) return -1;
    // A position past the end appends: item 100 in a view of 3 rows becomes row 3, and that index
    // is returned.
    const int row = std::min(item.iItem, rowCount(view));
    // The row has to exist before its text and state are set, as both setters ignore an index
    // without a row.
    view.table.rows.emplace(view.table.rows.begin() + row);
    if (item.mask & LVIF_TEXT) setText(view, row, 0, item.pszText);
    if (item.mask & LVIF_STATE) setState(view, row, item.state, item.stateMask, view.has(LVS_SINGLESEL));
    return row;
}

bool deleteRow(Window& view, int row) {
    // Deselects while the row is still there, so that the parent is told with a valid index. The
    // check for the row comes afterwards because the handler may itself have removed rows.
    changeState(view, row, 0, LVIS_SELECTED);
    if (!hasRow(view, row)) return false;
    view.table.rows.erase(view.table.rows.begin() + row);
    return true;
}

// Searches after the given row, so -1 starts at row 0. A row must have all the bits asked for; a
// state of 0 matches the very next row.
LRESULT nextRow(const Window& view, int after, UINT state) {
    for (int row = std::max(after, -1) + 1; row < rowCount(view); ++row)
        if ((view.table.rows[row].state & state) == state) return row;
    return -1;
}

// The first cell of a row is the item itself: it stays, whatever becomes of the columns.
LRESULT insertColumn(Window& view, int wanted, const LVCOLUMNW& column) {
    if (wanted < 0) return -1;
    const int index = std::min(wanted, columnCount(view));
    view.table.columns.insert(view.table.columns.begin() + index,
                              {.title = (column.mask & LVCF_TEXT) && column.pszText ? column.pszText : u"",
                               .width = (column.mask & LVCF_WIDTH) ? column.cx : 10,
                               .format = (column.mask & LVCF_FMT) ? column.fmt : LVCFMT_LEFT});
    // Cells move along with their columns: a new column 1 turns the cells A, B, C into A, empty,
    // B, C. A row too short to reach the column is left alone, as its missing cells read as empty
    // anyway.
    for (TableState::Row& row : view.table.rows)
        if (index > 0 && index < std::ssize(row.cells)) row.cells.emplace(row.cells.begin() + index);
    return index;
}

bool deleteColumn(Window& view, int index) {
    if (!hasColumn(view, index)) return false;
    view.table.columns.erase(view.table.columns.begin() + index);
    // The reverse of insertion: without column 1 the cells A, B, C become A, C.
    for (TableState::Row& row : view.table.rows)
        if (index > 0 && index < std::ssize(row.cells)) row.cells.erase(row.cells.begin() + index);
    return true;
}

LRESULT setExtendedStyle(TableState& table, DWORD mask, DWORD style) {
    // A mask of 0 replaces the whole style, any other mask just its own bits: style 0x20 over an
    // old 0x01 gives 0x21 under mask 0x20, and 0x20 under mask 0. The old style is returned.
    return std::exchange(table.extendedStyle, mask ? (table.extendedStyle & ~mask) | (style & mask) : style);
}

}  // namespace

void clickRow(Window& view, int row, bool withControl) {
    if (!hasRow(view, row)) return;
    // With Control a click toggles the row. The mask below names both bits, so leaving out
    // LVIS_SELECTED clears it, while the focus moves to the row either way.
    const bool deselects = withControl && (view.table.rows[row].state & LVIS_SELECTED);
    setState(view, row, LVIS_FOCUSED | (deselects ? 0 : LVIS_SELECTED), LVIS_FOCUSED | LVIS_SELECTED,
             !withControl || view.has(LVS_SINGLESEL));
}

LRESULT listViewMessage(Window& view, UINT message, WPARAM wParam, LPARAM lParam) {
    const int index = static_cast<int>(wParam);
    LVITEMW* const item = pointerIn<LVITEMW>(lParam);
    switch (message) {
        case LVM_GETITEMCOUNT:
            return rowCount(view);
        case LVM_INSERTITEMW:
            return insertRow(view, *item);
        case LVM_DELETEITEM:
            return deleteRow(view, index);
        case LVM_DELETEALLITEMS:
            // All rows are deselected, with their notifications, before any is removed, so the
            // indexes the parent hears are still right.
            for (int row = 0; row < rowCount(view); ++row)
                changeState(view, row, 0, LVIS_SELECTED);
            view.table.rows.clear();
            return TRUE;
        case LVM_GETITEMTEXTW:
            return getText(view, index, *item);
        case LVM_SETITEMTEXTW:
            return setText(view, index, item->iSubItem, item->pszText);
        case LVM_GETNEXTITEM:  // LVNI_SELECTED is the bit of that state
            return nextRow(view, index, LOWORD(lParam));
        case LVM_INSERTCOLUMNW:
            return insertColumn(view, index, *pointerIn<const LVCOLUMNW>(lParam));
        case LVM_DELETECOLUMN:
            return deleteColumn(view, index);
        case LVM_SETEXTENDEDLISTVIEWSTYLE:
            return setExtendedStyle(view.table, static_cast<DWORD>(wParam), static_cast<DWORD>(lParam));
        default:
            return DefWindowProcW(view.handle, message, wParam, lParam);
    }
}

}  // namespace platform
