// Settings as the commands about them share them.
#pragma once

#include "driver/devmode/devmode.h"
#include "host.h"

DriverDevmode defaultSettings(Host& host);

// Values of changes: a number from 1 on, and the ids of the printer's papers and trays.
int toNumber(std::string_view text, int most);
SHORT paperNamed(Host& host, std::string_view name);
SHORT trayNamed(Host& host, std::string_view name);

// With changes such as "copies=5"; the driver may answer something else than was asked for.
struct ChangedSettings {
    DriverDevmode asked;
    DriverDevmode answer;
};
ChangedSettings changedSettings(Host& host, const Arguments& changes);

// The fields in which the records differ.
void printDifferences(std::vector<std::string> heading, const std::vector<DriverDevmode>& records);

// What the printer gets of a job with these settings.
void showJob(Host& host, const DriverDevmode& settings, const WCHAR* name, int sheets);
