#include "config/config_color.h"

#include <algorithm>

#include "config/config_texts.h"
#include "ids/strings.h"

namespace {

bool IsCorrection(const DescriptionModel& model, LONG option, ColorCorrectionKind kind) {
    return ModelGetColorCorrectionKind(model, option) == kind;
}

}  // namespace

// Every printer has the driver's names for colour and monochrome, unless its description asks for certain others.
WideText ConfigGetColorOptionDisplayName(const PrinterConfiguration& configuration, LONG option) {
    const DisplayName name = ModelGetOptionDisplayName(configuration.model, features::color, option);
    if (name.isKeyword) return ConfigGetDisplayText(configuration, name);
    const bool isColor = ConfigGetColorDevmodeValue(configuration, option) == DMCOLOR_COLOR;
    return ConfigLoadString(configuration, isColor ? IDS_OPTION_COLOR : IDS_OPTION_MONOCHROME);
}

SHORT ConfigGetColorDevmodeValue(const PrinterConfiguration& configuration, LONG option) {
    return ModelGetColorDmValue(configuration.model, option);
}

LONG ConfigGetRenderingIntentOptionCount(const PrinterConfiguration& configuration) {
    return ModelGetOptionCount(configuration.model, features::renderingIntent);
}

WideText ConfigGetRenderingIntentOptionDisplayName(const PrinterConfiguration& configuration, LONG option) {
    const OptionRecord& intent = ModelGetOption(configuration.model, features::renderingIntent, option);
    return ModelLookupString(configuration.model, intent.stringId);
}

DWORD ConfigGetRenderingIntentValue(const PrinterConfiguration& configuration, LONG option) {
    constexpr std::pair<WideView, DWORD> kValues[] = {
        {TEXT("Saturation"), DMICM_SATURATE},
        {TEXT("Perceptual"), DMICM_CONTRAST},
        {TEXT("RelativeColorimetric"), DMICM_COLORIMETRIC},
        {TEXT("AbsoluteColorimetric"), DMICM_ABS_COLORIMETRIC},
    };
    const WideView keyword = ViewOf(ModelGetOption(configuration.model, features::renderingIntent, option).keyword);
    const auto* const value = std::ranges::find(kValues, keyword, &std::pair<WideView, DWORD>::first);
    return value == std::end(kValues) ? 0 : value->second;
}

LONG ConfigGetColorCorrectionOptionKind(const PrinterConfiguration& configuration, LONG option) {
    return ModelGetColorCorrectionKind(configuration.model, option);
}

LONG ConfigGetColorCorrectionPresetCount(const PrinterConfiguration& configuration, LONG option) {
    return static_cast<LONG>(ModelGetOption(configuration.model, features::colorCorrection, option).presets.size());
}

bool ConfigHasManualColorCorrection(const PrinterConfiguration& configuration) {
    return ModelHasManualColorCorrection(configuration.model);
}

bool ConfigHasIccColorCorrection(const PrinterConfiguration& configuration) {
    return ModelHasIccColorCorrection(configuration.model);
}

bool ModelIsManualColorCorrection(const DescriptionModel& model, LONG option) {
    return IsCorrection(model, option, manualCorrection);
}

bool ModelIsAutoSelectColorCorrection(const DescriptionModel& model, LONG option) {
    return ViewOf(ModelGetOption(model, features::colorCorrection, option).keyword) == TEXT("auto-select");
}

bool ModelIsIccColorCorrection(const DescriptionModel& model, LONG option) {
    return IsCorrection(model, option, iccCorrection);
}

DWORD ConfigGetColorCorrectionCommandsSize(const PrinterConfiguration& configuration) {
    return static_cast<DWORD>(configuration.model.colorCorrectionCommands.size());
}

void ConfigCopyColorCorrectionCommands(const PrinterConfiguration& configuration, std::span<BYTE> buffer) {
    const std::span commands(configuration.model.colorCorrectionCommands);
    std::ranges::copy(commands.first(std::min(commands.size(), buffer.size())), buffer.begin());
}
