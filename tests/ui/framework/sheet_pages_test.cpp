/*
 * Checks how a property sheet gets its pages and how those pages act together once the sheet is
 * open. The PageBuilder tests call the builder directly with a fake service, which records every
 * page it is offered and can refuse some by template. The SheetWithPages tests open a real sheet
 * on three small pages and work it through a simulated user, reading the outcome from the sheet's
 * context, the stored settings or the buttons. Those pages share one counter of initialisations,
 * so a test that reads it must first set it to zero.
 */
#include "ui/framework/sheet_pages.h"

#include "config/settings_lists.h"
#include "driver/devmode/stored_default.h"
#include "ids/dialogs.h"
#include "pal/module.h"
#include "ui/framework/settings_operations.h"
#include "ui/test_sheet.h"

using namespace platform;
using Texts = std::vector<std::string>;

namespace {

// The property-sheet service, as far as the page builder sees it. It refuses the pages of some templates.
struct Service : PROPSHEETUI_INFO {
    // Stores its own address in hComPropSheet, because the callback captures nothing and finds the
    // object only through that handle. A moved or copied service would leave the callback writing
    // to the old one.
    explicit Service(std::set<WORD> refused = {}) : PROPSHEETUI_INFO{}, refused(std::move(refused)) {
        hComPropSheet = this;
        pfnComPropSheet = [](HANDLE self, UINT, LPARAM description, LPARAM) -> LONG_PTR {
            auto& service = *static_cast<Service*>(self);
            // Kept as a shallow copy for the later checks of flags and lParam. The title is turned
            // into text here, during the call, so nothing depends on how long the builder keeps
            // the string.
            const auto& page = service.pages.emplace_back(*reinterpret_cast<PROPSHEETPAGEW*>(description));
            // The template pointer carries a resource number rather than an address, so its low
            // word is the template's id.
            const WORD templateId = LOWORD(reinterpret_cast<ULONG_PTR>(page.pszTemplate));
            service.offered += utf8(page.pszTitle) + " " + std::to_string(templateId) + "; ";
            // The record is made before the refusal, so a refused page still shows in the list of
            // offers. Zero stands for a page that was not created, and the template's id serves as
            // the handle of one that was.
            return service.refused.contains(templateId) ? 0 : templateId;
        };
    }
    // Adding the pages leaves the context's address in UserData, after a refusal too, and it is
    // released here. The body runs before the members are destroyed, so the settings still exist
    // at that moment.
    ~Service() { SheetDestroyContext(reinterpret_cast<SheetContext*>(UserData)); }

    LONG addPages(const SettingsPrinter& press, bool isDeviceSheet = false) {
        // The third value is the template for a document's sheet and the fourth the one for the
        // printer's own sheet. Zero leaves the page out, so a device sheet gets only Fonts, with
        // template 1031.
        static constexpr PageTableEntry table[] = {{Slot::job, IDS_PAGE_JOB, 16, 0},
                                                   {Slot::fonts, IDS_PAGE_FONTS, 12, 1031},
                                                   {Slot::summary, IDS_PAGE_SUMMARY, 23, 0}};
        settings = press.defaults();
        OwnedSheetContext context(
            SheetCreateContext(OwnedConfiguration(ConfigCreate(press.handle.get(), ConfigModeSheets)), settings));
        context->isDeviceSheet = isDeviceSheet;
        // The context is moved into the call and must not be used here afterwards. The entry after
        // the table is the page offered in place of the others when the first one is refused.
        return SheetAddPages(std::move(context), *this, {table, {Slot::about, IDS_PAGE_ABOUT, 1098, 1098}});
    }

    std::set<WORD> refused;
    std::vector<PROPSHEETPAGEW> pages;
    std::string offered;
    DriverDevmode settings;
};

// Counts initialisations over all the pages and tests of this program, and nothing sets it back by
// itself.
int shown;
// Takes the plain page of a slot and replaces two handlers. The check box reports its own state as
// the page's changed state, so clearing it takes the change back, which several tests below rely
// on.
template <Slot slot>
constexpr PageTableEntry countingPage(WORD titleId) {
    PageTableEntry page = plainPage<slot>(titleId);
    page.onInit = [](Dialog) { ++shown; };
    page.onCommand = [](Dialog own, WPARAM command, LPARAM) {
        if (command == IDC_TEST_CHECK) own.setChanged(own[IDC_TEST_CHECK].isChecked());
    };
    return page;
}
constexpr PageTableEntry kPages[] = {countingPage<Slot::job>(IDS_PAGE_JOB),
                                     countingPage<Slot::watermarks>(IDS_PAGE_WATERMARKS),
                                     countingPage<Slot::fonts>(IDS_PAGE_FONTS)};

// The printer is declared before the sheet, so it is destroyed after it. The three copies in the
// ini text are what the "Driver settings" entry is later expected to bring.
struct SheetWithPages : testing::Test {
    SettingsPrinter press{withTestPages({.ini = "[PrinterSettings]\nCopies=3\n"})};
    TestSheet sheet{{.table = kPages}};
    User& user = sheet.user;
};

}  // namespace

