// A logical font made real: one of the Liberation fonts, read with FreeType, at a size and an angle. They have the
// widths of Arial, Times New Roman and Courier New; every other family gets the first of them.
#pragma once

#include <windows.h>

#include <string_view>
#include <vector>

#include "drawing/canvas.h"

namespace platform {

struct Vector {
    double x, y;
};

// A point of a TrueType outline. Between two that are off the curve lies one on it, half-way.
struct OutlinePoint : Vector {
    bool onCurve;
};
using Contour = std::vector<OutlinePoint>;  // closed; it begins on the curve

// Measures are in pixels of the device. Any thread may use any typeface.
class Typeface {
  public:
    explicit Typeface(const LOGFONTW& font, double aspect = 1);  // aspect: pixels across for each pixel down

    int ascent() const;
    int descent() const;
    int height() const { return ascent() + descent(); }
    int width(std::u16string_view text) const;

    unsigned glyphCount() const;
    unsigned glyphOf(char16_t character) const;  // 0, the empty box, for one that the font lacks
    double advance(unsigned glyph) const;

    // From the upright text to the device, y upwards in both.
    Vector turned(Vector upright) const;
    std::vector<Contour> outline(unsigned glyph) const;  // turned

    // Draws in the canvas's colour, from a point on the base line.
    void draw(Canvas& canvas, Vector start, std::u16string_view text) const;

    struct Face;

  private:
    std::vector<Contour> outline(unsigned glyph, int gridScale) const;
    void addRule(Canvas& canvas, Vector start, double length, double raised) const;

    const Face* _face;
    int _em;
    double _aspect;
    double _angle;  // radians
    bool _underlined, _struckOut;
};

}  // namespace platform
