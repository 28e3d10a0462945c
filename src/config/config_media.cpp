#include "config/config_media.h"

#include "config/config_language.h"
#include "config/model/bin_ids.h"

namespace {

// What a tray is called in the printer's language, by its bin id in a DEVMODE. -1 has no name there.
struct TrayCodes {
    WORD binId;
    SHORT postScript, pclXl, pcl5;
};
constexpr TrayCodes kTrayCodes[] = {
    {DMBIN_UPPER, 3, 3, 4},     {DMBIN_LOWER, 1, 5, 5},       {DMBIN_MIDDLE, 0, 4, 1},  {DMBIN_MANUAL, -1, 2, 2},
    {DMBIN_ENVELOPE, -1, 6, 6}, {DMBIN_ENVMANUAL, -1, 0, -1}, {DMBIN_AUTO, -1, 1, 7},   {DMBIN_LARGECAPACITY, 7, 7, 8},
    {kAnyTray, -1, 1, 7},       {kManualFeed1, -1, 2, 2},     {kManualFeed2, -1, 2, 2},
};
constexpr TrayCodes kOtherTray = {0, -1, 0, -1};

constexpr WORD kFirstCommonBin = kTrayByMedium;  // from DMBIN_USER up to here lie the printer's own trays

const OptionRecord& Resolution(const PrinterConfiguration& configuration, LONG option) {
    return ModelGetOption(configuration.model, features::resolution, option);
}

}  // namespace

WORD ConfigGetInputBinId(const PrinterConfiguration& configuration, LONG tray) {
    return ModelGetOption(configuration.model, features::inputTray, tray).tray.binId;
}

WORD ConfigGetDefaultInputBinId(const PrinterConfiguration& configuration) {
    return ModelGetDefaultInputBinId(configuration.model);
}

LONG ConfigFindInputBinByBinId(const PrinterConfiguration& configuration, WORD binId) {
    return ModelFindInputBinById(configuration.model, binId);
}

SHORT ConfigGetInputBinPdlCode(const PrinterConfiguration& configuration, LONG tray) {
    if (tray < 0 || tray >= ConfigGetInputBinOptionCount(configuration)) return -1;
    if (ConfigIsXpsOutput(configuration)) return -1;
    const WORD binId = ConfigGetInputBinId(configuration, tray);
    if (ConfigIsImageOutput(configuration))
        return binId == kManualFeed1 || binId == kManualFeed2 ? DMBIN_MANUAL : binId;
    if (binId >= DMBIN_USER && binId < kFirstCommonBin) return binId - DMBIN_USER;

    const auto row = std::ranges::find(kTrayCodes, binId, &TrayCodes::binId);
    const TrayCodes& codes = row == std::end(kTrayCodes) ? kOtherTray : *row;
    if (ConfigIsPostScriptOutput(configuration)) return codes.postScript;
    if (ConfigIsPcl6Output(configuration)) return codes.pclXl;
    return ConfigIsPcl5Output(configuration) ? codes.pcl5 : -1;
}

std::string ConfigGetInputTrayCustomCommand(const PrinterConfiguration& configuration, LONG tray) {
    return ModelGetInputTrayCustomCommand(configuration.model, tray);
}

WideText ConfigGetInputBinPtName(const PrinterConfiguration& configuration, LONG tray) {
    return ModelGetInputBinPtName(configuration.model, tray);
}

SHORT ConfigGetDefaultMediaTypeValue(const PrinterConfiguration& configuration) {
    return ConfigGetMediaTypeOptionCount(configuration)
               ? ConfigMediaTypeIndexToValue(configuration, ConfigGetMediaTypeDefaultOption(configuration))
               : 0;
}

LONG ConfigMediaTypeValueToIndex(const PrinterConfiguration& configuration, SHORT value) {
    return value >= 1 && value <= ConfigGetMediaTypeOptionCount(configuration)
               ? value - 1
               : ConfigGetMediaTypeDefaultOption(configuration);
}

SHORT ConfigMediaTypeIndexToValue(const PrinterConfiguration&, LONG option) { return static_cast<SHORT>(option + 1); }

std::string ConfigGetMediaTypeNameAnsi(const PrinterConfiguration& configuration, LONG option) {
    return ToAnsi(ModelGetMediaTypeParameter(configuration.model, option));
}

WideText ConfigGetOutputBinPtName(const PrinterConfiguration& configuration, LONG option) {
    return ModelGetOutputBinPtName(configuration.model, option);
}

WideText ConfigGetResolutionOptionDisplayName(const PrinterConfiguration& configuration, LONG option) {
    const WideText name = ConfigGetDisplayText(
        configuration, ModelGetOptionDisplayNameOrEmpty(configuration.model, features::resolution, option));
    if (!name.empty()) return name;
    const auto& dots = Resolution(configuration, option).resolution;
    WCHAR text[24];
    if (dots.horizontal == dots.vertical)
        StringCchPrintfW(text, std::size(text), TEXT("%d"), dots.horizontal);
    else
        StringCchPrintfW(text, std::size(text), TEXT("%dx%d"), dots.horizontal, dots.vertical);
    return text;
}

WORD ConfigGetResolutionX(const PrinterConfiguration& configuration, LONG option) {
    return static_cast<WORD>(Resolution(configuration, option).resolution.horizontal);
}

WORD ConfigGetResolutionY(const PrinterConfiguration& configuration, LONG option) {
    return static_cast<WORD>(Resolution(configuration, option).resolution.vertical);
}

LONG ConfigGetResolutionWindowsValue(const PrinterConfiguration& configuration, LONG option) {
    return Resolution(configuration, option).resolution.windows;
}

// The first option with these dots decides, also when the user cannot choose it.
LONG ConfigFindResolutionByDpi(const PrinterConfiguration& configuration, LONG x, LONG y) {
    const LONG count = ConfigGetResolutionOptionCount(configuration);
    for (LONG option = 0; option < count; ++option) {
        const OptionRecord& candidate = Resolution(configuration, option);
        if (candidate.resolution.horizontal != x || candidate.resolution.vertical != y) continue;
        if (candidate.offered) return option;
        break;
    }
    return ConfigGetResolutionDefaultOption(configuration);
}
