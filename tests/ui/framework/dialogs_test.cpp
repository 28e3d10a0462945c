/*
 * Drives the message, question, file and settings dialogs over a sheet with a single page. A call
 * that opens a modal dialog is started through the test user, who gets control back while the
 * dialog is still waiting; its result may be read only after the dialog has been closed. The tests
 * check text, position and answer, and what remains afterwards: the current folder, the open sheet
 * and the saved settings.
 */
#include "ids/dialogs.h"
#include "controller/facade/current_controller.h"
#include "controller/facade/job_settings.h"
#include "controller/started_controller.h"
#include "ui/framework/file_dialogs.h"
#include "ui/framework/message_dialog.h"
#include "ui/framework/messages.h"
#include "ui/framework/settings_dialogs.h"
#include "ui/framework/settings_operations.h"
#include "ui/test_sheet.h"

using namespace platform;

namespace {

constexpr PageTableEntry kSettingsPage[] = {plainPage<Slot::settings>()};

struct Dialogs : testing::Test {
    Dialogs() {
        machine.install(withTestPages(samplePrinter("QIR-900")));
        page = sheet.open().pageWindow();
    }

    // Gives the distance to each edge of the parent window, not a rectangle on the screen. A
    // dialog centred across the sheet therefore has equal left and right values, give or take one
    // pixel for an odd difference in width.
    RECT placeOnSheet() const {
        RECT own, frame;
        GetWindowRect(user.window(), &own);
        GetWindowRect(GetParent(user.window()), &frame);
        return {own.left - frame.left, own.top - frame.top, frame.right - own.right, frame.bottom - own.bottom};
    }

    PrintShopMachine machine;
    TestSheet sheet{{.table = kSettingsPage}, "QIR-900"};
    User& user = sheet.user;
    Dialog page;
    std::optional<SettingsFileChoice> choice;
};

}  // namespace

TEST_F(Dialogs, TheMessageDialogShowsAStringOrAText) {
    user.run([&] { UiShowMessage(page, IDS_SETTINGS_NAME_USED); }).in("Please note");
    EXPECT_TRUE(user.message().starts_with("There are already settings"));
    EXPECT_EQ(placeOnSheet().top, 80);
    EXPECT_NEAR(placeOnSheet().left, placeOnSheet().right, 1);
    user.run([&] { SendMessageW(user.window(), WM_COMMAND, IDOK, 0); }).key(VK_ESCAPE);
    // The sheet is the current window again: the dialog has gone and has not taken the sheet with
    // it.
    EXPECT_EQ(user.window(), GetParent(page));

    sheet.context().accessDenied = true;
    user.run([&] { UiShowMessageText(page, TEXT("R&D"), MessageKind::information); }).in("Settings applied");
    EXPECT_EQ(placeOnSheet().top, 60);
    // Windows controls can take an ampersand for a mnemonic prefix; here it has to come back
    // unchanged.
    EXPECT_EQ(user.dismiss(), "R&D");

    // A number without a string still brings up the dialog, with an empty text.
    EXPECT_EQ(user.run([&] { UiShowMessage(page, 4711); }).dismiss(), "");
}

TEST_F(Dialogs, TheProgramStaysInItsFolderWhenTheUserChoosesAFile) {
    machine.write("C:\\Letters\\Draft.doc", "Dear").write("C:\\Jobs\\Manual.dsf", "");
    SetCurrentDirectoryW(TEXT("C:\\Letters"));
    user.run([&] { AskForFileToOpen(page, MAX_PATH); }).chooseFile("C:\\Jobs\\Manual.dsf");
    // The relative name is still found in C:\Letters, although the file was chosen in C:\Jobs. The
    // system's file dialog can change the current folder, which would break relative paths of the
    // program that prints.
    EXPECT_EQ(machine.read("Draft.doc"), "Dear");
}