// Refusing the first page (16) leads to the About page and still succeeds, unless that is refused
// as well. Refusing a later one (12) ends the work with 0, and Summary is never offered.
TEST(PageBuilder, OffersThePagesOfItsSheetUntilOneIsRefused) {
    const struct {
        bool isDeviceSheet;
        std::set<WORD> refused;
        const char* offered;
        LONG result;
    } rows[] = {
        {false, {}, "Job 16; Fonts 12; Summary and templates 23; ", 1},
        {true, {}, "Fonts 1031; ", 1},
        {false, {12}, "Job 16; Fonts 12; ", 0},
        {false, {16}, "Job 16; About 1098; ", 1},
        {false, {16, 1098}, "Job 16; About 1098; ", 0},
    };
    const SettingsPrinter press;
    for (const auto& row : rows) {
        Service service(row.refused);
        EXPECT_EQ(service.addPages(press, row.isDeviceSheet), row.result) << row.offered;
        EXPECT_EQ(service.Result, static_cast<ULONG_PTR>(row.result));
        EXPECT_EQ(service.offered, row.offered);
        EXPECT_EQ(service.pages[0].dwSize, 96u);
        // The activation context flag depends on the Windows version, which the next test covers,
        // so it is masked out here.
        EXPECT_EQ(service.pages[0].dwFlags & ~PSP_USEFUSIONCONTEXT, 0x28u);
        EXPECT_EQ(static_cast<ULONG_PTR>(service.pages[0].lParam), service.UserData);
    }
}

TEST(PageBuilder, AttachesTheActivationContextFromWindowsXpOn) {
    SettingsPrinter press;
    const LoadedModule module(LoadLibraryW(GetUiModulePath(press.handle.get()).c_str()));
    SetThisModule(module.get());
    // Windows 2000 is version 5.0 and Windows XP 5.1. The second pass overwrites the registry
    // value of the first, and a new service keeps their pages apart.
    for (const int minor : {0, 1}) {
        press.machine.setRegistry(
            "[HKLM\\SOFTWARE\\Microsoft\\Windows NT\\CurrentVersion]\n\"CurrentMajorVersionNumber\"=dword:5\n"
            "\"CurrentMinorVersionNumber\"=dword:" +
            std::to_string(minor));
        Service service;
        service.addPages(press);
        EXPECT_EQ(service.pages[0].dwFlags, minor ? 0x4028u : 0x28u);
        EXPECT_EQ(service.pages[0].hActCtx != nullptr, minor == 1);
    }
}

TEST_F(SheetWithPages, IsFinishedByTheLastChangedPage) {
    // Both pages are now changed, so applying the job page alone must not save anything yet.
    sheet.open().check("Watched").open("Fonts").check("Watched");
    sheet.settings().pub.dmICMMethod = 257;
    sheet.settings().pub.dmCopies = 9;
    SheetApplyPage(sheet.context(), Slot::job);
    EXPECT_NE(sheet.context().savedDevmode.pub.dmCopies, 9);

    user.press("Apply");
    EXPECT_EQ(sheet.context().savedDevmode.pub.dmCopies, 9);
    // Applying also corrects the settings: 257 comes back as 1, while the 256 set below is kept.
    EXPECT_EQ(sheet.settings().pub.dmICMMethod, 1u);

    sheet.settings().pub.dmICMMethod = 256;
    // The box is still checked after Apply, so it has to be cleared and checked again to make the
    // page changed once more.
    user.uncheck("Watched").check("Watched").press("OK");
    EXPECT_EQ(user.result(), CPSUI_OK);
    EXPECT_EQ(user.settings().dmICMMethod, 256u);
    EXPECT_EQ(press.machine.windows(), 0);
}

// OK without a remaining change reports the same result as Cancel.
TEST_F(SheetWithPages, ReportsNothingWhenAChangeWasTakenBack) {
    EXPECT_TRUE(sheet.open().check("Watched").enabled("Apply"));
    EXPECT_FALSE(user.uncheck("Watched").enabled("Apply"));
    EXPECT_EQ(user.press("OK").result(), CPSUI_CANCEL);
}

