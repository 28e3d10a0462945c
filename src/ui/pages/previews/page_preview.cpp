/*
 * Draws a small picture of a sheet of paper, with its sample, watermark and labels, in the place
 * of a dialog's control. PreviewDrawPage first normalizes the description, then fits the target,
 * which is the paper printed on, and the page into the same square. SheetPainter paints the sheet
 * in a memory context, and only a finished picture is copied to the screen. The description is
 * working storage: sizes, scale and the watermark's positions are overwritten on the way.
 */
#include "ui/pages/previews/page_preview.h"

#include "config/config_texts.h"
#include "config/paper_dimensions.h"
#include "drawing/geometry.h"
#include "ui/framework/sheet_choices.h"
#include "ui/pages/previews/nup_layout.h"
#include "ui/pages/previews/page_samples.h"
#include "ui/pages/previews/watermark_preview.h"

namespace {

SIZE PageSize(const PreviewDescription& preview) { return {preview.PageWidth, preview.PageHeight}; }
SIZE TargetSize(const PreviewDescription& preview) { return {preview.TargetWidth, preview.TargetHeight}; }

bool IsPrintedOnOtherPaper(const PreviewDescription& preview) {
    return preview.TargetWidth != preview.PageWidth || preview.TargetHeight != preview.PageHeight;
}

// Reduces page and target alike, until that side of the target has the longest length.
void LimitTarget(PreviewDescription& preview, LONG side) {
    // The side comes by value, because the loop overwrites the field it was read from.
    if (side <= kLongestPreviewPaper) return;
    for (LONG* length : {&preview.PageWidth, &preview.PageHeight, &preview.TargetWidth, &preview.TargetHeight})
        *length = Proportion(*length, kLongestPreviewPaper, side);
}

LONG ScaleToFit(SIZE page, SIZE target) {
    // Compares height to width in thousandths to find the side that limits the scale. A page of
    // 200 by 400 on a target of 200 by 200 has 2000 against 1000, so the heights decide: 200 * 100
    // / 400 gives 50 percent.
    const bool pageIsTaller = Proportion(target.cy, 1000, target.cx) < Proportion(page.cy, 1000, page.cx);
    return pageIsTaller ? Proportion(target.cy, 100, page.cy) : Proportion(target.cx, 100, page.cx);
}

void Normalize(PreviewDescription& preview) {
    // Zero stands for a scale that was not given.
    if (preview.Scale == 0) preview.Scale = 100;
    // A target that lacks one side counts as none, and the page is then its own paper.
    if (preview.TargetWidth == 0 || preview.TargetHeight == 0) {
        preview.TargetWidth = preview.PageWidth;
        preview.TargetHeight = preview.PageHeight;
    }
    // The second call sees a width that the first may already have reduced, so the sizes shrink no
    // more than needed.
    LimitTarget(preview, preview.TargetHeight);
    LimitTarget(preview, preview.TargetWidth);
    // Replaces the given scale, and only when page and paper differ.
    if (preview.FitToPage && IsPrintedOnOtherPaper(preview))
        preview.Scale = ScaleToFit(PageSize(preview), TargetSize(preview));
}

void SetWidthAboutCenter(RECT& box, LONG halfWidth) {
    // Taken before the sides move, since it is computed from them.
    const LONG center = CenterOf(box).x;
    box.left = center - halfWidth;
    box.right = center + halfWidth;
}

void SetHeight(RECT& box, LONG height, bool aboutCenter) {
    const LONG center = CenterOf(box).y;
    // Without centring the bottom edge stays and the top comes down. A box from 0 to 100 that gets
    // the height 40 runs from 30 to 70 when centred, else from 60 to 100.
    if (aboutCenter) box.bottom = center + height / 2;
    box.top = aboutCenter ? center - height / 2 : box.bottom - height;
}

// Cuts the longer side down to the shorter one. The width is always cut about the centre, the
// height as the caller asks.
RECT SquareIn(RECT box, bool centerVertically) {
    if (WidthOf(box) > HeightOf(box))
        SetWidthAboutCenter(box, HeightOf(box) / 2);
    else if (HeightOf(box) > WidthOf(box))
        SetHeight(box, WidthOf(box), centerVertically);
    return box;
}

// By the share that the paper's longer side has of the largest paper's. A paper that is larger still grows.
void ReduceAgainstLargest(RECT& box, SIZE paper, bool centerVertically, const PrinterConfiguration& configuration) {
    const PaperExtent extent = GetMaxPaperExtent(configuration);
    // The printer's extent is in units ten times as coarse as the preview's sizes. It is limited
    // before it is multiplied, so the result stays within the longest preview paper.
    const LONG largest = std::min(paper.cx > paper.cy ? extent.width : extent.length, kLongestPreviewPaper / 10) * 10;
    // Without a known extent the box keeps its size.
    if (largest <= 0) return;
    // For a paper of 1500 and a largest one of 2000, 250 thousandths are missing. Dividing by 2000
    // gives half of that for each side: a box 200 high loses 25 at top and bottom, and 150 remain.
    // When the box stands on its bottom edge, the top takes both halves.
    const LONG missing = 1000 - Proportion(std::max(paper.cx, paper.cy), 1000, largest);
    const LONG down = Proportion(HeightOf(box), missing, 2000), across = Proportion(WidthOf(box), missing, 2000);
    box.top += centerVertically ? down : 2 * down;
    box.bottom -= centerVertically ? down : 0;
    box.left += across;
    box.right -= across;
}

RECT ContentPlace(const PreviewDescription& preview, SIZE sheet, SIZE page) {
    // The scale applies to the page alone. The sheet keeps its size, and an anchored side starts
    // at the sheet's edge instead of being centred.
    const SIZE size = {Proportion(page.cx, preview.Scale, 100), Proportion(page.cy, preview.Scale, 100)};
    const RECT centered = CenteredIn(RectAt({}, sheet), size);
    return RectAt({preview.AnchorLeft ? 0 : centered.left, preview.AnchorTop ? 0 : centered.top}, size);
}

// Draws one sheet into the memory context, with its top left corner at the origin.
class SheetPainter {
  public:
    // Members are initialized in the order of their declaration, so the sheet and the content must
    // stay declared before the cell area, which copies one of them. A single page on other paper
    // has its label and watermark placed on the page, anything else on the whole sheet.
    SheetPainter(Dialog dialog, HDC dc, PreviewDescription& preview, const NupLayout& layout, SIZE sheet, SIZE page)
        : _dialog(dialog),
          _cache(PreviewGdiCache::of(dialog)),
          _dc(dc),
          _preview(preview),
          _layout(layout),
          _sheet(RectAt({}, sheet)),
          _content(ContentPlace(preview, sheet, page)),
          _cellArea(!layout.isNup() && IsPrintedOnOtherPaper(preview) ? _content : _sheet),
          _text(ConfigGetPreviewLabel(dialog.config())) {}

