// The clock, the computer, the user, the environment and the user's locale.
#pragma once

#include <windef.h>

#define LANG_DANISH 0x06
#define LANG_GERMAN 0x07
#define LANG_ENGLISH 0x09
#define LANG_SPANISH 0x0A
#define LANG_FRENCH 0x0C
#define LANG_ITALIAN 0x10
#define LANG_JAPANESE 0x11
#define LANG_DUTCH 0x13
#define LANG_NORWEGIAN 0x14
#define LANG_PORTUGUESE 0x16
#define LANG_ALBANIAN 0x1C
#define SUBLANG_ENGLISH_US 0x01

#define PRIMARYLANGID(id) ((WORD)((id)&0x3FF))
#define SUBLANGID(id) ((WORD)((id) >> 10))
#define MAKELANGID(primary, sub) ((WORD)(((WORD)(sub) << 10) | (WORD)(primary)))

typedef struct _OSVERSIONINFOW {
    DWORD dwOSVersionInfoSize;
    DWORD dwMajorVersion;
    DWORD dwMinorVersion;
    DWORD dwBuildNumber;
    DWORD dwPlatformId;
    WCHAR szCSDVersion[128];
} OSVERSIONINFOW, *LPOSVERSIONINFOW;

#define TIME_ZONE_ID_UNKNOWN 0u
#define TIME_ZONE_ID_STANDARD 1u
#define TIME_ZONE_ID_DAYLIGHT 2u

typedef struct _TIME_ZONE_INFORMATION {
    LONG Bias;  // minutes west of UTC
    WCHAR StandardName[32];
    SYSTEMTIME StandardDate;
    LONG StandardBias;
    WCHAR DaylightName[32];
    SYSTEMTIME DaylightDate;
    LONG DaylightBias;
} TIME_ZONE_INFORMATION, *LPTIME_ZONE_INFORMATION;

extern "C" {
void WINAPI GetSystemTime(LPSYSTEMTIME time);
void WINAPI GetLocalTime(LPSYSTEMTIME time);
DWORD WINAPI GetTimeZoneInformation(LPTIME_ZONE_INFORMATION zone);
DWORD WINAPI GetTickCount();

BOOL WINAPI GetComputerNameW(LPWSTR name, LPDWORD size);
BOOL WINAPI GetUserNameW(LPWSTR name, LPDWORD size);
BOOL WINAPI GetVersionExW(LPOSVERSIONINFOW version);
DWORD WINAPI GetEnvironmentVariableW(LPCWSTR name, LPWSTR value, DWORD size);
LANGID WINAPI GetUserDefaultLangID();
}