TEST_F(Dialogs, ARefusedSettingShowsItsConflict) {
    LONG result = 0;
    const auto set = [&](DWORD id, DWORD value) -> User& {
        // The number and value are captured by copy because the call may still be waiting in its
        // dialog when this helper has returned. The result lives in the test itself and can be
        // captured by reference.
        return user.run([&, id, value] { result = UiSetFeatureWithMessage(page, id, value); });
    };
    EXPECT_FALSE(set(Setting::copies, 2).isInterrupted());
    // No controller has been put in place yet, so the setting is not made and no dialog appears.
    EXPECT_EQ(result, -1);

    user.run([&] {
        ExchangeController(std::make_unique<TKV_Controller>());
        StartWithSampleMedia(*CurrentController());
    });
    EXPECT_FALSE(set(Setting::copies, 2).isInterrupted());
    EXPECT_EQ(result, 0);
    // Dismissing the dialog lets the call return; before that the result would still be the 0 of
    // the previous call. A refusal returns the number of the very string that was shown.
    const std::string message = set(Setting::staple, Staple::front).dismiss();
    EXPECT_EQ(result, IDS_CONFLICT_STAPLE_OUTPUT);
    EXPECT_EQ(message, utf8(page.string(result)));
    // Takes the controller out again, as the first check above counts on there being none.
    user.run([] { ExchangeController(nullptr); });
}

TEST_F(Dialogs, AQuestionReturnsItsAnswer) {
    int answer = 0;
    user.run([&] { answer = UiAskOkCancel(page, page.config(), IDS_CONSTRAINT_TITLE, IDS_SETTINGS_NAME_USED); });
    user.in("Conflicting Settings").answer("Cancel");
    EXPECT_EQ(answer, IDCANCEL);
    // 17 is the stop icon (16) together with the OK and Cancel buttons (1).
    EXPECT_EQ(machine.boxes().back().type, 17u);
}

TEST_F(Dialogs, SettingsAreSavedUnderANewNameAndChosenByIt) {
    user.run([&] { choice = SettingsAskForFile(page); }).in("Choose Settings");
    EXPECT_FALSE(user.enabled("OK"));
    user.press("Cancel");

    user.run([&] { choice = SettingsAskForName(page); }).in("Save Settings");
    EXPECT_EQ(placeOnSheet().top, 25);
    EXPECT_FALSE(user.enabled("OK"));
    // The x is deleted again before Enter, so the name is empty once more.
    user.type(IDC_SETTINGS_NAME, "x\b\n");
    EXPECT_FALSE(choice) << "without a name, Enter cancels";

    user.run([&] { choice = SettingsAskForName(page); }).in("Save Settings");
    // Of 300 characters the field accepts 260, which is MAX_PATH.
    EXPECT_EQ(user.paste(IDC_SETTINGS_NAME, std::string(300, 'n')).text(IDC_SETTINGS_NAME).size(), 260u);
    // The name is refused though nothing has been saved yet, and whatever its case. The dialog
    // stays open with the focus in the name, so another one can be typed at once.
    user.type(IDC_SETTINGS_NAME, "factory SETTINGS").press("OK").in("Name Already Used").dismiss();
    EXPECT_TRUE(user.focused(IDC_SETTINGS_NAME));
    user.type(IDC_SETTINGS_NAME, "Manuals\n");
    ASSERT_TRUE(choice);
    const SettingsFileChoice saved = *choice;
    // The dialog only returns a name and a path; saving is a step of its own. The list must then
    // be refreshed for the next dialog to offer the new entry.
    ASSERT_TRUE(SettingsSaveAs(saved.name, saved.path, sheet.context()));
    SettingsRefreshSavedList(sheet.context());

    user.run([&] { choice = SettingsAskForFile(page); }).in("Choose Settings");
    EXPECT_EQ(user.items(IDC_SETTINGS_LIST), std::vector<std::string>{"Manuals"});
    user.key(VK_ESCAPE);
    EXPECT_FALSE(choice);
    // OK works without a click in the list, so the only entry is already selected.
    user.run([&] { choice = SettingsAskForFile(page); }).in("Choose Settings").press("OK");
    ASSERT_TRUE(choice);
    EXPECT_EQ(utf8(choice->path), utf8(saved.path));
}
