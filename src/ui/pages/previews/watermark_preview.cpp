/*
 * Draws a watermark as text, as glyph outlines or as an image into the cell of one previewed page.
 * PreviewDrawWatermark picks the branch. Each branch works out the size of the mark in pixels,
 * gets one position from PlaceWithin, lets Positions multiply it when the placement is tiled, and
 * draws clipped to the cell. Both text branches prepare the context through PrepareText.
 * PreviewProvideImage belongs to an earlier step: it sets up the file that the image branch
 * prefers.
 */
#include "ui/pages/previews/watermark_preview.h"

#include "config/store/printer_access.h"
#include "drawing/fixed_angles.h"
#include "drawing/geometry.h"
#include "drawing/glyph_outline.h"
#include "drawing/glyph_text.h"
#include "driver/devmode/devmode_modes.h"
#include "driver/printing/overlay_page.h"
#include "pal/file_status.h"
#include "ui/pages/previews/PreviewGdiCache.h"
#include "ui/pages/previews/fitted_bitmaps.h"

namespace {

// Placement

enum class Align { start, middle, end };
struct Alignment {
    WORD placement;
    Align across, down;
};
// Any other placement is centred.
// clang-format off
constexpr Alignment kAlignments[] = {
    {WatermarkPlacement::tiled,       Align::start,  Align::start},
    {WatermarkPlacement::top,         Align::middle, Align::start},
    {WatermarkPlacement::right,       Align::end,    Align::middle},
    {WatermarkPlacement::bottom,      Align::middle, Align::end},
    {WatermarkPlacement::left,        Align::start,  Align::middle},
    {WatermarkPlacement::topLeft,     Align::start,  Align::start},
    {WatermarkPlacement::topRight,    Align::end,    Align::start},
    {WatermarkPlacement::bottomLeft,  Align::start,  Align::end},
    {WatermarkPlacement::bottomRight, Align::end,    Align::end},
};
// clang-format on

// Where the record puts a point that may lie anywhere in the range, edges included. Its offset counts upwards.
POINT PlaceWithin(const RECT& range, POINT middle, const WatermarkRecord& record) {
    const auto pick = [](Align align, LONG start, LONG centered, LONG end) {
        return align == Align::start ? start : align == Align::end ? end : centered;
    };
    POINT point = middle;
    // A placement without a row, scaledToPage among them, keeps the middle.
    const auto row = std::ranges::find(kAlignments, record.WMPlacement, &Alignment::placement);
    if (row != std::end(kAlignments))
        point = {pick(row->across, range.left, middle.x, range.right),
                 pick(row->down, range.top, middle.y, range.bottom)};
    // Rows of pixels count downwards, hence the minus: from y = 100 an offset of 10 leads to 90.
    return {point.x + record.WMPositionX, point.y - record.WMPositionY};
}

// Narrows the cell by half a box on each side, so that the box, not its centre, meets the edge: a
// box 60 wide in a cell from 0 to 200 has its centre between 30 and 170.
POINT CenterOfText(const RECT& cell, SIZE box, const WatermarkRecord& record) {
    const RECT range = {cell.left + box.cx / 2, cell.top + box.cy / 2, cell.right - box.cx / 2,
                        cell.bottom - box.cy / 2};
    return PlaceWithin(range, {cell.left + WidthOf(cell) / 2, cell.top + HeightOf(cell) / 2}, record);
}

// Here the position is the top left corner, so an image 60 wide in a cell from 0 to 200 starts
// between 0 and 140.
POINT CornerOfImage(const RECT& cell, SIZE size, const WatermarkRecord& record) {
    const RECT centered = CenteredIn(cell, size);
    return PlaceWithin({cell.left, cell.top, cell.right - size.cx, cell.bottom - size.cy},
                       {centered.left, centered.top}, record);
}

// The position, moved by whole steps until it lies at the edge or at most one step before it.
LONG FirstTile(LONG position, LONG step, LONG edge) {
    // Rounds the number of steps up, so that the result does not stay beyond the edge: from 25
    // with step 10 and edge 0, (25 + 9) / 10 = 3 steps lead to -5. The step must be positive,
    // which AtLeastOnePixel ensures for the callers.
    if (position > edge) return position - (position - edge + step - 1) / step * step;
    // Rounds down, so as not to pass the edge: from -25, 24 / 10 = 2 steps lead to -5. The max
    // keeps a position on the edge from moving back when the step is 1.
    return position + std::max<LONG>(edge - position - 1, 0) / step * step;
}

// The one position, or those of all tiles that begin before the right and bottom edge of the area.
std::vector<POINT> Positions(const WatermarkRecord& record, POINT position, SIZE tile, const RECT& area) {
    if (record.WMPlacement != WatermarkPlacement::tiled) return {position};
    std::vector<POINT> tiles;
    for (LONG y = FirstTile(position.y, tile.cy, area.top); y < area.bottom; y += tile.cy)
        for (LONG x = FirstTile(position.x, tile.cx, area.left); x < area.right; x += tile.cx)
            tiles.push_back({x, y});
    return tiles;
}

// A text reaches to all sides of its position, so a further row and column show a part of theirs.
std::vector<POINT> TextPositions(const WatermarkRecord& record, POINT position, SIZE box, const RECT& cell) {
    return Positions(record, position, box, {cell.left, cell.top, cell.right + box.cx, cell.bottom + box.cy});
}

// A side that was scaled down to 0 would make FirstTile divide by zero and the loops in Positions
// stand still.
SIZE AtLeastOnePixel(SIZE size) { return {std::max<LONG>(size.cx, 1), std::max<LONG>(size.cy, 1)}; }

// Text

// In proportion to the page. A record without a size gets the font's default.
LONG FontHeight(const PreviewDescription& preview) {
    constexpr LONG kSmallest = 3, kLargest = 2000;  // pixels; less would leave no trace
    if (preview.Watermark->WMSize == 0) return 0;
    const LONG height = Proportion(preview.Watermark->WMSize, preview.PreviewScaleNum, preview.PreviewScaleDen);
    // Negative, because GDI then takes the height as that of the characters without internal
    // leading. A scaled height of 1 becomes -3. Callers that calculate with the result must reckon
    // with the sign.
    return -std::clamp(height, kSmallest, kLargest);
}

LOGFONTW RotatedFont(const PreviewDescription& preview) {
    const WatermarkRecord& record = *preview.Watermark;
    LOGFONTW font = {};
    font.lfHeight = FontHeight(preview);
    font.lfEscapement = record.WMAngle;
    font.lfWeight = record.WMBold ? FW_BOLD : FW_NORMAL;
    font.lfItalic = record.WMItalic ? TRUE : FALSE;
    font.lfCharSet = record.WMCharSet;
    SetFieldText(font.lfFaceName, FieldText(record.WMFace));
    return font;
}

COLORREF InkOf(const PreviewDescription& preview) {
    return preview.Color ? preview.Watermark->WMColor : GreyOf(preview.Watermark->WMColor);
}

// The room that the upright text needs, 0 for none. Leaves the context ready to draw the rotated one.
SIZE PrepareText(HDC dc, const WatermarkFonts& fonts, const PreviewDescription& preview) {
    const WatermarkRecord& record = *preview.Watermark;
    const WideView text = FieldText(record.WMString);
    SIZE extent = {};
    // Measured upright, since the callers turn the extent themselves with RotatedExtent. An empty
    // result makes them draw nothing.
    SelectObject(dc, fonts.upright.get());
    GetTextExtentPoint32W(dc, text.data(), static_cast<int>(text.size()), &extent);
    SelectObject(dc, fonts.rotated.get());
    // Positions for ExtTextOutW now mean the middle of the base line. The rotated font stays
    // selected, for the drawing and for ReadGlyphs.
    SetTextAlign(dc, TA_CENTER | TA_BASELINE | (record.WMRTL ? TA_RTLREADING : 0));
    return HasArea(extent) ? RoomForText(extent, FontHeight(preview), record.WMItalic) : SIZE();
}

void PreviewDrawTextWatermark(Dialog dialog, HDC dc, const PreviewDescription& preview, const RECT& cell) {
    const WatermarkRecord& record = *preview.Watermark;
    const WatermarkFonts& fonts = PreviewGdiCache::of(dialog).watermarkFonts(record, RotatedFont(preview));
    if (!fonts) return;
    const SavedDcState saved(dc);
    const SIZE extent = PrepareText(dc, fonts, preview);
    if (!HasArea(extent)) return;
    SetTextColor(dc, InkOf(preview));

    const SIZE box = AtLeastOnePixel(RotatedExtent(extent, record.WMAngle));
    const POINT center = CenterOfText(cell, box, record);
    // The base line is taken to lie a quarter of the text's height below the middle. Upright text
    // 40 high gives {0, 10}, so it is drawn at center.y + 10; at other angles the offset turns
    // with the text.
    const POINT toBaseLine = RotatePoint({0, extent.cy / 4}, record.WMAngle);
    const WideView text = FieldText(record.WMString);
    for (const POINT at : TextPositions(record, {center.x - toBaseLine.x, center.y + toBaseLine.y}, box, cell))
        ExtTextOutW(dc, at.x, at.y, ETO_CLIPPED, &cell, text.data(), static_cast<UINT>(text.size()), nullptr);
}

// Outline text

void DrawGlyphString(HDC dc, std::span<const Glyph> glyphs, POINT at) {
    for (const Glyph& glyph : glyphs) {
        DrawGlyphOutline(dc, glyph.outline, at);
        at = {at.x + glyph.metrics.gmCellIncX, at.y + glyph.metrics.gmCellIncY};
    }
}

void PreviewDrawOutlineWatermark(HDC dc, const PreviewDescription& preview, const RECT& cell) {
    const WatermarkRecord& record = *preview.Watermark;
    LOGFONTW font = RotatedFont(preview);
    // Orientation equals escapement, so the outlines come already turned. TrueType is demanded
    // below because GetGlyphOutlineW has no outline to give for a raster font.
    font.lfOrientation = record.WMAngle;
    font.lfOutPrecision = OUT_TT_ONLY_PRECIS;
    const WatermarkFonts fonts = WatermarkFonts::create(font);
    const OwnedPen pen(CreatePen(PS_SOLID, 1, InkOf(preview)));
    if (!fonts || !pen) return;

    // Declared after fonts and pen, so it is destroyed first and takes them out of the context
    // before they are deleted.
    const SavedDcState saved(dc);
    const SIZE extent = PrepareText(dc, fonts, preview);
    if (!HasArea(extent)) return;
    SelectObject(dc, pen.get());
    // DrawGlyphOutline is given no clip rectangle, unlike ExtTextOutW, so the context has to
    // confine the lines.
    IntersectClipRect(dc, cell.left, cell.top, cell.right, cell.bottom);

    const SIZE box = AtLeastOnePixel(RotatedExtent(extent, record.WMAngle));
    const POINT center = CenterOfText(cell, box, record);
    // FontHeight is 0 or negative, so subtracting the slant below moves the start to the right:
    // width 200 and height -40 give -100 + 10 = -90.
    const LONG slant = record.WMItalic ? FontHeight(preview) / 4 : 0;
    const POINT toStart = RotatePoint({-extent.cx / 2 - slant, -extent.cy / 4}, record.WMAngle);
    const WideView text = FieldText(record.WMString);
    // Without placed glyphs the characters themselves serve as codes. The glyphs are read once and
    // shared by all tiles.
    const GlyphCodes codes = PlaceGlyphs(dc, text).value_or(GlyphCodes{WideText(text)});
    const std::vector<Glyph> glyphs = ReadGlyphs(dc, codes, GetGlyphOutlineW);
    for (const POINT at : TextPositions(record, {center.x + toStart.x, center.y - toStart.y}, box, cell))
        DrawGlyphString(dc, glyphs, at);
}

// Images

SIZE ImageSizeInCell(const PreviewDescription& preview, const RECT& cell, SIZE pixels) {
    const WatermarkRecord& record = *preview.Watermark;
    if (record.WMPlacement == WatermarkPlacement::scaledToPage) {
        // Only the ratio of the two scales counts, as the result is fitted into the cell: 200 x
        // 100 at 50 and 100 becomes 10000 x 10000, a square.
        const SIZE scaled = {Proportion(pixels.cx, record.WMScaleX, 1), Proportion(pixels.cy, record.WMScaleY, 1)};
        return AtLeastOnePixel(SizeOf(FittedInto(cell, AtLeastOnePixel(scaled))));
    }
    // The shorter sides of cell and page, whether the page stands or lies.
    const LONGLONG cellSide = std::min(WidthOf(cell), HeightOf(cell));
    const LONGLONG pageSide = preview.PreviewScaleDen / kPointsPerInch;
    const auto inCell = [&](LONG length, DWORD percent) {
        // Pixels over resolution are inches, and pageSide is in hundredths of an inch. An image of
        // 300 pixels at 300 per inch, on a page 850 wide shown 170 wide, takes 300 * 17000 /
        // 255000 = 20 pixels, and 10 at 50 percent. The 64-bit sides keep these products from
        // overflowing.
        const LONG unscaled = Proportion(length, cellSide * kHundredthsPerInch, pageSide * record.WMResolution);
        return Proportion(unscaled, percent, 100);
    };
    return AtLeastOnePixel({inCell(pixels.cx, record.WMScaleX), inCell(pixels.cy, record.WMScaleY)});
}

// False when the file cannot be used.
bool PreviewDrawImageWatermark(Dialog dialog, HDC dc, const PreviewDescription& preview, const RECT& cell) {
    const WatermarkRecord& record = *preview.Watermark;
    const HDC source = PreviewGdiCache::of(dialog).bitmapDc(dc);
    if (!source || record.WMResolution <= 0 || preview.PreviewScaleDen <= 0) return false;

    const WideText& copyPath = dialog.sheet().previewBitmapPath;
    const auto dib =
        Dib::load(MakeShortPath(FileExists(copyPath) ? WideView(copyPath) : FieldText(record.WMImageName)));
    const LoadedBitmap bitmap = dib ? CreateDeviceBitmap(dc, *dib) : LoadedBitmap();
    if (!bitmap) return false;
    // Destroyed before the bitmap, which must not be deleted while it is selected.
    const SelectedObject selected(source, bitmap.get());

    const SIZE size = ImageSizeInCell(preview, cell, dib->size());
    for (const POINT at : Positions(record, CornerOfImage(cell, size, record), size, cell)) {
        StretchedCopy copy = {{}, dib->size(), at, size};
        PreviewClipBlit(copy, cell);
        if (!HasArea(copy.toSize)) continue;  // a negative extent would mirror the image back into view
        if (!StretchPicture(dc, copy.to, copy.toSize, source, copy.from, copy.fromSize)) return false;
    }
    return true;
}

bool IsOrdinaryFile(WideView path) {
    const DWORD attributes = GetFileAttributesW(WideText(path).c_str());
    return attributes != INVALID_FILE_ATTRIBUTES && !(attributes & (FILE_ATTRIBUTE_DIRECTORY | FILE_ATTRIBUTE_DEVICE));
}

// The XPS pipeline prints kinds of images that GDI cannot show.
void DrawImagePlaceholder(Dialog dialog, HDC dc, PreviewDescription preview, const RECT& cell) {
    const WatermarkRecord& image = *preview.Watermark;
    WatermarkRecord word = {.WMType = WatermarkText,
                            .WMPlacement = image.WMPlacement,
                            .WMPositionX = image.WMPositionX,
                            .WMPositionY = image.WMPositionY,
                            .WMAngle = 450};
    SetFieldText(word.WMString, TEXT("IMAGE"));
    SetFieldText(word.WMFace, TEXT("Arial"));
    // The description came by value, so the caller's still points to the image.
    preview.Watermark = &word;
    PreviewDrawTextWatermark(dialog, dc, preview, cell);
}

// One direction of a stretched copy.
void ClipExtent(LONG& from, LONG& fromLength, LONG& to, LONG& toLength, LONG start, LONG end) {
    if (to < start) {
        // Source and destination shrink in the same ratio. A copy of 50 onto 100 at -20, clipped
        // to 0..60, loses 10 and 20 here and another 10 and 20 at the end, leaving 30 onto 60. The
        // share must be taken before toLength changes.
        const LONG cut = Proportion(start - to, fromLength, toLength);
        from += cut;
        fromLength -= cut;
        toLength -= start - to;
        to = start;
    }
    if (to + toLength > end) {
        fromLength -= Proportion(to + toLength - end, fromLength, toLength);
        // Zero or negative when the copy begins at or past the end, and the image branch then
        // skips it.
        toLength = end - to;
    }
}

}  // namespace

