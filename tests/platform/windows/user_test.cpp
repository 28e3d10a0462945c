// The user on the sheet of a small driver: two pages, and the number of copies for settings.
#include <winddiui.h>

#include <random>

#include "platform/windows/sample_dialogs.h"
#include "testing/steps.h"

using namespace platform;

namespace {

// Plays a small printer driver whose sheet has two pages. The system calls driver(), which adds
// the pages; pageProcedure() serves both of them and passes their notifications to notified().
// These callbacks are static and reach the fixture through sheet. Calls of the driver and events
// of the pages go into the same record, so their order can be checked.
struct SheetUser : SampleDialogs {
    SheetUser() {
        sheet = this;
        machine.install({.name = "Press 7"});
    }

    User& openSheet() { return user.openPreferences("Press 7", {.function = driver}); }

    // What a step says when it fails.
    static std::string failureOf(const std::function<void()>& step) try {
        // A step that throws nothing gives "it was taken", so a missing failure shows up in the
        // comparison as well.
        step();
        return "it was taken";
    } catch (const StepFailed& failure) {
        return failure.what();
    }
    static std::string reasonOf(const std::function<void()>& step) {
        const std::string failure = failureOf(step);
        // The first line is the reason, and what follows describes the screen. Without a line
        // break find() gives npos and substr() keeps the whole text.
        return failure.substr(0, failure.find('\n'));
    }

    // Is called in two ways. Without a service it is asked for settings directly, and the request
    // is the parameter; with one it takes part in a sheet, and the request hangs on the service.
    static LONG CALLBACK driver(PPROPSHEETUI_INFO service, LPARAM parameter) {
        auto* const request = reinterpret_cast<DOCUMENTPROPERTYHEADER*>(service ? service->lParamInit : parameter);
        // Without a buffer the caller wants to know how large it has to be.
        if (!request->pdmOut) return sizeof(DEVMODEW);
        if (!service) {
            request->pdmOut->dmSize = sizeof(DEVMODEW);
            request->pdmOut->dmCopies = 1;
            return 1;
        }
        sheet->hear("reason " + std::to_string(service->Reason));
        // INIT is the one reason that needs work; the others are just recorded.
        if (service->Reason != PROPSHEETUI_REASON_INIT) return 1;
        *request->pdmOut = *request->pdmIn;
        // The pages write straight into the output buffer, so it holds the working settings even
        // before they are applied.
        sheet->settings = request->pdmOut;
        // Copied because the pages use it after this call has returned.
        sheet->service = *service;
        sheet->addPage(IDD_CONTROLS, u"Job", PSP_HASHELP);
        sheet->addPage(sheet->secondTemplate, u"Margins", 0);
        return 1;
    }

    void addPage(int layout, const WCHAR* title, DWORD flags) {
        PROPSHEETPAGEW page = {};
        page.dwSize = PROPSHEETPAGEW_V3_SIZE;
        page.dwFlags = PSP_USETITLE | flags;
        page.hInstance = library.handle();
        page.pszTemplate = MAKEINTRESOURCEW(layout);
        page.pszTitle = title;
        page.pfnDlgProc = pageProcedure;
        // Each call overwrites the handle, so it ends up as that of the page added last. Both
        // pages report their result with it.
        handle = service.pfnComPropSheet(service.hComPropSheet, CPSFUNC_ADD_PROPSHEETPAGEW,
                                         reinterpret_cast<LPARAM>(&page), 0);
    }

