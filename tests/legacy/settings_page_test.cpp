/*
 * Tests the page that saves, loads, deletes and restores printer settings. The fixture opens no
 * page itself: a test opens the sheet first, then changes the number of copies, which serves as
 * the visible mark of which settings are in force. It is read back from the preview line, the
 * Media page and the devmode. Most actions end in a message that must be dismissed before the next
 * step.
 */
#include "driver/devmode/stored_default.h"
#include "legacy/older_pages.h"
#include "ui/framework/settings_operations.h"

using namespace platform;

namespace {

constexpr UINT kInformation = MB_OK | MB_ICONINFORMATION;
constexpr UINT kStop = MB_OK | MB_ICONHAND;

struct SettingsPage : testing::Test {
    // Dismisses the message in front.
    void expectMessage(std::string_view text, UINT type) {
        // Dismissing returns the text of the message; its type is then read from the machine's
        // record of boxes, where it is the latest.
        EXPECT_EQ(user.in("Settings").dismiss(), text);
        EXPECT_EQ(sheet.machine.boxes().back().type, type) << text;
    }
    // Goes through the Media page and ends on Settings, so that a button of that page can be
    // clicked next. The change is not applied yet.
    User& changeCopies(const char* copies) { return user.open("Media").type("Copies", copies).open("Settings"); }
    bool isOffered(const char* name) const { return std::ranges::count(user.items(IDC_SAVED_SETTINGS), name) == 1; }
    std::string previewLine() const { return user.text(IDC_PREVIEW_LINE_FIRST); }
    // The low word of the answer is the button's id; the high word just says that there is one.
    int defaultButton() const { return LOWORD(SendMessageW(user.pageWindow(), DM_GETDEFID, 0, 0)); }

    // Adds a section with 3 copies to the sample printer's file, so that the driver settings can
    // be told from the factory settings with 1.
    OlderSheet sheet{edited(samplePrinter("QIR-900"), "[InstallableOptions]",
                            "[PrinterSettings]\nCopies=3\n[InstallableOptions]", "QIR-900.INI")};
    // Refers to the sheet's own user, so the sheet has to be declared before it.
    User& user = sheet.user;
};

}  // namespace

TEST_F(SettingsPage, SettingsAreSavedUnderANameLoadedAndDeleted) {
    sheet.open("Settings").press("Help").press("OK");
    EXPECT_TRUE(sheet.machine.help().at(0).file.ends_with("IDH_SETTINGS_PAGE.htm"));
    EXPECT_EQ(differences(sheet.after(), sheet.before), "");

    sheet.open("Media");
    // Unapplied changes raise a question first. Cancel ends the action there, without asking for a
    // name.
    changeCopies("12").click("Save as").answer("Cancel");
    EXPECT_FALSE(user.isInterrupted());
    // After Yes the 12 copies are applied as well as saved, as the devmode read below shows.
    user.click("Save as").answer("Yes").in("Save Settings").type(IDC_SETTINGS_NAME, "Manuals").press("OK");
    expectMessage("The settings have been saved.", kInformation);
    EXPECT_EQ(defaultButton(), IDC_SETTINGS_SAVE_AS);
    EXPECT_TRUE(isOffered("Manuals"));
    const std::string path =
        utf8(std::ranges::find(sheet.context().savedSettings, u"Manuals", &SavedSettingsEntry::name)->path);
    const std::string file = sheet.machine.read(path);
    EXPECT_NE(file, "");
    const DriverDevmode saved = sheet.after();
    EXPECT_EQ(saved.pub.dmCopies, 12);

    // Applies another number first, so that the 12 seen after loading can come just from the saved
    // file.
    changeCopies("4").press("Apply");
    EXPECT_TRUE(says(previewLine(), "4 co"));
    user.click("Load").in("Choose Settings").press("OK");
    expectMessage("The settings have been loaded.", kInformation);
    EXPECT_TRUE(says(previewLine(), "12 co"));
    EXPECT_EQ(user.open("Media").text("Copies"), "12");
    user.press("OK");
    EXPECT_EQ(user.result(), CPSUI_OK);
    EXPECT_EQ(differences(sheet.after(), saved), "");

    // Cancelling must leave the file as it was and the focus on the button, ready for the second
    // attempt.
    sheet.open("Settings").click("Delete").in("Choose Settings").press("Cancel");
    EXPECT_EQ(sheet.machine.read(path), file);
    EXPECT_TRUE(user.focused("Delete"));
    user.click("Delete").in("Choose Settings").press("OK");
    EXPECT_FALSE(sheet.machine.has(path));
    EXPECT_FALSE(isOffered("Manuals"));
    // With the deleted settings gone, focus and default button move on from Delete to Load.
    EXPECT_TRUE(user.focused("Load"));
    EXPECT_EQ(defaultButton(), IDC_SETTINGS_LOAD);
}

