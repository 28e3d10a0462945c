// Files, folders, searches and mappings, on Windows paths.
#pragma once

#include <windef.h>

// The cast through LONG_PTR widens -1 to the size of a pointer. A failed open or search gives this
// value, so a test for null misses it.
#define INVALID_HANDLE_VALUE ((HANDLE)(LONG_PTR)-1)
// Can also be the true low half of a large file's size; when the high half is requested,
// GetLastError tells the two apart.
#define INVALID_FILE_SIZE 0xFFFFFFFFu
#define INVALID_SET_FILE_POINTER 0xFFFFFFFFu
#define INVALID_FILE_ATTRIBUTES 0xFFFFFFFFu

#define GENERIC_READ 0x80000000u
#define GENERIC_WRITE 0x40000000u
#define GENERIC_ALL 0x10000000u
#define FILE_READ_ATTRIBUTES 0x80u

// What other opens of the file may do while this handle exists; 0 shares nothing.
#define FILE_SHARE_READ 1u
#define FILE_SHARE_WRITE 2u
#define FILE_SHARE_DELETE 4u

// These are alternatives, not bits to combine. CREATE_NEW fails if the file exists, while
// CREATE_ALWAYS empties it; OPEN_ALWAYS creates a missing file and keeps the content of an
// existing one.
#define CREATE_NEW 1u
#define CREATE_ALWAYS 2u
#define OPEN_EXISTING 3u
#define OPEN_ALWAYS 4u
#define TRUNCATE_EXISTING 5u

#define FILE_ATTRIBUTE_READONLY 0x1u
#define FILE_ATTRIBUTE_DIRECTORY 0x10u
#define FILE_ATTRIBUTE_ARCHIVE 0x20u  // Windows sets it on every file that is written
#define FILE_ATTRIBUTE_DEVICE 0x40u
// Meaningful only alone; another attribute overrides it.
#define FILE_ATTRIBUTE_NORMAL 0x80u
#define FILE_ATTRIBUTE_TEMPORARY 0x100u
// Passed in the same argument of CreateFile as the attributes, whose bits it doesn't touch.
#define FILE_FLAG_DELETE_ON_CLOSE 0x04000000u

#define MOVEFILE_REPLACE_EXISTING 1u

#define FILE_TYPE_UNKNOWN 0u
#define FILE_TYPE_DISK 1u
#define FILE_TYPE_CHAR 2u
#define FILE_TYPE_PIPE 3u

#define FILE_BEGIN 0u
#define FILE_CURRENT 1u
#define FILE_END 2u

// The PAGE_ values go to CreateFileMappingW and the FILE_MAP_ values to MapViewOfFile. They aren't
// interchangeable: 2 means read-only in the first set and writing in the second.
#define PAGE_READONLY 2u
#define PAGE_READWRITE 4u
#define FILE_MAP_WRITE 2u
#define FILE_MAP_READ 4u

typedef struct _SECURITY_ATTRIBUTES {
    DWORD nLength;
    LPVOID lpSecurityDescriptor;
    BOOL bInheritHandle;
} SECURITY_ATTRIBUTES, *LPSECURITY_ATTRIBUTES;

typedef struct _WIN32_FIND_DATAW {
    DWORD dwFileAttributes;
    FILETIME ftCreationTime;
    FILETIME ftLastAccessTime;
    FILETIME ftLastWriteTime;
    // The size is high * 2^32 + low: 5 GiB is stored as 1 and 0x40000000.
    DWORD nFileSizeHigh;
    DWORD nFileSizeLow;
    DWORD dwReserved0;
    DWORD dwReserved1;
    // The bare name without its folder, so callers must join it to the folder of the pattern.
    WCHAR cFileName[MAX_PATH];
    WCHAR cAlternateFileName[14];  // the 8.3 name; empty when the name is one already
} WIN32_FIND_DATAW, *LPWIN32_FIND_DATAW;

typedef struct _WIN32_FIND_DATAA {
    DWORD dwFileAttributes;
    FILETIME ftCreationTime;
    FILETIME ftLastAccessTime;
    FILETIME ftLastWriteTime;
    DWORD nFileSizeHigh;
    DWORD nFileSizeLow;
    DWORD dwReserved0;
    DWORD dwReserved1;
    CHAR cFileName[MAX_PATH];
    CHAR cAlternateFileName[14];
} WIN32_FIND_DATAA, *LPWIN32_FIND_DATAA;

