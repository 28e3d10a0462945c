#include <windows.h>

#include <atomic>

// Multiples of 4, as on Windows.
DWORD WINAPI GetCurrentThreadId() {
    static std::atomic<DWORD> next = 2280;
    thread_local const DWORD id = next.fetch_add(4);
    return id;
}
