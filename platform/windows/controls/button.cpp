// Push buttons, check boxes, radio buttons and group boxes.
#include <algorithm>
#include <utility>

#include "windows/controls/controls.h"

namespace platform {
namespace {

// The group runs from the last control with WS_GROUP up to the next one.
void checkAloneInGroup(Window& button) {
    const auto& controls = button.parent->children;
    const auto own = std::ranges::find(controls, button.handle, &Window::handle);
    auto first = own;
    while (first != controls.begin() && !(*first)->has(WS_GROUP))
        --first;
    const auto end = std::find_if(own + 1, controls.end(), [](const auto& other) { return other->has(WS_GROUP); });
    for (auto member = first; member != end; ++member)
        if (buttonType(**member) == BS_AUTORADIOBUTTON) (*member)->checked = member == own;
}

// The state changes before the dialog is told. A button that the program holds down comes up.
void click(Window& button) {
    if (isGroupBox(button) || button.has(WS_DISABLED)) return;
    button.pushed = false;
    if (buttonType(button) == BS_AUTOCHECKBOX) button.checked = !button.checked;
    if (buttonType(button) == BS_AUTORADIOBUTTON) checkAloneInGroup(button);
    notifyParent(button, BN_CLICKED);
}

}  // namespace

int buttonType(const Window& window) {
    return window.is(WindowClass::button) ? static_cast<int>(window.style & BS_TYPEMASK) : -1;
}

bool isPushButton(const Window& window) {
    return buttonType(window) == BS_PUSHBUTTON || buttonType(window) == BS_DEFPUSHBUTTON;
}

bool isCheckBox(const Window& window) {
    return buttonType(window) == BS_CHECKBOX || buttonType(window) == BS_AUTOCHECKBOX;
}

bool isRadioButton(const Window& window) {
    return buttonType(window) == BS_RADIOBUTTON || buttonType(window) == BS_AUTORADIOBUTTON;
}

bool isGroupBox(const Window& window) { return buttonType(window) == BS_GROUPBOX; }

LRESULT buttonMessage(Window& button, UINT message, WPARAM wParam, LPARAM lParam) {
    switch (message) {
        case BM_GETCHECK:
            return button.checked ? BST_CHECKED : BST_UNCHECKED;
        case BM_SETCHECK:  // the other radio buttons of the group stay as they are
            if (isCheckBox(button) || isRadioButton(button)) button.checked = wParam != BST_UNCHECKED;
            return 0;
        case BM_SETSTATE:
            button.pushed = wParam != FALSE;
            return 0;
        case BM_SETSTYLE:
            button.style = (button.style & ~BS_TYPEMASK) | (wParam & BS_TYPEMASK);
            return 0;
        case BM_SETIMAGE:
            if (wParam != IMAGE_ICON) return 0;
            return reinterpret_cast<LRESULT>(std::exchange(button.icon, reinterpret_cast<HICON>(lParam)));
        case BM_CLICK:
            click(button);
            return 0;
        case WM_KEYUP:
            if (wParam == VK_SPACE) click(button);
            return 0;
        case WM_PAINT:
            if (buttonType(button) == BS_OWNERDRAW) letParentDraw(button, ODT_BUTTON);
            break;
    }
    return DefWindowProcW(button.handle, message, wParam, lParam);
}

}  // namespace platform
