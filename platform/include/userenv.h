// The environments of users.
#pragma once

#include <windef.h>

extern "C" {

// Puts the values of that user's variables into a text with "%TMP%" and the like; what is not set stays as it is. The
// token needs the rights to query, impersonate and duplicate.
BOOL WINAPI ExpandEnvironmentStringsForUserW(HANDLE token, LPCWSTR source, LPWSTR destination, DWORD size);

}  // extern "C"
