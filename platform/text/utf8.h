// Between the 16-bit texts of Windows and the UTF-8 of the real disk and of the tests.
#pragma once

#include <string>
#include <string_view>

namespace platform {

// What is no valid text on one side becomes U+FFFD on the other.
std::string utf8(std::u16string_view text);
std::u16string wide(std::string_view utf8);
std::u16string wide(std::string_view utf8, bool& valid);  // valid: set to false when something was replaced

}  // namespace platform
