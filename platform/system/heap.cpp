#include <windows.h>

#include <cstdlib>

#include "kernel/faults.h"

// The C library's heap serves, so that the address sanitizer sees every block.

HANDLE WINAPI GetProcessHeap() {
    static char heap;
    return &heap;
}

LPVOID WINAPI HeapAlloc(HANDLE heap, DWORD flags, SIZE_T size) {
    if (heap != GetProcessHeap() || platform::plannedFault("HeapAlloc")) return nullptr;
    if (size == 0) size = 1;  // an empty block has an address too
    return (flags & HEAP_ZERO_MEMORY) ? std::calloc(size, 1) : std::malloc(size);
}

BOOL WINAPI HeapFree(HANDLE heap, DWORD, LPVOID block) {
    if (heap != GetProcessHeap()) return platform::failed(ERROR_INVALID_HANDLE, FALSE);
    std::free(block);
    return TRUE;
}
