// 16-bit texts as the bytes of files: least significant byte first, as Windows stores them.
#pragma once

#include <cstring>
#include <string>
#include <string_view>

namespace platform {

constexpr std::string_view kUtf16Mark = "\xFF\xFE";  // begins every such file

inline std::string utf16Bytes(std::u16string_view text) {
    return {reinterpret_cast<const char*>(text.data()), text.size() * sizeof(char16_t)};
}

// An odd byte at the end is left out.
inline std::u16string fromUtf16Bytes(std::string_view bytes) {
    std::u16string text(bytes.size() / sizeof(char16_t), u'\0');
    std::memcpy(text.data(), bytes.data(), text.size() * sizeof(char16_t));
    return text;
}

}  // namespace platform
