// INI files on the disk: 8-bit, or UTF-16 where they begin with its mark.
#pragma once

#include <windows.h>

#include <functional>
#include <memory>
#include <string_view>

#include "profile/ini_text.h"

namespace platform {

// A name without a folder is looked for in the Windows folder. Empty, with the last error set, when the file can't be
// read. Asking again for a file that nobody changed costs no new reading.
std::shared_ptr<const IniText> readIniFile(std::u16string_view name);

// Nobody else changes the file meanwhile. It is created when asked for, as an 8-bit file. Answers the error.
DWORD changeIniFile(std::u16string_view name, bool create, const std::function<void(IniText&)>& change);

}  // namespace platform
