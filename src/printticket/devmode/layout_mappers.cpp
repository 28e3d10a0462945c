#include "printticket/devmode/layout_mappers.h"

#include <algorithm>

#include "config/config_language.h"
#include "printticket/devmode/microns.h"

namespace {

bool CanPrintPagesPerSheet(const PrinterConfiguration& configuration, LONG pages) {
    switch (pages) {
        case 1:
        case 2:
        case 4:
        case 6:
        case 8:
        case 9:
        case 16:
            return true;
        case 12:
        case 25:
            return ConfigIsXpsPipeline(configuration) || ConfigIsImageOutput(configuration);
        case 32:
            return ConfigIsXpsPipeline(configuration);
        default:
            return false;
    }
}

SHORT BorderDots(const DevmodeHolder& holder, LONG microns) {
    return microns < 1 ? SHORT{0} : Saturated<SHORT>(MicronsToDots(holder, microns));
}

// The settings know the long and the short edges of the sheet. A positive gutter lies on the left or at the top of the
// page, a negative one on the right or at the bottom.
struct GutterField {
    LONG PrivateDevmode::*dots;
    LONGLONG sign;
};
GutterField GutterFieldOf(const DevmodeHolder& holder, BindingEdge edge) {
    const bool isSide = edge == BindingEdge::left || edge == BindingEdge::right;
    const bool isLandscape = holder.devmode.pub.dmOrientation == DMORIENT_LANDSCAPE;
    return {isSide != isLandscape ? &PrivateDevmode::lBindLong : &PrivateDevmode::lBindShort,
            edge == BindingEdge::left || edge == BindingEdge::top ? 1 : -1};
}

LONG GutterOf(const DevmodeHolder& holder, BindingEdge edge) {
    const SHORT orientation = holder.devmode.pub.dmOrientation;
    if (orientation != DMORIENT_PORTRAIT && orientation != DMORIENT_LANDSCAPE) return 0;
    const GutterField field = GutterFieldOf(holder, edge);
    const LONGLONG dots = field.sign * (holder.devmode.priv.*field.dots);
    return dots > 0 ? DotsToMicrons(holder, dots) : 0;
}

// Each way to scale has a mode for either alignment.
struct ScalingWay {
    SHORT topLeft, centered;
};
constexpr ScalingWay kZoom = {Scaling::zoom, Scaling::zoomCentered};
constexpr ScalingWay kFit = {Scaling::fit, Scaling::fitCentered};
constexpr ScalingWay kActualSize = {Scaling::actualSize, Scaling::actualSizeCentered};
constexpr ScalingWay kScalingWays[] = {kZoom, kFit, kActualSize};

void SetScalingWay(PrivateDevmode& settings, ScalingWay way) {
    if (settings.sScale != way.topLeft) settings.sScale = way.centered;
}

void SetAlignment(PrivateDevmode& settings, SHORT ScalingWay::*alignment) {
    for (const ScalingWay& way : kScalingWays)
        if (settings.sScale == way.topLeft || settings.sScale == way.centered) settings.sScale = way.*alignment;
}

bool HasAlignment(SHORT mode, SHORT ScalingWay::*alignment) {
    return std::ranges::find(kScalingWays, mode, alignment) != std::end(kScalingWays);
}

void PrintOnPagePaper(DriverDevmode& settings) {
    settings.priv.sScaleTarget = settings.pub.dmPaperSize;
    settings.priv.sTargetWidth = settings.pub.dmPaperWidth;
    settings.priv.sTargetLength = settings.pub.dmPaperLength;
}

}  // namespace

void DevmodeSetDuplex(DevmodeHolder& holder, SHORT duplex) {
    holder.devmode.pub.dmDuplex = ConfigSupportsDuplex(holder.configuration()) ? duplex : SHORT{DMDUP_SIMPLEX};
}

bool DevmodeIsCollated(const DevmodeHolder& holder) {
    const auto& [pub, priv] = holder.devmode;
    return ((pub.dmFields & DM_COLLATE) && pub.dmCollate == DMCOLLATE_TRUE) || priv.sCollate;
}

void DevmodeSetCollate(DevmodeHolder& holder, bool collated) {
    holder.devmode.pub.dmCollate = collated;
    holder.devmode.priv.sCollate = collated;
}

void DevmodeSetPagesPerSheet(DevmodeHolder& holder, LONG pages) {
    DWORD& field = holder.devmode.priv.PagesPerSheet;
    if (CanPrintPagesPerSheet(holder.configuration(), pages)) field = (field & kPagesPerSheetFlags) | pages;
}

void DevmodeSetPosterSheets(DevmodeHolder& holder, LONG sheets) {
    SHORT& growth = holder.devmode.priv.sPosterGrowth;
    if (sheets == 0 || sheets == 1) growth = 0;
    for (SHORT across = 2; across <= kLargestPosterGrowth; ++across)
        if (sheets == across * across) growth = across;
}

