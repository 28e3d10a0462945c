/*
 * Implements growing, terminated text for both character widths. Appending makes room first, then
 * writes at m_cur and puts the terminator behind the new end; formatting instead tries to print
 * and grows until the result fits. Growth goes through _grow, which keeps m_base, m_cur and m_sz
 * in step.
 */
#include "cmn/cmnString.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "cmn/cmnAssert.h"
#include "cmn/cmnException.h"

namespace {

constexpr size_t kGrowth = 256;

// No text is this long. The C library also returns "too small" to a character that it cannot convert, and would go on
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
    // The reserve includes the terminator, so at least one place is needed even for empty text.
    _grow(std::max<size_t>(reserve, 1));
    *m_cur = 0;
}

template <typename Unit>
cmnText<Unit>::cmnText(ForLength of) : m_sz(of.length + 1) {
    if (!ResizeBlock(m_base, m_sz)) throw cmnException(kMessages<Unit>.constructor, kMessages<Unit>.constructorFailed);
    m_cur = m_base.get();
    *m_cur = 0;
}

template <typename Unit>
cmnText<Unit>::cmnText(const Unit* text) : cmnText(ForLength{LengthOf(text)}) {
    // The delegated constructor made exactly enough room, so this append does not grow the block.
    // Null gives empty text.
    append(text);
}

template <typename Unit>
cmnText<Unit>::cmnText(const cmnText& other) : cmnText(ForLength{other.length()}) {
    append(other.text(), other.length());
}

template <typename Unit>
const Unit* cmnText<Unit>::text() const {
    CMN_ASSERT(m_cur < m_base.get() + m_sz && *m_cur == 0);
    return m_base.get();
}

template <typename Unit>
void cmnText<Unit>::append(const Unit* text, size_t count) {
    // Growing may move the block, so the source must not lie within this text.
    _makeRoom(count);
    m_cur = std::copy_n(text, count, m_cur);
    *m_cur = 0;
}

template <typename Unit>
void cmnText<Unit>::append(const Unit* text) {
    append(text, LengthOf(text));
}

template <typename Unit>
void cmnText<Unit>::_appendUnits(Unit unit, size_t count) {
    _makeRoom(count);
    m_cur = std::fill_n(m_cur, count, unit);
    *m_cur = 0;
}

template <typename Unit>
void cmnText<Unit>::_appendAscii(LPCSTR text) {
    for (; *text; ++text)
        append(*text);
}

template <typename Unit>
void cmnText<Unit>::append(LONG number) {
    // The longest result, "-2147483648", takes 11 characters and the terminator.
    CHAR text[12];
    StringCchPrintfA(text, sizeof text, "%d", number);
    _appendAscii(text);
}

template <typename Unit>
void cmnText<Unit>::append(FLOAT number) {
    constexpr double kSmallest = 0.000001;
    // Half of the sixth decimal. Added before the text is cut off, it rounds and can carry into
    // the whole part: 1.9999999 becomes "2".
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
    // The sign is printed apart, as the whole part of -0.5 is 0 and would lose it.
    StringCchPrintfA(text, sizeof text, "%s%I64d", value < 0 ? "-" : "", static_cast<LONGLONG>(whole));
    _appendAscii(text);

    const double fraction = rounded - whole;
    if (fraction <= kSmallest) return;
    // The leading 1 preserves zeros after the point: 0.05 gives 1050000, then "050000" without the
    // 1, and "05" once the zeros at the end are gone.
    StringCchPrintfA(text, sizeof text, "%u", static_cast<DWORD>((fraction + 1.0) * 1000000));  // "1" and six decimals
    std::string decimals(text + 1);
    decimals.erase(decimals.find_last_not_of('0') + 1);
    if (!decimals.empty()) _appendAscii(("." + decimals).c_str());
}

template <typename Unit>
void cmnText<Unit>::appendFormatV(const Unit* format, const FormatArguments<Unit>& arguments) {
    // A failed attempt may leave cut-off output behind. Terminating at m_cur restores the old text
    // before each retry, and also in case growing raises an exception.
    while (arguments.print(m_cur, _room(), format) == STRSAFE_E_INSUFFICIENT_BUFFER) {
        *m_cur = 0;
        if (_room() >= kLongestFormatted) _failToGrow(kGrowth);
        _grow(std::max(m_sz / 2, kGrowth));
    }
    m_cur += LengthOf(m_cur);
}

template <typename Unit>
void cmnText<Unit>::removeFront(size_t count) {
    const Unit* const kept = m_base.get() + std::min(count, length());
    // The kept part moves towards the front, so copying from its first character on copes with the
    // overlap.
    m_cur = std::copy(kept, static_cast<const Unit*>(m_cur), m_base.get());
    *m_cur = 0;
}

template <typename Unit>
void cmnText<Unit>::removeBack(size_t count) {
    m_cur -= std::min(count, length());
    *m_cur = 0;
}

template <typename Unit>
void cmnText<Unit>::_makeRoom(size_t count) {
    // _room counts the terminator's place. With 5 characters in a block of 6, appending 3 grows it
    // by 256, and appending 1000 grows it by 1000, to exactly 1006.
    if (_room() < count + 1) _grow(std::max(kGrowth, count - _room() + 1));
}

template <typename Unit>
void cmnText<Unit>::_grow(size_t amount) {
    // Taken before the resize, after which m_cur may point into a block that is gone. m_sz changes
    // only once the resize has succeeded.
    const size_t end = length();
    if (!ResizeBlock(m_base, m_sz + amount)) _failToGrow(amount);
    m_cur = m_base.get() + end;
    m_sz += amount;
}

template <typename Unit>
void cmnText<Unit>::_failToGrow(size_t amount) const {
    throw cmnException(kMessages<Unit>.grow, kMessages<Unit>.growFailed, static_cast<DWORD>(m_sz),
                       static_cast<DWORD>(amount));
}

// The member definitions are in this source file, so these two widths are the ones that other
// files can link against.
template class cmnText<CHAR>;
template class cmnText<WCHAR>;

// Each unit gives one character, so the length is known beforehand. 0x0141 becomes 0x41.
cmnStringA::cmnStringA(LPCWSTR text) : cmnText(ForLength{LengthOf(text)}) {
    for (; text && *text; ++text)
        append(static_cast<CHAR>(*text));
}

void cmnStringA::append(LPCWSTR text) {
    // The converted length can differ from the number of units, so the formatting loop finds the
    // room. Null adds nothing.
    if (text) appendFormat("%ls", text);
}
