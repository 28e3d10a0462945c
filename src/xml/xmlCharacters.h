// What the reader takes for white space, line ends and names. Letters beyond ASCII are no part of a name.
#pragma once

#include <array>

#include "pal/win32.h"

enum xmlKind : BYTE { xmlSpace = 1, xmlNameStart = 2, xmlNamePart = 4 };

inline constexpr auto xmlKinds = [] {
    std::array<BYTE, 128> kinds{};
    for (char unit : {' ', '\t', '\r', '\n'})
        kinds[unit] = xmlSpace;
    kinds[':'] = xmlNameStart;  // what follows it is a name of its own
    kinds['_'] = xmlNameStart | xmlNamePart;
    for (char unit : {'-', '.'})
        kinds[unit] = xmlNamePart;
    for (char digit = '0'; digit <= '9'; ++digit)
        kinds[digit] = xmlNamePart;
    for (char letter = 'A'; letter <= 'Z'; ++letter)
        kinds[letter] = kinds[letter + 32] = xmlNameStart | xmlNamePart;
    return kinds;
}();

inline bool Is(xmlKind kind, WCHAR unit) { return unit < xmlKinds.size() && (xmlKinds[unit] & kind); }
inline bool IsSpace(WCHAR unit) { return Is(xmlSpace, unit) || unit == 0x85 || unit == 0x2028; }
inline bool IsLineEnd(WCHAR unit) { return unit == '\n' || unit == 0x85 || unit == 0x2028; }
