// The drawing objects that all previews of a sheet share. Each is made on first use and goes with the sheet. They are
// lent, and null when GDI cannot make them. Between two paints none is selected but the preview bitmap.
#pragma once

#include <map>

#include "config/watermark_record.h"
#include "drawing/gdi.h"
#include "ui/framework/controls/dialog.h"

namespace PreviewColor {
enum : COLORREF {
    black = RGB(0, 0, 0),
    darkGrey = RGB(64, 64, 64),
    grey = RGB(128, 128, 128),
    lightGrey = RGB(192, 192, 192),
    blue = RGB(0, 0, 255),
    green = RGB(0, 128, 0),
    yellow = RGB(255, 255, 0),
    red = RGB(255, 0, 0),
};
}

// A turned font measures text unreliably, so the upright one measures and the rotated one draws.
struct WatermarkFonts {
    OwnedFont upright;
    OwnedFont rotated;

    static WatermarkFonts create(LOGFONTW rotated);
    explicit operator bool() const { return upright && rotated; }
};

class PreviewGdiCache {
  public:
    static PreviewGdiCache& of(Dialog dialog) { return dialog.sheet().previewCache.get<PreviewGdiCache>(); }

    // Memory contexts that are compatible with the given one.
    HDC previewDc(HDC paintDc, SIZE size);  // with a bitmap of at least that size
    HDC bitmapDc(HDC paintDc);              // for the bitmap that is the source of a copy

    HPEN pen(COLORREF color);  // solid, one pixel wide
    HPEN dottedPen();
    HBRUSH brush(COLORREF color);

    // They are kept until another record or another height is asked for.
    const WatermarkFonts& watermarkFonts(const WatermarkRecord& record, const LOGFONTW& rotated);

  private:
    std::map<COLORREF, OwnedPen> _pens;
    std::map<COLORREF, OwnedBrush> _brushes;
    OwnedPen _dottedPen;

    WatermarkFonts _watermarkFonts;
    WatermarkRecord _fontsRecord;
    LONG _fontsHeight = 0;

    LoadedBitmap _previewBitmap;
    SIZE _previewSize = {};

    // Last, so that they are deleted before what is selected into them.
    DeviceContext _previewDc;
    DeviceContext _bitmapDc;
};
