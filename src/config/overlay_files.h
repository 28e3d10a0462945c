// Overlay files in the user's printer folder: page images that a job can print under or over its pages. Each carries a
// tag that names the printer description for which it was made.
#pragma once

#include <vector>

#include "pal/text.h"

struct OverlayFileEntry {
    WCHAR wcFileName[260];    // without its folder
    WCHAR wcBitmapPath[260];  // the preview beside the file
    WCHAR wcComment[48];
    WORD usPaperId;
    WORD usNumber2;
    DWORD ulNumber3;
    WORD usNumber4;
};

// The folder's overlay files for this description, the one found last in front. The extension has no dot. The language
// is that of ConfigGetPdlType; files of the XPS pipeline have another tag.
std::vector<OverlayFileEntry> ScanOverlayFiles(WideView folder, WideView extension, WideView descriptionPath,
                                               DWORD language);
std::vector<OverlayFileEntry> ScanXpsOverlayFiles(WideView folder, WideView extension, WideView descriptionPath);
