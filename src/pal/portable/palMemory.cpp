#include <cstdlib>
#include <cstring>

#include "pal/portable/pal.h"
#include "pal/text.h"

namespace {

// The C library does not set the last error, from which callers take their result.
void* Checked(void* block) {
    if (!block) SetLastError(ERROR_NOT_ENOUGH_MEMORY);
    return block;
}

// An empty block is a block too: realloc would free it.
size_t AtLeastOne(size_t size) { return size == 0 ? 1 : size; }

}  // namespace

void* palAlloc(size_t size) { return Checked(std::malloc(AtLeastOne(size))); }
void* palAllocZero(size_t size) { return Checked(std::calloc(1, AtLeastOne(size))); }
void* palRealloc(void* block, size_t size) { return Checked(std::realloc(block, AtLeastOne(size))); }
void palFree(void* block) { std::free(block); }

LPWSTR palWcsdup(LPCWSTR text) {
    if (!text) return nullptr;
    const size_t bytes = (WideView(text).size() + 1) * sizeof(WCHAR);
    void* copy = palAlloc(bytes);
    return static_cast<LPWSTR>(copy ? std::memcpy(copy, text, bytes) : nullptr);
}

DWORD palGetLastError() { return GetLastError(); }
