#include <windows.h>

#include "text/case.h"

namespace {

template <typename Convert>
int compare(LPCWSTR left, LPCWSTR right, Convert convert) {
    if (!left || !right) return (left ? 1 : 0) - (right ? 1 : 0);
    while (*left && convert(*left) == convert(*right))
        ++left, ++right;
    const char16_t a = convert(*left), b = convert(*right);
    return a < b ? -1 : a > b;
}

}  // namespace

// Takes a text, or one unit in place of the address.
LPWSTR WINAPI CharUpperW(LPWSTR textOrUnit) {
    const ULONG_PTR value = reinterpret_cast<ULONG_PTR>(textOrUnit);
    if (value <= 0xFFFF) return reinterpret_cast<LPWSTR>(ULONG_PTR{platform::upperCase(static_cast<char16_t>(value))});
    for (LPWSTR unit = textOrUnit; *unit; ++unit)
        *unit = platform::upperCase(*unit);
    return textOrUnit;
}

int WINAPI lstrcmpW(LPCWSTR left, LPCWSTR right) {
    return compare(left, right, [](char16_t unit) { return unit; });
}

int WINAPI lstrcmpiW(LPCWSTR left, LPCWSTR right) {
    return compare(left, right, [](char16_t unit) { return platform::upperCase(unit); });
}
