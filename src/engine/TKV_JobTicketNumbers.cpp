#include "engine/TKV_JobTicketNumbers.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace {

constexpr size_t kLongest = 63;

// Reads as much of the text as is a number.
template <typename Number, typename... Format>
Number NumberAtStart(WideView text, Format... format) {
    const std::string digits = ToAnsi(text);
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

std::string EngineDoubleToText(double value, int decimals) {
    decimals = std::clamp<int>(decimals, 0, kLongest);
    const double scale = std::pow(10, decimals);
    const double little = 0.05;  // a number like 2.3 can lie just below what it says
    return TextOf(std::copysign(std::trunc(std::fabs(value) * scale + little) / scale, value), std::chars_format::fixed,
                  decimals);
}

std::string EngineHexText(DWORD value) {
    std::string text = TextOf(value, 16);
    for (char& digit : text)
        if (digit >= 'a') digit -= 'a' - 'A';
    return "0x" + text;
}

DWORD EngineTextToUnsigned(WideView text) { return NumberAtStart<DWORD>(text); }
double EngineTextToDouble(WideView text) { return NumberAtStart<double>(text, std::chars_format::fixed); }
