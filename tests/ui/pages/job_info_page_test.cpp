/*
 * Works the job information page and checks three things against each other: what the controls
 * show, what the job settings hold, and what the next job says. The fixture's tests read the
 * settings directly after each action, without pressing OK. The story tests go the whole way
 * through preferences, OK and a printed job. The last tests check which characters names may have
 * and how wide text becomes single bytes.
 */
#include "ids/job_info_page.h"

#include "text/codepage.h"
#include "ui/pages/job_sheet.h"
#include "ui/pages/ticket_text.h"
#include "ui/print_shop.h"

using namespace platform;

namespace {

struct JobInfoPage : JobSheetTest {
    JobInfoPage() { user.open("Job information"); }

    static std::string textOf(DWORD setting) { return utf8(UiGetJobSettingText(setting)); }
    // Used to see what the page shows from the settings, as against what its edits happen to hold
    // still.
    User& comeBack() { return comeBackTo("Job information"); }
};

}  // namespace

// Exactly one of the two boxes is on at a time: checking one clears the other, and clearing one
// checks the other.
TEST_F(JobInfoPage, EitherPrintsTheJobOrSendsItOn) {
    EXPECT_FALSE(user.enabled("Destination"));
    EXPECT_FALSE(user.check("Send to a destination on the printer instead").checked("Print"));
    // Without a destination typed, the user's name stands in at once.
    EXPECT_EQ(textOf(Setting::ripPath), "operator");
    EXPECT_EQ(UiGetFeature(Setting::print), 0);
    user.type("Destination", "Цех 印刷");
    EXPECT_EQ(comeBack().text("Destination"), "Цех 印刷");

    user.check("Print");
    EXPECT_FALSE(comeBack().checked("Send to a destination on the printer instead"));
    EXPECT_EQ(UiGetFeature(Setting::print), 1);
    EXPECT_EQ(UiGetFeature(Setting::ripDestination), 0);

    EXPECT_TRUE(user.uncheck("Print").checked("Send to a destination on the printer instead") &&
                user.enabled("Destination"));
    EXPECT_EQ(UiGetFeature(Setting::print), 0);
    EXPECT_EQ(UiGetFeature(Setting::ripDestination), 1);
    // The earlier destination was dropped when "Print" was checked, so the user's name is back.
    EXPECT_EQ(textOf(Setting::ripPath), "operator");
    // A typed slash is left out and the rest is kept, so a destination cannot bring in a further
    // path step.
    EXPECT_EQ(user.type("Destination", "Bindery/2").text("Destination"), "Bindery2");

    EXPECT_TRUE(user.uncheck("Send to a destination on the printer instead").checked("Print"));
    EXPECT_EQ(user.text("Destination") + textOf(Setting::ripPath), "");
    EXPECT_EQ(UiGetFeature(Setting::print), 1);
}

TEST_F(JobInfoPage, GivesAJobWithoutANameTheUsers) {
    EXPECT_EQ(user.check("Store on the printer").text("Job name"), "operator");
    user.check(IDC_INFO_SEND);
    for (const auto& [edit, setting] : {std::pair{"Job name", Setting::store}, {"Destination", Setting::ripPath}}) {
        // The setting already has the user's name while the edit is empty. The edit takes it only
        // when Tab leaves it, so that the name does not get in the way of typing.
        EXPECT_EQ(user.paste(edit, "").text(edit), "") << "while the user may go on typing";
        EXPECT_EQ(textOf(setting), "operator");
        EXPECT_EQ(user.key(VK_TAB).text(edit), "operator");
    }
    EXPECT_EQ(user.check("Require a printer model").text("Model"), "");
}

TEST_F(JobInfoPage, TakesNoMoreTextThanTheJobKeeps) {
    const struct {
        const char *box, *edit;
        size_t longest;
    } fields[] = {{"Send to a destination on the printer instead", "Destination", 254},
                  {"Store on the printer", "Job name", 63},
                  {"Require a printer model", "Model", 30},
                  {"Insert a text", "Text", 254},
                  {"Insert a file", "File", 254}};
    for (const auto& [box, edit, longest] : fields) {
        EXPECT_FALSE(user.enabled(edit)) << edit;
        // 300 characters are pasted, more than any of the fields takes, so each must be cut to its
        // own length.
        EXPECT_EQ(user.check(box).paste(edit, std::string(300, 'Q')).text(edit).size(), longest) << edit;
    }
    // Coming back shows whether the settings kept as much as the edits accepted.
    comeBack();
    for (const auto& [box, edit, longest] : fields)
        EXPECT_EQ(user.text(edit), std::string(longest, 'Q')) << edit;
}

