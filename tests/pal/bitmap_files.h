// BMP files of every kind that show the same picture: 8 by 4 pixels, the top left quarter red and the rest blue.
#pragma once

#include <string>

#include "pal/win32.h"

// Holds the parts in file order: file header, info header, color table or masks, pixels. A caller
// may change a part before bytes() joins them.
struct BitmapFile {
    BITMAPFILEHEADER file = {0x4D42, 0, 0, 0, 0};
    BITMAPINFOHEADER info = {sizeof info, 8, 4, 1, 24, BI_RGB, 0, 0, 0, 0, 0};
    std::string colors, pixels;

    std::string bytes() const {
        return std::string(reinterpret_cast<const char*>(&file), sizeof file) +
               std::string(reinterpret_cast<const char*>(&info), sizeof info) + colors + pixels;
    }
};

enum class BitmapKind { oneBit, eightBits, trueColor, topDown, runs, bitFields, count };

inline BitmapFile redCornerBitmap(BitmapKind kind) {
    using namespace std::string_literals;
    BitmapFile bitmap;
    // Rows are stored from the bottom up, so the lower half comes first except in the top-down
    // kind.
    const auto fill = [&](WORD depth, DWORD compression, const std::string& upper, const std::string& lower) {
        bitmap.info.biBitCount = depth;
        bitmap.info.biCompression = compression;
        bitmap.pixels = kind == BitmapKind::topDown ? upper + upper + lower + lower : lower + lower + upper + upper;
    };
    const auto row = [](const std::string& left, const std::string& right) {
        return left + left + left + left + right + right + right + right;
    };
    // Pixels hold blue, green, red in this order.
    const std::string red = "\0\0\xFF"s, blue = "\xFF\0\0"s;
    // 0xF0 sets the four left pixels to color 1, and three more bytes fill the row to a multiple
    // of four.
    if (kind == BitmapKind::oneBit) fill(1, BI_RGB, "\xF0\0\0\0"s, "\0\0\0\0"s);
    if (kind == BitmapKind::eightBits) fill(8, BI_RGB, row("\1", "\0"s), row("\0"s, "\0"s));
    // Pairs of count and color, four of color 1 and four of color 0, then 0 0 as the row's end.
    if (kind == BitmapKind::runs) fill(8, BI_RLE8, "\4\1\4\0\0\0"s, "\x08\0\0\0"s);
    if (kind == BitmapKind::trueColor || kind == BitmapKind::topDown) fill(24, BI_RGB, row(red, blue), row(blue, blue));
    if (kind == BitmapKind::bitFields) {
        fill(16, BI_BITFIELDS, row("\0\xF8"s, "\x1F\0"s), row("\x1F\0"s, "\x1F\0"s));
        // Masks for red 0xF800, green 0x07E0 and blue 0x001F, low byte first.
        bitmap.colors = "\0\xF8\0\0\xE0\x07\0\0\x1F\0\0\0"s;
    }
    if (bitmap.info.biBitCount <= 8) {
        bitmap.info.biClrUsed = 2;
        bitmap.colors = blue + '\0' + red + '\0';
    }
    if (kind == BitmapKind::topDown) bitmap.info.biHeight = -4;
    if (kind == BitmapKind::runs) bitmap.info.biSizeImage = static_cast<DWORD>(bitmap.pixels.size());
    // Needs the finished color table: 54 bytes of headers give 54 for true color, 62 with two
    // colors and 66 with three masks.
    bitmap.file.bfOffBits = static_cast<DWORD>(sizeof bitmap.file + sizeof bitmap.info + bitmap.colors.size());
    return bitmap;
}
