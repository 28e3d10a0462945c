/*
 * Turns calls on dialog controls into window messages. A Control is addressed by its dialog and
 * id, and its text, state and position are read from the window on each call. ItemList serves
 * combo boxes and list boxes with the same code by taking the message numbers from a table;
 * ListView sends the messages of report lists. Texts arrive as views and are copied where Windows
 * needs a terminating null. A missing control answers a message with 0, which some methods must
 * tell apart from the first item.
 */
#include "ui/framework/controls/control.h"

#include "ui/framework/controls/control_utilities.h"

LRESULT Control::send(UINT message, WPARAM wParam, LPARAM lParam) const {
    return SendDlgItemMessageW(_dialog, _id, message, wParam, lParam);
}

WideText Control::text() const {
    // One more for the terminator; the text is then cut to what was copied, as the length reported
    // can be too large.
    WideText text(GetWindowTextLengthW(window()) + 1, 0);
    text.resize(GetWindowTextW(window(), text.data(), static_cast<int>(text.size())));
    return text;
}

void Control::setText(WideView text) const { SetDlgItemTextW(_dialog, _id, WideText(text).c_str()); }
void Control::limitText(DWORD characters) const { send(EM_LIMITTEXT, characters); }
// Text that is no number reads as 0, like a real 0, since the success flag is not asked for.
LONG Control::number() const { return static_cast<LONG>(GetDlgItemInt(_dialog, _id, nullptr, TRUE)); }
// A minus sign is no digit here: -5 reads as 0.
DWORD Control::unsignedNumber() const { return GetDlgItemInt(_dialog, _id, nullptr, FALSE); }
void Control::setNumber(LONG number) const { SetDlgItemInt(_dialog, _id, static_cast<UINT>(number), TRUE); }

void Control::moveCaretToEnd() const {
    const size_t end = text().size();
    send(EM_SETSEL, end, static_cast<LPARAM>(end));
}

void Control::retype(LONG number) const {
    setNumber(number);
    // New text sends the caret to the start; at the end, the user can type on.
    moveCaretToEnd();
}

bool Control::isChecked() const { return UiIsButtonChecked(_dialog, _id); }
void Control::check(bool checked) const { UiSetButtonCheck(_dialog, _id, checked); }

bool Control::isEnabled() const { return IsWindowEnabled(window()); }
void Control::enable(bool enabled) const { UiEnableControl(_dialog, enabled, _id); }
void Control::show(bool shown) const { UiShowControl(_dialog, _id, shown ? SW_SHOWNORMAL : SW_HIDE); }

void Control::offer(bool offered) const {
    enable(offered);
    show(offered);
}

void Control::focus() const {
    if (exists()) SetFocus(window());  // a null window would take the focus from everybody
}

RECT Control::bounds() const {
    RECT screen = {};
    if (!GetWindowRect(window(), &screen)) return {};
    POINT corners[] = {{screen.left, screen.top}, {screen.right, screen.bottom}};
    // Both corners go in one call, so in a mirrored dialog Windows keeps left smaller than right.
    // With the client area at 100, 200 on the screen, a control at 110, 220 becomes 10, 20.
    MapWindowPoints(HWND_DESKTOP, _dialog, corners, 2);
    return {corners[0].x, corners[0].y, corners[1].x, corners[1].y};
}

bool Control::contains(POINT point) const {
    const RECT area = bounds();
    // The right and bottom edges count as inside, and without exists() the empty bounds of a
    // missing control would contain 0, 0.
    return exists() && point.x >= area.left && point.x <= area.right && point.y >= area.top && point.y <= area.bottom;
}

