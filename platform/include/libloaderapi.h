// Modules, their resources, and the activation contexts that choose common controls 6.
#pragma once

#include <windef.h>

#define DLL_PROCESS_DETACH 0
#define DLL_PROCESS_ATTACH 1
#define DLL_THREAD_ATTACH 2
#define DLL_THREAD_DETACH 3

#define MAKEINTRESOURCEA(id) ((LPSTR)(ULONG_PTR)(WORD)(id))
#define MAKEINTRESOURCEW(id) ((LPWSTR)(ULONG_PTR)(WORD)(id))
#define IS_INTRESOURCE(name) (((ULONG_PTR)(name) >> 16) == 0)

#define RT_BITMAP MAKEINTRESOURCEW(2)
#define RT_ICON MAKEINTRESOURCEW(3)
#define RT_DIALOG MAKEINTRESOURCEW(5)
#define RT_STRING MAKEINTRESOURCEW(6)
#define RT_GROUP_ICON MAKEINTRESOURCEW(14)
#define RT_VERSION MAKEINTRESOURCEW(16)
#define RT_MANIFEST MAKEINTRESOURCEW(24)

#define ACTCTX_FLAG_RESOURCE_NAME_VALID 8u

typedef struct tagACTCTXW {
    ULONG cbSize;
    DWORD dwFlags;
    LPCWSTR lpSource;
    USHORT wProcessorArchitecture;
    LANGID wLangId;
    LPCWSTR lpAssemblyDirectory;
    LPCWSTR lpResourceName;
    LPCWSTR lpApplicationName;
    HMODULE hModule;
} ACTCTXW;
typedef const ACTCTXW* PCACTCTXW;

extern "C" {

HMODULE WINAPI LoadLibraryW(LPCWSTR file);
BOOL WINAPI FreeLibrary(HMODULE module);
FARPROC WINAPI GetProcAddress(HMODULE module, LPCSTR nameOrOrdinal);
DWORD WINAPI GetModuleFileNameW(HMODULE module, LPWSTR file, DWORD size);

// Bytes of a resource stay valid while the module is loaded.
HRSRC WINAPI FindResourceW(HMODULE module, LPCWSTR name, LPCWSTR type);
DWORD WINAPI SizeofResource(HMODULE module, HRSRC resource);
HGLOBAL WINAPI LoadResource(HMODULE module, HRSRC resource);
LPVOID WINAPI LockResource(HGLOBAL resource);

// The length of the text, 0 when there is none. The buffer is only touched when a neighbour of the text exists.
int WINAPI LoadStringW(HINSTANCE module, UINT id, LPWSTR buffer, int size);

// A context comes from a manifest in a library's resources. Contexts are active for one thread and end in reverse
// order.
HANDLE WINAPI CreateActCtxW(PCACTCTXW context);
BOOL WINAPI ActivateActCtx(HANDLE context, ULONG_PTR* cookie);
BOOL WINAPI DeactivateActCtx(DWORD flags, ULONG_PTR cookie);

}  // extern "C"
