// The look of a present-day Windows dialog at 96 dots an inch: its colours, its measures and the shapes that controls
// are made of.
#pragma once

#include <windows.h>

#include <optional>

#include "drawing/canvas.h"
#include "drawing/typeface.h"

namespace platform::theme {

constexpr COLORREF grey(BYTE level) { return RGB(level, level, level); }

constexpr COLORREF kWhite = grey(255);
constexpr COLORREF kText = grey(0), kDisabledText = grey(150);
constexpr COLORREF kAccent = RGB(0, 103, 192);
constexpr COLORREF kSelection = RGB(0, 120, 215), kLightSelection = RGB(204, 232, 255);
constexpr COLORREF kLine = grey(217), kLightLine = grey(235), kListBorder = grey(160);

constexpr int kMarkSize = 13;  // of a check box or radio button
constexpr int kScrollBarWidth = 17;

RECT inset(const RECT& area, int across, int down);
RECT centredIn(const RECT& area, SIZE size);

struct State {
    bool enabled = true;
    bool focused = false;
    bool checked = false;  // of a push button: pressed
    bool isDefault = false;
};
constexpr COLORREF textColour(State state) { return state.enabled ? kText : kDisabledText; }

enum class Direction { up, right, down, left };  // a quarter turn each

// The border lies inside the area and is one pixel wide.
void drawBox(Canvas& canvas, const RECT& area, double radius, std::optional<COLORREF> fill, COLORREF border);

void drawButton(Canvas& canvas, const RECT& area, State state);
void drawField(Canvas& canvas, const RECT& area, State state, bool readOnly);
void drawCheckMark(Canvas& canvas, const RECT& area, State state);
void drawRadioMark(Canvas& canvas, const RECT& area, State state);
void drawFocus(Canvas& canvas, const RECT& area);
void drawChevron(Canvas& canvas, const RECT& area, COLORREF colour);
void drawCross(Canvas& canvas, const RECT& area, COLORREF colour);
void drawArrow(Canvas& canvas, const RECT& area, Direction direction, COLORREF colour);

// The thumb covers the parts from `from` to `to` of the way, which runs from 0 to 1. None when they are equal.
void drawScrollBar(Canvas& canvas, const RECT& area, bool vertical, double from, double to, State state);

// In the middle of the area, at its own size.
enum class IconSize { own, fitted };  // in the middle of the area
void drawIcon(Canvas& canvas, const RECT& area, HICON icon, State state, IconSize size = IconSize::own);

}  // namespace platform::theme
