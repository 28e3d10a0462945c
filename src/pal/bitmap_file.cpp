/*
 * Checks that a BMP file in memory holds everything its headers announce, and returns either the
 * same bytes or an empty span. Sizes are computed in 64 bits, since the header fields can describe
 * far more than the file has.
 */
#include "pal/bitmap_file.h"

#include <algorithm>
#include <cstring>

namespace {

constexpr WORD kDepths[] = {1, 4, 8, 16, 24, 32};

ULONGLONG ColorTableSize(const BITMAPINFOHEADER& info) {
    const DWORD colors = info.biBitCount <= 8 && !info.biClrUsed ? 1u << info.biBitCount : info.biClrUsed;
    return ULONGLONG{colors} * sizeof(RGBQUAD);
}

ULONGLONG PixelsSize(const BITMAPINFOHEADER& info) {
    // Rows are padded to four bytes: 3 pixels of 24 bits are 72 bits, which take 12 bytes.
    const ULONGLONG rowSize = (ULONGLONG(info.biWidth) * info.biBitCount + 31) / 32 * 4;
    const LONGLONG height = info.biHeight;  // negative when the rows run from top to bottom
    return rowSize * (height < 0 ? -height : height);
}

}  // namespace

std::span<const BYTE> ValidBitmapFile(std::span<const BYTE> file) {
    BITMAPFILEHEADER header;
    BITMAPINFOHEADER info;
    if (file.size() < sizeof header + sizeof info) return {};
    std::memcpy(&header, file.data(), sizeof header);
    std::memcpy(&info, file.data() + sizeof header, sizeof info);

    const bool isDrawable = info.biSize >= sizeof info && info.biWidth > 0 && info.biHeight != 0 &&
                            std::ranges::find(kDepths, info.biBitCount) != std::end(kDepths);
    // The test of isDrawable must come first: it limits the shift in ColorTableSize to depths of
    // 1, 4 or 8, and keeps a negative width out of PixelsSize.
    if (!isDrawable || sizeof header + info.biSize + ColorTableSize(info) > file.size()) return {};
    return header.bfOffBits + PixelsSize(info) <= file.size() ? file : std::span<const BYTE>();
}
