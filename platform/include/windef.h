// The base types of Windows: fixed widths, 16-bit text, handles.
#pragma once

#include <cstddef>
#include <cstdint>

#include <guiddef.h>

#define WINAPI
#define CALLBACK
#define STDMETHODCALLTYPE

typedef int32_t BOOL;
typedef uint8_t BYTE;
typedef char CHAR;
typedef int16_t SHORT;
typedef uint16_t USHORT;
typedef uint16_t WORD;
typedef int32_t INT;
typedef uint32_t UINT;
#ifdef _WIN32  // as wide as int there, but other types: std::max(LONG, int) does not compile
typedef long LONG;
typedef unsigned long ULONG;
#else
typedef int32_t LONG;
typedef uint32_t ULONG;
#endif
typedef ULONG DWORD;
typedef float FLOAT;
typedef int64_t LONGLONG;
typedef uint64_t ULONGLONG;
typedef int64_t INT_PTR;
typedef uint64_t UINT_PTR;
typedef int64_t LONG_PTR;
typedef uint64_t ULONG_PTR;
typedef uint64_t DWORD_PTR;
typedef size_t SIZE_T;

// One unit of UTF-16 text. Where the compiler's wchar_t has two bytes, as on Windows, it is that type.
#if __SIZEOF_WCHAR_T__ == 2
typedef wchar_t WCHAR;
#define PLATFORM_WIDE(text) L##text
#else
typedef char16_t WCHAR;
#define PLATFORM_WIDE(text) u##text
#endif
#if defined(_WIN32) && !defined(UNICODE)
#define TEXT(text) text
#else
#define TEXT(text) PLATFORM_WIDE(text)
#endif

typedef WCHAR *PWSTR, *LPWSTR;
typedef const WCHAR* LPCWSTR;
typedef char* LPSTR;
typedef const char* LPCSTR;

typedef void *PVOID, *LPVOID;
typedef const void* LPCVOID;
typedef BOOL* LPBOOL;
typedef BYTE* LPBYTE;
typedef LONG* PLONG;
typedef DWORD* LPDWORD;

typedef void* HANDLE;
typedef HANDLE *PHANDLE, *LPHANDLE;

// Handles of different things do not mix: each is a pointer to a type of its own.
#define DECLARE_HANDLE(name) typedef struct name##__* name
DECLARE_HANDLE(HINSTANCE);
typedef HINSTANCE HMODULE;
DECLARE_HANDLE(HRSRC);
DECLARE_HANDLE(HKEY);
typedef HKEY* PHKEY;
DECLARE_HANDLE(HWND);
DECLARE_HANDLE(HDC);
DECLARE_HANDLE(HICON);
typedef HICON HCURSOR;
typedef void* HGDIOBJ;
DECLARE_HANDLE(HBITMAP);
DECLARE_HANDLE(HFONT);
DECLARE_HANDLE(HPEN);
DECLARE_HANDLE(HBRUSH);
typedef HANDLE HGLOBAL;

typedef UINT_PTR WPARAM;
typedef LONG_PTR LPARAM;
typedef LONG_PTR LRESULT;
typedef LONG HRESULT;
typedef WORD LANGID;
typedef DWORD LCID;
typedef DWORD COLORREF;  // 0x00BBGGRR

typedef INT_PTR(CALLBACK* FARPROC)();

typedef struct tagPOINT {
    LONG x;
    LONG y;
} POINT, *LPPOINT;

typedef struct tagSIZE {
    LONG cx;
    LONG cy;
} SIZE, SIZEL;

typedef struct tagRECT {
    LONG left;
    LONG top;
    LONG right;
    LONG bottom;
} RECT, *LPRECT, RECTL;

typedef struct _FILETIME {
    DWORD dwLowDateTime;  // 100 ns steps since 1601-01-01, UTC
    DWORD dwHighDateTime;
} FILETIME;

typedef struct _SYSTEMTIME {
    WORD wYear;
    WORD wMonth;
    WORD wDayOfWeek;
    WORD wDay;
    WORD wHour;
    WORD wMinute;
    WORD wSecond;
    WORD wMilliseconds;
} SYSTEMTIME, *LPSYSTEMTIME;

#ifndef TRUE
#define FALSE 0
#define TRUE 1
#endif
#define MAX_PATH 260

#define LOWORD(l) ((WORD)((DWORD_PTR)(l)&0xFFFF))
#define HIWORD(l) ((WORD)(((DWORD_PTR)(l) >> 16) & 0xFFFF))
#define MAKELONG(low, high) ((LONG)(((WORD)(low)) | ((DWORD)((WORD)(high))) << 16))
