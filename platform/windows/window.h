// The tree of windows. There is no screen: a window is a record of all that a screen would show, and whoever wants to
// look at one (a test's user, the painter of pictures) reads that record. All windows belong to one thread.
#pragma once

#include <windows.h>

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "kernel/objects.h"

namespace platform {

enum class WindowClass { dialog, button, staticControl, edit, listBox, comboBox, listView, scrollBar, tabs };

struct DialogState {
    DLGPROC procedure = nullptr;
    LONG_PTR messageResult = 0;  // DWLP_MSGRESULT
    LONG_PTR user = 0;           // DWLP_USER
    int templateId = 0;          // 0: one of the system's own, or a template that goes by a name
    int defaultButton = IDOK;
    std::optional<INT_PTR> result;  // what EndDialog was given
    HWND focusBefore = nullptr;     // gets the focus back when a modal dialog ends
};

struct EditState {
    size_t selectionStart = 0, selectionEnd = 0;  // equal: the caret
    size_t limit = 30000;
};

// Of list boxes, combo boxes and the tabs of a sheet.
struct ListState {
    struct Item {
        std::u16string text;
        LPARAM data = 0;
        RECT place = {};  // only tabs have one, in the coordinates of their window
    };
    std::vector<Item> items;
    int selection = -1;
    int topItem = 0;
    std::vector<int> tabStops;  // dialog units
};

// Of list views.
struct TableState {
    struct Column {
        std::u16string title;
        int width = 0;
        int format = 0;  // LVCFMT_...
    };
    struct Row {
        std::vector<std::u16string> cells;  // those at the end are missing until they get a text
        UINT state = 0;                     // LVIS_...
    };
    std::vector<Column> columns;
    std::vector<Row> rows;
    DWORD extendedStyle = 0;  // LVS_EX_...
};

struct ScrollState {
    int minimum = 0, maximum = 0;
    int position = 0;
    int trackPosition = 0;
};

struct Window : Object {
    HWND handle = nullptr;
    WindowClass windowClass = WindowClass::dialog;
    int id = 0;
    DWORD style = 0;  // WS_VISIBLE and WS_DISABLED follow ShowWindow and EnableWindow
    DWORD extendedStyle = 0;
    std::u16string text;  // of a combo box: that of its selected item
    RECT rectangle = {};  // pixels, with frame and caption: in the parent's client area, or on the screen

    Window* parent = nullptr;  // null: a top-level window
    HWND owner = nullptr;
    std::vector<std::shared_ptr<Window>> children;  // in tab order

    WNDPROC procedure = nullptr;
    LONG_PTR userData = 0;
    bool destroying = false;

    // What the program has painted on the client area: null until it does. Controls lie over it.
    HBITMAP surface = nullptr;
    std::optional<RECT> invalid;
    bool mustErase = false;

    // Each class uses its own part of the rest.
    bool checked = false;  // buttons
    bool pushed = false;   // buttons
    HICON icon = nullptr;  // buttons and statics
    DialogState dialog;
    EditState edit;
    ListState list;
    TableState table;
    ScrollState scroll;

    bool has(DWORD styles) const { return (style & styles) == styles; }
    bool is(WindowClass other) const { return windowClass == other; }
    int width() const { return rectangle.right - rectangle.left; }
    int height() const { return rectangle.bottom - rectangle.top; }

    bool visible() const;                      // it and all its parents
    bool enabled() const;                      // likewise
    bool contains(const Window& other) const;  // itself, or among its descendants
    Window& topLevel();

    RECT clientArea() const;      // from the window's own top left corner
    COLORREF background() const;  // pages are white, other dialogs grey
};

constexpr int kCaptionHeight = 30;  // of a top-level window, below its border of one pixel

// Null with last error 1400 for a window that is gone. The record stays readable for whoever holds it.
std::shared_ptr<Window> windowOf(HWND handle);

// Gives the window its handle and makes it the last child of its parent.
std::shared_ptr<Window> createWindow(Window description);
void destroyWindow(HWND handle);

std::vector<std::shared_ptr<Window>> topLevelWindows();

}  // namespace platform