    [[nodiscard]] bool paint(SIZE realPage) {
        const HPEN black = _cache.pen(PreviewColor::black);
        if (!black) return false;
        // Restores the context at the end, so that the shared pens do not stay selected between
        // paints.
        const SavedDcState saved(_dc);
        SetBkMode(_dc, TRANSPARENT);
        SelectObject(_dc, GetStockObject(WHITE_BRUSH));
        SelectObject(_dc, black);

        DrawRectangle(_dc, _sheet);
        if (!drawSample()) return false;
        // Must come before the cells, which draw the watermark with the scaled values.
        if (_preview.Watermark) scaleWatermark(realPage);
        drawCells();
        // One tile or none draws no line, because the loops start at 1.
        if (_preview.PagesPerSheet != kBookletLayout) drawGrid(_preview.PosterTiles, _preview.PosterTiles);
        drawFrame();
        return true;
    }

  private:
    bool drawSample() {
        if (_preview.PagesPerSheet <= 0 || _text.size() != 1) return true;
        // Dotted lines separate the pages only when these have no borders. The borders themselves
        // are drawn later, cell by cell.
        if (_layout.isNup()) return _preview.PageBorders || drawDividers();
        if (_preview.Envelope) return PreviewDrawEnvelopeSample(_cache, _dc, _preview, _content);
        return PreviewDrawPageSample(_cache, _dc, _preview, _content, _text);
    }

    bool drawDividers() {
        const HPEN dotted = _cache.dottedPen();
        if (!dotted) return false;
        const SelectedObject selected(_dc, dotted);
        drawGrid(_layout.columns, _layout.rows);
        return true;
    }

