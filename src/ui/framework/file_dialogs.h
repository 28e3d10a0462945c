// The system's dialog in which the user chooses a file.
#pragma once

#include <optional>

#include "pal/text.h"

// Offers files of every type. None when the user cancels, or when the path has more characters than that.
std::optional<WideText> AskForFileToOpen(HWND owner, DWORD longestPath);
