/*
 * Keeps the tree of windows and answers the Windows calls that read or change one. A handle leads
 * to a shared record through windowOf; top-level windows hang in a list here, others in their
 * parent's list of children. createWindow adds a record, and destroyWindow takes it out in steps,
 * with messages in between. Calls that change a state set the record first and then move the
 * focus, send messages or mark parts for painting, so handlers see the new state.
 */
#include "windows/window.h"

#include <algorithm>
#include <cstring>
#include <mutex>
#include <utility>

#include "kernel/computer.h"
#include "kernel/faults.h"
#include "windows/controls/controls.h"

namespace platform {
namespace {

std::mutex lock;  // other threads broadcast
std::vector<std::shared_ptr<Window>> topLevel;

// The mark keeps a handler from destroying the same window again. Handlers may also destroy
// children, so the loop runs over a copy and skips those already on their way out.
void sendDestroy(Window& window) {
    window.destroying = true;
    SendMessageW(window.handle, WM_DESTROY, 0, 0);
    for (const auto& child : std::vector(window.children))
        if (!child->destroying) sendDestroy(*child);
}

// Children go before their parent. The handle is closed last, because WM_NCDESTROY and the look-up
// behind it still need it. The parent pointer is cleared since someone may hold the record longer
// than the parent lives.
void release(Window& window, bool tellIt) {
    for (const auto& child : std::exchange(window.children, {}))
        release(*child, tellIt);
    if (tellIt) SendMessageW(window.handle, WM_NCDESTROY, 0, 0);
    if (window.surface) DeleteObject(std::exchange(window.surface, nullptr));
    window.parent = nullptr;
    closeHandle(window.handle);
}

// The module that made them may be unloaded by now, so they are told nothing.
void dropWindows() {
    for (const auto& window : std::exchange(topLevel, {}))
        release(*window, false);
}

const Resident forgetting([] {}, dropWindows);

bool hasFocusWithin(const Window& window) {
    // Looking up a null handle would set the last error for no reason.
    const auto focus = GetFocus() ? windowOf(GetFocus()) : nullptr;
    return focus && window.contains(*focus);
}

// Where a window keeps a value that is as wide as a pointer.
void* pointerSlot(Window& window, int index) {
    if (index == GWLP_WNDPROC) return &window.procedure;
    if (index == GWLP_USERDATA) return &window.userData;
    // The dialog slots exist in dialogs only. For other windows the null makes GetWindowLongPtrW
    // fail with ERROR_INVALID_INDEX.
    if (!window.is(WindowClass::dialog)) return nullptr;
    if (index == DWLP_MSGRESULT) return &window.dialog.messageResult;
    return index == DWLP_USER ? &window.dialog.user : nullptr;
}

}  // namespace

// A control with WS_VISIBLE on a hidden page does not count as visible.
bool Window::visible() const { return has(WS_VISIBLE) && (!parent || parent->visible()); }

bool Window::enabled() const { return !has(WS_DISABLED) && (!parent || parent->enabled()); }

// Climbs from the other window towards the root until it meets this one.
bool Window::contains(const Window& other) const { return this == &other || (other.parent && contains(*other.parent)); }

Window& Window::topLevel() { return parent ? parent->topLevel() : *this; }

std::shared_ptr<Window> windowOf(HWND handle) {
    // A handle to some other kind of object fails the cast and counts as no window.
    const auto window = std::dynamic_pointer_cast<Window>(objectOf(handle));
    return window ? window : failed(ERROR_INVALID_WINDOW_HANDLE, nullptr);
}

std::shared_ptr<Window> createWindow(Window description) {
    const auto window = std::make_shared<Window>(std::move(description));
    window->handle = static_cast<HWND>(openHandle(window));
    if (!window->procedure) window->procedure = classProcedure;
    std::lock_guard guard(lock);
    (window->parent ? window->parent->children : topLevel).push_back(window);
    return window;
}

// The focus leaves first. Then a parent hears of its end before its children, which it can still use.
void destroyWindow(HWND handle) {
    const auto window = windowOf(handle);
    // The flag is set and tested in one step, so a second call, say from a WM_DESTROY handler,
    // returns at once.
    if (!window || std::exchange(window->destroying, true)) return;
    if (hasFocusWithin(*window)) SetFocus(nullptr);
    sendDestroy(*window);
    {
        // The lock ends with this block: release() sends messages, and a handler that asked for
        // the top-level windows would otherwise wait for it forever.
        std::lock_guard guard(lock);
        std::erase(window->parent ? window->parent->children : topLevel, window);
    }
    release(*window, true);
}

std::vector<std::shared_ptr<Window>> topLevelWindows() {
    std::lock_guard guard(lock);
    return topLevel;
}

}  // namespace platform

