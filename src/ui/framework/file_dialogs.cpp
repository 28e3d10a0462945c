#include "ui/framework/file_dialogs.h"

#include <algorithm>

namespace {

LPCWSTR TextOrNull(const WideText& text) { return text.empty() ? nullptr : text.c_str(); }

// The system wants every text of a filter null-terminated, and an empty one after the last.
WideText SystemFilter(WideText filter) {
    if (!filter.empty() && !filter.ends_with('|')) filter += '|';
    std::ranges::replace(filter, WCHAR{'|'}, WCHAR{0});
    return filter;
}

WideText CurrentFolder() {
    WideText folder(GetCurrentDirectoryW(0, nullptr), 0);
    folder.resize(GetCurrentDirectoryW(static_cast<DWORD>(folder.size()), folder.data()));
    return folder;
}

std::optional<WideText> AskForFile(decltype(&GetOpenFileNameW) showDialog, HWND owner, DWORD longestPath,
                                   const FileDialogOptions& options, DWORD flags = 0) {
    const WideText filter = SystemFilter(options.filter);
    WideText path(longestPath + 1, 0);
    OPENFILENAMEW request = {};
    request.lStructSize = sizeof request;
    request.hwndOwner = owner;
    request.lpstrFilter = TextOrNull(filter);
    request.nFilterIndex = 1;
    request.lpstrFile = path.data();
    request.nMaxFile = static_cast<DWORD>(path.size());
    request.lpstrInitialDir = TextOrNull(options.folder);
    request.lpstrDefExt = TextOrNull(options.defaultExtension);
    request.Flags = flags;

    // The dialog takes the program along to the folder where the user looks. OFN_NOCHANGEDIR does not hold when a file
    // is opened.
    const WideText folder = CurrentFolder();
    const bool chosen = showDialog(&request);
    SetCurrentDirectoryW(folder.c_str());
    if (!chosen) return std::nullopt;
    return path.c_str();
}

}  // namespace

std::optional<WideText> AskForFileToOpen(HWND owner, DWORD longestPath, const FileDialogOptions& options) {
    return AskForFile(GetOpenFileNameW, owner, longestPath, options);
}

std::optional<WideText> AskForFileToSave(HWND owner, DWORD longestPath, const FileDialogOptions& options) {
    return AskForFile(GetSaveFileNameW, owner, longestPath, options, OFN_OVERWRITEPROMPT);
}
