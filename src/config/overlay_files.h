// Overlay files in the user's printer folder: page images that a job can print under or over its pages.
#pragma once

#include <windows.h>

struct OverlayFileEntry {
    OverlayFileEntry* pNext;  // found before this one
    OverlayFileEntry* pPrev;  // found after this one
    WCHAR wcFileName[260];
    WCHAR wcBitmapPath[260];  // the preview beside the file
    WCHAR wcComment[48];
    WORD usPaperId;
    WORD usNumber2;
    DWORD ulNumber3;
    WORD usNumber4;
};

// List the folder's overlay files that were made for the description, and answer how many there are. The caller frees
// the list.
SHORT ScanOverlayFiles(const WCHAR* folder, const WCHAR* extension, const WCHAR* descriptionPath, DWORD language,
                       OverlayFileEntry** list);
SHORT ScanXpsOverlayFiles(const WCHAR* folder, const WCHAR* extension, const WCHAR* descriptionPath,
                          OverlayFileEntry** list);
void FreeOverlayFileList(OverlayFileEntry* list);