    // Cells of less than a pixel would put all their lines on the frame.
    void drawGrid(LONG columns, LONG rows) const {
        if (columns > _sheet.right && rows > _sheet.bottom) return;
        for (LONG line = 1; line < columns; ++line) {
            // Divides first, as cellAt does, so that lines and cells agree: 100 pixels in 3
            // columns give lines at 33 and 66.
            const LONG x = line * (_sheet.right / columns);
            DrawLine(_dc, {x, 0}, {x, _sheet.bottom - 1});
        }
        for (LONG line = 1; line < rows; ++line) {
            const LONG y = line * (_sheet.bottom / rows);
            DrawLine(_dc, {0, y}, {_sheet.right - 1, y});
        }
    }

    // Once more, because an enlarged page covers it.
    void drawFrame() const {
        const SelectedObject hollow(_dc, GetStockObject(NULL_BRUSH));
        DrawRectangle(_dc, _sheet);
    }

    SIZE nominalCellSize() const {
        // Adding the number of columns before the division makes a cell one pixel wider than its
        // share. For a width of 100, 2 columns and an inset of 3, this is 102 / 2 - 3 = 48.
        return {(WidthOf(_cellArea) + _layout.columns) / _layout.columns - _layout.inset,
                (HeightOf(_cellArea) + _layout.rows) / _layout.rows - _layout.inset};
    }

    RECT cellAt(LONG column, LONG row) const {
        const LONG x = _cellArea.left + column * (WidthOf(_cellArea) / _layout.columns);
        const LONG y = _cellArea.top + row * (_sheet.bottom / _layout.rows);
        const SIZE size = nominalCellSize();
        const LONG inset = _layout.inset;
        // Keeps the last cells off the sheet's edge. With the width of 100 above, the first cell
        // runs from 3 to 48; the second would end at 98 and is cut to 97.
        return {x + inset, y + inset, std::min(x + size.cx, _sheet.right - inset),
                std::min(y + size.cy, _sheet.bottom - inset)};
    }

    // A watermark has its measures on the real page, whose shorter side is the cell's shorter side.
    void scaleWatermark(SIZE realPage) {
        const SIZE cell = SizeOf(cellAt(0, 0));
        const auto [shorter, longer] = std::minmax(realPage.cx, realPage.cy);
        // Uses the nominal size, which the sheet's edge has not cut.
        const bool upright = nominalCellSize().cy > nominalCellSize().cx;
        WatermarkRecord& record = *_preview.Watermark;
        // A position of 500 on a page 2000 wide comes to 25 in a cell 100 wide. The result
        // replaces the value in the caller's record, so this must run only once for a record.
        record.WMPositionX = Proportion(cell.cx, record.WMPositionX, upright ? shorter : longer);
        record.WMPositionY = Proportion(cell.cy, record.WMPositionY, upright ? longer : shorter);
        // Num / Den turns a length in points into pixels of the cell: the two constants lead from
        // points to the page's units, and the shorter sides from there to pixels.
        _preview.PreviewScaleNum = Proportion(upright ? cell.cx : cell.cy, kHundredthsPerInch, 1);
        _preview.PreviewScaleDen = Proportion(shorter, kPointsPerInch, 1);
    }

    WideText labelAt(LONG column, LONG row) const {
        // A single page shows its text as a label only if it is longer than one letter and no
        // watermark takes its place.
        if (_layout.isNup()) return _layout.label(_preview.PageOrder, column, row);
        return _text.size() > 1 && !_preview.Watermark ? _text : WideText();
    }

    bool hasWatermark(WideView label) const {
        // Among several pages the first is known by its label, "1" or a booklet's "A", wherever
        // the reading order has put it. A single page always qualifies.
        return !_preview.WatermarkFirstPageOnly || _preview.PagesPerSheet < 2 || label == TEXT("1") ||
               label == TEXT("A");
    }

    OwnedFont createLabelFont() const {
        LOGFONTW font = {};
        // Two thirds of the first cell's height, for all cells alike.
        font.lfHeight = HeightOf(Shrunk(cellAt(0, 0), 1)) * 2 / 3;
        SetFieldText(font.lfFaceName, TEXT("Arial"));
        return OwnedFont(CreateFontIndirectW(&font));
    }

    void drawCells() const {
        // If the first cell has no label, none has, and no font is needed.
        const OwnedFont font = labelAt(0, 0).empty() ? OwnedFont() : createLabelFont();
        const SelectedObject selected(_dc, font.get());
        for (LONG row = 0; row < _layout.rows; ++row)
            for (LONG column = 0; column < _layout.columns; ++column)
                drawCell(cellAt(column, row), labelAt(column, row));
    }

