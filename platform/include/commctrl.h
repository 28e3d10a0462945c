// Common controls.
#pragma once

#include <order_of_headers.h>
#include <windef.h>

#define ICC_WIN95_CLASSES 0xFFu

typedef struct tagINITCOMMONCONTROLSEX {
    DWORD dwSize;
    DWORD dwICC;
} INITCOMMONCONTROLSEX;

extern "C" {
// Loads the version of the controls that the active activation context names.
BOOL WINAPI InitCommonControlsEx(const INITCOMMONCONTROLSEX* classes);
}
