// The computer's ANSI code page, 1252. The narrow twins of calls (CreateFileA) and 8-bit files use it.
#pragma once

#include <string>
#include <string_view>

namespace platform {

std::string toAnsi(std::u16string_view text);  // what the page lacks becomes its nearest look-alike or "?"
std::u16string fromAnsi(std::string_view bytes);

}  // namespace platform
