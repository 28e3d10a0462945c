// Between rasters and the interface through which programs get pixels.
#pragma once

#include <wincodec.h>

#include "imaging/codecs.h"

namespace platform {

inline const GUID& pixelFormat(bool hasAlpha) {
    return hasAlpha ? GUID_WICPixelFormat32bppBGRA : GUID_WICPixelFormat24bppBGR;
}

IWICBitmapFrameDecode* newBitmapSource(Raster raster);  // with the caller's reference

// Alpha that isn't wanted is dropped, as Windows does: a transparent pixel shows the colour that it happens to have.
HRESULT readPixels(IWICBitmapSource& source, bool withAlpha, Raster& raster);

}  // namespace platform
