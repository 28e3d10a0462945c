// Where windows lie.
#include "kernel/faults.h"
#include "windows/window.h"

using namespace platform;

namespace {

// A window's rectangle is relative to the client area of its parent, so the origins add up to the
// top; null stands for the screen. A child at 10 in a parent at 100 with an edge of 2 starts at
// 112.
POINT clientOrigin(const Window* window) {
    if (!window) return {0, 0};
    const POINT outer = clientOrigin(window->parent);
    const RECT client = window->clientArea();
    return {outer.x + window->rectangle.left + client.left, outer.y + window->rectangle.top + client.top};
}

}  // namespace

RECT Window::clientArea() const {
    // Measured from the window's own corner. A caption decides alone: its frame is 1 pixel wide,
    // whatever other border styles are set.
    if (has(WS_CAPTION)) return {1, 1 + kCaptionHeight, width() - 1, height() - 1};
    const int edge = has(WS_BORDER) || (extendedStyle & WS_EX_CLIENTEDGE) ? 2 : 0;
    return {edge, edge, width() - edge, height() - edge};
}

BOOL WINAPI GetWindowRect(HWND handle, LPRECT rectangle) {
    const auto window = windowOf(handle);
    if (!window) return FALSE;
    // The parent's origin, not the window's own, because the rectangle includes the window's
    // frame.
    const POINT origin = clientOrigin(window->parent);
    const RECT& own = window->rectangle;
    *rectangle = {origin.x + own.left, origin.y + own.top, origin.x + own.right, origin.y + own.bottom};
    return TRUE;
}

BOOL WINAPI GetClientRect(HWND handle, LPRECT rectangle) {
    const auto window = windowOf(handle);
    if (!window) return FALSE;
    const RECT client = window->clientArea();
    *rectangle = {0, 0, client.right - client.left, client.bottom - client.top};
    return TRUE;
}

int WINAPI MapWindowPoints(HWND from, HWND to, LPPOINT points, UINT count) {
    const auto source = from ? windowOf(from) : nullptr;
    const auto target = to ? windowOf(to) : nullptr;
    // A null handle means the screen, but a handle that names no window is an error. Its result of
    // 0 looks the same as that of two equal origins.
    if ((from && !source) || (to && !target)) return 0;
    const POINT sourceOrigin = clientOrigin(source.get());
    const POINT targetOrigin = clientOrigin(target.get());
    // From an origin at 112 to one at 50, each point moves by +62.
    const POINT shift = {sourceOrigin.x - targetOrigin.x, sourceOrigin.y - targetOrigin.y};
    for (UINT index = 0; index < count; ++index)
        points[index] = {points[index].x + shift.x, points[index].y + shift.y};
    return MAKELONG(shift.x, shift.y);
}

BOOL WINAPI ClientToScreen(HWND window, LPPOINT point) {
    // Needed because MapWindowPoints would take a null handle for the screen and leave the point
    // as it is, which would look like success.
    if (!IsWindow(window)) return FALSE;
    MapWindowPoints(window, HWND_DESKTOP, point, 1);
    return TRUE;
}

// The order of windows never changes.
BOOL WINAPI SetWindowPos(HWND handle, HWND, int x, int y, int width, int height, UINT flags) {
    const auto window = windowOf(handle);
    if (!window) return FALSE;
    // A copy, since the old place is still needed for repainting after the rectangle has been
    // replaced.
    const RECT before = window->rectangle;
    const POINT corner = (flags & SWP_NOMOVE) ? POINT{before.left, before.top} : POINT{x, y};
    const SIZE size = (flags & SWP_NOSIZE) ? SIZE{window->width(), window->height()} : SIZE{width, height};
    // A surface fits one size only, so a new size discards it, while a mere move keeps it. The
    // comparison must come before the rectangle changes, as width() and height() still have to
    // give the old size.
    if (size.cx != window->width() || size.cy != window->height()) {
        if (window->surface) DeleteObject(window->surface);
        window->surface = nullptr;
    }
    window->rectangle = {corner.x, corner.y, corner.x + size.cx, corner.y + size.cy};
    // The parent has to paint what the window covered before. A hidden window covered nothing.
    if (window->parent && window->has(WS_VISIBLE)) InvalidateRect(window->parent->handle, &before, TRUE);
    InvalidateRect(handle, nullptr, TRUE);
    // Comes last, so that the window appears at its new place. With both flags set, showing wins.
    if (flags & (SWP_SHOWWINDOW | SWP_HIDEWINDOW)) ShowWindow(handle, (flags & SWP_SHOWWINDOW) ? SW_SHOW : SW_HIDE);
    return TRUE;
}

BOOL WINAPI GetWindowPlacement(HWND handle, WINDOWPLACEMENT* placement) {
    const auto window = windowOf(handle);
    if (!window) return FALSE;
    *placement = {.length = sizeof *placement,
                  .flags = 0,
                  .showCmd = SW_SHOWNORMAL,  // also of a hidden window
                  .ptMinPosition = {-1, -1},
                  .ptMaxPosition = {-1, -1},
                  .rcNormalPosition = window->rectangle};
    return TRUE;
}

BOOL WINAPI SetWindowPlacement(HWND window, const WINDOWPLACEMENT* placement) {
    if (placement->length != sizeof *placement) return failed(ERROR_INVALID_PARAMETER, FALSE);
    const RECT& place = placement->rcNormalPosition;
    // The placement holds edges, but SetWindowPos wants a size. Every command other than SW_HIDE
    // shows the window.
    return SetWindowPos(window, HWND_TOP, place.left, place.top, place.right - place.left, place.bottom - place.top,
                        placement->showCmd == SW_HIDE ? SWP_HIDEWINDOW : SWP_SHOWWINDOW);
}
