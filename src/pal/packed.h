// Fields that stand at any offset of a record that leaves the process. The bytes are copied in and out, so that no
// reference to an unaligned value can arise; a record made of such fields needs no packing pragma.
#pragma once

#include <windows.h>

#include <cstring>
#include <type_traits>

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
