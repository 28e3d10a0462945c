/*
 * Runs two modal dialogs that give back a name together with a path. Ask lends the dialog a local
 * SettingsFileChoice as its argument; the OK handler fills it and ends the dialog with kChosen,
 * and the caller gets nothing for any other result. The two dialog procedures only route messages
 * to an init and a command handler, which reach the sheet through the dialog. Both command
 * handlers leave OK and Cancel to OnButton.
 */
#include "ui/framework/settings_dialogs.h"

#include "config/config_texts.h"
#include "config/store/printer_access.h"
#include "ids/dialogs.h"
#include "ids/strings.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/framework/messages.h"
#include "ui/framework/routing.h"

namespace {

constexpr INT_PTR kCancelled = 0;
constexpr INT_PTR kChosen = 1;
constexpr DWORD kLongestName = 260;

std::optional<SettingsFileChoice> Ask(Dialog page, WORD templateId, DLGPROC procedure) {
    // Lives on this stack frame, which is enough because the dialog is modal and has ended before
    // the function returns.
    SettingsFileChoice choice;
    if (RunModalDialog(page, templateId, procedure, &choice) != kChosen) return std::nullopt;
    return choice;
}

void InitFrame(Dialog dialog, DWORD titleId) {
    dialog.setTitle(titleId);
    dialog.setTexts({{IDC_SETTINGS_NAME_LABEL, IDS_SETTINGS_NAME}, {IDC_OK, IDS_OK}, {IDC_CANCEL, IDS_CANCEL}});
    UiCenterWindowInParent(dialog, kCentered, DialogTop::highest);
}

// True tells the routing that the button was dealt with, also when onOk kept the dialog open.
// IDCANCEL arrives besides the dialog's own Cancel button because Windows sends it for Esc and the
// close box.
bool OnButton(Dialog dialog, WORD id, PageHandler onOk) {
    if (id == IDC_OK)
        onOk(dialog);
    else if (id == IDC_CANCEL || id == IDCANCEL)
        dialog.end(kCancelled);
    else
        return false;
    return true;
}

// Saving under a name

void SaveDialogInit(Dialog dialog) {
    InitFrame(dialog, IDS_SETTINGS_SAVE_TITLE);
    dialog[IDC_SETTINGS_NAME].limitText(kLongestName);
    // The name is still empty; the first EN_CHANGE with some text enables the button.
    dialog[IDC_OK].enable(false);
}

void SaveDialogOnOk(Dialog dialog) {
    const SheetContext& sheet = dialog.sheet();
    const WideText name = dialog[IDC_SETTINGS_NAME].text();
    // A name counts as used when the combo box on the settings page lists it. The dialog then
    // stays open with the focus on the name.
    if (PageInSlot(sheet, Slot::settings).comboBox(IDC_SAVED_SETTINGS).findText(name) != ItemList::kNone) {
        UiShowErrorMessage(dialog, *sheet.config, IDS_SETTINGS_NAME_USED_TITLE, IDS_SETTINGS_NAME_USED);
        dialog[IDC_SETTINGS_NAME].focus();
        return;
    }
    // The typed name has no part in the file name, so it may hold characters that a path forbids.
    const WideText file = UnusedFileName(sheet.userFolder, ConfigGetSettingsFileExt(*sheet.config));
    dialog.argument<SettingsFileChoice>() = {name, sheet.userFolder + TEXT("\\") + file};
    dialog.end(kChosen);
}

bool SaveDialogCommand(Dialog dialog, WPARAM wParam, LPARAM) {
    // The whole wParam is compared: control ID in the low word, notification code in the high
    // word. Other notifications of the name field end in OnButton, which returns false for them.
    if (wParam != MAKEWPARAM(IDC_SETTINGS_NAME, EN_CHANGE)) return OnButton(dialog, LOWORD(wParam), SaveDialogOnOk);
    const bool hasName = !dialog[IDC_SETTINGS_NAME].text().empty();
    dialog[IDC_OK].enable(hasName);
    // Enter presses the default button, so with an empty name it cancels instead of aiming at a
    // disabled OK.
    dialog.setDefaultButton(hasName ? IDC_OK : IDC_CANCEL);
    return true;
}

// Choosing a file

void LoadDialogInit(Dialog dialog) {
    InitFrame(dialog, IDS_SETTINGS_LOAD_TITLE);
    const std::vector<SavedSettingsEntry>& entries = dialog.sheet().savedSettings;
    const ItemList list = dialog.listBox(IDC_SETTINGS_LIST);
    // Each row carries the index into savedSettings as its data, because rows and entries drift
    // apart when an entry has no file. With a pathless entry 0, row 0 holds index 1.
    for (LONG index = 0; index < std::ssize(entries); ++index)
        if (!entries[index].path.empty()) list.add(entries[index].name, index);
    list.select(0);
    dialog[IDC_OK].enable(list.count() > 0);
}

void LoadDialogOnOk(Dialog dialog) {
    // The stored index, not the row; it is negative without a selection, and the dialog then stays
    // open. The index fits only while savedSettings is the same list that LoadDialogInit read.
    const LONG index = dialog.listBox(IDC_SETTINGS_LIST).selectedData();
    if (index < 0) return;
    const SavedSettingsEntry& entry = dialog.sheet().savedSettings.at(index);
    dialog.argument<SettingsFileChoice>() = {entry.name, entry.path};
    dialog.end(kChosen);
}

bool LoadDialogCommand(Dialog dialog, WPARAM wParam, LPARAM) {
    return OnButton(dialog, LOWORD(wParam), LoadDialogOnOk);
}

}  // namespace

std::optional<SettingsFileChoice> SettingsAskForName(Dialog page) {
    return Ask(page, IDD_SAVE_SETTINGS, SettingsSaveDlgProc);
}

std::optional<SettingsFileChoice> SettingsAskForFile(Dialog page) {
    return Ask(page, IDD_LOAD_SETTINGS, SettingsLoadDlgProc);
}

INT_PTR CALLBACK SettingsSaveDlgProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr DialogRouting routing = {.onInit = SaveDialogInit, .onCommand = SaveDialogCommand};
    return RouteDialogMessage(routing, dialog, message, wParam, lParam);
}

INT_PTR CALLBACK SettingsLoadDlgProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr DialogRouting routing = {.onInit = LoadDialogInit, .onCommand = LoadDialogCommand};
    return RouteDialogMessage(routing, dialog, message, wParam, lParam);
}
