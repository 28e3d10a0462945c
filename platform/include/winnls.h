// The system's code page, and numbers in the form of a locale.
#pragma once

#include <windef.h>

#define LOCALE_USER_DEFAULT 0x400u
#define LOCALE_NOUSEROVERRIDE 0x80000000u

struct _numberfmtW;
typedef struct _numberfmtW NUMBERFMTW;

extern "C" {
UINT WINAPI GetACP();

// The value is digits with at most one point and a leading minus; anything else fails and leaves the buffer alone.
// Returns the length with the terminator.
int WINAPI GetNumberFormatW(LCID locale, DWORD flags, LPCWSTR value, const NUMBERFMTW* format, LPWSTR buffer, int size);
}
