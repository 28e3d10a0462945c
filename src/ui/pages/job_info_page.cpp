#include "ui/pages/job_info_page.h"

#include "ids/help.h"
#include "ids/icons.h"
#include "ids/job_info_page.h"
#include "ids/page_texts.h"
#include "ids/strings.h"
#include "pal/user_name.h"
#include "ui/framework/controls/IconRadioGroup.h"
#include "ui/framework/facade/job_settings.h"
#include "ui/framework/file_dialogs.h"
#include "ui/framework/message_dialog.h"
#include "ui/framework/routing.h"
#include "ui/pages/ticket_text.h"

namespace {

// A check box with a name below it. One setting holds both.
struct NameField {
    int box, label, edit;
    DWORD setting;
    DWORD longest;  // what the setting keeps
};
// clang-format off
constexpr NameField kDestination = {IDC_INFO_SEND,            IDC_INFO_DESTINATION_LABEL, IDC_INFO_DESTINATION, Setting::ripDestination,  254};
constexpr NameField kStoreName =   {IDC_INFO_STORE,           IDC_INFO_STORE_NAME_LABEL,  IDC_INFO_STORE_NAME,  Setting::store,            63};
constexpr NameField kPrinter =     {IDC_INFO_REQUIRE_PRINTER, IDC_INFO_PRINTER_LABEL,     IDC_INFO_PRINTER,     Setting::printerRequired,  30};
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

IconRadioGroup& PlaceGroup(Dialog page) { return page.state<JobInfoState>().place; }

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

void StoreName(Dialog page, const NameField& field) {
    const bool isOn = page[field.box].isChecked();
    UiSetFeatureWithMessage(page, field.setting, isOn, isOn ? page[field.edit].text() : WideText());
}

void JobInfoPageCheckText(Dialog page, const NameField& field) {
    const Control edit = page[field.edit];
    if (!CutAtRefusedCharacter(edit, IsAllowedInfoChar) && !CutToTicketLine(edit)) StoreName(page, field);
}

DWORD InsertionKindOf(bool hasText, bool hasFile) {
    if (hasText) return hasFile ? InsertionKind::textAndFile : InsertionKind::text;
    return hasFile ? InsertionKind::file : InsertionKind::none;
}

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

void ShowName(Dialog page, const NameField& field, bool isOn, DWORD textSetting) {
    page[field.box].check(isOn);
    page[field.edit].setText(UiGetJobSettingText(textSetting));
}

void ShowInsertion(Dialog page) {
    const CustomInsertionBlock insertion = UiGetCustomInsertion();
    const bool hasText = insertion.kind == InsertionKind::text || insertion.kind == InsertionKind::textAndFile;
    const bool hasFile = insertion.kind == InsertionKind::file || insertion.kind == InsertionKind::textAndFile;
    const bool hasNeither = !hasText && !hasFile;
    page[IDC_INFO_INSERT_TEXT].check(hasText);
    page[IDC_INFO_INSERT_FILE].check(hasFile);
    if (!hasNeither)
        UiIconRadioGroupSelect(PlaceGroup(page),
                               insertion.place == InsertionPlace::start ? IDC_INFO_AT_START : IDC_INFO_AT_END);
    if (hasText || hasNeither) page[IDC_INFO_TEXT].setText(hasText ? WidenBytes(insertion.text) : WideText());
    if (hasFile || hasNeither) page[IDC_INFO_FILE].setText(hasFile ? WideView(insertion.filePath) : WideView());
}

void JobInfoPageRefresh(Dialog page) {
    const bool isSent = UiGetFeature(Setting::ripDestination) == 1;
    page[IDC_INFO_PRINT].check(!isSent);
    ShowName(page, kDestination, isSent, Setting::ripPath);
    ShowName(page, kStoreName, UiGetFeature(Setting::storeOn) == 1, Setting::store);
    ShowName(page, kPrinter, UiGetFeature(Setting::printerRequired) == 1, Setting::requiredPrinter);
    ShowInsertion(page);
    EnableFields(page);
}

// Clicks. A job is either printed or sent.

void OnPrint(Dialog page) {
    const bool isPrinted = page[IDC_INFO_PRINT].isChecked();
    page[IDC_INFO_SEND].check(!isPrinted);
    if (isPrinted) page[IDC_INFO_DESTINATION].setText({});
    UiSetFeatureWithMessage(page, Setting::print, isPrinted);
}

void OnSend(Dialog page) {
    const bool isSent = page[IDC_INFO_SEND].isChecked();
    page[IDC_INFO_PRINT].check(!isSent);
    page[IDC_INFO_DESTINATION].setText(isSent ? LogonUserName() : WideText());  // which stores both
}

void JobInfoPageBrowseInsertFile(Dialog page) {
    if (const std::optional<WideText> path = AskForFileToOpen(page, kLongestInsertion))
        page[IDC_INFO_FILE].setText(*path);
}

void OnClick(Dialog page, int id) {
    switch (id) {
        case IDC_INFO_PRINT:
            return OnPrint(page);
        case IDC_INFO_SEND:
            return OnSend(page);
        case IDC_INFO_STORE:
            return StoreName(page, kStoreName);
        case IDC_INFO_REQUIRE_PRINTER:
            return StoreName(page, kPrinter);
        case IDC_INFO_AT_START:
        case IDC_INFO_AT_END:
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
    UiIconRadioGroupSelect(PlaceGroup(page), IDC_INFO_AT_START);

    for (const NameField& field : kNameFields)
        page[field.edit].limitText(field.longest);
    page[IDC_INFO_TEXT].limitText(kLongestInsertion);
    page[IDC_INFO_FILE].limitText(kLongestInsertion);
    JobInfoPageRefresh(page);
}

void JobInfoPageCommand(Dialog page, WPARAM wParam, LPARAM) {
    const int id = LOWORD(wParam);
    for (const NameField& field : kNameFields)
        if (id == field.edit) return JobInfoPageCheckText(page, field);
    if (id == IDC_INFO_TEXT || id == IDC_INFO_FILE) return JobInfoPageStoreInsertion(page);
    if (HIWORD(wParam) != BN_CLICKED) return;
    OnClick(page, id);
    EnableFields(page);
}

INT_PTR CALLBACK JobInfoPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr PageRouting routing = {
        .slot = Slot::jobInfo, .helpTopic = HELP_JOB_INFO_PAGE, .onSetActive = JobInfoPageRefresh};
    return RoutePageMessage(routing, page, message, wParam, lParam);
}
