/*
 * Shows the job's finishing settings as picture buttons and check boxes and writes each click back
 * at once. The settings are the source, and the controls are set from them again after a choice,
 * so a refused one does not stay on the screen. The destination leads: FollowDestination offers
 * the staples, jogging, trimming and narrow books that suit it. FinishingPageInit has to run
 * before any refresh, because it ties the buttons to their tables. Punching is handled elsewhere
 * and gets its share of each event.
 */
#include "ui/pages/finishing_page.h"

#include "controller/facade/job_settings.h"
#include "engine/base/TKV_Settings.h"
#include "ids/finishing_page.h"
#include "ids/help.h"
#include "ids/icons.h"
#include "ids/page_texts.h"
#include "ui/framework/controls/SettingButtons.h"
#include "ui/framework/message_dialog.h"
#include "ui/framework/routing.h"
#include "ui/pages/destinations.h"
#include "ui/pages/punching.h"

namespace {

// The buttons of each setting, in the order of their values.
// clang-format off
static_assert(Destination::last == Destination::wireCombBinder, "buttons stand for 1, 2, 3 ...: up to the new output, all need one");
// A row's place stands for its value, so moving one would make its button choose another
// destination.
constexpr IconChoice kDestinations[] = {
    {IDC_FINISH_TOP_TRAY,      IDS_TOP_TRAY,      IDI_TOP_TRAY_ON,      IDI_TOP_TRAY_OFF},
    {IDC_FINISH_STAPLER,       IDS_STAPLER,       IDI_STAPLER_ON,       IDI_STAPLER_OFF},
    {IDC_FINISH_STACKER,       IDS_STACKER,       IDI_STACKER_ON,       IDI_STACKER_OFF},
    {IDC_FINISH_BOOKMAKER,     IDS_BOOKMAKER,     IDI_BOOKMAKER_ON,     IDI_BOOKMAKER_OFF},
    {IDC_FINISH_POSTPROCESSOR, IDS_POSTPROCESSOR, IDI_POSTPROCESSOR_ON, IDI_POSTPROCESSOR_OFF},
};
constexpr IconChoice kStaples[] = {
    {IDC_FINISH_STAPLE_NONE,   IDS_STAPLE_NONE,   IDI_STAPLE_NONE_ON,   IDI_STAPLE_NONE_OFF},
    {IDC_FINISH_STAPLE_FRONT,  IDS_STAPLE_FRONT,  IDI_STAPLE_FRONT_ON,  IDI_STAPLE_FRONT_OFF},
    {IDC_FINISH_STAPLE_BACK,   IDS_STAPLE_BACK,   IDI_STAPLE_BACK_ON,   IDI_STAPLE_BACK_OFF},
    {IDC_FINISH_STAPLE_BOTH,   IDS_STAPLE_BOTH,   IDI_STAPLE_BOTH_ON,   IDI_STAPLE_BOTH_OFF},
    {IDC_FINISH_STAPLE_SADDLE, IDS_STAPLE_SADDLE, IDI_STAPLE_SADDLE_ON, IDI_STAPLE_SADDLE_OFF},
};
constexpr IconChoice kSheetOrders[] = {
    {IDC_FINISH_FACE_DOWN,        IDS_FACE_DOWN,        IDI_FACE_DOWN_ON,        IDI_FACE_DOWN_OFF},
    {IDC_FINISH_FACE_UP,          IDS_FACE_UP,          IDI_FACE_UP_ON,          IDI_FACE_UP_OFF},
    {IDC_FINISH_LAST_SHEET_FIRST, IDS_LAST_SHEET_FIRST, IDI_LAST_SHEET_FIRST_ON, IDI_LAST_SHEET_FIRST_OFF},
};
// clang-format on

constexpr struct SettingBox {
    int id;
    DWORD setting;
} kBoxes[] = {
    {IDC_FINISH_JOG, Setting::jog},
    {IDC_FINISH_TRIM, Setting::trim},
    {IDC_FINISH_NARROW_BOOKS, Setting::narrowBooks},
};

// Kept with the page, because a click has to find the same buttons that FinishingPageInit set up.
struct FinishingState {
    SettingButtons destination;
    SettingButtons staple;
    SettingButtons sheetOrder;
};

// To what the settings say.
void FinishingPageRevertCheck(Dialog page, const SettingBox& box) {
    // Any value but 1 shows as not checked.
    page[box.id].check(UiGetFeature(box.setting) == 1);
}

void ShowStaples(Dialog page, DWORD destination) {
    const bool isStapler = destination == Destination::stapler;
    const bool isBookmaker = destination == Destination::bookmaker;
    page.show({IDC_FINISH_STAPLE_HINT}, !CanStaple(destination));
    page.show({IDC_FINISH_STAPLE_LABEL, IDC_FINISH_STAPLE_NONE}, CanStaple(destination));
    page.show({IDC_FINISH_STAPLE_FRONT, IDC_FINISH_STAPLE_BACK, IDC_FINISH_STAPLE_BOTH}, isStapler);
    page.show({IDC_FINISH_STAPLE_SADDLE}, isBookmaker);

    const LONG staple = UiGetFeature(Setting::staple);
    // A bookmaker offers no staples but the saddle ones, so any other position shows as none. With
    // the front staple set, the "none" button is down, while the setting itself stays as it is.
    page.state<FinishingState>().staple.showValue(isBookmaker && staple != Staple::saddle ? LONG{Staple::none}
                                                                                          : staple);
}

void FinishingPageEnableJog(Dialog page, DWORD destination) { page[IDC_FINISH_JOG].enable(CanJog(destination)); }
void FinishingPageEnableTrim(Dialog page, DWORD destination) { page[IDC_FINISH_TRIM].enable(CanTrim(destination)); }

// No constraint keeps narrow books from going anywhere else, so the page does.
void FinishingPageUpdateNarrowBooks(Dialog page, DWORD destination) {
    const bool isBookmaker = destination == Destination::bookmaker;
    page[IDC_FINISH_NARROW_BOOKS].enable(isBookmaker);
    // Switches the setting off and does not merely grey the box, so the value cannot go along to
    // another destination.
    if (!isBookmaker) UiSetFeatureWithMessage(page, Setting::narrowBooks, false);
}

// Offers what the job's destination can do.
void FollowDestination(Dialog page) {
    // Read from the settings and not passed in, because a refused choice leaves the old
    // destination in force.
    const DWORD destination = UiGetFeature(Setting::destination);
    ShowStaples(page, destination);
    FinishingPageEnableJog(page, destination);
    FinishingPageEnableTrim(page, destination);
    FinishingPageUpdateNarrowBooks(page, destination);
    // Has to come last: narrow books may just have been switched off above, and the box should
    // show that.
    for (const SettingBox& box : kBoxes)
        FinishingPageRevertCheck(page, box);
}

void FinishingPageRefresh(Dialog page) {
    FinishingState& state = page.state<FinishingState>();
    state.destination.showValue(UiGetFeature(Setting::destination));
    state.sheetOrder.showValue(UiGetFeature(Setting::sheetOrder));
    // Shows the staple position too, which is why it is missing above.
    FollowDestination(page);
    PunchingRefresh(page);
}

// False for a control that is not one of the buttons. After a conflict the button from before is down again.
bool Choose(Dialog page, SettingButtons& buttons, DWORD setting, int id) {
    const std::optional<DWORD> value = buttons.valueOf(id);
    // Lets OnClick offer one id to each group in turn: a group that does not own it changes
    // nothing.
    if (!value) return false;
    UiSetFeatureWithMessage(page, setting, *value);
    // Read back instead of showing the value clicked, since the setting may have been refused.
    buttons.showValue(UiGetFeature(setting));
    return true;
}

void OnClick(Dialog page, int id) {
    FinishingState& state = page.state<FinishingState>();
    // Only a click on a destination changes what the other controls may offer, so only that one
    // updates them.
    if (Choose(page, state.destination, Setting::destination, id)) FollowDestination(page);
    Choose(page, state.staple, Setting::staple, id);
    Choose(page, state.sheetOrder, Setting::sheetOrder, id);
    // By now the click has changed the check, so isChecked() is the new value. A result other than
    // 0 means it was not taken, and the box goes back to the setting.
    for (const SettingBox& box : kBoxes)
        if (id == box.id && UiSetFeatureWithMessage(page, box.setting, page[id].isChecked()) != 0)
            FinishingPageRevertCheck(page, box);
}

bool OnMessage(Dialog page, UINT message, WPARAM, LPARAM lParam) {
    // Punching hears of each notification, but the result stays false, so the message is not
    // claimed here.
    if (message == WM_NOTIFY) PunchingOnNotify(page, reinterpret_cast<const NMHDR*>(lParam)->code);
    return false;
}

void OnHScroll(Dialog page, WORD, int) { page.markChanged(); }

}  // namespace

