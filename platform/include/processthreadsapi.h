// Processes, threads, thread-local storage and the token under which a thread runs.
#pragma once

#include <windef.h>

#define TLS_OUT_OF_INDEXES 0xFFFFFFFFu
#define DETACHED_PROCESS 0x8u
#define CREATE_NEW_PROCESS_GROUP 0x200u
#define CREATE_NO_WINDOW 0x08000000u
#define SW_HIDE 0

#define TOKEN_DUPLICATE 0x2u
#define TOKEN_IMPERSONATE 0x4u
#define TOKEN_QUERY 0x8u

typedef struct _STARTUPINFOW {
    DWORD cb;
    LPWSTR lpReserved;
    LPWSTR lpDesktop;
    LPWSTR lpTitle;
    DWORD dwX;
    DWORD dwY;
    DWORD dwXSize;
    DWORD dwYSize;
    DWORD dwXCountChars;
    DWORD dwYCountChars;
    DWORD dwFillAttribute;
    DWORD dwFlags;
    WORD wShowWindow;
    WORD cbReserved2;
    LPBYTE lpReserved2;
    HANDLE hStdInput;
    HANDLE hStdOutput;
    HANDLE hStdError;
} STARTUPINFOW, *LPSTARTUPINFOW;

typedef struct _PROCESS_INFORMATION {
    HANDLE hProcess;
    HANDLE hThread;
    DWORD dwProcessId;
    DWORD dwThreadId;
} PROCESS_INFORMATION, *LPPROCESS_INFORMATION;

struct _SECURITY_ATTRIBUTES;

typedef DWORD(WINAPI* LPTHREAD_START_ROUTINE)(LPVOID parameter);

extern "C" {

BOOL WINAPI CreateProcessW(LPCWSTR application, LPWSTR commandLine, struct _SECURITY_ATTRIBUTES* process,
                           struct _SECURITY_ATTRIBUTES* thread, BOOL inheritHandles, DWORD flags, LPVOID environment,
                           LPCWSTR folder, LPSTARTUPINFOW startup, LPPROCESS_INFORMATION information);
UINT WINAPI WinExec(LPCSTR commandLine, UINT show);  // above 31 when the program was started

HANDLE WINAPI CreateThread(struct _SECURITY_ATTRIBUTES* security, SIZE_T stackSize, LPTHREAD_START_ROUTINE routine,
                           LPVOID parameter, DWORD flags, LPDWORD threadId);
DWORD WINAPI GetCurrentThreadId();
DWORD WINAPI GetCurrentProcessId();
BOOL WINAPI ProcessIdToSessionId(DWORD process, DWORD* session);  // of this process; 0 is that of the services

DWORD WINAPI TlsAlloc();
BOOL WINAPI TlsFree(DWORD index);
LPVOID WINAPI TlsGetValue(DWORD index);  // null for an index that is not allocated; the last error stays
BOOL WINAPI TlsSetValue(DWORD index, LPVOID value);

BOOL WINAPI SetThreadToken(PHANDLE thread, HANDLE token);  // of the calling thread, which is null; null token: none
BOOL WINAPI RevertToSelf();

HANDLE WINAPI GetCurrentThread();  // nobody closes it
// Of the calling thread; without one the last error is ERROR_NO_TOKEN. As itself the process may always open it.
BOOL WINAPI OpenThreadToken(HANDLE thread, DWORD access, BOOL openAsSelf, PHANDLE token);

}  // extern "C"
