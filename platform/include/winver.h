// Version blocks of files.
#pragma once

#include <windef.h>

typedef struct tagVS_FIXEDFILEINFO {
    DWORD dwSignature;
    DWORD dwStrucVersion;
    // High word major, low word minor: 0x00050002 means 5.2; dwFileVersionLS carries build and
    // revision likewise.
    DWORD dwFileVersionMS;
    DWORD dwFileVersionLS;
    DWORD dwProductVersionMS;
    DWORD dwProductVersionLS;
    DWORD dwFileFlagsMask;
    DWORD dwFileFlags;
    DWORD dwFileOS;
    DWORD dwFileType;
    DWORD dwFileSubtype;
    DWORD dwFileDateMS;
    DWORD dwFileDateLS;
} VS_FIXEDFILEINFO;

extern "C" {
DWORD WINAPI GetFileVersionInfoSizeW(LPCWSTR file, LPDWORD handle);
BOOL WINAPI GetFileVersionInfoW(LPCWSTR file, DWORD handle, DWORD size, LPVOID data);
// The answer points into the block that GetFileVersionInfoW filled, so the block has to outlive
// its use.
BOOL WINAPI VerQueryValueW(LPCVOID data, LPCWSTR path, LPVOID* value, UINT* length);
}
