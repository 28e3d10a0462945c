// Bitmaps in the form of a BMP file. They come with printer descriptions and from users. GDI reads as many bytes as a
// header says, so none of them reaches it unchecked.
//
//     if (const auto dib = Dib::load(path)) StretchDIBits(dc, ..., dib->pixels(), dib->info(), DIB_RGB_COLORS,
//     SRCCOPY);
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "pal/text.h"

constexpr WORD kBitmapMark = 0x4D42;  // "BM", with which the file begins

// The same bytes when the headers, the colours and all pixels lie within them; else nothing.
std::span<const BYTE> ValidBitmapFile(std::span<const BYTE> file);

// A device-independent bitmap of 1 to 32 bits a pixel: plain, with bit fields, or run-length encoded.
class Dib {
  public:
    // None for a file that cannot be read, is no bitmap, has no pixels or is cut short.
    static std::optional<Dib> load(const WideText& path);
    static std::optional<Dib> fromFileImage(std::vector<BYTE> file);

    const BITMAPFILEHEADER& fileHeader() const { return _fileHeader; }
    const BITMAPINFO* info() const { return reinterpret_cast<const BITMAPINFO*>(&_info); }  // with a 40-byte header
    const BYTE* pixels() const { return _pixels.data(); }
    SIZE size() const;  // positive, whichever row comes first

  private:
    Dib() = default;

    BITMAPFILEHEADER _fileHeader = {};
    struct {
        BITMAPINFOHEADER header;
        RGBQUAD colors[256];  // or the three masks of the bit fields
    } _info = {};
    std::vector<BYTE> _pixels;
};
