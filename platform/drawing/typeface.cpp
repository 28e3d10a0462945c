/*
 * Measures text and draws it as filled outlines, from Liberation fonts that FreeType reads and
 * cairo paints. A Typeface combines a face, shared by all sizes of the same file, with its own em,
 * angle and aspect. In draw, each character becomes a glyph, its outline a list of contours, and
 * addPath turns these into cairo curves. Measures have y pointing up until addPath flips them.
 * Calls into FreeType hold one lock that is not recursive, so a method that holds it must not call
 * another that takes it.
 */
#include "drawing/typeface.h"

#include <cairo.h>
#include <ft2build.h>
#include FT_ADVANCES_H
#include FT_FREETYPE_H

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>
#include <mutex>
#include <numbers>
#include <string>

#include "text/case.h"

namespace platform {

// Holds nothing that depends on a size, apart from the pixel size inside the FT_Face, which
// outline therefore sets anew before each fitted glyph.
struct Typeface::Face {
    FT_Face file;
    double unitsPerEm;
    double ascent, descent;  // in ems
};

namespace {

// Taken for a height of 0, as the height of the whole line and not of the em.
constexpr int kDefaultHeight = 16;
constexpr int kLargestEm = 16384;     // as on Windows
constexpr int kLargestFittedEm = 48;  // larger letters are sharp without being fitted to the pixels

std::mutex lock;  // FreeType's objects serve one thread at a time

constexpr std::pair<std::u16string_view, const char*> kFamilies[] = {
    {u"Times New Roman", "Serif"},
    {u"Courier New", "Mono"},
    {u"Courier", "Mono"},
};

std::string fileOf(const LOGFONTW& font) {
    // Families that are not in the table end up as Sans. Courier New with weight 700 and italic
    // gives LiberationMono-BoldItalic.ttf.
    std::string family = "Sans";
    for (const auto& [name, substitute] : kFamilies)
        if (sameName(name, font.lfFaceName)) family = substitute;
    const std::string style = std::string(font.lfWeight >= 600 ? "Bold" : "") + (font.lfItalic ? "Italic" : "");
    return LIBERATION_FONTS "/Liberation" + family + '-' + (style.empty() ? "Regular" : style) + ".ttf";
}

// Faces stay open until the process ends.
const Typeface::Face* faceOf(const std::string& file) {
    std::lock_guard guard(lock);
    static FT_Library library = nullptr;
    // Never destroyed, and a map does not move its elements, so each Typeface can keep a plain
    // pointer to its face.
    static auto& faces = *new std::map<std::string, Typeface::Face>;
    if (const auto known = faces.find(file); known != faces.end()) return &known->second;

    FT_Face face = nullptr;
    if (!library) FT_Init_FreeType(&library);
    // Ends the process, so faceOf never returns null and the constructor can use the face
    // unchecked.
    if (FT_New_Face(library, file.c_str(), 0, &face) != 0) {
        std::fprintf(stderr, "The font %s cannot be read.\n", file.c_str());
        std::abort();
    }
    const double em = face->units_per_EM;
    // FreeType counts the descender as negative, below the base line; here it becomes a positive
    // depth.
    return &faces.insert({file, {face, em, face->ascender / em, -face->descender / em}}).first->second;
}

// A negative height is that of the em, a positive one that of the whole line.
int emOf(LONG height, const Typeface::Face& face) {
    // With an ascent and descent of 1.15 ems together, a height of 23 gives an em of 20, and -23
    // gives one of 23.
    const double em =
        height < 0 ? -1.0 * height : (height == 0 ? kDefaultHeight : height) / (face.ascent + face.descent);
    // At least 1, so that even a tiny font keeps a size.
    return static_cast<int>(std::clamp<double>(std::round(em), 1, kLargestEm));
}

// TrueType leaves out the point on the curve between two control points; it lies midway between
// them.
Vector halfWay(Vector from, Vector to) { return {(from.x + to.x) / 2, (from.y + to.y) / 2}; }

// Gives addPath a starting point on the curve. Rotating keeps the order of the points; a contour
// of control points alone gets the one implied between its last and first. It must not be empty.
void beginOnCurve(Contour& contour) {
    const auto first = std::ranges::find_if(contour, &OutlinePoint::onCurve);
    if (first == contour.end())
        contour.insert(contour.begin(), {halfWay(contour.back(), contour.front()), true});
    else
        std::rotate(contour.begin(), first, contour.end());
}

// Expects a first point that is on the curve, as beginOnCurve arranges.
void addPath(cairo_t* cairo, const Contour& contour, Vector origin) {
    const auto at = [&](Vector point) { return Vector{origin.x + point.x, origin.y - point.y}; };
    Vector last = at(contour.front());
    cairo_move_to(cairo, last.x, last.y);
    for (size_t i = 1; i < contour.size(); ++i) {
        const Vector point = at(contour[i]);
        if (contour[i].onCurve) {
            cairo_line_to(cairo, point.x, point.y);
            last = point;
            continue;
        }
        // Wraps around, so that a control point at the end of the list curves back to the first
        // point.
        const OutlinePoint& next = contour[(i + 1) % contour.size()];
        const Vector end = next.onCurve ? at(next) : halfWay(point, at(next));
        // Writes a quadratic curve as a cubic one, whose control points lie two thirds of the way
        // to the quadratic's: from 0 over 3 to 6 they are 2 and 4.
        cairo_curve_to(cairo, (last.x + 2 * point.x) / 3, (last.y + 2 * point.y) / 3, (end.x + 2 * point.x) / 3,
                       (end.y + 2 * point.y) / 3, end.x, end.y);
        last = end;
    }
    cairo_close_path(cairo);
}

}  // namespace

// The em is computed from the face, so _face has to be declared before _em. Escapement counts
// tenths of a degree: 900 becomes a quarter turn.
Typeface::Typeface(const LOGFONTW& font, double aspect)
    : _face(faceOf(fileOf(font))),
      _em(emOf(font.lfHeight, *_face)),
      _aspect(aspect),
      _angle(font.lfEscapement % 3600 * std::numbers::pi / 1800),
      _underlined(font.lfUnderline),
      _struckOut(font.lfStrikeOut) {}

int Typeface::ascent() const { return static_cast<int>(std::lround(_face->ascent * _em)); }

// Rounded up, unlike the ascent, so that the parts below the base line are not cut off.
int Typeface::descent() const { return static_cast<int>(std::ceil(_face->descent * _em)); }

// Rounds once, at the end. The widths of two halves can therefore differ from that of the whole by
// a pixel, which is why TextLayout measures whole prefixes.
int Typeface::width(std::u16string_view text) const {
    double sum = 0;
    for (char16_t character : text)
        sum += advance(glyphOf(character));
    return static_cast<int>(std::lround(sum * _aspect));
}

unsigned Typeface::glyphCount() const { return static_cast<unsigned>(_face->file->num_glyphs); }

unsigned Typeface::glyphOf(char16_t character) const {
    std::lock_guard guard(lock);
    return FT_Get_Char_Index(_face->file, character);
}

double Typeface::advance(unsigned glyph) const {
    std::lock_guard guard(lock);
    FT_Fixed units = 0;
    // Asks for font units, which do not depend on the pixel size that outline last set. 1139 units
    // of 2048 at an em of 16 make about 8.9 pixels.
    FT_Get_Advance(_face->file, glyph, FT_LOAD_NO_SCALE, &units);
    return static_cast<double>(units) * _em / _face->unitsPerEm;
}

Vector Typeface::turned(Vector upright) const {
    const double sine = std::sin(_angle), cosine = std::cos(_angle);
    // The aspect stretches the result of the turn, so it acts along the horizontal of the canvas
    // and not along the text.
    return {(upright.x * cosine - upright.y * sine) * _aspect, upright.x * sine + upright.y * cosine};
}

std::vector<Contour> Typeface::outline(unsigned glyph) const { return outline(glyph, 0); }

// With a grid scale the heights are fitted to pixels of that scale. Widths never are, so that a text takes the same
// room at every scale.
std::vector<Contour> Typeface::outline(unsigned glyph, int gridScale) const {
    std::lock_guard guard(lock);
    const FT_Face face = _face->file;
    if (gridScale) FT_Set_Pixel_Sizes(face, 0, _em * gridScale);
    if (FT_Load_Glyph(face, glyph, gridScale ? FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP : FT_LOAD_NO_SCALE) != 0)
        return {};
    // Fitted outlines come in 64ths of a pixel of the finer grid: at scale 2, 128 of them are one
    // pixel here. Unfitted ones come in font units.
    const double unit = gridScale ? 1 / (64.0 * gridScale) : _em / _face->unitsPerEm;

    const FT_Outline& loaded = face->glyph->outline;
    std::vector<Contour> contours;
    // FreeType gives the index of each contour's last point, so point runs on from one contour to
    // the next.
    for (int each = 0, point = 0; each < loaded.n_contours; ++each) {
        Contour contour;
        for (; point <= loaded.contours[each]; ++point)
            contour.push_back({turned({loaded.points[point].x * unit, loaded.points[point].y * unit}),
                               FT_CURVE_TAG(loaded.tags[point]) == FT_CURVE_TAG_ON});
        if (contour.size() < 2) continue;  // an anchor for accents
        beginOnCurve(contour);
        contours.push_back(std::move(contour));
    }
    return contours;
}

void Typeface::addRule(Canvas& canvas, Vector start, double length, double raised) const {
    // The rule hangs down from its upper edge and is at least one pixel thick; an em of 28 gives
    // 2.
    const double lower = raised - std::max(1, _em / 14);
    Contour rule;
    for (Vector corner : {Vector{0, raised}, {length, raised}, {length, lower}, {0, lower}})
        rule.push_back({turned(corner), true});
    addPath(canvas, rule, start);
}

void Typeface::draw(Canvas& canvas, Vector start, std::u16string_view text) const {
    // Turned letters have no level edges to fit to pixel rows, so they are left as they are, like
    // large ones.
    const int gridScale = _angle == 0 && _em <= kLargestFittedEm ? canvas.scale() : 0;
    const Canvas::Scope scope(canvas);
    cairo_set_antialias(canvas, CAIRO_ANTIALIAS_GRAY);
    double length = 0;
    for (char16_t character : text) {
        const unsigned glyph = glyphOf(character);
        // The unrounded advances add up in length, so that rounding errors do not pile up along
        // the line, and turning it carries the pen along a slanted base line.
        const Vector offset = turned({length, 0});
        for (const Contour& contour : outline(glyph, gridScale))
            addPath(canvas, contour, {start.x + offset.x, start.y - offset.y});
        length += advance(glyph);
    }
    if (_underlined) addRule(canvas, start, length, -std::max(1, _em / 10));
    if (_struckOut) addRule(canvas, start, length, std::round(_em / 3.0));
    // Letters and rules form one path, filled in the colour that the caller has set before.
    cairo_fill(canvas);
}

}  // namespace platform
