/*
 * Does the work that pages share: setting up, applying saved settings, checking constraints, and
 * serving the mouse on the preview's caption and the logo. PageOnInitDialog binds the window to
 * the sheet's context, and the handlers after it find their state there and in the page's slot. It
 * ends by posting a command to the page. Only when the second of two such commands has come back
 * does PageOnCommand mark the slot active and let changes trigger the constraint check.
 */
#include "ui/framework/page_handlers.h"

#include <tuple>

#include "config/config_features.h"
#include "config/config_texts.h"
#include "ids/dialogs.h"
#include "ids/strings.h"
#include "ui/framework/constraint_check.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/framework/help.h"
#include "ui/framework/settings_operations.h"
#include "ui/framework/web_link.h"

namespace {

// A page posts this command to itself, twice, so that its first constraint check comes when the sheet is on the screen.
constexpr WPARAM kStartCommand = 32771;
constexpr LPARAM kPageCreated = 16962;
constexpr LPARAM kPageShown = 16963;

// A click on a button, another item of a list, or another text. Controls also notify when the focus passes through.
bool IsChange(WORD code) {
    static_assert(CBN_SELCHANGE == LBN_SELCHANGE);
    // BN_CLICKED is 0, so a command without a notification code, such as IDCANCEL from Escape,
    // counts as a click. CBN_SETFOCUS and CBN_KILLFOCUS, 3 and 4, do not count.
    return code == BN_CLICKED || code == CBN_SELCHANGE || code == EN_CHANGE;
}

void CheckConstraints(Dialog page) {
    ConstraintChoiceSet set = CollectConstraintChoices(page.sheet());
    ConfigApplyConstraints(page.config(), set);
    ShowConstraintResult(page, set);
}

// A file that cannot be used leaves the settings as they are.
void ApplySavedSettings(SheetContext& sheet, const SavedSettingsEntry& entry, Slot slot) {
    switch (entry.kind) {
        case SavedSettings::builtInDefault:
            return SettingsRestoreDefaults(sheet, BuiltInDefault, slot);
        case SavedSettings::administratorDefault:
            return SettingsRestoreDefaults(sheet, AdministratorDefault, slot);
        case SavedSettings::printerDefault:
            return SettingsRestoreDefaults(sheet, PrinterDefault, slot);
        case SavedSettings::current:
            std::ignore = SettingsReloadCurrent(sheet, slot);
            return;
        // Any other kind is a file, found by the path of its entry.
        default:
            std::ignore = SettingsLoadFile(entry.path, sheet, slot);
    }
}

void OnApplySavedSettings(Dialog page, Slot slot) {
    SheetContext& sheet = page.sheet();
    const int index = page.comboBox(IDC_SAVED_SETTINGS).selection();
    // The row in the combo box serves as the index into the list. This holds because
    // PageFillSavedSettingsCombo adds the entries in the order of the list; a combo box that
    // sorted them would apply the wrong one. Without a selection nothing is applied.
    if (index < 0 || index >= std::ssize(sheet.savedSettings)) return;
    ApplySavedSettings(sheet, sheet.savedSettings[index], slot);
    UiInvalidateControl(page, IDC_PREVIEW);
}

bool IsOnCaption(Dialog page, LPARAM position) { return page[IDC_PREVIEW_CAPTION].contains(PointOf(position)); }

}  // namespace

void PageOnInitDialog(Dialog page, const PROPSHEETPAGEW& description, Slot slot) {
    // This must come first, since the sheet is found through DWLP_USER.
    SetWindowLongPtrW(page, DWLP_USER, description.lParam);
    SheetContext& sheet = page.sheet();
    sheet.slot(slot).hwnd = page;
    if (!sheet.isDeviceSheet) {
        page.setTexts({{IDC_SHARED_HEADING, IDS_SHARED_HEADING},
                       {IDC_SAVED_SETTINGS_LABEL, IDS_SHARED_SAVED_SETTINGS},
                       {IDC_APPLY_SAVED_SETTINGS, IDS_SHARED_APPLY_SETTINGS}});
        PageFillSavedSettingsCombo(sheet, page);
        if (sheet.noPermission) page[IDC_APPLY_SAVED_SETTINGS].enable(false);
    }
    page.setText(IDC_ABOUT, IDS_SHARED_ABOUT);
    // The page's handler runs when the shared controls are filled, so it may change them. If it
    // throws, the start command is not posted.
    if (const PageHandler onInit = sheet.slot(slot).onInit) onInit(page);
    PostMessageW(page, WM_COMMAND, kStartCommand, kPageCreated);
}

