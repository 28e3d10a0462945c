// The print-ticket provider as COM finds it.
#pragma once

#include "pal/win32.h"

// Implements DllGetClassObject: a factory for the provider, CLASS_E_CLASSNOTAVAILABLE for any other class.
HRESULT PtGetClassObject(REFCLSID classId, REFIID interfaceId, void** object);
