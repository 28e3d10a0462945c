/*
 * Wraps a Raster as a WIC frame that programs can read, and in the other direction pulls the
 * pixels of a WIC source into a Raster. readPixels asks the source for its size, then its format,
 * then all its pixels, and converts them to the layout wanted. WICConvertBitmapSource joins both
 * directions, so its result is a finished copy that no longer depends on the source. A nonzero
 * result of plannedFailure becomes the result of the call that asked for it.
 */
#include "imaging/bitmap_source.h"

#include <algorithm>

#include "com/object.h"
#include "modules/system_library.h"

const GUID GUID_WICPixelFormat24bppBGR = {0x6FDDC324, 0x4E03, 0x4BFE, {0xB1, 0x85, 0x3D, 0x77, 0x76, 0x8D, 0xC9, 0x0C}};
const GUID GUID_WICPixelFormat32bppBGRA = {
    0x6FDDC324, 0x4E03, 0x4BFE, {0xB1, 0x85, 0x3D, 0x77, 0x76, 0x8D, 0xC9, 0x0F}};

namespace platform {
namespace {

class BitmapSource final : public ComObject<IWICBitmapFrameDecode> {
  public:
    explicit BitmapSource(Raster raster) : _raster(std::move(raster)) {}

    HRESULT STDMETHODCALLTYPE GetSize(UINT* width, UINT* height) override {
        *width = _raster.width;
        *height = _raster.height;
        return plannedFailure("GetSize");
    }

    HRESULT STDMETHODCALLTYPE GetPixelFormat(WICPixelFormatGUID* format) override {
        *format = pixelFormat(_raster.hasAlpha);
        return plannedFailure("GetPixelFormat");
    }

    // Copies a rectangle, or the whole image when part is null, into rows that lie stride bytes
    // apart in the buffer. Bytes between the rows are left as they were.
    HRESULT STDMETHODCALLTYPE CopyPixels(const WICRect* part, UINT stride, UINT size, BYTE* buffer) override {
        if (const HRESULT failure = plannedFailure("CopyPixels")) return failure;
        const INT width = _raster.width, height = _raster.height;
        const WICRect area = part ? *part : WICRect{0, 0, width, height};
        // Subtracting instead of adding X and Width keeps huge values from overflowing. With a
        // width of 10 and X at 8, a Width of 3 is refused because just 2 columns remain.
        if (area.X < 0 || area.Width < 1 || area.Width > width - area.X) return E_INVALIDARG;
        if (area.Y < 0 || area.Height < 1 || area.Height > height - area.Y) return E_INVALIDARG;
        const size_t length = area.Width * _raster.pixelSize();
        if (!buffer || stride < length) return E_INVALIDARG;
        // The last row needs its pixels but not the rest of its stride. Two rows of three 3-byte
        // pixels with a stride of 12 need 12 * 1 + 9 = 21 bytes.
        if (size < size_t{stride} * (area.Height - 1) + length) return WINCODEC_ERR_INSUFFICIENTBUFFER;

        for (INT y = 0; y < area.Height; ++y)
            std::copy_n(_raster.row(area.Y + y) + area.X * _raster.pixelSize(), length, buffer + size_t{stride} * y);
        return S_OK;
    }

  private:
    const Raster _raster;
};

Raster converted(const Raster& source, bool withAlpha) {
    constexpr BYTE kOpaque = 0xFF;
    Raster raster = {source.width, source.height, withAlpha};
    // Filling with 0xFF first makes added alpha opaque: going from 3 to 4 bytes, the loop
    // overwrites three and leaves the fourth.
    raster.bytes.resize(raster.rowSize() * raster.height, kOpaque);
    const size_t common = std::min(source.pixelSize(), raster.pixelSize());
    for (size_t i = 0; i < size_t{raster.width} * raster.height; ++i)
        std::copy_n(&source.bytes[i * source.pixelSize()], common, &raster.bytes[i * raster.pixelSize()]);
    return raster;
}

const SystemLibrary library(u"WindowsCodecs.dll",
                            {{"WICConvertBitmapSource", 0, reinterpret_cast<void*>(WICConvertBitmapSource)}});

}  // namespace

IWICBitmapFrameDecode* newBitmapSource(Raster raster) { return new BitmapSource(std::move(raster)); }

HRESULT readPixels(IWICBitmapSource& source, bool withAlpha, Raster& raster) {
    // Filled in place of the caller's raster, which therefore stays unchanged when a call to the
    // source fails.
    Raster own;
    WICPixelFormatGUID format;
    if (const HRESULT failure = source.GetSize(&own.width, &own.height)) return failure;
    if (const HRESULT failure = source.GetPixelFormat(&format)) return failure;
    own.hasAlpha = format == pixelFormat(true);
    own.bytes.resize(own.rowSize() * own.height);
    if (const HRESULT failure = source.CopyPixels(nullptr, own.rowSize(), own.bytes.size(), own.bytes.data()))
        return failure;
    raster = converted(own, withAlpha);
    return S_OK;
}

}  // namespace platform

using namespace platform;

HRESULT WINAPI WICConvertBitmapSource(REFWICPixelFormatGUID format, IWICBitmapSource* source,
                                      IWICBitmapSource** result) {
    if (!source || !result) return E_INVALIDARG;
    *result = nullptr;
    if (const HRESULT failure = plannedFailure("WICConvertBitmapSource")) return failure;
    // Another format gives false here, and then differs from the 24-bit id in the next test too,
    // so just the two known formats pass.
    const bool withAlpha = format == pixelFormat(true);
    if (format != pixelFormat(withAlpha)) return WINCODEC_ERR_UNSUPPORTEDPIXELFORMAT;
    Raster raster;
    if (const HRESULT failure = readPixels(*source, withAlpha, raster)) return failure;
    *result = newBitmapSource(std::move(raster));
    return S_OK;
}