TEST_F(SheetWithPages, OfThePrinterTellsOtherProgramsOfItsChange) {
    for (const bool isDeviceSheet : {false, true}) {
        // Each pass has its own window, so a message from the other pass cannot be counted.
        const HWND program = press.machine.window();
        sheet.open([&](SheetContext& context) { context.isDeviceSheet = isDeviceSheet; });
        EXPECT_EQ(user.text(IDC_ABOUT), "About...");
        EXPECT_EQ(user.items(IDC_SAVED_SETTINGS).empty(), isDeviceSheet);
        // The message carries the context's address, which has to be read before Cancel closes the
        // sheet. One message is expected although both Apply and Cancel are pressed.
        const SentMessage change = {WM_DEVMODECHANGE, 0, reinterpret_cast<LPARAM>(&sheet.context())};
        user.check("Watched").press("Apply").press("Cancel");
        EXPECT_EQ(press.machine.sentTo(program), std::vector(isDeviceSheet ? 1 : 0, change));
    }
}

TEST_F(SheetWithPages, TakesOverTheSavedSettingsThatTheUserChooses) {
    const WideText saved = GetUserPrinterFolder(press.handle.get()) + TEXT("\\A.INI");
    // Gives every source its own number of copies, so that the number alone tells which source was
    // used. The order matters: 12 goes to the file before 5 becomes current, and 7 is set on a
    // copy, which leaves the sheet's own settings at 5. A failing ASSERT leaves only this lambda,
    // not the test.
    sheet.open([&](SheetContext& context) {
        context.devmode->pub.dmCopies = 12;
        ASSERT_TRUE(SettingsSaveAs(TEXT("A dozen"), saved, context));
        context.devmode->pub.dmCopies = 5;
        ASSERT_TRUE(SettingsSaveCurrent(context));
        DriverDevmode stored = *context.devmode;
        stored.pub.dmCopies = 7;
        DevmodeWritePrinterDefault(context.hPrinter, stored);
    });
    EXPECT_EQ(user.text("Saved settings"), "Current printer settings");
    const std::pair<const char*, int> rows[] = {{"A dozen", 12},
                                                {"Factory settings", 1},
                                                {"Driver settings", 3},
                                                {"Printer defaults", 7},
                                                {"Current printer settings", 5}};
    for (const auto& [entry, copies] : rows) {
        user.choose("Saved settings", entry).click("Use");
        EXPECT_EQ(sheet.settings().pub.dmCopies, copies) << entry;
    }

    DeleteFileW(saved.c_str());
    SettingsRefreshSavedList(sheet.context());
    EXPECT_EQ(user.items("Saved settings"),
              (Texts{"Current printer settings", "Printer defaults", "Driver settings", "Factory settings"}));
}

TEST_F(SheetWithPages, ShowsNewSettingsOnOpenPagesAndKeepsThemChanged) {
    sheet.open().open("Fonts");
    sheet.context().profileFile = TEXT("coated");
    SettingsWriteScreen(press.handle.get(), TEXT("fine"));  // as if the sheet had failed to read it
    // Opening the pages has already counted, so only what "Use" causes is measured from here.
    shown = 0;
    user.click("Use");
    EXPECT_EQ(shown, 1) << "neither the job page nor one that was never opened";
    // Checking and clearing the box would normally turn Apply off again, but the settings that
    // were taken over still count as a change.
    EXPECT_TRUE(user.check("Watched").uncheck("Watched").enabled("Apply"));

    user.press("OK");
    EXPECT_EQ(user.result(), CPSUI_OK);
    EXPECT_EQ(utf8(SettingsReadProfile(press.handle.get())), "coated");
    EXPECT_EQ(utf8(SettingsReadScreen(press.handle.get())), "fine");
}

TEST_F(SheetWithPages, OffersNoSavedSettingsWithoutPermission) {
    sheet.open([](SheetContext& context) { context.noPermission = true; });
    EXPECT_FALSE(user.enabled(IDC_SAVED_SETTINGS));
    EXPECT_FALSE(user.enabled("Use"));
}

TEST_F(SheetWithPages, IsRefreshingUntilAllItsRefreshedPagesHaveApplied) {
    // All three pages have to be opened first, since a page that was never opened is not refreshed
    // and would not be waited for.
    sheet.open().open("Watermarks").open("Fonts").open("Job").click("Use");
    SheetContext& context = sheet.context();
    for (const Slot slot : {Slot::job, Slot::watermarks, Slot::fonts}) {
        // Read before each page applies, so the last pass shows that two of three are not enough.
        EXPECT_TRUE(context.refreshing);
        SheetApplyPage(context, slot);
    }
    EXPECT_FALSE(context.refreshing);
}
