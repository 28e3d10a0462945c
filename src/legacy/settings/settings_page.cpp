/*
 * Runs a property page whose buttons save, load, delete and restore settings. kButtons ties each
 * button to its hint and its command; SettingsPageCommand finds the button there, runs the command
 * and, unless the user cancelled, moves the default button. Saving first offers to apply the
 * changes on the pages to the DEVMODE, while loading and restoring write to the sheet and then
 * redraw the preview.
 */
#include "legacy/settings/settings_page.h"

#include "ids/dialogs.h"
#include "ids/help.h"
#include "ids/settings_page.h"
#include "legacy/settings/devmode_editor.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/framework/page_handlers.h"
#include "ui/framework/routing.h"
#include "ui/framework/settings_dialogs.h"
#include "ui/framework/settings_operations.h"
#include "ui/framework/sheet_pages.h"
#include "ui/pages/previews/preview_panel.h"

namespace {

void Tell(Dialog page, DWORD textId, UINT icon) {
    // The message box returns only when it is closed, so commands that affect the preview redraw
    // it first and the user sees the result behind the message.
    MessageBoxW(page, page.plainString(textId).c_str(), page.plainString(IDS_SETTINGS_RESULT_TITLE).c_str(),
                MB_OK | icon);
}

void Report(Dialog page, bool succeeded, DWORD successId, DWORD failureId) {
    Tell(page, succeeded ? successId : failureId, succeeded ? MB_ICONINFORMATION : MB_ICONHAND);
}

// What is saved is the DEVMODE, which gets the changes on the pages only when they are applied.
bool CancelsApplying(Dialog page) { return SettingsConfirmApply(page.sheet(), page, true) == IDCANCEL; }

// The commands return false when the user cancels.

bool SaveAs(Dialog page) {
    if (CancelsApplying(page)) return false;
    const std::optional<SettingsFileChoice> file = SettingsAskForName(page);
    if (!file) return false;
    const bool saved = SettingsSaveAs(file->name, file->path, page.sheet());
    Report(page, saved, IDS_SETTINGS_SAVED_AS, IDS_SETTINGS_NOT_SAVED_AS);
    SettingsRefreshSavedList(page.sheet());
    // True after a failed save as well: it tells that the user did not cancel, not that the file
    // was written.
    return true;
}

bool Load(Dialog page) {
    const std::optional<SettingsFileChoice> file = SettingsAskForFile(page);
    if (!file) return false;
    const bool loaded = SettingsLoadFile(file->path, page.sheet(), Slot::settings);
    RedrawPreview(page);
    Report(page, loaded, IDS_SETTINGS_LOADED, IDS_SETTINGS_NOT_LOADED);
    return true;
}

// A file that cannot be deleted stays in the lists.
bool Delete(Dialog page) {
    const std::optional<SettingsFileChoice> file = SettingsAskForFile(page);
    if (!file) return false;
    // The result is not asked for and no message follows; the refreshed list shows whether the
    // file is gone.
    DeleteFileW(file->path.c_str());
    SettingsRefreshSavedList(page.sheet());
    return true;
}

bool SaveCurrent(Dialog page) {
    if (CancelsApplying(page)) return false;
    const bool saved = SettingsSaveCurrent(page.sheet());
    RedrawPreview(page);
    Report(page, saved, IDS_SETTINGS_CURRENT_SAVED, IDS_SETTINGS_CURRENT_NOT_SAVED);
    return true;
}

bool Reload(Dialog page) {
    const bool loaded = SettingsReloadCurrent(page.sheet(), Slot::settings);
    RedrawPreview(page);
    Report(page, loaded, IDS_SETTINGS_RELOADED, IDS_SETTINGS_NOT_RELOADED);
    return true;
}

// Source and message are template arguments, so that each instance has the one-parameter signature
// to which Button::command points.
template <DefaultSource source, DWORD messageId>
bool Restore(Dialog page) {
    SettingsRestoreDefaults(page.sheet(), source, Slot::settings);
    RedrawPreview(page);
    Tell(page, messageId, MB_ICONINFORMATION);
    return true;
}

// Setup, default style and dispatch all go through this table, so a further button needs a row
// here. An id may occur only once, or one click would run two commands.
constexpr struct Button {
    int id;
    int hint;
    bool (*command)(Dialog page);
} kButtons[] = {
    {IDC_SETTINGS_SAVE_AS, IDC_SETTINGS_SAVE_AS_HINT, SaveAs},
    {IDC_SETTINGS_LOAD, IDC_SETTINGS_LOAD_HINT, Load},
    {IDC_SETTINGS_DELETE, IDC_SETTINGS_DELETE_HINT, Delete},
    {IDC_SETTINGS_SAVE_CURRENT, IDC_SETTINGS_SAVE_CURRENT_HINT, SaveCurrent},
    {IDC_SETTINGS_RELOAD, IDC_SETTINGS_RELOAD_HINT, Reload},
    {IDC_SETTINGS_FACTORY, IDC_SETTINGS_FACTORY_HINT, Restore<BuiltInDefault, IDS_SETTINGS_FACTORY_RESTORED>},
    {IDC_SETTINGS_DRIVER, IDC_SETTINGS_DRIVER_HINT, Restore<AdministratorDefault, IDS_SETTINGS_DRIVER_RESTORED>},
    {IDC_SETTINGS_PRINTER, IDC_SETTINGS_PRINTER_HINT, Restore<PrinterDefault, IDS_SETTINGS_PRINTER_RESTORED>},
};

void SettingsPageSetDefaultButton(Dialog page, int id) {
    // Each button goes back to the plain style first, or the previous default would keep its heavy
    // border beside the new one.
    for (const Button& button : kButtons)
        page[button.id].send(BM_SETSTYLE, BS_PUSHBUTTON, TRUE);
    page.setDefaultButton(id);
    page[id].focus();
}

// The DEVMODE editor is for developers, who know of the double click with the right button on the logo.
bool OnMessage(Dialog page, UINT message, WPARAM, LPARAM lParam) {
    if (message != WM_RBUTTONDBLCLK || !PageHitTestLinkControl(page, lParam)) return false;
    SheetContext& sheet = page.sheet();
    if (!sheet.allowEditDevmode || sheet.isDeviceSheet) return false;

    SettingsConfirmApply(sheet, page, true);  // the editor opens after any answer
    // After OK the DEVMODE is newer than what the pages show, so they are refreshed and the page
    // counts as changed.
    if (EditDevmode(page)) {
        SheetRefreshPages(sheet, false);
        page.markChanged();
    }
    // Also after Cancel, since changes applied before the editor opened may show in the preview.
    RedrawPreview(page);
    return false;
}

}  // namespace

