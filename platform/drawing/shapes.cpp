// Lines and shapes. GDI names pixels where cairo names their corners, so a pen's path runs half a pixel further on.
#include <cairo.h>
#include <windows.h>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <span>
#include <utility>

#include "drawing/device_context.h"
#include "kernel/faults.h"

using namespace platform;

namespace {

// Cairo uses a single dash length for the gaps too: 3 on, 3 off.
constexpr double kDotLength = 3;

std::string penOf(const DeviceContext& context) {
    if (context.pen->style == PS_NULL) return ", no pen";
    return ", pen " + numbers({context.pen->width}) + ' ' + nameOf(context.pen->colour) +
           (context.pen->style == PS_DOT ? " dotted" : "");
}

std::string brushOf(const DeviceContext& context) {
    return context.brush->colour ? ", brush " + nameOf(*context.brush->colour) : ", no brush";
}

// Lets callers name any two opposite corners. The shapes below rely on widths and heights that are
// not negative.
RECT ordered(int left, int top, int right, int bottom) {
    return {std::min(left, right), std::min(top, bottom), std::max(left, right), std::max(top, bottom)};
}

// Strokes the current path. The gaps of a dotted line are background.
void stroke(Canvas& canvas, const DeviceContext& context) {
    if (context.pen->style == PS_NULL) return;
    cairo_set_line_width(canvas, context.pen->width);
    // Pens of one pixel keep flat ends, cairo's default, on which the half step in LineTo depends:
    // a round end would reach into the next pixel.
    if (context.pen->width > 1) cairo_set_line_cap(canvas, CAIRO_LINE_CAP_ROUND);
    if (context.pen->width > 1) cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
    // The miter of a right angle is 1.41 times the line's width, just below the limit; corners
    // sharper than about 84 degrees are cut off.
    cairo_set_miter_limit(canvas, 1.5);  // right angles stay sharp; the corners of a glyph grow no spikes
    if (context.pen->style == PS_DOT) {
        canvas.setColour(context.backgroundColour);
        // The background goes down as an unbroken line first, which is why the dash is set only
        // afterwards and the path is preserved. In transparent mode the gaps show what was there
        // before.
        if (context.backgroundMode == OPAQUE) cairo_stroke_preserve(canvas);
        cairo_set_dash(canvas, &kDotLength, 1, 0);
    }
    canvas.setColour(context.pen->colour);
    cairo_stroke(canvas);
}

// The fill keeps the path for the pen, which comes second so that it lies over the edge of the
// filled area.
void fillAndStroke(Canvas& canvas, const DeviceContext& context) {
    if (context.brush->colour) {
        canvas.setColour(*context.brush->colour);
        cairo_fill_preserve(canvas);
    }
    stroke(canvas, context);
}

}  // namespace

BOOL WINAPI MoveToEx(HDC handle, int x, int y, POINT* before) {
    const auto context = contextOf(handle);
    if (!context) return FALSE;
    if (before) *before = context->position;
    context->position = {x, y};
    return TRUE;
}

BOOL WINAPI LineTo(HDC handle, int x, int y) {
    const auto context = contextOf(handle);
    if (!context) return FALSE;
    // The position moves on even when nothing gets drawn, so that consecutive calls join up.
    const POINT from = std::exchange(context->position, {x, y});
    context->print("line from " + numbers({from.x, from.y}) + " to " + numbers({x, y}) + penOf(*context));

    // Moved back by half a step, the line covers all of its first pixel and nothing of its last.
    const double dx = 1.0 * x - from.x, dy = 1.0 * y - from.y;
    const double steps = std::max(std::abs(dx), std::abs(dy));
    // A line without length covers no pixel, and the division by steps below needs one.
    if (steps == 0) return TRUE;
    ContextCanvas canvas(*context);
    // From (2, 5) to (6, 5) there are 4 steps; the path runs from x = 2 to x = 6 at y = 5.5 and
    // covers the pixels 2 to 5.
    cairo_move_to(canvas, from.x + 0.5 - dx / steps / 2, from.y + 0.5 - dy / steps / 2);
    cairo_rel_line_to(canvas, dx, dy);
    stroke(canvas, *context);
    return TRUE;
}

BOOL WINAPI PolyBezier(HDC handle, const POINT* points, DWORD count) {
    const auto context = contextOf(handle);
    if (!context) return FALSE;
    // One starting point and three more for each curve: 4, 7, 10 and so on.
    if (count < 4 || count % 3 != 1) return failed(ERROR_INVALID_PARAMETER, FALSE);
    // Control points count as well, so the printed box can be larger than the curve itself.
    const auto [left, right] = std::ranges::minmax(std::span(points, count), {}, &POINT::x);
    const auto [top, bottom] = std::ranges::minmax(std::span(points, count), {}, &POINT::y);
    context->print("curve within " + numbers({left.x, top.y, right.x, bottom.y}) + penOf(*context));

    ContextCanvas canvas(*context);
    cairo_translate(canvas, 0.5, 0.5);
    cairo_move_to(canvas, points[0].x, points[0].y);
    for (const POINT* curve = points + 1; curve < points + count; curve += 3)
        cairo_curve_to(canvas, curve[0].x, curve[0].y, curve[1].x, curve[1].y, curve[2].x, curve[2].y);
    // Closing gives the seam a proper corner where there would otherwise be two line ends.
    if (points[0].x == points[count - 1].x && points[0].y == points[count - 1].y) cairo_close_path(canvas);
    stroke(canvas, *context);
    return TRUE;
}

