/*
 * Fills in the notes page and checks that the next job carries its texts and its error-page
 * setting, and that the page shows them again when it is reopened. Two tests also reach over to
 * the Job page, whose body medium and catalogue decide what this page prints and lists. Jobs are
 * printed after OK, when the sheet's settings have been saved.
 */
#include "ids/job_notes_page.h"

#include "ui/pages/job/job_stories.h"

using namespace platform;

namespace {

struct JobNotesPage : testing::Test, PrintShop {};

}  // namespace

TEST_F(JobNotesPage, TellsThePrinterWhenToPrintAnErrorPageAndOnWhat) {
    const struct {
        const char *mode, *medium, *line;
    } rows[] = {
        {"On error", "Pink", "%QVXError: onerror (Pink)"},
        {"One page", "Letter", "%QVXError: 1page (Letter)"},
        {"Always", "(same as the body)", "%QVXError: on (Bond)"},
    };
    // The body gets a medium of its own so that "(same as the body)" can be recognised in the job
    // as "Bond".
    preferences("Job").choose("Body", "Bond").open("Notes");
    for (const auto& row : rows) {
        user.click(row.mode).choose("Error-page medium", row.medium).press("OK");
        EXPECT_TRUE(says(nextJob(), row.line));
        // Also leaves the sheet open on this page for the next row.
        EXPECT_TRUE(reopen("Notes").checked(row.mode));
        EXPECT_EQ(user.text(IDC_NOTES_MEDIA), row.medium);
    }

    // "Off" disables the list but keeps its choice, which is still there after saving and
    // reopening.
    EXPECT_FALSE(user.choose("Error-page medium", "Blue").click("Off").enabled(IDC_NOTES_MEDIA));
    user.press("OK");
    EXPECT_TRUE(says(nextJob(), "%QVXError: off"));
    EXPECT_FALSE(reopen("Notes").enabled(IDC_NOTES_MEDIA));
    EXPECT_EQ(user.text(IDC_NOTES_MEDIA), "Blue");
}

TEST_F(JobNotesPage, TheJobCarriesEveryNoteToItsLastCharacter) {
    const struct {
        const char *edit, *comment;
        size_t longest;
    } rows[] = {
        {"E-mail", "%QVXEmail: (", 254},
        {"Operator message", "%%OperatorMessage: (", 126},
        {"Routing", "%%Routing: (", 62},
        {"Charge number", "%QVXChargeNumber: (", 30},
    };
    // Repeats the first letter of the edit's name, so a text that landed in another field would be
    // noticed.
    const auto textOf = [](const char* edit, size_t length) { return std::string(length, edit[0]); };
    preferences("Notes");
    for (const auto& row : rows)
        EXPECT_EQ(user.paste(row.edit, textOf(row.edit, 300)).text(row.edit), textOf(row.edit, row.longest));
    user.press("OK");
    const std::string job = nextJob();
    reopen("Notes");
    for (const auto& row : rows) {
        // The closing parenthesis right after the text shows that it has its full length and not a
        // character more.
        EXPECT_TRUE(says(job, row.comment + textOf(row.edit, row.longest) + ")"));
        EXPECT_EQ(user.text(row.edit), textOf(row.edit, row.longest));
    }
}

TEST_F(JobNotesPage, CutsATextAtItsFirstRefusedCharacter) {
    // The pasted texts end before Ω and the backslash; the typed one loses only its backslash.
    preferences("Notes").paste("E-mail", "zoéΩ@shop").paste("Routing", "Цех 印刷\\2").type("Charge number", "a\\b");
    // The emoji is a surrogate pair in UTF-16, and neither half is allowed.
    user.paste("Operator message", "Rush😀job").press("OK");
    EXPECT_EQ(reopen("Notes").text("E-mail"), "zoé");
    EXPECT_EQ(user.text("Routing"), "Цех 印刷");
    EXPECT_EQ(user.text("Charge number"), "ab");
    EXPECT_EQ(user.text("Operator message"), "Rush");
}

TEST_F(JobNotesPage, AConflictIsToldOnceAndLeavesTheSetting) {
    constexpr SHORT kPink = 2;
    refuseOnly(*this, {{SettingGroup::errorPage, ErrorPage::none}, {SettingGroup::errorPageMedium, kPink}});
    EXPECT_EQ(preferences("Notes").click("Off").dismiss(), kRefusal);
    EXPECT_TRUE(user.checked("Always") && !user.checked("Off"));
    // "Blue" is accepted first, so that the refused "Pink" has a choice other than the initial one
    // to go back to.
    EXPECT_EQ(user.choose("Error-page medium", "Blue").choose("Error-page medium", "Pink").dismiss(), kRefusal);
    EXPECT_EQ(user.text(IDC_NOTES_MEDIA), "Blue");
    user.press("OK");
    EXPECT_TRUE(says(nextJob(), "%QVXError: on (Blue)"));
}

TEST_F(JobNotesPage, ListsTheMediaOfANewCatalogue) {
    // The page is shown before the catalogue changes, so its list has to be filled anew and not
    // just once.
    preferences("Notes").open("Job").click("Browse");
    user.chooseFile(writeCatalogue(*this, "Shop:Grey\nGrey:5:80:grey:plain:2:0:1\n"));
    EXPECT_EQ(user.open("Notes").items(IDC_NOTES_MEDIA), (std::vector<std::string>{"(same as the body)", "Grey"}));
}
