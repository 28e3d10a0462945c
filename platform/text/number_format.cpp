// Numbers as the user's locale writes them when the user has changed nothing about it.
#include <windows.h>

#include <string>

#include "kernel/faults.h"

using namespace platform;

namespace {

constexpr size_t kDecimals = 2;
constexpr std::u16string_view kDigits = u"0123456789";

struct Signs {
    WORD primaryLanguage;
    char16_t decimal, thousands;
};

constexpr Signs kEnglish = {0x09, u'.', u','};  // and every language that is not listed
constexpr Signs kOtherSigns[] = {
    {0x07, u',', u'.'},       // German
    {0x0A, u',', u'.'},       // Spanish
    {0x0C, u',', u'\u00A0'},  // French
    {0x10, u',', u'.'},       // Italian
    {0x13, u',', u'.'},       // Dutch
    {0x16, u',', u'.'},       // Portuguese
};

Signs signsOf(LANGID language) {
    for (const Signs& signs : kOtherSigns)
        if (signs.primaryLanguage == PRIMARYLANGID(language)) return signs;
    return kEnglish;
}

// The digits of the number of hundredths, at least three. A half is rounded up.
std::u16string hundredths(std::u16string_view whole, std::u16string fraction) {
    fraction.resize(kDecimals + 1, u'0');
    std::u16string digits = u"0" + std::u16string(whole) + fraction.substr(0, kDecimals);
    if (fraction.back() >= u'5') {
        size_t place = digits.size() - 1;
        for (; digits[place] == u'9'; --place)
            digits[place] = u'0';
        ++digits[place];
    }
    return digits.substr(std::min(digits.find_first_not_of(u'0'), digits.size() - kDecimals - 1));
}

}  // namespace

int WINAPI GetNumberFormatW(LCID locale, DWORD, LPCWSTR value, const NUMBERFMTW* format, LPWSTR buffer, int size) {
    if (!value || format || size < 0) return failed(ERROR_INVALID_PARAMETER, 0);
    const bool negative = *value == u'-';
    const std::u16string_view number = value + negative;
    const std::u16string_view whole = number.substr(0, number.find(u'.'));
    const std::u16string fraction(number.substr(std::min(number.size(), whole.size() + 1)));
    const std::u16string given = std::u16string(whole) + fraction;
    if (given.empty() || given.find_first_not_of(kDigits) != given.npos) return failed(ERROR_INVALID_PARAMETER, 0);

    const Signs signs = signsOf(locale == LOCALE_USER_DEFAULT ? GetUserDefaultLangID() : LOWORD(locale));
    std::u16string text = hundredths(whole, fraction);
    const bool isZero = text.find_first_not_of(u'0') == text.npos;
    int place = static_cast<int>(text.size() - kDecimals);
    text.insert(place, 1, signs.decimal);
    for (place -= 3; place > 0; place -= 3)
        text.insert(place, 1, signs.thousands);
    if (negative && !isZero) text.insert(0, 1, u'-');

    const int needed = static_cast<int>(text.size()) + 1;
    if (size == 0) return needed;
    if (size < needed) return failed(ERROR_INSUFFICIENT_BUFFER, 0);
    buffer[text.copy(buffer, text.size())] = 0;
    return needed;
}
