// The fields of a settings record as people read them.
#pragma once

#include <span>
#include <string>

#include "driver/devmode/devmode.h"

struct SettingsFieldText {
    const char* name;
    std::string (*of)(const DriverDevmode& settings);  // empty for 0 and for an empty text
};
std::span<const SettingsFieldText> settingsFields();