void SettingsPageInit(Dialog page) {
    page.setOwnTexts({IDC_SETTINGS_FILES_GROUP, IDC_SETTINGS_CURRENT_GROUP, IDC_SETTINGS_DEFAULTS_GROUP});
    for (const Button& button : kButtons) {
        page.setOwnTexts({button.id, button.hint});
        // Without permission no command can be started from here, loading and restoring included.
        page.enable({button.id, button.hint}, !page.sheet().noPermission);
    }
}

void SettingsPageCommand(Dialog page, WPARAM wParam, LPARAM) {
    for (const Button& button : kButtons) {
        // A cancelled command returns false and leaves the default button where it was. Otherwise
        // the button just used becomes the default, so after Load the Enter key loads again.
        if (button.id != LOWORD(wParam) || !button.command(page)) continue;
        // Enter never deletes.
        SettingsPageSetDefaultButton(page, button.id == IDC_SETTINGS_DELETE ? IDC_SETTINGS_LOAD : button.id);
    }
}

INT_PTR CALLBACK SettingsPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    // The preview is drawn anew whenever the page becomes active, as other pages may have changed
    // what it shows.
    static constexpr PageRouting routing = {.slot = Slot::settings,
                                            .helpTopic = IDH_SETTINGS_PAGE,
                                            .checksConstraints = true,
                                            .onSetActive = RedrawPreview,
                                            .onPaint = PageOnPaint,
                                            .onMessage = OnMessage};
    return RoutePageMessage(routing, page, message, wParam, lParam);
}
