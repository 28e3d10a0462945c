#include <oleauto.h>

#include <algorithm>
#include <cstdlib>

// On the C library's heap, so that the address sanitizer sees texts that nobody frees.
BSTR WINAPI SysAllocStringLen(const OLECHAR* text, UINT length) {
    const size_t bytes = size_t{length} * sizeof(OLECHAR);
    auto* head = static_cast<UINT*>(std::malloc(sizeof(UINT) + bytes + sizeof(OLECHAR)));
    if (!head) return nullptr;

    *head = static_cast<UINT>(bytes);
    const BSTR copy = reinterpret_cast<BSTR>(head + 1);
    if (text) std::copy_n(text, length, copy);
    copy[length] = 0;
    return copy;
}

UINT WINAPI SysStringLen(BSTR text) { return text ? reinterpret_cast<UINT*>(text)[-1] / sizeof(OLECHAR) : 0; }

void WINAPI SysFreeString(BSTR text) {
    if (text) std::free(reinterpret_cast<UINT*>(text) - 1);
}
