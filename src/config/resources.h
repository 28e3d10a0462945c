// The texts that the user sees: the resource library of the user's language, and the default one behind it.
#pragma once

#include <windows.h>

#include "pal/owners.h"

struct LocalizedResources {
    DWORD subLanguage = 0;
    DWORD primaryLanguage = 0;
    LoadedModule languageLibrary;
    LoadedModule defaultLibrary;
    WCHAR helpFile[260] = {};
    WCHAR decimalSeparator[4] = {};
    WCHAR watermarkExtension[16] = {};
    WCHAR colorWatermarkExtension[16] = {};
    WCHAR capabilitiesExtension[16] = {};
    WCHAR settingsExtension[16] = {};
    WCHAR defaultSettingsName[261] = {};
};
