// Whether a file or a folder is there, and whether it can be written.
#pragma once

#include "pal/text.h"

bool FileExists(WideView path);
bool FileIsMissing(WideView path);  // for certain: one that cannot be reached neither exists nor is missing
bool IsNotFound(DWORD error);       // the file, its folder or the server's share

void ClearReadOnlyAttribute(const WideText& path);
