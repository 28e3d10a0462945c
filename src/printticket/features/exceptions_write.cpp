// Page exceptions into tickets and capabilities: pages on another medium, with a blank sheet beside them, or with a
// watermark or an overlay of their own.
#include "config/config_watermarks.h"
#include "printticket/devmode/exception_mappers.h"
#include "printticket/devmode/microns.h"
#include "printticket/features/exceptions.h"
#include "printticket/features/handlers.h"
#include "printticket/features/media.h"
#include "printticket/features/overlay.h"

namespace {

using namespace ExceptionNames;

constexpr QName kPagesParameter = "DocumentExceptionPages"_qim;
constexpr SheetMedium kMedium = {MediaFeatureKind::exception, IDS_PT_EXCEPTION_SIZE, IDS_PT_EXCEPTION_TYPE,
                                 IDS_PT_EXCEPTION_TRAY};

LONG WatermarkIndexOf(const DevmodeHolder& holder, LONG n) {
    return ExceptionStyleSlot(holder, n).watermark.recordNumber;
}

// A watermark that the user has deleted since is one of no kind.
const WatermarkRecord& WatermarkOf(const DevmodeHolder& holder, LONG n) {
    static constexpr WatermarkRecord kNone;
    const WatermarkRecord* const record = EntryAt(holder.configuration().watermarks, WatermarkIndexOf(holder, n));
    return record ? *record : kNone;
}

bool ExceptionWatermarkIsOutline(const DevmodeHolder& holder, LONG n) { return WatermarkOf(holder, n).WMOutline != 0; }
bool ExceptionWatermarkIsBold(const DevmodeHolder& holder, LONG n) { return WatermarkOf(holder, n).WMBold != 0; }
bool ExceptionWatermarkIsItalic(const DevmodeHolder& holder, LONG n) { return WatermarkOf(holder, n).WMItalic != 0; }
bool ExceptionWatermarkIsRightToLeft(const DevmodeHolder& holder, LONG n) { return WatermarkOf(holder, n).WMRTL != 0; }

// The content of each kind's feature: without a holder all that it may have.

void WriteMediaException(PTDocument& document, const SchemaElement& feature, const DevmodeHolder* holder, LONG n) {
    kMedium.writeTypeAndTray(document, feature, holder, n);
}

void WriteBlankSheetException(PTDocument& document, const SchemaElement& feature, const DevmodeHolder* holder, LONG n) {
    document.WriteOptions(feature, kSheetPlaces, holder ? ExceptionStyleSlot(*holder, n).StyleType : kNoValue);
    kMedium.writeSize(document, feature, holder, n);
    kMedium.writeTypeAndTray(document, feature, holder, n);
}

void WriteWatermarkKinds(PTDocument& document, const SchemaElement& feature, const WatermarkRecord* record, LONG n) {
    using namespace Mark;
    const WatermarkParameters parameters(document, n);
    if (!record || record->WMType == WatermarkText) {
        const SchemaElement option = document.WriteOption(feature, kTextOption, IDS_PT_WATERMARK_KIND_TEXT);
        parameters.refer(option, text);
        const SchemaElement face = parameters.refer(option, font);
        if (record && *record->WMFontFile) EmbedWatermarkFile(face, FieldText(record->WMFontFile));
        parameters.refer(option, {size, angle, color, bold, italic, outline, rightToLeft, transparency});
    }
    if (!record || record->WMType == WatermarkImage) {
        const SchemaElement option = document.WriteOption(feature, kImageOption, IDS_PT_WATERMARK_KIND_IMAGE);
        const SchemaElement path = parameters.refer(option, file);
        if (record && *record->WMImageName) EmbedWatermarkFile(path, FieldText(record->WMImageName));
        parameters.refer(option, {scaleWidth, scaleHeight, transparency});
    }
}

LONG PlacementOf(const DevmodeHolder& holder, LONG n) {
    const WORD placement = ExceptionSlotGetWatermarkPlacement(holder, n);
    return placement == WatermarkPlacement::scaledToPage ? LONG{WatermarkPlacement::center} : placement;
}

void WriteWatermarkException(PTDocument& document, const SchemaElement& feature, const DevmodeHolder* holder, LONG n) {
    WriteWatermarkKinds(document, feature, holder ? &WatermarkOf(*holder, n) : nullptr, n);
    const SchemaElement placement = document.WriteSubFeature(feature, kPlacement, IDS_PT_PLACEMENT);
    for (const OptionRow& row : kWatermarkPlacements) {
        if (holder && row.value != PlacementOf(*holder, n)) continue;
        const SchemaElement option = document.WriteOption(placement, row.name, row.text);
        WatermarkParameters(document, n).refer(option, {Mark::offsetWidth, Mark::offsetHeight});
    }
    document.WriteOptions(document.WriteSubFeature(feature, kLayering), kWatermarkLayers,
                          holder && ExceptionStyleSlot(*holder, n).watermark.StyleWMOver != 0);
}

void WriteOverlayException(PTDocument& document, const SchemaElement& feature, const DevmodeHolder* holder, LONG n) {
    if (!holder && !document.configuration().overlays.empty())
        WriteOverlayFileOptions(document, document.WriteSubFeature(feature, kOverlayFile));
    document.WriteOptions(document.WriteSubFeature(feature, kLayering), kOverlayLayers,
                          holder && ExceptionStyleSlot(*holder, n).overlay.StyleOverlayUnder != 0);
}

void WriteUsageOption(PTDocument& document, const SchemaElement& feature, const OptionRow& usage, LONG n) {
    const SchemaElement option = document.WriteOption(feature, usage.name, usage.text);
    if (HasPageList(usage.value)) option.AddScoredParameter(kPages, document.Numbered(kPagesParameter, n));
}

void WriteExceptionUsage(PTDocument& document, const SchemaElement& exception, const DevmodeHolder& holder, LONG n) {
    const SchemaElement feature = document.WriteSubFeature(exception, kUsage);
    for (const OptionRow& usage : kUsages)
        if (usage.value == ExceptionSlotGetUsage(holder, n)) WriteUsageOption(document, feature, usage, n);
}

void WriteExceptionUsageCapabilities(PTDocument& document, const SchemaElement& exception, LONG n) {
    const SchemaElement feature = document.WriteSubFeature(exception, kUsage, IDS_PT_EXCEPTION_USAGE);
    for (const OptionRow& usage : kUsages)
        WriteUsageOption(document, feature, usage, n);
}

void WriteException(PTDocument& document, const Kind& kind, const DevmodeHolder* holder, LONG n) {
    const SchemaElement feature = document.WriteFeature(document.Numbered(kind.feature, n), kind.text, Selection::none);
    if (kind.type == ExceptionMedia) WriteMediaException(document, feature, holder, n);
    if (kind.type == ExceptionSheetBefore) WriteBlankSheetException(document, feature, holder, n);
    if (kind.type == ExceptionWatermark) WriteWatermarkException(document, feature, holder, n);
    if (kind.type == ExceptionOverlay) WriteOverlayException(document, feature, holder, n);
    if (holder)
        WriteExceptionUsage(document, feature, *holder, n);
    else
        WriteExceptionUsageCapabilities(document, feature, n);
}

// Parameters

void WriteWatermarkExceptionParameters(PTDocument& document, const DevmodeHolder& holder, LONG n) {
    const WatermarkParameters parameters(document, n);
    const WatermarkRecord& record = WatermarkOf(holder, n);
    if (record.WMType == WatermarkText) {
        parameters.write({
            .text = WideText(FieldText(record.WMString)),
            .font = WideText(FieldText(record.WMFace)),
            .outline = ExceptionWatermarkIsOutline(holder, n),
            .bold = ExceptionWatermarkIsBold(holder, n),
            .italic = ExceptionWatermarkIsItalic(holder, n),
            .size = Saturated<LONG>(record.WMSize),
            .angle = record.WMAngle / 10,
            .color = ConfigFormatWatermarkColorAt(holder.configuration(), WatermarkIndexOf(holder, n)),
            .rightToLeft = ExceptionWatermarkIsRightToLeft(holder, n),
        });
    } else if (record.WMType == WatermarkImage) {
        parameters.write(Mark::file, FieldText(record.WMImageName));
        parameters.write(Mark::scaleWidth, Saturated<LONG>(record.WMScaleX));
        parameters.write(Mark::scaleHeight, Saturated<LONG>(record.WMScaleY));
    }
    parameters.write(Mark::transparency, 100 - ExceptionStyleSlot(holder, n).watermark.StyleWMAlpha * 100 / kOpaque);
    parameters.write(Mark::offsetWidth, HundredthsToMicrons(record.WMPositionX));
    parameters.write(Mark::offsetHeight, HundredthsToMicrons(record.WMPositionY));
}

void WriteExceptionParameters(PTDocument& document, const DevmodeHolder& holder, LONG n) {
    if (HasPageList(ExceptionSlotGetUsage(holder, n)))
        document.AddStringParameterInit(document.Numbered(kPagesParameter, n), ExceptionSlotFormatPages(holder, n));
    if (ExceptionSlotGetKind(holder, n) == ExceptionWatermark) WriteWatermarkExceptionParameters(document, holder, n);
}

// Texts may have any length here: no field of the settings takes them.
void WriteExceptionParameterDefs(PTDocument& document, LONG n) {
    using namespace Mark;
    document.WriteParameter(StringParameter{document.Numbered(kPagesParameter, n), IDS_PT_EXCEPTION_PAGES, {}});
    const WatermarkParameters parameters(document, n);
    parameters.define({text.with({kText.defaultText}), font.with({kFace.defaultText})});
    parameters.define({size, angle, color, outline, bold, italic, rightToLeft});
    parameters.define({file.with({TEXT("Image Filename")}), scaleWidth, scaleHeight});
    parameters.define({transparency, offsetWidth, offsetHeight});
}

}  // namespace

void WriteDocumentExceptions(PTDocument& document, const DevmodeHolder* holder) {
    for (LONG n = 1; n <= kExceptionSlots; ++n) {
        const auto kind = std::ranges::find(kKinds, ExceptionSlotGetKind(*holder, n), &Kind::type);
        if (kind == std::end(kKinds) || document.FeatureExists(document.Numbered(kind->feature, n))) continue;
        WriteException(document, *kind, holder, n);
        WriteExceptionParameters(document, *holder, n);
    }
}

void WriteExceptionCapabilities(PTDocument& document, LONG count) {
    for (LONG n = 1; n <= count; ++n) {
        for (const Kind& kind : kKinds)
            WriteException(document, kind, nullptr, n);
        WriteExceptionParameterDefs(document, n);
    }
}