TEST_F(JobInfoPage, KeepsNamesAsFarAsTheyAreAllowed) {
    // Pasted text ends before the first refused character, so "C/D" gives "C". Typed text loses
    // only that character, so "Menu\s" below gives "Menus".
    user.check("Store on the printer").paste("Job name", "C/D");
    EXPECT_EQ(textOf(Setting::store), "C");
    user.type("Job name", "Menu\\s");
    user.check("Require a printer model").paste("Model", "Q9\\x/y");
    EXPECT_EQ(textOf(Setting::requiredPrinter), "Q9");
    EXPECT_EQ(comeBack().text("Job name"), "Menus");

    // Turns both features off but leaves the text in the edits, which is why checking the box
    // again finds the old name and not the user's.
    user.uncheck("Store on the printer").uncheck("Require a printer model");
    EXPECT_EQ(UiGetFeature(Setting::storeOn), 0);
    EXPECT_EQ(UiGetFeature(Setting::printerRequired), 0);
    user.check("Store on the printer");
    EXPECT_EQ(textOf(Setting::store), "Menus") << "it was still in the edit";
}

TEST_F(JobInfoPage, InsertsATextAndAFileIntoTheTicket) {
    // The place can be chosen only when there is something to insert.
    EXPECT_FALSE(user.enabled("At the end"));
    user.check("Insert a text").type("Text", "%Café").check("Insert a file");
    machine.write("C:\\Jobs\\lines.txt", "%More");
    user.click("Browse").chooseFile("C:\\Jobs\\lines.txt").click("At the end");
    EXPECT_EQ(comeBack().text("Text"), "%Café");

    const CustomInsertionBlock insertion = UiGetCustomInsertion();
    EXPECT_EQ(insertion.kind, InsertionKind::textAndFile);
    EXPECT_EQ(insertion.place, InsertionPlace::end);
    // The text is kept in single bytes, with é as E9, while the path stays wide.
    EXPECT_STREQ(insertion.text.c_str(), "%Caf\xE9");
    EXPECT_EQ(utf8(insertion.filePath.c_str()), "C:\\Jobs\\lines.txt");

    // Clearing one box empties its part of the block and leaves the other part as it was.
    user.uncheck("Insert a text");
    EXPECT_EQ(UiGetCustomInsertion().kind, InsertionKind::file);
    EXPECT_TRUE(UiGetCustomInsertion().text.empty());
    EXPECT_TRUE(comeBack().checked("Insert a file") && user.enabled("At the start"));
    // Cancelling the choice of a file must not empty the path that is already there.
    user.click("Browse").in("Open").press("Cancel");
    EXPECT_EQ(user.text("File"), "C:\\Jobs\\lines.txt");

    user.uncheck("Insert a file").check("Insert a text").click("At the start");
    EXPECT_EQ(UiGetCustomInsertion().kind, InsertionKind::text);
    EXPECT_EQ(UiGetCustomInsertion().place, InsertionPlace::start);
    EXPECT_TRUE(UiGetCustomInsertion().filePath.empty());
    EXPECT_FALSE(user.enabled("Browse"));

    user.uncheck("Insert a text");
    EXPECT_EQ(UiGetCustomInsertion().kind, InsertionKind::none);
    EXPECT_EQ(comeBack().text("Text"), "");
    EXPECT_EQ(user.text("File"), "");
}

TEST_F(JobInfoPage, ShowsALoadedInsertionWithoutChangingIt) {
    UiSetCustomInsertion(InsertionKind::textAndFile, InsertionPlace::end, "%Note", u"C:\\lines.txt");
    const CustomInsertionBlock loaded = UiGetCustomInsertion();
    EXPECT_TRUE(comeBack().checked("At the end") && user.enabled("At the end"));
    // Filling the controls can set off the same notifications as a user's change, and these must
    // not write the block anew.
    EXPECT_TRUE(UiGetCustomInsertion() == loaded);
}

