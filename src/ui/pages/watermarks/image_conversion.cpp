/*
 * Converts images through the Windows Imaging Component in two ways. ConvertImageToBmp loads the
 * last frame into memory as 24-bit pixels and writes the BMP file itself; LoadPixels calls
 * LoadImageAsDib twice for this, first for the size and then for the pixels. EncodeBitmapToFile
 * instead passes each frame from a decoder to an encoder, stream to stream. BgrLayout holds the
 * arithmetic of the first way, and its fitsBmpFile has to hold before the sizes are narrowed to 32
 * bits. COM is entered anew in each LoadImageAsDib and EncodeStream call, on the calling thread.
 */
#include "ui/pages/watermarks/image_conversion.h"

#include <algorithm>
#include <climits>
#include <vector>

#include "drawing/bitmap_file.h"
#include "pal/com.h"
#include "pal/owners.h"

// Evaluates the call once and leaves the enclosing function on failure, so it fits only functions
// that return an HRESULT. Success codes other than S_OK carry on.
#define RETURN_IF_FAILED(call) \
    if (const HRESULT result = (call); FAILED(result)) return result

namespace {

constexpr WORD kBitsPerPixel = 24;
constexpr DWORD kHeadersSize = sizeof(BITMAPFILEHEADER) + sizeof(BITMAPINFOHEADER);
static_assert(kHeadersSize == 54);

// The sizes of an image in bytes.
struct BgrLayout {
    // Rows are unpadded in memory and padded to a multiple of 4 bytes in the file. A width of 5
    // gives 15 bytes in memory and (15 + 3) / 4 * 4 = 16 in the file.
    UINT width = 0;
    UINT height = 0;

