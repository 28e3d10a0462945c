// What the character set of the selected font means for text.
#pragma once

#include <windows.h>

#include <string>

namespace platform {

// The 8-bit text functions read their text in the font's code page; in 1252 where the computer lacks that one.
std::u16string inFontOf(HDC context, LPCSTR text, int length);

}  // namespace platform
