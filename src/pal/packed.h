// Fields that stand at any offset of a record that leaves the process. The bytes are copied in and out, so that no
// reference to an unaligned value can arise; a record made of such fields needs no packing pragma.
#pragma once

#include <cstring>
#include <type_traits>

#include "pal/text.h"

template <typename Value>
class Packed {
    static_assert(std::is_trivially_copyable_v<Value>);

  public:
    Packed() = default;
    Packed(Value value) { *this = value; }

    Packed& operator=(Value value) {
        std::memcpy(_bytes, &value, sizeof value);
        return *this;
    }

    operator Value() const {
        Value value;
        std::memcpy(&value, _bytes, sizeof value);
        return value;
    }

  private:
    unsigned char _bytes[sizeof(Value)];
};

static_assert(alignof(Packed<DWORD>) == 1 && std::is_trivially_copyable_v<Packed<DWORD>>);

// Wide text at an odd offset.
template <size_t size>
class PackedText {
  public:
    WideText text() const {
        WCHAR units[size];
        std::memcpy(units, _bytes, sizeof units);
        return WideText(FieldText(units));
    }
    bool isTerminated() const { return text().size() < size; }
    void set(WideView text) {  // cut to fit, the rest of the field zero
        WCHAR units[size] = {};
        SetFieldText(units, text);
        std::memcpy(_bytes, units, sizeof units);
    }

  private:
    unsigned char _bytes[size * sizeof(WCHAR)];
};
