#include "text/utf8.h"

#include <cstdint>

namespace platform {
namespace {

constexpr char32_t kReplacement = 0xFFFD;

bool isHigh(char32_t unit) { return unit >= 0xD800 && unit < 0xDC00; }
bool isLow(char32_t unit) { return unit >= 0xDC00 && unit < 0xE000; }

struct Lead {
    uint8_t first, last;
    int more;             // bytes that follow
    uint8_t from, until;  // range of the second byte: keeps out overlong forms, surrogates and values above U+10FFFF
};
constexpr Lead kLeads[] = {
    {0x00, 0x7F, 0, 0x80, 0xBF}, {0xC2, 0xDF, 1, 0x80, 0xBF}, {0xE0, 0xE0, 2, 0xA0, 0xBF},
    {0xE1, 0xEC, 2, 0x80, 0xBF}, {0xED, 0xED, 2, 0x80, 0x9F}, {0xEE, 0xEF, 2, 0x80, 0xBF},
    {0xF0, 0xF0, 3, 0x90, 0xBF}, {0xF1, 0xF3, 3, 0x80, 0xBF}, {0xF4, 0xF4, 3, 0x80, 0x8F},
};

// Takes the character off the text's start. Of a broken one it takes what could have begun a character, so that the
// byte after it is read for itself.
char32_t takeCharacter(std::string_view& text, bool& valid) {
    const uint8_t first = text[0];
    text.remove_prefix(1);
    for (const Lead& lead : kLeads) {
        if (first < lead.first || first > lead.last) continue;
        char32_t character = lead.more ? first & (0x3F >> lead.more) : first;
        for (int taken = 0; taken < lead.more; ++taken) {
            const uint8_t next = text.empty() ? 0 : text[0];
            if (next < (taken ? 0x80 : lead.from) || next > (taken ? 0xBF : lead.until)) {
                valid = false;
                return kReplacement;
            }
            character = character << 6 | (next & 0x3F);
            text.remove_prefix(1);
        }
        return character;
    }
    valid = false;
    return kReplacement;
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
    bool valid = true;
    return wide(utf8, valid);
}

std::u16string wide(std::string_view utf8, bool& valid) {
    std::u16string text;
    text.reserve(utf8.size());
    while (!utf8.empty()) {
        const char32_t character = takeCharacter(utf8, valid);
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
