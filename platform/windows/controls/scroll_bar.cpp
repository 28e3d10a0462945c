// Scroll bars that are controls of their own. They only tell what the user does: it is the program that moves the
// thumb.
#include <algorithm>
#include <utility>

#include "kernel/faults.h"
#include "windows/controls/controls.h"

using namespace platform;

namespace {

// The position travels in the upper 16 bits of wParam and is cut to them: 70000 arrives as 4464. A
// parent that needs more can ask GetScrollInfo for the track position.
void tellParent(const Window& bar, int code, int position = 0) {
    SendMessageW(GetParent(bar.handle), bar.has(SBS_VERT) ? WM_VSCROLL : WM_HSCROLL, MAKEWPARAM(code, position),
                 reinterpret_cast<LPARAM>(bar.handle));
}

int withinRange(const ScrollState& scroll, int position) {
    // If the maximum is below the minimum, the minimum wins: 7 in a range from 10 to 5 gives 10.
    return std::max(scroll.minimum, std::min(position, scroll.maximum));
}

// Finds the bar for the functions below. They serve controls alone, so SB_HORZ and SB_VERT, a
// window's own bars, are refused with ERROR_INVALID_PARAMETER.
std::shared_ptr<Window> scrollBarOf(HWND handle, int kind) {
    const auto bar = windowOf(handle);
    if (!bar) return nullptr;
    return bar->is(WindowClass::scrollBar) && kind == SB_CTL ? bar : failed(ERROR_INVALID_PARAMETER, nullptr);
}

}  // namespace

void platform::useScrollBar(Window& bar, int code) {
    tellParent(bar, code);
    tellParent(bar, SB_ENDSCROLL);
}

void platform::dragThumb(Window& bar, int position) {
    const int reached = withinRange(bar.scroll, position);
    // Stored before the parent is told, so its handler can already read it. The position itself
    // stays until the program calls SetScrollPos.
    bar.scroll.trackPosition = reached;
    tellParent(bar, SB_THUMBTRACK, reached);
    tellParent(bar, SB_THUMBPOSITION, reached);
    tellParent(bar, SB_ENDSCROLL);
}

BOOL WINAPI SetScrollRange(HWND handle, int kind, int minimum, int maximum, BOOL) {
    const auto bar = scrollBarOf(handle, kind);
    if (!bar) return FALSE;
    bar->scroll.minimum = minimum;
    bar->scroll.maximum = maximum;
    // The thumb is drawn into the new range: from 80 it goes to 50 when the range becomes 0 to 50.
    bar->scroll.position = withinRange(bar->scroll, bar->scroll.position);
    return TRUE;
}

int WINAPI SetScrollPos(HWND handle, int kind, int position, BOOL) {
    const auto bar = scrollBarOf(handle, kind);
    // Returns the position before the change, so a 0 may be either that or a failure.
    return bar ? std::exchange(bar->scroll.position, withinRange(bar->scroll, position)) : 0;
}

int WINAPI GetScrollPos(HWND handle, int kind) {
    const auto bar = scrollBarOf(handle, kind);
    return bar ? bar->scroll.position : 0;
}

BOOL WINAPI GetScrollInfo(HWND handle, int kind, LPSCROLLINFO information) {
    const auto bar = scrollBarOf(handle, kind);
    if (!bar) return FALSE;
    if (information->cbSize != sizeof *information) return failed(ERROR_INVALID_PARAMETER, FALSE);
    if (information->fMask & SIF_RANGE) {
        information->nMin = bar->scroll.minimum;
        information->nMax = bar->scroll.maximum;
    }
    if (information->fMask & SIF_PAGE) information->nPage = 0;
    if (information->fMask & SIF_POS) information->nPos = bar->scroll.position;
    if (information->fMask & SIF_TRACKPOS) information->nTrackPos = bar->scroll.trackPosition;
    return TRUE;
}
