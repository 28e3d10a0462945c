/*
 * Draws the parts of controls with cairo, from a rectangle and a State. Lines and arcs are first
 * added to the canvas's current path, which the local stroke and fill then paint and empty; a path
 * left over would become part of the next shape. Borders run through the middle of pixels, hence
 * the halves in the coordinates, since a line along a pixel's edge would blur over two rows.
 * Dashes and rotations are set within a Canvas::Scope so that they do not reach later shapes.
 * Icons are either scaled from their image or, for the system's own, composed of these same
 * shapes.
 */
#include "pictures/theme.h"

#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <initializer_list>
#include <numbers>

#include "drawing/icons.h"
#include "drawing/text_layout.h"

namespace platform::theme {
namespace {

constexpr double kQuarterTurn = std::numbers::pi / 2;
constexpr double kCornerRadius = 3.5;
constexpr COLORREF kMarkBorder = grey(98), kDisabledMark = grey(195), kArrow = grey(96);

// Dividing by 2.0 keeps the half: an area 13 pixels wide from 0 has its centre at 6.5, the middle
// of its middle pixel.
Vector centreOf(const RECT& area) { return {(area.left + area.right) / 2.0, (area.top + area.bottom) / 2.0}; }

// The points are counted from an origin.
void addLines(Canvas& canvas, Vector origin, std::initializer_list<Vector> points) {
    // Keeps the points from being joined to earlier ones, as the two strokes of drawCross need.
    // With no current point, the first cairo_line_to only sets the start.
    cairo_new_sub_path(canvas);
    for (Vector point : points)
        cairo_line_to(canvas, origin.x + point.x, origin.y + point.y);
}

void stroke(Canvas& canvas, COLORREF colour, double width) {
    canvas.setColour(colour);
    cairo_set_line_width(canvas, width);
    cairo_stroke(canvas);
}

// cairo closes open shapes when it fills, so a triangle needs just its three corners.
void fill(Canvas& canvas, COLORREF colour) {
    canvas.setColour(colour);
    cairo_fill(canvas);
}

void drawDisc(Canvas& canvas, Vector centre, double radius, COLORREF colour) {
    cairo_arc(canvas, centre.x, centre.y, radius, 0, 4 * kQuarterTurn);
    fill(canvas, colour);
}

void drawMarkBox(Canvas& canvas, const RECT& area, double radius, State state) {
    // Disabled goes before checked. A checked mark is filled in its border's colour, so a disabled
    // one is solid grey with a white sign.
    const COLORREF border = !state.enabled ? kDisabledMark : state.checked ? kAccent : kMarkBorder;
    drawBox(canvas, area, radius, state.checked ? border : grey(249), border);
}

void drawSystemIcon(Canvas& canvas, const RECT& area, LPCWSTR name) {
    const Vector centre = centreOf(area);
    const double radius = widthOf(area) / 2.0 - 1;
    // The IDI_ names are numbers in the form of pointers, so comparing the pointers compares the
    // icons. A name without a case of its own becomes a blue disc with an "i".
    if (name == IDI_WARNING) {
        addLines(canvas, centre, {{0, -radius}, {radius, radius - 1}, {-radius, radius - 1}});
        fill(canvas, RGB(252, 200, 20));
    } else {
        drawDisc(canvas, centre, radius, name == IDI_ERROR ? RGB(216, 48, 38) : kSelection);
    }

    LOGFONTW font = logicalFont(u"Arial", ANSI_CHARSET);
    // An icon 32 pixels high gets letters of 20.
    font.lfHeight = -heightOf(area) * 5 / 8;
    font.lfWeight = FW_BOLD;
    const char16_t* sign = name == IDI_ERROR      ? u"\u00D7"
                           : name == IDI_QUESTION ? u"?"
                           : name == IDI_WARNING  ? u"!"
                                                  : u"i";
    // The triangle is narrow at the top, so its sign moves down: by 8 pixels in an icon of 32,
    // which puts the middle at 20 instead of 16.
    const RECT place = {area.left, area.top + (name == IDI_WARNING ? heightOf(area) / 4 : 1), area.right, area.bottom};
    TextLayout(Typeface(font), sign, widthOf(area), DT_SINGLELINE | DT_CENTER | DT_VCENTER)
        .draw(canvas, place, name == IDI_WARNING ? kText : kWhite);
}

void removeColour(const Image& image) {
    for (int y = 0; y < image.height(); ++y)
        for (Pixel& pixel : image.row(y)) {
            const COLORREF colour = colourOf(pixel);
            const Pixel level = (GetRValue(colour) + GetGValue(colour) + GetBValue(colour)) / 3;
            // Keeps the alpha and repeats the average in all three channels: 200, 100 and 30 give
            // 110, or 0x6E6E6E.
            pixel = (pixel & 0xFF000000) | level * 0x010101;
        }
}

}  // namespace

// Negative distances make the area larger.
RECT inset(const RECT& area, int across, int down) {
    return {area.left + across, area.top + down, area.right - across, area.bottom - down};
}

RECT centredIn(const RECT& area, SIZE size) {
    // An odd remainder goes to the right and bottom: 13 in 20 leaves 3 before and 4 after.
    const LONG left = area.left + (widthOf(area) - size.cx) / 2, top = area.top + (heightOf(area) - size.cy) / 2;
    return {left, top, left + size.cx, top + size.cy};
}

void drawBox(Canvas& canvas, const RECT& area, double radius, std::optional<COLORREF> fill, COLORREF border) {
    if (widthOf(area) <= 0 || heightOf(area) <= 0) return;
    // These are the centres of the corner arcs. For an area from 0 to 20 and a radius of 3.5 they
    // lie at 4 and 16, so the border's middle runs at 0.5 and 19.5.
    const double left = area.left + 0.5 + radius, right = area.right - 0.5 - radius;
    const double top = area.top + 0.5 + radius, bottom = area.bottom - 0.5 - radius;
    double angle = 0;
    // Clockwise from the lower right, as angle 0 points right and angles grow downwards. cairo
    // joins the arcs with the straight sides; with radius 0 just the corners remain.
    for (Vector corner : {Vector{right, bottom}, {left, bottom}, {left, top}, {right, top}}) {
        cairo_arc(canvas, corner.x, corner.y, radius, angle, angle + kQuarterTurn);
        angle += kQuarterTurn;
    }
    cairo_close_path(canvas);
    if (fill) {
        canvas.setColour(*fill);
        // Keeps the path, which the border still needs.
        cairo_fill_preserve(canvas);
    }
    stroke(canvas, border, 1);
}

void drawButton(Canvas& canvas, const RECT& area, State state) {
    // A disabled or pressed button does not show that it is the default.
    if (!state.enabled)
        drawBox(canvas, area, kCornerRadius, grey(state.checked ? 225 : 245), grey(state.checked ? 200 : 225));
    else if (state.checked)
        drawBox(canvas, area, kCornerRadius, RGB(204, 228, 247), kAccent);
    else
        drawBox(canvas, area, kCornerRadius, grey(253), state.isDefault ? kSelection : grey(200));
}

// Its lower edge is darker, and shows the focus.
void drawField(Canvas& canvas, const RECT& area, State state, bool readOnly) {
    const bool open = state.enabled && !readOnly;
    drawBox(canvas, area, 2, open ? kWhite : grey(243), open ? grey(208) : grey(222));
    // The focus shows on a read-only field too, whereas the thin dark edge belongs to fields that
    // can be edited.
    if (state.focused)
        canvas.fill({area.left + 1, area.bottom - 2, area.right - 1, area.bottom}, kAccent);
    else if (open)
        canvas.fill({area.left + 1, area.bottom - 1, area.right - 1, area.bottom}, grey(135));
}

void drawCheckMark(Canvas& canvas, const RECT& area, State state) {
    drawMarkBox(canvas, area, 2.5, state);
    if (!state.checked) return;
    addLines(canvas, centreOf(area), {{-3.3, 0.1}, {-1.1, 2.3}, {3.3, -2.3}});
    stroke(canvas, kWhite, 1.3);
}

void drawRadioMark(Canvas& canvas, const RECT& area, State state) {
    // For a mark of 13 pixels the radius is 6, so all four arcs of drawBox share the centre 6.5
    // and form a circle.
    drawMarkBox(canvas, area, (widthOf(area) - 1) / 2.0, state);
    if (state.checked) drawDisc(canvas, centreOf(area), 2.8, kWhite);
}

void drawFocus(Canvas& canvas, const RECT& area) {
    constexpr double kDot = 1;
    const Canvas::Scope scope(canvas);
    // One pixel on, one off. The line starts in the middle of a pixel, and so does the pattern, so
    // each dot fills a whole pixel.
    cairo_set_dash(canvas, &kDot, 1, 0.5);
    cairo_rectangle(canvas, area.left + 0.5, area.top + 0.5, widthOf(area) - 1, heightOf(area) - 1);
    stroke(canvas, kArrow, 1);
}

void drawChevron(Canvas& canvas, const RECT& area, COLORREF colour) {
    addLines(canvas, centreOf(area), {{-4, -2}, {0, 2}, {4, -2}});
    stroke(canvas, colour, 1);
}

void drawCross(Canvas& canvas, const RECT& area, COLORREF colour) {
    addLines(canvas, centreOf(area), {{-5, -5}, {5, 5}});
    addLines(canvas, centreOf(area), {{-5, 5}, {5, -5}});
    stroke(canvas, colour, 1);
}

void drawArrow(Canvas& canvas, const RECT& area, Direction direction, COLORREF colour) {
    const Canvas::Scope scope(canvas);
    cairo_translate(canvas, centreOf(area).x, centreOf(area).y);
    // The arrow is drawn pointing up and turned clockwise, which relies on the order of the values
    // in Direction.
    cairo_rotate(canvas, static_cast<int>(direction) * kQuarterTurn);
    addLines(canvas, {}, {{-3.5, 2}, {0, -2}, {3.5, 2}});
    fill(canvas, colour);
}

void drawScrollBar(Canvas& canvas, const RECT& area, bool vertical, double from, double to, State state) {
    constexpr int kThumbWidth = 6, kShortestThumb = 10;
    const LONG start = vertical ? area.top : area.left, end = vertical ? area.bottom : area.right;
    // Cuts a piece out of the bar along its length, so that the rest need not tell vertical from
    // horizontal.
    const auto part = [&](LONG first, LONG last) {
        return vertical ? RECT{area.left, first, area.right, last} : RECT{first, area.top, last, area.bottom};
    };
    const bool scrolls = state.enabled && from < to;
    const COLORREF colour = scrolls ? grey(133) : kDisabledMark;
    canvas.fill(area, grey(243));
    drawArrow(canvas, part(start, start + kScrollBarWidth), vertical ? Direction::up : Direction::left, colour);
    drawArrow(canvas, part(end - kScrollBarWidth, end), vertical ? Direction::down : Direction::right, colour);

    const int way = end - start - 2 * kScrollBarWidth;
    if (!scrolls || way < kShortestThumb) return;
    const int length = std::max(kShortestThumb, static_cast<int>((to - from) * way));
    // Held back so that a lengthened thumb stays clear of the arrow. In a bar of 134 pixels the
    // way is 100; from 0.95 to 1 the length grows from 5 to 10, and the start is 17 + 90, not 17 +
    // 95.
    const int first = start + kScrollBarWidth + std::min(static_cast<int>(std::lround(from * way)), way - length);
    const RECT thumb =
        centredIn(part(first, first + length), vertical ? SIZE{kThumbWidth, length} : SIZE{length, kThumbWidth});
    drawBox(canvas, thumb, (kThumbWidth - 1) / 2.0, colour, colour);
}

void drawIcon(Canvas& canvas, const RECT& area, HICON handle, State state, IconSize size) {
    const auto icon = objectOf<Icon>(handle);
    if (!icon) return;
    const LONG side = std::min(widthOf(area), heightOf(area));
    const RECT place = centredIn(area, size == IconSize::fitted ? SIZE{side, side} : icon->size);
    // An icon without a file is one of the system's, known by its number alone.
    if (!icon->file) return drawSystemIcon(canvas, place, MAKEINTRESOURCEW(icon->name.id));
    const Image image = icon->image(icon->size.cx * canvas.scale());
    if (!state.enabled) removeColour(image);
    // Smoothing is for shrinking. Enlarged, each pixel becomes a sharp block.
    const auto stretch =
        image.width() > widthOf(place) * canvas.scale() ? Canvas::Stretch::smooth : Canvas::Stretch::nearest;
    canvas.draw(image, {0, 0, image.width(), image.height()}, blockOf(place), stretch, state.enabled ? 1 : 0.4);
}

}  // namespace platform::theme
