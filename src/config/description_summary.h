// What a description file says of its printer, in short.
#pragma once

#include "pal/win32.h"

struct DescriptionSummaryRecord {
    WCHAR modelName[261];
    WCHAR driverNames[10][261];
    WCHAR reserved[260];
    WCHAR descriptionPath[260];  // given by the caller
    DWORD isColorCapable;
    WORD pdlType;
};

// Without a readable description only the texts are emptied.
void DescriptionSummary(HANDLE printer, DescriptionSummaryRecord& summary);
WORD DescriptionGetPdlType(HANDLE printer, const WCHAR* descriptionPath);