void PageFillSavedSettingsCombo(SheetContext& sheet, Dialog page) {
    // The list is built once and kept in the sheet for its other pages. To have it built anew,
    // empty it before the call.
    if (sheet.savedSettings.empty()) sheet.savedSettings = SettingsBuildSavedList(*sheet.config, *sheet.devmode);
    const ItemList combo = page.comboBox(IDC_SAVED_SETTINGS);
    combo.clear();
    for (const SavedSettingsEntry& entry : sheet.savedSettings)
        combo.add(entry.name, static_cast<LONG>(entry.kind));
    combo.selectData(static_cast<LONG>(SavedSettings::current));
    if (sheet.noPermission) combo.enable(false);
}

void PageOnCommand(Dialog page, WPARAM wParam, LPARAM lParam, const PageRouting& routing) {
    PageSlot& own = page.sheet().slot(routing.slot);
    if (wParam == kStartCommand && lParam == kPageCreated) {
        // Posting again puts the second command behind the messages that are already waiting in
        // the queue.
        PostMessageW(page, WM_COMMAND, kStartCommand, kPageShown);
        return;
    }
    if (wParam == kStartCommand && lParam == kPageShown) {
        // Until here, the notifications that controls send while they are being filled cause no
        // check.
        own.active = true;
        CheckConstraints(page);
        return;
    }

    if (LOWORD(wParam) == IDC_ABOUT)
        RunModalDialog(page, IDD_ABOUT, page.sheet().aboutDialogProc);
    else if (LOWORD(wParam) == IDC_APPLY_SAVED_SETTINGS)
        OnApplySavedSettings(page, routing.slot);
    else if (own.onCommand)
        own.onCommand(page, wParam, lParam);
    // The check comes after the handler, so that it sees the settings as the command has left
    // them.
    if (own.active && routing.checksConstraints && IsChange(HIWORD(wParam))) CheckConstraints(page);
}

void PageOnDestroy(Dialog page, Slot slot) {
    // Dialogs without a slot come here too, and have nothing to clear.
    if (slot == Slot::none) return;
    PageSlot& own = page.sheet().slot(slot);
    own.hwnd = nullptr;
    own.state.clear();
    // With these two slots only a window above the sheet closes, so help windows remain.
    const bool sheetStaysOpen = slot == Slot::paperOptions || slot == Slot::extraSettings;
    if (!sheetStaysOpen) PageCloseHelp(page);
}

void PageOnMouseMove(Dialog page, LPARAM position) {
    PageShowHandCursor(page, IsOnCaption(page, position) || PageHitTestLinkControl(page, position));
}

void PageShowHandCursor(Dialog page, bool isHot) {
    SheetContext& sheet = page.sheet();
    const bool showsHand = GetCursor() == sheet.handCursor;
    // The former cursor is saved only on the way to the hand. Saved at every move, it would soon
    // be the hand itself, and could not be brought back.
    if (isHot && !showsHand) sheet.savedCursor = SetCursor(sheet.handCursor);
    if (!isHot && showsHand) SetCursor(sheet.savedCursor);
}

void PageOnLButtonDown(Dialog page, LPARAM position) {
    if (IsOnCaption(page, position)) SetCursor(page.sheet().handCursor);
}

void PageOnLButtonUp(Dialog page, LPARAM position) {
    SheetContext& sheet = page.sheet();
    if (IsOnCaption(page, position)) {
        // A click on the caption switches between metric and other units, and the preview is drawn
        // again to show it.
        sheet.captionMetric = !sheet.captionMetric;
        SetCursor(sheet.handCursor);
        UiInvalidateControl(page, IDC_PREVIEW);
    }
    if (!PageHitTestLinkControl(page, position)) return;
    // Without a configured address a click on the logo does nothing.
    if (const WideText address = ConfigGetWebSiteUrl(*sheet.config); !address.empty()) OpenWebAddress(address);
}

bool PageHitTestLinkControl(Dialog page, LPARAM position) { return page[IDC_LOGO].contains(PointOf(position)); }
