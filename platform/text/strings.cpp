#include <windows.h>

#include <string_view>

#include "text/case.h"

namespace {

// Both calls take a text, or one unit in place of the address.
LPWSTR convertCase(LPWSTR textOrUnit, char16_t (*convert)(char16_t)) {
    const ULONG_PTR value = reinterpret_cast<ULONG_PTR>(textOrUnit);
    if (value <= 0xFFFF) return reinterpret_cast<LPWSTR>(ULONG_PTR{convert(static_cast<char16_t>(value))});
    for (LPWSTR unit = textOrUnit; *unit; ++unit)
        *unit = convert(*unit);
    return textOrUnit;
}

template <typename Convert>
int compare(LPCWSTR left, LPCWSTR right, Convert convert) {
    if (!left || !right) return (left ? 1 : 0) - (right ? 1 : 0);
    while (*left && convert(*left) == convert(*right))
        ++left, ++right;
    const char16_t a = convert(*left), b = convert(*right);
    return a < b ? -1 : a > b;
}

}  // namespace

LPWSTR WINAPI CharUpperW(LPWSTR textOrUnit) { return convertCase(textOrUnit, platform::upperCase); }
LPWSTR WINAPI CharLowerW(LPWSTR textOrUnit) { return convertCase(textOrUnit, platform::lowerCase); }

int WINAPI lstrlenW(LPCWSTR text) { return text ? static_cast<int>(std::u16string_view(text).size()) : 0; }

int WINAPI lstrcmpW(LPCWSTR left, LPCWSTR right) {
    return compare(left, right, [](char16_t unit) { return unit; });
}

int WINAPI lstrcmpiW(LPCWSTR left, LPCWSTR right) {
    return compare(left, right, [](char16_t unit) { return platform::upperCase(unit); });
}
