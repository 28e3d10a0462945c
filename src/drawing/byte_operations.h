// Byte order and sign, for the big-endian values of font files. The driver has no use for them at present.
#pragma once

#include "pal/win32.h"

constexpr WORD SwapBytes16(WORD value) { return static_cast<WORD>((value << 8) | (value >> 8)); }

constexpr DWORD SwapBytes32(DWORD value) {
    return (DWORD{SwapBytes16(LOWORD(value))} << 16) | SwapBytes16(HIWORD(value));
}

constexpr LONG AbsShort(SHORT value) { return value < 0 ? -value : value; }

constexpr void InvertBytes(BYTE* bytes, WORD count) {
    for (WORD index = 0; index < count; ++index)
        bytes[index] ^= 0xFF;
}