using namespace platform;

BOOL WINAPI IsWindow(HWND handle) { return windowOf(handle) != nullptr; }

HWND WINAPI GetParent(HWND handle) {
    const auto window = windowOf(handle);
    if (!window) return nullptr;
    if (window->parent) return window->parent->handle;
    // The owner counts as parent only for a popup; other top-level windows get null.
    return window->has(WS_POPUP) ? window->owner : nullptr;
}

LONG_PTR WINAPI GetWindowLongPtrW(HWND handle, int index) {
    const auto window = windowOf(handle);
    if (!window) return 0;
    if (index == GWLP_ID) return window->id;
    if (index == GWL_STYLE) return window->style;
    if (index == GWL_EXSTYLE) return window->extendedStyle;
    const void* const slot = pointerSlot(*window, index);
    if (!slot) return failed(ERROR_INVALID_INDEX, 0);
    LONG_PTR value;
    // The slots have different types, a procedure or a number, so the bytes are copied instead of
    // read through a cast pointer.
    std::memcpy(&value, slot, sizeof value);
    return value;
}

LONG_PTR WINAPI SetWindowLongPtrW(HWND handle, int index, LONG_PTR value) {
    const auto window = windowOf(handle);
    if (!window) return 0;
    // Read before the change, as the caller gets the old value. An unknown index sets the last
    // error here, and nothing below matches it.
    const LONG_PTR before = GetWindowLongPtrW(handle, index);
    if (index == GWLP_ID) window->id = static_cast<int>(value);
    if (index == GWL_STYLE) window->style = static_cast<DWORD>(value);
    if (index == GWL_EXSTYLE) window->extendedStyle = static_cast<DWORD>(value);
    if (void* const slot = pointerSlot(*window, index)) std::memcpy(slot, &value, sizeof value);
    return before;
}

BOOL WINAPI SetWindowTextW(HWND window, LPCWSTR text) {
    return SendMessageW(window, WM_SETTEXT, 0, reinterpret_cast<LPARAM>(text)) > 0;
}

int WINAPI GetWindowTextW(HWND window, LPWSTR buffer, int size) {
    if (!buffer || size <= 0) return 0;
    // Leaves an empty text in the buffer if the procedure writes nothing.
    buffer[0] = 0;
    return static_cast<int>(SendMessageW(window, WM_GETTEXT, size, reinterpret_cast<LPARAM>(buffer)));
}

int WINAPI GetWindowTextLengthW(HWND window) { return static_cast<int>(SendMessageW(window, WM_GETTEXTLENGTH, 0, 0)); }

// A control that is disabled loses the focus, and nobody gets it.
BOOL WINAPI EnableWindow(HWND handle, BOOL enable) {
    const auto window = windowOf(handle);
    if (!window) return FALSE;
    const bool wasDisabled = window->has(WS_DISABLED);
    // Nothing changes, so no message goes out. It also makes the toggle below right: the flag is
    // flipped only when it is known to differ.
    if (wasDisabled == !enable) return wasDisabled;
    window->style ^= WS_DISABLED;
    if (!enable && GetFocus() == handle) SetFocus(nullptr);
    SendMessageW(handle, WM_ENABLE, enable != FALSE, 0);
    return wasDisabled;
}

BOOL WINAPI IsWindowEnabled(HWND handle) {
    // Looks at the window's own flag only, unlike Window::enabled, which asks the parents too.
    const auto window = windowOf(handle);
    return window && !window->has(WS_DISABLED);
}

// A control that is hidden leaves the focus to its dialog.
BOOL WINAPI ShowWindow(HWND handle, int command) {
    const auto window = windowOf(handle);
    if (!window) return FALSE;
    const bool wasShown = window->has(WS_VISIBLE);
    if (wasShown == (command != SW_HIDE)) return wasShown;
    window->style ^= WS_VISIBLE;
    const HWND parent = window->parent ? window->parent->handle : nullptr;
    // Has to follow the change of style, because InvalidateRect ignores a hidden window.
    if (!wasShown) InvalidateRect(handle, nullptr, TRUE);
    // The place that the window covered is the parent's to paint again; the rectangle is already
    // in the parent's coordinates.
    if (wasShown && parent) InvalidateRect(parent, &window->rectangle, TRUE);
    // Applies also when a descendant has the focus. For a top-level window the parent is null, so
    // nobody gets it.
    if (wasShown && hasFocusWithin(*window)) SetFocus(parent);
    return wasShown;
}

BOOL WINAPI IsWindowVisible(HWND handle) {
    const auto window = windowOf(handle);
    return window && window->visible();
}