SHORT DevmodeGetNUpDirection(const DevmodeHolder& holder) {
    const PrivateDevmode& settings = holder.devmode.priv;
    if (PagesPerSheetOf(settings) == 2 && settings.sPageOrder != PageOrder::rightBottom) return PageOrder::leftTop;
    return PageOrder::IsValid(settings.sPageOrder) ? settings.sPageOrder : SHORT{PageOrder::rightBottom};
}

void DevmodeSetNUpDirection(DevmodeHolder& holder, SHORT direction) {
    PrivateDevmode& settings = holder.devmode.priv;
    if (!PageOrder::IsValid(direction)) direction = PageOrder::rightBottom;
    if (PagesPerSheetOf(settings) == 2 && direction != PageOrder::rightBottom) direction = PageOrder::rightTop;
    settings.sPageOrder = direction;
}

void DevmodeSetNUpBorderWidth(DevmodeHolder& holder, LONG width) {
    holder.devmode.priv.sPageBorderWidth = BorderDots(holder, width);
}

void DevmodeSetNUpBorderLength(DevmodeHolder& holder, LONG length) {
    holder.devmode.priv.sPageBorderLength = BorderDots(holder, length);
}

void DevmodeSetNUpBorderDashLength(DevmodeHolder& holder, LONG length) {
    DevmodeSetNUpBorderLength(holder, length);
    SHORT& borders = holder.devmode.priv.sPageBorders;
    if (borders == PageBorders::solid || borders == PageBorders::dashed)
        borders = length < 0 ? PageBorders::solid : PageBorders::dashed;
}

void DevmodeSetBooklet(DevmodeHolder& holder, bool booklet, SHORT order) {
    holder.devmode.priv.sBookletPrint = booklet;
    if (booklet) holder.devmode.priv.sPageOrder = order;
}

void DevmodeSetBindingGutter(DevmodeHolder& holder, LONG gutter, BindingEdge edge) {
    PrivateDevmode& settings = holder.devmode.priv;
    const LONG dots = MicronsToDots(holder, gutter);
    settings.lBindLong = settings.lBindShort = 0;
    settings.usCenterMargin = settings.sBookletPrint ? Saturated<WORD>(dots) : WORD{0};
    if (settings.sBookletPrint || edge == BindingEdge::none) return;
    const GutterField field = GutterFieldOf(holder, edge);
    settings.*field.dots = Saturated<LONG>(field.sign * dots);
}

LONG DevmodeGetBindingGutterLeft(const DevmodeHolder& holder) { return GutterOf(holder, BindingEdge::left); }
LONG DevmodeGetBindingGutterTop(const DevmodeHolder& holder) { return GutterOf(holder, BindingEdge::top); }
LONG DevmodeGetBindingGutterRight(const DevmodeHolder& holder) { return GutterOf(holder, BindingEdge::right); }
LONG DevmodeGetBindingGutterBottom(const DevmodeHolder& holder) { return GutterOf(holder, BindingEdge::bottom); }

LONG DevmodeGetScalePercent(const DevmodeHolder& holder) {
    const PrivateDevmode& settings = holder.devmode.priv;
    return Scaling::IsActualSize(settings.sScale) ? 100 : settings.sScaleTarget;
}

void DevmodeSetScalePercent(DevmodeHolder& holder, LONG percent) {
    if (percent <= 0) return;
    SetScalingWay(holder.devmode.priv, kZoom);
    holder.devmode.priv.sScaleTarget = Saturated<SHORT>(percent);
}

void DevmodeSetScaleFitToPaper(DevmodeHolder& holder) {
    SetScalingWay(holder.devmode.priv, kFit);
    PrintOnPagePaper(holder.devmode);
    holder.devmode.pub.dmPaperSize = holder.loadedPaper.code;
    holder.devmode.pub.dmPaperWidth = holder.loadedPaper.width;
    holder.devmode.pub.dmPaperLength = holder.loadedPaper.length;
}

void DevmodeSetScaleActualSize(DevmodeHolder& holder) {
    SetScalingWay(holder.devmode.priv, kActualSize);
    PrintOnPagePaper(holder.devmode);
}

bool IsScaleTopLeft(SHORT mode) { return HasAlignment(mode, &ScalingWay::topLeft); }
bool IsScaleCentered(SHORT mode) { return HasAlignment(mode, &ScalingWay::centered); }
void DevmodeSetScaleTopLeft(DevmodeHolder& holder) { SetAlignment(holder.devmode.priv, &ScalingWay::topLeft); }
void DevmodeSetScaleCentered(DevmodeHolder& holder) { SetAlignment(holder.devmode.priv, &ScalingWay::centered); }
