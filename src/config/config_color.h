// Colour, colour correction and rendering intents.
//
// A "ColorCorrection" option corrects the whole page. Below it, a printer may have features for each kind of object on
// the page, counted from 0: what they choose is sent as a range of the description's colour-correction commands.
#pragma once

#include <span>

#include "config/config_features.h"

using ColorQueries = FeatureQueries<features::color>;
inline constexpr auto& ConfigGetColorOptionCount = ColorQueries::optionCount;
inline constexpr auto& ConfigGetColorDefaultOption = ColorQueries::defaultOption;
inline constexpr auto& ConfigIsColorOptionDisabled = ColorQueries::isOptionDisabled;
inline constexpr auto& ConfigGetColorZqmData = ColorQueries::zqmData;
inline constexpr auto& ConfigGetColorCommandLines = ColorQueries::commandLines;

WideText ConfigGetColorOptionDisplayName(const PrinterConfiguration& configuration, LONG option);
SHORT ConfigGetColorDevmodeValue(const PrinterConfiguration& configuration, LONG option);  // DMCOLOR_...

// Rendering intents

LONG ConfigGetRenderingIntentOptionCount(const PrinterConfiguration& configuration);
WideText ConfigGetRenderingIntentOptionDisplayName(const PrinterConfiguration& configuration, LONG option);
DWORD ConfigGetRenderingIntentValue(const PrinterConfiguration& configuration, LONG option);  // DMICM_..., 0 for others
constexpr DWORD ConfigGetDefaultIcmIntent(const PrinterConfiguration&) { return 0; }

// Colour correction of the whole page

using ColorCorrectionQueries = FeatureQueries<features::colorCorrection>;
inline constexpr auto& ConfigGetColorCorrectionOptionCount = ColorCorrectionQueries::optionCount;
inline constexpr auto& ConfigGetColorCorrectionDefaultOption = ColorCorrectionQueries::defaultOption;
inline constexpr auto& ConfigIsColorCorrectionOptionDisabled = ColorCorrectionQueries::isOptionDisabled;
inline constexpr auto& ConfigGetColorCorrectionOptionDisplayName = ColorCorrectionQueries::optionLabel;

LONG ConfigGetColorCorrectionOptionKind(const PrinterConfiguration& configuration, LONG option);  // ColorCorrectionKind
LONG ConfigGetColorCorrectionPresetCount(const PrinterConfiguration& configuration, LONG option);
bool ConfigHasManualColorCorrection(const PrinterConfiguration& configuration);
bool ConfigHasIccColorCorrection(const PrinterConfiguration& configuration);
bool ModelIsManualColorCorrection(const DescriptionModel& model, LONG option);
bool ModelIsAutoSelectColorCorrection(const DescriptionModel& model, LONG option);
bool ModelIsIccColorCorrection(const DescriptionModel& model, LONG option);

DWORD ConfigGetColorCorrectionCommandsSize(const PrinterConfiguration& configuration);
void ConfigCopyColorCorrectionCommands(const PrinterConfiguration& configuration, std::span<BYTE> buffer);  // what fits

// Colour correction of one kind of objects: its n-th feature

template <const WCHAR* kind, LONG DescriptionModel::*featureCount>
struct ObjectCorrectionQueries {
    static LONG count(const PrinterConfiguration& configuration) { return configuration.model.*featureCount; }
    static WideText label(const PrinterConfiguration& configuration, LONG n) {
        return ConfigGetDisplayText(configuration,
                                    ModelGetObjectColorCorrectionDisplayName(configuration.model, kind, n));
    }
    static LONG optionCount(const PrinterConfiguration& configuration, LONG n) {
        return ModelGetObjectColorCorrectionOptionCount(configuration.model, kind, n);
    }
    static LONG defaultOption(const PrinterConfiguration& configuration, LONG n) {
        return ModelGetObjectColorCorrectionDefaultOption(configuration.model, kind, n);
    }
    static WideText optionLabel(const PrinterConfiguration& configuration, LONG n, LONG option) {
        return ConfigGetDisplayText(
            configuration, ModelGetObjectColorCorrectionOptionDisplayName(configuration.model, kind, n, option));
    }
    static std::string zqmData(const PrinterConfiguration& configuration, LONG n, LONG option) {
        return ModelGetObjectColorCorrectionZqmData(configuration.model, kind, n, option);
    }
    static CommandRange commandRange(const PrinterConfiguration& configuration, LONG n, LONG option) {
        return ModelGetObjectColorCorrectionCommandRange(configuration.model, kind, n, option);
    }
    static CommandRange extraCommandRange(const PrinterConfiguration& configuration, LONG n, LONG option) {
        return ModelGetObjectColorCorrectionExtraCommandRange(configuration.model, kind, n, option);
    }
    // What an option for the whole page chooses for this feature.
    static LONG presetOption(const PrinterConfiguration& configuration, LONG correction, LONG n) {
        return ModelGetObjectColorCorrectionPresetOption(configuration.model, correction, kind, n);
    }
};

