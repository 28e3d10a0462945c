#include "cmn/cmnString.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "cmn/cmnAssert.h"
#include "cmn/cmnException.h"

namespace {

constexpr size_t kGrowth = 256;

// No text is this long. The C library also answers "too small" to a character that it cannot convert, and would go on
// doing so.
constexpr size_t kLongestFormatted = size_t{1} << 24;

struct Messages {
    LPCSTR constructor;
    LPCSTR constructorFailed;
    LPCSTR grow;
    LPCSTR growFailed;
};
template <typename Unit>
constexpr Messages kMessages = {"cmnString::(ctor)", "Failed to allocate string space", "cmnString::_grow",
                                "Failed to grow buffer; sz: %u, amt: %u"};
template <>
constexpr Messages kMessages<CHAR> = {"cmnStringA::(ctor)", "Failed to allocate string", "cmnStringA::_grow",
                                      "Failed to increase string size; sz: %u, amt: %u"};

template <typename Unit>
size_t LengthOf(const Unit* text) {
    return text ? std::char_traits<Unit>::length(text) : 0;
}

}  // namespace

template <typename Unit>
cmnText<Unit>::cmnText(size_t reserve) {
    _grow(std::max<size_t>(reserve, 1));
    _base[0] = 0;
}

template <typename Unit>
cmnText<Unit>::cmnText(ForLength of) : _capacity(of.length + 1) {
    if (!ResizeBlock(_base, _capacity))
        throw cmnException(kMessages<Unit>.constructor, kMessages<Unit>.constructorFailed);
    _base[0] = 0;
}

template <typename Unit>
cmnText<Unit>::cmnText(const Unit* text) : cmnText(ForLength{LengthOf(text)}) {
    append(text);
}

template <typename Unit>
cmnText<Unit>::cmnText(const cmnText& other) : cmnText(ForLength{other._length}) {
    append(other.text(), other._length);
}

template <typename Unit>
const Unit* cmnText<Unit>::text() const {
    CMN_ASSERT(_length < _capacity && _base[_length] == 0);
    return _base.get();
}

template <typename Unit>
void cmnText<Unit>::append(const Unit* text, size_t count) {
    _makeRoom(count);
    std::copy_n(text, count, _base.get() + _length);
    _length += count;
    _base[_length] = 0;
}

template <typename Unit>
void cmnText<Unit>::append(const Unit* text) {
    append(text, LengthOf(text));
}

template <typename Unit>
void cmnText<Unit>::_appendUnits(Unit unit, size_t count) {
    _makeRoom(count);
    std::fill_n(_base.get() + _length, count, unit);
    _length += count;
    _base[_length] = 0;
}

template <typename Unit>
void cmnText<Unit>::_appendAscii(LPCSTR text) {
    for (; *text; ++text)
        append(*text);
}

template <typename Unit>
void cmnText<Unit>::append(LONG number) {
    CHAR text[12];
    StringCchPrintfA(text, sizeof text, "%d", number);
    _appendAscii(text);
}

template <typename Unit>
void cmnText<Unit>::append(FLOAT number) {
    constexpr double kSmallest = 0.000001;
    constexpr FLOAT kRounding = 1.0f / 1000000 / 10 * 5;
    CHAR text[67];

    const double value = number;
    const bool fits = value <= 2147483647.0 && value >= -2147483648.0;  // false for what is not a number
    if (!fits || (value != 0 && std::fabs(value) < kSmallest)) {
        StringCchPrintfA(text, sizeof text, "%g", value);
        return _appendAscii(text);
    }

    const double rounded = std::fabs(value) + kRounding;
    const double whole = std::floor(rounded);
    StringCchPrintfA(text, sizeof text, "%s%I64d", value < 0 ? "-" : "", static_cast<LONGLONG>(whole));
    _appendAscii(text);

    const double fraction = rounded - whole;
    if (fraction <= kSmallest) return;
    StringCchPrintfA(text, sizeof text, "%u", static_cast<DWORD>((fraction + 1.0) * 1000000));  // "1" and six decimals
    std::string decimals(text + 1);
    decimals.erase(decimals.find_last_not_of('0') + 1);
    if (!decimals.empty()) _appendAscii(("." + decimals).c_str());
}

template <typename Unit>
void cmnText<Unit>::appendFormatV(const Unit* format, const FormatArguments<Unit>& arguments) {
    while (true) {
        Unit* const end = _base.get() + _length;
        if (_room() > 0) {
            if (arguments.print(end, _room(), format) != STRSAFE_E_INSUFFICIENT_BUFFER) {
                _length += LengthOf(end);
                return;
            }
            *end = 0;
        }
        if (_capacity >= kLongestFormatted) _failToGrow(kGrowth);
        _grow(std::max(_capacity / 2, kGrowth));
    }
}

template <typename Unit>
void cmnText<Unit>::removeFront(size_t count) {
    count = std::min(count, _length);
    std::copy(_base.get() + count, _base.get() + _length + 1, _base.get());
    _length -= count;
}

template <typename Unit>
void cmnText<Unit>::removeBack(size_t count) {
    _length -= std::min(count, _length);
    _base[_length] = 0;
}

template <typename Unit>
void cmnText<Unit>::_makeRoom(size_t count) {
    if (_room() < count + 1) _grow(std::max(kGrowth, count - _room() + 1));
}

template <typename Unit>
void cmnText<Unit>::_grow(size_t amount) {
    if (!ResizeBlock(_base, _capacity + amount)) _failToGrow(amount);
    _capacity += amount;
}

template <typename Unit>
void cmnText<Unit>::_failToGrow(size_t amount) const {
    throw cmnException(kMessages<Unit>.grow, kMessages<Unit>.growFailed, static_cast<DWORD>(_capacity),
                       static_cast<DWORD>(amount));
}

template class cmnText<CHAR>;
template class cmnText<WCHAR>;

cmnStringA::cmnStringA(LPCWSTR text) : cmnText(ForLength{LengthOf(text)}) {
    for (; text && *text; ++text)
        append(static_cast<CHAR>(*text));
}

void cmnStringA::append(LPCWSTR text) {
    if (text) appendFormat("%ls", text);
}
