// What has been printed, the render module's side of a device context, and the settings of the display.
#pragma once

#include <windows.h>

#include <string>
#include <string_view>
#include <vector>

namespace platform {

// Documents as readable text, oldest first. They lie in the computer's folder "printed", one file each.
std::vector<std::string> printedDocuments();

// What the render module answers to an escape from now on. Escapes without an answer fail.
void answerEscape(int escape, std::string_view answer);

// As on a display of 200 %, where Windows scales what a program draws: bitmaps that are compatible with the display get
// so many pixels for each of theirs from now on. The program sees nothing of it; pictures at that scale are sharp.
void setDisplayScale(int scale);

// One more family among the display's fonts.
void addFont(std::u16string_view family, DWORD type, BYTE characterSet);

}  // namespace platform
