#include "ui/pages/fonts/fonts_page.h"

#include <utility>

#include "config/store/printer_access.h"
#include "config/store/printer_data_store.h"
#include "driver/install/font_substitution.h"
#include "ids/fonts_page.h"
#include "ids/help.h"
#include "ids/page_texts.h"
#include "ids/strings.h"
#include "pal/programs.h"
#include "ui/framework/messages.h"
#include "ui/framework/routing.h"
#include "ui/framework/sheet_pages.h"
#include "ui/pages/fonts/font_pair_dialog.h"

namespace {

constexpr const WCHAR* kUsualFontManager = TEXT("C:\\Program Files\\Quillane\\Font Manager\\FontManager.exe");

struct FontsState {
    bool readOnly = false;
    FontPairs snapshot;  // the list as it was last saved
};

ItemList List(Dialog page) { return page.listBox(IDC_FONTS_LIST); }
bool IsReadOnly(Dialog page) { return page.state<FontsState>().readOnly; }

FontPairs PairsInList(Dialog page) {
    FontPairs pairs;
    for (int index = 0; index < List(page).count(); ++index)
        pairs.push_back(FontPair::of(List(page).itemText(index)));
    return pairs;
}

void FontSubstitutionFillList(Dialog page, WideView table) {
    List(page).clear();
    for (const FontPair& pair : ListedFontPairs(table, page.config(), page.sheet().screenFonts))
        List(page).add(pair.text());
}

void FontSubstitutionSnapshot(Dialog page) { page.state<FontsState>().snapshot = PairsInList(page); }
bool IsListChanged(Dialog page) { return PairsInList(page) != page.state<FontsState>().snapshot; }

// What the check box stands for. The device sheet has none and leaves the setting alone.
DWORD ChosenFontCount(Dialog page) {
    if (page.sheet().isDeviceSheet) return page.devmode().priv.ulNumResFonts;
    return page[IDC_FONTS_USE].isChecked() ? ConfigGetDeviceFontCount(page.config()) : 0;
}

void FontSubstitutionPageCheckChanged(Dialog page) {
    page.setChanged(ChosenFontCount(page) != page.devmode().priv.ulNumResFonts || IsListChanged(page));
}

void EnableControls(Dialog page) {
    const bool isInUse = page.sheet().isDeviceSheet || page[IDC_FONTS_USE].isChecked();
    const bool isEditable = isInUse && !IsReadOnly(page);
    page.enable({IDC_FONTS_LIST_LABEL, IDC_FONTS_LIST, IDC_FONTS_HINT}, isInUse);
    page.enable({IDC_FONTS_NEW, IDC_FONTS_DEFAULTS}, isEditable);
    page.enable({IDC_FONTS_EDIT, IDC_FONTS_DELETE}, isEditable && List(page).selection() != ItemList::kNone);
}

// The list takes the place of the buttons, and the hint says why.
void MakeReadOnly(Dialog page) {
    if (std::exchange(page.state<FontsState>().readOnly, true)) return;
    page.offer({IDC_FONTS_NEW, IDC_FONTS_EDIT, IDC_FONTS_DELETE, IDC_FONTS_DEFAULTS}, false);
    RECT bounds = List(page).bounds();
    bounds.right += (bounds.right - bounds.left) / 2;
    List(page).setBounds(bounds);
    const DWORD reason = page.sheet().accessDenied ? IDS_FONTS_NOT_ALLOWED : IDS_FONTS_UNREAD;
    page[IDC_FONTS_HINT].setText(page.string(IDC_FONTS_HINT) + TEXT("\r\n") + page.string(reason));
}

void FontSubstitutionSave(Dialog page) {
    SheetContext& sheet = page.sheet();
    const WideText table = FontTableOf(PairsInList(page), sheet.fontSubstitutions, page.config(), sheet.screenFonts);
    if (PrinterDataWriteFontSubs(sheet.hPrinter, table, false) == ERROR_SUCCESS) {
        sheet.fontSubstitutions = table;
    } else if (IsListChanged(page)) {
        UiShowErrorMessage(page, page.config(), IDS_PAGE_FONTS, IDS_FONTS_NOT_SAVED);
        FontSubstitutionFillList(page, sheet.fontSubstitutions);
        EnableControls(page);
    }
    FontSubstitutionSnapshot(page);
}

void FontSubstitutionPageApply(Dialog page) {
    if (!page.isChanged()) return;
    page.devmode().priv.ulNumResFonts = ChosenFontCount(page);
    if (!IsReadOnly(page)) FontSubstitutionSave(page);
    SheetApplyPage(page.sheet(), Slot::fonts);
}

// The buttons

void ReturnToList(Dialog page, int selection) {
    List(page).select(selection);
    List(page).focus();
}

void AddEntry(Dialog page) {
    const ItemList list = List(page);
    const std::optional<FontPair> pair = AskForFontPair(page);
    if (!pair) return list.focus();
    const int former = list.findPrefix(FontPair{pair->systemFont, {}}.text());
    if (former != ItemList::kNone) list.remove(former);
    ReturnToList(page, list.insert(former, pair->text()));
}

void FontSubstitutionEditEntry(Dialog page) {
    const ItemList list = List(page);
    const int index = list.selection();
    if (index == ItemList::kNone) return;
    if (const std::optional<FontPair> pair = AskForFontPair(page, FontPair::of(list.itemText(index)))) {
        list.remove(index);
        list.insert(index, pair->text());
    }
    ReturnToList(page, index);
}

void DeleteEntry(Dialog page) {
    List(page).remove(List(page).selection());
    ReturnToList(page, 0);
}

// A sheet's configuration lacks the substitutions that the description proposes.
void RestoreDefaults(Dialog page) {
    const OwnedConfiguration described(ConfigCreate(page.sheet().hPrinter, ConfigModePrinterEvents));
    if (!described) return;
    FontSubstitutionFillList(page, BuildFontSubstitutionTable(*described, true));
    ReturnToList(page, 0);
}

// It is a program of its own, which need not be installed.
void StartFontManager(HANDLE printer) {
    WideText path = FindDriverFile(printer, TEXT("FontManager"));
    if (path.empty()) path = kUsualFontManager;
    const size_t backslash = path.rfind('\\');
    const WideText folder = backslash == path.npos ? WideText() : path.substr(0, backslash);
    StartProgram(
        {.program = path, .commandLine = WideText(FileNameOf(path)), .folder = folder, .flags = DETACHED_PROCESS});
}

void OnCommand(Dialog page, WPARAM command) {
    switch (command) {
        case MAKEWPARAM(IDC_FONTS_USE, BN_CLICKED):
            return List(page).select(page[IDC_FONTS_USE].isChecked() ? 0 : ItemList::kNone);
        case MAKEWPARAM(IDC_FONTS_NEW, BN_CLICKED):
            return AddEntry(page);
        case MAKEWPARAM(IDC_FONTS_EDIT, BN_CLICKED):
        case MAKEWPARAM(IDC_FONTS_LIST, LBN_DBLCLK):
            if (!IsReadOnly(page)) FontSubstitutionEditEntry(page);
            return;
        case MAKEWPARAM(IDC_FONTS_DELETE, BN_CLICKED):
            return DeleteEntry(page);
        case MAKEWPARAM(IDC_FONTS_DEFAULTS, BN_CLICKED):
            return RestoreDefaults(page);
        case MAKEWPARAM(IDC_FONTS_MANAGER, BN_CLICKED):
            return StartFontManager(page.sheet().hPrinter);
    }
}

}  // namespace

