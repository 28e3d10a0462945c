/*
 * Draws sketches of printed output with GDI. The page sample rules text lines over the whole
 * content area, then blanks two patches in them for a letter and a three-part disc. The envelope
 * sample shows a sender and an address as groups of lines, and the duplex sample shows pages 2 and
 * 3 joined along an edge, once upright and once turned. The page and envelope code uses
 * preview.Scale as it stands, so a 0 that means 100 % has to be replaced before the call.
 */
#include "ui/pages/previews/page_samples.h"

#include "drawing/geometry.h"
#include "ids/legacy_controls.h"
#include "ui/framework/sheet_choices.h"

namespace {

// Pixels, on a page whose shorter side has the longest length.
constexpr LONG kLetterSize = 40;
constexpr LONG kDiscSize = 65;

// So many pixels at 100 %, and never fewer than the least.
LONG Zoomed(const PreviewDescription& preview, LONG pixels, LONG least) {
    // With 3 pixels and a least of 3, 200 % gives 6 while 50 % still gives 3.
    return std::max(least, Proportion(preview.Scale, pixels, 100));
}

// On a page of 21000 by 29700 a length of 40 comes to 21000 * 40 / 35560, about 23.6 pixels before
// rounding, and to half of that at 50 %. Unlike Zoomed this has no lower limit.
LONG SizeOnPage(const PreviewDescription& preview, LONG pixels) {
    const LONG shorterSide = std::min(preview.PageWidth, preview.PageHeight);
    return Proportion(Proportion(shorterSide, pixels, kLongestPreviewPaper), preview.Scale, 100);
}

void DrawTextLines(HDC dc, const PreviewDescription& preview, const RECT& content) {
    const LONG left = content.left + Zoomed(preview, 3, 3), right = content.right - 4;
    if (left >= right) return;
    // The least step of 2 also guarantees that the loop ends: with a step of 0, y would stand
    // still.
    for (LONG y = content.top + Zoomed(preview, 5, 5); y < content.bottom - 2; y += Zoomed(preview, 5, 2))
        DrawLine(dc, {left, y}, {right, y});
}

void Erase(HDC dc, const RECT& box) {
    // This changes only the outline. The fill comes from the brush already selected in dc, so the
    // box turns blank only while that brush is white.
    const SelectedObject pen(dc, GetStockObject(WHITE_PEN));
    DrawRectangle(dc, box);
}

bool DrawLetter(HDC dc, WideView letter, const RECT& box, bool inColor) {
    LOGFONTW system = {}, description = {};
    GetObjectW(GetStockObject(SYSTEM_FONT), sizeof system, &system);
    SetFieldText(description.lfFaceName, FieldText(system.lfFaceName));
    // A positive height is that of the whole character cell, so the glyph and its leading share
    // the box's height.
    description.lfHeight = HeightOf(box);
    const OwnedFont font(CreateFontIndirectW(&description));
    if (!font) return false;

    // Nothing is erased until the font exists, so a failure leaves the text lines as they were.
    Erase(dc, box);
    // Declared after the font and therefore destroyed before it: dc must let go of the font before
    // it is deleted.
    const SavedDcState saved(dc);
    SelectObject(dc, font.get());
    SetTextColor(dc, inColor ? PreviewColor::red : PreviewColor::black);
    PreviewDrawLabel(dc, letter, box);
    return true;
}

// In the bottom right corner, and clear of the letter.
RECT DiscPlace(const PreviewDescription& preview, const RECT& content, const RECT& letter) {
    LONG size = SizeOnPage(preview, kDiscSize);
    // The smaller of the overlaps in height and width is positive only if both are, so a letter
    // that is merely above or beside the disc does not shrink it. Overlaps of 10 and 20 turn a
    // size of 40 into 30; the bottom right corner stays put.
    const LONG overlap = std::min(letter.bottom - (content.bottom - size), letter.right - (content.right - size));
    if (overlap > 0) size -= overlap;
    return RectAt({content.right - 1 - size, content.bottom - 1 - size}, {size, size});
}

bool DrawDisc(PreviewGdiCache& cache, HDC dc, const RECT& place, bool inColor) {
    Erase(dc, place);
    const RECT disc = Shrunk(place, 2);
    const POINT center = CenterOf(disc);
    const POINT top = {center.x, disc.top}, bottom = {center.x, disc.bottom}, right = {disc.right, center.y};
    // Pie runs counter-clockwise from the first point to the second: the left half, the lower
    // right quarter, the upper right quarter. Each sector starts where the one before it ended,
    // which closes the disc.
    const struct {
        POINT from, to;  // counter-clockwise
        COLORREF color, grey;
    } sectors[] = {
        {top, bottom, PreviewColor::blue, PreviewColor::darkGrey},
        {bottom, right, PreviewColor::green, PreviewColor::grey},
        {right, top, PreviewColor::yellow, PreviewColor::lightGrey},
    };
    for (const auto& [from, to, color, grey] : sectors) {
        // The pen has the brush's colour, so no dark outline separates the sectors.
        const HPEN pen = cache.pen(inColor ? color : grey);
        const HBRUSH brush = cache.brush(inColor ? color : grey);
        if (!pen || !brush) return false;
        const SelectedObject selectedPen(dc, pen), selectedBrush(dc, brush);
        Pie(dc, disc.left, disc.top, disc.right, disc.bottom, from.x, from.y, to.x, to.y);
    }
    return true;
}

// The duplex sample is laid out on a grid of 30 by 50 units over its control.
class DuplexSample {
  public:
    DuplexSample(HDC dc, const RECT& place) : _dc(dc), _place(place) {}

