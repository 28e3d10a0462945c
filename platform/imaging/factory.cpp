// The imaging factory and its decoders.
#include <shlwapi.h>
#include <wincodec.h>

#include "com/object.h"
#include "imaging/bitmap_source.h"
#include "imaging/encoder.h"

const CLSID CLSID_WICImagingFactory = {0xCACAF262, 0x9370, 0x4615, {0xA1, 0x3B, 0x9F, 0x55, 0x39, 0xDA, 0x4C, 0x0A}};
const IID IID_IWICImagingFactory = {0xEC5EC8A9, 0xC395, 0x4314, {0x9C, 0x77, 0x54, 0xD7, 0xA9, 0x35, 0xFF, 0x70}};

namespace platform {
namespace {

// The signature is only a view, so its text must last as long as the list; string literals do.
struct Readable {
    std::string_view signature;
    ImageFormat::Decode decode;
};

std::vector<Readable>& formats() {
    // Made at the first call, so static ImageFormat objects in other source files can register
    // themselves whatever the order in which they are constructed.
    static std::vector<Readable> list;
    return list;
}

// Appends blocks until a read delivers 0 bytes. A short block doesn't end the loop, and count
// starts at 1 just to enter it.
HRESULT readToEnd(IStream& stream, std::string& file) {
    char block[1 << 14];
    for (ULONG count = 1; count > 0; file.append(block, count))
        if (const HRESULT result = stream.Read(block, sizeof block, &count); FAILED(result)) return result;
    return S_OK;
}

// Holds its stream, and so keeps the file open.
class Decoder final : public ComObject<IWICBitmapDecoder> {
  public:
    Decoder(IStream& stream, std::vector<Raster> frames) : _stream(stream), _frames(std::move(frames)) {
        _stream.AddRef();
    }

    HRESULT STDMETHODCALLTYPE GetFrameCount(UINT* count) override {
        *count = static_cast<UINT>(_frames.size());
        return plannedFailure("GetFrameCount");
    }

    // Every successful call makes a new frame with its own copy of the raster, so a frame can
    // outlive the decoder.
    HRESULT STDMETHODCALLTYPE GetFrame(UINT index, IWICBitmapFrameDecode** frame) override {
        *frame = nullptr;
        if (index >= _frames.size()) return WINCODEC_ERR_FRAMEMISSING;
        if (const HRESULT failure = plannedFailure("GetFrame")) return failure;
        *frame = newBitmapSource(_frames[index]);
        return S_OK;
    }

  private:
    // Gives back the reference that the constructor took.
    ~Decoder() override { _stream.Release(); }

    IStream& _stream;
    const std::vector<Raster> _frames;
};

class ImagingFactory final : public ComObject<IWICImagingFactory, IID_IWICImagingFactory> {
  public:
    HRESULT STDMETHODCALLTYPE CreateDecoderFromFilename(LPCWSTR file, const GUID* vendor, DWORD access,
                                                        WICDecodeOptions options,
                                                        IWICBitmapDecoder** decoder) override {
        *decoder = nullptr;
        if (access != GENERIC_READ) return E_NOTIMPL;
        IStream* stream;
        if (const HRESULT failure = SHCreateStreamOnFileW(file, STGM_READ, &stream)) return failure;
        const HRESULT result = CreateDecoderFromStream(stream, vendor, options, decoder);
        // Drops the reference from opening the file. After success the decoder holds its own, so
        // the file stays open; after a failure this closes it.
        stream->Release();
        return result;
    }

    // Reads from the stream's current position to its end. Vendor and options are ignored, as
    // decoding is done before the decoder exists.
    HRESULT STDMETHODCALLTYPE CreateDecoderFromStream(IStream* stream, const GUID*, WICDecodeOptions,
                                                      IWICBitmapDecoder** decoder) override {
        *decoder = nullptr;
        if (!stream) return E_INVALIDARG;
        std::string file;
        if (const HRESULT failure = readToEnd(*stream, file)) return failure;
        // The first matching signature decides. If its decoder finds no frames, the file counts as
        // damaged and no other format is tried.
        for (const Readable& format : formats()) {
            if (!file.starts_with(format.signature)) continue;
            std::vector<Raster> frames = format.decode(file);
            if (frames.empty()) return WINCODEC_ERR_BADIMAGE;
            *decoder = new Decoder(*stream, std::move(frames));
            return S_OK;
        }
        return WINCODEC_ERR_COMPONENTNOTFOUND;
    }

    HRESULT STDMETHODCALLTYPE CreateEncoder(REFGUID container, const GUID*, IWICBitmapEncoder** encoder) override {
        *encoder = newEncoder(container);
        return *encoder ? S_OK : WINCODEC_ERR_COMPONENTNOTFOUND;
    }
};

// Ties the class id to the function that creates the factory object.
const ComClass factory(CLSID_WICImagingFactory, createObject<ImagingFactory>);

}  // namespace

// Runs while static objects are constructed. Their order across source files isn't fixed, so no
// signature should be the beginning of another, or the format chosen could vary.
ImageFormat::ImageFormat(std::string_view signature, Decode decode) { formats().push_back({signature, decode}); }

}  // namespace platform
