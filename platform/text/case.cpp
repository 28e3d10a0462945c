#include "text/case.h"

#include <algorithm>
#include <array>
#include <clocale>
#include <cwctype>

namespace platform {
namespace {

using CaseTable = std::array<char16_t, 0x10000>;

// The C library knows the simple case pairs; asking it once for each unit keeps comparisons fast and independent of
// the locale that the process runs in. "ß" and its like have no single-unit partner and stay.
CaseTable makeTable(wint_t (*convert)(wint_t, locale_t)) {
    CaseTable table;
    locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    for (uint32_t unit = 0; unit < table.size(); ++unit) {
        wint_t other = unicode ? convert(unit, unicode) : unit;
        table[unit] = other < 0x10000 ? static_cast<char16_t>(other) : static_cast<char16_t>(unit);
    }
    if (unicode) freelocale(unicode);
    return table;
}

const CaseTable& upperCases() {
    static const CaseTable table = makeTable(towupper_l);
    return table;
}

}  // namespace

char16_t upperCase(char16_t unit) { return upperCases()[unit]; }

char16_t lowerCase(char16_t unit) {
    static const CaseTable table = makeTable(towlower_l);
    return table[unit];
}

std::u16string upperCase(std::u16string_view text) {
    const CaseTable& table = upperCases();
    std::u16string upper(text);
    for (char16_t& unit : upper)
        unit = table[unit];
    return upper;
}

bool sameName(std::u16string_view left, std::u16string_view right) {
    const CaseTable& upper = upperCases();
    return std::ranges::equal(left, right, [&](char16_t a, char16_t b) { return upper[a] == upper[b]; });
}

bool NameOrder::operator()(std::u16string_view left, std::u16string_view right) const {
    const CaseTable& upper = upperCases();
    return std::ranges::lexicographical_compare(left, right,
                                                [&](char16_t a, char16_t b) { return upper[a] < upper[b]; });
}

}  // namespace platform
