// Bitmaps in the form of a BMP file, in memory. They come with printer descriptions and from users.
#pragma once

#include <span>

#include "pal/win32.h"

// The same bytes when the headers, the colours and every row of pixels lie within them; else nothing.
std::span<const BYTE> ValidBitmapFile(std::span<const BYTE> file);
