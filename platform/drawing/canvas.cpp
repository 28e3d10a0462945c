/*
 * Wraps cairo's image surfaces and drawing contexts. An Image that could not be made stays empty,
 * and a Canvas on an empty Image draws on a throwaway pixel, so drawing code need not check.
 * Drawing counts in units, which the surface's device scale turns into pixels, while rows are
 * counted in pixels. Image and Canvas depend on each other: copying an image means drawing it onto
 * a new one.
 */
#include "drawing/canvas.h"

#include <cairo.h>

#include <algorithm>
#include <cstring>

namespace platform {
namespace {

constexpr int64_t kLongestSide = 32767;  // cairo's limit
// At four bytes a pixel, this is 512 MiB.
constexpr int64_t kMostPixels = 1 << 27;

cairo_status_t readBytes(void* source, unsigned char* bytes, unsigned count) {
    // The span belongs to fromPng and shrinks with each call, so the next read goes on where this
    // one ended.
    auto& rest = *static_cast<std::span<const std::byte>*>(source);
    if (count > rest.size()) return CAIRO_STATUS_READ_ERROR;
    std::memcpy(bytes, rest.data(), count);
    rest = rest.subspan(count);
    return CAIRO_STATUS_SUCCESS;
}

cairo_status_t appendBytes(void* file, const unsigned char* bytes, unsigned count) {
    static_cast<std::string*>(file)->append(reinterpret_cast<const char*>(bytes), count);
    return CAIRO_STATUS_SUCCESS;
}

// The edge at which a block begins: one that runs backwards begins at the far edge of its first pixel.
double edgeOf(int first, int extent) { return extent < 0 ? first + 1.0 : first; }

}  // namespace

RECT intersection(const RECT& first, const RECT& second) {
    const RECT common = {std::max(first.left, second.left), std::max(first.top, second.top),
                         std::min(first.right, second.right), std::min(first.bottom, second.bottom)};
    // Areas that only touch have no pixel in common and count as disjoint.
    return common.left < common.right && common.top < common.bottom ? common : RECT{};
}

Image::Image(int width, int height, int scale) {
    // In 64 bits, so that a huge size is refused and does not overflow first. 20000 by 10000 is
    // within the side limit but has too many pixels.
    const int64_t columns = int64_t{width} * scale, rows = int64_t{height} * scale;
    if (std::min(columns, rows) < 1 || std::max(columns, rows) > kLongestSide || columns * rows > kMostPixels) return;
    std::shared_ptr<cairo_surface_t> surface(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width * scale, height * scale), cairo_surface_destroy);
    if (cairo_surface_status(surface.get()) != CAIRO_STATUS_SUCCESS) return;
    cairo_surface_mark_dirty(surface.get());  // else cairo takes it for blank, whatever is written into its rows
    cairo_surface_set_device_scale(surface.get(), scale, scale);
    // The members are set last, so every early return leaves an empty image with zero size.
    _surface = std::move(surface);
    _width = width;
    _height = height;
    _scale = scale;
}

Image Image::fromPng(std::span<const std::byte> file) {
    Image read;
    read._surface.reset(cairo_image_surface_create_from_png_stream(readBytes, &file), cairo_surface_destroy);
    // On failure cairo returns a surface in an error state, not null, so the status has to be
    // asked.
    if (cairo_surface_status(read.surface()) != CAIRO_STATUS_SUCCESS) return {};
    read._width = cairo_image_surface_get_width(read.surface());
    read._height = cairo_image_surface_get_height(read.surface());
    return read.copy();  // in our pixel format, whichever the file had
}

std::span<Pixel> Image::row(int y) const {
    // This format has no padding between rows, so row y starts y * columns pixels after the first.
    const size_t columns = _width * _scale;
    return {reinterpret_cast<Pixel*>(cairo_image_surface_get_data(surface())) + y * columns, columns};
}

Image Image::copy() const {
    // An empty image gives an empty copy: the size of zero is refused here and draw returns at
    // once.
    const Image result(_width, _height, _scale);
    const Block whole = {0, 0, _width, _height};
    Canvas(result).draw(*this, whole, whole);
    return result;
}

std::string Image::png() const {
    std::string file;
    if (_surface) cairo_surface_write_to_png_stream(surface(), appendBytes, &file);
    return file;
}

Canvas::Canvas(const Image& image)
    : _cairo(cairo_create((image ? image : Image(1, 1)).surface())), _scale(image.scale()) {}

Canvas::~Canvas() { cairo_destroy(_cairo); }

void Canvas::setColour(COLORREF colour) {
    cairo_set_source_rgb(_cairo, GetRValue(colour) / 255.0, GetGValue(colour) / 255.0, GetBValue(colour) / 255.0);
}

void Canvas::clip(const RECT& area) {
    // cairo would take a negative extent as a rectangle to the other side; here it has to clip
    // everything away.
    cairo_rectangle(_cairo, area.left, area.top, std::max(0, widthOf(area)), std::max(0, heightOf(area)));
    cairo_clip(_cairo);
}

void Canvas::fill(const RECT& area, COLORREF colour) {
    setColour(colour);
    cairo_rectangle(_cairo, area.left, area.top, widthOf(area), heightOf(area));
    cairo_fill(_cairo);
}

void Canvas::draw(const Image& image, Block from, Block to, Stretch stretch, double opacity) {
    // A zero extent would make a scale that cannot be inverted, and cairo's context would stay in
    // its error state.
    if (!image || from.width == 0 || from.height == 0 || to.width == 0 || to.height == 0) return;
    const Scope scope(*this);
    // The origin moves to the edge where the target begins. With x 10 and width -4 that is 11, and
    // the rectangle runs back to 7, covering pixels 10 down to 7.
    cairo_translate(_cairo, edgeOf(to.x, to.width), edgeOf(to.y, to.height));
    cairo_rectangle(_cairo, 0, 0, to.width, to.height);
    // Clipped before scaling, in units of the target; the paint below would otherwise spread the
    // whole image, not just the source block.
    cairo_clip(_cairo);
    cairo_scale(_cairo, 1.0 * to.width / from.width, 1.0 * to.height / from.height);
    cairo_set_source_surface(_cairo, image.surface(), -edgeOf(from.x, from.width), -edgeOf(from.y, from.height));
    // The filter belongs to the source pattern, so it can only be set after the source.
    cairo_pattern_set_filter(cairo_get_source(_cairo),
                             stretch == Stretch::smooth ? CAIRO_FILTER_GOOD : CAIRO_FILTER_NEAREST);
    cairo_paint_with_alpha(_cairo, opacity);
}

Canvas::Scope::Scope(Canvas& canvas) : _canvas(canvas) { cairo_save(canvas); }

Canvas::Scope::~Scope() { cairo_restore(_canvas); }

}  // namespace platform