extern "C" {

HANDLE WINAPI CreateFileW(LPCWSTR name, DWORD access, DWORD share, LPSECURITY_ATTRIBUTES security, DWORD disposition,
                          DWORD flagsAndAttributes, HANDLE templateFile);
HANDLE WINAPI CreateFileA(LPCSTR name, DWORD access, DWORD share, LPSECURITY_ATTRIBUTES security, DWORD disposition,
                          DWORD flagsAndAttributes, HANDLE templateFile);
// Not for search handles, which FindClose ends.
BOOL WINAPI CloseHandle(HANDLE object);
// At the end of a file this succeeds with 0 bytes read, so a loop must look at the count as well
// as the result.
BOOL WINAPI ReadFile(HANDLE file, LPVOID buffer, DWORD size, LPDWORD read, LPVOID overlapped);
BOOL WINAPI WriteFile(HANDLE file, LPCVOID buffer, DWORD size, LPDWORD written, LPVOID overlapped);
// With a null distanceHigh the distance is a signed 32-bit number; otherwise that argument
// supplies the high half and receives the high half of the new position.
DWORD WINAPI SetFilePointer(HANDLE file, LONG distance, PLONG distanceHigh, DWORD method);
// Cuts or extends the file at the current position, so SetFilePointer usually comes first.
BOOL WINAPI SetEndOfFile(HANDLE file);
DWORD WINAPI GetFileSize(HANDLE file, LPDWORD sizeHigh);
DWORD WINAPI GetFileType(HANDLE file);
// The whole path behind "\\?\". The result is the length without the terminator, or the size needed.
DWORD WINAPI GetFinalPathNameByHandleW(HANDLE file, LPWSTR path, DWORD size, DWORD flags);

BOOL WINAPI DeleteFileW(LPCWSTR name);
BOOL WINAPI DeleteFileA(LPCSTR name);
BOOL WINAPI CopyFileW(LPCWSTR existing, LPCWSTR copy, BOOL failIfExists);
BOOL WINAPI MoveFileExW(LPCWSTR existing, LPCWSTR name, DWORD flags);  // files only
DWORD WINAPI GetFileAttributesW(LPCWSTR name);
BOOL WINAPI SetFileAttributesW(LPCWSTR name, DWORD attributes);
BOOL WINAPI CreateDirectoryW(LPCWSTR name, LPSECURITY_ATTRIBUTES security);

// Already delivers the first match, so a loop has to use the data before it calls FindNextFile.
HANDLE WINAPI FindFirstFileW(LPCWSTR pattern, LPWIN32_FIND_DATAW data);
HANDLE WINAPI FindFirstFileA(LPCSTR pattern, LPWIN32_FIND_DATAA data);
BOOL WINAPI FindNextFileW(HANDLE search, LPWIN32_FIND_DATAW data);
BOOL WINAPI FindNextFileA(HANDLE search, LPWIN32_FIND_DATAA data);
BOOL WINAPI FindClose(HANDLE search);

// The folder comes with a trailing separator. The result is the length without the terminator, or the size needed.
DWORD WINAPI GetTempPathW(DWORD size, LPWSTR folder);
DWORD WINAPI GetTempPathA(DWORD size, LPSTR folder);
DWORD WINAPI GetFullPathNameW(LPCWSTR name, DWORD size, LPWSTR path, LPWSTR* fileName);  // the last is null
DWORD WINAPI GetCurrentDirectoryW(DWORD size, LPWSTR folder);  // without that separator, unless it is a drive
BOOL WINAPI SetCurrentDirectoryW(LPCWSTR folder);
// With unique 0 it finds an unused name and creates the file; with another number it only builds
// the name. The buffer should hold MAX_PATH characters.
UINT WINAPI GetTempFileNameW(LPCWSTR folder, LPCWSTR prefix, UINT unique, LPWSTR name);
UINT WINAPI GetTempFileNameA(LPCSTR folder, LPCSTR prefix, UINT unique, LPSTR name);
// The buffer comes before the size here, the reverse of GetTempPathW.
UINT WINAPI GetWindowsDirectoryW(LPWSTR folder, UINT size);

// A size of 0 in both halves takes the file's current size. Failure gives null, not
// INVALID_HANDLE_VALUE.
HANDLE WINAPI CreateFileMappingW(HANDLE file, LPSECURITY_ATTRIBUTES security, DWORD protection, DWORD sizeHigh,
                                 DWORD sizeLow, LPCWSTR name);
// A size of 0 maps from the offset to the end of the mapping.
LPVOID WINAPI MapViewOfFile(HANDLE mapping, DWORD access, DWORD offsetHigh, DWORD offsetLow, SIZE_T size);
// Expects the address that MapViewOfFile returned. Closing the mapping's handle doesn't end the
// view.
BOOL WINAPI UnmapViewOfFile(LPCVOID view);

}  // extern "C"
