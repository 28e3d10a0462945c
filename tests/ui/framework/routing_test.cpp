/*
 * Follows window messages from a sheet through the router to the handlers of a page or dialog. The
 * page table can hold only functions without captures, so the routing and the story they write are
 * globals, which the fixture resets before each test. A test fills in the routing, opens the
 * sheet, acts as the user and compares the story, in which the order of entries counts. Other
 * tests look at the help requests and started programs that the simulated machine has recorded.
 */
#include "ui/framework/routing.h"

#include "ids/dialogs.h"
#include "ids/help.h"
#include "ui/framework/help.h"
#include "ui/test_sheet.h"

using namespace platform;

namespace {

// The test says how its page is routed; the handlers write down what they get.
PageRouting routing;
std::string story;

// The destructor's entry shows when the router gives up the state that belongs to the window.
struct PageState {
    ~PageState() { story += "state gone; "; }
};

constexpr PageTableEntry kPage[] = {{
    Slot::notes,
    IDS_PAGE_NOTES,
    IDD_TEST_PAGE,
    0,
    [](HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
        return RoutePageMessage(routing, page, message, wParam, lParam);
    },
    [](Dialog, WPARAM command, LPARAM) {
        // BN_CLICKED is 0, so the whole command value equals the control's number and can be
        // written as it is. Other notifications are left out of the story.
        if (HIWORD(command) == BN_CLICKED) story += "command " + std::to_string(command) + "; ";
    },
    [](Dialog page) {
        // Asking for the state creates it; without this no test would see it go.
        page.state<PageState>();
        story += "init; ";
    },
}};

void Throw(Dialog) { throw std::bad_alloc(); }

struct RoutedPage : testing::Test {
    RoutedPage() {
        routing = {.slot = Slot::notes};
        story.clear();
    }

    static SettingsPrinterTraits traits() {
        SettingsPrinterTraits traits = withTestPages({.files = {{"enUS.chm", ""}}});
        traits.sections = "<u:UserInterfaces><q:WebSite URL='http://press.example'/></u:UserInterfaces>";
        return traits;
    }

    // Yields the command, the file without its folder and the help number. For a name without a
    // backslash, rfind returns npos and adding one wraps to 0, so the whole name is kept.
    std::string lastHelp() const {
        const HelpRequest request = press.machine.help().back();
        return std::to_string(request.command) + " " + request.file.substr(request.file.rfind('\\') + 1) + " " +
               std::to_string(request.helpId);
    }

    // Declared before the sheet, so it is constructed first and destroyed last.
    SettingsPrinter press{traits()};
    TestSheet sheet{{.table = kPage}};
    User& user = sheet.user;
};

}  // namespace

TEST_F(RoutedPage, GetsItsOwnMessagesAndLosesItsStateWithItsWindow) {
    routing.onSetActive = [](Dialog) { story += "active; "; };
    routing.onApply = [](Dialog) { story += "apply; "; };
    routing.onVScroll = [](Dialog, WORD code, int bar) {
        // One spin step arrives as two scroll messages: code 1 for a line down, then 8 for the end
        // of the scroll.
        story += std::to_string(bar) + ":" + std::to_string(code) + " ";
    };
    routing.onDestroy = [](Dialog) { story += "destroy; "; };
    sheet.open().click("Other").spin(IDC_TEST_SPIN, -1).click("Use");
    EXPECT_TRUE(sheet.context().slot(Slot::notes).active);
    user.press("OK");
    // The click on "Use" leaves no entry, as the router keeps that command from the page by
    // default. The state goes last, so the destroy handler can still use it.
    EXPECT_EQ(story, "init; active; command 2012; 1510:1 1510:8 apply; destroy; state gone; ");
}

TEST_F(RoutedPage, ThatHandlesCommandsItselfGetsAllAndNeverBecomesActive) {
    routing.commands = Commands::own;
    sheet.open().click("Use");
    EXPECT_EQ(story, "init; command 32771; command 1620; ");
    EXPECT_FALSE(sheet.context().slot(Slot::notes).active);
}

TEST_F(RoutedPage, GetsNothingAfterItsEnd) {
    const Dialog page = sheet.open().pageWindow();
    SendMessageW(page, WM_DESTROY, 0, 0);
    // This is a valid click and would be written down if it still reached the page.
    SendMessageW(page, WM_COMMAND, IDC_TEST_CHECK, 0);
    EXPECT_EQ(story, "init; state gone; ");
}