    void drawLongEdge() const {
        const LONG bottom = drawSideBySide({_place.left + across(5), _place.top + down(6)}, upright());
        drawOneAboveTheOther({_place.left + across(8), bottom + across(7)}, lying());
    }

    void drawShortEdge() const {
        const LONG bottom = drawOneAboveTheOther({_place.left + across(10), _place.top + down(2)}, upright());
        drawSideBySide({_place.left, bottom + down(7)}, lying());
    }

  private:
    // The factor 1000 keeps the fraction of a unit through the integer division: 10 units of a
    // width of 100 are 33 pixels, where 100 / 30 * 10 would give 30.
    LONG across(LONG units) const { return WidthOf(_place) * 1000 / 30 * units / 1000; }
    LONG down(LONG units) const { return HeightOf(_place) * 1000 / 50 * units / 1000; }
    SIZE upright() const { return {across(10), down(15)}; }
    // The units are swapped along with the sides, so a turned page has the same pixels as an
    // upright one. On a control of 60 by 150 they are 45 by 20 and 20 by 45.
    SIZE lying() const { return {down(15), across(10)}; }

    // Pages 2 and 3 with two staples over their common edge. Both return the bottom of what they have drawn.
    LONG drawSideBySide(POINT corner, SIZE size) const {
        const RECT second = RectAt({corner.x + size.cx, corner.y}, size);
        // The pages go first, because their white fill would otherwise cover the staples.
        drawPages(RectAt(corner, size), second);
        // A staple is four units long and starts two before the common edge, so it reaches equally
        // far into both pages.
        const LONG x = second.left - across(2);
        for (const LONG y : {second.top + across(3), second.bottom - across(3)})
            DrawLine(_dc, {x, y}, {x + across(4), y});
        return second.bottom;
    }

    LONG drawOneAboveTheOther(POINT corner, SIZE size) const {
        const RECT second = RectAt({corner.x, corner.y + size.cy}, size);
        drawPages(RectAt(corner, size), second);
        const LONG y = second.top - across(2);
        for (const LONG x : {second.left + across(3), second.right - across(3)})
            DrawLine(_dc, {x, y}, {x, y + across(4)});
        return second.bottom;
    }

