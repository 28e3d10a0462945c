// Pixels, and cairo to draw on them. Only its paths and images are used: text comes as outlines from Typeface.
#pragma once

#include <windows.h>

#include <cstdint>
#include <memory>
#include <span>
#include <string>

typedef struct _cairo cairo_t;
typedef struct _cairo_surface cairo_surface_t;

namespace platform {

inline LONG widthOf(const RECT& area) { return area.right - area.left; }
inline LONG heightOf(const RECT& area) { return area.bottom - area.top; }
RECT intersection(const RECT& first, const RECT& second);  // all zero when they have nothing in common

using Pixel = uint32_t;  // 0xAARRGGBB, the colours multiplied by the alpha

constexpr Pixel pixelOf(COLORREF colour) {
    return 0xFF000000 | GetRValue(colour) << 16 | GetGValue(colour) << 8 | GetBValue(colour);
}
constexpr COLORREF colourOf(Pixel pixel) { return RGB(pixel >> 16, pixel >> 8, pixel); }

// Copies share their pixels. At a scale above 1, each unit of width and height has that many pixels.
class Image {
  public:
    Image() = default;
    Image(int width, int height, int scale = 1);  // transparent; false when it is empty or too large
    static Image fromPng(std::span<const std::byte> file);

    explicit operator bool() const { return _surface != nullptr; }
    int width() const { return _width; }
    int height() const { return _height; }
    int scale() const { return _scale; }

    std::span<Pixel> row(int y) const;  // counted in pixels
    COLORREF colourAt(int x, int y) const { return colourOf(row(y * _scale)[x * _scale]); }
    Image copy() const;
    std::string png() const;

    cairo_surface_t* surface() const { return _surface.get(); }

  private:
    std::shared_ptr<cairo_surface_t> _surface;
    int _width = 0, _height = 0, _scale = 1;
};

// A rectangle of a block transfer. With a negative extent it runs left or up from its first pixel.
struct Block {
    int x, y, width, height;
};
inline Block blockOf(const RECT& area) { return {area.left, area.top, widthOf(area), heightOf(area)}; }

// Draws on an image, or on nothing when that is empty. Converts to what cairo's functions take.
class Canvas {
  public:
    explicit Canvas(const Image& image);
    ~Canvas();
    Canvas(const Canvas&) = delete;
    Canvas& operator=(const Canvas&) = delete;

    operator cairo_t*() const { return _cairo; }
    int scale() const { return _scale; }

    void setColour(COLORREF colour);
    void clip(const RECT& area);
    void fill(const RECT& area, COLORREF colour);

    enum class Stretch { nearest, smooth };
    void draw(const Image& image, Block from, Block to, Stretch stretch = Stretch::nearest, double opacity = 1);

    // Undoes what was clipped, moved or set while it lived.
    class Scope {
      public:
        explicit Scope(Canvas& canvas);
        ~Scope();
        Scope(const Scope&) = delete;
        Scope& operator=(const Scope&) = delete;

      private:
        Canvas& _canvas;
    };

  private:
    cairo_t* _cairo;
    int _scale;
};

}  // namespace platform
