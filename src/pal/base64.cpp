/*
 * Converts between bytes and Base64 text, three bytes to four characters at a time. Both
 * directions rest on one alphabet: encoding indexes it, and decoding uses a reverse table that is
 * computed from it at compile time. One template decodes narrow and wide text alike.
 */
#include "pal/base64.h"

#include <algorithm>
#include <array>
#include <type_traits>

namespace {

constexpr char kAlphabet[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr BYTE kNoCharacter = 255;

constexpr auto kIndexes = [] {
    std::array<BYTE, 128> indexes;
    indexes.fill(kNoCharacter);
    for (BYTE index = 0; index < 64; ++index)
        indexes[kAlphabet[index]] = index;
    return indexes;
}();

// The bound matters for wide text, whose characters can lie far beyond the table's 128 entries.
BYTE Base64DecodeChar(DWORD character) { return character < kIndexes.size() ? kIndexes[character] : kNoCharacter; }

template <typename Unit>
std::vector<BYTE> Decode(std::basic_string_view<Unit> text) {
    std::vector<BYTE> data;
    if (text.size() % 4 != 0) return data;
    data.reserve(text.size() / 4 * 3);
    for (size_t at = 0; at < text.size(); at += 4) {
        BYTE group[4];
        for (size_t place = 0; place < 4; ++place)
            group[place] = Base64DecodeChar(std::make_unsigned_t<Unit>(text[at + place]));
        // Each cast keeps the low eight bits. "TWFu" has the indexes 19, 22, 5, 46: 76 + 1 is 77,
        // 352 + 1 becomes 97, and 320 + 46 becomes 110.
        data.push_back(static_cast<BYTE>(group[0] * 4 + group[1] / 16));
        if (group[2] == kNoCharacter) continue;
        data.push_back(static_cast<BYTE>(group[1] * 16 + group[2] / 4));
        if (group[3] == kNoCharacter) continue;
        data.push_back(static_cast<BYTE>(group[2] * 64 + group[3]));
    }
    return data;
}

}  // namespace

std::string Base64Encode(std::span<const BYTE> data) {
    std::string text;
    text.reserve((data.size() + 2) / 3 * 4);
    for (; !data.empty(); data = data.subspan(std::min<size_t>(data.size(), 3))) {
        DWORD group = 0;
        for (size_t place = 0; place < 3; ++place)
            group = group << 8 | (place < data.size() ? data[place] : 0);
        // The single byte 77 makes the group 0x4D0000: places 0 and 1 give "TQ", and the places
        // beyond the data size give "==".
        for (size_t place = 0; place < 4; ++place)
            text += place <= data.size() ? kAlphabet[group >> (18 - 6 * place) & 0x3F] : '=';
    }
    return text;
}

std::vector<BYTE> Base64Decode(std::string_view text) { return Decode(text); }
std::vector<BYTE> Base64Decode(WideView text) { return Decode(text); }
