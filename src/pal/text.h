// Everyday work on 16-bit text: bounded copies into the driver's fixed fields, comparison, numbers, code pages.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "pal/win32.h"

using WideText = std::basic_string<WCHAR>;
using WideView = std::basic_string_view<WCHAR>;

// With which a file of 16-bit text begins, and how that reads in the other byte order.
constexpr WCHAR kByteOrderMark = 0xFEFF, kSwappedByteOrderMark = 0xFFFE;

// A text that may be absent; it reads as an empty one then.
inline WideView ViewOf(const WCHAR* text) { return text ? WideView(text) : WideView(); }

// The text in a field of fixed size, which a foreign record may leave without a terminator.
WideView BoundedText(const WCHAR* field, size_t size);
template <size_t size>
WideView FieldText(const WCHAR (&field)[size]) {
    return BoundedText(field, size);
}

template <size_t size>
std::string_view FieldText(const char (&field)[size]) {
    const std::string_view text(field, size);
    return text.substr(0, text.find('\0'));
}

// How much of a text fits into so many units; a surrogate pair is not split.
size_t FittingLength(WideView text, size_t units);

// Copies what fits and ends it. False when the text was cut.
bool CopyText(WCHAR* field, size_t size, WideView text);
template <size_t size>
bool SetFieldText(WCHAR (&field)[size], WideView text) {
    return CopyText(field, size, text);
}

// The part after the last backslash.
WideView FileNameOf(WideView path);

WideText ToUpperCase(WideView text);
bool EqualIgnoringCase(WideView left, WideView right);  // as file names are: the same in every locale

// 0 to 15 for a hexadecimal digit in either case; kNoDigit, which is too large for any base, for other characters.
constexpr DWORD kNoDigit = 0xFFFFFFFF;
constexpr DWORD DigitValue(WCHAR unit) {
    if (unit >= '0' && unit <= '9') return unit - '0';
    if (unit >= 'a' && unit <= 'f') return unit - 'a' + 10;
    if (unit >= 'A' && unit <= 'F') return unit - 'A' + 10;
    return kNoDigit;
}
constexpr bool IsDigit(WCHAR unit) { return unit >= '0' && unit <= '9'; }

// Numbers as the driver's files hold them: leading white space is skipped, reading stops at the first other character,
// no digits give 0, and a number too large for its type becomes the largest (or smallest) one.
DWORD ParseUnsigned(WideView text);
LONG ParseInteger(WideView text);
DWORD ParseHexadecimal(WideView text);
// Takes such a number off the front of a text; none when no digit stands there.
std::optional<LONG> TakeNumber(WideView& text);

WideView Trimmed(WideView text);  // without blanks and other white space at its ends

// Takes the prefix off the front of a text; false, and nothing taken, when the text begins otherwise.
bool TakePrefix(WideView& text, WideView prefix);

// A multi-string is a list of null-terminated texts that ends with an empty one.
WideView TakeEntry(WideView& multiString);                  // the first one; empty when none is left
std::vector<WideView> EntriesOf(const WCHAR* multiString);  // none of a null pointer

// Between 16-bit text and the system's ANSI code page or UTF-8. Characters that have no form there become "?".
std::string ToAnsi(WideView text);
WideText FromAnsi(std::string_view text);
std::string ToUtf8(WideView text);
WideText FromUtf8(std::string_view text);
