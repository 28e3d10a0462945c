#include "text/utf8.h"

#include <cstdint>

namespace platform {
namespace {

constexpr char32_t kReplacement = 0xFFFD;

bool isHigh(char32_t unit) { return unit >= 0xD800 && unit < 0xDC00; }
bool isLow(char32_t unit) { return unit >= 0xDC00 && unit < 0xE000; }

// The character at the text's start, which is taken off.
char32_t takeCharacter(std::string_view& text) {
    const uint8_t lead = text[0];
    text.remove_prefix(1);
    if (lead < 0x80) return lead;
    const size_t more = lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : 1;
    if (lead < 0xC2 || lead > 0xF4) return kReplacement;
    char32_t character = lead & (0x3F >> more);
    for (size_t i = 0; i < more; ++i) {
        if (i == text.size() || (text[i] & 0xC0) != 0x80) return kReplacement;
        character = character << 6 | (text[i] & 0x3F);
    }
    constexpr char32_t kSmallest[] = {0, 0x80, 0x800, 0x10000};
    if (character < kSmallest[more] || character > 0x10FFFF || isHigh(character) || isLow(character))
        return kReplacement;
    text.remove_prefix(more);
    return character;
}

}  // namespace

std::string utf8(std::u16string_view text) {
    std::string bytes;
    bytes.reserve(text.size());
    for (size_t i = 0; i < text.size(); ++i) {
        char32_t character = text[i];
        if (isHigh(character) && i + 1 < text.size() && isLow(text[i + 1]))
            character = 0x10000 + ((character - 0xD800) << 10) + (text[++i] - 0xDC00);
        else if (isHigh(character) || isLow(character))
            character = kReplacement;

        if (character < 0x80) {
            bytes += static_cast<char>(character);
            continue;
        }
        const int more = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
        constexpr uint8_t kLead[] = {0, 0xC0, 0xE0, 0xF0};
        bytes += static_cast<char>(kLead[more] | character >> (6 * more));
        for (int left = more - 1; left >= 0; --left)
            bytes += static_cast<char>(0x80 | (character >> (6 * left) & 0x3F));
    }
    return bytes;
}

std::u16string wide(std::string_view utf8) {
    std::u16string text;
    text.reserve(utf8.size());
    while (!utf8.empty()) {
        const char32_t character = takeCharacter(utf8);
        if (character < 0x10000) {
            text += static_cast<char16_t>(character);
        } else {
            text += static_cast<char16_t>(0xD800 + ((character - 0x10000) >> 10));
            text += static_cast<char16_t>(0xDC00 + (character & 0x3FF));
        }
    }
    return text;
}

}  // namespace platform