TEST_F(RoutedPage, LetsNoExceptionOutAndStaysOpenWhenItCannotApply) {
    // An exception must not pass through a window procedure into Windows. A throwing apply handler
    // keeps the sheet open, and a throwing destroy handler must not stop the state from being
    // released.
    routing.onSetActive = routing.onApply = routing.onDestroy = Throw;
    sheet.open().press("OK");
    ASSERT_TRUE(user.isOpen());
    user.press("Cancel");
    EXPECT_EQ(story, "init; state gone; ");
}

TEST_F(RoutedPage, RunsDialogsThatEachHaveTheirOwnArgument) {
    static constexpr DLGPROC procedure = [](HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
        static constexpr DialogRouting own = {.onCommand = [](Dialog asked, WPARAM, LPARAM) {
            // A state that nobody has set starts as 0, so the inner dialog ends with 8 + 0 and the
            // outer with 7 + 10.
            asked.end(asked.argument<int>() + asked.state<int>());
            return true;
        }};
        return RouteDialogMessage(own, dialog, message, wParam, lParam);
    };
    int outer = 7, inner = 8;
    std::vector<INT_PTR> results;
    const auto run = [&](Dialog owner, int& argument) {
        // The owner is copied, since this call is still waiting in the dialog when the helper
        // returns. The argument refers to a variable of the test, which lives longer.
        user.run([&, owner] { results.push_back(RunModalDialog(owner, IDD_MESSAGE, procedure, &argument)); });
        return Dialog(user.in(IDD_MESSAGE).window());
    };
    const Dialog first = run(sheet.open().pageWindow(), outer);
    first.state<int>() = 10;
    run(first, inner);
    // Opening the inner dialog must not replace the argument of the outer one.
    EXPECT_EQ(first.argument<int>(), 7);
    user.press(IDC_MESSAGE_OK).press(IDC_MESSAGE_OK);
    // The inner dialog lies on top and closes first, so its result comes first.
    EXPECT_EQ(results, (std::vector<INT_PTR>{8, 17}));
    EXPECT_TRUE(sheet.context().modalDialogs.empty());
}

TEST_F(RoutedPage, GoesOnWhenADialogCannotBeShown) {
    static constexpr DLGPROC failing = [](HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
        return RouteDialogMessage({.onInit = Throw}, dialog, message, wParam, lParam);
    };
    const Dialog page = sheet.open().click("About").pageWindow();  // this sheet has no such dialog
    user.run([&] {
        // An init handler that throws, an unknown template and a missing owner all give -1, and
        // none leaves a dialog behind.
        EXPECT_EQ(RunModalDialog(page, IDD_MESSAGE, failing), -1);
        EXPECT_EQ(RunModalDialog(page, 4711, failing), -1);
        EXPECT_EQ(RunModalDialog(nullptr, IDD_MESSAGE, failing), -1);
    });
    EXPECT_FALSE(user.isInterrupted());
}

TEST_F(RoutedPage, HasHelpOnItselfAndItsControlsUntilItIsClosed) {
    static constexpr int icons[] = {IDC_TEST_HELP_ICON};
    routing.helpTopic = IDH_WATERMARK_PAGE;
    routing.helpIcons = icons;
    sheet.open().press("Help");
    EXPECT_EQ(lastHelp(), "0 ENUS.CHM::/IDH_COLOR_WATERMARK_PAGE.htm 0");
    // The topic is chosen at each request: the colour variant gives way to the plain one as soon
    // as the settings turn monochrome.
    sheet.settings().priv.ulColorMode = ColorMode::monochrome;
    user.press("Help");
    EXPECT_EQ(lastHelp(), "0 ENUS.CHM::/IDH_WATERMARK_PAGE.htm 0");
    PageShowHelpTopic(sheet.page(), HELP_NOTES_PAGE);
    EXPECT_EQ(lastHelp(), "0 ENUS.CHM::/.htm 0");

    user.rightClick("Use");
    // 16 is the pop-up help command for a right click; F1 uses 17.
    EXPECT_EQ(lastHelp(), "16 ENUS.CHM::/popup.txt 11");
    user.focus("About").key(VK_F1);
    EXPECT_TRUE(std::ranges::count(press.machine.help(), 4u, &HelpRequest::helpId));

    const size_t requests = press.machine.help().size();
    // The page itself as the target means a click beside the controls, which has no help.
    PageOnContextMenu(sheet.page(), sheet.page());
    EXPECT_EQ(press.machine.help().size(), requests);
    user.click(IDC_TEST_HELP_ICON);
    EXPECT_EQ(press.machine.help().back().control, IDC_TEST_HELP_ICON);

    user.press("Cancel");
    // Closing the page also closes its help windows; the next test shows that a dialog on top of
    // it must not.
    EXPECT_EQ(press.machine.help().back().command, UINT{HH_CLOSE_ALL});
}