    static INT_PTR CALLBACK pageProcedure(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
        // The margins page has no such control, which tells the two apart.
        const bool isJob = GetDlgItem(page, IDC_COPIES);
        const std::string name = isJob ? "job " : "margins ";
        if (message == WM_INITDIALOG) {
            sheet->hear(name + "starts");
            // Sends EN_CHANGE, which marks the page as changed further down, although the user has
            // done nothing.
            SetDlgItemInt(page, IDC_COPIES, sheet->settings->dmCopies, FALSE);
            SendDlgItemMessageW(page, IDC_PAPER, CB_ADDSTRING, 0, reinterpret_cast<LPARAM>(u"A4"));
            // Posted so that it arrives after the start of the page is complete. PSM_UNCHANGED
            // then takes back the mark, without which Apply would be enabled from the beginning.
            PostMessageW(page, WM_APP, 0, 0);
        }
        if (message == WM_APP) {
            sheet->hear(name + "has started");
            SendMessageW(GetParent(page), PSM_UNCHANGED, reinterpret_cast<WPARAM>(page), 0);
        }
        if (message == WM_DESTROY) sheet->hear(name + "ends");
        if (message == WM_COMMAND && wParam == IDC_MORE) sheet->showDialog(IDD_NOTE, page);
        if (message == WM_COMMAND && wParam == IDC_PAGE_APPLY) sheet->hear("the page's own button");
        if (message == WM_COMMAND && HIWORD(wParam) == EN_CHANGE) {
            SendMessageW(GetParent(page), PSM_CHANGED, reinterpret_cast<WPARAM>(page), 0);
            // Stored with every key. An empty or unreadable number becomes 0, which the page
            // refuses when it is applied.
            if (isJob) sheet->settings->dmCopies = GetDlgItemInt(page, IDC_COPIES, nullptr, FALSE);
        }
        return message == WM_NOTIFY && sheet->notified(page, name, reinterpret_cast<NMHDR*>(lParam)->code);
    }

    bool notified(HWND page, const std::string& name, UINT code) {
        const std::map<UINT, std::string> names = {{PSN_SETACTIVE, "comes"},
                                                   {PSN_KILLACTIVE, "goes"},
                                                   {PSN_APPLY, "applies"},
                                                   {PSN_RESET, "resets"},
                                                   {PSN_HELP, "helps"}};
        if (names.contains(code)) hear(name + names.at(code));
        // The other notifications need no answer. For this one the procedure must return TRUE, or
        // the result stored below would not count.
        if (code != PSN_APPLY) return false;
        const bool refuses = name == "job " && settings->dmCopies == 0;
        // Leads to another call of the driver, "reason 3" in the record. A page that refuses does
        // not report a result.
        if (!refuses) service.pfnComPropSheet(service.hComPropSheet, CPSFUNC_SET_RESULT, handle, CPSUI_OK);
        // PSNRET_INVALID keeps the sheet open and brings this page back to the front.
        SetWindowLongPtrW(page, DWLP_MSGRESULT, refuses ? PSNRET_INVALID : PSNRET_NOERROR);
        return true;
    }

    static inline SheetUser* sheet;
    // Read when the sheet opens, so a test has to change it before that.
    int secondTemplate = IDD_MARGINS;
    DEVMODEW* settings = nullptr;
    PROPSHEETUI_INFO service = {};
    LONG_PTR handle = 0;
};

}  // namespace

TEST_F(SheetUser, PagesStartWhenTheyAreFirstShownAndAllOfThoseApply) {
    openSheet();
    // The margins are absent: the page exists as a tab, but its window is created when it is first
    // opened.
    EXPECT_EQ(heard(), "reason 0, reason 1, job starts, job comes, job has started");
    EXPECT_EQ(user.title(), "Press 7 Printing Preferences");
    EXPECT_EQ(user.pages(), (Texts{"Job", "Margins"}));
    EXPECT_TRUE(user.focused("Copies"));

    user.press("Help").type("Copies", "12").open("Margins");
    EXPECT_EQ(heard(), "job helps, job goes, margins starts, margins comes, margins has started");
    // Help was requested for the first page alone, with PSP_HASHELP.
    EXPECT_FALSE(user.enabled("Help"));
    EXPECT_FALSE(user.visible("Copies"));
    // The page in front is left first, then the pages that have started apply in their order, and
    // after that their windows end.
    user.open("Job").press("OK");
    EXPECT_EQ(heard(),
              "margins goes, job comes, job goes, job applies, reason 3, margins applies, reason 3, "
              "job ends, margins ends, reason 2");
    EXPECT_EQ(user.result(), CPSUI_OK);
    EXPECT_EQ(user.settings().dmCopies, 12);
    EXPECT_EQ(user.reopen().text("Copies"), "12");
}

