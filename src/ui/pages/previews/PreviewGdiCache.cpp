/*
 * Makes GDI objects when they are first asked for and lends out the kept handle afterwards. A
 * creation that fails leaves its place empty, so the next request tries again. The preview bitmap
 * only grows.
 */
#include "ui/pages/previews/PreviewGdiCache.h"

#include <algorithm>

WatermarkFonts WatermarkFonts::create(LOGFONTW rotated) {
    LOGFONTW upright = rotated;
    upright.lfEscapement = 0;
    return {OwnedFont(CreateFontIndirectW(&upright)), OwnedFont(CreateFontIndirectW(&rotated))};
}

HDC PreviewGdiCache::previewDc(HDC paintDc, SIZE size) {
    if (!_previewDc) _previewDc.reset(CreateCompatibleDC(paintDc));
    if (!_previewDc) return nullptr;
    if (size.cx <= _previewSize.cx && size.cy <= _previewSize.cy) return _previewDc.get();

    // Square, so that it also serves when the paper is turned.
    const LONG side = std::max(size.cx, size.cy);
    // Made for the paint context, because a fresh memory context holds a monochrome bitmap and
    // would give another one.
    LoadedBitmap larger(CreateCompatibleBitmap(paintDc, side, side));
    if (!larger) return nullptr;
    // The larger bitmap must be selected before the assignment frees the old one: GDI does not
    // delete a bitmap that is still selected.
    SelectObject(_previewDc.get(), larger.get());
    _previewBitmap = std::move(larger);
    _previewSize = {side, side};
    return _previewDc.get();
}

HDC PreviewGdiCache::bitmapDc(HDC paintDc) {
    if (!_bitmapDc) _bitmapDc.reset(CreateCompatibleDC(paintDc));
    // Set on every call, since the context outlives a paint and the next one may use another mode.
    if (_bitmapDc) SetMapMode(_bitmapDc.get(), GetMapMode(paintDc));
    return _bitmapDc.get();
}

HPEN PreviewGdiCache::pen(COLORREF color) {
    OwnedPen& pen = _pens[color];
    if (!pen) pen.reset(CreatePen(PS_SOLID, 0, color));
    return pen.get();
}

HPEN PreviewGdiCache::dottedPen() {
    if (!_dottedPen) _dottedPen.reset(CreatePen(PS_DOT, 0, PreviewColor::black));
    return _dottedPen.get();
}

HBRUSH PreviewGdiCache::brush(COLORREF color) {
    OwnedBrush& brush = _brushes[color];
    if (!brush) brush.reset(CreateSolidBrush(color));
    return brush.get();
}

const WatermarkFonts& PreviewGdiCache::watermarkFonts(const WatermarkRecord& record, const LOGFONTW& rotated) {
    // The height is compared too, because the same record needs other fonts in a preview of
    // another size.
    if (!_watermarkFonts || record != _fontsRecord || rotated.lfHeight != _fontsHeight) {
        _watermarkFonts = WatermarkFonts::create(rotated);
        _fontsRecord = record;
        _fontsHeight = rotated.lfHeight;
    }
    return _watermarkFonts;
}
