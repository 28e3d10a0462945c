// Worker threads and events. Windows has no header of this name: its <windows.h> declares them. Only image conversion
// needs them, and gets them with <wincodec.h>.
#pragma once

#include <windows.h>

#define WAIT_TIMEOUT 258u

typedef DWORD(WINAPI* LPTHREAD_START_ROUTINE)(LPVOID parameter);

extern "C" {
HANDLE WINAPI CreateThread(LPSECURITY_ATTRIBUTES security, SIZE_T stackSize, LPTHREAD_START_ROUTINE routine,
                           LPVOID parameter, DWORD flags, LPDWORD threadId);
HANDLE WINAPI CreateEventW(LPSECURITY_ATTRIBUTES security, BOOL manualReset, BOOL signalled, LPCWSTR name);
}
