/*
 * Holds the keyboard focus and gives key presses in a dialog their usual effect. pressKey finds
 * the focused control inside the dialog, deals with Tab, Enter, Esc and F1 itself, and sends other
 * keys on as messages. Tab and firstTabStop share one search through the controls. Only SetFocus
 * changes the stored focus, so that the windows concerned are told of each change.
 */
#include "windows/keyboard.h"

#include <algorithm>
#include <utility>

#include "windows/controls/controls.h"

namespace platform {
namespace {

HWND focus = nullptr;

// Through the pages of a sheet too.
void collectControls(const Window& dialog, std::vector<const Window*>& controls) {
    for (const auto& child : dialog.children) {
        // A hidden or disabled page is left out together with all its controls, as the search does
        // not go into it.
        if (!child->has(WS_VISIBLE) || child->has(WS_DISABLED)) continue;
        if (child->is(WindowClass::dialog))
            collectControls(*child, controls);
        else
            controls.push_back(child.get());
    }
}

HWND tabStopAfter(const Window& dialog, HWND control) {
    std::vector<const Window*> controls;
    collectControls(dialog, controls);
    const auto current = std::ranges::find(controls, control, &Window::handle);
    // Puts the current control last: from B, the list A, B, C becomes C, A, B. The search thus
    // wraps around and comes back to B when it is the only tab stop. A control that is not in the
    // list leaves the order alone, so the search starts at the first.
    if (current != controls.end()) std::rotate(controls.begin(), current + 1, controls.end());
    const auto next = std::ranges::find_if(controls, [](const Window* other) { return other->has(WS_TABSTOP); });
    return next == controls.end() ? nullptr : (*next)->handle;
}

// The command comes although the dialog has no such button, and the focus stays where it is.
void sendButtonCommand(HWND dialog, int id) {
    const HWND button = GetDlgItem(dialog, id);
    // A disabled button blocks its command with a beep; only a missing one lets the command
    // through, with a null handle.
    if (button && !IsWindowEnabled(button))
        MessageBeep(MB_OK);
    else
        SendMessageW(dialog, WM_COMMAND, MAKEWPARAM(id, BN_CLICKED), reinterpret_cast<LPARAM>(button));
}

void pressEnter(const Window& dialog, const Window* focused) {
    if (focused && focused->is(WindowClass::edit) && focused->has(ES_MULTILINE | ES_WANTRETURN))
        SendMessageW(focused->handle, WM_CHAR, u'\r', 0);
    else if (focused && isPushButton(*focused))
        notifyParent(*focused, BN_CLICKED);
    else
        sendButtonCommand(dialog.handle, dialog.dialog.defaultButton);
}

void askForHelp(const Window& window) {
    HELPINFO help = {.cbSize = sizeof help,
                     .iContextType = HELPINFO_WINDOW,
                     .iCtrlId = window.id,
                     .hItemHandle = window.handle,
                     .dwContextId = 0,
                     .MousePos = {}};
    SendMessageW(window.handle, WM_HELP, 0, reinterpret_cast<LPARAM>(&help));
}

}  // namespace

void focusControl(HWND control) {
    const auto window = windowOf(control);
    if (!window) return;
    // Selects the whole text, so that typing replaces it.
    if (window->is(WindowClass::edit)) SendMessageW(control, EM_SETSEL, 0, -1);
    SetFocus(control);
}

HWND firstTabStop(const Window& dialog) { return tabStopAfter(dialog, nullptr); }

void pressKey(HWND handle, int virtualKey) {
    const auto dialog = windowOf(handle);
    if (!dialog) return;
    auto focused = windowOf(GetFocus());
    // Focus in some other window does not count; the keys then go to the dialog itself.
    if (focused && !dialog->contains(*focused)) focused = nullptr;
    const HWND target = focused ? focused->handle : handle;
    switch (virtualKey) {
        case VK_TAB:
            return focusControl(tabStopAfter(*dialog, target));
        case VK_RETURN:
            return pressEnter(*dialog, focused.get());
        case VK_ESCAPE:
            return sendButtonCommand(handle, IDCANCEL);
        case VK_F1:
            return askForHelp(focused ? *focused : *dialog);
    }
    SendMessageW(target, WM_KEYDOWN, virtualKey, 1);
    // For these two keys the virtual key is also the character, 8 and 32. That does not hold in
    // general: VK_DELETE is the code of a full stop.
    if (virtualKey == VK_BACK || virtualKey == VK_SPACE) SendMessageW(target, WM_CHAR, virtualKey, 1);
    SendMessageW(target, WM_KEYUP, virtualKey, 1);
}

}  // namespace platform

using namespace platform;

// A stored handle that no longer names an object counts as no focus.
HWND WINAPI GetFocus() { return objectOf(focus) ? focus : nullptr; }

// The focus has moved already when the window that loses it is told, and that window may move it once more.
HWND WINAPI SetFocus(HWND handle) {
    if (handle) {
        const auto window = windowOf(handle);
        // A disabled window is refused before anything changes, so the old focus remains. A null
        // handle skips this test and takes the focus away.
        if (!window || !window->enabled()) return nullptr;
    }
    const HWND before = GetFocus();
    if (before == handle) return before;
    focus = handle;
    if (before) SendMessageW(before, WM_KILLFOCUS, reinterpret_cast<WPARAM>(handle), 0);
    // If the window that lost the focus has moved it on, the inner call has already told the new
    // owner, and this message would reach a window without the focus.
    if (handle && focus == handle) SendMessageW(handle, WM_SETFOCUS, reinterpret_cast<WPARAM>(before), 0);
    return before;
}
