// Input trays, media types and colours, output bins and resolutions.
#pragma once

#include <span>

#include "config/config_features.h"
#include "ids/strings.h"

// Input trays. A DEVMODE names one by its bin id.

using InputBinQueries = FeatureQueries<features::inputTray>;
inline constexpr auto& ConfigGetInputBinOptionCount = InputBinQueries::optionCount;
inline constexpr auto& ConfigGetInputBinDefaultOption = InputBinQueries::defaultOption;
inline constexpr auto& ConfigIsInputBinOptionDisabled = InputBinQueries::isOptionDisabled;
inline constexpr auto& ConfigGetInputBinOptionDisplayName = InputBinQueries::optionLabel;
inline constexpr auto& ConfigGetInputBinFeatureLabel = InputBinQueries::label<IDS_FEATURE_INPUT_TRAY>;
inline constexpr auto& ConfigGetInputBinCommandLines = InputBinQueries::commandLines;

WORD ConfigGetInputBinId(const PrinterConfiguration& configuration, LONG tray);
WORD ConfigGetDefaultInputBinId(const PrinterConfiguration& configuration);             // DMBIN_AUTO without trays
LONG ConfigFindInputBinByBinId(const PrinterConfiguration& configuration, WORD binId);  // else the default tray
SHORT ConfigGetInputBinPdlCode(const PrinterConfiguration& configuration, LONG tray);   // -1 for none
std::string ConfigGetInputTrayCustomCommand(const PrinterConfiguration& configuration, LONG tray);
WideText ConfigGetInputBinPtName(const PrinterConfiguration& configuration, LONG tray);  // in print tickets

// Media types. Their value in a DEVMODE is the option's position plus one, and 0 for none.

using MediaTypeQueries = FeatureQueries<features::mediaType>;
inline constexpr auto& ConfigGetMediaTypeOptionCount = MediaTypeQueries::optionCount;
inline constexpr auto& ConfigGetMediaTypeDefaultOption = MediaTypeQueries::defaultOption;
inline constexpr auto& ConfigIsMediaTypeOptionDisabled = MediaTypeQueries::isOptionDisabled;
inline constexpr auto& ConfigGetMediaTypeOptionDisplayName = MediaTypeQueries::optionLabel;
inline constexpr auto& ConfigGetMediaTypeFeatureLabel = MediaTypeQueries::label<IDS_FEATURE_PAPER_TYPE>;
inline constexpr auto& ConfigGetMediaTypeCommandLines = MediaTypeQueries::commandLines;

SHORT ConfigGetDefaultMediaTypeValue(const PrinterConfiguration& configuration);
LONG ConfigMediaTypeValueToIndex(const PrinterConfiguration& configuration, SHORT value);  // else the default option
SHORT ConfigMediaTypeIndexToValue(const PrinterConfiguration& configuration, LONG option);
std::string ConfigGetMediaTypeNameAnsi(const PrinterConfiguration& configuration, LONG option);  // for the printer
constexpr DWORD ConfigGetMediaTypeDmValue(const PrinterConfiguration&, LONG) { return 0; }       // for dmMediaType

using MediaColorQueries = FeatureQueries<features::mediaColor>;
inline constexpr auto& ConfigGetMediaColorOptionLabel = MediaColorQueries::optionLabel;
inline constexpr auto& ConfigGetMediaColorFeatureLabel = MediaColorQueries::label<IDS_FEATURE_PAPER_COLOR>;

// Output bins

using OutputBinQueries = FeatureQueries<features::outputBin>;
inline constexpr auto& ConfigGetOutputBinOptionCount = OutputBinQueries::optionCount;
inline constexpr auto& ConfigGetOutputBinDefaultOption = OutputBinQueries::defaultOption;
inline constexpr auto& ConfigIsOutputBinOptionDisabled = OutputBinQueries::isOptionDisabled;
inline constexpr auto& ConfigGetOutputBinOptionDisplayName = OutputBinQueries::optionLabel;
inline constexpr auto& ConfigGetOutputBinFeatureLabel = OutputBinQueries::label<IDS_FEATURE_OUTPUT_TRAY>;
inline constexpr auto& ConfigGetOutputBinCommandLines = OutputBinQueries::commandLines;
inline constexpr auto& ConfigGetOutputBinZqmData = OutputBinQueries::zqmData;

WideText ConfigGetOutputBinPtName(const PrinterConfiguration& configuration, LONG option);

// Resolutions, in dots per inch

using ResolutionQueries = FeatureQueries<features::resolution>;
inline constexpr auto& ConfigGetResolutionOptionCount = ResolutionQueries::optionCount;
inline constexpr auto& ConfigGetResolutionDefaultOption = ResolutionQueries::defaultOption;
inline constexpr auto& ConfigIsResolutionOptionDisabled = ResolutionQueries::isOptionDisabled;
inline constexpr auto& ConfigGetResolutionFeatureLabel = ResolutionQueries::label<IDS_FEATURE_RESOLUTION>;
inline constexpr auto& ConfigGetResolutionCommandLines = ResolutionQueries::commandLines;

WideText ConfigGetResolutionOptionDisplayName(const PrinterConfiguration& configuration, LONG option);  // or "600x1200"
WORD ConfigGetResolutionX(const PrinterConfiguration& configuration, LONG option);
WORD ConfigGetResolutionY(const PrinterConfiguration& configuration, LONG option);
LONG ConfigGetResolutionWindowsValue(const PrinterConfiguration& configuration, LONG option);  // as a DEVMODE has it
inline constexpr auto& ConfigLookupResolutionWindowsValue = ConfigGetResolutionWindowsValue;
LONG ConfigFindResolutionByDpi(const PrinterConfiguration& configuration, LONG x, LONG y);  // else the default option

// No printer of this driver has halftone cells of its own.
constexpr DWORD ConfigGetResolutionHalftoneDim(const PrinterConfiguration&, LONG) { return 0; }
constexpr DWORD ConfigGetResolutionHalftoneOffset(const PrinterConfiguration&, LONG) { return 0; }
constexpr DWORD ConfigGetHalftoneDataSize(const PrinterConfiguration&) { return 0; }
constexpr void FillHalftoneBlock(const PrinterConfiguration&, LONG, std::span<BYTE>) {}
