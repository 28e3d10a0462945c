// Scaling. A PostScript job has two scales: the application's (dmScale) in the public feature, and the driver's in a
// private one. Other jobs have only the driver's, and that in the public feature.
#include "config/config_language.h"
#include "driver/devmode/devmode_fields.h"
#include "ids/ticket_texts.h"
#include "printticket/devmode/layout_mappers.h"
#include "printticket/features/handlers.h"

namespace {

// The two features have the same parts, each in its own namespace.
struct ScalingNames {
    // "scale" is the property within the zoom option, and "parameter" is the document's parameter
    // to which it refers and which holds the percentage.
    QName feature, none, zoom, scale, parameter, fit, alignment, center, topLeft;
};
constexpr ScalingNames kPage = {
    .feature = "PageScaling"_psk,
    .none = "None"_psk,
    .zoom = "CustomSquare"_psk,
    .scale = "Scale"_psk,
    .parameter = "PageScalingScale"_psk,
    .fit = "FitApplicationMediaSizeToPageImageableSize"_psk,
    .alignment = "ScaleOffsetAlignment"_psk,
    .center = "Center"_psk,
    .topLeft = "TopLeft"_psk,
};
// Apart from the namespace, the way to fit differs from the page's: here it starts from the
// imageable size, there from the media size.
constexpr ScalingNames kDocument = {
    .feature = "DocumentScaling"_qim,
    .none = "None"_qim,
    .zoom = "CustomSquare"_qim,
    .scale = "Scale"_qim,
    .parameter = "DocumentScalingScale"_qim,
    .fit = "FitApplicationImageableSizeToPageImageableSize"_qim,
    .alignment = "ScaleOffsetAlignment"_qim,
    .center = "Center"_qim,
    .topLeft = "TopLeft"_qim,
};

// The driver has one way to fit a page for all that the Print Schema knows.
constexpr QName kWaysToFit[] = {
    kPage.fit,
    "FitApplicationBleedSizeToPageImageableSize"_psk,
    "FitApplicationContentSizeToPageImageableSize"_psk,
    "FitApplicationMediaSizeToPageMediaSize"_psk,
    "FitApplicationImageableSizeToPageImageableSize"_psk,
};

// Shared by the parameters of both features and so by the application's scale too.
constexpr IntegerLimits kPercent = {
    .defaultValue = 100, .minimum = kScales.smallest, .maximum = kScales.largest, .unit = TEXT("percent")};

// dmScale means something only when DM_SCALE is set, and 100 percent counts as not scaling.
bool ApplicationScales(const DevmodeHolder& holder) {
    return (holder.devmode.pub.dmFields & DM_SCALE) && holder.devmode.pub.dmScale != 100;
}

// The driver's scale, as a ticket tells it.
struct DriverScale {
    // As they stand, the defaults mean unscaled, which is what DriverScaleOf returns with empty
    // braces.
    SHORT mode = Scaling::none;
    LONG percent = 100;
};

// Only PostScript printers scale for the application. Elsewhere the driver does, when it has no scale of its own.
DriverScale DriverScaleOf(const PTDocument& document, const DevmodeHolder& holder) {
    const DriverScale own = {holder.devmode.priv.sScale, DevmodeGetScalePercent(holder)};
    // A zoom of 100 percent counts as no scale, while fitting counts whatever the percentage is.
    // On a printer without PostScript, a zoom of 100 with a dmScale of 50 therefore gives a
    // centered zoom of 50.
    if (own.mode != Scaling::none && (own.percent != 100 || !Scaling::IsZoom(own.mode))) return own;
    if (document.isPostScript() || !ApplicationScales(holder)) return {};
    return {Scaling::zoomCentered, holder.devmode.pub.dmScale};
}

// Capabilities have every mode.
bool HasMode(const PTDocument& document, const DevmodeHolder* holder, bool (*test)(SHORT mode)) {
    // Tests the scale as the ticket tells it, not sScale itself, so that an application's scale
    // taken over by the driver is seen here too.
    return !holder || test(DriverScaleOf(document, *holder).mode);
}
bool IsUnscaled(SHORT mode) { return mode == Scaling::none; }
bool IsScaled(SHORT mode) { return mode != Scaling::none; }
// Actual size is told as a zoom, since neither feature has an option for it. ReadDriverScaling
// turns 100 percent back into actual size.
bool HasPercentage(SHORT mode) { return Scaling::IsZoom(mode) || Scaling::IsActualSize(mode); }

void WriteZoom(PTDocument& document, const SchemaElement& feature, const ScalingNames& names) {
    // Writes just the reference. The percentage follows separately, from one of the functions for
    // parameters.
    document.WriteOption(feature, names.zoom, IDS_PT_ZOOM).AddScoredParameter(names.scale, names.parameter);
}

// The two conditions exclude each other for a ticket, which gets one option. Capabilities get
// both.
void WriteApplicationScaling(PTDocument& document, const DevmodeHolder* holder) {
    const SchemaElement feature = document.WriteFeature(kPage.feature);
    if (!holder || !ApplicationScales(*holder)) document.WriteOption(feature, kPage.none);
    if (!holder || ApplicationScales(*holder)) WriteZoom(document, feature, kPage);
}

// Used for either feature, depending on the names. The tests for none, percentage and fit pick a
// ticket's option; without a holder they all pass.
void WriteDriverScaling(PTDocument& document, const ScalingNames& names, const DevmodeHolder* holder) {
    const auto has = [&](bool (*test)(SHORT mode)) { return HasMode(document, holder, test); };
    const SchemaElement feature = document.WriteFeature(names.feature);
    if (has(IsUnscaled)) document.WriteOption(feature, names.none);
    if (has(HasPercentage)) WriteZoom(document, feature, names);
    if (has(Scaling::IsFit)) document.WriteOption(feature, names.fit, IDS_PT_FIT_TO_PAPER);
    // Without scaling there is nothing to align, so such a ticket has no alignment at all.
    if (!has(IsScaled)) return;
    const SchemaElement alignment = document.WriteSubFeature(feature, names.alignment);
    if (has(IsScaleCentered)) document.WriteOption(alignment, names.center);
    if (has(IsScaleTopLeft)) document.WriteOption(alignment, names.topLeft);
}

void WriteZoomParameter(PTDocument& document, const ScalingNames& names, const DevmodeHolder* holder) {
    // The same test that decides on the zoom option, so a ticket does not have a parameter to
    // which nothing refers.
    if (!HasMode(document, holder, HasPercentage)) return;
    document.WriteParameter(IntegerParameter{names.parameter, IDS_PT_ZOOM, kPercent},
                            holder ? DriverScaleOf(document, *holder).percent : kNoValue);
}

void WritePageScalingParameters(PTDocument& document, const DevmodeHolder* holder) {
    if (!document.isPostScript()) return WriteZoomParameter(document, kPage, holder);
    // Matches WriteApplicationScaling: the parameter goes with its zoom option.
    if (holder && !ApplicationScales(*holder)) return;
    document.WriteParameter(IntegerParameter{kPage.parameter, IDS_PT_APPLICATION_SCALE, kPercent},
                            holder ? holder->devmode.pub.dmScale : kNoValue);
}

void WriteDocumentScalingParameters(PTDocument& document, const DevmodeHolder* holder) {
    WriteZoomParameter(document, kDocument, holder);
}

// Both callers set the mode first and then align it. If the ticket names neither place, the
// alignment stays as the mode's setter left it.
void ReadAlignment(const SchemaElement& feature, const ScalingNames& names, DevmodeHolder& holder) {
    const QName alignment = feature.FindSelectedOption(names.alignment).name;
    if (alignment == names.topLeft) DevmodeSetScaleTopLeft(holder);
    if (alignment == names.center) DevmodeSetScaleCentered(holder);
}

// A ticket may have any number. On raster printers the driver's own pages scale further than the capabilities say.
std::optional<LONG> ReadPercent(const SelectedOption& zoom, const ScalingNames& names,
                                const PrinterConfiguration& configuration) {
    // Follows the reference in the option to the parameter, so a zoom without a number gives no
    // value.
    const std::optional<LONG> asked = zoom.option.GetReferencedIntegerParameter(names.scale);
    if (!asked) return std::nullopt;
    // A number outside the range is moved to the nearest one allowed and not refused. The range
    // depends on whether the printer puts out images.
    return ZoomRange(ConfigIsImageOutput(configuration)).nearest(*asked);
}

// An option that is neither none, fit nor zoom, or a missing one, leaves the driver's scale as it
// is.
void ReadDriverScaling(const SelectedOption& selected, const ScalingNames& names, DevmodeHolder& holder) {
    if (selected.name == names.none) {
        // The mode is enough: DriverScaleOf does not look at the percentage when the mode is none.
        holder.devmode.priv.sScale = Scaling::none;
    } else if (selected.name == names.fit) {
        DevmodeSetScaleFitToPaper(holder);
        ReadAlignment(selected.feature, names, holder);
    } else if (selected.name == names.zoom) {
        const std::optional<LONG> percent = ReadPercent(selected, names, holder.configuration());
        // Leaves before anything is set, so the alignment is not applied either.
        if (!percent) return;
        // At 100 percent a zoom mode would count as no scale in DriverScaleOf, so actual size is
        // set in its place. A ticket with 99 still becomes a zoom.
        if (*percent == 100)
            DevmodeSetScaleActualSize(holder);
        else
            DevmodeSetScalePercent(holder, *percent);
        ReadAlignment(selected.feature, names, holder);
    }
}

}  // namespace