void Control::moveTo(POINT topLeft) const {
    SetWindowPos(window(), nullptr, topLeft.x, topLeft.y, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
}

void Control::moveBy(LONG right, LONG down) const {
    const RECT area = bounds();
    moveTo({area.left + right, area.top + down});
}

void Control::setBounds(const RECT& bounds) const {
    SetWindowPos(window(), nullptr, bounds.left, bounds.top, bounds.right - bounds.left, bounds.bottom - bounds.top,
                 SWP_NOZORDER);
}

// Combo boxes and list boxes

struct ItemList::Messages {
    // Both tables below list their messages in this order.
    UINT count, textLength, text, data, setData, clear, insert, remove, findText, findPrefix, selection, select;
};

ItemList ItemList::comboBox(HWND dialog, int id) {
    // Static, because the list still refers to the table after this returns.
    static constexpr Messages messages = {CB_GETCOUNT,        CB_GETLBTEXTLEN, CB_GETLBTEXT,    CB_GETITEMDATA,
                                          CB_SETITEMDATA,     CB_RESETCONTENT, CB_INSERTSTRING, CB_DELETESTRING,
                                          CB_FINDSTRINGEXACT, CB_FINDSTRING,   CB_GETCURSEL,    CB_SETCURSEL};
    return {dialog, id, messages};
}

ItemList ItemList::listBox(HWND dialog, int id) {
    static constexpr Messages messages = {LB_GETCOUNT,        LB_GETTEXTLEN,   LB_GETTEXT,      LB_GETITEMDATA,
                                          LB_SETITEMDATA,     LB_RESETCONTENT, LB_INSERTSTRING, LB_DELETESTRING,
                                          LB_FINDSTRINGEXACT, LB_FINDSTRING,   LB_GETCURSEL,    LB_SETCURSEL};
    return {dialog, id, messages};
}

int ItemList::sendText(UINT message, int index, WideView text) const {
    if (!exists()) return kNone;
    return static_cast<int>(send(message, index, reinterpret_cast<LPARAM>(WideText(text).c_str())));
}

int ItemList::count() const { return static_cast<int>(send(_messages->count)); }

WideText ItemList::itemText(int index) const {
    // Errors come back negative, so a wrong index gives an empty text just as an empty item does.
    const LRESULT length = send(_messages->textLength, index);
    if (length <= 0) return {};
    WideText text(length + 1, 0);
    send(_messages->text, index, reinterpret_cast<LPARAM>(text.data()));
    return text.c_str();
}

LONG ItemList::itemData(int index) const { return static_cast<LONG>(send(_messages->data, index)); }

void ItemList::clear() const { send(_messages->clear); }

// An insert at kNone appends, and does not sort even where the list has a sort style.
int ItemList::add(WideView text, LONG data) const { return insert(kNone, text, data); }

int ItemList::insert(int index, WideView text, LONG data) const {
    const int inserted = sendText(_messages->insert, index, text);
    if (inserted >= 0) send(_messages->setData, inserted, data);  // -1 would set that of every item
    return inserted;
}

void ItemList::remove(int index) const { send(_messages->remove, index); }

int ItemList::findData(LONG data) const {
    for (int index = 0, items = count(); index < items; ++index)
        if (itemData(index) == data) return index;
    return kNone;
}

int ItemList::findText(WideView text) const { return sendText(_messages->findText, kNone, text); }
int ItemList::findPrefix(WideView prefix) const { return sendText(_messages->findPrefix, kNone, prefix); }

int ItemList::selection() const { return exists() ? static_cast<int>(send(_messages->selection)) : kNone; }
void ItemList::select(int index) const { send(_messages->select, index); }

int ItemList::selectData(LONG data) const {
    const int index = findData(data);
    // Unknown data selects the first item but still returns kNone, so the caller can tell.
    select(index == kNone ? 0 : index);
    return index;
}

// List views

void ListView::setColumns(std::initializer_list<Column> columns) const {
    constexpr DWORD kLook = LVS_EX_GRIDLINES | LVS_EX_FULLROWSELECT;
    send(LVM_SETEXTENDEDLISTVIEWSTYLE, kLook, kLook);
    // The other columns move down when column 0 goes, so this ends when none is left, and a second
    // call does not add to the first.
    while (send(LVM_DELETECOLUMN, 0)) {
    }
    int index = 0;
    for (const Column& column : columns) {
        LVCOLUMNW description = {};
        description.mask = LVCF_FMT | LVCF_WIDTH | LVCF_TEXT | LVCF_SUBITEM;
        description.fmt = LVCFMT_LEFT;
        description.cx = column.width;
        description.pszText = const_cast<LPWSTR>(column.heading.c_str());
        description.iSubItem = index;
        send(LVM_INSERTCOLUMNW, index++, reinterpret_cast<LPARAM>(&description));
    }
}

LONG ListView::width() const {
    const RECT area = bounds();
    return area.right - area.left;
}

int ListView::rowCount() const { return static_cast<int>(send(LVM_GETITEMCOUNT)); }

WideText ListView::cell(int row, int column) const {
    for (int size = 256;; size *= 2) {
        WideText text(size, 0);
        LVITEMW item = {};
        item.iSubItem = column;
        item.pszText = text.data();
        item.cchTextMax = size;
        const LRESULT length = send(LVM_GETITEMTEXTW, row, reinterpret_cast<LPARAM>(&item));
        // The length excludes the terminator, so size - 1 may mean a cut text: 300 characters
        // return 255 at first, then 300 with a size of 512.
        if (length < size - 1) return text.c_str();
    }
}

void ListView::setCell(int row, int column, WideView text) const {
    WideText terminated(text);
    LVITEMW item = {};
    item.iSubItem = column;
    item.pszText = terminated.data();
    send(LVM_SETITEMTEXTW, row, reinterpret_cast<LPARAM>(&item));
}

int ListView::addRow(std::initializer_list<WideView> cells) const {
    LVITEMW item = {};
    item.iItem = rowCount();
    // A sorted list may place the row elsewhere, so the cells go to the index returned.
    const int row = static_cast<int>(send(LVM_INSERTITEMW, 0, reinterpret_cast<LPARAM>(&item)));
    int column = 0;
    for (const WideView text : cells)
        setCell(row, column++, text);
    return row;
}

void ListView::removeRow(int row) const { send(LVM_DELETEITEM, row); }
void ListView::clear() const { send(LVM_DELETEALLITEMS); }

std::vector<int> ListView::selectedRows() const {
    std::vector<int> rows;
    // A missing control would answer 0 each time, and the loop below would never end.
    if (!exists()) return rows;
    const auto after = [this](int row) { return static_cast<int>(send(LVM_GETNEXTITEM, row, LVNI_SELECTED)); };
    // The search excludes the row it starts from, so -1 includes row 0. Rows come out ascending;
    // remove them from the last, since those behind a removed row move up.
    for (int row = after(-1); row >= 0; row = after(row))
        rows.push_back(row);
    return rows;
}
