/*
 * Gathers the settings for a preview into one PreviewChoices. Scaling, layout, colour and
 * watermark are each decided on their own, so one can come from a page's controls while the others
 * come from the stored settings. The order in PreviewGatherChoices matters: the layout supplies
 * the id of the document's paper, and the sheet's paper needs both the scaling's target id and the
 * document's paper to fall back on. The watermark in the result is a pointer into the sheet's
 * list, so it is valid only as long as that list is unchanged.
 */
#include "ui/pages/previews/preview_choices.h"

#include "config/config_language.h"
#include "config/config_papers.h"
#include "drawing/geometry.h"
#include "driver/devmode/watermark_list.h"
#include "ids/legacy_controls.h"
#include "ids/watermark_controls.h"
#include "pal/lengths.h"
#include "ui/framework/sheet_choices.h"

namespace {

using PageScaling = PreviewChoices::PageScaling;
using Layout = PreviewChoices::Layout;

// One without a window unless the page is active.
Dialog ActivePage(const SheetContext& sheet, Slot slot) {
    return sheet.slot(slot).active ? PageInSlot(sheet, slot) : Dialog();
}

PageScaling ScalingInSettings(const PrivateDevmode& settings) {
    const SHORT mode = settings.sScale;
    // A mode of none of the three kinds counts as no scaling: 100 %, the page's own paper, and
    // isOn false.
    if (!Scaling::IsZoom(mode) && !Scaling::IsFit(mode) && !Scaling::IsActualSize(mode)) return {};
    // Only these three exact values anchor the page at the top left; other modes of the same kinds
    // leave it centred.
    const bool anchored = mode == Scaling::zoom || mode == Scaling::fit || mode == Scaling::actualSize;
    PageScaling scaling = {
        .fitToTarget = Scaling::IsFit(mode), .anchorLeft = anchored, .anchorTop = anchored, .isOn = true};
    // sScaleTarget has two meanings: a percentage for the zoom modes, otherwise the id of the
    // paper to print on. The field that is not set keeps its default.
    if (Scaling::IsZoom(mode))
        scaling.percent = settings.sScaleTarget;
    else
        scaling.targetId = settings.sScaleTarget;
    return scaling;
}

PageScaling ScalingOnPage(Dialog page) {
    PageScaling scaling;
    scaling.targetId = ConfigGetStandardPaperId(page.config(), page.comboBox(IDC_PAPER_TARGET).selectedData());
    // A target paper and a zoom exclude each other here. With a target, percent stays 100 and the
    // zoom field is not read; without one, fitToTarget stays false.
    const bool hasTarget = scaling.targetId != kPagePaper;
    if (hasTarget)
        scaling.fitToTarget = page[IDC_PAPER_SCALE_TO_TARGET].isChecked();
    else
        scaling.percent = Proportion(page[IDC_PAPER_ZOOM].unsignedNumber(), 1, 1);
    // A target counts as scaling even if the page is not fitted to it, whereas a zoom of 100 does
    // not.
    scaling.isOn = hasTarget || scaling.percent != 100;
    const bool centered = page[hasTarget ? IDC_PAPER_CENTER_ON_TARGET : IDC_PAPER_CENTER_ZOOMED].isChecked();
    // Without scaling both anchors stay false, whatever the check box says.
    scaling.anchorLeft = scaling.anchorTop = scaling.isOn && !centered;
    return scaling;
}

PageScaling ChosenScaling(const SheetContext& sheet) {
    const auto& [pub, priv] = *sheet.devmode;
    const Dialog page = ActivePage(sheet, Slot::paper);
    PageScaling scaling = page ? ScalingOnPage(page) : ScalingInSettings(priv);
    // The public scale multiplies the one found so far: 50 % with a dmScale of 80 gives 40 %. It
    // also replaces the anchors, so the page is centred across and stands at the top, but the
    // target paper and the fit remain.
    if (IsPublicScaleApplied(*sheet.devmode) && pub.dmScale != 100) {
        scaling.percent = Proportion(scaling.percent, pub.dmScale, 100);
        scaling.anchorLeft = false;
        scaling.anchorTop = true;
        scaling.isOn = true;
    }
    return scaling;
}

Layout LayoutInSettings(const DriverDevmode& settings) {
    const auto& [pub, priv] = settings;
    return {.paperId = pub.dmPaperSize,
            .copies = pub.dmCopies,
            .collate = pub.dmCollate != 0,
            .reverse = priv.sReverseOrder != 0,
            .duplex = pub.dmDuplex,
            .orientation = pub.dmOrientation,
            .rotate = priv.sRotate180 != 0,
            .pagesPerSheet = priv.sBookletPrint ? kBookletLayout : static_cast<LONG>(PagesPerSheetOf(priv)),
            .booklet = priv.sBookletPrint != 0,
            .borders = priv.sPageBorders != 0,
            .pageOrder = priv.sPageOrder};
}

// Where a list has no selection, the settings' value stays.
Layout LayoutOnPage(Dialog page) {
    const PrinterConfiguration& configuration = page.config();
    // Starting from the settings gives each field a value before the controls replace it.
    Layout layout = LayoutInSettings(page.devmode());
    const LONG paperId = ConfigGetPaperIdAt(configuration, page.comboBox(IDC_MEDIA_PAPER).selectedData());
    if (paperId != -1) layout.paperId = paperId;
    // An empty or zero number still counts as one copy.
    layout.copies = std::max<LONG>(page[IDC_MEDIA_COPIES].number(), 1);
    layout.collate = page[IDC_MEDIA_COLLATE].isChecked();
    layout.reverse = page[IDC_MEDIA_REVERSE_ORDER].isChecked();
    // Without the duplex feature the result is one-sided, even if the settings ask for duplex.
    layout.duplex = ConfigHasDuplexFeature(configuration) ? SheetGetCheckedDuplex(page.sheet()) : DMDUP_SIMPLEX;
    const LONG orientation = page.comboBox(IDC_MEDIA_ORIENTATION).selectedData();
    if (orientation != -1) layout.orientation = static_cast<SHORT>(orientation);
    layout.rotate = page[IDC_MEDIA_ROTATE].isChecked();

    const LONG pages = page.comboBox(IDC_MEDIA_PAGES_PER_SHEET).selectedData();
    // With no selection the booklet flag, page order and borders stay as the settings have them,
    // and their controls are not read.
    if (pages == -1) {
        layout.pagesPerSheet = static_cast<LONG>(PagesPerSheetOf(page.devmode().priv));
        return layout;
    }
    layout.pagesPerSheet = pages;
    layout.booklet = pages == kBookletLayout;
    // For a booklet the order is just 0 or 1, for right binding; otherwise it is the data of the
    // selected list entry.
    layout.pageOrder =
        layout.booklet ? page[IDC_MEDIA_RIGHT_BINDING].isChecked() : page.comboBox(IDC_MEDIA_PAGE_ORDER).selectedData();
    layout.borders = page[IDC_MEDIA_PAGE_BORDERS].isChecked();
    return layout;
}

SIZE PaperSize(DWORD width, DWORD height) { return {static_cast<LONG>(width), static_cast<LONG>(height)}; }
// The DEVMODE has tenths of a millimetre, the preview hundredths: a width of 2100 becomes 21000.
SIZE SizeInSettings(SHORT width, SHORT length) { return {width * 10, length * 10}; }

PreviewPaper PaperWithId(const PrinterConfiguration& configuration, LONG paperId) {
    const LONG index = ConfigFindPaperIndexById(configuration, static_cast<WORD>(paperId));
    return {PaperSize(ConfigGetPaperWidthAt(configuration, index), ConfigGetPaperHeightAt(configuration, index)),
            ConfigIsPaperMetricAt(configuration, index), ConfigIsPaperEnvelopeAt(configuration, index)};
}

PreviewPaper PaperOfPage(const SheetContext& sheet, LONG paperId) {
    const DEVMODEW& settings = sheet.devmode->pub;
    PreviewPaper paper = PaperWithId(*sheet.config, paperId);
    // The user-defined paper has its size in the DEVMODE, so that replaces the configured one; the
    // metric and envelope flags still come from the configuration.
    if (paperId == DMPAPER_USER) paper.size = SizeInSettings(settings.dmPaperWidth, settings.dmPaperLength);
    // A paper without an area is replaced as a whole, so size and flags belong to the same paper.
    return HasArea(paper.size) ? paper : PaperWithId(*sheet.config, LocaleGetDefaultPaperSize());
}

std::optional<PreviewPaper> TargetPaper(const SheetContext& sheet, LONG paperId) {
    const PrinterConfiguration& configuration = *sheet.config;
    const PrivateDevmode& settings = sheet.devmode->priv;
    if (paperId == kPagePaper) return std::nullopt;
    for (LONG index = 0; index < ConfigGetStandardPaperCount(configuration); ++index) {
        if (ConfigGetStandardPaperId(configuration, index) != paperId) continue;
        PreviewPaper paper = {PaperSize(ConfigGetStandardPaperWidth(configuration, index),
                                        ConfigGetStandardPaperHeight(configuration, index)),
                              ConfigIsStandardPaperMetric(configuration, index),
                              ConfigIsMediaSizeEnvelope(configuration, index)};
        if (paperId == DMPAPER_USER) paper.size = SizeInSettings(settings.sTargetWidth, settings.sTargetLength);
        // An entry with the right id but no area does not end the search. If no later one fits
        // either, the result is empty and the caller uses the document's paper.
        if (HasArea(paper.size)) return paper;
    }
    return std::nullopt;
}

bool ChosenColor(const SheetContext& sheet) {
    // Forced colour wins over both the page's buttons and dmColor.
    if (sheet.devmode->priv.ulColorMode == ColorMode::forced) return true;
    return (ActivePage(sheet, Slot::color) ? SheetGetCheckedColor(sheet) : sheet.devmode->pub.dmColor) == DMCOLOR_COLOR;
}

void ChooseWatermark(const SheetContext& sheet, PreviewChoices& choices) {
    const PrivateDevmode& settings = sheet.devmode->priv;
    const Dialog page = ActivePage(sheet, Slot::watermarks);
    const LONG index =
        page ? page.listBox(IDC_WATERMARK_LIST).selectedData() : WatermarkFindRecord(sheet.watermarks, settings);
    // This also catches the -1 of a list without a selection. The watermark then stays null and
    // the first-page flag false.
    if (index < 0 || index >= std::ssize(sheet.watermarks)) return;
    choices.watermark = &sheet.watermarks[index];
    choices.watermarkFirstPageOnly =
        page ? page[IDC_WATERMARK_FIRST_PAGE_ONLY].isChecked() : settings.sWMPages == WatermarkPages::first;
}

}  // namespace

PreviewChoices PreviewGatherChoices(const SheetContext& sheet) {
    const PrivateDevmode& settings = sheet.devmode->priv;
    const Dialog mediaPage = ActivePage(sheet, Slot::media);
    PreviewChoices choices;
    choices.scaling = ChosenScaling(sheet);
    choices.layout = mediaPage ? LayoutOnPage(mediaPage) : LayoutInSettings(*sheet.devmode);
    choices.page = PaperOfPage(sheet, choices.layout.paperId);
    // Must follow the line above: without a usable target the sheet is a copy of choices.page.
    choices.sheet = TargetPaper(sheet, choices.scaling.targetId).value_or(choices.page);
    choices.frontCover = SheetGetChoice(sheet, Slot::paper, IDC_PAPER_FRONT_COVER, settings.sFrontCover);
    choices.backCover = SheetGetChoice(sheet, Slot::paper, IDC_PAPER_BACK_COVER, settings.sBackCover);
    choices.separators = settings.sSeparators;
    choices.color = ChosenColor(sheet);
    choices.resolution = static_cast<LONG>(SheetGetResolution(sheet));
    ChooseWatermark(sheet, choices);
    return choices;
}