    void drawCell(const RECT& cell, WideView label) const {
        // A single page has the sheet's frame; a border of its own would paint over its sample.
        if (_preview.PageBorders && _layout.isNup()) DrawRectangle(_dc, cell);
        const RECT inside = Shrunk(cell, 1);
        // The label comes last, so that it stays readable on top of the watermark.
        if (hasWatermark(label)) PreviewDrawWatermark(_dialog, _dc, _preview, inside);
        if (!label.empty()) PreviewDrawLabel(_dc, label, inside);
    }

    Dialog _dialog;
    PreviewGdiCache& _cache;
    HDC _dc;
    PreviewDescription& _preview;
    NupLayout _layout;
    RECT _sheet;
    RECT _content;   // the page, at its scale
    RECT _cellArea;  // what the layout divides
    WideText _text;  // one letter for the sample page, or a label that stands in its place
};

}  // namespace

void PreviewDrawPage(Dialog dialog, HDC paintDc, PreviewDescription& preview) {
    // Kept before Normalize can reduce it, because the watermark's positions refer to the real
    // page.
    const SIZE realPage = PageSize(preview);
    Normalize(preview);
    if (!HasArea(PageSize(preview)) || !HasArea(TargetSize(preview))) return;

    RECT sheet = SquareIn(dialog[preview.ControlId].bounds(), preview.CentreVertically);
    RECT page = sheet;
    const SHORT orientation = PreviewFitPaper(sheet, TargetSize(preview), preview, dialog.config());
    // The orientation it returns is not needed: the layout follows the paper, not the page.
    PreviewFitPaper(page, PageSize(preview), preview, dialog.config());
    const SIZE size = SizeOf(sheet);
    if (!HasArea(size)) return;

    const HDC dc = PreviewGdiCache::of(dialog).previewDc(paintDc, size);
    if (!dc) return;
    const NupLayout layout = NupLayout::of(preview.PagesPerSheet, orientation);
    // When a drawing object cannot be made, the unfinished sheet is not copied to the screen.
    if (!SheetPainter(dialog, dc, preview, layout, size, SizeOf(page)).paint(realPage)) return;

    // Starting at the bottom right corner with negative sizes mirrors both axes, which turns the
    // picture by 180 degrees.
    if (preview.Rotate180)
        StretchBlt(paintDc, sheet.right - 1, sheet.bottom - 1, -size.cx, -size.cy, dc, 0, 0, size.cx, size.cy, SRCCOPY);
    else
        BitBlt(paintDc, sheet.left, sheet.top, size.cx, size.cy, dc, 0, 0, SRCCOPY);
}

SHORT PreviewFitPaper(RECT& square, SIZE paper, const PreviewDescription& preview,
                      const PrinterConfiguration& configuration) {
    const bool isWide = paper.cx > paper.cy;
    SHORT orientation = preview.Orientation;
    // The orientation refers to a paper that is taller than wide, so a wide paper reverses it.
    if (isWide) orientation = orientation == DMORIENT_PORTRAIT ? DMORIENT_LANDSCAPE : DMORIENT_PORTRAIT;

    // Longer side to shorter side in thousandths. Neither side may be 0 here, which
    // PreviewDrawPage checks before it calls.
    const LONG ratio = Proportion(std::max(paper.cx, paper.cy), 1000, std::min(paper.cx, paper.cy));
    // Half the shorter side of the result. A paper of 200 by 400 in a square of 200 has the ratio
    // 2000, so half is 200 * 1000 / 4000 = 50, and the box becomes 100 by 200.
    const LONG half = Proportion(isWide ? WidthOf(square) : HeightOf(square), 1000, ratio * 2);
    // With two pages per sheet, upright pages need a lying sheet and landscape pages a standing
    // one. With four, the sheet stands or lies as the pages do.
    const bool stands = (orientation == DMORIENT_PORTRAIT && NupKeepsSheet(preview.PagesPerSheet)) ||
                        (orientation == DMORIENT_LANDSCAPE && NupTurnsSheet(preview.PagesPerSheet));
    if (stands)
        SetWidthAboutCenter(square, half);
    else
        SetHeight(square, 2 * half, preview.CentreVertically);

    // Comes after the shape is settled, since it takes the same share from both sides and so keeps
    // the proportions.
    if (preview.ScaleToLargestPaper) ReduceAgainstLargest(square, paper, preview.CentreVertically, configuration);
    return orientation;
}
