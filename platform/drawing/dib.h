// Device-independent bitmaps: a header, a colour table or masks, and rows of whole 32-bit words or of runs.
#pragma once

#include <windows.h>

#include <array>
#include <cstddef>
#include <optional>
#include <span>
#include <vector>

#include "drawing/canvas.h"

namespace platform {

inline size_t rowBytes(LONG width, int bitsPerPixel) {
    return (static_cast<size_t>(width) * bitsPerPixel + 31) / 32 * 4;
}

class DibFormat {
  public:
    // None for a header that Windows refuses.
    static std::optional<DibFormat> of(const BITMAPINFOHEADER& header);

    int width() const { return _header.biWidth; }
    int height() const { return std::abs(_header.biHeight); }
    bool isTopDown() const { return _header.biHeight < 0; }
    bool hasRuns() const { return _header.biCompression == BI_RLE8 || _header.biCompression == BI_RLE4; }

    size_t infoBytes() const;  // of the header and the colours
    size_t bitsBytes(int lines) const;

    // So many lines as an image, its top row first. Empty when it is too large.
    Image decode(const void* info, const void* bits, int lines) const;

  private:
    explicit DibFormat(const BITMAPINFOHEADER& header) : _header(header) {}
    size_t colourCount() const;

    BITMAPINFOHEADER _header;
};

// The header at the beginning of some bytes, wherever they are aligned.
BITMAPINFOHEADER headerAt(const void* info);

// A bitmap in one block, as resources hold it. Empty when the block is damaged.
Image decodePackedDib(std::span<const std::byte> block);

}  // namespace platform
