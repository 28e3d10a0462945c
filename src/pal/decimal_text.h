// A number as documents hold it, the same in every locale.
#pragma once

#include <string>

#include "pal/text.h"

inline WideText DecimalText(LONGLONG number) {
    const std::string digits = std::to_string(number);
    return {digits.begin(), digits.end()};
}
