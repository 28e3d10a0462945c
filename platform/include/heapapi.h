// The process heap. Blocks that cross the module's border are taken from it, but for those that a call wants to have
// freed with LocalFree.
#pragma once

#include <windef.h>

#define HEAP_ZERO_MEMORY 8u

extern "C" {
HANDLE WINAPI GetProcessHeap();
LPVOID WINAPI HeapAlloc(HANDLE heap, DWORD flags, SIZE_T size);  // null: memory is short; the last error stays
BOOL WINAPI HeapFree(HANDLE heap, DWORD flags, LPVOID block);    // null is no error

typedef HANDLE HLOCAL;
HLOCAL WINAPI LocalFree(HLOCAL block);
}
