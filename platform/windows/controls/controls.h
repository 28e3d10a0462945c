// The classes of windows. Each answers its own messages; any other gets the default handling, which is mostly 0.
//
// A notification runs the program's code, which may change the control or open a dialog: after one, nothing that was
// read from the control before is still known to hold.
#pragma once

#include "windows/window.h"

namespace platform {

// What every window has for a procedure until it is subclassed.
LRESULT CALLBACK classProcedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

LRESULT dialogMessage(Window& dialog, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT buttonMessage(Window& button, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT staticMessage(Window& control, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT editMessage(Window& edit, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT listBoxMessage(Window& list, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT comboBoxMessage(Window& combo, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT listViewMessage(Window& view, UINT message, WPARAM wParam, LPARAM lParam);

void notifyParent(const Window& control, WORD code);   // WM_COMMAND
void letParentDraw(const Window& control, UINT type);  // WM_DRAWITEM, in answer to WM_PAINT

// The BS_... type of a button; -1 for any other window.
int buttonType(const Window& window);
bool isPushButton(const Window& window);
bool isCheckBox(const Window& window);
bool isRadioButton(const Window& window);
bool isGroupBox(const Window& window);

// What the user does with the mouse inside a control, and with the keys that have no message of their own here.
void clickItem(Window& listOrCombo, int index);
void doubleClickItem(Window& list);                      // the second click, on the selected item
void clickRow(Window& view, int row, bool withControl);  // with the Ctrl key the other rows stay selected
void useScrollBar(Window& bar, int code);                // SB_...
void dragThumb(Window& bar, int position);
void setReadingOrder(Window& edit, bool rightToLeft);
void setClipboard(std::u16string text);  // for WM_PASTE

}  // namespace platform
