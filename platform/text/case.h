// Upper and lower case as Windows compares names: file names, registry keys, INI keys, printers.
#pragma once

#include <string>
#include <string_view>

namespace platform {

char16_t upperCase(char16_t unit);
char16_t lowerCase(char16_t unit);
std::u16string upperCase(std::u16string_view text);

bool sameName(std::u16string_view left, std::u16string_view right);

// Order of names without regard to case, for maps that are keyed by them.
struct NameOrder {
    using is_transparent = void;
    bool operator()(std::u16string_view left, std::u16string_view right) const;
};

}  // namespace platform
