// The ANSI code pages of other languages, in which fonts of their character sets read 8-bit text.
#pragma once

#include <windows.h>

#include <string>
#include <string_view>

namespace platform {

bool isForeignPage(UINT codePage);

// What a page lacks becomes the substitute, never a look-alike; bytes that mean nothing in it become "?".
std::string toForeignPage(UINT codePage, std::u16string_view text, std::string_view substitute, bool& substituted);
std::u16string fromForeignPage(UINT codePage, std::string_view bytes);

}  // namespace platform
