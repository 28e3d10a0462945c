// Handing a text to a caller who has given a buffer and its size.
#pragma once

#include <string_view>

namespace platform {

// Copies what fits and a terminator. Returns the length without the terminator.
inline unsigned copyText(std::u16string_view text, char16_t* buffer, size_t size) {
    if (size == 0) return 0;
    const size_t length = text.copy(buffer, size - 1);
    buffer[length] = 0;
    return static_cast<unsigned>(length);
}

}  // namespace platform
