// Reading a file that a user or a print ticket names.
#pragma once

#include <optional>
#include <vector>

#include "pal/text.h"

// All its bytes. None when it cannot be read or is larger than that, and for a pipe or a device, which may never end.
std::optional<std::vector<BYTE>> ReadFileOnDisk(const WideText& path, DWORD largestSize);
