#include <windows.h>

#include "kernel/faults.h"
#include "text/case.h"

namespace {

std::u16string_view viewOf(LPCWSTR text, int length) {
    return length < 0 ? std::u16string_view(text) : std::u16string_view(text, length);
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

int WINAPI CompareStringOrdinal(LPCWSTR left, int leftLength, LPCWSTR right, int rightLength, BOOL ignoreCase) {
    if (!left || !right) return platform::failed(ERROR_INVALID_PARAMETER, 0);
    const auto isBefore = [ignoreCase](std::u16string_view one, std::u16string_view other) {
        return ignoreCase ? platform::NameOrder()(one, other) : one < other;
    };
    const std::u16string_view one = viewOf(left, leftLength), other = viewOf(right, rightLength);
    if (isBefore(one, other)) return CSTR_LESS_THAN;
    return isBefore(other, one) ? CSTR_GREATER_THAN : CSTR_EQUAL;
}
