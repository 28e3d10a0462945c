// Overlays: page images that are made from one job and printed over or under the pages of another. A ticket tells how
// the settings use them, and can switch them off.
#include "printticket/features/overlay.h"

#include "config/config_texts.h"
#include "ids/strings.h"
#include "printticket/devmode/media_mappers.h"
#include "printticket/features/handlers.h"

namespace {

constexpr QName kOverlay = "DocumentOverlay"_qim;
constexpr QName kSecondOverlayFile = "Overlay2"_qim;
constexpr QName kName = "Name"_qim;
constexpr StringParameter kNameParameter = {
    "DocumentOverlayName"_qim, IDS_PT_OVERLAY_NAME, {.defaultText = {}, .maximumLength = 96}};

// An option stands for two modes where its files may lie over or under the page.
struct OverlayUse {
    QName name;
    DWORD text;
    int files;
    SHORT over, under;  // OverlayMode
};
constexpr OverlayUse kUses[] = {
    {"None"_qim, IDS_PT_OVERLAY_NONE, 0, OverlayMode::none, OverlayMode::none},
    {"Create"_qim, IDS_PT_OVERLAY_CREATE, 0, OverlayMode::create, OverlayMode::create},
    {"Include"_qim, IDS_PT_OVERLAY_INCLUDE, 1, OverlayMode::over, OverlayMode::under},
    {"Include2"_qim, IDS_PT_OVERLAY_INCLUDE_TWO, 2, OverlayMode::bothOver, OverlayMode::bothUnder},
    {"IncludeOddEven"_qim, IDS_PT_OVERLAY_INCLUDE_ODD_EVEN, 2, OverlayMode::oddEvenOver, OverlayMode::oddEvenUnder},
};

void WriteUse(PTDocument& document, const SchemaElement& feature, const OverlayUse& use) {
    const SchemaElement option = document.WriteOption(feature, use.name, use.text);
    if (use.over != OverlayMode::create) return;
    const PrinterConfiguration& configuration = document.configuration();
    const WideView folder = document.IsCapabilities() ? WideView() : FieldText(configuration.workingFolder);
    option.AddScoredProperty("Directory"_qim).SetStringValue(folder);
    option.AddScoredProperty("FileExtension"_qim)
        .SetStringValue(ConfigLoadString(configuration, IDS_EXTENSION_OVERLAY));
    option.AddScoredParameter(kName, kNameParameter.name);
}

void WriteEveryUse(PTDocument& document, const SchemaElement& feature) {
    for (const OverlayUse& use : kUses)
        WriteUse(document, feature, use);
    if (!document.configuration().overlays.empty()) {
        WriteOverlayFileOptions(document, document.WriteSubFeature(feature, kOverlayFile));
        WriteOverlayFileOptions(document, document.WriteSubFeature(feature, kSecondOverlayFile));
    }
    document.WriteOptions(document.WriteSubFeature(feature, kLayering), kOverlayLayers, kNoValue);
}

// A mode that tickets have no name for leaves the feature and its layering without an option.
void WriteChosenUse(PTDocument& document, const SchemaElement& feature, const PrivateDevmode& settings) {
    const SHORT mode = settings.sOverlay;
    const auto use =
        std::ranges::find_if(kUses, [=](const OverlayUse& each) { return mode == each.over || mode == each.under; });
    const bool isNamed = use != std::end(kUses);
    if (isNamed) WriteUse(document, feature, *use);

    const int files = isNamed ? use->files : 1;
    if (files == 0) return;
    WriteOverlayFileOptions(document, document.WriteSubFeature(feature, kOverlayFile),
                            FieldText(settings.wcOverlayFile));
    if (files == 2) {
        WriteOverlayFileOptions(document, document.WriteSubFeature(feature, kSecondOverlayFile),
                                FieldText(settings.wcOverlayFile2));
    }
    const SchemaElement layering = document.WriteSubFeature(feature, kLayering);
    if (isNamed) document.WriteOptions(layering, kOverlayLayers, mode == use->under);
}

// A job that becomes an overlay has no watermark: the watermark's field holds the overlay's name (wcWMOverlayName).
void WriteDocumentOverlayParameters(PTDocument& document, const DevmodeHolder* holder) {
    if (holder && holder->devmode.priv.sOverlay == OverlayMode::none) return;
    if (!holder)
        document.WriteParameter(kNameParameter);
    else if (holder->devmode.priv.sOverlay == OverlayMode::create)
        document.WriteParameter(kNameParameter, FieldText(holder->devmode.priv.wcWMFileName));
}

void ReadIncludedFiles(const PTDocument& document, const SchemaElement& feature, int files, DevmodeHolder& holder) {
    const SelectedOption first = feature.FindSelectedOption(kOverlayFile);
    if (!first) return;
    const SelectedOption second = files == 2 ? feature.FindSelectedOption(kSecondOverlayFile) : SelectedOption();
    const bool isUnder = document.ValueOf(feature.FindSelectedOption(kLayering).name, kOverlayLayers).value_or(false);
    DevmodeSetOverlayInclude(holder, !isUnder, OverlayFileOf(first.option), OverlayFileOf(second.option));
}

}  // namespace

void WriteDocumentOverlay(PTDocument& document, const DevmodeHolder* holder) {
    const SchemaElement feature = document.WriteFeature(kOverlay, IDS_PT_OVERLAY);
    if (holder)
        WriteChosenUse(document, feature, holder->devmode.priv);
    else
        WriteEveryUse(document, feature);
    WriteDocumentOverlayParameters(document, holder);
}

void ReadDocumentOverlay(PTDocument& document, DevmodeHolder& holder) {
    const SelectedOption selected = document.root().FindSelectedOption(kOverlay);
    const auto use = std::ranges::find(kUses, selected.name, &OverlayUse::name);
    if (use == std::end(kUses)) return;
    if (use->over == OverlayMode::none) {
        holder.devmode.priv.sOverlay = OverlayMode::none;
    } else if (use->over == OverlayMode::create) {
        const WideView name = selected.option.GetReferencedStringParameter(kName).value_or(WideView());
        if (!name.empty()) DevmodeSetOverlayCreateName(holder, name);
    } else {
        ReadIncludedFiles(document, selected.feature, use->files, holder);
    }
}
