// COM: apartments, creating objects, memory that one side allocates and the other frees.
#pragma once

#include <unknwn.h>

#define COINIT_MULTITHREADED 0u
#define COINIT_APARTMENTTHREADED 2u

#define CLSCTX_INPROC_SERVER 1u

extern "C" {
// S_FALSE when the thread was initialised already. Each success is undone by one CoUninitialize.
HRESULT WINAPI CoInitializeEx(LPVOID reserved, DWORD apartment);
void WINAPI CoUninitialize();
HRESULT WINAPI CoCreateInstance(REFCLSID classId, LPUNKNOWN outer, DWORD context, REFIID id, LPVOID* object);

LPVOID WINAPI CoTaskMemAlloc(SIZE_T size);
void WINAPI CoTaskMemFree(LPVOID block);

HRESULT WINAPI CoCreateGuid(GUID* guid);
}

// Exported by COM servers.
extern "C" {
HRESULT WINAPI DllCanUnloadNow();  // S_OK when nobody keeps the server loaded
HRESULT WINAPI DllGetClassObject(REFCLSID classId, REFIID interfaceId, LPVOID* object);
}
