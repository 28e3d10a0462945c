// The features of a printer and their options, duplex, finishing, and the features that only the description knows.
#pragma once

#include "config/configuration.h"
#include "config/model/model_options.h"
#include "config/model/model_queries.h"

// Any feature, by its name in the description. A feature without a text of its own has the driver's for it.
WideText ConfigGetFeatureLabel(const PrinterConfiguration& configuration, const WCHAR* feature);
WideText ConfigGetOptionLabel(const PrinterConfiguration& configuration, const WCHAR* feature, LONG option);

// What the driver asks about one feature. An option out of range is disabled and has neither text nor data.
template <const WCHAR* feature>
struct FeatureQueries {
    static LONG optionCount(const PrinterConfiguration& configuration) {
        return ModelGetOptionCount(configuration.model, feature);
    }
    static LONG defaultOption(const PrinterConfiguration& configuration) {
        return ModelGetDefaultOptionIndex(configuration.model, feature);
    }
    static bool isOptionDisabled(const PrinterConfiguration& configuration, LONG option) {
        return !ModelGetOption(configuration.model, feature, option).offered;
    }
    static WideText optionLabel(const PrinterConfiguration& configuration, LONG option) {
        return ConfigGetOptionLabel(configuration, feature, option);
    }
    template <DWORD textId>
    static WideText label(const PrinterConfiguration& configuration) {
        return ConfigGetDisplayText(configuration, ModelGetFeatureDisplayName(configuration.model, feature), textId);
    }

    // For the printer, and for the render module: each value ends with NUL.
    static std::string commandLines(const PrinterConfiguration& configuration, LONG option) {
        return ModelGetOptionPjlCommands(configuration.model, feature, option);
    }
    static std::string zqmData(const PrinterConfiguration& configuration, LONG option) {
        return ModelGetOptionZqmData(configuration.model, feature, option);
    }
};

// Duplex: of the printer, or by hand when only that is possible. Values are those of a DEVMODE.

WideText ConfigGetDuplexFeatureLabel(const PrinterConfiguration& configuration);
WideText ConfigGetDuplexOptionDisplayName(const PrinterConfiguration& configuration, LONG option);
LONG ConfigCountDuplexOptions(const PrinterConfiguration& configuration);
bool ConfigIsDuplexOptionUnavailable(const PrinterConfiguration& configuration, LONG option);
LONG ConfigDuplexValueToIndex(const PrinterConfiguration& configuration, SHORT duplex);  // -1 for none
SHORT ConfigDuplexIndexToValue(const PrinterConfiguration& configuration, LONG option);
SHORT ConfigGetDefaultDuplexValue(const PrinterConfiguration& configuration);
std::string ConfigGetDuplexCommandLines(const PrinterConfiguration& configuration, LONG option);

// Finishing

using StaplingQueries = FeatureQueries<features::stapling>;
inline constexpr auto& ConfigGetStaplingOptionCount = StaplingQueries::optionCount;
inline constexpr auto& ConfigGetStaplingZqmData = StaplingQueries::zqmData;

// Features that only the description knows, by their position n among themselves.

LONG ConfigGetGenericFeatureCount(const PrinterConfiguration& configuration);
LONG ConfigFindGenericFeature(const PrinterConfiguration& configuration, const WCHAR* feature);  // -1 for none
ModelText ConfigGetGenericFeatureId(const PrinterConfiguration& configuration, LONG n);          // null for none
bool ConfigIsGenericFeatureUnavailable(const PrinterConfiguration& configuration, LONG n);
WideText ConfigGetGenericFeatureDisplayName(const PrinterConfiguration& configuration, LONG n);
LONG ConfigGetGenericFeatureOptionCount(const PrinterConfiguration& configuration, LONG n);
LONG ConfigGetGenericFeatureDefaultOption(const PrinterConfiguration& configuration, LONG n);
bool ConfigIsGenericFeatureOptionUnavailable(const PrinterConfiguration& configuration, LONG n, LONG option);
WideText ConfigGetGenericFeatureOptionDisplayName(const PrinterConfiguration& configuration, LONG n, LONG option);
std::string ConfigGetGenericFeatureOptionCommandLines(const PrinterConfiguration& configuration, LONG n, LONG option);
std::string ConfigGetGenericFeatureOptionZqmData(const PrinterConfiguration& configuration, LONG n, LONG option);
// Of the only option of a feature that takes a text.
std::string ConfigGetGenericFeatureCommandLines(const PrinterConfiguration& configuration, LONG n);
std::string ConfigGetGenericFeatureZqmData(const PrinterConfiguration& configuration, LONG n);

// What the description forbids to combine. Options that it withdraws stay so until the description is loaded again.
void ConfigApplyConstraints(PrinterConfiguration& configuration, ConstraintChoiceSet& set);
