// Device modes of callers of the 8-bit functions. Drivers only ever see the wide form.
#pragma once

#include <windows.h>

#include <cstddef>
#include <string>
#include <vector>

namespace platform {

std::vector<std::byte> wideDevmode(const DEVMODEA& narrow);  // a DEVMODEW, and the driver's part behind it
std::string narrowDevmode(const DEVMODEW& wide);             // and back

}  // namespace platform
