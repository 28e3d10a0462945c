#include "pal/portable/pal.h"

DWORD palTlsAlloc(DWORD* index) {
    const DWORD allocated = TlsAlloc();
    if (allocated == TLS_OUT_OF_INDEXES) return GetLastError();
    *index = allocated;
    return ERROR_SUCCESS;
}

DWORD palTlsFree(DWORD index) { return TlsFree(index) ? ERROR_SUCCESS : GetLastError(); }

void* palTlsGet(DWORD index) {
    const DWORD error = GetLastError();
    void* value = TlsGetValue(index);
    SetLastError(error);  // Windows clears it when a value is read
    return value;
}

DWORD palTlsSet(DWORD index, void* value) { return TlsSetValue(index, value) ? ERROR_SUCCESS : GetLastError(); }

// Windows reports trouble with a critical section as a structured exception. This source is compiled with /EHa, so
// it arrives here as any other one.

DWORD palLockCreate(palLock** lock) {
    PalBlock<palLock> created(static_cast<palLock*>(palAlloc(sizeof(palLock))));
    if (!created) return GetLastError();
    try {
        InitializeCriticalSection(created.get());
    } catch (...) {
        return ERROR_NOT_ENOUGH_MEMORY;
    }
    *lock = created.release();
    return ERROR_SUCCESS;
}

DWORD palLockDelete(palLock* lock) {
    if (lock) DeleteCriticalSection(lock);
    palFree(lock);
    return ERROR_SUCCESS;
}

DWORD palLockEnter(palLock* lock) {
    try {
        EnterCriticalSection(lock);
    } catch (...) {
        return ERROR_POSSIBLE_DEADLOCK;
    }
    return ERROR_SUCCESS;
}

DWORD palLockLeave(palLock* lock) {
    LeaveCriticalSection(lock);
    return ERROR_SUCCESS;
}
