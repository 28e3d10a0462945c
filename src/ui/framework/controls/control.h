// Handles for the controls of a dialog; Dialog gives them out. They own nothing and are as cheap to copy as an HWND.
// On a control that the template lacks, or whose dialog is gone, every call does nothing and returns 0 or no text.
#pragma once

#include <initializer_list>
#include <vector>

#include "pal/text.h"

class Control {
  public:
    Control(HWND dialog, int id) : _dialog(dialog), _id(id) {}

    HWND window() const { return GetDlgItem(_dialog, _id); }
    bool exists() const { return window() != nullptr; }
    LRESULT send(UINT message, WPARAM wParam = 0, LPARAM lParam = 0) const;

    // Setting the text of a single-line edit sends EN_CHANGE before the call returns.
    WideText text() const;
    void setText(WideView text) const;
    void limitText(DWORD characters) const;  // what the user can type
    LONG number() const;                     // 0 for a text that is no number
    DWORD unsignedNumber() const;            // and for a negative one
    void setNumber(LONG number) const;
    void moveCaretToEnd() const;     // a new text puts it in front, also while the user types
    void retype(LONG number) const;  // in place of what the user is typing: both of these

    bool isChecked() const;
    void check(bool checked = true) const;  // leaves other radio buttons alone

    bool isEnabled() const;
    void enable(bool enabled = true) const;
    void show(bool shown = true) const;
    void offer(bool offered = true) const;  // enabled and shown, or disabled and hidden
    void focus() const;

    // In the dialog's client coordinates. A hidden control has its place too.
    RECT bounds() const;
    bool contains(POINT point) const;  // edges included
    void moveTo(POINT topLeft) const;
    void moveBy(LONG right, LONG down) const;
    void setBounds(const RECT& bounds) const;

  protected:
    HWND _dialog;
    int _id;
};

// A combo box or a list box, unsorted, whose items each carry a number. Nothing here sends a notification.
class ItemList : public Control {
  public:
    static constexpr int kNone = -1;
    static ItemList comboBox(HWND dialog, int id);
    static ItemList listBox(HWND dialog, int id);

    int count() const;
    WideText itemText(int index) const;
    LONG itemData(int index) const;  // -1 for no such item

    void clear() const;
    int add(WideView text, LONG data = 0) const;  // returns the index
    int insert(int index, WideView text, LONG data = 0) const;
    void remove(int index) const;

    // The first such item, or kNone. Texts are compared without regard to case.
    int findData(LONG data) const;
    int findText(WideView text) const;
    int findPrefix(WideView prefix) const;

    int selection() const;
    WideText selectedText() const { return itemText(selection()); }
    LONG selectedData() const { return itemData(selection()); }
    void select(int index) const;     // kNone, or an index past the end of a combo box, clears the selection
    int selectData(LONG data) const;  // returns the index; without such an item kNone, and the first is selected

  private:
    struct Messages;
    ItemList(HWND dialog, int id, const Messages& messages) : Control(dialog, id), _messages(&messages) {}
    int sendText(UINT message, int index, WideView text) const;

    const Messages* _messages;
};

// A list view with columns.
class ListView : public Control {
  public:
    using Control::Control;

    struct Column {
        WideText heading;
        LONG width;  // pixels
    };
    // In place of those that it has; with grid lines, and rows that are selected whole.
    void setColumns(std::initializer_list<Column> columns) const;
    LONG width() const;

    int rowCount() const;
    WideText cell(int row, int column) const;
    void setCell(int row, int column, WideView text) const;
    int addRow(std::initializer_list<WideView> cells) const;  // returns the row
    void removeRow(int row) const;
    void clear() const;

    std::vector<int> selectedRows() const;  // from the top
};

// The position in the lParam of a mouse message. It is negative left of or above the window.
inline POINT PointOf(LPARAM lParam) { return {static_cast<SHORT>(LOWORD(lParam)), static_cast<SHORT>(HIWORD(lParam))}; }
