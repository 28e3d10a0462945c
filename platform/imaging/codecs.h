// The image formats behind the imaging interfaces: PNG and BMP. A file is decoded whole when it is opened.
#pragma once

#include <windows.h>

#include <string>
#include <string_view>
#include <vector>

namespace platform {

// Rows without padding, the top one first: blue, green, red and perhaps alpha, by which the colours are not multiplied.
struct Raster {
    UINT width = 0, height = 0;
    bool hasAlpha = false;
    std::vector<BYTE> bytes = {};

    size_t pixelSize() const { return hasAlpha ? 4 : 3; }
    size_t rowSize() const { return width * pixelSize(); }
    const BYTE* row(size_t y) const { return bytes.data() + y * rowSize(); }
};

// As both formats store it; 0 is "unknown".
struct PixelsPerMetre {
    LONG x = 0, y = 0;
};

// The frames of a file that begins with the format's signature; none when it is damaged.
std::vector<Raster> decodePng(std::string_view file);
std::vector<Raster> decodeBmp(std::string_view file);

// Empty when that fails.
std::string encodePng(const Raster& raster, PixelsPerMetre resolution);
std::string encodeBmp(const Raster& raster, PixelsPerMetre resolution);  // of a raster without alpha

// A format that the imaging factory can read. Made once, as a static object; a test may add one of its own.
struct ImageFormat {
    using Decode = std::vector<Raster> (*)(std::string_view file);
    ImageFormat(std::string_view signature, Decode decode);
};

}  // namespace platform