TEST_F(SheetUser, ApplyIsOfferedWhileAPageHasChangesAndCancelKeepsTheDocumentsSettings) {
    EXPECT_FALSE(openSheet().enabled("Apply"));
    user.type("Copies", "5");
    heard();
    user.press("Cancel");
    // The margins were not opened, so they have nothing to reset or end.
    EXPECT_EQ(heard(), "job resets, job ends, reason 2");
    EXPECT_EQ(user.result(), CPSUI_CANCEL);
    // The driver has already written 5 into its working buffer, but a cancelled sheet does not
    // hand that on to the document.
    EXPECT_EQ(user.settings().dmCopies, 1);
    EXPECT_EQ(user.workingSettings().dmCopies, 5);

    user.reopen().type("Copies", "6");
    heard();
    user.press("Apply");
    // Apply takes the same way as OK but leaves the windows alive, and the page comes back to the
    // front.
    EXPECT_EQ(heard(), "job goes, job applies, reason 3, job comes");
    EXPECT_FALSE(user.enabled("Apply"));
    // What has been applied stands, so cancelling afterwards still counts as OK.
    EXPECT_EQ(user.press("Cancel").result(), CPSUI_OK);
}

TEST_F(SheetUser, APageThatRefusesComesToTheFront) {
    // The line break at the end is Enter and presses the default button. The page with 0 copies
    // refuses, so the sheet changes from the margins back to it.
    openSheet().type("Copies", "0").open("Margins").type("Front > Left", "1\n");
    EXPECT_EQ(user.page(), "Job");
    EXPECT_EQ(reasonOf([&] { user.result(); }), "the sheet is still open");
}

TEST_F(SheetUser, TellsEqualNamesApart) {
    // Both groups have an edit "Left", so the group is named as well. Case and the final colon do
    // not matter.
    openSheet().open("Margins").type("Back > Left", "123456789").type("front > left:", "2");
    EXPECT_EQ(user.text(IDC_BACK_LEFT), "1234");  // no more fits into an edit that cannot scroll
    EXPECT_EQ(user.text(IDC_FRONT_LEFT), "2");
    heard();
    // click() finds the button on the page, and press() takes the one of the sheet.
    EXPECT_EQ(user.click("Apply").press("Apply").page(), "Margins");
    EXPECT_TRUE(heard().starts_with("the page's own button, margins goes, job applies"));
    // An ambiguous name is refused and not resolved to the first match. The whole description is
    // compared, down to the disabled Apply that the step before has left.
    EXPECT_EQ(failureOf([&] { user.type("Left", "1"); }),
              R"("Left" is the name of several controls: say "group > name", or the id
In front is "Press 7 Printing Preferences", page "Margins" of "Job", "Margins"
  group box "Front"
  label "Left:"
  edit "Left:" #30 = "2"
  group box "Back"
  label "Left:"
  edit "Left:" #31 = "1234"
  button "Apply" #32
  button "OK" #1
  button "Cancel" #2
  button "Apply" #12321, disabled
  button "Help" #9, disabled
)");
}

TEST_F(SheetUser, SaysWhyAStepCannotBeTaken) {
    EXPECT_EQ(reasonOf([&] { user.openPreferences("Press 8"); }), "there is no printer \"Press 8\"");
    EXPECT_EQ(reasonOf([&] { user.press("OK"); }), "no sheet and no dialog is open");
    // No such template exists. It is set back before the next opening, which has to succeed.
    secondTemplate = 999;
    EXPECT_EQ(reasonOf([&] { openSheet(); }), "the sheet has no pages, or one without a usable template");
    secondTemplate = IDD_MARGINS;

    openSheet();
    EnableWindow(user.control("Collate"), FALSE);
    ShowWindow(user.control(IDC_NOTES), SW_HIDE);
    EXPECT_EQ(reasonOf([&] { user.check("Collate"); }), "\"Collate\" is disabled");
    // An id finds the hidden edit and can say what is wrong with it; by its name it is not found,
    // as the next line shows.
    EXPECT_EQ(reasonOf([&] { user.type(IDC_NOTES, "a"); }), "#12 is hidden");
    EXPECT_EQ(reasonOf([&] { user.type("Notes", "a"); }), "there is no edit \"Notes\"");
    EXPECT_EQ(reasonOf([&] { user.choose("Paper size", "A5"); }), "\"Paper size:\" has no item \"A5\"; it has \"A4\"");
    EXPECT_EQ(reasonOf([&] { user.open("Finishing"); }), "there is no page \"Finishing\"");
    EXPECT_EQ(reasonOf([&] { user.dismiss(); }), "no dialog has opened");
}

