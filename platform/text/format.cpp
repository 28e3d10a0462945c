/*
 * Formats text in the manner of printf into a buffer of fixed size, for narrow and wide characters
 * alike. Formatter walks through the format once: parse reads a conversion, a method for its kind
 * turns the next argument into text, and putNumber or putField pads it and writes it through put.
 * Text that does not fit is cut and reported in the result, but a format that does not match its
 * arguments ends the process in stop. The size has to be checked before a Formatter is made.
 */
#include <strsafe.h>
#include <windows.h>

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <string>
#include <string_view>

#include "text/codepage.h"

namespace platform {
namespace {

using Kind = FormatArgument::Kind;

void convert(std::string_view text, std::string& result) { result = text; }
void convert(std::string_view text, std::u16string& result) { result = fromAnsi(text); }
// Up to the first character that the C locale lacks.
void convert(std::u16string_view text, std::string& result) {
    // Each unit up to 0xFF becomes the byte of the same number, without regard to the ANSI page.
    // U+20AC therefore ends the text, though page 1252 has a byte for it.
    result.assign(text.begin(), std::ranges::find_if(text, [](char16_t unit) { return unit > 0xFF; }));
}
void convert(std::u16string_view text, std::u16string& result) { result = text; }

enum class Size { none, h, l, ll };

// What stands between "%" and its letter.
struct Conversion {
    bool left = false;
    bool zeros = false;
    int width = 0;
    // Negative means that none was given, and a negative value read through "*" counts the same. A
    // precision of 0 is a real one.
    int precision = -1;
    Size size = Size::none;
    char letter = 0;
};

template <typename Unit>
class Formatter {
  public:
    // One place is set aside for the terminator, so size must not be 0, which would wrap around to
    // a huge room.
    Formatter(Unit* buffer, size_t size, const Unit* format, const FormatArgument* arguments, size_t count)
        : _format(format), _next(format), _arguments(arguments), _count(count), _end(buffer), _room(size - 1) {}

    HRESULT run() {
        while (*_next) {
            if (*_next != '%') {
                put(*_next++);
            } else if (*++_next == '%') {
                put(*_next++);
            } else {
                convertNext();
            }
        }
        *_end = 0;
        return _cut ? STRSAFE_E_INSUFFICIENT_BUFFER : S_OK;
    }

  private:
    using Text = std::basic_string<Unit>;

    void convertNext() {
        const Conversion conversion = parse();
        switch (conversion.letter) {
            case 'd':
            case 'i':
            case 'u':
            case 'x':
            case 'X':
                return putNumber(integer(conversion), conversion);
            case 'e':
            case 'f':
            case 'g':
                return putNumber(real(conversion), conversion);
            case 'p':
                return putNumber(address(), conversion);
            case 'c':
            case 'C':
                return putField(character(conversion), conversion);
            case 's':
            case 'S':
                return putField(text(conversion), conversion);
            default:
                stop("is not known here");
        }
    }

    Conversion parse() {
        Conversion conversion;
        // The two flags may come in any order and number. Others, such as "+" or "#", are not
        // consumed here; they end up as the letter and lead to stop.
        for (; *_next == '-' || *_next == '0'; ++_next)
            (*_next == '-' ? conversion.left : conversion.zeros) = true;
        conversion.width = number();
        // Only a "*" can give a negative width, which means left-aligned: -8 acts like "-" with a
        // width of 8.
        if (conversion.width < 0) {
            conversion.left = true;
            conversion.width = -conversion.width;
        }
        if (*_next == '.') {
            ++_next;
            conversion.precision = number();
        }
        // The longer prefixes are tried first. If "l" came before "ll", "%lld" would leave an "l"
        // behind as its letter.
        if (take("I64") || take("ll"))
            conversion.size = Size::ll;
        else if (take("l") || take("w"))
            conversion.size = Size::l;
        else if (take("h"))
            conversion.size = Size::h;
        // A wide unit must not simply be narrowed: U+0164 would become 0x64 and pass for "d".
        conversion.letter = *_next < 0x80 ? static_cast<char>(*_next) : '?';
        // Stays on the terminator if the format ends here, so that nothing reads beyond it.
        if (*_next) ++_next;
        return conversion;
    }

    bool take(std::string_view letters) {
        // The comparison ends at the first difference, and the terminator differs from every
        // letter asked for, so this does not read past the end of the format.
        if (!std::equal(letters.begin(), letters.end(), _next,
                        [](char a, Unit b) { return static_cast<Unit>(a) == b; }))
            return false;
        _next += letters.size();
        return true;
    }

