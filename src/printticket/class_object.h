// The print-ticket provider as COM finds it.
#pragma once

#include "pal/win32.h"

// The driver's installation registers it under this id.
inline constexpr CLSID CLSID_PTProvider = {
    0x46AC151B, 0x8490, 0x4531, {0x96, 0xCC, 0x55, 0xBF, 0x2B, 0xF1, 0x9E, 0x11}};

// Implements DllGetClassObject: a factory for the provider, CLASS_E_CLASSNOTAVAILABLE for any other class.
HRESULT PtGetClassObject(REFCLSID classId, REFIID interfaceId, void** object);
