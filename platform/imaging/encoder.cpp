/*
 * Encodes one image and writes it to a stream. The encoder is initialized with the stream and then
 * creates its frame; the frame is initialized, given size, resolution and format, filled by
 * WriteSource and committed. That commit leaves the encoded bytes in a string that both objects
 * share, and the encoder's own Commit, which must come last, sends them to the stream. Calls out
 * of this order are refused with an error.
 */
#include "imaging/encoder.h"

#include <cmath>
#include <memory>
#include <utility>

#include "com/object.h"
#include "imaging/bitmap_source.h"

const GUID GUID_ContainerFormatBmp = {0x0AF1D87E, 0xFCFE, 0x4188, {0xBD, 0xEB, 0xA7, 0x90, 0x64, 0x71, 0xCB, 0xE3}};
const GUID GUID_ContainerFormatPng = {0x1B7CFAF4, 0x713F, 0x473C, {0xBB, 0xCD, 0x61, 0x37, 0x42, 0x5F, 0xAE, 0xAF}};

namespace platform {
namespace {

struct Container {
    const GUID* id;
    bool holdsAlpha;
    std::string (*encode)(const Raster& raster, PixelsPerMetre resolution);
};
constexpr Container kContainers[] = {{&GUID_ContainerFormatPng, true, encodePng},
                                     {&GUID_ContainerFormatBmp, false, encodeBmp}};

// Dots per inch to dots per metre: 96 / 0.0254 is 3779.5, rounded to 3780. Zero, negative values
// and NaN fail the comparison and give 0, for unknown.
LONG perMetre(double perInch) { return perInch > 0 ? static_cast<LONG>(std::lround(perInch / 0.0254)) : 0; }

// The frame leaves the finished file here, and the encoder's Commit writes it.
using EncodedFile = std::shared_ptr<std::string>;

class FrameEncoder final : public ComObject<IWICBitmapFrameEncode> {
  public:
    FrameEncoder(const Container& container, EncodedFile file) : _container(container), _file(std::move(file)) {}

    HRESULT STDMETHODCALLTYPE Initialize(IPropertyBag2*) override {
        if (_state != State::created) return WINCODEC_ERR_WRONGSTATE;
        _state = State::initialized;
        return plannedFailure("Initialize", u"frame");
    }

    HRESULT STDMETHODCALLTYPE SetSize(UINT width, UINT height) override {
        if (const HRESULT failure = refusal("SetSize", State::initialized)) return failure;
        _width = width;
        _height = height;
        return S_OK;
    }

    HRESULT STDMETHODCALLTYPE SetResolution(double dpiX, double dpiY) override {
        if (const HRESULT failure = refusal("SetResolution", State::initialized)) return failure;
        _resolution = {perMetre(dpiX), perMetre(dpiY)};
        return S_OK;
    }

    HRESULT STDMETHODCALLTYPE SetPixelFormat(WICPixelFormatGUID* format) override {
        if (const HRESULT failure = refusal("SetPixelFormat", State::initialized)) return failure;
        // The format is negotiated: the caller's wish is replaced by what the frame will store. A
        // BMP frame asked for 32-bit BGRA answers 24-bit BGR, as does a PNG frame asked for a
        // format that it doesn't know.
        _withAlpha = _container.holdsAlpha && *format == pixelFormat(true);
        *format = pixelFormat(_withAlpha);
        return S_OK;
    }

    HRESULT STDMETHODCALLTYPE WriteSource(IWICBitmapSource* source, WICRect* part) override {
        if (const HRESULT failure = refusal("WriteSource", State::initialized)) return failure;
        if (!source) return E_INVALIDARG;
        if (part) return E_NOTIMPL;
        // Converts to the agreed format, so the source may have alpha or not, whatever
        // SetPixelFormat settled.
        if (const HRESULT failure = readPixels(*source, _withAlpha, _raster)) return failure;
        // The size must be set before this call, since it starts as 0 by 0. A mismatch leaves the
        // state as it was, so the caller can correct the size and try again.
        if (_raster.width != _width || _raster.height != _height) return E_INVALIDARG;
        // From here on the settings and further sources are refused: the image has to arrive whole
        // in one call.
        _state = State::written;
        return S_OK;
    }

    HRESULT STDMETHODCALLTYPE Commit() override {
        if (const HRESULT failure = refusal("Commit", State::written)) return failure;
        // Set before encoding, so a frame whose encoding fails can't be committed again.
        _state = State::committed;
        *_file = _container.encode(_raster, _resolution);
        return _file->empty() ? E_FAIL : S_OK;
    }

  private:
    enum class State { created, initialized, written, committed };

    // Checks the state first, so a call at the wrong time gets that error even when a failure is
    // planned for it. Zero means that the call may go on.
    HRESULT refusal(const char* call, State needed) const {
        return _state == needed ? plannedFailure(call, u"frame") : WINCODEC_ERR_WRONGSTATE;
    }

    // An element of kContainers, which lasts as long as the program.
    const Container& _container;
    // Shared ownership lets the frame and the encoder be released in either order.
    const EncodedFile _file;
    State _state = State::created;
    UINT _width = 0, _height = 0;
    bool _withAlpha = false;
    PixelsPerMetre _resolution;
    Raster _raster;
};

class Encoder final : public ComObject<IWICBitmapEncoder> {
  public:
    explicit Encoder(const Container& container) : _container(container) {}

    HRESULT STDMETHODCALLTYPE Initialize(IStream* stream, WICBitmapEncoderCacheOption) override {
        if (!stream) return E_INVALIDARG;
        // The stream is stored just on success, so an Initialize that failed can be repeated, but
        // one that succeeded can't.
        if (_stream) return WINCODEC_ERR_WRONGSTATE;
        if (const HRESULT failure = plannedFailure("Initialize", u"encoder")) return failure;
        // Balanced by the Release in the destructor.
        stream->AddRef();
        _stream = stream;
        return S_OK;
    }

    HRESULT STDMETHODCALLTYPE CreateNewFrame(IWICBitmapFrameEncode** frame, IPropertyBag2** options) override {
        *frame = nullptr;
        if (options) return E_NOTIMPL;
        if (!_stream) return WINCODEC_ERR_NOTINITIALIZED;
        if (_file) return WINCODEC_ERR_UNSUPPORTEDOPERATION;  // neither format holds a second one
        if (const HRESULT failure = plannedFailure("CreateNewFrame")) return failure;
        _file = std::make_shared<std::string>();
        *frame = new FrameEncoder(_container, _file);
        return S_OK;
    }

    HRESULT STDMETHODCALLTYPE Commit() override {
        // Empty means that the frame hasn't been committed, that its encoding failed, or that the
        // file has already been taken.
        if (!_file || _file->empty()) return WINCODEC_ERR_WRONGSTATE;
        // Taking the bytes out of the shared string makes a second Commit fail instead of writing
        // the file twice.
        const std::string file = std::exchange(*_file, {});
        return _stream->Write(file.data(), static_cast<ULONG>(file.size()), nullptr);
    }

  private:
    ~Encoder() override {
        if (_stream) _stream->Release();
    }

    const Container& _container;
    IStream* _stream = nullptr;
    EncodedFile _file;
};

}  // namespace

IWICBitmapEncoder* newEncoder(REFGUID id) {
    for (const Container& container : kContainers)
        if (*container.id == id) return new Encoder(container);
    return nullptr;
}

}  // namespace platform
