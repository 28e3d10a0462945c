// Page exceptions out of a ticket. They get as far as the holder's slots; the settings keep the exceptions they have.
#include "driver/devmode/page_numbers.h"
#include "printticket/devmode/exception_mappers.h"
#include "printticket/devmode/microns.h"
#include "printticket/features/exceptions.h"
#include "printticket/features/handlers.h"
#include "printticket/features/media.h"
#include "printticket/features/overlay.h"

namespace {

using namespace ExceptionNames;

enum class Reading { complete, failed };

void ReadPages(WideView list, LONG n, DevmodeHolder& holder) {
    for (const WORD page : TakePageNumbers(list))
        ExceptionSlotAddPage(holder, n, page);
}

// Without a usage of ours, the exception is for an empty list of pages.
Reading ReadUsage(PTDocument& document, const SchemaElement& feature, LONG n, DevmodeHolder& holder) {
    const SelectedOption selected = feature.FindSelectedOption(kUsage);
    const std::optional<LONG> usage = document.ValueOf(selected.name, kUsages);
    ExceptionSlotSetUsage(holder, n, static_cast<ExceptionUsage>(usage.value_or(ExceptionListedPages)));
    if (!usage) return selected.name.uri == uri::privateTicket ? Reading::failed : Reading::complete;
    if (HasPageList(*usage))
        ReadPages(selected.option.GetReferencedStringParameter(kPages).value_or(WideView()), n, holder);
    return Reading::complete;
}

Reading ReadMediaException(PTDocument& document, const SchemaElement& feature, LONG n, DevmodeHolder& holder) {
    const auto type = ReadSheetMediaType(document, feature);
    const auto bin = ReadSheetInputBin(document, feature);
    if (type) ExceptionSlotSetMediaType(holder, n, *type);
    if (bin) ExceptionStyleSlot(holder, n).sheet.StyleBin = *bin;
    return type && bin ? Reading::complete : Reading::failed;
}

Reading ReadBlankSheetException(PTDocument& document, const SchemaElement& feature, LONG n, DevmodeHolder& holder) {
    ExceptionStyle& style = ExceptionStyleSlot(holder, n);
    const auto place = document.ValueOf(feature.FindFirstOption().GetOptionName(), kSheetPlaces);
    if (!place) return Reading::failed;
    style.StyleType = static_cast<BYTE>(*place);

    const SheetPaper paper = ReadSheetPaper(feature, MediaFeatureKind::exception, holder);
    if (paper == SheetPaper::sizeMissing) return Reading::failed;
    if (paper == SheetPaper::likePages) style.sheet.StylePaperSize = kPagePaper;
    return ReadMediaException(document, feature, n, holder);
}

// A slot has no room for what the watermark looks like. The ticket must tell it all the same.
bool DescribesWatermark(const WatermarkParameters& parameters, const SchemaElement& option) {
    using namespace Mark;
    const auto hasAll = [&](WatermarkParameters::Parts parts) {
        return std::ranges::all_of(
            parts, [&](const WatermarkPart& part) { return parameters.readText(option, part).has_value(); });
    };
    const QName kind = option.GetOptionName();
    if (kind == kTextOption) return hasAll({text, font, size, angle, color, bold, italic, outline, rightToLeft});
    return kind == kImageOption && hasAll({file, scaleWidth, scaleHeight});
}

Reading ReadWatermarkException(PTDocument& document, const SchemaElement& feature, LONG n, DevmodeHolder& holder) {
    const WatermarkParameters parameters(document, n);
    auto& style = ExceptionStyleSlot(holder, n).watermark;
    const SchemaElement option = feature.FindFirstOption();
    if (!DescribesWatermark(parameters, option)) return Reading::failed;
    if (const auto percent = parameters.readNumber(option, Mark::transparency))
        style.StyleWMAlpha = static_cast<BYTE>((100 - static_cast<BYTE>(*percent)) * kOpaque / 100);

    const SelectedOption placed = feature.FindSelectedOption(kPlacement);
    const auto placement = document.ValueOf(placed.name, kWatermarkPlacements);
    if (!placement) return Reading::failed;
    ExceptionSlotSetWatermarkPlacement(holder, n, static_cast<WORD>(*placement));

    // The ticket's offset goes up the page, and dots go down.
    const auto x = parameters.readNumber(placed.option, Mark::offsetWidth);
    const auto y = parameters.readNumber(placed.option, Mark::offsetHeight);
    if (x) style.StyleWMPositionX = MicronsToDots(holder, *x);
    if (!x || !y) return Reading::failed;
    style.StyleWMPositionY = Saturated<LONG>(-LONGLONG{MicronsToDots(holder, *y)});

    const auto isOverPage = document.ValueOf(feature.FindSelectedOption(kLayering).name, kWatermarkLayers);
    if (!isOverPage) return Reading::failed;
    if (*isOverPage) style.StyleWMOver = true;
    return Reading::complete;
}

Reading ReadOverlayException(PTDocument& document, const SchemaElement& feature, LONG n, DevmodeHolder& holder) {
    const SelectedOption overlay = feature.FindSelectedOption(kOverlayFile);
    if (!overlay) return Reading::failed;
    const WideView file = OverlayFileOf(overlay.option);
    if (!file.empty()) ExceptionSlotSetOverlayFile(holder, n, file);

    const QName layer = feature.FindSelectedOption(kLayering).name;
    const auto isUnder = document.ValueOf(layer, kOverlayLayers);
    if (!isUnder) return layer.uri == uri::privateTicket ? Reading::failed : Reading::complete;
    ExceptionStyleSlot(holder, n).overlay.StyleOverlayUnder = static_cast<BYTE>(*isUnder);
    return Reading::complete;
}

// The first kind that the ticket has with this number decides.
Reading ReadException(PTDocument& document, LONG n, DevmodeHolder& holder) {
    for (const Kind& kind : kKinds) {
        const SchemaElement feature = document.root().FindFeature(document.Numbered(kind.feature, n));
        if (!feature) continue;
        ExceptionSlotSetKind(holder, n, kind.type);
        if (ReadUsage(document, feature, n, holder) == Reading::failed) break;
        if (kind.type == ExceptionMedia) return ReadMediaException(document, feature, n, holder);
        if (kind.type == ExceptionSheetBefore) return ReadBlankSheetException(document, feature, n, holder);
        if (kind.type == ExceptionWatermark) return ReadWatermarkException(document, feature, n, holder);
        return ReadOverlayException(document, feature, n, holder);
    }
    return Reading::failed;
}

}  // namespace

void ReadDocumentExceptions(PTDocument& document, DevmodeHolder& holder) {
    for (LONG n = 1; n <= kExceptionSlots; ++n)
        if (ReadException(document, n, holder) == Reading::failed) ExceptionSlotSetKind(holder, n, ExceptionNone);
}
