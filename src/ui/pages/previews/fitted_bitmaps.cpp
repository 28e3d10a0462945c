/*
 * Paints pictures into the rectangle of a dialog's control. Images from a file or from memory
 * become a Dib and then a device bitmap, while resource bitmaps are loaded as they are. Either way
 * the bitmap is selected into a memory context with the target's mapping mode, and CopyFitted
 * stretches it from there.
 */
#include "ui/pages/previews/fitted_bitmaps.h"

#include "config/store/printer_access.h"
#include "drawing/geometry.h"
#include "ui/pages/previews/PreviewGdiCache.h"

namespace {

DeviceContext CreateSourceDc(HDC dc) {
    DeviceContext source(CreateCompatibleDC(dc));
    if (source) SetMapMode(source.get(), GetMapMode(dc));
    return source;
}

// The bitmap that is selected into the source.
bool CopyFitted(HDC dc, const RECT& box, HDC source, SIZE size, COLORREF transparent) {
    const RECT to = FittedInto(box, size);
    if (!HasArea(SizeOf(to))) return false;
    // The plain stretch serves when no colour is to be left out.
    if (transparent == kNoTransparentColor) return StretchPicture(dc, {to.left, to.top}, SizeOf(to), source, {}, size);
    return TransparentBlt(dc, to.left, to.top, WidthOf(to), HeightOf(to), source, 0, 0, size.cx, size.cy, transparent);
}

void DrawFitted(HDC dc, const RECT& box, HDC source, const Dib& dib, COLORREF transparent) {
    if (!source) return;
    const LoadedBitmap bitmap = CreateDeviceBitmap(dc, dib);
    if (!bitmap) return;
    // Declared after the bitmap and so destroyed before it: the bitmap is out of the source
    // context when it is deleted.
    const SelectedObject selected(source, bitmap.get());
    CopyFitted(dc, box, source, dib.size(), transparent);
}

}  // namespace

void UiDrawBitmapFit(Dialog dialog, HDC dc, int controlId, std::span<const BYTE> image, COLORREF transparent) {
    if (const auto dib = Dib::fromFileImage({image.begin(), image.end()}))
        DrawFitted(dc, dialog[controlId].bounds(), PreviewGdiCache::of(dialog).bitmapDc(dc), *dib, transparent);
}

void PreviewDrawBitmapFile(Dialog dialog, HDC dc, int controlId, WideView path) {
    // The temporary context lives until the whole call has returned. If it could not be made,
    // DrawFitted gets null and draws nothing.
    if (const auto dib = Dib::load(MakeShortPath(path)))
        DrawFitted(dc, dialog[controlId].bounds(), CreateSourceDc(dc).get(), *dib, kNoTransparentColor);
}

bool UiDrawResourceBitmap(Dialog dialog, HDC dc, HMODULE module, int controlId, LPCWSTR name, bool transparent) {
    const LoadedBitmap bitmap(LoadBitmapW(module, name));
    const DeviceContext source = CreateSourceDc(dc);
    BITMAP format;
    if (!bitmap || !source || !GetObjectW(bitmap.get(), sizeof format, &format)) return false;

    const SelectedObject selected(source.get(), bitmap.get());
    // The transparent colour is read from the source context, so the bitmap must already be
    // selected there.
    return CopyFitted(dc, dialog[controlId].bounds(), source.get(), {format.bmWidth, format.bmHeight},
                      transparent ? GetPixel(source.get(), 0, 0) : kNoTransparentColor);
}

// The context must be one that draws in colour: for a fresh memory context Windows makes a monochrome bitmap.
LoadedBitmap CreateDeviceBitmap(HDC dc, const Dib& dib) {
    // CBM_INIT has GDI fill the new bitmap from the pixels at once, so the bitmap does not depend
    // on the Dib afterwards.
    return LoadedBitmap(CreateDIBitmap(dc, &dib.info()->bmiHeader, CBM_INIT, dib.pixels(), dib.info(), DIB_RGB_COLORS));
}