TEST_F(SheetUser, DoesNotAnswerADialogByMistake) {
    openSheet().click("More");
    // The sheet and the message both have an OK, so a step that does not say it means the dialog
    // fails. in() and answer() do say so, and in() also checks the title.
    EXPECT_TRUE(failureOf([&] { user.press("OK"); }).starts_with(R"(a dialog has opened that nobody expects
In front is "Please check"
  label "Covers need collated copies.")"));
    EXPECT_EQ(reasonOf([&] { user.in("About"); }), "the dialog is not \"About\"");
    EXPECT_EQ(user.answer("OK").page(), "Job");
}

TEST_F(SheetUser, CancelsWhatIsOpenInTheEnd) {
    // The temporary user is destroyed at the end of this statement and closes what is open from
    // the inside out: the message first, then the sheet.
    User().openPreferences("Press 7", {.function = driver}).click("More").in("Please check");
    EXPECT_TRUE(heard().ends_with("2 clicked, job resets, job ends, reason 2"));
}

TEST_F(SheetUser, TakesStepsFromACommandLine) {
    openSheet();
    // A verb is followed by as many words as it needs. Enter presses OK at the end, so the 40
    // copies that were pasted become the result.
    for (const Step& step : parseSteps({"type", "#10", "#4", "paste", "Copies", "40", "click", "More", "answer", "OK",
                                        "choose", "Paper size", "#0", "key", "enter"}))
        take(user, step);
    EXPECT_EQ(user.settings().dmCopies, 40);
    EXPECT_EQ(reasonOf([] { parseSteps({"type", "Copies"}); }), "type needs EDIT TEXT");
    EXPECT_EQ(reasonOf([] { parseSteps({"hit", "OK"}); }), "there is no step \"hit\". These there are:");
}

TEST_F(SheetUser, CanHaveCallsFailBetweenSteps) {
    const auto outcomes = [&](const std::vector<std::string_view>& words) {
        for (const Step& step : parseSteps(words))
            take(user, step);
        std::string marks;
        // Calls three times and marks success or failure, so one string shows which of the calls
        // was hit.
        for (WCHAR folder[MAX_PATH]; marks.size() < 3;)
            marks += GetTempPathW(MAX_PATH, folder) ? '+' : '-';
        return marks;
    };
    // The second call fails, and with that the order is used up. A plain "fail" lasts until
    // "recover".
    EXPECT_EQ(outcomes({"fail-once", "GetTempPathW", "2"}), "+-+");
    EXPECT_EQ(outcomes({"fail", "GetTempPathW"}), "---");
    EXPECT_EQ(outcomes({"recover"}), "+++");
}

TEST_F(SheetUser, CanTakeAnyStepThatIsOffered) {
    // A fixed seed repeats the same steps in each run, so a failure can be reproduced.
    std::minstd_rand random(1);
    // The text mixes a tab, a letter outside ASCII, Backspace and Enter, keys that can move the
    // focus or close the sheet.
    const Choices choices = {.pick = [&](size_t limit) { return random() % limit; },
                             .text = [](int) { return "1\tä\b\n"; },
                             .path = nullptr};
    std::set<std::string> verbs;
    for (int count = 0; count < 2000; ++count) {
        // A step such as OK or Cancel may have closed the sheet.
        if (!user.isOpen()) openSheet();
        const Step step = anyStep(user, choices);
        verbs.insert(step.verb);
        // Stops at the first refusal and prints the step in words.
        ASSERT_EQ(failureOf([&] { take(user, step); }), "it was taken") << step.words();
    }
    // Guards against a walk that stays in one place: it must have entered a dialog, used a list
    // and a spin control and changed pages.
    EXPECT_TRUE(verbs.contains("in") && verbs.contains("choose") && verbs.contains("spin") && verbs.contains("open"));
}
