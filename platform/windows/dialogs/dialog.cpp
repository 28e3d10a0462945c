/*
 * Builds dialogs from templates and runs modal ones. A modal dialog is created hidden, gets
 * WM_INITDIALOG, is shown, and then alternates between delivering posted messages and asking the
 * thread's InputSource for the next input. Messages go to the dialog's procedure first and to the
 * default handling if it declines. EndDialog merely records a result, which the loop notices, so a
 * source must be set before a dialog that needs input is run.
 */
#include "windows/dialogs/dialog.h"

#include <cstdio>
#include <cstdlib>

#include "kernel/faults.h"
#include "text/utf8.h"
#include "windows/controls/controls.h"
#include "windows/keyboard.h"
#include "windows/messages.h"

namespace platform {
namespace {

constexpr RECT kScreen = {0, 0, 1920, 1080};
constexpr int kClosedComboHeight = 21;
constexpr int kListBorders = 4;

thread_local InputSource* inputSource = nullptr;

[[noreturn]] void giveUp(const std::string& reason) {
    std::fprintf(stderr, "platform: %s\n", reason.c_str());
    std::abort();
}

// The height in a combo box's template is that of the open list. A list box shows whole items.
RECT placeOf(const ControlTemplate& control) {
    RECT place = control.place.pixels();
    if (control.windowClass == WindowClass::comboBox) place.bottom = place.top + kClosedComboHeight;
    // Cuts off the part of an item that would show at the bottom. If kDialogBaseUnits.cy were 13,
    // a height of 60 would lose (60 - 4) % 13 = 4 and become 56, the borders and four items.
    if (control.windowClass == WindowClass::listBox && !(control.style & LBS_NOINTEGRALHEIGHT))
        place.bottom -= (place.bottom - place.top - kListBorders) % kDialogBaseUnits.cy;
    return place;
}

RECT placeOnScreen(const DialogTemplate& dialog, HWND owner) {
    const RECT client = dialog.place.pixels();
    // WS_CAPTION consists of two bits, one of which is WS_BORDER, so both must be there to count
    // as a caption.
    const bool hasCaption = (dialog.style & WS_CAPTION) == WS_CAPTION;
    const LONG width = client.right - client.left + (hasCaption ? 2 : 0);
    const LONG height = client.bottom - client.top + (hasCaption ? 2 + kCaptionHeight : 0);
    POINT corner = {client.left, client.top};
    // The template's position is relative to the owner's client area. Centring, below, replaces it
    // and goes by the screen: a width of 400 starts at (1920 - 400) / 2 = 760.
    if (owner) ClientToScreen(owner, &corner);
    if (dialog.style & DS_CENTER) corner = {(kScreen.right - width) / 2, (kScreen.bottom - height) / 2};
    return {corner.x, corner.y, corner.x + width, corner.y + height};
}

void addControl(Window& dialog, const ControlTemplate& description, HINSTANCE module) {
    Window control;
    control.windowClass = description.windowClass;
    control.id = description.id;
    control.style = description.style | WS_CHILD;
    control.extendedStyle = description.extendedStyle;
    control.text = description.text;
    control.rectangle = placeOf(description);
    control.parent = &dialog;
    if (description.iconId) control.icon = LoadIconW(module, MAKEINTRESOURCEW(description.iconId));
    // Needs the class and style set above, and must come before the control is moved away. If
    // several buttons have the default style, the last one counts.
    if (buttonType(control) == BS_DEFPUSHBUTTON) dialog.dialog.defaultButton = control.id;
    createWindow(std::move(control));
}

// Restyles all push buttons, so that the former default button loses its look when another gets
// it.
void setDefaultButton(Window& dialog, int id) {
    dialog.dialog.defaultButton = id;
    for (const auto& control : dialog.children)
        if (isPushButton(*control))
            SendMessageW(control->handle, BM_SETSTYLE, control->id == id ? BS_DEFPUSHBUTTON : BS_PUSHBUTTON, TRUE);
}

// A result of 0 ends a dialog too, since what counts is whether there is one.
bool hasEnded(const Window& dialog) { return dialog.dialog.result || dialog.destroying; }

void waitForInput(const Window& dialog) {
    if (inputSource) return inputSource->nextInput(dialog.handle);
    giveUp("nobody answers the dialog \"" + utf8(dialog.text) + "\": let a platform::User run() what opens it");
}

INT_PTR CALLBACK passButtonsOn(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    // The parameter is the address of the caller's handler. It may be kept without a copy because
    // runModalDialog doesn't return before the dialog is over.
    if (message == WM_INITDIALOG) SetWindowLongPtrW(dialog, DWLP_USER, lParam);
    if (message == WM_COMMAND && HIWORD(wParam) == BN_CLICKED)
        (*pointerIn<const ButtonHandler>(GetWindowLongPtrW(dialog, DWLP_USER)))(dialog, LOWORD(wParam));
    // TRUE for WM_INITDIALOG asks for the focus to be set. Everything else is declined, so the
    // default handling still follows, and a button closes the dialog only if the handler calls
    // EndDialog.
    return message == WM_INITDIALOG;
}

}  // namespace

std::shared_ptr<Window> createDialog(const DialogTemplate& description, HWND parentHandle, DLGPROC procedure) {
    const auto parent = parentHandle ? windowOf(parentHandle) : nullptr;
    Window frame;
    // Hidden even if the template says visible, so that WM_INITDIALOG can fill the controls before
    // runModalDialog shows them.
    frame.style = description.style & ~WS_VISIBLE;
    frame.extendedStyle = description.extendedStyle;
    frame.text = description.title;
    frame.dialog.procedure = procedure;
    frame.dialog.templateId = description.id;
    if (parent && frame.has(WS_CHILD)) {
        frame.parent = parent.get();
        frame.rectangle = description.place.pixels();
    } else {
        frame.owner = parent ? parent->topLevel().handle : nullptr;
        frame.rectangle = placeOnScreen(description, frame.owner);
    }
    const auto dialog = createWindow(std::move(frame));
    for (const ControlTemplate& control : description.controls)
        addControl(*dialog, control, description.module);
    return dialog;
}

// The control that had the focus loses it and gets it back, and notifies both: inside the very notification, perhaps,
// from which the dialog was opened.
INT_PTR runModalDialog(const DialogTemplate& description, HWND owner, DLGPROC procedure, LPARAM parameter) {
    const auto dialog = createDialog(description, owner, procedure);
    const HWND handle = dialog->handle;
    // EnableWindow tells whether the window was disabled before. An owner that already was,
    // perhaps by another dialog, is therefore not enabled at the end.
    const bool ownerWasEnabled = dialog->owner && !EnableWindow(dialog->owner, FALSE);
    dialog->dialog.focusBefore = GetFocus();

    const bool leavesFocusToUs =
        SendMessageW(handle, WM_INITDIALOG, reinterpret_cast<WPARAM>(firstTabStop(*dialog)), parameter);
    // The procedure may have ended the dialog during WM_INITDIALOG; it is then not shown at all.
    if (!hasEnded(*dialog)) {
        ShowWindow(handle, SW_SHOW);
        // Also steps in when the procedure claims to have set the focus but it hasn't moved. The
        // dialog passes the focus on to its first tab stop in dialogMessage.
        if (leavesFocusToUs || GetFocus() == dialog->dialog.focusBefore) SetFocus(handle);
    }
    // Posted messages and painting come before each request for input, so the source meets a
    // dialog that is up to date.
    for (workUntilIdle(dialog.get()); !hasEnded(*dialog); workUntilIdle(dialog.get()))
        waitForInput(*dialog);

    // The owner is enabled before the focus returns to a window that may lie in it.
    if (ownerWasEnabled) EnableWindow(dialog->owner, TRUE);
    dialog->style &= ~WS_VISIBLE;
    SetFocus(dialog->dialog.focusBefore);
    destroyWindow(handle);
    // The shared pointer keeps the window's data alive after its destruction. A dialog destroyed
    // without EndDialog gives 0.
    return dialog->dialog.result.value_or(0);
}

INT_PTR runModalDialog(const DialogTemplate& description, HWND owner, const ButtonHandler& onButton) {
    return runModalDialog(description, owner, passButtonsOn, reinterpret_cast<LPARAM>(&onButton));
}

std::u16string textOfControl(HWND dialog, int id) {
    const auto control = windowOf(GetDlgItem(dialog, id));
    return control ? control->text : u"";
}

void setInputSource(InputSource* source) { inputSource = source; }

bool hasInputSource() { return inputSource != nullptr; }

void workUntilIdle(const Window* dialog) {
    constexpr int kEndless = 100'000;
    for (int delivered = 0; !dialog || !hasEnded(*dialog); ++delivered) {
        // Counts rounds within one call, so a handler that keeps posting to itself ends the
        // process instead of hanging it.
        if (delivered == kEndless) giveUp("the program posts messages to itself without end");
        if (deliverPostedMessage()) continue;
        paintInvalidWindows();
        // Painting waits until the queue is empty, but it may post messages itself, so one more
        // look decides whether all is done.
        if (!deliverPostedMessage()) return;
    }
}

// The result is cleared before every message, so one that is sent to the dialog in between takes it away.
LRESULT dialogMessage(Window& dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    DialogState& state = dialog.dialog;
    state.messageResult = 0;
    const INT_PTR handled = state.procedure ? state.procedure(dialog.handle, message, wParam, lParam) : FALSE;
    // Here the procedure's own return value is the answer, since runModalDialog reads it as the
    // wish about the focus. For other messages it just says whether messageResult holds the
    // answer.
    if (message == WM_INITDIALOG) return handled;
    if (handled) return state.messageResult;
    switch (message) {
        case DM_GETDEFID:
            return MAKELONG(state.defaultButton, DC_HASDEFID);
        case DM_SETDEFID:
            setDefaultButton(dialog, static_cast<int>(wParam));
            return TRUE;
        case WM_SETFOCUS:
            // A dialog that has ended no longer gives the focus to its controls.
            if (!hasEnded(dialog)) focusControl(firstTabStop(dialog));
            return 0;
        default:
            return DefWindowProcW(dialog.handle, message, wParam, lParam);
    }
}

}  // namespace platform

using namespace platform;

INT_PTR WINAPI DialogBoxParamW(HINSTANCE module, LPCWSTR name, HWND owner, DLGPROC procedure, LPARAM parameter) {
    if (const DWORD error = plannedFault("DialogBoxParamW")) return failed(error, -1);
    const auto description = loadDialogTemplate(module, name);
    if (!description) return -1;
    // An owner that is no window gives 0, while a missing template or a planned fault gives -1.
    if (owner && !IsWindow(owner)) return 0;
    return runModalDialog(*description, owner, procedure, parameter);
}

BOOL WINAPI EndDialog(HWND handle, INT_PTR result) {
    const auto dialog = windowOf(handle);
    // Nothing is closed here: the procedure runs on, and the loop stops once it sees the result.
    // Until then a further call replaces it.
    if (dialog) dialog->dialog.result = result;
    return dialog != nullptr;
}
