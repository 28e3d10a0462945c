/*
 * Converts between 16-bit text and the bytes of a code page, for toAnsi and fromAnsi as well as
 * for the Windows calls. Page 1252 is done here with a table, the pages of foreign_pages.h are
 * passed on to their own functions, and UTF-8 goes through utf8 and wide. The Windows calls check
 * their arguments, measure the source, convert all of it and only then let deliver deal with the
 * caller's buffer. The page that CP_ACP stands for is one value shared by the whole process.
 */
#include "text/codepage.h"

#include <windows.h>

#include <algorithm>
#include <array>
#include <atomic>

#include "kernel/faults.h"
#include "text/foreign_pages.h"
#include "text/utf8.h"

namespace platform {
namespace {

std::atomic<UINT> ansiPage = 1252;

UINT resolved(UINT codePage) { return codePage == CP_ACP ? ansiPage.load() : codePage; }

// What page 1252 has at 0x80 to 0x9F. Its five gaps stand for the control characters of the same number.
constexpr std::array<char16_t, 32> kAnsi80 = {
    0x20AC, 0x0081, 0x201A, 0x0192, 0x201E, 0x2026, 0x2020, 0x2021, 0x02C6, 0x2030, 0x0160,
    0x2039, 0x0152, 0x008D, 0x017D, 0x008F, 0x0090, 0x2018, 0x2019, 0x201C, 0x201D, 0x2022,
    0x2013, 0x2014, 0x02DC, 0x2122, 0x0161, 0x203A, 0x0153, 0x009D, 0x017E, 0x0178,
};

// Look-alikes of U+0100 to U+017F; a blank where there is none.
constexpr std::string_view kLatinExtendedA =
    "AaAaAaCcCcCcCcDd"
    "DdEeEeEeEeEeGgGg"
    "GgGgHhHhIiIiIiIi"
    "Ii  JjKk LlLlLl "
    " LlNnNnNn   OoOo"
    "Oo  RrRrRrSsSsSs"
    "  TtTtTtUuUuUuUu"
    "UuUuWwYy ZzZz   ";
// One cell for each unit, found by its distance from U+0100: U+0107 is at 7 and gives "c". Letters
// that page 1252 has itself are blank too, such as U+0160, which encodeAnsi finds in kAnsi80
// first.
static_assert(kLatinExtendedA.size() == 0x80);

char lookAlike(char16_t unit) {
    if (unit >= 0x100 && unit < 0x180 && kLatinExtendedA[unit - 0x100] != ' ') return kLatinExtendedA[unit - 0x100];
    // U+FF21 lies 0x20 past U+FF01 and so becomes "!" plus 0x20, which is "A".
    if (unit >= 0xFF01 && unit <= 0xFF5E) return static_cast<char>(unit - 0xFF01 + '!');  // full-width forms
    switch (unit) {
        case 0x2010:  // hyphens and the minus sign
        case 0x2011:
        case 0x2212:
            return '-';
        case 0x2032:  // prime
            return '\'';
        case 0x2044:  // fraction and division slashes
        case 0x2215:
            return '/';
        case 0x2216:
            return '\\';
        default:
            return 0;
    }
}

struct AnsiRules {
    bool lookAlikes = true;
    std::string_view substitute = "?";
};

// Sets substituted but does not clear it, so the caller starts with false. A look-alike does not
// count as a substitution. For a foreign page only the substitute is passed on, and lookAlikes has
// no effect.
std::string encodeAnsi(UINT codePage, std::u16string_view text, const AnsiRules& rules, bool& substituted) {
    if (isForeignPage(codePage)) return toForeignPage(codePage, text, rules.substitute, substituted);
    std::string bytes;
    bytes.reserve(text.size());
    for (char16_t unit : text) {
        if (unit < 0x80 || (unit >= 0xA0 && unit <= 0xFF)) {
            bytes += static_cast<char>(unit);
        } else if (const auto special = std::ranges::find(kAnsi80, unit); special != kAnsi80.end()) {
            // The place in the table gives the byte: U+2122 is at 25, which makes 0x99.
            bytes += static_cast<char>(0x80 + (special - kAnsi80.begin()));
        } else if (const char similar = rules.lookAlikes ? lookAlike(unit) : 0) {
            bytes += similar;
        } else {
            bytes += rules.substitute;
            substituted = true;
        }
    }
    return bytes;
}

std::u16string decodeAnsi(UINT codePage, std::string_view bytes) {
    if (isForeignPage(codePage)) return fromForeignPage(codePage, bytes);
    std::u16string text;
    text.reserve(bytes.size());
    // The loop needs unsigned char: as a signed char no byte would reach 0x80, and kAnsi80 would
    // not be used.
    for (unsigned char byte : bytes)
        text += byte >= 0x80 && byte < 0xA0 ? kAnsi80[byte - 0x80] : char16_t{byte};
    return text;
}

// A negative length means a terminated text whose terminator is converted too.
template <typename Unit>
std::basic_string_view<Unit> source(const Unit* text, int length) {
    if (length >= 0) return {text, static_cast<size_t>(length)};
    // The terminator is counted, so "OK" with a length of -1 gives 3 units.
    return {text, std::char_traits<Unit>::length(text) + 1};
}

// The size protocol of both conversions: no room asks for the length, too little room is a failure.
template <typename Unit>
int deliver(const std::basic_string<Unit>& converted, Unit* buffer, int size) {
    const int length = static_cast<int>(converted.size());
    if (size == 0) return length;
    // Copies what fits even when the call then fails. No terminator is added: "OK" with an
    // explicit length of 2 fills two units and no more.
    std::copy_n(converted.data(), std::min(length, size), buffer);
    return length > size ? failed(ERROR_INSUFFICIENT_BUFFER, 0) : length;
}

bool validArguments(UINT codePage, const void* text, int length, const void* buffer, int size) {
    const bool isKnown = codePage == CP_ACP || codePage == 1252 || codePage == CP_UTF8 || isForeignPage(codePage);
    // A length of 0 is refused, though any negative one is allowed. The buffer may be null only
    // when the size is 0, which asks for the length.
    return isKnown && text && length != 0 && size >= 0 && (buffer || size == 0);
}

}  // namespace

std::string toAnsi(std::u16string_view text) {
    bool substituted = false;
    return encodeAnsi(ansiPage, text, {}, substituted);
}

std::u16string fromAnsi(std::string_view bytes) { return decodeAnsi(ansiPage, bytes); }

// Each object puts back the page that it found, so nested ones must end in reverse order. Other
// threads see the change as well.
OtherAnsiPage::OtherAnsiPage(unsigned codePage) : _former(ansiPage.exchange(codePage)) {}
OtherAnsiPage::~OtherAnsiPage() { ansiPage = _former; }

}  // namespace platform

