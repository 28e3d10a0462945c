#include "config/config_features.h"

#include <algorithm>

#include "config/config_texts.h"
#include "ids/strings.h"

namespace {

struct FeatureText {
    WideView feature;
    DWORD id;
};
constexpr FeatureText kFeatureTexts[] = {
    {features::mediaSize, IDS_FEATURE_PAPER_SIZE},       {features::mediaType, IDS_FEATURE_PAPER_TYPE},
    {features::inputTray, IDS_FEATURE_INPUT_TRAY},       {features::sides, IDS_FEATURE_DUPLEX},
    {features::manualDuplex, IDS_FEATURE_MANUAL_DUPLEX},
};

bool IsManual(const PrinterConfiguration& configuration) { return ModelHasManualDuplex(configuration.model); }

const WCHAR* DuplexFeature(const PrinterConfiguration& configuration) {
    return IsManual(configuration) ? features::manualDuplex : features::sides;
}

}  // namespace

WideText ConfigGetFeatureLabel(const PrinterConfiguration& configuration, const WCHAR* feature) {
    const auto text = std::ranges::find(kFeatureTexts, ViewOf(feature), &FeatureText::feature);
    return ConfigGetDisplayText(configuration, ModelGetFeatureDisplayName(configuration.model, feature),
                                text == std::end(kFeatureTexts) ? 0 : text->id);
}

WideText ConfigGetOptionLabel(const PrinterConfiguration& configuration, const WCHAR* feature, LONG option) {
    return ConfigGetDisplayText(configuration, ModelGetOptionDisplayName(configuration.model, feature, option));
}

WideText ConfigGetDuplexFeatureLabel(const PrinterConfiguration& configuration) {
    return ConfigGetFeatureLabel(configuration, DuplexFeature(configuration));
}

// Every printer has the driver's names for the ways to duplex, unless its description asks for certain others of them.
WideText ConfigGetDuplexOptionDisplayName(const PrinterConfiguration& configuration, LONG option) {
    const DisplayName name = ModelGetOptionDisplayName(configuration.model, DuplexFeature(configuration), option);
    if (name.isKeyword) return ConfigGetDisplayText(configuration, name);
    return ConfigLoadString(configuration,
                            IDS_OPTION_SIMPLEX + ConfigDuplexIndexToValue(configuration, option) - DMDUP_SIMPLEX);
}

LONG ConfigCountDuplexOptions(const PrinterConfiguration& configuration) {
    return ModelGetOptionCount(configuration.model, DuplexFeature(configuration));
}

bool ConfigIsDuplexOptionUnavailable(const PrinterConfiguration& configuration, LONG option) {
    return !ModelGetOption(configuration.model, DuplexFeature(configuration), option).offered;
}

LONG ConfigDuplexValueToIndex(const PrinterConfiguration& configuration, SHORT duplex) {
    return IsManual(configuration) ? ModelDmDuplexToManualDuplexOption(configuration.model, duplex)
                                   : ModelDmDuplexToSidesOption(configuration.model, duplex);
}

SHORT ConfigDuplexIndexToValue(const PrinterConfiguration& configuration, LONG option) {
    return IsManual(configuration) ? ModelManualDuplexOptionToDmDuplex(configuration.model, option)
                                   : ModelSidesOptionToDmDuplex(configuration.model, option);
}

SHORT ConfigGetDefaultDuplexValue(const PrinterConfiguration& configuration) {
    return ConfigDuplexIndexToValue(configuration,
                                    ModelGetDefaultOptionIndex(configuration.model, DuplexFeature(configuration)));
}

std::string ConfigGetDuplexCommandLines(const PrinterConfiguration& configuration, LONG option) {
    return ModelGetOptionPjlCommands(configuration.model, DuplexFeature(configuration), option);
}

LONG ConfigGetGenericFeatureCount(const PrinterConfiguration& configuration) {
    return configuration.model.genericFeatures.count;
}

LONG ConfigFindGenericFeature(const PrinterConfiguration& configuration, const WCHAR* feature) {
    return ModelFindGenericFeature(configuration.model, feature);
}

ModelText ConfigGetGenericFeatureId(const PrinterConfiguration& configuration, LONG n) {
    const FeatureRecord* const generic = ModelGetGenericFeature(configuration.model, n);
    return generic ? generic->name : nullptr;
}

bool ConfigIsGenericFeatureUnavailable(const PrinterConfiguration& configuration, LONG n) {
    return ModelIsGenericFeatureUnavailable(configuration.model, n);
}

WideText ConfigGetGenericFeatureDisplayName(const PrinterConfiguration& configuration, LONG n) {
    return ConfigGetDisplayText(configuration, ModelGetGenericFeatureDisplayName(configuration.model, n));
}

LONG ConfigGetGenericFeatureOptionCount(const PrinterConfiguration& configuration, LONG n) {
    const FeatureRecord* const generic = ModelGetGenericFeature(configuration.model, n);
    return generic ? static_cast<LONG>(generic->options.size()) : 0;
}

LONG ConfigGetGenericFeatureDefaultOption(const PrinterConfiguration& configuration, LONG n) {
    return ModelGetGenericFeatureDefaultOption(configuration.model, n);
}

bool ConfigIsGenericFeatureOptionUnavailable(const PrinterConfiguration& configuration, LONG n, LONG option) {
    return ModelIsGenericFeatureOptionUnavailable(configuration.model, n, option);
}

WideText ConfigGetGenericFeatureOptionDisplayName(const PrinterConfiguration& configuration, LONG n, LONG option) {
    return ConfigGetDisplayText(configuration, ModelGetGenericFeatureOptionDisplayName(configuration.model, n, option));
}

std::string ConfigGetGenericFeatureOptionCommandLines(const PrinterConfiguration& configuration, LONG n, LONG option) {
    return ModelGetGenericFeatureOptionPjlCommands(configuration.model, n, option);
}

std::string ConfigGetGenericFeatureOptionZqmData(const PrinterConfiguration& configuration, LONG n, LONG option) {
    return ModelGetGenericFeatureOptionZqmData(configuration.model, n, option);
}

std::string ConfigGetGenericFeatureCommandLines(const PrinterConfiguration& configuration, LONG n) {
    return ModelGetGenericFeaturePjlCommands(configuration.model, n);
}

std::string ConfigGetGenericFeatureZqmData(const PrinterConfiguration& configuration, LONG n) {
    return ModelGetGenericFeatureZqmData(configuration.model, n);
}

void ConfigApplyConstraints(PrinterConfiguration& configuration, ConstraintChoiceSet& set) {
    ModelApplyConstraints(configuration.model, set);
}
