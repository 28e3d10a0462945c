// Writes one image as PNG or BMP.
#pragma once

#include <wincodec.h>

namespace platform {

IWICBitmapEncoder* newEncoder(REFGUID container);  // with the caller's reference; null for another container

}  // namespace platform