TEST_F(SettingsPage, TheCurrentSettingsAreSavedAndReloaded) {
    sheet.open("Media");
    changeCopies("7").click(IDC_SETTINGS_SAVE_CURRENT).answer("Cancel").click(IDC_SETTINGS_SAVE_CURRENT).answer("Yes");
    expectMessage("The current printer settings have been saved.", kInformation);
    const DriverDevmode saved = sheet.after();
    changeCopies("2").press("Apply").click("Reload");
    expectMessage("The current printer settings have been reloaded.", kInformation);
    EXPECT_TRUE(says(previewLine(), "7 co"));
    user.press("OK");
    EXPECT_EQ(sheet.after().pub.dmCopies, 7);
    EXPECT_EQ(differences(sheet.after(), saved), "");
}

TEST_F(SettingsPage, EachDefaultHasItsButton) {
    const struct {
        const char* button;
        DefaultSource source;
        int copies;
        const char* message;
    } rows[] = {{"Factory settings", BuiltInDefault, 1, "The factory settings have been restored."},
                {"Driver settings", AdministratorDefault, 3, "The driver settings have been restored."},
                {"Printer defaults", PrinterDefault, 9, "The printer defaults have been restored."}};
    for (const auto& row : rows) {
        // Stores 9 copies as the printer's default and then sets the sheet to 5, a number that no
        // row expects, so that each button has something to change.
        sheet.open("Settings", [](SheetContext& context) {
            context.devmode->pub.dmCopies = 9;
            DevmodeWritePrinterDefault(context.hPrinter, *context.devmode);
            context.devmode->pub.dmCopies = 5;
        });
        user.click(row.button);
        expectMessage(row.message, kInformation);
        // The values of DefaultSource serve as the ids of the buttons too.
        EXPECT_EQ(defaultButton(), row.source);
        // The preview line begins with the number just for more than one copy, so 1 must not
        // appear there.
        EXPECT_EQ(previewLine().starts_with(std::to_string(row.copies)), row.copies > 1) << previewLine();
        EXPECT_TRUE(user.enabled("Apply"));
        user.press("OK");
        EXPECT_EQ(sheet.after().pub.dmCopies, row.copies);
    }
}

TEST_F(SettingsPage, FailuresAreToldAndChangeNothing) {
    // Saves one entry while the calls still work, as Load needs something to choose. Nothing has
    // been changed, so no question comes before the name.
    sheet.open("Settings")
        .click("Save as")
        .in("Save Settings")
        .type(IDC_SETTINGS_NAME, "Manuals")
        .press("OK")
        .dismiss();
    // From here on writing and reading of the settings files fail, for the rest of the test.
    for (const char* call : {"WritePrivateProfileSectionW", "GetPrivateProfileStringW", "GetPrivateProfileSectionW"})
        sheet.machine.fail(call, ERROR_ACCESS_DENIED);

    user.click(IDC_SETTINGS_SAVE_CURRENT);
    expectMessage("The current printer settings could not be saved.", kStop);
    user.click("Load").in("Choose Settings").press("OK");
    expectMessage("The settings could not be loaded.", kStop);
    user.click("Save as").in("Save Settings").type(IDC_SETTINGS_NAME, "Leaflets").press("OK");
    expectMessage("The settings could not be saved.", kStop);
    user.click("Reload");
    expectMessage("The current printer settings could not be reloaded.", kStop);
    // Neither a failed save nor a failed load may leave half of its values in the settings.
    EXPECT_EQ(differences(sheet.after(), sheet.before), "");
}

TEST_F(SettingsPage, AReadOnlySheetOffersNoButton) {
    sheet.open("Settings", [](SheetContext& context) { context.noPermission = true; });
    for (const int button : {IDC_SETTINGS_SAVE_AS, IDC_SETTINGS_LOAD, IDC_SETTINGS_DELETE, IDC_SETTINGS_SAVE_CURRENT,
                             IDC_SETTINGS_RELOAD, IDC_SETTINGS_FACTORY, IDC_SETTINGS_DRIVER, IDC_SETTINGS_PRINTER})
        EXPECT_FALSE(user.enabled(button)) << button;
}
