// Numbers from outside may be of any size: one that is too large for its field becomes the largest that fits.
#pragma once

#include <algorithm>
#include <limits>

#include "pal/win32.h"

template <typename Field>
constexpr Field Saturated(LONGLONG value) {
    using Limits = std::numeric_limits<Field>;
    return static_cast<Field>(std::clamp<LONGLONG>(value, Limits::min(), Limits::max()));
}
