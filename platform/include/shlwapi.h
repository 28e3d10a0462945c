// The shell's stream on a file.
#pragma once

#include <objidl.h>

#define STGM_READ 0x0u
#define STGM_WRITE 0x1u
#define STGM_CREATE 0x1000u  // replaces a file that exists

extern "C" HRESULT WINAPI SHCreateStreamOnFileW(LPCWSTR file, DWORD mode, IStream** stream);
