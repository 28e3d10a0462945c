/*
 * Keeps the panel's texts in step with the settings and paints the preview and the logo. A paint
 * passes from PageOnPaint through PagePaintPreviewAndLogo to PagePaintPreview, which gathers the
 * choices afresh, writes caption and lines into their controls, and then hands a
 * PreviewDescription to PreviewDrawPage. Between paints the sheet context remembers the caption's
 * unit and the paper it belongs to, so the unit must be settled before the caption is built.
 */
#include "ui/pages/previews/preview_panel.h"

#include <string>

#include "config/config_language.h"
#include "config/config_texts.h"
#include "ids/dialogs.h"
#include "ids/strings.h"
#include "pal/decimal_text.h"
#include "pal/lengths.h"
#include "ui/framework/controls/Painting.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/pages/previews/fitted_bitmaps.h"
#include "ui/pages/previews/nup_layout.h"
#include "ui/pages/previews/page_preview.h"
#include "ui/pages/previews/preview_choices.h"
#include "ui/pages/previews/watermark_preview.h"

namespace {

constexpr size_t kTextSize = 261;

// The unit that the user has clicked for holds until the paper changes.
void FollowPaperUnit(SheetContext& sheet, const PreviewChoices& choices) {
    const LONG target = choices.scaling.targetId;
    const auto paperId = static_cast<SHORT>(target != kPagePaper ? target : choices.layout.paperId);
    // The early return leaves captionMetric alone, and with it a unit that differs from the
    // paper's own.
    if (sheet.captionPaperId == paperId) return;
    sheet.captionPaperId = paperId;
    sheet.captionMetric = choices.sheet.metric;
}

// Without trailing zeros: "8.5", "11", "4.05".
WideText LengthText(const SheetContext& sheet, LONG length) {
    // The fraction comes in tenths of a millimetre or hundredths of an inch. Scaled to hundredths,
    // a metric 5 becomes 50 and prints as .5, while 5 in inches stays 5 and prints as .05.
    const auto [whole, fraction] = UiSplitLength(length, sheet.captionMetric);
    const LONG hundredths = sheet.captionMetric ? fraction * 10 : fraction;
    WideText text = DecimalText(whole);
    if (hundredths <= 0) return text;
    text += ConfigGetDecimalSeparator(*sheet.config);
    text += static_cast<WCHAR>('0' + hundredths / 10);
    if (hundredths % 10 != 0) text += static_cast<WCHAR>('0' + hundredths % 10);
    return text;
}

// The side that runs across the preview comes first.
WideText Caption(Dialog page, const PreviewChoices& choices) {
    const SheetContext& sheet = page.sheet();
    // The orientation that leaves the stored size as it is. Where NupTurnsSheet holds, that is
    // landscape, and a portrait job has its sides swapped, so 8.5 x 11 reads 11 x 8.5.
    const SHORT standing = NupTurnsSheet(choices.layout.pagesPerSheet) ? DMORIENT_LANDSCAPE : DMORIENT_PORTRAIT;
    auto [first, second] = choices.sheet.size;
    if (choices.layout.orientation != standing) std::swap(first, second);
    return LengthText(sheet, first) + TEXT(" x ") + LengthText(sheet, second) + TEXT(" ") +
           page.string(sheet.captionMetric ? IDS_UNIT_MILLIMETRES : IDS_UNIT_INCHES);
}

// Walks the table from top to bottom and keeps the rows that apply. ShowLines drops what exceeds
// its controls, so the order of the rows is also their rank.
std::vector<WideText> FeatureLines(Dialog page, const PreviewChoices& choices) {
    const PreviewChoices::Layout& layout = choices.layout;
    // A booklet counts as collated whatever the collate setting says: three copies of one give the
    // collated line with a 3. The two copies rows exclude each other, and a single copy gives
    // neither.
    const bool collated = layout.collate || layout.booklet;
    // clang-format off
    const struct {
        DWORD stringId;
        bool applies;
    } features[] = {
        {IDS_PREVIEW_BOOKLET,             layout.booklet},
        {IDS_PREVIEW_MONOCHROME,          ConfigHasColorOption(page.config()) && !choices.color},
        {IDS_PREVIEW_COLLATED_COPIES,     layout.copies >= 2 && collated},
        {IDS_PREVIEW_COPIES,              layout.copies >= 2 && !collated},
        {IDS_PREVIEW_REVERSE_ORDER,       layout.reverse},
        {IDS_PREVIEW_BLANK_FRONT_COVER,   choices.frontCover == ExtraSheet::blank},
        {IDS_PREVIEW_PRINTED_FRONT_COVER, choices.frontCover == ExtraSheet::printed},
        {IDS_PREVIEW_BLANK_BACK_COVER,    choices.backCover == ExtraSheet::blank},
        {IDS_PREVIEW_PRINTED_BACK_COVER,  choices.backCover == ExtraSheet::printed},
        {IDS_PREVIEW_BLANK_SEPARATORS,    choices.separators == ExtraSheet::blank},
        {IDS_PREVIEW_PRINTED_SEPARATORS,  choices.separators == ExtraSheet::printed},
        {IDS_PREVIEW_LONG_EDGE,           !layout.booklet && layout.duplex == DMDUP_VERTICAL},
        {IDS_PREVIEW_SHORT_EDGE,          !layout.booklet && layout.duplex == DMDUP_HORIZONTAL},
        {IDS_PREVIEW_SCALED_TO_FIT,       choices.scaling.isOn},
    };
    // clang-format on

    std::vector<WideText> lines;
    for (const auto& [stringId, applies] : features) {
        if (!applies) continue;
        WideText line = page.string(stringId);
        // Just these two texts are format strings that take the number of copies. The others
        // bypass the formatting, so a percent sign in them stays as it is.
        if (stringId == IDS_PREVIEW_COPIES || stringId == IDS_PREVIEW_COLLATED_COPIES) {
            WCHAR withNumber[kTextSize] = {};
            StringCchPrintfW(withNumber, kTextSize, line.c_str(), layout.copies);
            line = withNumber;
        }
        lines.push_back(line);
    }
    return lines;
}

void ShowLines(Dialog page, std::vector<WideText> lines) {
    // Fills up with empty lines, which wipe what an earlier paint left in the lower controls, and
    // cuts off surplus ones. The control ids must be consecutive, as the loop counts them up.
    lines.resize(IDC_PREVIEW_LINE_LAST - IDC_PREVIEW_LINE_FIRST + 1);
    int id = IDC_PREVIEW_LINE_FIRST;
    for (const WideText& line : lines)
        page[id++].setText(line);
}

// The watermark is left to PagePaintPreview, which owns the record that the pointer refers to.
PreviewDescription Describe(const PreviewChoices& choices, LONG posterTiles) {
    return {.PageWidth = choices.page.size.cx,
            .PageHeight = choices.page.size.cy,
            .Orientation = choices.layout.orientation,
            .Rotate180 = choices.layout.rotate,
            .Resolution = choices.resolution,
            .PagesPerSheet = choices.layout.pagesPerSheet,
            .PageOrder = choices.layout.pageOrder,
            .PosterTiles = posterTiles,
            .PageBorders = choices.layout.borders,
            .WatermarkFirstPageOnly = choices.watermarkFirstPageOnly,
            .ControlId = IDC_PREVIEW,
            .ScaleToLargestPaper = true,
            .Envelope = choices.sheet.envelope,
            .Color = choices.color,
            .Scale = choices.scaling.percent,
            .TargetWidth = choices.sheet.size.cx,
            .TargetHeight = choices.sheet.size.cy,
            .AnchorLeft = choices.scaling.anchorLeft,
            .AnchorTop = choices.scaling.anchorTop,
            .FitToPage = choices.scaling.fitToTarget};
}

}  // namespace

