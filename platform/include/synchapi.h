// Locks inside one process, events, and waiting.
#pragma once

#include <windef.h>

#define INFINITE 0xFFFFFFFFu
#define WAIT_OBJECT_0 0u
#define WAIT_TIMEOUT 258u
#define WAIT_FAILED 0xFFFFFFFFu

struct _SECURITY_ATTRIBUTES;

// Its owner enters it as often as it likes and leaves it as often.
typedef struct _RTL_CRITICAL_SECTION {
    PVOID lock;
} CRITICAL_SECTION, *LPCRITICAL_SECTION;

// Windows may refuse to make or enter a lock by raising a structured exception: a handler for everything (catch (...))
// meets it.
extern "C" {
void WINAPI InitializeCriticalSection(LPCRITICAL_SECTION section);
void WINAPI EnterCriticalSection(LPCRITICAL_SECTION section);
void WINAPI LeaveCriticalSection(LPCRITICAL_SECTION section);
void WINAPI DeleteCriticalSection(LPCRITICAL_SECTION section);

HANDLE WINAPI CreateEventW(struct _SECURITY_ATTRIBUTES* security, BOOL manualReset, BOOL signalled, LPCWSTR name);
DWORD WINAPI WaitForSingleObject(HANDLE object, DWORD milliseconds);
void WINAPI Sleep(DWORD milliseconds);
}