    int number() {
        if (take("*")) return static_cast<int>(argument(Kind::integer).integer);
        int value = 0;
        // The limit keeps value from overflowing: it can grow to 999999 at most. A seventh digit
        // is left over, becomes the letter and leads to stop.
        for (; *_next >= '0' && *_next <= '9' && value < 100000; ++_next)
            value = value * 10 + static_cast<int>(*_next - '0');
        return value;
    }

    const FormatArgument& argument() {
        // Too few arguments end the process, while surplus ones go unnoticed.
        if (_used == _count) stop("has no argument");
        return _arguments[_used++];
    }

    const FormatArgument& argument(Kind kind) {
        const FormatArgument& next = argument();
        if (next.kind != kind) stop("does not fit its argument");
        return next;
    }

    std::string integer(const Conversion& conversion) {
        const FormatArgument& value = argument(Kind::integer);
        // An argument of 8 bytes needs "ll" or "I64", and a smaller one must not have it.
        if ((value.size == 8) != (conversion.size == Size::ll)) stop("does not fit the size of its argument");
        const int bits = conversion.size == Size::ll ? 64 : conversion.size == Size::h ? 16 : 32;
        // Moving the value to the top puts its sign into bit 63 for any size. For "%d" and -5 that
        // bit is set, the negation and the shift back give 5, and the minus is added at the end.
        // "%u" keeps the bits and gives 4294967291. Being unsigned, the negation is also right for
        // the smallest int.
        uint64_t magnitude = static_cast<uint64_t>(value.integer) << (64 - bits);  // drops what lies above the size
        const bool negative = (conversion.letter == 'd' || conversion.letter == 'i') && magnitude >> 63;
        if (negative) magnitude = -magnitude;
        magnitude >>= 64 - bits;

        char digits[24];
        const bool hexadecimal = conversion.letter == 'x' || conversion.letter == 'X';
        const std::to_chars_result end = std::to_chars(digits, std::end(digits), magnitude, hexadecimal ? 16 : 10);
        std::string text(digits, end.ptr);
        if (conversion.letter == 'X')
            std::ranges::transform(text, text.begin(), [](char c) { return c > '9' ? c - 32 : c; });
        // The precision counts digits only, as the minus is added afterwards: "%.3d" makes -005 of
        // -5.
        if (const size_t least = std::max(conversion.precision, 1); text.size() < least)
            text.insert(0, least - text.size(), '0');
        return negative ? "-" + text : text;
    }

    // Always with a decimal point: the process's locale has no say.
    std::string real(const Conversion& conversion) {
        const double value = argument(Kind::real).real;
        const std::chars_format form = conversion.letter == 'f'   ? std::chars_format::fixed
                                       : conversion.letter == 'e' ? std::chars_format::scientific
                                                                  : std::chars_format::general;
        const int precision = conversion.precision < 0 ? 6 : conversion.precision;
        // Room for the longest case: the largest double has 309 digits before the point in fixed
        // form, and sign, point and precision come on top.
        std::string text(320 + precision, '\0');
        text.resize(std::to_chars(text.data(), text.data() + text.size(), value, form, precision).ptr - text.data());
        return text;
    }

    std::string address() {
        const FormatArgument& value = argument();
        // Any kind of pointer will do, including a text, whose address is then printed instead of
        // its content.
        if (value.kind == Kind::integer || value.kind == Kind::real) stop("does not fit its argument");
        char digits[17];
        std::snprintf(digits, sizeof digits, "%016llX", reinterpret_cast<unsigned long long>(value.pointer));
        return digits;
    }

    // A size decides by itself: "l" or "w" is wide, any other narrow. Without one, a small letter
    // means the width of the format and a capital the other, so "%S" is narrow in a wide format
    // and wide in a narrow one.
    bool isWide(const Conversion& conversion) const {
        if (conversion.size != Size::none) return conversion.size == Size::l;
        const bool ownWidth = conversion.letter == 's' || conversion.letter == 'c';
        return ownWidth == (sizeof(Unit) == 2);
    }

    Text character(const Conversion& conversion) {
        const int64_t value = argument(Kind::integer).integer;
        Text converted;
        if (isWide(conversion)) {
            const auto unit = static_cast<char16_t>(value);
            convertWide({&unit, 1}, converted);
        } else {
            const auto byte = static_cast<char>(value);
            convert(std::string_view(&byte, 1), converted);
        }
        return converted;
    }