void RedrawPreview(Dialog page) { UiInvalidateControl(page, IDC_PREVIEW); }

// The temporary Painting lives until the end of the full expression, so its context lasts for the
// whole call.
void PageOnPaint(Dialog page) { PagePaintPreviewAndLogo(page, Painting(page).dc()); }

void PagePaintPreviewAndLogo(Dialog page, HDC dc) {
    if (!page.sheet().isDeviceSheet) PagePaintPreview(page, dc, true);
    const PrinterConfiguration& configuration = page.config();
    UiDrawBitmapFit(page, dc, IDC_LOGO, ConfigGetLogoBitmap(configuration),
                    ConfigHasLogoBitmapTransparency(configuration) ? ConfigGetLogoBitmapTransparentColor(configuration)
                                                                   : kNoTransparentColor);
}

void PagePaintPreview(Dialog page, HDC dc, bool draw) {
    SheetContext& sheet = page.sheet();
    const PreviewChoices choices = PreviewGatherChoices(sheet);
    FollowPaperUnit(sheet, choices);
    page[IDC_PREVIEW_CAPTION].setText(Caption(page, choices));
    ShowLines(page, FeatureLines(page, choices));
    if (!draw) return;

    PreviewDescription preview = Describe(choices, sheet.devmode->priv.sPosterGrowth);
    // Declared outside the block because the description merely points to it, and PreviewDrawPage
    // still needs it.
    WatermarkRecord watermark;
    if (choices.watermark) {
        watermark = *choices.watermark;
        // Must come before the drawing, which prefers the file written here to the one that the
        // record names.
        if (watermark.WMType == WatermarkImage) PreviewProvideImage(sheet, watermark);
        preview.Watermark = &watermark;
    }
    PreviewDrawPage(page, dc, preview);
}
