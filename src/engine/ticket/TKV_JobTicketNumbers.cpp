#include "engine/ticket/TKV_JobTicketNumbers.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace {

constexpr size_t kLongest = 63;

// Reads as much of the text as is a number of these characters.
template <typename Number, typename... Format>
Number NumberAtStart(WideView text, WideView characters, Format... format) {
    const std::string digits = ToAnsi(text.substr(0, text.find_first_not_of(characters)));
    Number value = 0;
    std::from_chars(digits.data(), digits.data() + digits.size(), value, format...);
    return value;
}

template <typename Number, typename... Format>
std::string TextOf(Number value, Format... format) {
    char text[400];  // the largest number has 309 digits
    char* end = std::to_chars(text, std::end(text), value, format...).ptr;
    return std::string(text, end).substr(0, kLongest);
}

}  // namespace

std::string EngineIntToText(LONG value) { return TextOf(value); }

// A number like 2.3 can lie just below what it says, so that a little is added before each digit is cut off.
std::string EngineDoubleToText(double value, int decimals) {
    const double little = 0.05 / std::pow(10, decimals);
    double rest = std::fabs(value);
    std::string text = value < 0 ? "-" : "";
    const auto addWhole = [&] {
        const double whole = std::trunc(rest + little);
        text += TextOf(whole, std::chars_format::fixed, 0);
        rest = std::max(rest - whole, 0.0) * 10;
    };
    addWhole();
    text += '.';
    for (int count = 0; count < decimals && text.size() < kLongest; ++count)
        addWhole();
    return text.substr(0, kLongest);
}

std::string EngineHexText(DWORD value) {
    std::string text = TextOf(value, 16);
    for (char& digit : text)
        if (digit >= 'a') digit -= 'a' - 'A';
    return "0x" + text;
}

DWORD EngineTextToUnsigned(WideView text) { return NumberAtStart<DWORD>(text, TEXT("0123456789")); }
double EngineTextToDouble(WideView text) {
    return NumberAtStart<double>(text, TEXT("-.0123456789"), std::chars_format::fixed);
}