    // The width is widened first: in 32 bits the product with 24 would overflow from 178,956,971
    // pixels on.
    ULONGLONG rowSize() const { return ULONGLONG{width} * kBitsPerPixel / 8; }
    ULONGLONG paddedRowSize() const { return (rowSize() + 3) / 4 * 4; }
    ULONGLONG pixelsSize() const { return rowSize() * height; }
    // The cast loses nothing once fitsBmpFile is true. An image of 5 by 2 pixels gives 54 + 16 * 2
    // = 86 bytes.
    DWORD fileSize() const { return static_cast<DWORD>(kHeadersSize + paddedRowSize() * height); }
    bool fitsBmpFile() const {
        // Dividing the limit avoids a product that might overflow, and the tests for zero come
        // first to guard the division. As a padded row has at least 4 bytes, a passing width and
        // height also fit the signed fields of BITMAPINFOHEADER.
        return width > 0 && height > 0 && paddedRowSize() <= (UINT_MAX - kHeadersSize) / height;
    }
};

HRESULT CreateFactory(ComReference<IWICImagingFactory>& factory) {
    void* object = nullptr;
    // Needs COM on this thread, so callers create their ComScope first.
    RETURN_IF_FAILED(
        CoCreateInstance(CLSID_WICImagingFactory, nullptr, CLSCTX_INPROC_SERVER, IID_IWICImagingFactory, &object));
    factory.reset(static_cast<IWICImagingFactory*>(object));
    return S_OK;
}

HRESULT GetLastFrame(IWICBitmapDecoder& decoder, ComReference<IWICBitmapFrameDecode>& frame) {
    UINT count = 0;
    RETURN_IF_FAILED(decoder.GetFrameCount(&count));
    // Without this test, count - 1 would wrap round to the largest UINT.
    if (count == 0) return WINCODEC_ERR_FRAMEMISSING;
    return decoder.GetFrame(count - 1, Receive(frame));
}

HRESULT GetAsBgr(IWICBitmapSource& frame, BitmapConverter converter, ComReference<IWICBitmapSource>& bgr) {
    WICPixelFormatGUID format = {};
    RETURN_IF_FAILED(frame.GetPixelFormat(&format));
    if (format == GUID_WICPixelFormat24bppBGR) {
        // The caller's owner and bgr each release one reference, so a second one is taken for the
        // same object.
        bgr = AddReference(&frame);
        return S_OK;
    }
    // Only images in other formats need the converter, so a null one matters no earlier than here.
    if (!converter) return WINCODEC_ERR_UNSUPPORTEDPIXELFORMAT;
    return converter(GUID_WICPixelFormat24bppBGR, &frame, Receive(bgr));
}

HRESULT CopyBottomUp(IWICBitmapSource& bgr, const BgrLayout& layout, std::span<BYTE> pixels) {
    if (!layout.fitsBmpFile()) return WINCODEC_ERR_IMAGESIZEOUTOFRANGE;
    if (pixels.size() != layout.pixelsSize()) return E_INVALIDARG;  // the file has changed since it was measured
    const UINT rowSize = static_cast<UINT>(layout.rowSize());
    for (UINT line = 0; line < layout.height; ++line) {
        const WICRect row = {0, static_cast<INT>(layout.height - 1 - line), static_cast<INT>(layout.width), 1};
        RETURN_IF_FAILED(bgr.CopyPixels(&row, rowSize, rowSize, &pixels[size_t{line} * rowSize]));
    }
    return S_OK;
}

// Null when that fails.
HeapBlock<BYTE> LoadPixels(const WideText& path, BgrLayout& layout, BitmapConverter converter) {
    // The empty buffer asks for the size alone. The limit is checked before that size decides how
    // much memory is allocated.
    if (FAILED(LoadImageAsDib(path, layout.width, layout.height, {}, converter)) || !layout.fitsBmpFile()) return {};
    const size_t size = static_cast<size_t>(layout.pixelsSize());
    HeapBlock<BYTE> pixels = MakeHeapBlock<BYTE>(size);
    // This call measures again and overwrites layout, so on success layout describes the pixels
    // that were really copied.
    if (!pixels || FAILED(LoadImageAsDib(path, layout.width, layout.height, {pixels.get(), size}, converter)))
        return {};
    return pixels;
}

[[nodiscard]] bool Write(const FileHandle& file, const void* bytes, size_t size) {
    DWORD written = 0;
    // WriteFile may report success with fewer bytes written, so the count is compared too.
    return WriteFile(file.get(), bytes, static_cast<DWORD>(size), &written, nullptr) && written == size;
}

// Owns the file, which is therefore closed before ConvertImageToBmp tries to delete a target that
// was not finished. The handle is opened without FILE_SHARE_DELETE and would block that.
[[nodiscard]] bool WriteBmp(FileHandle file, const BgrLayout& layout, const BYTE* pixels) {
    const BITMAPFILEHEADER header = {kBitmapMark, layout.fileSize(), 0, 0, kHeadersSize};
    BITMAPINFOHEADER info = {};
    info.biSize = sizeof info;
    info.biWidth = static_cast<LONG>(layout.width);
    // A positive height means that the bottom row comes first, which is the order CopyBottomUp has
    // produced.
    info.biHeight = static_cast<LONG>(layout.height);
    info.biPlanes = 1;
    info.biBitCount = kBitsPerPixel;
    info.biCompression = BI_RGB;
    if (!Write(file, &header, sizeof header) || !Write(file, &info, sizeof info)) return false;

    const size_t rowSize = static_cast<size_t>(layout.rowSize());
    // The vector starts as zeros and only its first rowSize bytes are overwritten, so the padding
    // of each row is zero.
    std::vector<BYTE> row(static_cast<size_t>(layout.paddedRowSize()));
    for (UINT line = 0; line < layout.height; ++line) {
        std::copy_n(pixels + line * rowSize, rowSize, row.begin());
        if (!Write(file, row.data(), row.size())) return false;
    }
    return true;
}

HRESULT EncodeFrame(IWICBitmapSource& source, IWICBitmapEncoder& encoder, int resolution) {
    UINT width = 0, height = 0;
    WICPixelFormatGUID format = {};
    RETURN_IF_FAILED(source.GetSize(&width, &height));
    RETURN_IF_FAILED(source.GetPixelFormat(&format));

    ComReference<IWICBitmapFrameEncode> frame;
    RETURN_IF_FAILED(encoder.CreateNewFrame(Receive(frame), nullptr));
    // WIC wants this order: initialise the frame, set its properties, write the pixels, commit.
    // The encoder's own commit follows after the last frame.
    RETURN_IF_FAILED(frame->Initialize(nullptr));
    RETURN_IF_FAILED(frame->SetResolution(resolution, resolution));
    RETURN_IF_FAILED(frame->SetSize(width, height));
    // An in-out parameter: the encoder puts the format that it will really use into format.
    RETURN_IF_FAILED(frame->SetPixelFormat(&format));
    RETURN_IF_FAILED(frame->WriteSource(&source, nullptr));
    return frame->Commit();
}

HRESULT EncodeStream(IStream& source, IStream& target, int resolution, REFGUID container) {
    // Declared before the references, so it is destroyed after them: they must be released while
    // COM is still initialised.
    const ComScope com;
    RETURN_IF_FAILED(com.result());
    ComReference<IWICImagingFactory> factory;
    ComReference<IWICBitmapDecoder> decoder;
    ComReference<IWICBitmapEncoder> encoder;
    RETURN_IF_FAILED(CreateFactory(factory));
    RETURN_IF_FAILED(
        factory->CreateDecoderFromStream(&source, nullptr, WICDecodeMetadataCacheOnDemand, Receive(decoder)));
    RETURN_IF_FAILED(factory->CreateEncoder(container, nullptr, Receive(encoder)));
    RETURN_IF_FAILED(encoder->Initialize(&target, WICBitmapEncoderNoCache));

    UINT count = 0;
    RETURN_IF_FAILED(decoder->GetFrameCount(&count));
    for (UINT index = 0; index < count; ++index) {
        ComReference<IWICBitmapFrameDecode> frame;
        RETURN_IF_FAILED(decoder->GetFrame(index, Receive(frame)));
        RETURN_IF_FAILED(EncodeFrame(*frame, *encoder, resolution));
    }
    return encoder->Commit();
}

}  // namespace