void FinishingPageInit(Dialog page) {
    page.setOwnTexts({IDC_FINISH_OUTPUT_GROUP, IDC_FINISH_GROUP, IDC_FINISH_STAPLE_HINT});
    page.setTexts(
        {{IDC_FINISH_JOG, IDS_JOG}, {IDC_FINISH_TRIM, IDS_TRIM}, {IDC_FINISH_NARROW_BOOKS, IDS_NARROW_BOOKS}});
    FinishingState& state = page.state<FinishingState>();
    // The three groups need their tables before FinishingPageRefresh shows values in them. In the
    // same way PunchingInit comes before PunchingRefresh.
    state.destination.init(page, IDC_FINISH_OUTPUT_LABEL, IDS_OUTPUT, kDestinations);
    state.staple.init(page, IDC_FINISH_STAPLE_LABEL, IDS_STAPLE_POSITION, kStaples);
    state.sheetOrder.init(page, IDC_FINISH_ORDER_LABEL, IDS_SHEET_ORDER, kSheetOrders);
    PunchingInit(page);
    FinishingPageRefresh(page);
}

void FinishingPageOnCommand(Dialog page, WPARAM wParam, LPARAM) {
    // The controls of this page matter only when clicked. Punching gets the code as well, so it
    // can also react to other notifications.
    if (HIWORD(wParam) == BN_CLICKED) OnClick(page, LOWORD(wParam));
    PunchingOnCommand(page, LOWORD(wParam), HIWORD(wParam));
    page.markChanged();
}

INT_PTR CALLBACK FinishingPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    // The refresh on activation picks up what has changed in the settings while another page was
    // in front.
    static constexpr PageRouting routing = {.slot = Slot::finishing,
                                            .helpTopic = HELP_FINISHING_PAGE,
                                            .commands = Commands::own,
                                            .onSetActive = FinishingPageRefresh,
                                            .onHScroll = OnHScroll,
                                            .onMessage = OnMessage};
    return RoutePageMessage(routing, page, message, wParam, lParam);
}
