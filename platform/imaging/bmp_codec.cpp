/*
 * Turns a BMP file into a Raster, and a Raster into a 24-bit BMP file. Decoding leaves the pixel
 * layouts to DibFormat and reduces the resulting Image to three bytes a pixel, while encoding
 * writes the headers and rows directly.
 */
#include <cstring>

#include "drawing/dib.h"
#include "imaging/codecs.h"

namespace platform {
namespace {

constexpr size_t kHeadersSize = sizeof(BITMAPFILEHEADER) + sizeof(BITMAPINFOHEADER);

Image imageOf(std::string_view file) {
    if (file.size() < kHeadersSize) return {};
    BITMAPFILEHEADER header;
    // Copied because the file's bytes may not be aligned for the structure.
    std::memcpy(&header, file.data(), sizeof header);
    const char* const info = file.data() + sizeof header;
    const auto format = DibFormat::of(headerAt(info));
    // The sizes are checked here because decode gets bare pointers and no lengths.
    if (!format || sizeof header + format->infoBytes() > file.size()) return {};
    if (header.bfOffBits + format->bitsBytes(format->height()) > file.size()) return {};
    return format->decode(info, file.data() + header.bfOffBits, format->height());
}

const ImageFormat format("BM", decodeBmp);

}  // namespace

std::vector<Raster> decodeBmp(std::string_view file) {
    const Image image = imageOf(file);
    if (!image) return {};
    Raster raster = {static_cast<UINT>(image.width()), static_cast<UINT>(image.height())};
    // The shifts store the lowest byte first, which is blue: 0x112233 becomes 33, 22, 11.
    for (int y = 0; y < image.height(); ++y)
        for (const Pixel pixel : image.row(y))
            for (const int shift : {0, 8, 16})
                raster.bytes.push_back(static_cast<BYTE>(pixel >> shift));
    return {raster};
}

std::string encodeBmp(const Raster& raster, PixelsPerMetre resolution) {
    const LONG width = raster.width, height = raster.height;
    const size_t stride = rowBytes(width, 24);
    // Starting with zeros also sets the padding at the end of the rows.
    std::string file(kHeadersSize + stride * height, '\0');
    const BITMAPFILEHEADER header = {0x4D42, static_cast<DWORD>(file.size()), 0, 0, kHeadersSize};
    const BITMAPINFOHEADER info = {sizeof info, width, height, 1, 24, BI_RGB, 0, resolution.x, resolution.y, 0, 0};
    std::memcpy(file.data(), &header, sizeof header);
    std::memcpy(file.data() + sizeof header, &info, sizeof info);
    for (LONG line = 0; line < height; ++line)
        std::memcpy(&file[kHeadersSize + line * stride], raster.row(height - 1 - line), raster.rowSize());
    return file;
}

}  // namespace platform
