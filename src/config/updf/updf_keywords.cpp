#include "config/updf/updf_keywords.h"

#include <algorithm>
#include <limits>

#include "pal/lengths.h"

namespace {

// The parts of a keyword are taken off its front, one after the other; the first one that is missing ends the reading.

enum class LengthUnit { none, millimetre, inch };

LengthUnit TakeUnit(WideView& text) {
    const LengthUnit unit = text.ends_with(TEXT("mm"))   ? LengthUnit::millimetre
                            : text.ends_with(TEXT("in")) ? LengthUnit::inch
                                                         : LengthUnit::none;
    if (unit != LengthUnit::none) text.remove_suffix(2);
    return unit;
}

// A length beyond this is none of paper.
std::optional<DWORD> CheckedLength(uint64_t length) {
    if (length > std::numeric_limits<LONG>::max()) return std::nullopt;
    return static_cast<DWORD>(length);
}

// "210", "8.5" or "226.05", with up to four digits after the point.
std::optional<DWORD> TakePaperSide(WideView& text, LengthUnit unit) {
    const auto whole = TakeNumber(text);
    if (!whole) return std::nullopt;
    uint64_t value = *whole, scale = 1;
    if (TakePrefix(text, TEXT("."))) {
        for (; !text.empty() && IsDigit(text.front()); text.remove_prefix(1)) {
            value = value * 10 + (text.front() - '0');
            scale *= 10;
            if (scale > 10000) return std::nullopt;
        }
        if (scale == 1) return std::nullopt;
    }
    return CheckedLength(value * (unit == LengthUnit::inch ? kHundredthsPerInch : 100) / scale);
}

std::optional<DWORD> TakeMargin(WideView& text, LengthUnit unit) {
    const auto whole = TakeNumber(text);
    if (!whole || !TakePrefix(text, TEXT("."))) return std::nullopt;
    const auto fraction = TakeNumber(text);
    if (!fraction) return std::nullopt;
    const uint64_t value = *whole, part = *fraction;
    return CheckedLength(unit == LengthUnit::inch ? ((value * 1000 + part) * 254 + 5) / 100 : (value * 10 + part) * 10);
}

}  // namespace

KeywordSize ParseSizeKeyword(WideView keyword) {
    const LengthUnit unit = TakeUnit(keyword);
    const size_t name = keyword.rfind('_');
    if (unit == LengthUnit::none || name == WideView::npos) return {};
    keyword.remove_prefix(name + 1);

    const auto width = TakePaperSide(keyword, unit);
    if (!width || !TakePrefix(keyword, TEXT("x"))) return {};
    const auto height = TakePaperSide(keyword, unit);
    if (!height || !keyword.empty()) return {};
    return {*width, *height, unit == LengthUnit::millimetre};
}

Margins ParseMarginsKeyword(WideView keyword) {
    const LengthUnit unit = TakeUnit(keyword);
    if (unit == LengthUnit::none) return {};

    Margins margins;
    constexpr struct {
        const WCHAR* name;
        DWORD Margins::*margin;
    } kSides[] = {
        {TEXT("margins_left-"), &Margins::left},
        {TEXT("_top-"), &Margins::top},
        {TEXT("_right-"), &Margins::right},
        {TEXT("_bottom-"), &Margins::bottom},
    };
    for (const auto& side : kSides) {
        if (!TakePrefix(keyword, side.name)) return {};
        const auto margin = TakeMargin(keyword, unit);
        if (!margin) return {};
        margins.*side.margin = *margin;
    }
    return keyword.empty() ? margins : Margins{};
}

DotsPerInch ParseResolutionKeyword(WideView keyword) {
    if (!TakePrefix(keyword, TEXT("Resolution_"))) return {};
    const auto horizontal = TakeNumber(keyword);
    if (!horizontal || !TakePrefix(keyword, TEXT("x"))) return {};
    const auto vertical = TakeNumber(keyword);
    if (!vertical || !keyword.empty()) return {};
    return {*horizontal, *vertical};
}

LONG ParseMemoryKeyword(WideView keyword) {
    if (!TakePrefix(keyword, TEXT("memory_"))) return 0;
    const auto size = TakeNumber(keyword);
    if (!size) return 0;
    if (keyword == TEXT("MB")) return *size;
    return keyword == TEXT("KB") ? std::max<LONG>(*size / 1024, 1) : 0;
}

std::optional<COLORREF> ParseColorKeyword(WideView keyword) {
    if (!TakePrefix(keyword, TEXT("rgb-"))) return std::nullopt;
    const DWORD rgb = ParseHexadecimal(keyword);
    return RGB(rgb >> 16 & 0xFF, rgb >> 8 & 0xFF, rgb & 0xFF);
}

std::string ParseCommand(WideView command) {
    const std::string text = ToAnsi(command);
    std::string bytes;
    bytes.reserve(text.size());
    for (size_t at = 0; at < text.size(); ++at) {
        const std::string_view escape = std::string_view(text).substr(at, 3);
        constexpr std::string_view kNames = "\\nrt", kBytes = "\\\n\r\t";
        if (escape.size() < 2 || escape[0] != '\\') {
            bytes += text[at];
        } else if (const size_t name = kNames.find(escape[1]); name != kNames.npos) {
            bytes += kBytes[name];
            at += 1;
        } else if (escape.size() == 3 && DigitValue(escape[1]) != kNoDigit && DigitValue(escape[2]) != kNoDigit) {
            bytes += static_cast<char>(DigitValue(escape[1]) << 4 | DigitValue(escape[2]));
            at += 2;
        } else {
            bytes += text[at];
        }
    }
    return bytes;
}
