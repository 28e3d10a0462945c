/*
 * Runs a modal dialog around a request that the caller owns. The request's address comes in as the
 * init parameter, is kept in the window's user data from WM_INITDIALOG on, and is read back from
 * there for each later message. Edits of the name switch the OK button, and OK copies the text
 * into the request. A help popup leaves a mark in the request, by which the dialog knows on its
 * way out whether help has to be closed.
 */
#include "legacy/overlays/overlay_name_dialog.h"

#include "ids/header_footer_page.h"
#include "ids/strings.h"
#include "legacy/common/popup_help.h"
#include "pal/guard.h"
#include "pal/module.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/framework/help.h"
#include "ui/framework/help_tables.h"

// The dialog's user data is the request. So of a Dialog it uses only the controls, and nothing that looks for a sheet.
namespace {

WideText StringOf(const OverlayNameRequest& request, UINT id) {
    // Zeroed, so a string that cannot be loaded gives an empty text. Longer strings are cut at 260
    // characters.
    WCHAR text[261] = {};
    LoadStringW(request.hResources, id, text, std::size(text));
    return text;
}

// Runs at the start and after each edit. The default button moves along with the state, so Enter
// never lands on a disabled OK: with an empty name it cancels.
void EnableOk(Dialog dialog) {
    const bool hasName = !dialog[IDC_OVERLAY_NAME].text().empty();
    dialog[IDC_OVERLAY_NAME_OK].enable(hasName);
    dialog.setDefaultButton(hasName ? IDC_OVERLAY_NAME_OK : IDC_OVERLAY_NAME_CANCEL);
}

void OnInit(Dialog dialog, const OverlayNameRequest& request) {
    SetWindowTextW(dialog, StringOf(request, IDS_OVERLAY_NAME_TITLE).c_str());
    dialog[IDC_OVERLAY_NAME_LABEL].setText(StringOf(request, IDC_OVERLAY_INFO_NAME_LABEL) + TEXT(":"));
    dialog[IDC_OVERLAY_NAME_FILE_LABEL].setText(StringOf(request, IDC_OVERLAY_INFO_FILE_LABEL) + TEXT(":"));
    dialog[IDC_OVERLAY_NAME_OK].setText(StringOf(request, IDS_OK));
    dialog[IDC_OVERLAY_NAME_CANCEL].setText(StringOf(request, IDS_CANCEL));
    dialog[IDC_OVERLAY_NAME].limitText(static_cast<DWORD>(std::size(request.name)));
    dialog[IDC_OVERLAY_NAME_FILE].setText(request.fileName);
    EnableOk(dialog);
    dialog[IDC_OVERLAY_NAME].focus();
    UiCenterWindowInParent(dialog, kCentered, DialogTop::raised);
}

bool OnCommand(Dialog dialog, OverlayNameRequest& request, WPARAM command) {
    switch (LOWORD(command)) {
        case IDC_OVERLAY_NAME:
            if (HIWORD(command) == EN_CHANGE) EnableOk(dialog);
            return true;
        case IDC_OVERLAY_NAME_FILE:
            // The file name is only for show, so focus that lands on it goes back to the name.
            if (HIWORD(command) == EN_SETFOCUS) dialog[IDC_OVERLAY_NAME].focus();
            return true;
        case IDC_OVERLAY_NAME_OK:
            SetFieldText(request.name, dialog[IDC_OVERLAY_NAME].text());
            dialog.end(kDialogAccepted);
            return true;
        case IDC_OVERLAY_NAME_CANCEL:
        // Esc and the close box arrive as IDCANCEL, the button under its own id.
        case IDCANCEL:
            dialog.end(kDialogCancelled);
            return true;
    }
    return false;
}

void ShowPopup(OverlayNameRequest& request, HANDLE control, UINT command) {
    // The part after the two colons names a text file inside the compiled help file.
    const WideText file = request.helpFile + TEXT("::/popup.txt");
    const std::vector<DWORD> pairs = HelpPopupIdsWith(kOlderPopupHelp);
    UiHtmlHelp(static_cast<HWND>(control), file.c_str(), command, reinterpret_cast<DWORD_PTR>(pairs.data()));
    request.helpShown = true;
}

bool OnMessage(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    if (message == WM_INITDIALOG) SetWindowLongPtrW(dialog, DWLP_USER, lParam);
    auto* const request = reinterpret_cast<OverlayNameRequest*>(GetWindowLongPtrW(dialog, DWLP_USER));
    // Messages that come before WM_INITDIALOG, such as WM_SETFONT, find no request yet and are
    // left to the system.
    if (!request) return false;
    switch (message) {
        case WM_INITDIALOG:
            OnInit(dialog, *request);
            // Ends in the false below, which keeps the dialog manager from moving the focus that
            // OnInit has set.
            break;
        case WM_COMMAND:
            return OnCommand(dialog, *request, wParam);
        case WM_HELP:
            ShowPopup(*request, reinterpret_cast<const HELPINFO*>(lParam)->hItemHandle, HH_TP_HELP_WM_HELP);
            return true;
        case WM_CONTEXTMENU:
            ShowPopup(*request, reinterpret_cast<HWND>(wParam), HH_TP_HELP_CONTEXTMENU);
            return true;
        case WM_DESTROY:
            // This closes all help windows of the program, so it is left out when this dialog
            // opened none.
            if (request->helpShown) UiHtmlHelp(nullptr, nullptr, HH_CLOSE_ALL, 0);
            break;
    }
    return false;
}

INT_PTR CALLBACK OverlayNameDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    return Guarded(false, [&] { return OnMessage(dialog, message, wParam, lParam); });
}

}  // namespace

bool AskForOverlayName(HWND owner, OverlayNameRequest& request) {
    const ActivationScope scope;
    // Returns only after the dialog has ended, so the request outlives the pointer to it in the
    // window.
    return DialogBoxParamW(request.hResources, MAKEINTRESOURCEW(IDD_OVERLAY_NAME), owner, OverlayNameDialogProc,
                           reinterpret_cast<LPARAM>(&request)) == kDialogAccepted;
}
