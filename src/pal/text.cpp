#include "pal/text.h"

#include <algorithm>
#include <limits>

namespace {

bool IsBlank(WCHAR unit) { return unit == ' ' || (unit >= '\t' && unit <= '\r'); }
bool IsHighSurrogate(WCHAR unit) { return unit >= 0xD800 && unit < 0xDC00; }

void SkipBlanks(WideView& text) { text = {std::ranges::find_if_not(text, IsBlank), text.end()}; }

// Held at 2^32, which lies beyond every type that is read.
uint64_t TakeDigits(WideView& text, DWORD base = 10) {
    constexpr uint64_t kTooLarge = uint64_t{1} << 32;
    uint64_t number = 0;
    for (; !text.empty() && DigitValue(text.front()) < base; text.remove_prefix(1))
        number = std::min(number * base + DigitValue(text.front()), kTooLarge);
    return number;
}

struct ParsedNumber {
    bool negative = false;
    uint64_t magnitude = 0;
};

ParsedNumber ParseNumber(WideView text) {
    SkipBlanks(text);
    const bool hasSign = text.starts_with('-') || text.starts_with('+');
    const bool negative = text.starts_with('-');
    text.remove_prefix(hasSign);
    return {negative, TakeDigits(text)};
}

std::string Encode(UINT codePage, WideView text) {
    const int units = static_cast<int>(text.size());
    std::string bytes(WideCharToMultiByte(codePage, 0, text.data(), units, nullptr, 0, nullptr, nullptr), '\0');
    WideCharToMultiByte(codePage, 0, text.data(), units, bytes.data(), static_cast<int>(bytes.size()), nullptr,
                        nullptr);
    return bytes;
}

WideText Decode(UINT codePage, std::string_view bytes) {
    const int count = static_cast<int>(bytes.size());
    WideText text(MultiByteToWideChar(codePage, 0, bytes.data(), count, nullptr, 0), WCHAR{});
    MultiByteToWideChar(codePage, 0, bytes.data(), count, text.data(), static_cast<int>(text.size()));
    return text;
}

}  // namespace

WideView BoundedText(const WCHAR* field, size_t size) { return {field, std::find(field, field + size, WCHAR{})}; }

WideView Trimmed(WideView text) {
    while (!text.empty() && text.front() <= ' ')
        text.remove_prefix(1);
    while (!text.empty() && text.back() <= ' ')
        text.remove_suffix(1);
    return text;
}

size_t FittingLength(WideView text, size_t units) {
    if (text.size() <= units) return text.size();
    return units > 0 && IsHighSurrogate(text[units - 1]) ? units - 1 : units;
}

bool CopyText(WCHAR* field, size_t size, WideView text) {
    if (size == 0) return false;
    const size_t length = FittingLength(text, size - 1);
    std::copy_n(text.data(), length, field);
    field[length] = 0;
    return length == text.size();
}

WideView FileNameOf(WideView path) { return path.substr(path.rfind('\\') + 1); }

WideText ToUpperCase(WideView text) {
    WideText upper(text);
    CharUpperW(upper.data());
    return upper;
}

bool EqualIgnoringCase(WideView left, WideView right) {
    if (left.size() != right.size()) return false;
    const int length = static_cast<int>(left.size());
    return length == 0 || CompareStringOrdinal(left.data(), length, right.data(), length, TRUE) == CSTR_EQUAL;
}

DWORD ParseUnsigned(WideView text) {
    const ParsedNumber number = ParseNumber(text);
    if (number.negative) return 0;
    return static_cast<DWORD>(std::min<uint64_t>(number.magnitude, std::numeric_limits<DWORD>::max()));
}

LONG ParseInteger(WideView text) {
    const ParsedNumber number = ParseNumber(text);
    const int64_t value = number.negative ? -static_cast<int64_t>(number.magnitude) : number.magnitude;
    return static_cast<LONG>(
        std::clamp<int64_t>(value, std::numeric_limits<LONG>::min(), std::numeric_limits<LONG>::max()));
}

DWORD ParseHexadecimal(WideView text) {
    SkipBlanks(text);
    return static_cast<DWORD>(std::min<uint64_t>(TakeDigits(text, 16), std::numeric_limits<DWORD>::max()));
}

std::optional<LONG> TakeNumber(WideView& text) {
    SkipBlanks(text);
    if (text.empty() || !IsDigit(text.front())) return std::nullopt;
    return static_cast<LONG>(std::min<uint64_t>(TakeDigits(text), std::numeric_limits<LONG>::max()));
}

bool TakePrefix(WideView& text, WideView prefix) {
    if (!text.starts_with(prefix)) return false;
    text.remove_prefix(prefix.size());
    return true;
}

WideView TakeEntry(WideView& multiString) {
    const WideView entry = multiString.substr(0, multiString.find(WCHAR{}));
    multiString.remove_prefix(std::min(entry.size() + 1, multiString.size()));
    return entry;
}

std::vector<WideView> EntriesOf(const WCHAR* multiString) {
    std::vector<WideView> entries;
    for (const WCHAR* next = multiString; next && *next; next += entries.back().size() + 1)
        entries.emplace_back(next);
    return entries;
}

std::string ToAnsi(WideView text) { return text.empty() ? std::string() : Encode(CP_ACP, text); }
WideText FromAnsi(std::string_view text) { return text.empty() ? WideText() : Decode(CP_ACP, text); }
std::string ToUtf8(WideView text) { return text.empty() ? std::string() : Encode(CP_UTF8, text); }
WideText FromUtf8(std::string_view text) { return text.empty() ? WideText() : Decode(CP_UTF8, text); }
