// Colour correction: a preset for the whole page and, with the manual one, a choice for each feature of each kind of
// objects. Features and options are named by their position in the description.
#include "config/config_color.h"
#include "ids/keywords.h"
#include "ids/ticket_texts.h"
#include "printticket/devmode/image_mappers.h"
#include "printticket/features/handlers.h"

namespace {

constexpr QName kCorrection = "DocumentColorCorrection"_oem;
constexpr QName kManualSettings = "ManualSettings"_oem;

struct ObjectKind {
    const WCHAR* object;
    LONG DescriptionModel::*featureCount;
    SHORT (DevmodeExtension::*selected)[kMostCorrectionFeatures];
    void (*select)(DevmodeHolder& holder, LONG n, const TicketOption& option);
    DWORD text;
    QName name;
    QName featureStem;
    const WCHAR* optionStem;
};

constexpr ObjectKind kObjectKinds[] = {
    {objects::text, &DescriptionModel::textObjects, &DevmodeExtension::sTextFeature,
     DevmodeSetTextColorCorrectionOption, IDS_PT_CORRECTION_TEXT, "TextColorCorrection"_oem,
     "TextColorCorrectionFeature_"_oem, correctionPrefix::text},
    {objects::image, &DescriptionModel::imageObjects, &DevmodeExtension::sImageFeature,
     DevmodeSetImageColorCorrectionOption, IDS_PT_CORRECTION_IMAGE, "ImageColorCorrection"_oem,
     "ImageColorCorrectionFeature_"_oem, correctionPrefix::image},
    {objects::graphics, &DescriptionModel::graphicsObjects, &DevmodeExtension::sGraphicsFeature,
     DevmodeSetGraphicsColorCorrectionOption, IDS_PT_CORRECTION_GRAPHICS, "GraphicsColorCorrection"_oem,
     "GraphicsColorCorrectionFeature_"_oem, correctionPrefix::graphics},
    {objects::general, &DescriptionModel::generalObjects, &DevmodeExtension::sGeneralFeature,
     DevmodeSetGeneralColorCorrectionOption, IDS_PT_CORRECTION_GENERAL, "GeneralColorCorrection"_oem,
     "GeneralColorCorrectionFeature_"_oem, correctionPrefix::general},
};

LONG FeatureCount(const DescriptionModel& model, const ObjectKind& kind) {
    return std::min<LONG>(model.*kind.featureCount, kMostCorrectionFeatures);
}

bool IsManual(const DevmodeHolder& holder) {
    return ModelIsManualColorCorrection(holder.configuration().model, holder.devmode.priv.extension.sColorCorrection);
}

void WriteObjectFeature(PTDocument& document, const SchemaElement& parent, const ObjectKind& kind, LONG n,
                        const DevmodeHolder* holder) {
    const PrinterConfiguration& configuration = document.configuration();
    const DescriptionModel& model = configuration.model;
    const LONG count = ModelGetObjectColorCorrectionOptionCount(model, kind.object, n);
    if (count == 0) return;

    const DisplayName title = ModelGetObjectColorCorrectionDisplayName(model, kind.object, n);
    const SchemaElement feature = document.WriteSubFeature(parent, document.Numbered(kind.featureStem, n),
                                                           ConfigGetDisplayText(configuration, title));
    for (LONG option = 0; option < count; ++option) {
        if (holder && (holder->devmode.priv.extension.*kind.selected)[n] != option) continue;
        const DisplayName label = ModelGetObjectColorCorrectionOptionDisplayName(model, kind.object, n, option);
        document.WriteOption(feature, document.Numbered({{}, kind.optionStem}, option),
                             ConfigGetDisplayText(configuration, label));
    }
}

void WriteManualSettings(PTDocument& document, const SchemaElement& correction, const DevmodeHolder* holder) {
    const SchemaElement settings =
        document.WriteSubFeature(correction, kManualSettings, IDS_KEY_MANUAL, Selection::none);
    for (const ObjectKind& kind : kObjectKinds) {
        const LONG count = FeatureCount(document.configuration().model, kind);
        if (count == 0) continue;
        const SchemaElement ofKind = document.WriteSubFeature(settings, kind.name, kind.text, Selection::none);
        for (LONG n = 0; n < count; ++n)
            WriteObjectFeature(document, ofKind, kind, n, holder);
    }
}

void ReadObjectKind(PTDocument& document, const SchemaElement& ofKind, const ObjectKind& kind, DevmodeHolder& holder) {
    const DescriptionModel& model = document.configuration().model;
    for (LONG n = 0; n < FeatureCount(model, kind); ++n) {
        const QName option = ofKind.FindSelectedOption(document.Numbered(kind.featureStem, n)).name;
        const LONG number = ColorCorrectionOptionNumber(holder, kind.optionStem, option).value_or(-1);
        if (number < 0 || number >= ModelGetObjectColorCorrectionOptionCount(model, kind.object, n)) continue;
        kind.select(holder, n, option);
    }
}

}  // namespace

void WriteDocumentColorCorrection(PTDocument& document, const DevmodeHolder* holder) {
    const PrinterConfiguration& configuration = document.configuration();
    const LONG count = ConfigGetColorCorrectionOptionCount(configuration);
    if (count < 2) return;

    const SchemaElement feature = document.WriteFeature(kCorrection, IDS_PT_COLOR_CORRECTION);
    for (LONG preset = 0; preset < count; ++preset) {
        if (holder && holder->devmode.priv.extension.sColorCorrection != preset) continue;
        document.WriteOption(feature, document.Numbered({{}, correctionPrefix::preset}, preset),
                             ConfigGetColorCorrectionOptionDisplayName(configuration, preset));
    }
    const bool manual = holder ? IsManual(*holder) : ModelHasManualColorCorrection(configuration.model);
    if (manual) WriteManualSettings(document, feature, holder);
}

void ReadDocumentColorCorrection(PTDocument& document, DevmodeHolder& holder) {
    const SelectedOption preset = document.root().FindSelectedOption(document.Resolve(kCorrection));
    if (!preset.name) return;
    DevmodeSetColorCorrectionPreset(holder, preset.name);
    if (!IsManual(holder)) return;

    const SchemaElement settings = preset.feature.FindFeature(document.Resolve(kManualSettings));
    for (const ObjectKind& kind : kObjectKinds)
        ReadObjectKind(document, settings.FindFeature(document.Resolve(kind.name)), kind, holder);
}
