#include "windows/controls/controls.h"

#include <utility>

namespace platform {

LRESULT CALLBACK classProcedure(HWND handle, UINT message, WPARAM wParam, LPARAM lParam) {
    const auto window = windowOf(handle);
    if (!window) return 0;
    switch (window->windowClass) {
        case WindowClass::dialog:
            return dialogMessage(*window, message, wParam, lParam);
        case WindowClass::button:
            return buttonMessage(*window, message, wParam, lParam);
        case WindowClass::staticControl:
            return staticMessage(*window, message, wParam, lParam);
        case WindowClass::edit:
            return editMessage(*window, message, wParam, lParam);
        case WindowClass::listBox:
            return listBoxMessage(*window, message, wParam, lParam);
        case WindowClass::comboBox:
            return comboBoxMessage(*window, message, wParam, lParam);
        case WindowClass::listView:
            return listViewMessage(*window, message, wParam, lParam);
        default:
            return DefWindowProcW(handle, message, wParam, lParam);
    }
}

void notifyParent(const Window& control, WORD code) {
    SendMessageW(GetParent(control.handle), WM_COMMAND, MAKEWPARAM(control.id, code),
                 reinterpret_cast<LPARAM>(control.handle));
}

void letParentDraw(const Window& control, UINT type) {
    PAINTSTRUCT paint;
    DRAWITEMSTRUCT item = {.CtlType = type,
                           .CtlID = static_cast<UINT>(control.id),
                           .itemID = 0,
                           .itemAction = ODA_DRAWENTIRE,
                           .itemState = control.has(WS_DISABLED) ? ODS_DISABLED : 0,
                           .hwndItem = control.handle,
                           .hDC = BeginPaint(control.handle, &paint),
                           .rcItem = {},
                           .itemData = 0};
    GetClientRect(control.handle, &item.rcItem);
    SendMessageW(GetParent(control.handle), WM_DRAWITEM, item.CtlID, reinterpret_cast<LPARAM>(&item));
    EndPaint(control.handle, &paint);
}

LRESULT staticMessage(Window& control, UINT message, WPARAM wParam, LPARAM lParam) {
    const DWORD type = control.style & SS_TYPEMASK;
    if (message == STM_SETICON && type == SS_ICON)
        return reinterpret_cast<LRESULT>(std::exchange(control.icon, reinterpret_cast<HICON>(wParam)));
    if (message == STM_GETICON) return reinterpret_cast<LRESULT>(control.icon);
    if (message == WM_PAINT && type == SS_OWNERDRAW) letParentDraw(control, ODT_STATIC);
    return DefWindowProcW(control.handle, message, wParam, lParam);
}

}  // namespace platform