HRESULT LoadImageAsDib(const WideText& path, UINT& width, UINT& height, std::span<BYTE> pixels,
                       BitmapConverter converter) {
    const ComScope com;
    RETURN_IF_FAILED(com.result());
    ComReference<IWICImagingFactory> factory;
    ComReference<IWICBitmapDecoder> decoder;
    ComReference<IWICBitmapFrameDecode> frame;
    ComReference<IWICBitmapSource> bgr;
    RETURN_IF_FAILED(CreateFactory(factory));
    RETURN_IF_FAILED(factory->CreateDecoderFromFilename(path.c_str(), nullptr, GENERIC_READ,
                                                        WICDecodeMetadataCacheOnDemand, Receive(decoder)));
    RETURN_IF_FAILED(GetLastFrame(*decoder, frame));
    RETURN_IF_FAILED(frame->GetSize(&width, &height));
    // Done even when only the size is wanted, so a pixel format that cannot be converted already
    // fails the measuring call.
    RETURN_IF_FAILED(GetAsBgr(*frame, converter, bgr));
    return pixels.empty() ? S_OK : CopyBottomUp(*bgr, {width, height}, pixels);
}

BmpConversion ConvertImageToBmp(const WideText& source, const WideText& target, BitmapConverter converter) {
    if (EqualIgnoringCase(source, target)) return BmpConversion::failed;  // any failure would cost the original
    BgrLayout layout;
    // All pixels are in memory before the target is created. When loading fails, control goes on
    // to the deletion below.
    if (const HeapBlock<BYTE> pixels = LoadPixels(source, layout, converter)) {
        FileHandle file(CreateFileW(target.c_str(), GENERIC_WRITE, FILE_SHARE_READ | FILE_SHARE_WRITE, nullptr,
                                    CREATE_ALWAYS, FILE_ATTRIBUTE_NORMAL, nullptr));
        // A target that could not be opened for writing is left as it is.
        if (!file) return BmpConversion::failed;
        if (WriteBmp(std::move(file), layout, pixels.get())) return BmpConversion::written;
    }
    DeleteFileW(target.c_str());
    return BmpConversion::failed;
}

HRESULT EncodeBitmapToFile(const WideText& source, const WideText& target, int resolution, REFGUID container) {
    if (EqualIgnoringCase(source, target)) return E_INVALIDARG;  // creating the target would empty the source
    ComReference<IStream> sourceStream, targetStream;
    // The source is opened first, so a missing source fails before STGM_CREATE empties an existing
    // target.
    RETURN_IF_FAILED(SHCreateStreamOnFileW(source.c_str(), STGM_READ, Receive(sourceStream)));
    RETURN_IF_FAILED(SHCreateStreamOnFileW(target.c_str(), STGM_CREATE | STGM_WRITE, Receive(targetStream)));
    return EncodeStream(*sourceStream, *targetStream, resolution, container);
}

HRESULT EncodeBitmapAsPng(const WideText& source, const WideText& target, int resolution) {
    return EncodeBitmapToFile(source, target, resolution, GUID_ContainerFormatPng);
}

HRESULT EncodeBitmapAsBmp(const WideText& source, const WideText& target, int resolution) {
    return EncodeBitmapToFile(source, target, resolution, GUID_ContainerFormatBmp);
}

bool IsBmpFile(const WideText& path) {
    const FileHandle file(CreateFileW(path.c_str(), GENERIC_READ, FILE_SHARE_READ, nullptr, OPEN_EXISTING,
                                      FILE_ATTRIBUTE_NORMAL, nullptr));
    BITMAPFILEHEADER header = {};
    DWORD count = 0;
    if (!file || !ReadFile(file.get(), &header, sizeof header, &count, nullptr)) return false;
    // Reading a file shorter than the header succeeds with a smaller count, so the count is tested
    // before the mark is believed.
    return count == sizeof header && header.bfType == kBitmapMark;
}
