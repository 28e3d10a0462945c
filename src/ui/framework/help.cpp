/*
 * Shows help topics in a window and short help texts in popups through the HTML Help control,
 * which is loaded at the first call and not linked. Topics and popups both pass through ShowHelp,
 * which builds the path inside the help file and sets a mark in the sheet. PageCloseHelp asks for
 * the windows to be closed only if it finds that mark. Where the control or its function is
 * missing, the calls do nothing and return null.
 */
#include "ui/framework/help.h"

#include "config/config_language.h"
#include "config/config_texts.h"
#include "ids/help.h"
#include "ui/framework/help_tables.h"

namespace {

constexpr WORD kHtmlHelpA = 14, kHtmlHelpW = 15;  // the ordinals under which the control exports them

// The control stays loaded: its windows may outlive the sheet.
FARPROC FindHtmlHelpFunction(WORD ordinal) {
    // The registered path is tried first. The plain name is the fallback, both when nothing is
    // registered and when the registered file does not load.
    const WideText registered = FromAnsi(HtmlHelpFindControl());
    HMODULE control = registered.empty() ? nullptr : LoadLibraryW(registered.c_str());
    if (!control) control = LoadLibraryW(TEXT("hhctrl.ocx"));
    return control ? GetProcAddress(control, MAKEINTRESOURCEA(ordinal)) : nullptr;
}

// The function is looked for once in a process, also when it is missing.
template <WORD ordinal, typename Unit>
HWND CallHtmlHelp(HWND caller, const Unit* file, UINT command, DWORD_PTR data) {
    using Function = HWND(WINAPI*)(HWND, const Unit*, UINT, DWORD_PTR);
    // Each instantiation has a static of its own, so the wide and the ANSI function are looked up
    // separately.
    static const auto function = reinterpret_cast<Function>(reinterpret_cast<void*>(FindHtmlHelpFunction(ordinal)));
    return function ? function(caller, file, command, data) : nullptr;
}

void ShowHelp(Dialog page, HWND caller, const WideText& nameInFile, UINT command, DWORD_PTR data) {
    WCHAR path[MAX_PATH];
    // A page or text inside a compiled help file is addressed as file, "::/" and name: C:\a.chm
    // gives C:\a.chm::/popup.txt.
    SetFieldText(path, ConfigGetHelpFilePath(page.config()) + TEXT("::/") + nameInFile);
    UiHtmlHelp(caller, path, command, data);
    page.sheet().helpShown = true;
}

void ShowPopup(Dialog page, HWND control, UINT command) {
    // HTML Help gets only the address of these pairs, so the vector must live until ShowHelp has
    // returned.
    const std::vector<DWORD> pairs = HelpPopupIdsWith(page.sheet().popupHelp);
    ShowHelp(page, control, TEXT("popup.txt"), command, reinterpret_cast<DWORD_PTR>(pairs.data()));
}

bool IsEnabledAt(const Control& control, LPARAM position) {
    return control.isEnabled() && control.contains(PointOf(position));
}

}  // namespace

void PageShowHelpTopic(Dialog page, DWORD topic) {
    if (topic == IDH_WATERMARK_PAGE && page.devmode().priv.ulColorMode == ColorMode::optional)
        topic = IDH_COLOR_WATERMARK_PAGE;
    if (topic == IDH_COLOR_PAGE && ConfigIsImageOutput(page.config())) topic = IDH_IMAGE_COLOR_PAGE;
    ShowHelp(page, page, WideText(PageLookupHelpTopicName(topic)) + TEXT(".htm"), HH_DISPLAY_TOPIC, 0);
}

void PageOnHelp(Dialog page, const HELPINFO& information) {
    ShowPopup(page, static_cast<HWND>(information.hItemHandle), HH_TP_HELP_WM_HELP);
}

bool PageOnContextMenu(Dialog page, HWND clicked) {
    // Labels usually have the id -1, and 0 means that the window has none. Neither can be the key
    // of a popup text.
    if (GetDlgCtrlID(clicked) <= 0) return false;
    ShowPopup(page, clicked, HH_TP_HELP_CONTEXTMENU);
    return true;
}

void PageCloseHelp(Dialog page) {
    // Several pages of one sheet may come here. The mark is cleared as it is read, so only the
    // first of them closes the windows.
    if (std::exchange(page.sheet().helpShown, false)) UiHtmlHelp(nullptr, nullptr, HH_CLOSE_ALL, 0);
}

void PageSetHelpCursor(Dialog page, LPARAM position, int id) {
    if (IsEnabledAt(page[id], position)) SetCursor(page.sheet().helpCursor);
}

void PageShowControlPopupHelp(Dialog page, LPARAM position, int id) {
    if (!IsEnabledAt(page[id], position)) return;
    ShowPopup(page, page[id].window(), HH_TP_HELP_WM_HELP);
    PageSetHelpCursor(page, position, id);
}

HWND UiHtmlHelp(HWND caller, const WCHAR* file, UINT command, DWORD_PTR data) {
    return CallHtmlHelp<kHtmlHelpW>(caller, file, command, data);
}

HWND UiHtmlHelpA(HWND caller, const char* file, UINT command, DWORD_PTR data) {
    return CallHtmlHelp<kHtmlHelpA>(caller, file, command, data);
}

std::string HtmlHelpFindControl() {
    constexpr const char* kServer = "CLSID\\{ADB880A6-D8FF-11CF-9377-00AA003B7A11}\\InprocServer32";
    RegistryKey key;
    if (RegOpenKeyExA(HKEY_CLASSES_ROOT, kServer, 0, KEY_QUERY_VALUE, key.out()) != ERROR_SUCCESS) return {};
    char path[MAX_PATH + 1] = {};  // the value may lack its terminator
    // One less than the buffer holds: a value that fills all 260 bytes still ends at the zero
    // behind it. A longer one fails with ERROR_MORE_DATA and counts as none.
    DWORD size = MAX_PATH;
    const LONG status = RegQueryValueExA(key.get(), "", nullptr, nullptr, reinterpret_cast<BYTE*>(path), &size);
    return status == ERROR_SUCCESS ? path : "";
}