TEST(JobInfoStory, TheNextJobSaysWhatThePageSays) {
    PrintShop shop;
    shop.machine.write("C:\\Jobs\\lines.txt", "%From the file\r\n");
    User& user = shop.preferences("Job information");
    user.check("Store on the printer").type("Job name", "Menus").check("Require a printer model").type("Model", "Q9");
    user.check("Insert a text").type("Text", "%Typed").check("Insert a file").type("File", "C:\\Jobs\\lines.txt");
    user.click("At the end").press("OK");
    const std::string job = shop.nextJob();
    for (const char* line : {"%QVXPrintMethod: print store(Menus)", "%%DocumentPrinterRequired: (Q9)"})
        EXPECT_TRUE(says(job, line));
    // Only the part from this line on is searched, since the insertions are to be at the end. If
    // the line is not there, substr() throws and the test fails.
    const std::string end = job.substr(job.find("%QVXSpool"));
    EXPECT_TRUE(says(end, "%Typed"));
    EXPECT_TRUE(says(end, "%From the file"));

    EXPECT_EQ(shop.reopen("Job information").text("Job name"), "Menus");
    EXPECT_EQ(user.text("Model"), "Q9");
    // "Apply" goes grey once it has been pressed, and the next change brings it back.
    EXPECT_FALSE(user.press("Apply").enabled("Apply"));
    EXPECT_TRUE(user.uncheck("Store on the printer").enabled("Apply"));
    user.check("Send to a destination on the printer instead").type("Destination", "Bindery").press("OK");
    EXPECT_TRUE(says(shop.nextJob(), "/Rip/Bindery"));
    EXPECT_FALSE(says(shop.nextJob(), "Menus"));

    // The change is cancelled, so the job still goes to the destination saved before.
    shop.reopen("Job information").check("Print").press("Cancel");
    EXPECT_TRUE(says(shop.nextJob(), "/Rip/Bindery"));
}

TEST(JobInfoStory, TheLongestDestinationFitsIntoItsLineBesideTheLongestTitle) {
    PrintShop shop;
    User& user = shop.preferences("Job information").check("Send to a destination on the printer instead");
    const std::string kept =
        user.paste("Destination", utf8(std::u16string(200, u'印'))).append("Destination", "12").text("Destination");
    // The limit here is in bytes: 印 takes three in UTF-8, so 139 of them and the "1" make 418. The
    // "2" no longer fits, although 254 characters would be allowed. With its prefix and a title of
    // 63 characters the line has 511 bytes.
    EXPECT_EQ(kept, utf8(std::u16string(139, u'印')) + "1");
    user.press("OK");
    const std::string title(63, 'T');
    EXPECT_TRUE(says(RenderModule(*shop.module, shop.printer).print(shop.settings(), wide(title).c_str()).start,
                     "%QVXDestination: (utf8:/Rip/" + kept + "/" + title + ")"));
}

TEST(TicketText, NamesMayHaveTheScriptsThatThePrinterShows) {
    // Each range by its first character and the first one after it.
    std::vector<int> edges;
    // An int, because a 16-bit counter would wrap around after 0xFFFF and never end the loop.
    for (int code = 1; code <= 0xFFFF; ++code)
        if (IsAllowedInfoChar(code) != IsAllowedInfoChar(code - 1)) edges.push_back(code);
    // The edges come in pairs, from the first allowed character to the first refused one: space up
    // to before the slash, then '0' up to before the backslash. 0x20AC and 0x20AD let in the euro
    // sign alone.
    EXPECT_EQ(edges, (std::vector<int>{' ',    '/',    '0',    '\\',   ']',    0x100,  0x370,  0x500,  0x2000,
                                       0x2070, 0x20AC, 0x20AD, 0x2100, 0x2400, 0x2460, 0x2580, 0x25A0, 0x2700,
                                       0x3000, 0x3100, 0x3200, 0x3400, 0x4E00, 0x9FA6, 0xFF00, 0xFFF0}));
}

TEST(TicketText, TakesSingleBytesForJapaneseWideForms) {
    // Outside the Japanese code page a wide form is cut to its low byte: U+FF21 becomes 21.
    EXPECT_EQ(UiWideToNarrowText(u"Ａé"), "\x21\xE9");
    // In force until the end of the test, so the expectation for the usual code page has to come
    // first. Under 932 the wide forms become their narrow single bytes.
    const platform::OtherAnsiPage japanese(932);
    EXPECT_EQ(UiWideToNarrowText(u"Ａ　ア。ン"), "A \xB1\xA1\xDD");
}
