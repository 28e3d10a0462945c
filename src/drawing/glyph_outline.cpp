#include "drawing/glyph_outline.h"

#include <array>
#include <bit>
#include <cstring>
#include <optional>

namespace {

using Bezier = std::array<POINT, 4>;  // start, two control points, end

// A TTPOLYCURVE without its points.
struct CurveHeader {
    WORD type;
    WORD pointCount;
};

// Takes a record off the front of the bytes; none when they are too few.
template <typename Record>
std::optional<Record> Take(std::span<const BYTE>& bytes) {
    Record record;
    if (bytes.size() < sizeof record) return std::nullopt;
    std::memcpy(&record, bytes.data(), sizeof record);
    bytes = bytes.subspan(sizeof record);
    return record;
}

POINT Rounded(POINTFX point) { return {FixedToInt(point.x), FixedToInt(point.y)}; }

// Its control points lie on the line.
Bezier BezierFromLine(POINT from, POINT to) { return {from, to, from, to}; }

Bezier BezierFromQuadratic(POINTFX from, POINTFX control, POINTFX to) {
    const POINT a = Rounded(from), b = Rounded(control), c = Rounded(to);
    return {
        a, {a.x + 2 * (b.x - a.x) / 3, a.y + 2 * (b.y - a.y) / 3}, {b.x + (c.x - b.x) / 3, b.y + (c.y - b.y) / 3}, c};
}

void Append(BezierPoints& contour, const Bezier& curve) {
    contour.insert(contour.end(), curve.begin() + 1, curve.end());
}

void OutlineAddLines(BezierPoints& contour, POINTFX from, std::span<const POINTFX> points) {
    for (const POINTFX to : points) {
        Append(contour, BezierFromLine(Rounded(from), Rounded(to)));
        from = to;
    }
}

// Only the last point lies on the curve. Between two of the others the curve passes through their midpoint.
void OutlineAddQSpline(BezierPoints& contour, POINTFX from, std::span<const POINTFX> points) {
    for (size_t index = 0; index + 1 < points.size(); ++index) {
        const POINTFX control = points[index];
        POINTFX to = points[index + 1];
        if (index + 2 < points.size()) to = {FixedMidpoint(control.x, to.x), FixedMidpoint(control.y, to.y)};
        Append(contour, BezierFromQuadratic(from, control, to));
        from = to;
    }
}

void OutlineCloseContour(BezierPoints& contour) {
    const POINT first = contour.front(), last = contour.back();
    if (last.x != first.x || last.y != first.y) Append(contour, BezierFromLine(last, first));
}

BezierPoints ContourOf(POINTFX start, std::span<const BYTE> curves) {
    BezierPoints contour = {Rounded(start)};
    POINTFX previous = start;
    while (const auto curve = Take<CurveHeader>(curves)) {
        if (curve->pointCount > curves.size() / sizeof(POINTFX)) break;
        std::vector<POINTFX> points(curve->pointCount);
        for (POINTFX& point : points)
            point = *Take<POINTFX>(curves);

        if (curve->type == TT_PRIM_LINE) OutlineAddLines(contour, previous, points);
        if (curve->type == TT_PRIM_QSPLINE) OutlineAddQSpline(contour, previous, points);
        if (!points.empty()) previous = points.back();
    }
    OutlineCloseContour(contour);
    return contour;
}

}  // namespace

void DrawGlyphOutline(HDC dc, std::span<const BYTE> outline, POINT origin) {
    for (BezierPoints& contour : GlyphContours(outline)) {
        for (POINT& point : contour)
            point = {origin.x + point.x, origin.y - point.y};
        PolyBezier(dc, contour.data(), static_cast<DWORD>(contour.size()));
    }
}

std::vector<BezierPoints> GlyphContours(std::span<const BYTE> outline) {
    std::vector<BezierPoints> contours;
    while (const auto polygon = Take<TTPOLYGONHEADER>(outline)) {
        if (polygon->dwType != TT_POLYGON_TYPE || polygon->cb < sizeof *polygon) break;
        const size_t curvesSize = polygon->cb - sizeof *polygon;
        if (curvesSize > outline.size()) break;
        contours.push_back(ContourOf(polygon->pfxStart, outline.first(curvesSize)));
        outline = outline.subspan(curvesSize);
    }
    return contours;
}

LONG FixedToInt(FIXED value) { return value.value + (value.fract >= 0x8000 ? 1 : 0); }

LONG FixedRoundByDigit(FIXED value) {
    WORD digit = value.fract;
    while (digit > 10)
        digit /= 10;
    return value.value + (digit > 4 ? 1 : 0);
}

FIXED FixedMidpoint(FIXED first, FIXED second) {
    const LONGLONG sum = LONGLONG{std::bit_cast<LONG>(first)} + std::bit_cast<LONG>(second);
    return std::bit_cast<FIXED>(static_cast<LONG>(sum / 2));
}
