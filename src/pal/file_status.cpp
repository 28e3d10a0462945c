/*
 * Answers questions about paths from their file attributes and the last error, without opening
 * anything.
 */
#include "pal/file_status.h"

bool FileExists(WideView path) { return GetFileAttributesW(WideText(path).c_str()) != INVALID_FILE_ATTRIBUTES; }

// The order counts: GetLastError reads what the failed query in FileExists has just left.
bool FileIsMissing(WideView path) { return !FileExists(path) && IsNotFound(GetLastError()); }

bool IsNotFound(DWORD error) {
    return error == ERROR_FILE_NOT_FOUND || error == ERROR_PATH_NOT_FOUND || error == ERROR_BAD_NET_NAME;
}

void ClearReadOnlyAttribute(const WideText& path) {
    const DWORD attributes = GetFileAttributesW(path.c_str());
    if (attributes != INVALID_FILE_ATTRIBUTES && (attributes & FILE_ATTRIBUTE_READONLY))
        SetFileAttributesW(path.c_str(), attributes & ~FILE_ATTRIBUTE_READONLY);
}
