// Owners for drawing objects, and the small steps that all drawing code takes.
//
// An object cannot be deleted while it is selected. So its owner is declared before the guard that deselects it:
//
//     const OwnedPen pen(CreatePen(PS_SOLID, 1, color));
//     const SelectedObject selected(dc, pen.get());
#pragma once

#include "pal/owners.h"

using OwnedPen = Owner<DrawingObjectTraits<HPEN>>;
using OwnedBrush = Owner<DrawingObjectTraits<HBRUSH>>;
using OwnedFont = Owner<DrawingObjectTraits<HFONT>>;

// Selects an object, and the previous one again at the end of its scope.
class SelectedObject {
  public:
    SelectedObject(HDC dc, HGDIOBJ object) : _dc(dc), _previous(object ? SelectObject(dc, object) : nullptr) {}
    SelectedObject(const SelectedObject&) = delete;
    SelectedObject& operator=(const SelectedObject&) = delete;
    ~SelectedObject() {
        if (_previous) SelectObject(_dc, _previous);
    }

  private:
    HDC _dc;
    HGDIOBJ _previous;
};

// Puts the modes, colours, selections and clipping of a device context back at the end of its scope.
class SavedDcState {
  public:
    explicit SavedDcState(HDC dc) : _dc(dc), _saved(SaveDC(dc)) {}
    SavedDcState(const SavedDcState&) = delete;
    SavedDcState& operator=(const SavedDcState&) = delete;
    ~SavedDcState() {
        if (_saved) RestoreDC(_dc, _saved);
    }

  private:
    HDC _dc;
    int _saved;
};

// What monochrome output makes of a colour. The weights add up to 256, so white stays white.
constexpr COLORREF GreyOf(COLORREF color) {
    const int grey = (GetRValue(color) * 74 + GetGValue(color) * 155 + GetBValue(color) * 27) >> 8;
    return RGB(grey, grey, grey);
}

// A stretched copy. Left to itself, Windows combines the pixels that fall together with AND, and a picture that is made
// smaller turns black.
inline bool StretchPicture(HDC dc, POINT to, SIZE toSize, HDC source, POINT from, SIZE fromSize) {
    const SavedDcState saved(dc);
    SetStretchBltMode(dc, COLORONCOLOR);
    return StretchBlt(dc, to.x, to.y, toSize.cx, toSize.cy, source, from.x, from.y, fromSize.cx, fromSize.cy, SRCCOPY);
}

// Without its last point.
inline void DrawLine(HDC dc, POINT from, POINT to) {
    MoveToEx(dc, from.x, from.y, nullptr);
    LineTo(dc, to.x, to.y);
}

inline void DrawRectangle(HDC dc, const RECT& box) { Rectangle(dc, box.left, box.top, box.right, box.bottom); }
