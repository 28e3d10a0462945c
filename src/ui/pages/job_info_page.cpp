/*
 * Keeps a page of check boxes, edits and one icon group in step with the job's settings, in both
 * directions. A refresh reads the settings into the controls under a BusyPage; a click or a
 * changed edit goes through JobInfoPageCommand, which stores the setting at once. Text that the
 * code puts into an edit raises the same EN_CHANGE as typing, so the store functions also run
 * during a refresh. The name fields share one table and one set of functions, while the ticket's
 * text, file and place are stored together as one insertion.
 */
#include "ui/pages/job_info_page.h"

#include "controller/facade/job_settings.h"
#include "ids/help.h"
#include "ids/icons.h"
#include "ids/job_info_page.h"
#include "ids/page_texts.h"
#include "ids/strings.h"
#include "pal/user_name.h"
#include "ui/framework/controls/BusyPage.h"
#include "ui/framework/controls/IconRadioGroup.h"
#include "ui/framework/file_dialogs.h"
#include "ui/framework/message_dialog.h"
#include "ui/framework/routing.h"
#include "ui/pages/ticket_text.h"

namespace {

// A check box with a name below it. One setting takes both, and another has the name alone.
struct NameField {
    int box, label, edit;
    // The first takes the box's state and the name in one call. The second is the one from which
    // the name is read back as text.
    DWORD setting, nameSetting;
    DWORD longest;        // what the setting keeps
    bool isUsers = true;  // unless another is typed
};
// clang-format off
constexpr NameField kDestination = {IDC_INFO_SEND,            IDC_INFO_DESTINATION_LABEL, IDC_INFO_DESTINATION,
                                    Setting::ripDestination,  Setting::ripPath,           254};
constexpr NameField kStoreName   = {IDC_INFO_STORE,           IDC_INFO_STORE_NAME_LABEL,  IDC_INFO_STORE_NAME,
                                    Setting::store,           Setting::store,             63};
constexpr NameField kPrinter     = {IDC_INFO_REQUIRE_PRINTER, IDC_INFO_PRINTER_LABEL,     IDC_INFO_PRINTER,
                                    Setting::printerRequired, Setting::requiredPrinter,   30, false};
// clang-format on
constexpr NameField kNameFields[] = {kDestination, kStoreName, kPrinter};

constexpr DWORD kLongestInsertion = 254;  // its text, and its path

constexpr IconChoice kPlaces[] = {
    {IDC_INFO_AT_END, IDS_TICKET_END, IDI_TICKET_END_ON, IDI_TICKET_END_OFF},
    {IDC_INFO_AT_START, IDS_TICKET_START, IDI_TICKET_START_ON, IDI_TICKET_START_OFF},
};

struct JobInfoState {
    IconRadioGroup place;
};

// The handlers are free functions that get only the dialog, so the group lives in the page's
// state.
IconRadioGroup& PlaceGroup(Dialog page) { return page.state<JobInfoState>().place; }

// Derives what is enabled from the check boxes alone, so it must run after they are set. The place
// matters to a text and to a file, so either box enables it.
void EnableFields(Dialog page) {
    for (const NameField& field : kNameFields)
        page.enable({field.label, field.edit}, page[field.box].isChecked());
    const bool hasText = page[IDC_INFO_INSERT_TEXT].isChecked();
    const bool hasFile = page[IDC_INFO_INSERT_FILE].isChecked();
    page.enable({IDC_INFO_TEXT_LABEL, IDC_INFO_TEXT}, hasText);
    page.enable({IDC_INFO_FILE_LABEL, IDC_INFO_FILE, IDC_INFO_BROWSE}, hasFile);
    page.enable({IDC_INFO_PLACE_LABEL, IDC_INFO_AT_START, IDC_INFO_AT_END}, hasText || hasFile);
}

// From the page to the settings

// The printer ignores a name that is empty, and the job would not be stored, or go nowhere.
WideText NameIn(Dialog page, const NameField& field) {
    // The edit itself stays empty here, so that the user can clear it and type another name.
    // ShowMissingName fills it later from what was stored.
    const WideText typed = page[field.edit].text();
    return typed.empty() && field.isUsers ? LogonUserName() : typed;
}

void StoreName(Dialog page, const NameField& field) {
    const bool isOn = page[field.box].isChecked();
    // An unchecked box sends 0 and an empty name, whatever its edit still shows.
    UiSetFeatureWithMessage(page, field.setting, isOn, isOn ? NameIn(page, field) : WideText());
}

void JobInfoPageCheckText(Dialog page, const NameField& field) {
    const Control edit = page[field.edit];
    // The line check runs only when no character was refused, and the name is stored only when
    // neither check has cut the text.
    if (!CutAtRefusedCharacter(edit, IsAllowedInfoChar) && !CutToTicketLine(edit)) StoreName(page, field);
}

// Folds the two boxes into the single kind that the setting holds. ShowInsertion takes it apart
// again.
DWORD InsertionKindOf(bool hasText, bool hasFile) {
    if (hasText) return hasFile ? InsertionKind::textAndFile : InsertionKind::text;
    return hasFile ? InsertionKind::file : InsertionKind::none;
}

// A change to one part writes the whole insertion anew from the controls. The part whose box is
// off goes out empty, even if its edit still holds something.
void JobInfoPageStoreInsertion(Dialog page) {
    const bool hasText = page[IDC_INFO_INSERT_TEXT].isChecked();
    const bool hasFile = page[IDC_INFO_INSERT_FILE].isChecked();
    const bool atStart = UiIconRadioGroupGetSelected(PlaceGroup(page)) == IDC_INFO_AT_START;
    UiSetCustomInsertion(InsertionKindOf(hasText, hasFile), atStart ? InsertionPlace::start : InsertionPlace::end,
                         hasText ? UiWideToNarrowText(page[IDC_INFO_TEXT].text()) : std::string(),
                         hasFile ? page[IDC_INFO_FILE].text() : WideText());
}

// From the settings to the page. An edit that gets a text has the page store it again, with the boxes and buttons that
// belong to it: so those are set first.

void ShowName(Dialog page, const NameField& field, bool isOn) {
    page[field.box].check(isOn);
    page[field.edit].setText(UiGetJobSettingText(field.nameSetting));
}

// Reads the name back from the settings instead of working it out again, so the edit shows what
// was kept. For a destination or store name left empty, that is the logon name.
void ShowMissingName(Dialog page, const NameField& field) {
    if (page[field.edit].text().empty()) page[field.edit].setText(UiGetJobSettingText(field.nameSetting));
}

void ShowInsertion(Dialog page) {
    // A copy, which the steps below depend on. Setting the text stores the insertion at once,
    // still with the path that the file edit had before; the copy then supplies the right path,
    // and that change stores the whole again.
    const CustomInsertionBlock insertion = UiGetCustomInsertion();
    const bool hasText = insertion.kind == InsertionKind::text || insertion.kind == InsertionKind::textAndFile;
    const bool hasFile = insertion.kind == InsertionKind::file || insertion.kind == InsertionKind::textAndFile;
    const bool hasNeither = !hasText && !hasFile;
    page[IDC_INFO_INSERT_TEXT].check(hasText);
    page[IDC_INFO_INSERT_FILE].check(hasFile);
    // Without an insertion the stored place is ignored, and the group keeps the selection it has.
    if (!hasNeither)
        UiIconRadioGroupSelect(PlaceGroup(page),
                               insertion.place == InsertionPlace::start ? IDC_INFO_AT_START : IDC_INFO_AT_END);
    // If only the other part is in use, this edit is left alone, so that what was typed before its
    // box was cleared is still there when the box is checked again. With neither in use, both
    // edits are emptied.
    if (hasText || hasNeither) page[IDC_INFO_TEXT].setText(hasText ? WidenBytes(insertion.text) : WideText());
    if (hasFile || hasNeither) page[IDC_INFO_FILE].setText(hasFile ? WideView(insertion.filePath) : WideView());
}

void JobInfoPageRefresh(Dialog page) {
    const BusyPage busy(page);  // nothing changes
    const bool isSent = UiGetFeature(Setting::ripDestination) == 1;
    page[IDC_INFO_PRINT].check(!isSent);
    ShowName(page, kDestination, isSent);
    // The store setting is read as the name, so whether it is on comes from a setting of its own.
    ShowName(page, kStoreName, UiGetFeature(Setting::storeOn) == 1);
    ShowName(page, kPrinter, UiGetFeature(Setting::printerRequired) == 1);
    ShowInsertion(page);
    EnableFields(page);
}

// What the user does

// A job is either printed or sent.
void ChooseDestination(Dialog page, bool isSent) {
    // The two boxes act as a pair. Both are set before the edit, because the store that the edit's
    // change sets off reads the send box.
    page[IDC_INFO_PRINT].check(!isSent);
    page[IDC_INFO_SEND].check(isSent);
    page[IDC_INFO_DESTINATION].setText(isSent ? LogonUserName() : WideText());  // which stores both
}

// Stores first, so that a logon name which stood in for an empty edit is there to be shown.
void OnNameClick(Dialog page, const NameField& field) {
    StoreName(page, field);
    ShowMissingName(page, field);
}

// An empty edit is filled only when the focus leaves it. Doing so on each change would put the old
// name back while the user is still replacing it.
void OnNameNotification(Dialog page, const NameField& field, WORD code) {
    if (code == EN_CHANGE) JobInfoPageCheckText(page, field);
    if (code == EN_KILLFOCUS) ShowMissingName(page, field);
}

// The path is not stored here: the edit's change does that. Without a path the edit stays as it
// is.
void JobInfoPageBrowseInsertFile(Dialog page) {
    if (const std::optional<WideText> path = AskForFileToOpen(page, kLongestInsertion))
        page[IDC_INFO_FILE].setText(*path);
}

void OnClick(Dialog page, int id) {
    switch (id) {
        case IDC_INFO_PRINT:
            // The print box has no setting of its own. If it is clear after the click, the job is
            // sent.
            return ChooseDestination(page, !page[id].isChecked());
        case IDC_INFO_SEND:
            return ChooseDestination(page, page[id].isChecked());
        case IDC_INFO_STORE:
            return OnNameClick(page, kStoreName);
        case IDC_INFO_REQUIRE_PRINTER:
            return OnNameClick(page, kPrinter);
        case IDC_INFO_AT_START:
        case IDC_INFO_AT_END:
            // The selection must move before the store, which asks the group for the place.
            UiIconRadioGroupSelect(PlaceGroup(page), id);
            return JobInfoPageStoreInsertion(page);
        case IDC_INFO_INSERT_TEXT:
        case IDC_INFO_INSERT_FILE:
            return JobInfoPageStoreInsertion(page);
        case IDC_INFO_BROWSE:
            return JobInfoPageBrowseInsertFile(page);
    }
}

}  // namespace