void PreviewDrawWatermark(Dialog dialog, HDC dc, const PreviewDescription& preview, const RECT& cell) {
    if (!preview.Watermark || !HasArea(SizeOf(cell))) return;
    const WatermarkRecord& record = *preview.Watermark;
    if (record.WMType == WatermarkImage) {
        const bool drawn = PreviewDrawImageWatermark(dialog, dc, preview, cell);
        // The placeholder needs both the XPS pipeline and an existing file; otherwise a failed
        // image gets no substitute.
        if (!drawn && ConfigIsXpsPipeline(dialog.config()) && IsOrdinaryFile(FieldText(record.WMImageName)))
            DrawImagePlaceholder(dialog, dc, preview, cell);
    } else if (record.WMString[0] == 0) {
        return;
    } else if (record.WMOutline) {
        PreviewDrawOutlineWatermark(dc, preview, cell);
    } else {
        PreviewDrawTextWatermark(dialog, dc, preview, cell);
    }
}

// After a copy that failed, the image of another watermark must not stay there.
void PreviewProvideImage(const SheetContext& sheet, const WatermarkRecord& record) {
    const WideText bitmap(FieldText(record.WMImageBmpName));
    // FALSE lets the copy replace the previous file. Once that is deleted, the image branch falls
    // back to WMImageName.
    if (bitmap.empty() || !CopyFileW(bitmap.c_str(), sheet.previewBitmapPath.c_str(), FALSE))
        DeleteFileW(sheet.previewBitmapPath.c_str());
}

void PreviewClipBlit(StretchedCopy& copy, const RECT& clip) {
    ClipExtent(copy.from.x, copy.fromSize.cx, copy.to.x, copy.toSize.cx, clip.left, clip.right);
    ClipExtent(copy.from.y, copy.fromSize.cy, copy.to.y, copy.toSize.cy, clip.top, clip.bottom);
}
