// The texts that the user sees: the resource library of the user's language, and the default one as its fallback.
#pragma once

#include "pal/owners.h"
#include "pal/text.h"

class DriverFiles;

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

void ResInit(LocalizedResources& resources, HANDLE printer);
void ResInit(LocalizedResources& resources, const DriverFiles& files);
LoadedModule LoadLanguageResourceLibrary(const DriverFiles& files, LANGID& language);  // the user's, else English

// The text, without the "&" that marks a key in dialogs; empty when neither library has it.
WideText ResLoadString(const LocalizedResources& resources, DWORD id);
WideText ResLoadStringExact(const LocalizedResources& resources, DWORD id);  // with the "&"

// The text of a keyword that a description gives in place of a text of its own, such as "QIR_STR_A4". Any other keyword
// stands for itself.
WideText ResLoadKeywordString(const LocalizedResources& resources, WideView keyword);
LONG ResFindKeywordStringId(WideView keyword);  // -1 for an unknown keyword

// For callers without a configuration.
WideText ResQuerySettingsFileExt(HANDLE printer);
WideText ResQueryDefaultSettingsName(HANDLE printer);
