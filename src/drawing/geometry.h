// Rectangles and proportions in whole pixels. Every division truncates toward zero.
#pragma once

#include <algorithm>

#include "pal/win32.h"

constexpr LONG WidthOf(const RECT& box) { return box.right - box.left; }
constexpr LONG HeightOf(const RECT& box) { return box.bottom - box.top; }
constexpr SIZE SizeOf(const RECT& box) { return {WidthOf(box), HeightOf(box)}; }
constexpr POINT CenterOf(const RECT& box) { return {(box.left + box.right) / 2, (box.top + box.bottom) / 2}; }
constexpr bool HasArea(SIZE size) { return size.cx > 0 && size.cy > 0; }

constexpr RECT RectAt(POINT corner, SIZE size) { return {corner.x, corner.y, corner.x + size.cx, corner.y + size.cy}; }
constexpr RECT Shrunk(const RECT& box, LONG by) {
    return {box.left + by, box.top + by, box.right - by, box.bottom - by};
}
constexpr RECT CenteredIn(const RECT& box, SIZE size) {
    return RectAt({box.left + (WidthOf(box) - size.cx) / 2, box.top + (HeightOf(box) - size.cy) / 2}, size);
}

// value * factor / divisor, and 0 for a divisor of 0. The result stays within the coordinates that GDI takes, so a few
// of them can be added up whatever a file or a DEVMODE has supplied.
constexpr LONG Proportion(LONGLONG value, LONGLONG factor, LONGLONG divisor) {
    constexpr LONGLONG kLargestCoordinate = (1 << 27) - 1;
    if (divisor == 0) return 0;
    return static_cast<LONG>(std::clamp(value * factor / divisor, -kLargestCoordinate, kLargestCoordinate));
}

// The largest rectangle with the proportions of the size, centred in the box.
constexpr RECT FittedInto(const RECT& box, SIZE size) {
    const SIZE room = SizeOf(box);
    if (Proportion(size.cx, 1000, size.cy) >= Proportion(room.cx, 1000, room.cy))
        return CenteredIn(box, {room.cx, Proportion(size.cy, room.cx, size.cx)});
    return CenteredIn(box, {Proportion(size.cx, room.cy, size.cy), room.cy});
}
