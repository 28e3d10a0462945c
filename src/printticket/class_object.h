// The print-ticket provider as COM finds it.
#pragma once

#include "pal/win32.h"

// <prdrvcom.h> publishes these ids as CLSID_PTPROVIDER and IID_IPrintTicketProvider, but only declares them. The class
// is the same in every driver: the print system asks a printer's own library for it, and nothing is registered.
inline constexpr CLSID CLSID_PTProvider = {
    0x46AC151B, 0x8490, 0x4531, {0x96, 0xCC, 0x55, 0xBF, 0x2B, 0xF1, 0x9E, 0x11}};
inline constexpr IID IID_PTProvider = {0xBB5116DB, 0x0A23, 0x4C3A, {0xA6, 0xB6, 0x89, 0xE5, 0x55, 0x8D, 0xFB, 0x5D}};

// Implements DllGetClassObject: a factory for the provider, CLASS_E_CLASSNOTAVAILABLE for any other class.
HRESULT PtGetClassObject(REFCLSID classId, REFIID interfaceId, void** object);