TEST_F(RoutedPage, HasADialogWithASlotWhoseEndLeavesTheHelpOpen) {
    static constexpr DLGPROC procedure = [](HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
        return RouteDialogMessage({.slot = Slot::paperOptions}, dialog, message, wParam, lParam);
    };
    const Dialog page = sheet.open().pageWindow();
    user.run([&] { RunModalDialog(page, IDD_MESSAGE, procedure); }).in(IDD_MESSAGE);
    const Dialog dialog = user.window();
    EXPECT_EQ(dialog.slot(), Slot::paperOptions);
    user.focus(IDC_MESSAGE_OK).key(VK_F1).run([&] { dialog.end(0); });
    // The slot must forget its window, or later lookups would reach a dialog that has ended.
    EXPECT_FALSE(PageInSlot(sheet.context(), Slot::paperOptions).findSheet());
    // The last request is still the F1 one, so no command to close the help followed.
    EXPECT_EQ(lastHelp(), "17 ENUS.CHM::/popup.txt 0");
}

TEST_F(RoutedPage, PaintsItsPreviewAnewWithSavedSettings) {
    routing.onPaint = [](Dialog) { story += "paint; "; };
    sheet.open();
    sheet.context().slot(Slot::notes).active = false;  // the constraint check would paint it too
    story.clear();
    user.click("Use");
    EXPECT_EQ(story, "paint; ");
}

TEST(Help, OnColourDiffersForImagesAndFindsItsControlByRegistry) {
    SettingsPrinter press(withTestPages({.language = "image/tiff"}));
    press.machine.setRegistry(
        "[HKLM\\SOFTWARE\\Classes\\CLSID\\{ADB880A6-D8FF-11CF-9377-00AA003B7A11}\\InprocServer32]\n"
        "@=\"C:\\\\Gone\\\\help.ocx\"");
    // The path is returned just as registered; no such file has been written to the machine.
    EXPECT_EQ(HtmlHelpFindControl(), "C:\\Gone\\help.ocx");
    TestSheet sheet;
    PageShowHelpTopic(sheet.open().pageWindow(), IDH_COLOR_PAGE);
    UiHtmlHelpA(nullptr, "narrow.chm", HH_DISPLAY_TOPIC, 0);
    ASSERT_EQ(press.machine.help().size(), 2u);
    // No help file was given to this printer, so nothing stands before the "::".
    EXPECT_EQ(press.machine.help()[0].file, "::/IDH_IMAGE_COLOR_PAGE.htm");
    EXPECT_EQ(press.machine.help()[1].file, "narrow.chm");
}

TEST_F(RoutedPage, ShowsAHandOverItsCaptionWhichChangesTheUnit) {
    routing.onPaint = [](Dialog) { story += "paint; "; };
    sheet.open().pointAt(IDC_PREVIEW);
    const HCURSOR usual = GetCursor();
    // The caption comes twice because moving within the same control must keep the hand as well.
    for (const int hot : {IDC_PREVIEW_CAPTION, IDC_PREVIEW_CAPTION, IDC_LOGO}) {
        user.pointAt(hot);
        EXPECT_EQ(GetCursor(), LoadCursorW(nullptr, IDC_HAND));
    }
    user.pointAt(IDC_PREVIEW);
    EXPECT_EQ(GetCursor(), usual);

    story.clear();
    user.click(IDC_PREVIEW_CAPTION);
    EXPECT_TRUE(sheet.context().captionMetric);
    // Changing the unit paints the preview exactly once.
    EXPECT_EQ(story, "paint; ");
}

TEST_F(RoutedPage, OpensTheWebSiteBehindItsLogo) {
    press.machine.write("C:\\web.exe", "");
    sheet.open().click(IDC_LOGO);
    // Without a registered command for http, the click does nothing.
    EXPECT_TRUE(press.machine.started().empty());
    const struct {
        const char *root, *command, *started;
    } rows[] = {
        {"HKLM", R"(C:\\web.exe)", R"(C:\web.exe "http://press.example")"},
        {"HKLM", R"(C:\\web.exe -url \"%1\" -new)", R"(C:\web.exe -url "http://press.example" -new)"},
        {"HKCU", R"(C:\\web.exe %1 -own)", R"(C:\web.exe  "http://press.example"  -own)"},
    };
    for (const auto& row : rows) {
        press.machine.setRegistry("[" + std::string(row.root) +
                                  "\\SOFTWARE\\Classes\\http\\shell\\open\\command]\n@=\"" + row.command + "\"");
        user.click(IDC_LOGO);
        ASSERT_FALSE(press.machine.started().empty());
        EXPECT_EQ(press.machine.started().back().commandLine, row.started);
    }
}