void FontSubstitutionPageInit(Dialog page) {
    page.setOwnTexts({IDC_FONTS_GROUP, IDC_FONTS_HINT, IDC_FONTS_MANAGER});
    page.setTexts({{IDC_FONTS_USE, IDS_FONTS_USE},
                   {IDC_FONTS_NEW, IDS_BUTTON_NEW},
                   {IDC_FONTS_EDIT, IDS_BUTTON_EDIT},
                   {IDC_FONTS_DELETE, IDS_BUTTON_DELETE},
                   {IDC_FONTS_DEFAULTS, IDS_BUTTON_DEFAULTS}});
    page.setLabels({{IDC_FONTS_LIST_LABEL, IDS_FONTS_LIST}});

    SheetContext& sheet = page.sheet();
    const bool isInUse = page.devmode().priv.ulNumResFonts != 0;
    page[IDC_FONTS_USE].check(isInUse);
    if (sheet.accessDenied || sheet.fontSubstitutionsUnread) MakeReadOnly(page);
    FontSubstitutionFillList(page, sheet.fontSubstitutions);
    FontSubstitutionSnapshot(page);  // before the list gets the focus: its notification compares the two
    List(page).select(isInUse && sheet.accessGranted ? 0 : ItemList::kNone);
    EnableControls(page);
    if (List(page).isEnabled()) List(page).focus();
}

void FontSubstitutionPageCommand(Dialog page, WPARAM wParam, LPARAM) {
    OnCommand(page, wParam);
    EnableControls(page);
    FontSubstitutionPageCheckChanged(page);
}

INT_PTR CALLBACK FontSubstitutionPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr PageRouting routing = {
        .slot = Slot::fonts, .helpTopic = HELP_FONTS_PAGE, .onApply = FontSubstitutionPageApply};
    return RoutePageMessage(routing, page, message, wParam, lParam);
}
