#include "legacy/color/color_profile_dialog.h"

#include <algorithm>

#include "ids/color_page.h"
#include "ids/dialogs.h"
#include "ids/strings.h"
#include "ids/ticket_texts.h"
#include "ui/framework/controls/lists.h"
#include "ui/framework/file_dialogs.h"
#include "ui/framework/routing.h"

namespace {

constexpr ComboRow ProfileChoiceTable[] = {
    {kAlways, IDS_COLOR_FILE_STANDARD, ProfileChoice::builtIn},
    {kAlways, IDS_PT_PS_NONE, ProfileChoice::none},
    {kAlways, IDS_COLOR_FILE_OWN, ProfileChoice::usersFile},
};
constexpr ComboRow ScreenChoiceTable[] = {
    {kAlways, IDS_COLOR_FILE_STANDARD, ScreenChoice::builtIn},
    {kAlways, IDS_COLOR_FILE_OWN, ScreenChoice::usersFile},
};

// The profile or the screen, and its part of the dialog.
struct ColorFile {
    int group, combo, label, edit, browse;
    std::span<const ComboRow> choices;  // the last one is the user's file
    SHORT DevmodeExtension::*choice;
    WideText SheetContext::*name;
    WideText SheetContext::*savedName;
    const WCHAR* filter;

    bool isUsersFile(LONG value) const { return value == choices.back().data; }
};
constexpr ColorFile kColorFiles[] = {
    {IDC_PROFILE_GROUP, IDC_PROFILE_CHOICE, IDC_PROFILE_FILE_LABEL, IDC_PROFILE_FILE, IDC_PROFILE_BROWSE,
     ProfileChoiceTable, &DevmodeExtension::sProfile, &SheetContext::profileFile, &SheetContext::savedProfileFile,
     TEXT("Vorn Chromaterra and ICC Profiles|*.cw;*.icm;*.icc|")},
    {IDC_SCREEN_GROUP, IDC_SCREEN_CHOICE, IDC_SCREEN_FILE_LABEL, IDC_SCREEN_FILE, IDC_SCREEN_BROWSE, ScreenChoiceTable,
     &DevmodeExtension::sScreen, &SheetContext::screenFile, &SheetContext::savedScreenFile,
     TEXT("Vorn Screens|*.hft|")},
};

void EnableFileName(Dialog dialog, const ColorFile& file) {
    const bool isUsersFile = file.isUsersFile(dialog.comboBox(file.combo).selectedData());
    dialog.enable({file.label, file.edit, file.browse}, isUsersFile && !dialog.sheet().noPermission);
}

void ColorProfileDialogInit(Dialog dialog) {
    dialog.centerOnSheet();
    dialog.setTitle(IDS_PROFILE_TITLE);
    dialog.setTexts({{IDC_PROFILE_OK, IDS_OK}, {IDC_CANCEL, IDS_CANCEL}});
    for (const ColorFile& file : kColorFiles) {
        dialog.setOwnTexts({file.group});
        dialog.setOwnLabels({file.label});
        dialog[file.browse].setText(dialog.plainString(IDS_COLOR_FILE_BROWSE));  // two cannot have one access key
        UiFillComboFromTable(dialog, file.combo, file.choices);
        dialog.comboBox(file.combo).selectData(dialog.devmode().priv.extension.*file.choice);
        dialog[file.combo].enable(!dialog.sheet().noPermission);
        dialog[file.edit].limitText(MAX_PATH - 1);
        dialog[file.edit].setText(dialog.sheet().*file.name);
        EnableFileName(dialog, file);
    }
}

void Browse(Dialog dialog, const ColorFile& file) {
    constexpr DWORD kLongestChosenPath = 199;
    const FileDialogOptions options = {.filter = file.filter + dialog.plainString(IDS_FILTER_ALL_FILES) + TEXT("|*.*"),
                                       .folder = TEXT("C:\\"),
                                       .defaultExtension = TEXT("*")};
    if (const auto path = AskForFileToOpen(dialog, kLongestChosenPath, options)) dialog[file.edit].setText(*path);
}

void OnOk(Dialog dialog) {
    for (const ColorFile& file : kColorFiles) {
        const LONG choice = dialog.comboBox(file.combo).selectedData();
        dialog.devmode().priv.extension.*file.choice = static_cast<SHORT>(choice);
        dialog.sheet().*file.name = file.isUsersFile(choice) ? dialog[file.edit].text() : WideText();
    }
    dialog.end(TRUE);
}

bool ColorProfileDialogCommand(Dialog dialog, WPARAM wParam, LPARAM) {
    for (const ColorFile& file : kColorFiles) {
        if (wParam == MAKEWPARAM(file.combo, CBN_SELCHANGE)) EnableFileName(dialog, file);
        if (wParam == MAKEWPARAM(file.browse, BN_CLICKED)) Browse(dialog, file);
    }
    if (LOWORD(wParam) != IDC_PROFILE_OK) return false;
    OnOk(dialog);
    return true;
}

INT_PTR CALLBACK ColorProfileDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr DialogRouting routing = {.onInit = ColorProfileDialogInit,
                                              .onCommand = ColorProfileDialogCommand,
                                              .cancelButton = IDC_CANCEL,
                                              .cancelResult = FALSE};
    return RouteDialogMessage(routing, dialog, message, wParam, lParam);
}

}  // namespace

bool AskForColorFiles(Dialog page) { return RunModalDialog(page, IDD_COLOR_PROFILE, ColorProfileDialogProc) == TRUE; }

bool ColorFilesDiffer(const SheetContext& sheet) {
    return std::ranges::any_of(kColorFiles, [&](const ColorFile& file) {
        const SHORT choice = sheet.devmode->priv.extension.*file.choice;
        return choice != sheet.savedDevmode.priv.extension.*file.choice ||
               (file.isUsersFile(choice) && !EqualIgnoringCase(sheet.*file.name, sheet.*file.savedName));
    });
}