    void drawPages(const RECT& first, const RECT& second) const {
        DrawRectangle(_dc, first);
        PreviewDrawLabel(_dc, TEXT("2"), first);
        DrawRectangle(_dc, second);
        PreviewDrawLabel(_dc, TEXT("3"), second);
    }

    HDC _dc;
    RECT _place;
};

}  // namespace

bool PreviewDrawPageSample(PreviewGdiCache& cache, HDC dc, const PreviewDescription& preview, const RECT& content,
                           WideView letter) {
    DrawTextLines(dc, preview, content);
    const LONG margin = Zoomed(preview, 3, 3), size = SizeOnPage(preview, kLetterSize);
    const RECT box = RectAt({content.left + margin, content.top + margin}, {size, size});
    if (!DrawLetter(dc, letter, box, preview.Color)) return false;
    return DrawDisc(cache, dc, DiscPlace(preview, content, box), preview.Color);
}

bool PreviewDrawEnvelopeSample(PreviewGdiCache& cache, HDC dc, const PreviewDescription& preview, const RECT& content) {
    const HPEN pen = cache.pen(PreviewColor::grey);
    if (!pen) return false;
    const SelectedObject selected(dc, pen);
    const LONG step = Zoomed(preview, 3, 2);
    const auto drawLines = [&](LONG count, POINT first, LONG right) {
        for (LONG line = 0; line < count; ++line)
            DrawLine(dc, {first.x, first.y + line * step}, {right, first.y + line * step});
    };

    const POINT sender = {content.left + Zoomed(preview, 3, 3), content.top + step};
    drawLines(3, sender, sender.x + Zoomed(preview, 10, 3));

    // The address starts no higher than the sender's last line. At 100 % the step is 3, so with
    // the content's top at 0 the sender has lines at 3, 6 and 9, and the address begins at 9 or
    // below.
    const POINT address = {CenterOf(content).x, std::max(sender.y + 2 * step, CenterOf(content).y)};
    const LONG right = address.x + Zoomed(preview, 20, 4);
    // Up to 100 % the lines end at least 2 pixels before the content's right edge; above that they
    // keep their full length, even past the edge.
    drawLines(4, address, preview.Scale <= 100 ? std::min(right, content.right - 2) : right);
    return true;
}

void PreviewDrawDuplexSample(Dialog page, HDC dc) {
    if (page.comboBox(IDC_MEDIA_PAGES_PER_SHEET).selectedData() == kBookletLayout) return;
    const HPEN pen = PreviewGdiCache::of(page).pen(PreviewColor::black);
    if (!pen) return;
    const SavedDcState saved(dc);
    SetBkMode(dc, TRANSPARENT);
    SelectObject(dc, GetStockObject(WHITE_BRUSH));
    SelectObject(dc, pen);

    const DuplexSample sample(dc, page[IDC_MEDIA_DUPLEX_SAMPLE].bounds());
    if (page[IDC_MEDIA_DUPLEX_FIRST + 1].isChecked())
        sample.drawLongEdge();
    else if (page[IDC_MEDIA_DUPLEX_LAST].isChecked())
        sample.drawShortEdge();
}

void PreviewDrawLabel(HDC dc, WideView text, RECT box) {
    // The length is passed along, so the text needs no terminating null. DT_VCENTER works only
    // together with DT_SINGLELINE.
    DrawTextW(dc, text.data(), static_cast<int>(text.size()), &box, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
}

void PreviewFillRect(Dialog dialog, HDC dc, const RECT& box, COLORREF color) {
    const OwnedBrush brush(CreateSolidBrush(color));
    const HPEN pen = PreviewGdiCache::of(dialog).pen(PreviewColor::black);
    if (!brush || !pen) return;
    // Both selections end before the brush is deleted, because they are declared after it.
    const SelectedObject selectedBrush(dc, brush.get()), selectedPen(dc, pen);
    DrawRectangle(dc, box);
}
