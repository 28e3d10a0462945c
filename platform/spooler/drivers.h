// Printer drivers and print processors, as the registry has them for this environment.
#pragma once

#include <winspool.h>

#include <string_view>

namespace platform {

inline constexpr std::u16string_view kDriverFolder = u"C:\\Windows\\System32\\spool\\drivers\\x64\\3\\";

// Files are given by name when they lie in the driver folder, else by their path. A driver of that name is replaced.
void addDriver(const DRIVER_INFO_3W& driver);

bool hasDriver(std::u16string_view name);
bool hasPrintProcessor(std::u16string_view name);

}  // namespace platform
