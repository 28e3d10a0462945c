// The Windows Imaging Component: reading and writing image files.
#pragma once

#include <objidl.h>

#define WINCODEC_ERR_WRONGSTATE ((HRESULT)0x88982F04)
#define WINCODEC_ERR_NOTINITIALIZED ((HRESULT)0x88982F0C)
#define WINCODEC_ERR_COMPONENTNOTFOUND ((HRESULT)0x88982F50)
#define WINCODEC_ERR_IMAGESIZEOUTOFRANGE ((HRESULT)0x88982F51)
#define WINCODEC_ERR_BADIMAGE ((HRESULT)0x88982F60)
#define WINCODEC_ERR_FRAMEMISSING ((HRESULT)0x88982F62)
#define WINCODEC_ERR_UNSUPPORTEDPIXELFORMAT ((HRESULT)0x88982F80)
#define WINCODEC_ERR_UNSUPPORTEDOPERATION ((HRESULT)0x88982F81)
#define WINCODEC_ERR_INSUFFICIENTBUFFER ((HRESULT)0x88982F8C)

typedef GUID WICPixelFormatGUID;
typedef REFGUID REFWICPixelFormatGUID;

typedef struct WICRect {
    INT X;
    INT Y;
    INT Width;
    INT Height;
} WICRect;

enum WICDecodeOptions { WICDecodeMetadataCacheOnDemand = 0 };
enum WICBitmapEncoderCacheOption { WICBitmapEncoderNoCache = 2 };

struct IPropertyBag2;

struct IWICBitmapSource : IUnknown {
    virtual HRESULT STDMETHODCALLTYPE GetSize(UINT* width, UINT* height) = 0;
    virtual HRESULT STDMETHODCALLTYPE GetPixelFormat(WICPixelFormatGUID* format) = 0;
    // The top row first. Without a rectangle, all of them.
    virtual HRESULT STDMETHODCALLTYPE CopyPixels(const WICRect* part, UINT stride, UINT size, BYTE* buffer) = 0;
};

struct IWICBitmapFrameDecode : IWICBitmapSource {};

struct IWICBitmapDecoder : IUnknown {
    virtual HRESULT STDMETHODCALLTYPE GetFrameCount(UINT* count) = 0;
    virtual HRESULT STDMETHODCALLTYPE GetFrame(UINT index, IWICBitmapFrameDecode** frame) = 0;
};

struct IWICBitmapFrameEncode : IUnknown {
    virtual HRESULT STDMETHODCALLTYPE Initialize(IPropertyBag2* options) = 0;
    virtual HRESULT STDMETHODCALLTYPE SetSize(UINT width, UINT height) = 0;
    virtual HRESULT STDMETHODCALLTYPE SetResolution(double dpiX, double dpiY) = 0;
    // Answers with the nearest format that the file can hold.
    virtual HRESULT STDMETHODCALLTYPE SetPixelFormat(WICPixelFormatGUID* format) = 0;
    virtual HRESULT STDMETHODCALLTYPE WriteSource(IWICBitmapSource* source, WICRect* part) = 0;
    virtual HRESULT STDMETHODCALLTYPE Commit() = 0;
};

struct IWICBitmapEncoder : IUnknown {
    virtual HRESULT STDMETHODCALLTYPE Initialize(IStream* stream, WICBitmapEncoderCacheOption cache) = 0;
    virtual HRESULT STDMETHODCALLTYPE CreateNewFrame(IWICBitmapFrameEncode** frame, IPropertyBag2** options) = 0;
    virtual HRESULT STDMETHODCALLTYPE Commit() = 0;
};

struct IWICImagingFactory : IUnknown {
    virtual HRESULT STDMETHODCALLTYPE CreateDecoderFromFilename(LPCWSTR file, const GUID* vendor, DWORD access,
                                                                WICDecodeOptions options,
                                                                IWICBitmapDecoder** decoder) = 0;
    virtual HRESULT STDMETHODCALLTYPE CreateDecoderFromStream(IStream* stream, const GUID* vendor,
                                                              WICDecodeOptions options,
                                                              IWICBitmapDecoder** decoder) = 0;
    virtual HRESULT STDMETHODCALLTYPE CreateEncoder(REFGUID container, const GUID* vendor,
                                                    IWICBitmapEncoder** encoder) = 0;
};

extern "C" {
extern const CLSID CLSID_WICImagingFactory;
extern const IID IID_IWICImagingFactory;
extern const GUID GUID_ContainerFormatBmp;
extern const GUID GUID_ContainerFormatPng;
extern const GUID GUID_WICPixelFormat24bppBGR;
extern const GUID GUID_WICPixelFormat32bppBGRA;

// Exported by WindowsCodecs.dll.
HRESULT WINAPI WICConvertBitmapSource(REFWICPixelFormatGUID format, IWICBitmapSource* source,
                                      IWICBitmapSource** converted);
}
