#include "drawing/bitmap_file.h"

#include <algorithm>
#include <climits>
#include <cstdlib>
#include <cstring>

#include "pal/whole_file.h"

namespace {

constexpr DWORD kLargestFile = 512 << 20;            // more than twice an A3 page in full colour at 600 dpi
constexpr ULONGLONG kMostEncodedPixels = 128 << 20;  // a few bytes of runs can claim any size

struct Encoding {
    DWORD compression;
    WORD depth;
    bool operator==(const Encoding&) const = default;
};
constexpr Encoding kEncodings[] = {{BI_RGB, 1},  {BI_RGB, 4},  {BI_RGB, 8},  {BI_RGB, 16},       {BI_RGB, 24},
                                   {BI_RGB, 32}, {BI_RLE4, 4}, {BI_RLE8, 8}, {BI_BITFIELDS, 16}, {BI_BITFIELDS, 32}};

bool HasRuns(const BITMAPINFOHEADER& info) { return info.biCompression == BI_RLE4 || info.biCompression == BI_RLE8; }

bool IsDrawable(const BITMAPINFOHEADER& info) {
    if (info.biSize < sizeof info || info.biWidth <= 0 || info.biHeight == 0 || info.biHeight == INT_MIN) return false;
    if (!std::ranges::count(kEncodings, Encoding{info.biCompression, info.biBitCount})) return false;
    if (!HasRuns(info)) return true;
    return info.biHeight > 0 && info.biSizeImage > 0 && ULONGLONG(info.biWidth) * info.biHeight <= kMostEncodedPixels;
}

DWORD ColorCount(const BITMAPINFOHEADER& info) {
    if (info.biBitCount > 8) return 0;
    const DWORD most = DWORD{1} << info.biBitCount;
    return info.biClrUsed == 0 ? most : std::min(info.biClrUsed, most);
}

ULONGLONG PixelsSize(const BITMAPINFOHEADER& info) {
    if (HasRuns(info)) return info.biSizeImage;
    const ULONGLONG rowSize = (ULONGLONG(info.biWidth) * info.biBitCount + 31) / 32 * 4;
    return rowSize * std::abs(info.biHeight);
}

struct BitmapParts {
    BITMAPFILEHEADER fileHeader;
    BITMAPINFOHEADER info;
    std::span<const BYTE> colors;
    std::span<const BYTE> pixels;
};

std::optional<BitmapParts> SplitBitmapFile(std::span<const BYTE> file) {
    BITMAPFILEHEADER header;
    BITMAPINFOHEADER info;
    if (file.size() < sizeof header + sizeof info) return std::nullopt;
    std::memcpy(&header, file.data(), sizeof header);
    std::memcpy(&info, file.data() + sizeof header, sizeof info);
    if (header.bfType != kBitmapMark || !IsDrawable(info)) return std::nullopt;

    // Masks follow the 40 bytes of the oldest header, and stand at the same place within the longer ones.
    const bool hasMasks = info.biCompression == BI_BITFIELDS;
    const ULONGLONG colorsAt = ULONGLONG{sizeof header} + (hasMasks ? sizeof info : info.biSize);
    const size_t colorsSize = hasMasks ? 3 * sizeof(DWORD) : ColorCount(info) * sizeof(RGBQUAD);
    const ULONGLONG pixelsSize = PixelsSize(info);
    if (header.bfOffBits < colorsAt) return std::nullopt;
    if (colorsAt + colorsSize > file.size() || header.bfOffBits + pixelsSize > file.size()) return std::nullopt;
    return BitmapParts{header, info, file.subspan(colorsAt, colorsSize), file.subspan(header.bfOffBits, pixelsSize)};
}

}  // namespace

std::span<const BYTE> ValidBitmapFile(std::span<const BYTE> file) {
    return SplitBitmapFile(file) ? file : std::span<const BYTE>();
}

std::optional<Dib> Dib::load(const WideText& path) {
    auto file = ReadFileOnDisk(path, kLargestFile);
    return file ? fromFileImage(std::move(*file)) : std::nullopt;
}

std::optional<Dib> Dib::fromFileImage(std::vector<BYTE> file) {
    const auto parts = SplitBitmapFile(file);
    if (!parts) return std::nullopt;

    Dib dib;
    dib._fileHeader = parts->fileHeader;
    BITMAPINFOHEADER& header = dib._info.header;
    header = parts->info;
    header.biSize = sizeof header;
    header.biSizeImage = static_cast<DWORD>(parts->pixels.size());
    header.biClrUsed = ColorCount(parts->info);
    std::memcpy(dib._info.colors, parts->colors.data(), parts->colors.size());

    // At the start of their block the rows are aligned, as GDI wants them.
    file.erase(file.begin(), file.begin() + parts->fileHeader.bfOffBits);
    dib._pixels = std::move(file);
    return dib;
}

SIZE Dib::size() const { return {_info.header.biWidth, std::abs(_info.header.biHeight)}; }
