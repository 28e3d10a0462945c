// Straight through libpng: cairo's PNG functions multiply colours by their alpha and know no resolution.
//
// libpng reports an error with longjmp, so the functions that call setjmp hold nothing that has a destructor.
#include <png.h>

#include "imaging/codecs.h"

namespace platform {
namespace {

// 134,217,728 pixels, which at 4 bytes each limits the buffer to 512 MiB.
constexpr uint64_t kMostPixels = 1 << 27;

// libpng requires that its error handler doesn't return. This one jumps back to the setjmp in read
// or write, which then return false.
void stop(png_structp png, png_const_charp) { png_longjmp(png, 1); }
void ignore(png_structp, png_const_charp) {}

// Serves libpng from the view in decodePng, which shrinks from the front as bytes are taken.
void takeBytes(png_structp png, png_bytep bytes, size_t count) {
    auto& rest = *static_cast<std::string_view*>(png_get_io_ptr(png));
    if (count > rest.size()) png_error(png, "cut short");
    rest.remove_prefix(rest.copy(reinterpret_cast<char*>(bytes), count));
}

void appendBytes(png_structp png, png_bytep bytes, size_t count) {
    static_cast<std::string*>(png_get_io_ptr(png))->append(reinterpret_cast<const char*>(bytes), count);
}

bool read(png_structp png, png_infop info, Raster& raster) {
    if (setjmp(png_jmpbuf(png))) return false;
    png_read_info(png, info);
    // Together these settings turn palettes, greys, low depths and 16-bit samples into 8-bit blue,
    // green, red, with alpha when the file has transparency. That leaves 3 or 4 channels, the two
    // layouts of a Raster.
    png_set_expand(png);
    png_set_strip_16(png);
    png_set_gray_to_rgb(png);
    png_set_bgr(png);
    const int passes = png_set_interlace_handling(png);
    // Must follow the settings above, so that the channel count below describes the converted
    // rows.
    png_read_update_info(png, info);

    raster.width = png_get_image_width(png, info);
    raster.height = png_get_image_height(png, info);
    raster.hasAlpha = png_get_channels(png, info) == 4;
    // Multiplied in 64 bits, and checked before memory is allocated for the size that the file
    // claims.
    if (uint64_t{raster.width} * raster.height > kMostPixels) return false;
    raster.bytes.resize(raster.rowSize() * raster.height);
    // An interlaced image takes several passes over all rows. Later passes add to the pixels of
    // earlier ones, so the buffer has to be kept between them.
    for (int pass = 0; pass < passes; ++pass)
        for (size_t y = 0; y < raster.height; ++y)
            png_read_row(png, &raster.bytes[y * raster.rowSize()], nullptr);
    return true;
}

bool write(png_structp png, png_infop info, const Raster& raster, const PixelsPerMetre& resolution) {
    if (setjmp(png_jmpbuf(png))) return false;
    png_set_IHDR(png, info, raster.width, raster.height, 8, raster.hasAlpha ? PNG_COLOR_TYPE_RGBA : PNG_COLOR_TYPE_RGB,
                 PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    if (resolution.x > 0 && resolution.y > 0) png_set_pHYs(png, info, resolution.x, resolution.y, PNG_RESOLUTION_METER);
    png_write_info(png, info);
    png_set_bgr(png);
    for (size_t y = 0; y < raster.height; ++y)
        png_write_row(png, raster.row(y));
    png_write_end(png, info);
    return true;
}

const ImageFormat format("\x89PNG\r\n\x1A\n", decodePng);

}  // namespace

std::vector<Raster> decodePng(std::string_view file) {
    png_structp png = png_create_read_struct(PNG_LIBPNG_VER_STRING, nullptr, stop, ignore);
    png_infop info = png_create_info_struct(png);
    png_set_read_fn(png, &file, takeBytes);
    std::vector<Raster> frames(1);
    // libpng accepts a null png in the calls above and then gives a null info, so this one test
    // covers both failures.
    if (!info || !read(png, info, frames.front())) frames.clear();
    png_destroy_read_struct(&png, &info, nullptr);
    return frames;
}

std::string encodePng(const Raster& raster, PixelsPerMetre resolution) {
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, stop, ignore);
    png_infop info = png_create_info_struct(png);
    std::string file;
    // The empty flush function is needed: with null, libpng would use its default, which takes the
    // pointer to the string for a FILE.
    png_set_write_fn(png, &file, appendBytes, [](png_structp) {});
    // An error can leave part of a file behind; clearing it makes failure visible as an empty
    // string.
    if (!info || !write(png, info, raster, resolution)) file.clear();
    png_destroy_write_struct(&png, &info);
    return file;
}

}  // namespace platform
