#include "pictures/contents.h"

#include <commctrl.h>

#include <algorithm>

#include "pictures/theme.h"
#include "windows/controls/controls.h"
#include "windows/dialogs/dialog_template.h"

namespace platform {
namespace {

using theme::inset;
using theme::kMarkSize;
using theme::kScrollBarWidth;

constexpr int kLineHeight = kDialogBaseUnits.cy;
constexpr UINT kOneLine = DT_SINGLELINE | DT_VCENTER;

RECT wholeOf(const Window& control) { return {0, 0, control.width(), control.height()}; }

DWORD staticType(const Window& window) { return window.style & SS_TYPEMASK; }

// Takes the room for a scroll bar from the view.
void addScrollBar(Contents& contents, bool vertical, int first, int shown, int all) {
    RECT area = contents.view;
    if (vertical) {
        contents.view.right -= kScrollBarWidth;
        area.left = contents.view.right;
    } else {
        contents.view.bottom -= kScrollBarWidth;
        area.top = contents.view.bottom;
    }
    const bool scrolls = all > shown;
    contents.scrollBars.push_back(
        {area, vertical, scrolls ? 1.0 * first / all : 0, scrolls ? 1.0 * (first + shown) / all : 0});
}

// A list scrolls until its selection is in view.
int firstInView(int top, int selection, int shown) {
    return selection < 0 ? top : std::clamp(top, selection - std::max(shown, 1) + 1, selection);
}

// Several lines stand in the middle of the button, as one does.
ShownText buttonText(const Window& button, RECT area, UINT alignment) {
    if (!button.has(BS_MULTILINE))
        return {button.text, area, alignment | (button.has(BS_TOP) ? DT_SINGLELINE : kOneLine)};
    ShownText shown = {button.text, area, alignment | DT_WORDBREAK};
    if (!button.has(BS_TOP)) shown.area.top += std::max(0, (heightOf(area) - shown.layout().extent().cy) / 2);
    return shown;
}

Contents ofButton(const Window& button) {
    const RECT whole = wholeOf(button);
    if (showsIcon(button) || buttonType(button) == BS_OWNERDRAW) return {whole, {}};
    if (isGroupBox(button)) return {whole, {{button.text, {9, 0, whole.right - 9, kLineHeight}, DT_SINGLELINE}}};
    if (isPushButton(button) || button.has(BS_PUSHLIKE))
        return {whole, {buttonText(button, inset(whole, 3, 0), DT_CENTER)}};
    return {whole, {buttonText(button, {kMarkSize + 4, 0, whole.right, whole.bottom}, DT_LEFT)}};
}

Contents ofLabel(const Window& label) {
    const DWORD type = staticType(label);
    const bool shortens = label.has(SS_ENDELLIPSIS) || label.has(SS_PATHELLIPSIS);
    UINT format = type == SS_CENTER ? DT_CENTER : type == SS_RIGHT ? DT_RIGHT : DT_LEFT;
    if (label.has(SS_NOPREFIX)) format |= DT_NOPREFIX;
    if (shortens) format |= DT_SINGLELINE | DT_END_ELLIPSIS;
    if (label.has(SS_CENTERIMAGE)) format |= kOneLine;
    if (type != SS_LEFTNOWORDWRAP) format |= DT_WORDBREAK;
    const int border = label.has(SS_SUNKEN) || label.has(WS_BORDER) ? 1 : 0;
    return {wholeOf(label), {{label.text, inset(wholeOf(label), border, border), format, false, shortens}}};
}

// An edit control scrolls, but a number should be read at a glance.
Contents ofEdit(const Window& edit) {
    constexpr size_t kLongestNumber = 8;
    const int border = edit.has(WS_BORDER) || (edit.extendedStyle & WS_EX_CLIENTEDGE) ? 1 : 0;
    Contents contents = {inset(wholeOf(edit), border, border), {}};
    ShownText shown = {edit.text, inset(wholeOf(edit), 4 * border, 0), DT_NOPREFIX};
    shown.format |= edit.has(ES_CENTER) ? DT_CENTER : edit.has(ES_RIGHT) ? DT_RIGHT : DT_LEFT;
    if (edit.has(ES_MULTILINE)) {
        shown.area = inset(shown.area, 0, 3 * border);
        if (edit.has(WS_VSCROLL)) shown.area.right -= kScrollBarWidth;
        if (!edit.has(ES_AUTOHSCROLL)) shown.format |= DT_WORDBREAK | DT_EDITCONTROL;
        shown.mayBeCut = edit.has(WS_VSCROLL) || edit.has(ES_AUTOVSCROLL);
        if (edit.has(WS_VSCROLL)) addScrollBar(contents, true, 0, heightOf(shown.area), shown.layout().extent().cy);
    } else {
        shown.format |= kOneLine;
        shown.mayBeCut = edit.has(ES_AUTOHSCROLL) && edit.text.size() > kLongestNumber;
    }
    contents.texts.push_back(std::move(shown));
    return contents;
}

// The items that are not selected stand above and below the view.
Contents ofComboBox(const Window& combo) {
    Contents contents = {{5, 0, dropButtonOf(combo).left, combo.height()}, {}};
    LONG top = -combo.list.selection * combo.height();
    for (const ListState::Item& item : combo.list.items) {
        contents.texts.push_back(
            {item.text, {contents.view.left, top, contents.view.right, top + combo.height()}, kOneLine | DT_NOPREFIX});
        top += combo.height();
    }
    return contents;
}

// In pixels. Without stops of its own a list has one every 32 dialog units; a single stop repeats itself.
int tabStopOf(const ListState& list, size_t index) {
    constexpr int kUsualStep = 32;
    const std::vector<int>& stops = list.tabStops;
    int units = 0;
    for (size_t i = 0; i <= index; ++i)
        units = i < stops.size() ? stops[i] : units + (stops.size() == 1 ? stops[0] : kUsualStep);
    return DialogPlace{units}.pixels().left;
}

// Windows never cuts a cell: its tab leads to the first stop behind its text. That is shown for a list that scrolls
// sideways. In another it would push the last cells out of reach, so there the cell counts as cut off.
void addItem(Contents& contents, const Window& list, std::u16string_view text, RECT line, bool selected) {
    if (selected) contents.selections.push_back(line);
    const bool scrolls = list.has(WS_HSCROLL);
    RECT area = inset(line, 2, 0);
    const auto placeOf = [&](size_t stop) {
        return std::min<LONG>(line.left + 2 + tabStopOf(list.list, stop), area.right);
    };
    for (size_t stop = 0; list.has(LBS_USETABSTOPS) && text.find(u'\t') != text.npos; ++stop) {
        const size_t tab = text.find(u'\t');
        ShownText cell = {std::u16string(text.substr(0, tab)), area, kOneLine | DT_NOPREFIX, selected, scrolls};
        while (scrolls && placeOf(stop) < area.right && placeOf(stop) <= cell.ink().right)
            ++stop;
        cell.area.right = placeOf(stop);
        contents.texts.push_back(cell);
        text.remove_prefix(tab + 1);
        area.left = cell.area.right;
    }
    contents.texts.push_back({std::u16string(text), area, kOneLine | DT_NOPREFIX, selected, scrolls});
}

Contents ofListBox(const Window& list) {
    Contents contents = {inset(wholeOf(list), 2, 2), {}};
    const int count = static_cast<int>(list.list.items.size()), shown = heightOf(contents.view) / kLineHeight;
    const int first = firstInView(list.list.topItem, list.list.selection, shown);
    if (list.has(WS_VSCROLL) && count > shown) addScrollBar(contents, true, first, shown, count);
    const RECT view = contents.view;
    for (int item = 0; item < count; ++item) {
        const LONG top = view.top + (item - first) * kLineHeight;
        addItem(contents, list, list.list.items[item].text, {view.left, top, view.right, top + kLineHeight},
                item == list.list.selection);
    }
    return contents;
}

UINT alignmentOf(const TableState::Column& column) {
    if (column.format == LVCFMT_RIGHT) return DT_RIGHT;
    return column.format == LVCFMT_CENTER ? DT_CENTER : DT_LEFT;
}

// The first column is always aligned to the left.
void addRow(Contents& contents, const TableState& table, const std::vector<std::u16string>& cells, LONG top,
            int height) {
    LONG left = contents.view.left;
    for (size_t i = 0; i < std::min(cells.size(), table.columns.size()); ++i) {
        const TableState::Column& column = table.columns[i];
        const UINT alignment = i == 0 ? DT_LEFT : alignmentOf(column);
        const RECT area = {left + 5, top, std::min(left + column.width - 5, contents.view.right), top + height};
        if (column.width > 0)
            contents.texts.push_back({cells[i], area, alignment | kOneLine | DT_NOPREFIX | DT_END_ELLIPSIS});
        left += column.width;
    }
}

Contents ofListView(const Window& view) {
    const TableState& table = view.table;
    Contents contents = {inset(wholeOf(view), 1, 1), {}};
    std::vector<std::u16string> titles;
    int width = 0;
    for (const TableState::Column& column : table.columns) {
        titles.push_back(column.title);
        width += column.width;
    }
    const int header = kHeaderHeight, count = static_cast<int>(table.rows.size());
    const int shown = (heightOf(contents.view) - header) / kRowHeight;
    if (count > shown) addScrollBar(contents, true, 0, shown, count);
    if (width > widthOf(contents.view)) addScrollBar(contents, false, 0, widthOf(contents.view), width);

    if (header > 0) addRow(contents, table, titles, contents.view.top, header);
    const bool wholeRow = (table.extendedStyle & LVS_EX_FULLROWSELECT) || table.columns.empty();
    const LONG left = contents.view.left, right = left + (wholeRow ? width : table.columns[0].width);
    LONG top = contents.view.top + header;
    for (const TableState::Row& row : table.rows) {
        addRow(contents, table, row.cells, top, kRowHeight);
        if (row.state & LVIS_SELECTED) contents.selections.push_back({left, top, right, top + kRowHeight});
        top += kRowHeight;
    }
    return contents;
}

// Of several rows of tabs, each fills the width, and the one with the selected tab moves to the front.
Contents ofTabs(const Window& tabs) {
    constexpr int kIndent = 2;  // the selected tab is that much larger
    const std::vector<ListState::Item>& items = tabs.list.items;
    Contents contents = {wholeOf(tabs), {}};
    if (tabs.list.selection < 0) return contents;
    const LONG rows = items.back().place.bottom, shift = rows - items[tabs.list.selection].place.bottom;
    for (const ListState::Item& item : items) {
        LONG rowWidth = 0;
        for (const ListState::Item& other : items)
            if (other.place.top == item.place.top) rowWidth = other.place.right;
        const LONG width = rows > heightOf(item.place) ? tabs.width() - 2 * kIndent : rowWidth;
        const LONG top = (item.place.top + shift) % rows + kIndent;
        const RECT area = {kIndent + item.place.left * width / rowWidth, top,
                           kIndent + item.place.right * width / rowWidth, top + heightOf(item.place)};
        contents.texts.push_back({item.text, area, kOneLine | DT_CENTER, &item == &items[tabs.list.selection]});
    }
    return contents;
}

}  // namespace

TextLayout ShownText::layout() const { return {dialogFont(), text, widthOf(area), format}; }

RECT ShownText::ink() const {
    const SIZE extent = layout().extent();
    const int spare = widthOf(area) - extent.cx;
    const LONG left = area.left + ((format & DT_CENTER) ? spare / 2 : (format & DT_RIGHT) ? spare : 0);
    const LONG top = area.top + ((format & DT_VCENTER) ? (heightOf(area) - extent.cy) / 2 : 0);
    return intersection({left, top, left + extent.cx, top + extent.cy}, area);
}

Contents contentsOf(const Window& control) {
    if (control.is(WindowClass::button)) return ofButton(control);
    if (isLabel(control)) return ofLabel(control);
    if (control.is(WindowClass::edit)) return ofEdit(control);
    if (control.is(WindowClass::comboBox)) return ofComboBox(control);
    if (control.is(WindowClass::listBox)) return ofListBox(control);
    if (control.is(WindowClass::listView)) return ofListView(control);
    if (control.is(WindowClass::tabs)) return ofTabs(control);
    return {wholeOf(control), {}};
}

bool isLabel(const Window& window) {
    const DWORD type = staticType(window);
    return window.is(WindowClass::staticControl) && (type <= SS_RIGHT || type == SS_LEFTNOWORDWRAP);
}

bool isFrame(const Window& window) {
    if (!window.is(WindowClass::staticControl)) return isGroupBox(window);
    const DWORD type = staticType(window);
    return type == SS_BLACKFRAME || type == SS_GRAYFRAME || type == SS_ETCHEDFRAME;
}

bool showsIcon(const Window& window) {
    if (window.is(WindowClass::staticControl)) return staticType(window) == SS_ICON;
    return window.is(WindowClass::button) && window.has(BS_ICON);
}

RECT markOf(const Window& button) {
    const LONG top = button.has(BS_TOP) ? 0 : (button.height() - kMarkSize) / 2;
    return {0, top, kMarkSize, top + kMarkSize};
}

RECT dropButtonOf(const Window& combo) {
    return {combo.width() - kScrollBarWidth - 1, 0, combo.width() - 1, combo.height()};
}

}  // namespace platform
