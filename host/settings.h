// Settings as the commands about them share them.
#pragma once

#include "driver/devmode/devmode.h"
#include "host.h"

DriverDevmode defaultSettings(Host& host);

// With changes such as "copies=5"; the driver may answer something else than was asked for.
struct ChangedSettings {
    DriverDevmode asked;
    DriverDevmode answer;
};
ChangedSettings changedSettings(Host& host, const Arguments& changes);

// The fields in which the records differ.
void printDifferences(std::vector<std::string> heading, const std::vector<DriverDevmode>& records);
