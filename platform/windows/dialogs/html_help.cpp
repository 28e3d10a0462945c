/*
 * Answers calls of HTML Help by writing them down. The library table offers both entry points;
 * htmlHelpW converts the file name and passes on to htmlHelpA, which looks up popup ids and stores
 * the request through recordHelp.
 */
#include "windows/dialogs/html_help.h"

#include <htmlhelp.h>

#include "kernel/computer.h"
#include "modules/system_library.h"
#include "text/utf8.h"

namespace platform {
namespace {

std::vector<HelpRequest> requests;

const Resident forgetting([] {}, [] { requests.clear(); });

// The table holds pairs of control id and help id, up to a control id of 0: in {5, 100, 7, 200,
// 0}, control 7 gives 200.
DWORD helpIdOf(int control, const DWORD* pairs) {
    for (; pairs && pairs[0] != 0; pairs += 2)
        if (pairs[0] == static_cast<DWORD>(control)) return pairs[1];
    return 0;
}

// The caller's own window stands for the help window.
HWND WINAPI htmlHelpA(HWND caller, LPCSTR file, UINT command, DWORD_PTR data) {
    HelpRequest request = {command, file ? file : ""};
    if (command == HH_TP_HELP_WM_HELP || command == HH_TP_HELP_CONTEXTMENU) {
        request.control = GetDlgCtrlID(caller);
        request.helpId = helpIdOf(request.control, reinterpret_cast<const DWORD*>(data));
    }
    recordHelp(std::move(request));
    return command == HH_CLOSE_ALL ? nullptr : caller;
}

HWND WINAPI htmlHelpW(HWND caller, LPCWSTR file, UINT command, DWORD_PTR data) {
    // The converted text lives until the call returns, which suffices because the request keeps a
    // copy.
    return htmlHelpA(caller, file ? utf8(file).c_str() : nullptr, command, data);
}

const SystemLibrary control(u"hhctrl.ocx", {{"HtmlHelpA", 14, reinterpret_cast<void*>(htmlHelpA)},
                                            {"HtmlHelpW", 15, reinterpret_cast<void*>(htmlHelpW)}});

}  // namespace

std::vector<HelpRequest> helpRequests() { return requests; }

void recordHelp(HelpRequest request) { requests.push_back(std::move(request)); }

}  // namespace platform
