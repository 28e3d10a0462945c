// The page exceptions among the settings of a settings file.
#pragma once

#include "config/store/settings_file.h"
#include "driver/devmode/exception_info.h"

// What the file lacks keeps the bytes that stand in its place. Exceptions that do not fit are dropped, all of them.
void ReadPageExceptions(const SettingsValues& section, bool xpsPipeline, ExceptionInfo& info);
void WritePageExceptions(SettingsValues& section, bool xpsPipeline, const ExceptionInfo& info);