void WritePageScaling(PTDocument& document, const DevmodeHolder* holder) {
    if (document.isPostScript())
        WriteApplicationScaling(document, holder);
    else
        WriteDriverScaling(document, kPage, holder);
    // Both forms of the feature may refer to the parameter, so it is written after either of them.
    WritePageScalingParameters(document, holder);
}

void ReadPageScaling(PTDocument& document, DevmodeHolder& holder) {
    SelectedOption selected = document.root().FindSelectedOption(kPage.feature);
    // The copy's name is replaced, so "FitApplicationBleedSizeToPageImageableSize", for one, is
    // treated as kPage.fit below. The selected feature stays the same, and the alignment is still
    // found in it.
    if (std::ranges::count(kWaysToFit, selected.name)) selected.name = kPage.fit;

    // For PostScript, none and zoom change the application's scale and leave the driver's alone.
    // Of the options that ReadDriverScaling knows, just fitting is left for the last branch.
    if (!document.isPostScript()) {
        ReadDriverScaling(selected, kPage, holder);
    } else if (selected.name == kPage.none) {
        // With 100, ApplicationScales is false whether or not DM_SCALE is set.
        holder.devmode.pub.dmScale = 100;
    } else if (selected.name == kPage.zoom) {
        // Without a percentage dmScale keeps its value.
        if (const auto percent = ReadPercent(selected, kPage, holder.configuration()))
            holder.devmode.pub.dmScale = static_cast<SHORT>(*percent);
    } else if (!document.root().FindSelectedOption(kDocument.feature)) {
        // Where the private feature follows, that decides: fitting takes the ticket's paper out of the page's fields,
        // and it would be lost.
        ReadDriverScaling(selected, kPage, holder);
    }
}

// Other jobs have the driver's scale in the public feature already, so a second one would tell it
// twice.
void WriteDocumentScaling(PTDocument& document, const DevmodeHolder* holder) {
    if (!document.isPostScript()) return;
    WriteDriverScaling(document, kDocument, holder);
    WriteDocumentScalingParameters(document, holder);
}

void ReadDocumentScaling(PTDocument& document, DevmodeHolder& holder) {
    // For other jobs the private feature is ignored, even if the ticket has it, because
    // ReadPageScaling has set the driver's scale from the public one.
    if (document.isPostScript())
        ReadDriverScaling(document.root().FindSelectedOption(kDocument.feature), kDocument, holder);
}
