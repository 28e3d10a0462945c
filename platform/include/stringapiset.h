// 16-bit text: code pages, case, comparison, copying.
#pragma once

#include <windef.h>

#define CP_ACP 0u  // the system's ANSI code page, 1252 here
#define CP_UTF8 65001u
#define MB_ERR_INVALID_CHARS 8u
#define WC_NO_BEST_FIT_CHARS 0x400u

#define CSTR_LESS_THAN 1
#define CSTR_EQUAL 2
#define CSTR_GREATER_THAN 3

extern "C" {
int WINAPI MultiByteToWideChar(UINT codePage, DWORD flags, LPCSTR text, int length, LPWSTR buffer, int size);
int WINAPI WideCharToMultiByte(UINT codePage, DWORD flags, LPCWSTR text, int length, LPSTR buffer, int size,
                               LPCSTR substitute, LPBOOL substituted);
BOOL WINAPI IsDBCSLeadByteEx(UINT codePage, BYTE byte);

LPWSTR WINAPI CharUpperW(LPWSTR textOrUnit);

// Unit by unit, whatever the user's locale. A length of -1: null-terminated. Returns CSTR_..., or 0 for a null text.
int WINAPI CompareStringOrdinal(LPCWSTR left, int leftLength, LPCWSTR right, int rightLength, BOOL ignoreCase);
}
