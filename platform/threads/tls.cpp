#include <windows.h>

#include <atomic>

#include "kernel/faults.h"

namespace {

constexpr DWORD kIndexes = 64;  // what Windows promises to every process

// Each allocation of an index gets a number of its own, so that a thread never sees what it kept under the index's
// previous owner. 0: free.
std::atomic<uint64_t> owners[kIndexes];
std::atomic<uint64_t> lastOwner = 0;

struct Value {
    uint64_t owner;
    LPVOID value;
};
thread_local Value values[kIndexes];

bool allocated(DWORD index) { return index < kIndexes && owners[index] != 0; }

}  // namespace

DWORD WINAPI TlsAlloc() {
    if (const DWORD error = platform::plannedFault("TlsAlloc")) return platform::failed(error, TLS_OUT_OF_INDEXES);
    const uint64_t owner = ++lastOwner;
    for (DWORD index = 0; index < kIndexes; ++index) {
        uint64_t free = 0;
        if (owners[index].compare_exchange_strong(free, owner)) return index;
    }
    return platform::failed(ERROR_NOT_ENOUGH_MEMORY, TLS_OUT_OF_INDEXES);
}

BOOL WINAPI TlsFree(DWORD index) {
    if (!allocated(index)) return platform::failed(ERROR_INVALID_PARAMETER, FALSE);
    owners[index] = 0;
    return TRUE;
}

LPVOID WINAPI TlsGetValue(DWORD index) {
    return allocated(index) && values[index].owner == owners[index] ? values[index].value : nullptr;
}

BOOL WINAPI TlsSetValue(DWORD index, LPVOID value) {
    if (!allocated(index)) return platform::failed(ERROR_INVALID_PARAMETER, FALSE);
    values[index] = {owners[index], value};
    return TRUE;
}
