/*
 * Converts text to and from the code pages listed here by handing iconv one character at a time.
 * toForeignPage goes unit by unit, while fromForeignPage asks IsDBCSLeadByteEx whether a character
 * takes one byte or two. Both read an empty result of converted as a character without a
 * counterpart.
 */
#include "text/foreign_pages.h"

#include <iconv.h>

#include <algorithm>
#include <cstring>

namespace platform {
namespace {

constexpr UINT kSingleBytePages[] = {874, 1250, 1251, 1253, 1254, 1255, 1256, 1257};
constexpr UINT kDoubleBytePages[] = {932, 936, 949, 950};
constexpr const char* kWide = "UTF-16LE";

std::string iconvName(UINT codePage) { return "CP" + std::to_string(codePage); }

// One character at a time, so that no letter is joined with its accent. Empty when the other side has no form for it.
std::string converted(std::string character, const std::string& from, const std::string& to) {
    const iconv_t converter = iconv_open(to.c_str(), from.c_str());
    if (converter == reinterpret_cast<iconv_t>(-1)) return {};
    char result[8];
    char *input = character.data(), *output = result;
    size_t left = character.size(), room = sizeof result;
    // iconv returns -1 for an error and otherwise the number of characters converted inexactly, so
    // only 0 means a faithful result.
    const bool isExact = iconv(converter, &input, &left, &output, &room) == 0;
    iconv(converter, nullptr, nullptr, &output, &room);  // what it has held back
    iconv_close(converter);
    return isExact ? std::string(result, output) : std::string();
}

}  // namespace

bool isForeignPage(UINT codePage) {
    return std::ranges::count(kSingleBytePages, codePage) || std::ranges::count(kDoubleBytePages, codePage);
}

std::string toForeignPage(UINT codePage, std::u16string_view text, std::string_view substitute, bool& substituted) {
    std::string bytes;
    for (const char16_t& unit : text) {
        // A character beyond U+FFFF consists of two units, neither of which converts alone, so it
        // yields two substitutes.
        const std::string form = converted({reinterpret_cast<const char*>(&unit), 2}, kWide, iconvName(codePage));
        bytes += form.empty() ? substitute : form;
        substituted |= form.empty();
    }
    return bytes;
}

std::u16string fromForeignPage(UINT codePage, std::string_view bytes) {
    std::u16string text;
    while (!bytes.empty()) {
        // substr stops at the end, so a lead byte in last place is tried alone.
        const std::string character(bytes.substr(0, IsDBCSLeadByteEx(codePage, bytes[0]) ? 2 : 1));
        const std::string form = converted(character, iconvName(codePage), kWide);
        text += u'?';
        // Overwrites the "?" with the first unit of the form; further units would be dropped.
        if (!form.empty()) std::memcpy(&text.back(), form.data(), 2);
        bytes.remove_prefix(character.size());
    }
    return text;
}

}  // namespace platform

// Japanese has its half-width kana among the lead bytes.
BOOL WINAPI IsDBCSLeadByteEx(UINT codePage, BYTE byte) {
    // 0xB1 is outside both ranges and is a character of its own, while 0x82 takes the next byte
    // with it.
    if (codePage == 932) return (byte >= 0x81 && byte <= 0x9F) || (byte >= 0xE0 && byte <= 0xFC);
    return std::ranges::count(platform::kDoubleBytePages, codePage) && byte >= 0x81 && byte <= 0xFE;
}
