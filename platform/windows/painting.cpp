// What a program paints on a window goes into a bitmap that the window keeps.
#include <algorithm>

#include "drawing/canvas.h"
#include "windows/messages.h"
#include "windows/window.h"

using namespace platform;

namespace {

// The right and bottom edges lie outside a rectangle, so one from 10 to 10 holds no pixel.
bool isEmpty(const RECT& area) { return area.left >= area.right || area.top >= area.bottom; }

// Covers the gap between the two as well: (0, 0, 10, 10) and (20, 5, 30, 8) give (0, 0, 30, 10).
RECT hull(const RECT& a, const RECT& b) {
    return {std::min(a.left, b.left), std::min(a.top, b.top), std::max(a.right, b.right), std::max(a.bottom, b.bottom)};
}

RECT wholeClientArea(const Window& window) {
    RECT area = {};
    GetClientRect(window.handle, &area);
    return area;
}

void erase(HDC context, const RECT& area, COLORREF colour) {
    const HBRUSH brush = CreateSolidBrush(colour);
    FillRect(context, &area, brush);
    DeleteObject(brush);
}

// Goes from parent to children, since controls lie over their dialog. A hidden window keeps its
// invalid part for later. The children are copied because a WM_PAINT handler may create or destroy
// some.
void paint(Window& window) {
    if (!window.visible()) return;
    if (window.invalid) SendMessageW(window.handle, WM_PAINT, 0, 0);
    for (const auto& child : std::vector(window.children))
        paint(*child);
}

}  // namespace

// A control takes the colour of the nearest dialog above it: on a page, which is a dialog with a
// parent, that is white, and directly on a top-level dialog it is grey.
COLORREF Window::background() const {
    if (!parent) return GetSysColor(COLOR_BTNFACE);
    return is(WindowClass::dialog) ? GetSysColor(COLOR_WINDOW) : parent->background();
}

void platform::paintInvalidWindows() {
    for (const auto& window : topLevelWindows())
        paint(*window);
}

// The invalid part of a window is one rectangle around all that was named. Controls that it touches are invalid too.
BOOL WINAPI InvalidateRect(HWND handle, const RECT* rectangle, BOOL mustErase) {
    const auto window = windowOf(handle);
    if (!window) return FALSE;
    const RECT area = rectangle ? intersection(*rectangle, wholeClientArea(*window)) : wholeClientArea(*window);
    if (isEmpty(area) || !window->visible()) return TRUE;
    // A request to erase that is still waiting survives a later call without one. Once the part
    // has been painted, the old flag no longer counts.
    window->mustErase = mustErase || (window->invalid && window->mustErase);
    window->invalid = hull(area, window->invalid.value_or(area));
    // The area and the child's rectangle are both in this window's client coordinates, so they
    // compare directly. The child then becomes invalid as a whole, and its own children with it.
    for (const auto& child : window->children)
        if (!isEmpty(intersection(area, child->rectangle))) InvalidateRect(child->handle, nullptr, mustErase);
    return TRUE;
}

BOOL WINAPI UpdateWindow(HWND handle) {
    const auto window = windowOf(handle);
    if (window) paint(*window);
    return window != nullptr;
}

HDC WINAPI GetDC(HWND handle) {
    const HDC context = CreateCompatibleDC(nullptr);
    if (!handle || !context) return context;
    const auto window = windowOf(handle);
    if (!window) {
        DeleteDC(context);
        return nullptr;
    }
    const RECT area = wholeClientArea(*window);
    const bool isNew = !window->surface;
    if (isNew) {
        // A bitmap made to match a fresh memory context would be monochrome, so the display serves
        // as the model.
        const HDC display = CreateDCW(u"DISPLAY", nullptr, nullptr, nullptr);
        window->surface = CreateCompatibleBitmap(display, area.right, area.bottom);
        DeleteDC(display);
    }
    SelectObject(context, window->surface);
    // Only a new bitmap is filled here; later contexts find what was painted before.
    if (isNew) erase(context, area, window->background());
    return context;
}

int WINAPI ReleaseDC(HWND, HDC context) { return DeleteDC(context); }

HDC WINAPI BeginPaint(HWND handle, LPPAINTSTRUCT paint) {
    *paint = {};
    const auto window = windowOf(handle);
    if (!window) return nullptr;
    // With nothing invalid the area is empty, and the clipping below then keeps out all that the
    // program draws.
    const RECT area = window->invalid.value_or(RECT{});
    // Cleared before the program paints, so that whatever it invalidates while painting stays for
    // the next round.
    window->invalid.reset();
    paint->rcPaint = area;
    paint->hdc = GetDC(handle);
    IntersectClipRect(paint->hdc, area.left, area.top, area.right, area.bottom);
    if (window->mustErase) erase(paint->hdc, area, window->background());
    return paint->hdc;
}

BOOL WINAPI EndPaint(HWND window, const PAINTSTRUCT* paint) {
    // Only the context goes; the bitmap with the picture stays with the window.
    ReleaseDC(window, paint->hdc);
    return TRUE;
}

DWORD WINAPI GetSysColor(int index) {
    switch (index) {
        case COLOR_WINDOW:
            return RGB(255, 255, 255);
        case COLOR_BTNFACE:
            return RGB(240, 240, 240);
        case COLOR_BTNSHADOW:
            return RGB(160, 160, 160);
        case COLOR_GRAYTEXT:
            return RGB(109, 109, 109);
        default:
            return RGB(0, 0, 0);
    }
}