void JobInfoPageInit(Dialog page) {
    page.setOwnTexts({IDC_INFO_HANDLING_GROUP, IDC_INFO_PRINTER_GROUP, IDC_INFO_PRINTER_LABEL, IDC_INFO_TICKET_GROUP,
                      IDC_INFO_TICKET_HINT});
    page.setTexts({{IDC_INFO_PRINT, IDS_PRINT},
                   {IDC_INFO_SEND, IDS_SEND_TO},
                   {IDC_INFO_STORE, IDS_STORE},
                   {IDC_INFO_REQUIRE_PRINTER, IDS_PRINTER_REQUIRED},
                   {IDC_INFO_DESTINATION_HINT, IDS_INFO_NAME_HINT},
                   {IDC_INFO_STORE_NAME_HINT, IDS_INFO_NAME_HINT},
                   {IDC_INFO_PRINTER_HINT, IDS_INFO_NAME_HINT},
                   {IDC_INFO_INSERT_TEXT, IDS_INSERT_TEXT},
                   {IDC_INFO_INSERT_FILE, IDS_INSERT_FILE},
                   {IDC_INFO_BROWSE, IDS_INFO_BROWSE}});
    page.setLabels({{IDC_INFO_DESTINATION_LABEL, IDS_DESTINATION},
                    {IDC_INFO_STORE_NAME_LABEL, IDS_INFO_STORE_NAME},
                    {IDC_INFO_TEXT_LABEL, IDS_INFO_TEXT},
                    {IDC_INFO_FILE_LABEL, IDS_INFO_FILE}});
    UiIconRadioGroupInit(PlaceGroup(page), page, IDC_INFO_PLACE_LABEL, IDS_PLACE_IN_TICKET, kPlaces);
    // The start holds until an insertion brings its own place.
    UiIconRadioGroupSelect(PlaceGroup(page), IDC_INFO_AT_START);

    for (const NameField& field : kNameFields)
        page[field.edit].limitText(field.longest);
    page[IDC_INFO_TEXT].limitText(kLongestInsertion);
    page[IDC_INFO_FILE].limitText(kLongestInsertion);
    // Last, because it selects in the icon group and fills the edits, which must be set up by
    // then.
    JobInfoPageRefresh(page);
}

void JobInfoPageCommand(Dialog page, WPARAM wParam, LPARAM) {
    const int id = LOWORD(wParam);
    const WORD code = HIWORD(wParam);
    if (code == BN_CLICKED) {
        OnClick(page, id);
        // A click can change which boxes are checked, so the fields that depend on them follow at
        // once.
        EnableFields(page);
    }
    for (const NameField& field : kNameFields)
        if (id == field.edit) OnNameNotification(page, field, code);
    if (code == EN_CHANGE && (id == IDC_INFO_TEXT || id == IDC_INFO_FILE)) JobInfoPageStoreInsertion(page);
    // The edits that a refresh fills also send EN_CHANGE. They are stored again, but the busy page
    // keeps them from counting as the user's changes.
    if ((code == BN_CLICKED || code == EN_CHANGE) && !BusyPage::is(page)) page.markChanged();
}

INT_PTR CALLBACK JobInfoPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    // The page is read anew whenever it becomes active, so it also shows what was changed
    // elsewhere in the meantime.
    static constexpr PageRouting routing = {
        .slot = Slot::jobInfo, .helpTopic = HELP_JOB_INFO_PAGE, .onSetActive = JobInfoPageRefresh};
    return RoutePageMessage(routing, page, message, wParam, lParam);
}
