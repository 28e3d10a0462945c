// Pictures that a dialog paints in the place of one of its controls: as large as fits, in proportion, centred. The
// control is hidden or a mere frame. Nothing is drawn of a picture that is missing or damaged.
#pragma once

#include "drawing/bitmap_file.h"
#include "pal/owners.h"
#include "ui/framework/controls/dialog.h"

constexpr COLORREF kNoTransparentColor = CLR_INVALID;

// The image is a BMP file in memory.
void UiDrawBitmapFit(Dialog dialog, HDC dc, int controlId, std::span<const BYTE> image,
                     COLORREF transparent = kNoTransparentColor);

void PreviewDrawBitmapFile(Dialog dialog, HDC dc, int controlId, WideView path);

// The colour of the top left pixel can be transparent. Returns whether the bitmap was drawn.
bool UiDrawResourceBitmap(Dialog dialog, HDC dc, HMODULE module, int controlId, LPCWSTR name, bool transparent);

// A bitmap for the device that the context draws on; none when GDI refuses.
LoadedBitmap CreateDeviceBitmap(HDC dc, const Dib& dib);
