#include "ui/framework/file_dialogs.h"

std::optional<WideText> AskForFileToOpen(HWND owner, DWORD longestPath) {
    WideText path(longestPath + 1, 0);
    OPENFILENAMEW request = {};
    request.lStructSize = sizeof request;
    request.hwndOwner = owner;
    request.nFilterIndex = 1;
    request.lpstrFile = path.data();
    request.nMaxFile = static_cast<DWORD>(path.size());
    if (!GetOpenFileNameW(&request)) return std::nullopt;
    return path.c_str();
}
