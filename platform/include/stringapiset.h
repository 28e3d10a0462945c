// 16-bit text: code pages, case, comparison, copying.
#pragma once

#include <windef.h>

#define CP_ACP 0u  // the system's ANSI code page, 1252 here
#define CP_UTF8 65001u
#define MB_ERR_INVALID_CHARS 8u
#define WC_NO_BEST_FIT_CHARS 0x400u

extern "C" {
int WINAPI MultiByteToWideChar(UINT codePage, DWORD flags, LPCSTR text, int length, LPWSTR buffer, int size);
int WINAPI WideCharToMultiByte(UINT codePage, DWORD flags, LPCWSTR text, int length, LPSTR buffer, int size,
                               LPCSTR substitute, LPBOOL substituted);

LPWSTR WINAPI CharUpperW(LPWSTR textOrUnit);

int WINAPI lstrcmpW(LPCWSTR left, LPCWSTR right);
int WINAPI lstrcmpiW(LPCWSTR left, LPCWSTR right);
}