    Text text(const Conversion& conversion) {
        const FormatArgument& value = argument();
        const bool isText = value.kind == Kind::text8 || value.kind == Kind::text16;
        Text converted;
        // Comes before the comparison of widths, so a null text prints "(null)" in full, whatever
        // its width and the precision.
        if (isText && !value.pointer) {
            convert(std::string_view("(null)"), converted);
        } else if (value.kind != (isWide(conversion) ? Kind::text16 : Kind::text8)) {
            stop("does not fit its argument");
        } else if (value.kind == Kind::text16) {
            convertWide(bounded(value.text16, conversion.precision), converted);
        } else {
            convert(bounded(value.text8, conversion.precision), converted);
        }
        return converted;
    }

    // Windows prints nothing after a character that it cannot convert.
    void convertWide(std::u16string_view text, Text& converted) {
        convert(text, converted);
        // Each unit gives one unit or none, so a shorter result means that the conversion stopped
        // early. putField acts on this after writing the field.
        _refused = converted.size() < text.size();
    }

    // With a precision the text needs no terminator.
    template <typename Source>
    static std::basic_string_view<Source> bounded(const Source* text, int precision) {
        if (precision < 0) return text;
        // Looks at no more than precision units and stops at a terminator before that: "%.3s"
        // never reads a fourth.
        return {text, std::find(text, text + precision, Source{})};
    }

    void putNumber(std::string digits, const Conversion& conversion) {
        const size_t width = conversion.width;
        // The zeros go behind the minus: "%05d" makes -0042 of -42. They fill the width, so
        // putField adds no blanks. With "-" they are left out.
        if (conversion.zeros && !conversion.left && digits.size() < width)
            digits.insert(digits.starts_with('-') ? 1 : 0, width - digits.size(), '0');
        Text converted;
        convert(digits, converted);
        putField(converted, conversion);
    }

    void putField(const Text& text, const Conversion& conversion) {
        const size_t width = conversion.width;
        const size_t blanks = width > text.size() ? width - text.size() : 0;
        if (!conversion.left) put(blanks, ' ');
        for (Unit unit : text)
            put(unit);
        if (conversion.left) put(blanks, ' ');
        if (!_refused) return;
        // Closes the buffer for good: later units find no room, and run reports
        // STRSAFE_E_INSUFFICIENT_BUFFER even if there was space left.
        _room = 0;
        _cut = true;
    }

    void put(Unit unit) {
        // What came before stays: 12345 in a buffer of 4 leaves "123" and the terminator.
        if (_room == 0) {
            _cut = true;
            return;
        }
        *_end++ = unit;
        --_room;
    }

    void put(size_t times, Unit unit) {
        // Ends as soon as something is cut, so that a huge width does not keep counting after the
        // buffer is full.
        for (; times > 0 && !_cut; --times)
            put(unit);
    }

    [[noreturn]] void stop(const char* reason) const {
        std::string upToHere;
        // _next stands behind the conversion that was just read, so the message ends with the one
        // at fault.
        convert(std::basic_string_view<Unit>(_format, _next), upToHere);
        std::fprintf(stderr, "platform: the last conversion of the format \"%s\" %s\n", upToHere.c_str(), reason);
        std::abort();
    }

    const Unit* const _format;
    const Unit* _next;
    const FormatArgument* const _arguments;
    const size_t _count;
    size_t _used = 0;
    Unit* _end;    // where the next unit goes
    size_t _room;  // besides the terminator
    bool _cut = false;
    bool _refused = false;
};

bool validSize(size_t size) { return size > 0 && size <= STRSAFE_MAX_CCH; }

}  // namespace

HRESULT formatText(WCHAR* buffer, size_t size, const WCHAR* format, const FormatArgument* arguments, size_t count) {
    // A size that is refused leaves the buffer untouched, without even a terminator.
    return validSize(size) ? Formatter(buffer, size, format, arguments, count).run() : STRSAFE_E_INVALID_PARAMETER;
}

HRESULT formatText(char* buffer, size_t size, const char* format, const FormatArgument* arguments, size_t count) {
    return validSize(size) ? Formatter(buffer, size, format, arguments, count).run() : STRSAFE_E_INVALID_PARAMETER;
}

}  // namespace platform

HRESULT StringCchCopyW(LPWSTR buffer, size_t size, LPCWSTR text) {
    if (!platform::validSize(size)) return STRSAFE_E_INVALID_PARAMETER;
    // Keeps one place for the terminator. With a size of 3, "ab" fits, while "abc" is cut to "ab".
    for (; size > 1 && *text; --size)
        *buffer++ = *text++;
    *buffer = 0;
    // Still pointing at a character means that the text was cut.
    return *text ? STRSAFE_E_INSUFFICIENT_BUFFER : S_OK;
}