BOOL WINAPI Rectangle(HDC handle, int left, int top, int right, int bottom) {
    const auto context = contextOf(handle);
    if (!context) return FALSE;
    const RECT area = ordered(left, top, right, bottom);
    context->print("rectangle " + nameOf(area) + penOf(*context) + brushOf(*context));
    // A rectangle without width or height is printed but leaves no pixels.
    if (left == right || top == bottom) return TRUE;

    ContextCanvas canvas(*context);
    // Right and bottom are exclusive. For 0, 0, 10, 10 the outline's path runs from 0.5 to 9.5 and
    // a pen of one pixel covers 0 and 9, while the fill covers 0 to 8. Without a pen the last row
    // and column stay bare, as in GDI.
    if (context->brush->colour)
        canvas.fill({area.left, area.top, area.right - 1, area.bottom - 1}, *context->brush->colour);
    cairo_rectangle(canvas, area.left + 0.5, area.top + 0.5, widthOf(area) - 1, heightOf(area) - 1);
    stroke(canvas, *context);
    return TRUE;
}

// Counter-clockwise from the radial through the first point to that through the second.
BOOL WINAPI Pie(HDC handle, int left, int top, int right, int bottom, int fromX, int fromY, int toX, int toY) {
    const auto context = contextOf(handle);
    if (!context) return FALSE;
    const RECT area = ordered(left, top, right, bottom);
    context->print("pie in " + nameOf(area) + " from " + numbers({fromX, fromY}) + " to " + numbers({toX, toY}) +
                   penOf(*context) + brushOf(*context));
    // One pixel across would make a radius 0, by which the angles are divided and the canvas is
    // scaled.
    if (widthOf(area) < 2 || heightOf(area) < 2) return TRUE;

    const Vector radius = {(widthOf(area) - 1) / 2.0, (heightOf(area) - 1) / 2.0};
    const POINT centre = {area.left + widthOf(area) / 2, area.top + heightOf(area) / 2};
    // Dividing by the radii measures the angle on the unit circle, where the arc is drawn. With
    // radii 10 and 5, a point 10 to the right and 5 below the centre lies at 45 degrees.
    const double from = std::atan2((fromY - centre.y) / radius.y, (fromX - centre.x) / radius.x);
    const double to = std::atan2((toY - centre.y) / radius.y, (toX - centre.x) / radius.x);

    ContextCanvas canvas(*context);
    {
        // The scaling must end before the stroke, or the pen would be stretched with the ellipse.
        // The path survives, since cairo does not save it with the state.
        const Canvas::Scope unitCircle(canvas);
        cairo_translate(canvas, area.left + 0.5 + radius.x, area.top + 0.5 + radius.y);
        cairo_scale(canvas, radius.x, radius.y);
        cairo_move_to(canvas, 0, 0);
        // As y grows downwards, falling angles run counter-clockwise on the screen. Equal angles
        // mean the whole ellipse, for which a full turn has to be spelled out.
        cairo_arc_negative(canvas, 0, 0, 1, from, to == from ? from - 2 * std::numbers::pi : to);
        cairo_close_path(canvas);
    }
    fillAndStroke(canvas, *context);
    return TRUE;
}

// Takes the brush from its argument and not from the context. One without a colour succeeds but
// neither prints nor paints.
int WINAPI FillRect(HDC handle, const RECT* area, HBRUSH brushHandle) {
    const auto context = contextOf(handle);
    const auto brush = objectOf<Brush>(brushHandle);
    if (!context || !brush) return FALSE;
    if (!brush->colour) return TRUE;
    context->print("rectangle " + nameOf(*area) + ", no pen, brush " + nameOf(*brush->colour));
    ContextCanvas(*context).fill(*area, *brush->colour);
    return TRUE;
}

COLORREF WINAPI GetPixel(HDC handle, int x, int y) {
    const auto context = contextOf(handle);
    if (!context || !context->bitmap) return CLR_INVALID;
    const Image& image = context->bitmap->image;
    const RECT whole = {0, 0, image.width(), image.height()};
    // Points outside the bitmap or outside the clip both get CLR_INVALID, and so does a context
    // that has no bitmap.
    const RECT area = intersection(whole, context->clip.value_or(whole));
    return x >= area.left && x < area.right && y >= area.top && y < area.bottom ? image.colourAt(x, y) : CLR_INVALID;
}
