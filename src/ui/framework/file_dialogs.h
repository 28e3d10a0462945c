// The system's dialogs in which the user chooses a file.
//
//     AskForFileToOpen(page, 255, {.filter = TEXT("Catalogues|*.cat|All files|*.*|"), .folder = TEXT("C:\\")})
#pragma once

#include <optional>

#include "pal/text.h"

// What is empty is left to the system.
struct FileDialogOptions {
    WideText filter = {};            // pairs of a name and its patterns, with "|" between all; the first is selected
    WideText folder = {};            // where the dialog starts
    WideText defaultExtension = {};  // without the point
};

// None when the user cancels, or when the path has more characters than that.
std::optional<WideText> AskForFileToOpen(HWND owner, DWORD longestPath, const FileDialogOptions& options = {});
// Asks before an existing file is chosen.
std::optional<WideText> AskForFileToSave(HWND owner, DWORD longestPath, const FileDialogOptions& options = {});
