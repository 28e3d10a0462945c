/*
 * Lays out each text as one block of byte count, characters and closing zero, and hands out the
 * address just after the count, from which the other functions step back.
 */
#include <oleauto.h>

#include <algorithm>
#include <cstdlib>

#include "com/object.h"

// On the C library's heap, so that the address sanitizer sees texts that nobody frees.
BSTR WINAPI SysAllocStringLen(const OLECHAR* text, UINT length) {
    if (platform::plannedFailure("SysAllocStringLen", {text, text ? length : 0})) return nullptr;
    // Three characters make 6 bytes in a block of 12.
    const size_t bytes = size_t{length} * sizeof(OLECHAR);
    auto* head = static_cast<UINT*>(std::malloc(sizeof(UINT) + bytes + sizeof(OLECHAR)));
    if (!head) return nullptr;

    *head = static_cast<UINT>(bytes);
    const BSTR copy = reinterpret_cast<BSTR>(head + 1);
    // Without a text, the characters are left for the caller to fill in.
    if (text) std::copy_n(text, length, copy);
    copy[length] = 0;
    return copy;
}

UINT WINAPI SysStringLen(BSTR text) { return text ? reinterpret_cast<UINT*>(text)[-1] / sizeof(OLECHAR) : 0; }

void WINAPI SysFreeString(BSTR text) {
    if (text) std::free(reinterpret_cast<UINT*>(text) - 1);
}
