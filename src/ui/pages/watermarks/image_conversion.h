// Converting the image of a watermark: the overlay job prints BMP files only. Whatever the Windows Imaging Component
// can read may be the source. All of this runs on any thread.
#pragma once

#include <span>

#include "pal/text.h"

// WICConvertBitmapSource, as the sheet has found it. Without it only images of 24-bit BGR pixels can be loaded.
using BitmapConverter = decltype(&WICConvertBitmapSource);

// The size of an image's last frame and, unless the buffer is empty, its pixels: blue, green and red, the bottom row
// first, without padding. The buffer must have exactly their size.
[[nodiscard]] HRESULT LoadImageAsDib(const WideText& path, UINT& width, UINT& height, std::span<BYTE> pixels,
                                     BitmapConverter converter);

// Writes the last frame with 24 bits a pixel. A target that exists is replaced, and deleted when the image cannot be
// read. Here and below, source and target must be two files.
enum class BmpConversion { written = 0, failed = 1 };
[[nodiscard]] BmpConversion ConvertImageToBmp(const WideText& source, const WideText& target,
                                              BitmapConverter converter);

// The same pixels in another container, marked with a resolution in dots per inch. PNG and BMP hold one frame: a source
// with more of them fails.
[[nodiscard]] HRESULT EncodeBitmapToFile(const WideText& source, const WideText& target, int resolution,
                                         REFGUID container);
[[nodiscard]] HRESULT EncodeBitmapAsPng(const WideText& source, const WideText& target, int resolution);
[[nodiscard]] HRESULT EncodeBitmapAsBmp(const WideText& source, const WideText& target, int resolution);

bool IsBmpFile(const WideText& path);  // by its file header alone
