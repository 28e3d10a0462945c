/*
 * Carries messages to window procedures, either at once or by way of a queue. SendMessageW looks
 * up the window and calls its procedure directly. PostMessageW checks the message and queues it,
 * and deliverPostedMessage later takes out the oldest and sends it the same way. DefWindowProcW
 * gives the standard answers out of the window's record. The lock guards the queue alone and is
 * not held while a procedure runs.
 */
#include "windows/messages.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>

#include "kernel/computer.h"
#include "kernel/faults.h"
#include "text/buffers.h"
#include "windows/window.h"

namespace platform {
namespace {

struct PostedMessage {
    HWND window;
    UINT message;
    WPARAM wParam;
    LPARAM lParam;
};

std::mutex lock;
std::condition_variable arrival;
std::deque<PostedMessage> queue;

const Resident forgetting([] {}, [] { queue.clear(); });

void post(const PostedMessage& message) {
    std::lock_guard guard(lock);
    queue.push_back(message);
    arrival.notify_all();
}

// A posted message is read after the poster has gone on, when its pointer may no longer hold.
// PostMessageW therefore refuses these with ERROR_MESSAGE_SYNC_ONLY.
bool carriesPointer(UINT message) {
    constexpr UINT kWithPointer[] = {WM_SETTEXT, WM_GETTEXT, WM_DEVMODECHANGE, WM_DRAWITEM, WM_NOTIFY, WM_HELP};
    return std::ranges::count(kWithPointer, message) != 0;
}

// Only a request for help goes on to the owner of a top-level window.
LRESULT passUp(const Window& window, UINT message, WPARAM wParam, LPARAM lParam) {
    const HWND owner = message == WM_HELP ? window.owner : nullptr;
    const HWND next = window.parent ? window.parent->handle : owner;
    return next ? SendMessageW(next, message, wParam, lParam) : 0;
}

void validate(Window& window) {
    PAINTSTRUCT paint;
    // BeginPaint would create the bitmap through GetDC, so a window on which nothing was painted
    // is left without one and merely loses its invalid part below.
    if (window.surface && BeginPaint(window.handle, &paint)) EndPaint(window.handle, &paint);  // erases
    window.invalid.reset();
}

}  // namespace

bool deliverPostedMessage() {
    std::unique_lock guard(lock);
    if (queue.empty()) return false;
    const PostedMessage next = queue.front();
    queue.pop_front();
    // The procedure may post messages itself, and post() takes this same lock, which a thread
    // cannot take twice.
    guard.unlock();
    SendMessageW(next.window, next.message, next.wParam, next.lParam);
    return true;
}

bool waitForPostedMessage(std::chrono::milliseconds longest) {
    std::unique_lock guard(lock);
    // The condition is tested before waiting too, so a message that is already queued returns at
    // once, and a wake-up without a message does not count.
    return arrival.wait_for(guard, longest, [] { return !queue.empty(); });
}

}  // namespace platform

using namespace platform;

LRESULT WINAPI SendMessageW(HWND handle, UINT message, WPARAM wParam, LPARAM lParam) {
    // This shared pointer keeps the record alive even if the procedure destroys its own window.
    const auto window = windowOf(handle);
    return window ? CallWindowProcW(window->procedure, handle, message, wParam, lParam) : 0;
}

LRESULT WINAPI CallWindowProcW(WNDPROC procedure, HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    return procedure ? procedure(window, message, wParam, lParam) : 0;
}

// No window here ever hangs.
LRESULT WINAPI SendMessageTimeoutW(HWND window, UINT message, WPARAM wParam, LPARAM lParam, UINT, UINT,
                                   DWORD_PTR* result) {
    if (window == HWND_BROADCAST) {
        // The loop runs over a copy of the list, so a procedure may open or close top-level
        // windows meanwhile.
        for (const auto& topLevel : topLevelWindows())
            SendMessageW(topLevel->handle, message, wParam, lParam);
        return TRUE;
    }
    if (!IsWindow(window)) return FALSE;
    const LRESULT answer = SendMessageW(window, message, wParam, lParam);
    if (result) *result = answer;
    return TRUE;
}

BOOL WINAPI PostMessageW(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    if (const DWORD error = plannedFault("PostMessageW")) return failed(error, FALSE);
    if (carriesPointer(message)) return failed(ERROR_MESSAGE_SYNC_ONLY, FALSE);
    // The look-up in IsWindow has already set the last error.
    if (!IsWindow(window)) return FALSE;
    post({window, message, wParam, lParam});
    return TRUE;
}

LRESULT WINAPI DefWindowProcW(HWND handle, UINT message, WPARAM wParam, LPARAM lParam) {
    const auto window = windowOf(handle);
    if (!window) return 0;
    switch (message) {
        case WM_SETTEXT:
            window->text = textIn(lParam);
            return TRUE;
        case WM_GETTEXT:
            return copyText(window->text, pointerIn<WCHAR>(lParam), wParam);
        case WM_GETTEXTLENGTH:
            return static_cast<LRESULT>(window->text.size());
        case WM_GETFONT:  // every template names this one
            return reinterpret_cast<LRESULT>(GetStockObject(DEFAULT_GUI_FONT));
        case WM_PAINT:
            validate(*window);
            return 0;
        case WM_RBUTTONUP: {
            // The halves are signed: a low word of 0xFFFB means -5, not 65531. Without the cast, a
            // point left of or above the client area would land far away.
            POINT position = {static_cast<SHORT>(LOWORD(lParam)), static_cast<SHORT>(HIWORD(lParam))};
            ClientToScreen(handle, &position);
            // WM_CONTEXTMENU carries screen coordinates, hence the conversion. It goes to the
            // window's own procedure first and climbs to the parents only if that passes it on to
            // DefWindowProcW.
            return SendMessageW(handle, WM_CONTEXTMENU, reinterpret_cast<WPARAM>(handle),
                                MAKELPARAM(position.x, position.y));
        }
        case WM_CONTEXTMENU:
        case WM_HELP:
            return passUp(*window, message, wParam, lParam);
        default:
            return 0;
    }
}
