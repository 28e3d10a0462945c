/*
 * Shows the error page's mode and medium and a table of text fields, and writes a change to the
 * job settings as soon as its notification arrives. JobNotesPageOnSetActive reads everything back
 * from the settings, while JobNotesPageCommand goes the other way. The media list must be filled
 * before a medium can be selected in it, and it is filled again when the settings report a change.
 * A text field is one row of kNotes, which brings its label, setting, length and character test.
 */
#include "ui/pages/job_notes_page.h"

#include <algorithm>

#include "controller/facade/job_settings.h"
#include "controller/facade/settings_controller.h"
#include "engine/media/TKV_CharCheck.h"
#include "ids/help.h"
#include "ids/icons.h"
#include "ids/job_notes_page.h"
#include "ids/page_texts.h"
#include "ui/framework/controls/BusyPage.h"
#include "ui/framework/controls/SettingButtons.h"
#include "ui/framework/message_dialog.h"
#include "ui/framework/routing.h"
#include "ui/pages/job/media_lists.h"
#include "ui/pages/ticket_text.h"

namespace {

bool IsTicketChar(WCHAR character) { return CheckTicketTextChars(WideView(&character, 1)); }
// The euro sign, 0x20AC, lies above 0xFF and is refused here whatever the ticket check says of it.
bool IsEmailChar(WCHAR character) { return character <= 0xFF && IsTicketChar(character); }  // it is sent as 8-bit text

// clang-format off
constexpr struct Note {
    int label, edit;
    DWORD labelText;
    DWORD setting;
    DWORD longest;  // what the setting keeps
    bool (*isAllowed)(WCHAR);
} kNotes[] = {
    {IDC_NOTES_EMAIL_LABEL,   IDC_NOTES_EMAIL,   IDS_EMAIL,            Setting::email,           254, IsEmailChar},
    {IDC_NOTES_MESSAGE_LABEL, IDC_NOTES_MESSAGE, IDS_OPERATOR_MESSAGE, Setting::operatorMessage, 126, IsTicketChar},
    {IDC_NOTES_ROUTING_LABEL, IDC_NOTES_ROUTING, IDS_ROUTING,          Setting::routing,          62, IsTicketChar},
    {IDC_NOTES_CHARGE_LABEL,  IDC_NOTES_CHARGE,  IDS_CHARGE_NUMBER,    Setting::chargeNumber,     30, IsTicketChar},
};

// In the order of ErrorPage.
constexpr IconChoice kErrorPageModes[] = {
    {IDC_NOTES_NO_ERROR_PAGE, IDS_ERROR_PAGE_OFF,      IDI_NO_ERROR_PAGE_ON,       IDI_NO_ERROR_PAGE_OFF},
    {IDC_NOTES_ON_ERROR,      IDS_ERROR_PAGE_ON_ERROR, IDI_ERROR_PAGE_IF_ERROR_ON, IDI_ERROR_PAGE_IF_ERROR_OFF},
    {IDC_NOTES_ALWAYS,        IDS_ERROR_PAGE_ALWAYS,   IDI_ERROR_PAGE_ALWAYS_ON,   IDI_ERROR_PAGE_ALWAYS_OFF},
    {IDC_NOTES_ONE_PAGE,      IDS_ERROR_PAGE_ONE_PAGE, IDI_ERROR_PAGE_ONE_PAGE_ON, IDI_ERROR_PAGE_ONE_PAGE_OFF},
};
// clang-format on

struct JobNotesState {
    SettingButtons errorPageModes;
};

SettingButtons& ErrorPageModes(Dialog page) { return page.state<JobNotesState>().errorPageModes; }
ItemList MediaList(Dialog page) { return page.listBox(IDC_NOTES_MEDIA); }

// From the settings to the page

void ListMedia(Dialog page) {
    FillMediaList(MediaList(page));
    SetNoneEntry(page, MediaList(page), true);
    // Only a provisional choice. ShowMedium replaces it with the stored medium when the page
    // becomes active.
    MediaList(page).select(0);
}

void ShowMedium(Dialog page) { SelectMedium(MediaList(page), UiGetJobSettingText(Setting::errorPageMedium)); }

// Shows the mode that the settings hold, not the one that was clicked. The medium can be chosen
// only while some error page is to be printed, so the mode must be shown before its value is asked
// for.
void ShowErrorPageMode(Dialog page) {
    ErrorPageModes(page).showValue(UiGetFeature(Setting::errorPage));
    page.enable({IDC_NOTES_MEDIA_LABEL, IDC_NOTES_MEDIA}, ErrorPageModes(page).value() != ErrorPage::none);
}

void JobNotesPageOnSetActive(Dialog page) {
    // The test also clears the mark, so one change refills the list once. This comes before
    // ShowMedium, because refilling puts the selection back on the first entry.
    if (UiTestAndClearChanged(Watched::settings) == Change::changed) ListMedia(page);  // there is a new catalogue
    ShowMedium(page);
    ShowErrorPageMode(page);
    for (const Note& note : kNotes)
        page[note.edit].setText(UiGetJobSettingText(note.setting));
    page.markChanged();
}

// From the page to the settings

void StoreErrorPageMode(Dialog page, DWORD mode) {
    UiSetFeatureWithMessage(page, Setting::errorPage, mode);
    // Reads the mode back, so that the buttons agree with the settings even if these did not take
    // the new one.
    ShowErrorPageMode(page);
}

void StoreMedium(Dialog page) {
    const std::optional<MediumChoice> medium = SelectedMedium(MediaList(page));
    // Without a selection there is nothing to store. A busy page means that a call further up is
    // still at work, and a notification it causes must not store again.
    if (!medium || BusyPage::is(page)) return;
    const BusyPage busy(page);
    // After any result but 0 the list goes back to the medium that the settings hold.
    if (UiSetFeatureWithMessage(page, Setting::errorPageMedium, medium->index, medium->name) != 0) ShowMedium(page);
}

void JobNotesPageCheckText(Dialog page, const Note& note) {
    // A text that had to be cut is not stored by the call that cuts it.
    if (!CutAtRefusedCharacter(page[note.edit], note.isAllowed))
        UiSetFeatureWithMessage(page, note.setting, 0, page[note.edit].text());
}

}  // namespace

