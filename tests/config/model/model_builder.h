// Printer descriptions built by hand. Features are shown and options offered until a test says otherwise; a record that
// is answered can be changed until the next one joins its list.
#pragma once

#include "config/model/description_model.h"

inline FeatureRecord& addFeature(DescriptionModel& model, const WCHAR* name) {
    FeatureRecord& feature = model.features.emplace_back();
    feature.name = name;
    feature.shown = true;
    return feature;
}

inline OptionRecord& addOption(FeatureRecord& feature, const WCHAR* name, const WCHAR* keyword = nullptr) {
    OptionRecord& option = feature.options.emplace_back();
    option.name = name;
    option.keyword = keyword;
    option.offered = true;
    return option;
}

inline InstallableOptionRecord& addUnit(DescriptionModel& model, const WCHAR* name) {
    InstallableOptionRecord& unit = model.installableOptions.emplace_back();
    unit.name = name;
    return unit;
}
