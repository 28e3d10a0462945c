// Pictures of sheets, dialogs and message boxes, as a screen would show them now.
#pragma once

#include <windows.h>

#include <filesystem>

#include "drawing/canvas.h"

namespace platform {

// Of the whole top-level window that the given one belongs to; empty when it is gone. What the program has painted
// itself is only enlarged by a scale of 2, unless the display had that scale when it was painted (setDisplayScale in
// drawing/printed.h).
Image pictureOf(HWND window, int scale = 1);

// As PNG, on the real disk; missing folders are made. Throws std::runtime_error when there is no picture or no file.
void savePicture(HWND window, const std::filesystem::path& file, int scale = 1);

}  // namespace platform
