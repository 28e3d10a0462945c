// The fields of a settings record as people read them.
#pragma once

#include <span>
#include <string>

#include "driver/devmode/devmode_catalogue.h"

struct SettingsFieldText {
    std::string name;
    const DevmodeField* field;

    std::string of(const DriverDevmode& settings) const;  // empty for 0 and for an empty text
};
// In the order of the record. What has two names appears under one.
std::span<const SettingsFieldText> settingsFields();
