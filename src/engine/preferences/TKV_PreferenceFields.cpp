/*
 * Turns single fields into bytes and back, for the current and the legacy format. The writer
 * appends to one string; a reader consumes its view from the front, and all its reads go through
 * raw, which notes when the bytes run out. Fields carry no names, so they must be read in the
 * order in which they were written.
 */
#include "engine/preferences/TKV_PreferenceFields.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>

namespace {

constexpr size_t kNumberSize = 4;

// A number of more than four characters stands after this mark in 24 bits. Whoever does not know the mark reads 0.
constexpr char kBinaryMark = 'x';
// The largest value that 24 bits hold beside a sign, 8388607.
constexpr LONG kLargestNumber = (1 << 23) - 1;

LONG ParseNumber(std::string_view field) {
    if (field.size() == kNumberSize && field[0] == kBinaryMark) {
        DWORD bits = 0;
        std::memcpy(&bits, field.data(), kNumberSize);
        // The shift drops the mark and carries the sign down: 0xFFFB2E78 gives -1234.
        return static_cast<LONG>(bits) >> 8;
    }
    // from_chars takes a minus sign but no plus.
    if (field.starts_with('+')) field.remove_prefix(1);
    // Stays 0 when the field is empty or does not begin with a number.
    LONG number = 0;
    std::from_chars(field.data(), field.data() + field.size(), number);
    return number;
}

}  // namespace

// Writer

void FieldWriter::writeNumber(LONG number) {
    // The zeros pad short numbers: 7 is written as '7' and three zero bytes, at which parsing
    // stops.
    char text[16] = {};
    const char* end = std::to_chars(text, std::end(text), number).ptr;
    if (end - text > static_cast<ptrdiff_t>(kNumberSize)) {
        // 12345 is 0x3039 and becomes 0x00303978. Larger numbers are cut to the limit; 9999 and
        // -999 still fit as text.
        const DWORD bits = static_cast<DWORD>(std::clamp(number, -kLargestNumber, kLargestNumber)) << 8 | kBinaryMark;
        std::memcpy(text, &bits, kNumberSize);
    }
    _bytes.append(text, kNumberSize);
}

// Both numbers carry the sign, since the whole part of a value near zero has none.
void FieldWriter::writeDecimal(float value) {
    // NaN and infinity are written as 0, since neither has a whole part to convert.
    const double bounded = std::isfinite(value) ? std::clamp<double>(value, -kLargestNumber, kLargestNumber) : 0;
    const double whole = std::trunc(bounded);
    writeNumber(static_cast<LONG>(whole));
    // -0.25 gives 0 and -25. 1.999 gives 1 and 100, which reads back as 2.
    writeNumber(static_cast<LONG>(std::lround((bounded - whole) * 100)));
}

void FieldWriter::writeWideText(WideView text) {
    // The closing zero counts, so an empty text has length 1 and still replaces the field when
    // read.
    writeNumber(static_cast<LONG>(text.size() + 1));
    _bytes.append(reinterpret_cast<const char*>(text.data()), text.size() * sizeof(WCHAR));
    _bytes.append(sizeof(WCHAR), '\0');
}

void FieldWriter::writeNarrowText(std::string_view text) {
    writeNumber(static_cast<LONG>(text.size() + 1));
    _bytes.append(text) += '\0';
}

// Readers

template <bool legacy>
std::string_view FieldReader<legacy>::raw(size_t count) {
    if (count > _left.size()) {
        // Dropping the rest makes every later field count as missing too, instead of being read
        // from the wrong position.
        _ended = true;
        _left = {};
        return {};
    }
    const std::string_view bytes = _left.substr(0, count);
    _left.remove_prefix(count);
    return bytes;
}

template <bool legacy>
void FieldReader<legacy>::readNumber(LONG& number) {
    const std::string_view bytes = raw(kNumberSize);
    if (!legacy)
        number = ParseNumber(bytes);
    else if (!bytes.empty())
        std::memcpy(&number, bytes.data(), sizeof number);
}

template <bool legacy>
void FieldReader<legacy>::_read(DWORD& number) {
    LONG value = static_cast<LONG>(number);
    readNumber(value);
    number = static_cast<DWORD>(value);
}

template <bool legacy>
void FieldReader<legacy>::readFlag(bool& flag) {
    const std::string_view bytes = raw(1);
    if (!legacy)
        flag = !bytes.empty() && bytes[0] >= '1' && bytes[0] <= '9';
    else if (!bytes.empty())
        flag = bytes[0] != 0;
}

template <bool legacy>
void FieldReader<legacy>::readDecimal(float& value) {
    LONG whole = 0, hundredths = 0;
    (*this)(whole, hundredths);
    // A legacy value cut off between its two numbers keeps what it held.
    if (legacy && _ended) return;
    value = static_cast<float>(whole + (legacy ? std::max<LONG>(hundredths, 0) : hundredths) / 100.0);
}

template <bool legacy>
void FieldReader<legacy>::readWideText(WideField& text) {
    DWORD units = 0;
    _read(units);
    const std::string_view bytes = raw(units * sizeof(WCHAR));
    if (bytes.empty()) return;
    // Copied into units of its own, because the bytes in the file need not be aligned for WCHAR.
    WideText content(units, WCHAR{});
    std::memcpy(content.data(), bytes.data(), bytes.size());
    text = content;
}

template <bool legacy>
void FieldReader<legacy>::readNarrowText(NarrowField& text) {
    // The legacy field has no length in the file and always fills the capacity.
    DWORD size = static_cast<DWORD>(text.capacity());
    if (!legacy) _read(size);
    const std::string_view bytes = raw(size);
    if (!legacy || !bytes.empty()) text = bytes;
}

// The bodies stand only in this file, and the header declares both instances extern; without these
// lines they would not link.
template class FieldReader<false>;
template class FieldReader<true>;