void JobNotesPageInit(Dialog page) {
    page.setOwnTexts({IDC_NOTES_ERROR_PAGE_GROUP, IDC_NOTES_NO_ERROR_PAGE_HINT, IDC_NOTES_ON_ERROR_HINT,
                      IDC_NOTES_ALWAYS_HINT, IDC_NOTES_ONE_PAGE_HINT, IDC_NOTES_TEXTS_GROUP, IDC_NOTES_TEXTS_HINT});
    page.setLabels({{IDC_NOTES_MEDIA_LABEL, IDS_ERROR_PAGE_MEDIUM}});
    for (const Note& note : kNotes) {
        page.setLabels({{note.label, note.labelText}});
        page[note.edit].limitText(note.longest);
    }
    ErrorPageModes(page).init(page, IDC_NOTES_ERROR_PAGE_LABEL, IDS_NOTES_ERROR_PAGE, kErrorPageModes);
    page[IDC_NOTES_NO_ERROR_PAGE].focus();
    // Without a controller the list is not filled here. Activation fills it once the settings
    // report a change.
    if (UiHasController()) ListMedia(page);
}

void JobNotesPageCommand(Dialog page, WPARAM wParam, LPARAM) {
    const int id = LOWORD(wParam);
    // A mode button's other notifications fall through to the last branch and leave the page
    // unmarked. For a note's edit the code is not looked at, so its text is checked and stored on
    // any notification, also when the focus comes or goes.
    if (const std::optional<DWORD> mode = ErrorPageModes(page).valueOf(id); mode && HIWORD(wParam) == BN_CLICKED)
        StoreErrorPageMode(page, *mode);
    else if (id == IDC_NOTES_MEDIA && HIWORD(wParam) == LBN_SELCHANGE)
        StoreMedium(page);
    else if (const Note* note = std::ranges::find(kNotes, id, &Note::edit); note != std::end(kNotes))
        JobNotesPageCheckText(page, *note);
    else
        return;
    page.markChanged();
}

INT_PTR CALLBACK JobNotesPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr PageRouting routing = {.slot = Slot::notes,
                                            .helpTopic = HELP_NOTES_PAGE,
                                            .commands = Commands::own,
                                            .onSetActive = JobNotesPageOnSetActive};
    return RoutePageMessage(routing, page, message, wParam, lParam);
}