using namespace platform;

int WINAPI MultiByteToWideChar(UINT codePage, DWORD flags, LPCSTR text, int length, LPWSTR buffer, int size) {
    if (!validArguments(codePage, text, length, buffer, size)) return failed(ERROR_INVALID_PARAMETER, 0);
    const std::string_view bytes = source(text, length);
    if (codePage != CP_UTF8) return deliver(decodeAnsi(resolved(codePage), bytes), buffer, size);
    if (flags & ~MB_ERR_INVALID_CHARS) return failed(ERROR_INVALID_FLAGS, 0);
    bool valid = true;
    const std::u16string converted = wide(bytes, valid);
    // After the check above, flags is either zero or MB_ERR_INVALID_CHARS, so testing for nonzero
    // is enough. Without that flag the text is delivered even if it was not valid.
    if (!valid && flags) return failed(ERROR_NO_UNICODE_TRANSLATION, 0);
    return deliver(converted, buffer, size);
}

int WINAPI WideCharToMultiByte(UINT codePage, DWORD flags, LPCWSTR text, int length, LPSTR buffer, int size,
                               LPCSTR substitute, LPBOOL substituted) {
    if (!validArguments(codePage, text, length, buffer, size)) return failed(ERROR_INVALID_PARAMETER, 0);
    const std::u16string_view units = source(text, length);
    if (codePage == CP_UTF8) {
        if (substitute || substituted) return failed(ERROR_INVALID_PARAMETER, 0);
        return flags ? failed(ERROR_INVALID_FLAGS, 0) : deliver(utf8(units), buffer, size);
    }
    AnsiRules rules{.lookAlikes = !(flags & WC_NO_BEST_FIT_CHARS)};
    // Takes exactly one byte, so the caller's substitute needs no terminator.
    if (substitute) rules.substitute = std::string_view(substitute, 1);
    bool any = false;
    const std::string converted = encodeAnsi(resolved(codePage), units, rules, any);
    // Written before deliver, so the caller learns it even when only asking for the length or when
    // the buffer is too small.
    if (substituted) *substituted = any;
    return deliver(converted, buffer, size);
}

UINT WINAPI GetACP() { return platform::ansiPage; }
