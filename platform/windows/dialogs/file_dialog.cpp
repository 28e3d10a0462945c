/*
 * Asks for the path of a file in a modal dialog that is described in code. askForFile notes the
 * request and runs the dialog; its handler makes a full path of the typed text with pathOf, and
 * accepts decides whether the dialog may close with it. A refused name leaves the dialog open for
 * another try. The caller's structure is filled only after the dialog has ended with IDOK.
 */
#include "windows/dialogs/file_dialog.h"

#include <commdlg.h>

#include "files/path.h"
#include "kernel/computer.h"
#include "kernel/faults.h"
#include "text/buffers.h"
#include "text/utf8.h"
#include "windows/dialogs/dialog.h"
#include "windows/messages.h"

using namespace platform;

namespace {

constexpr int kFileName = 1148;

std::vector<ShownFileDialog> shown;

const Resident forgetting([] {}, [] { shown.clear(); });

std::vector<std::string> textsOf(LPCWSTR filter) {
    std::vector<std::string> texts;
    // The filter is a row of zero-terminated texts that ends with an empty one, so each step goes
    // past a text and its zero.
    for (; filter && *filter; filter += std::u16string_view(filter).size() + 1)
        texts.push_back(utf8(filter));
    return texts;
}

// Empty when Windows refuses the name.
std::u16string pathOf(std::u16string name, const OPENFILENAMEW& request) {
    if (name.empty()) return {};
    const size_t lastSign = name.find_last_of(u"\\/.");
    const std::u16string_view extension = request.lpstrDefExt ? request.lpstrDefExt : u"*";
    // The extension is added only when the last part of the path has no dot: "a.b\c" with "txt"
    // becomes "a.b\c.txt", but "c.doc" stays. Without a default extension the "*" prevents any
    // addition.
    if (extension != u"*" && (lastSign == name.npos || name[lastSign] != u'.')) name.append(u".").append(extension);
    const bool isRelative = name.find(u':') == name.npos && name[0] != u'\\' && name[0] != u'/';
    const bool hasFolder = request.lpstrInitialDir && *request.lpstrInitialDir;
    return fullPath(isRelative && hasFolder ? request.lpstrInitialDir + (u"\\" + name) : name);
}

// Without flags the dialog takes any valid name.
bool accepts(HWND dialog, const std::u16string& path, DWORD flags, bool saves) {
    const auto refuse = [&](const std::u16string& reason) {
        MessageBoxW(dialog, reason.c_str(), saves ? u"Save As" : u"Open", MB_OK | MB_ICONWARNING);
        return false;
    };
    if (path.empty()) return refuse(u"The file name is not valid.");
    // Zero means that the file exists; the other values tell a missing folder from a missing file.
    const DWORD missing = realPath(path).error;
    if (missing == ERROR_PATH_NOT_FOUND && (flags & OFN_PATHMUSTEXIST)) return refuse(path + u"\nPath does not exist.");
    if (missing && !saves && (flags & OFN_FILEMUSTEXIST)) return refuse(path + u"\nFile not found.");
    // Only an existing file that is about to be saved over leads to the question. A new name is
    // taken at once.
    if (missing || !saves || !(flags & OFN_OVERWRITEPROMPT)) return true;
    const std::u16string question = path + u" already exists.\nDo you want to replace it?";
    return MessageBoxW(dialog, question.c_str(), u"Confirm Save As", MB_YESNO | MB_ICONWARNING) == IDYES;
}

BOOL askForFile(OPENFILENAMEW& request, bool saves) {
    if (request.lStructSize != sizeof request || !request.lpstrFile) return FALSE;
    // Noted before the dialog runs, so cancelled dialogs are in the list too.
    shown.push_back({saves, textsOf(request.lpstrFilter), request.lpstrInitialDir ? utf8(request.lpstrInitialDir) : "",
                     request.Flags});
    const WCHAR* const usualTitle = saves ? u"Save As" : u"Open";
    const DialogTemplate description = {
        request.lpstrTitle ? request.lpstrTitle : usualTitle,
        {0, 0, 260, 55},
        {labelAt({7, 9, 40, 8}, u"File &name:"), editAt({51, 7, 202, 13}, kFileName, request.lpstrFile),
         buttonAt({149, 34, 50, 14}, IDOK, saves ? u"&Save" : u"&Open", BS_DEFPUSHBUTTON),
         buttonAt({203, 34, 50, 14}, IDCANCEL, u"Cancel")}};

    std::u16string path;
    const INT_PTR button = runModalDialog(description, request.hwndOwner, [&](HWND dialog, int id) {
        path = pathOf(textOfControl(dialog, kFileName), request);
        // Cancel is tested first, so that it closes the dialog without any complaint about the
        // name.
        if (id == IDCANCEL || accepts(dialog, path, request.Flags, saves)) EndDialog(dialog, id);
    });
    if (button != IDOK) return FALSE;
    // The backslash stays at the end, so that "C:\a.txt" gives the root "C:\" and not "C:", which
    // means the current folder of that drive.
    SetCurrentDirectoryW(path.substr(0, path.rfind(u'\\') + 1).c_str());
    // The closing zero needs a place too: a buffer of 260 takes at most 259 characters.
    if (path.size() >= request.nMaxFile) return FALSE;
    copyText(path, request.lpstrFile, request.nMaxFile);
    // The index of the name within the path: 5 for "C:\a\b.txt".
    request.nFileOffset = static_cast<WORD>(path.rfind(u'\\') + 1);
    return TRUE;
}

}  // namespace

std::vector<ShownFileDialog> platform::shownFileDialogs() { return shown; }

BOOL WINAPI GetOpenFileNameW(LPOPENFILENAMEW request) {
    // A planned fault is asked for first, and then no dialog is noted or shown.
    return !plannedFault("GetOpenFileNameW") && askForFile(*request, false);
}

BOOL WINAPI GetSaveFileNameW(LPOPENFILENAMEW request) {
    return !plannedFault("GetSaveFileNameW") && askForFile(*request, true);
}
