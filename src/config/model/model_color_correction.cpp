// Colour correction of the whole page and of its objects, rendering intents.
#include "config/model/model_lookup.h"

namespace {

struct KeywordKind {
    WideView keyword;
    ColorCorrectionKind kind;
};
constexpr KeywordKind kKinds[] = {
    {TEXT("auto-select"), presetCorrection},    {TEXT("custom"), presetCorrection}, {TEXT("manual"), manualCorrection},
    {TEXT("device-setting"), deviceCorrection}, {TEXT("icc"), iccCorrection},
};

LONG KindOf(const OptionRecord& option) {
    const auto row = std::ranges::find(kKinds, ViewOf(option.keyword), &KeywordKind::keyword);
    return row == std::end(kKinds) ? 0 : row->kind;
}

bool HasCorrection(const DescriptionModel& model, LONG kinds) {
    return std::ranges::any_of(OptionsOf(model, features::colorCorrection),
                               [=](const OptionRecord& option) { return (KindOf(option) & kinds) != 0; });
}

bool HasIntent(const DescriptionModel& model, WideView keyword) {
    return std::ranges::any_of(OptionsOf(model, features::renderingIntent), HasKeyword(keyword));
}

const OptionRecord& ObjectOption(const DescriptionModel& model, const WCHAR* kind, LONG n, LONG option) {
    return ModelGetOption(ModelGetObjectColorCorrection(model, kind, n), option);
}

}  // namespace

LONG ModelGetColorCorrectionKind(const DescriptionModel& model, LONG option) {
    return KindOf(ModelGetOption(model, features::colorCorrection, option));
}

bool ModelHasIccColorCorrection(const DescriptionModel& model) { return HasCorrection(model, iccCorrection); }
bool ModelHasDeviceColorCorrection(const DescriptionModel& model) { return HasCorrection(model, deviceCorrection); }
bool ModelHasManualColorCorrection(const DescriptionModel& model) { return HasCorrection(model, manualCorrection); }
bool ModelHasAutoOrManualColorCorrection(const DescriptionModel& model) {
    return HasCorrection(model, presetCorrection | manualCorrection);
}

bool ModelHasPerceptualIntent(const DescriptionModel& model) { return HasIntent(model, TEXT("Perceptual")); }
bool ModelHasSaturationIntent(const DescriptionModel& model) { return HasIntent(model, TEXT("Saturation")); }
bool ModelHasAbsoluteColorimetricIntent(const DescriptionModel& model) {
    return HasIntent(model, TEXT("AbsoluteColorimetric"));
}
bool ModelHasRelativeColorimetricIntent(const DescriptionModel& model) {
    return HasIntent(model, TEXT("RelativeColorimetric"));
}

const FeatureRecord* ModelGetObjectColorCorrection(const DescriptionModel& model, const WCHAR* kind, LONG n) {
    const FeatureRun& run = model.objectColorCorrections;
    LONG next = 0;
    for (LONG position = 0; position < run.count; ++position) {
        const FeatureRecord* feature = EntryAt(model.features, run.first + position);
        if (feature && IsSame(feature->object, ViewOf(kind)) && next++ == n) return feature;
    }
    return nullptr;
}

DisplayName ModelGetObjectColorCorrectionDisplayName(const DescriptionModel& model, const WCHAR* kind, LONG n) {
    const FeatureRecord* feature = ModelGetObjectColorCorrection(model, kind, n);
    return feature ? DisplayNameOf(model, feature->stringId, TextMissing::showsNothing) : DisplayName();
}

DisplayName ModelGetObjectColorCorrectionOptionDisplayName(const DescriptionModel& model, const WCHAR* kind, LONG n,
                                                           LONG option) {
    return DisplayNameOf(model, ObjectOption(model, kind, n, option).stringId, TextMissing::showsNothing);
}

LONG ModelGetObjectColorCorrectionOptionCount(const DescriptionModel& model, const WCHAR* kind, LONG n) {
    return static_cast<LONG>(OptionsOf(ModelGetObjectColorCorrection(model, kind, n)).size());
}

LONG ModelGetObjectColorCorrectionDefaultOption(const DescriptionModel& model, const WCHAR* kind, LONG n) {
    return DefaultOptionOf(ModelGetObjectColorCorrection(model, kind, n));
}

LONG ModelGetObjectColorCorrectionPresetOption(const DescriptionModel& model, LONG correction, const WCHAR* kind,
                                               LONG n) {
    const auto corrections = OptionsOf(model, features::colorCorrection);
    const OptionRecord* chosen = EntryAt(corrections, correction);
    const FeatureRecord* feature = ModelGetObjectColorCorrection(model, kind, n);
    if (!chosen || !feature) return 0;
    const auto* preset = FirstWhere(chosen->presets, [&](const ColorCorrectionPresetRecord& candidate) {
        return IsNamed(candidate.objectFeature)(*feature);
    });
    const LONG option = preset ? IndexWhere(feature->options, IsNamed(preset->objectSetting)) : -1;
    return option >= 0 ? option : DefaultOptionOf(feature);
}

CommandRange ModelGetObjectColorCorrectionCommandRange(const DescriptionModel& model, const WCHAR* kind, LONG n,
                                                       LONG option) {
    const OptionRecord& found = ObjectOption(model, kind, n, option);
    return {static_cast<WORD>(found.command.offset), static_cast<WORD>(found.command.length)};
}

CommandRange ModelGetObjectColorCorrectionExtraCommandRange(const DescriptionModel&, const WCHAR*, LONG, LONG) {
    return {};
}

std::string ModelGetObjectColorCorrectionZqmData(const DescriptionModel& model, const WCHAR* kind, LONG n,
                                                 LONG option) {
    return ZqmDataOf(ObjectOption(model, kind, n, option));
}

std::string ModelGetTextColorCorrectionZqmData(const DescriptionModel& model, LONG n, LONG option) {
    return ModelGetObjectColorCorrectionZqmData(model, TEXT("Text"), n, option);
}

std::string ModelGetImageColorCorrectionZqmData(const DescriptionModel& model, LONG n, LONG option) {
    return ModelGetObjectColorCorrectionZqmData(model, TEXT("Image"), n, option);
}

std::string ModelGetGraphicsColorCorrectionZqmData(const DescriptionModel& model, LONG n, LONG option) {
    return ModelGetObjectColorCorrectionZqmData(model, TEXT("Graphics"), n, option);
}

std::string ModelGetGeneralColorCorrectionZqmData(const DescriptionModel& model, LONG n, LONG option) {
    return ModelGetObjectColorCorrectionZqmData(model, TEXT("General"), n, option);
}
