// The fields of a preferences file. A writer and the readers go through the same lists of fields; the type of a field
// says how it stands in the file:
//
//                  current format ("WN64")                    legacy format
//     LONG, DWORD  4 characters of decimal text               32 bits, little-endian
//     bool         "0" or "1"                                 one byte
//     float        two numbers: whole part and hundredths     the same
//     WideField    number of units, units, both with zero     the same; 0 units leave the field as it is
//     NarrowField  number of bytes, bytes, both with zero     255 bytes
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/TKV_Records.h"

class FieldWriter {
  public:
    static constexpr bool isLegacy = false;

    template <typename... Fields>
    void operator()(const Fields&... fields) {
        (_write(fields), ...);
    }
    template <typename Element, typename WriteElement>
    void entries(DWORD, const std::vector<Element>& list, WriteElement write) {
        for (const Element& element : list)
            write(element);
    }
    void raw(std::string_view bytes) { _bytes += bytes; }
    std::string_view bytes() const { return _bytes; }

    void writeNumber(LONG number);
    void writeFlag(bool flag) { _bytes += flag ? '1' : '0'; }
    void writeDecimal(float value);
    void writeWideText(WideView text);
    void writeNarrowText(std::string_view text);
    void writeOptionBlock(const FinishingPairs& pairs) {
        (*this)(pairs.fold, pairs.jog, pairs.spare, pairs.staple, pairs.output, pairs.trim);
    }

  private:
    void _write(LONG number) { writeNumber(number); }
    void _write(DWORD number) { writeNumber(static_cast<LONG>(number)); }
    void _write(bool flag) { writeFlag(flag); }
    void _write(float value) { writeDecimal(value); }
    void _write(const WideField& text) { writeWideText(text); }
    void _write(const NarrowField& text) { writeNarrowText(text); }
    void _write(const OptionPair& pair) { (*this)(pair.set, pair.value); }
    void _write(const FinishingPairs& pairs) { writeOptionBlock(pairs); }
    template <typename Element, size_t size>
    void _write(const std::array<Element, size>& elements) {
        for (const Element& element : elements)
            _write(element);
    }

    std::string _bytes;
};

// Past the end of the file, numbers and flags of the current format are 0; legacy fields keep what they held.
template <bool legacy>
class FieldReader {
  public:
    static constexpr bool isLegacy = legacy;

    explicit FieldReader(std::string_view bytes) : _left(bytes) {}

    template <typename... Fields>
    void operator()(Fields&... fields) {
        (_read(fields), ...);
    }
    // Replaces the list by the entries that the file really holds, whatever it says about their number.
    template <typename Element, typename ReadElement>
    void entries(DWORD count, std::vector<Element>& list, ReadElement read) {
        list.clear();
        while (list.size() < count) {
            Element element;
            read(element);
            if (_ended) break;
            list.push_back(element);
        }
    }
    // So many bytes; none when the file ends before.
    std::string_view raw(size_t count);

    void readNumber(LONG& number);
    void readFlag(bool& flag);
    void readDecimal(float& value);
    void readWideText(WideField& text);
    void readNarrowText(NarrowField& text);
    void readOptionBlock(FinishingPairs& pairs) {
        (*this)(pairs.fold, pairs.jog, pairs.spare, pairs.staple, pairs.output, pairs.trim);
    }

  private:
    void _read(LONG& number) { readNumber(number); }
    void _read(DWORD& number);
    void _read(bool& flag) { readFlag(flag); }
    void _read(float& value) { readDecimal(value); }
    void _read(WideField& text) { readWideText(text); }
    void _read(NarrowField& text) { readNarrowText(text); }
    void _read(OptionPair& pair) { (*this)(pair.set, pair.value); }
    void _read(FinishingPairs& pairs) { readOptionBlock(pairs); }
    template <typename Element, size_t size>
    void _read(std::array<Element, size>& elements) {
        for (Element& element : elements)
            _read(element);
    }

    std::string_view _left;
    bool _ended = false;  // something was asked for that the file no longer held
};
extern template class FieldReader<false>;
extern template class FieldReader<true>;
