/*
 * Turns device-independent bitmaps into images of opaque 32-bit pixels. A header first passes
 * DibFormat::of, which admits only the sizes, depths and compressions that the later arithmetic
 * can handle. The resulting format tells how many bytes the header with its colours and the pixel
 * data take, and decode relies on its caller having that many. decodePackedDib chains these steps
 * for a single block and compares its length before it decodes. Plain rows are read with valueAt
 * and then mapped through the palette, the masks or nothing; compressed data goes through
 * decodeRuns.
 */
#include "drawing/dib.h"

#include <algorithm>
#include <bit>
#include <climits>
#include <cstring>

namespace platform {
namespace {

constexpr Pixel kOpaque = 0xFF000000;

using Palette = std::array<Pixel, 256>;
using Masks = std::array<DWORD, 3>;  // red, green, blue

// The value of a pixel in a row. Small ones are packed from the high bits down.
DWORD valueAt(const BYTE* row, size_t x, int bits) {
    const size_t position = x * bits;
    // At 4 bits, x = 3 gives position 12: byte 1, shifted by 8 - 4 - 4 = 0, so its low half.
    if (bits < 8) return (row[position / 8] >> (8 - bits - position % 8)) & ((1u << bits) - 1);
    DWORD value = 0;
    std::memcpy(&value, row + position / 8, bits / 8);
    return value;
}

// Each field is divided by its own mask, so it needs no shift: with the mask 0x03E0, the value
// 0x0200 becomes 512 * 255 / 992 = 131. The product needs 64 bits because a mask may reach the
// highest bits. Red comes first and so ends up in bits 16 to 23; a mask of 0 yields 0.
Pixel unmasked(DWORD value, const Masks& masks) {
    Pixel pixel = 0;
    for (DWORD mask : masks)
        pixel = (pixel << 8) | (mask ? static_cast<Pixel>(uint64_t{value & mask} * 255 / mask) : 0);
    return kOpaque | pixel;
}

// Pairs of a count and a value. After a count of 0 comes an escape, or the number of single pixels that follow.
void decodeRuns(std::span<const BYTE> runs, int bits, const Palette& palette, const Image& image) {
    // The second byte after a count of 0 is compared with these three; from 3 up it is a number of
    // pixels.
    enum Escape { endOfLine, endOfBitmap, move };
    size_t x = 0, line = 0;
    const size_t width = image.width(), lines = image.height();
    const auto put = [&](DWORD index) {
        if (x < width) image.row(static_cast<int>(lines - 1 - line))[x++] = palette[index];
    };
    for (size_t at = 0; at + 2 <= runs.size() && line < lines;) {
        const BYTE count = runs[at], value = runs[at + 1];
        at += 2;
        // At 4 bits the value holds two pixels that alternate: a count of 5 with 0x12 gives 1 2 1
        // 2 1.
        if (count > 0) {
            for (size_t i = 0; i < count; ++i)
                put(valueAt(&value, i % (8 / bits), bits));
        } else if (value == endOfLine) {
            x = 0;
            ++line;
        } else {
            // Single pixels are padded to whole 16-bit words: five of 4 bits take (20 + 15) / 16 *
            // 2 = 4 bytes. A move has two bytes, the steps in x and in lines.
            const size_t length = value == move ? 2 : (value * bits + 15) / 16 * 2;
            // Data that stops short ends the decoding, and the pixels drawn so far are kept.
            if (value == endOfBitmap || at + length > runs.size()) return;
            if (value == move) {
                x += runs[at];
                line += runs[at + 1];
            } else {
                for (size_t i = 0; i < value; ++i)
                    put(valueAt(&runs[at], i, bits));
            }
            at += length;
        }
    }
}

bool suits(DWORD compression, int bits) {
    switch (compression) {
        case BI_RGB:
            return bits == 1 || bits == 4 || bits == 8 || bits == 16 || bits == 24 || bits == 32;
        case BI_RLE8:
            return bits == 8;
        case BI_RLE4:
            return bits == 4;
        case BI_BITFIELDS:
            return bits == 16 || bits == 32;
        default:
            return false;
    }
}

}  // namespace

BITMAPINFOHEADER headerAt(const void* info) {
    BITMAPINFOHEADER header;
    std::memcpy(&header, info, sizeof header);
    return header;
}

std::optional<DibFormat> DibFormat::of(const BITMAPINFOHEADER& header) {
    constexpr DWORD kLongestHeader = 124;
    if (header.biSize < sizeof header || header.biSize > kLongestHeader || header.biPlanes != 1) return {};
    // INT_MIN has no positive counterpart, so height() could not negate it.
    if (header.biWidth <= 0 || header.biHeight == 0 || header.biHeight == INT_MIN) return {};
    if (!suits(header.biCompression, header.biBitCount)) return {};
    const DibFormat format(header);
    // Runs are decoded from the bottom line up, and their length cannot be computed from the
    // width: only biSizeImage tells it.
    if (format.hasRuns() && (format.isTopDown() || header.biSizeImage == 0)) return {};
    return format;
}

// The cap keeps a large biClrUsed from overrunning the 256 entries of the palette in decode.
size_t DibFormat::colourCount() const {
    if (_header.biBitCount > 8) return 0;
    const DWORD most = 1u << _header.biBitCount;
    return _header.biClrUsed == 0 ? most : std::min(_header.biClrUsed, most);
}

// The masks follow the 40 bytes of the oldest header, and are part of the longer ones.
size_t DibFormat::infoBytes() const {
    // A 40-byte header gives 40 + 12 = 52 bytes, while one of 108 bytes already contains the masks
    // and stays 108. No colour table is counted, since suits allows masks only at 16 and 32 bits.
    if (_header.biCompression == BI_BITFIELDS) return std::max<size_t>(_header.biSize, sizeof _header + sizeof(Masks));
    return _header.biSize + colourCount() * sizeof(RGBQUAD);
}

size_t DibFormat::bitsBytes(int lines) const {
    return hasRuns() ? _header.biSizeImage : rowBytes(width(), _header.biBitCount) * lines;
}

Image DibFormat::decode(const void* info, const void* bits, int lines) const {
    const Image image(width(), lines);
    if (!image) return {};
    const int depth = _header.biBitCount;
    const auto* infoBytes = static_cast<const BYTE*>(info);

    Palette palette = {};
    // An RGBQUAD is stored as blue, green, red and a spare byte, which reads as 0x00RRGGBB, the
    // order of a Pixel. Entries that the table lacks stay 0 and turn into opaque black.
    std::memcpy(palette.data(), infoBytes + _header.biSize, colourCount() * sizeof(RGBQUAD));
    if (depth <= 8) std::ranges::for_each(palette, [](Pixel& colour) { colour |= kOpaque; });
    if (hasRuns()) {
        decodeRuns({static_cast<const BYTE*>(bits), _header.biSizeImage}, depth, palette, image);
        return image;
    }

    const bool masked = depth == 16 || _header.biCompression == BI_BITFIELDS;
    // Five bits for each colour, the layout of 16-bit pixels that bring no masks.
    Masks masks = {0x7C00, 0x03E0, 0x001F};
    if (_header.biCompression == BI_BITFIELDS) std::memcpy(masks.data(), infoBytes + sizeof _header, sizeof masks);
    std::vector<BYTE> row(rowBytes(width(), depth));  // with its padding, which Windows reads too
    for (int line = 0; line < lines; ++line) {
        std::memcpy(row.data(), static_cast<const BYTE*>(bits) + line * row.size(), row.size());
        Pixel* pixels = image.row(isTopDown() ? line : lines - 1 - line).data();
        for (int x = 0; x < _header.biWidth; ++x) {
            const DWORD value = valueAt(row.data(), x, depth);
            // Without masks, 24 and 32-bit values are in pixel order already. The fourth byte of a
            // 32-bit one is overwritten by the opaque alpha.
            pixels[x] = depth <= 8 ? palette[value] : masked ? unmasked(value, masks) : kOpaque | value;
        }
    }
    return image;
}

Image decodePackedDib(std::span<const std::byte> block) {
    if (block.size() < sizeof(BITMAPINFOHEADER)) return {};
    const auto format = DibFormat::of(headerAt(block.data()));
    // The sizes come from the header, so this check has to follow DibFormat::of and precede
    // decode.
    if (!format || block.size() < format->infoBytes() + format->bitsBytes(format->height())) return {};
    return format->decode(block.data(), block.data() + format->infoBytes(), format->height());
}

}  // namespace platform