namespace objects {
inline constexpr WCHAR text[] = TEXT("Text");
inline constexpr WCHAR image[] = TEXT("Image");
inline constexpr WCHAR graphics[] = TEXT("Graphics");
inline constexpr WCHAR general[] = TEXT("General");
}  // namespace objects

using TextCorrection = ObjectCorrectionQueries<objects::text, &DescriptionModel::textObjects>;
inline constexpr auto& ConfigGetTextColorCorrectionCount = TextCorrection::count;
inline constexpr auto& ConfigGetTextColorCorrectionDisplayName = TextCorrection::label;
inline constexpr auto& ConfigGetTextColorCorrectionOptionCount = TextCorrection::optionCount;
inline constexpr auto& ConfigGetTextColorCorrectionDefaultOption = TextCorrection::defaultOption;
inline constexpr auto& ConfigGetTextColorCorrectionOptionDisplayName = TextCorrection::optionLabel;
inline constexpr auto& ConfigGetTextColorCorrectionZqmData = TextCorrection::zqmData;
inline constexpr auto& ConfigGetTextColorCorrectionCommandRange = TextCorrection::commandRange;
inline constexpr auto& ConfigGetTextColorCorrectionExtraCommandRange = TextCorrection::extraCommandRange;
inline constexpr auto& ConfigGetTextColorCorrectionPresetOption = TextCorrection::presetOption;

using ImageCorrection = ObjectCorrectionQueries<objects::image, &DescriptionModel::imageObjects>;
inline constexpr auto& ConfigGetImageColorCorrectionCount = ImageCorrection::count;
inline constexpr auto& ConfigGetImageColorCorrectionDisplayName = ImageCorrection::label;
inline constexpr auto& ConfigGetImageColorCorrectionOptionCount = ImageCorrection::optionCount;
inline constexpr auto& ConfigGetImageColorCorrectionDefaultOption = ImageCorrection::defaultOption;
inline constexpr auto& ConfigGetImageColorCorrectionOptionDisplayName = ImageCorrection::optionLabel;
inline constexpr auto& ConfigGetImageColorCorrectionZqmData = ImageCorrection::zqmData;
inline constexpr auto& ConfigGetImageColorCorrectionCommandRange = ImageCorrection::commandRange;
inline constexpr auto& ConfigGetImageColorCorrectionExtraCommandRange = ImageCorrection::extraCommandRange;
inline constexpr auto& ConfigGetImageColorCorrectionPresetOption = ImageCorrection::presetOption;

using GraphicsCorrection = ObjectCorrectionQueries<objects::graphics, &DescriptionModel::graphicsObjects>;
inline constexpr auto& ConfigGetGraphicsColorCorrectionCount = GraphicsCorrection::count;
inline constexpr auto& ConfigGetGraphicsColorCorrectionDisplayName = GraphicsCorrection::label;
inline constexpr auto& ConfigGetGraphicsColorCorrectionOptionCount = GraphicsCorrection::optionCount;
inline constexpr auto& ConfigGetGraphicsColorCorrectionDefaultOption = GraphicsCorrection::defaultOption;
inline constexpr auto& ConfigGetGraphicsColorCorrectionOptionDisplayName = GraphicsCorrection::optionLabel;
inline constexpr auto& ConfigGetGraphicsColorCorrectionZqmData = GraphicsCorrection::zqmData;
inline constexpr auto& ConfigGetGraphicsColorCorrectionCommandRange = GraphicsCorrection::commandRange;
inline constexpr auto& ConfigGetGraphicsColorCorrectionExtraCommandRange = GraphicsCorrection::extraCommandRange;
inline constexpr auto& ConfigGetGraphicsColorCorrectionPresetOption = GraphicsCorrection::presetOption;

using GeneralCorrection = ObjectCorrectionQueries<objects::general, &DescriptionModel::generalObjects>;
inline constexpr auto& ConfigGetGeneralColorCorrectionCount = GeneralCorrection::count;
inline constexpr auto& ConfigGetGeneralColorCorrectionDisplayName = GeneralCorrection::label;
inline constexpr auto& ConfigGetGeneralColorCorrectionOptionCount = GeneralCorrection::optionCount;
inline constexpr auto& ConfigGetGeneralColorCorrectionDefaultOption = GeneralCorrection::defaultOption;
inline constexpr auto& ConfigGetGeneralColorCorrectionOptionDisplayName = GeneralCorrection::optionLabel;
inline constexpr auto& ConfigGetGeneralColorCorrectionZqmData = GeneralCorrection::zqmData;
inline constexpr auto& ConfigGetGeneralColorCorrectionCommandRange = GeneralCorrection::commandRange;
inline constexpr auto& ConfigGetGeneralColorCorrectionPresetOption = GeneralCorrection::presetOption;
