// The shell's special folders.
#pragma once

#include <windows.h>

#define CSIDL_COMMON_APPDATA 0x0023

extern "C" {

// The buffer has MAX_PATH characters. The path comes without a final separator.
BOOL WINAPI SHGetSpecialFolderPathW(HWND owner, LPWSTR path, int folder, BOOL create);

}  // extern "C"
