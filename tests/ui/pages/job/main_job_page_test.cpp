/*
 * Drives the job page as a user would and checks each choice in up to three places: the page
 * itself, the saved devmode and the text of the printed job. A story opens the sheet, clicks,
 * types or chooses by label, presses OK and then prints or reopens the page. The settings, the
 * files and the failures that a story injects belong to its shop and its simulated machine, so the
 * order of steps within a story matters. Catalogues are swapped, locked or deleted between steps
 * to show what a job keeps and what the page looks up again.
 */
#include "controller/facade/job_settings.h"
#include "controller/facade/settings_controller.h"
#include "entry/page_table.h"
#include "ids/image_align_page.h"
#include "ids/job_page.h"
#include "ui/pageexceptions/exceptions_desk.h"
#include "ui/pages/job/job_stories.h"
#include "ui/test_sheet.h"

using namespace platform;

namespace {

// The shop is a base class, so its user, machine and settings are at hand in each story.
// GoogleTest builds a new fixture for each test, which keeps a replaced catalogue or an injected
// failure out of the next story.
struct JobPage : testing::Test, PrintShop {
    User& open() { return preferences("Job"); }
    // Presses OK before printing, so the job shows what was saved and not what was merely chosen.
    // The sheet is closed afterwards, and a story that goes on with the page has to open it again.
    std::string jobAfterOk() {
        user.press("OK");
        return nextJob();
    }
    std::string description() { return user.text(IDC_JOB_MEDIUM_DESCRIPTION); }
};

// Compared as a whole with the text that dismissing the message returns, so any change to the
// wording has to be made here as well.
constexpr const char* kNeedsCollation =
    "Separator sheets need collated copies. Check \"Collate\" first, then \"Separator sheets\".";

}  // namespace

TEST_F(JobPage, SetsAWholeJob) {
    open().type("Copies", "25").check("Separator sheets").check("5 proof sets first").click("Two-sided, short edge");
    user.choose("Body", "Bond");
    // The parts of the job share one media list. A part is clicked first, and only then does the
    // list stand for it and answer to its label.
    user.click("Front cover").click("Both sides").choose("Front cover", "Cover");
    user.click("Back cover").click("Inserted, not printed").choose("Back cover", "Photo");
    user.click("Separators").choose("Separator medium", "Blue");

    // Nobody has touched "Collate" in this story, yet both the job and the reopened page are
    // expected to have it.
    const std::string job = jobAfterOk();
    for (const char* line : {"numcopies(25)", "duplex(shortedge)  collate", "%QVXProofSet:", "%QVXBody: (Bond) on",
                             "%QVXCovers: (Cover) front duplex", "%QVXInserts: (Photo)lastpage",
                             "%QVXSeparator: (Blue)", "%%For: (operator)"})
        EXPECT_TRUE(says(job, line));
    EXPECT_EQ(settings().pub.dmCopies, 25);

    EXPECT_EQ(reopen("Job").text("Copies"), "25");
    for (const char* chosen : {"Collate", "Separator sheets", "5 proof sets first", "Two-sided, short edge"})
        EXPECT_TRUE(user.checked(chosen)) << chosen;
    // Reads the same control for each part in turn. Without the click in between, it would give
    // the medium of the part before.
    EXPECT_EQ(user.text(IDC_JOB_MEDIA), "Bond");
    EXPECT_EQ(user.click("Front cover").text(IDC_JOB_MEDIA), "Cover");
    EXPECT_TRUE(user.checked("Both sides"));
    EXPECT_EQ(user.click("Back cover").text(IDC_JOB_MEDIA), "Photo");
    EXPECT_TRUE(user.checked("Inserted, not printed"));
    EXPECT_EQ(user.click("Separators").text(IDC_JOB_MEDIA), "Blue");
    // The choice of sides belongs to covers and disappears when the separators are the chosen
    // part.
    EXPECT_FALSE(user.visible("Both sides"));
}

// Copies and sets

TEST_F(JobPage, TakesAnyTextForCopies) {
    // The page, the devmode and the job each have their own limits. 50000 is shown and printed in
    // full, but dmCopies is a SHORT and gets 32766. 123456 is cut to 99999 on the page itself.
    // Zero, negative numbers and words stay on the page as pasted, put 0 into the devmode and
    // print one copy.
    const struct {
        const char *pasted, *shown;
        SHORT inDevmode;
        const char* inTicket;
    } rows[] = {
        {"32766", "32766", 32766, "numcopies(32766)"},
        {"50000", "50000", 32766, "numcopies(50000)"},
        {"123456", "99999", 32766, "numcopies(99999)"},
        {"99999999999999", "99999", 32766, "numcopies(99999)"},
        {"0", "0", 0, "numcopies(1)"},
        {"-70000", "-70000", 0, "numcopies(1)"},
        {"many", "many", 0, "numcopies(1)"},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.pasted);
        EXPECT_EQ(open().paste("Copies", row.pasted).text("Copies"), row.shown);
        // Looks at the settings while the sheet is still open, so the devmode has to follow the
        // field before OK is pressed.
        EXPECT_EQ(user.workingSettings().dmCopies, row.inDevmode);
        EXPECT_TRUE(says(jobAfterOk(), row.inTicket));
    }
}

// For 50000 copies dmCopies holds just 32766, so the page must not take that value at its word
// when it opens again. Any other number there, such as 3, is the application's own wish and wins
// over the remembered 50000.
TEST_F(JobPage, ShowsTheApplicationsCopiesUnlessTheyStandForMore) {
    open().type("Copies", "50000").press("OK");
    EXPECT_EQ(reopen("Job").text("Copies"), "50000");
    user.press("OK");

    // A copy of what OK has saved, changed in dmCopies alone, as an application would do it. The
    // private part still comes from the job with 50000 copies.
    DriverDevmode three = settings();
    three.pub.dmCopies = 3;
    EXPECT_EQ(user.openPreferences(printerName(), {.settings = &three.pub}).text("Copies"), "3");
    EXPECT_TRUE(says(jobAfterOk(), "numcopies(3)"));
}

// Steps that would pass a limit stop at it: 99998 and three up give 99999, and a scaling of 26 and
// three down gives 25.
TEST_F(JobPage, StepsItsNumbersWithinTheirRanges) {
    EXPECT_EQ(open().spin("Copies", -1).text("Copies"), "1");
    EXPECT_EQ(user.type("Copies", "99998").spin("Copies", 3).text("Copies"), "99999");
    EXPECT_EQ(user.type(IDC_JOB_SCALING, "26").spin(IDC_JOB_SCALING_SPIN, -3).text(IDC_JOB_SCALING), "25");
    EXPECT_EQ(user.type(IDC_JOB_SCALING, "399").spin(IDC_JOB_SCALING_SPIN, 3).text(IDC_JOB_SCALING), "400");
    // Nothing is read from the page here: 7 and two up must reach the job as 9, and the 400 left
    // by the line before, one down, must reach the devmode as 399.
    user.type("Copies", "7").spin("Copies", 2).spin(IDC_JOB_SCALING_SPIN, -1);
    EXPECT_TRUE(says(jobAfterOk(), "numcopies(9)"));
    EXPECT_EQ(settings().pub.dmCopies, 9);
    EXPECT_EQ(settings().priv.sScaleTarget, 399);
}

TEST_F(JobPage, SeparatorSheetsGoWithCollation) {
    EXPECT_FALSE(open().enabled("Separators"));
    // The box is unchecked while its own part is the chosen one. The page then has to go back to
    // the body, with its label and its list, since "Separators" can no longer be chosen.
    user.check("Separator sheets").click("Separators").uncheck("Separator sheets");
    EXPECT_EQ(user.text(IDC_JOB_MEDIA_LABEL), "Body:");
    EXPECT_EQ(user.items(IDC_JOB_MEDIA).front(), "Letter");

    user.check("Separator sheets").click("Separators");
    // Unchecking "Collate" goes through in spite of the message and takes the separator sheets
    // along. The other way round, below, the box "Separator sheets" is what gives way.
    EXPECT_EQ(user.uncheck("Collate").dismiss(), kNeedsCollation);
    EXPECT_FALSE(user.checked("Collate") || user.checked("Separator sheets") || user.enabled("Separators"));
    EXPECT_TRUE(user.checked(IDC_JOB_BODY_FIELD));

    EXPECT_EQ(user.check("Separator sheets").dismiss(), kNeedsCollation);
    EXPECT_FALSE(user.checked("Separator sheets") || user.enabled("Separators"));
    const std::string job = jobAfterOk();
    EXPECT_FALSE(says(job, "%QVXSeparator: ("));
    EXPECT_FALSE(says(job, " collate"));
}

// Print modes

TEST_F(JobPage, ABookletIsCollatedAndHasItsSize) {
    // An empty list allows everything. Under the sample's own rules "Booklet" would be refused,
    // because it needs the bookmaker.
    refuseOnly(*this, {});
    EXPECT_FALSE(open().uncheck("Collate").enabled("Pages per booklet"));
    user.click("Booklet");
    // A booklet forces collation: the box that was unchecked above is checked again and locked for
    // as long as this print mode lasts.
    EXPECT_TRUE(user.checked("Collate") && !user.enabled("Collate"));
    // The number stays between 1 and 4000, whether it is pasted, typed or stepped.
    EXPECT_EQ(user.paste("Pages per booklet", "0").text("Pages per booklet"), "1");
    EXPECT_EQ(user.type("Pages per booklet", "4001").spin("Pages per booklet", 1).text("Pages per booklet"), "4000");
    // A sheet holds four pages, and a started sheet counts in full: 8 pages need 2 sheets, 9 pages
    // need 3.
    EXPECT_EQ(user.type("Pages per booklet", "8").text(IDC_JOB_BOOKLET_SHEETS), "Sheets: 2");
    EXPECT_EQ(user.spin("Pages per booklet", 1).text(IDC_JOB_BOOKLET_SHEETS), "Sheets: 3");
    const std::string job = jobAfterOk();
    // The job gets the number of sheets, whereas the page remembers the pages. Reopening must show
    // 9, which could not be worked out from 3 sheets.
    EXPECT_TRUE(says(job, "%QVXBooklet: 3"));
    EXPECT_TRUE(says(job, " collate"));

    EXPECT_EQ(reopen("Job").text("Pages per booklet"), "9");
    EXPECT_FALSE(user.enabled("Collate"));
    EXPECT_TRUE(user.click("One-sided").enabled("Collate"));
    EXPECT_FALSE(user.enabled("Pages per booklet"));
}

TEST_F(JobPage, TransparenciesHaveInterleavesInPlaceOfCovers) {
    // Both covers are set first, so that the change of print mode has something to clear away.
    open().choose("Body", "Film").click("Front cover").click("Front side").click("Back cover").click("Front side");
    EXPECT_FALSE(user.enabled("Interleaves"));
    user.click("Transparencies, blank interleaves");
    EXPECT_FALSE(user.enabled("Front cover") || user.enabled("Back cover") || user.visible("Front side"));
    // The list has moved on to the interleaves, which start out on the body's medium until one is
    // chosen for them.
    EXPECT_EQ(user.text(IDC_JOB_MEDIA), "(same as the body)");
    user.choose("Interleaves", "Pink");
    const std::string job = jobAfterOk();
    EXPECT_TRUE(says(job, "%QVXTransparencyMode: (Film) blank (Pink)"));
    EXPECT_TRUE(says(job, "%QVXCovers: (Film) none"));

    // A reopened page starts at the interleaves in this mode. Leaving the mode brings the list
    // back to the body.
    EXPECT_EQ(reopen("Job").text(IDC_JOB_MEDIA), "Pink");
    EXPECT_EQ(user.click("One-sided").text(IDC_JOB_MEDIA), "Film");
    EXPECT_FALSE(user.enabled("Interleaves"));
    // The covers were dropped, not just hidden: "Front side" from the beginning does not return
    // with the old print mode.
    EXPECT_TRUE(user.click("Back cover").checked("No cover"));
}

// These buttons exclude one another, so a second click on the chosen one must not release it and
// leave its group without a choice.
TEST_F(JobPage, AChosenButtonStaysDownWhenItIsClickedAgain) {
    EXPECT_TRUE(open().click("One-sided").checked("One-sided"));
    EXPECT_TRUE(user.click(IDC_JOB_BODY_FIELD).checked(IDC_JOB_BODY_FIELD));
    EXPECT_TRUE(user.click("Front cover").click("No cover").checked("No cover"));
}

// Conflicts

TEST_F(JobPage, AConflictIsToldOnceAndLeavesTheSetting) {
    // Uses the sample's own rules. "Collate" is checked as well, because a booklet that was only
    // half taken back would leave it locked.
    EXPECT_TRUE(says(open().click("Booklet").dismiss(), "Only the bookmaker makes booklets."));
    EXPECT_TRUE(user.checked("One-sided") && !user.checked("Booklet") && user.enabled("Collate"));

    user.choose("Body", "Bond").click("Two-sided, long edge");
    // Film clashes with the two sides chosen just before. The list and the description below it
    // both have to return to Bond, and "ivory" shows that the description did.
    EXPECT_TRUE(user.choose("Body", "Film").dismiss().starts_with("Printing on the back needs"));
    EXPECT_EQ(user.text(IDC_JOB_MEDIA), "Bond");
    EXPECT_TRUE(says(description(), "ivory"));

    // The same clash from the other direction: the medium is there first and the sides are
    // refused, this time on a cover.
    user.click("Front cover").click("Front side").choose("Front cover", "Labels").click("Both sides").dismiss();
    EXPECT_TRUE(user.checked("Front side") && !user.checked("Both sides"));
    const std::string job = jobAfterOk();
    EXPECT_TRUE(says(job, "%QVXBody: (Bond) on"));
    EXPECT_TRUE(says(job, "%QVXCovers: (Labels) front simplex"));
}

TEST_F(JobPage, PutsRefusedBoxesAndNumbersBack) {
    // Each value is the one that the next action would lead to: checking the first two boxes,
    // unchecking "Collate", and one step up from 88 pages.
    refuseOnly(*this, {{SettingGroup::proofSet, 1},
                       {SettingGroup::separator, 1},
                       {SettingGroup::collate, 0},
                       {SettingGroup::booklet, 89}});
    open();
    for (const char* box : {"5 proof sets first", "Separator sheets", "Collate"}) {
        // The boxes do not all start in the same state, so each is compared with its own state
        // before the click.
        const bool before = user.checked(box);
        EXPECT_EQ(user.click(box).dismiss(), kRefusal);
        EXPECT_EQ(user.checked(box), before) << box;
    }
    EXPECT_FALSE(user.enabled("Separators"));
    EXPECT_EQ(user.click("Booklet").spin("Pages per booklet", 1).dismiss(), kRefusal);
    EXPECT_EQ(user.text("Pages per booklet"), "88");
    // The number of sheets must be put back together with the pages: 88 pages make 22 sheets, and
    // the refused 89 would have made 23.
    EXPECT_EQ(user.text(IDC_JOB_BOOKLET_SHEETS), "Sheets: 22");
}

// Media

TEST_F(JobPage, DescribesTheMediumThatAPartIsPrintedOn) {
    open().choose("Body", "A4Tabs5");
    EXPECT_EQ(description(), "225 x 297 mm, white, 160 gsm, tab, one side, precollated: yes, punchable: no");
    user.choose("Body", "Blue").click("Front cover");
    // Without a cover there is no medium to choose, and the description is that of the body's
    // medium.
    EXPECT_FALSE(user.enabled(IDC_JOB_MEDIA));
    const std::string blue = "8.5 x 11\", blue, 75 gsm, plain, two sides, precollated: no, punchable: yes";
    EXPECT_EQ(description(), blue);
    // An inserted sheet is not printed on, so a medium that cannot be printed is accepted here.
    user.click("Inserted, not printed").choose("Front cover", "Photo");
    EXPECT_TRUE(says(description(), "not printable"));

    // Giving up the cover also gives up its medium. The back side chosen next is therefore printed
    // on Blue and not on Photo.
    EXPECT_EQ(user.click("No cover").text(IDC_JOB_MEDIA), "(same as the body)");
    EXPECT_EQ(description(), blue);
    user.click("Back side");
    EXPECT_TRUE(says(jobAfterOk(), "%QVXCovers: (Blue) front duplex backside"));
}

TEST_F(JobPage, SaysWhenTheBodysMediumDoesNotHaveThePaperSize) {
    open().choose("Paper size", "A4");
    // Reads the hint anew at each call. The comma expressions below make a choice first and then
    // ask.
    const auto isTold = [&] { return says(user.text(IDC_JOB_MEDIA_HINT), "does not have the paper size"); };
    EXPECT_TRUE(isTold());
    EXPECT_FALSE((user.choose("Body", "A4"), isTold()));
    EXPECT_TRUE((user.choose("Body", "Tabloid"), isTold()));
    // With a tray chosen, the tray decides on the medium, so the warning gives way to another hint
    // although Tabloid still does not match A4.
    EXPECT_FALSE((user.choose("Input tray", "Tray 1"), isTold()));
    EXPECT_TRUE(says(user.text(IDC_JOB_MEDIA_HINT), "The input tray below decides on the body's medium."));
    EXPECT_TRUE((user.choose("Input tray", 0), isTold()));
    // The detour to "Finishing" is needed because the sample's rules refuse a booklet without the
    // bookmaker.
    user.open("Finishing").click("Bookmaker").open("Job").click("Booklet");
    EXPECT_FALSE(isTold()) << "two of its pages share a side";
}

TEST_F(JobPage, SaysWhenItGoesOnWithCoversOrPageExceptions) {
    const auto isTold = [&] { return says(user.text(IDC_JOB_MEDIA_HINT), "Covers or page exceptions are set"); };
    EXPECT_FALSE((open(), isTold()));
    user.click("Front cover").click("Both sides").press("OK");
    EXPECT_TRUE((open(), isTold())) << "in the next document";
    // The cover is removed before the page exception is added, so the hint that follows can only
    // come from the exception.
    user.click("Front cover").click("No cover").open("Page exceptions");
    ExceptionsDesk desk{user};
    desk.add("3..4").check(IDC_EXC_ALL_PAGES);
    desk.shiftByInches("0.5");
    user.press("OK");
    EXPECT_TRUE((open(), isTold()));
    // The default template clears the exceptions, and the hint goes with them.
    user.open("Summary and templates").choose("Template", "Default settings").click("Use");
    EXPECT_FALSE((user.open("Job"), isTold()));
}

TEST_F(JobPage, WorksWithAnotherCatalogueFromThenOn) {
    open().choose("Body", "Bond").click("Front cover");
    // PlainHeavy stands before Plain on purpose: a search that accepts the first name beginning
    // with "Plain" would find the wrong medium further down.
    const std::string path =
        writeCatalogue(*this, "Shop:Plain\nPlainHeavy:5:160:white:card:2:0:1\nPlain:5:80:white:plain:2:0:1\n");
    user.click("Browse").chooseFile(path);
    EXPECT_EQ(machine.fileDialogs().back().filter,
              (std::vector<std::string>{"Media catalogs (*.cat)", "*.cat", "All files (*.*)", "*.*"}));
    // The dialog starts from the catalogue in use, which is still the usual one at this point.
    EXPECT_EQ(machine.fileDialogs().back().initialFolder, kWorkingFolder + "Media.cat");
    EXPECT_EQ(user.text("Catalog"), path);
    EXPECT_EQ(user.items(IDC_JOB_MEDIA), (std::vector<std::string>{"PlainHeavy", "Plain"}));
    // The new catalogue has no Bond and no name that begins with it, so the body gets the first
    // medium in the list.
    EXPECT_TRUE(says(jobAfterOk(), "%QVXBody: (PlainHeavy) on"));

    // A name that an earlier one begins with is found all the same.
    reopen("Job").choose("Body", "Plain").press("OK");
    EXPECT_EQ(reopen("Job").text(IDC_JOB_MEDIA), "Plain");
    EXPECT_TRUE(says(jobAfterOk(), "%%DocumentMedia: (Plain) 595 842 80"));

    // Without that name, the first that begins with it will do.
    writeCatalogue(*this, "Shop:Grey\nGrey:5:80:grey:plain:2:0:1\nPlain90:5:90:white:plain:2:0:1\n");
    // Grey comes first in this catalogue, so Plain90 shows that a name beginning with the old one
    // is preferred to the first entry.
    EXPECT_EQ(reopen("Job").text(IDC_JOB_MEDIA), "Plain90");
    user.press("OK");

    // The medium has left the catalogue: the job gets the one that the page shows.
    writeCatalogue(*this, "Shop:Grey\nGrey:5:80:grey:plain:2:0:1\n");
    EXPECT_EQ(reopen("Job").text(IDC_JOB_MEDIA), "Grey");
    EXPECT_TRUE(says(jobAfterOk(), "%QVXBody: (Grey) on"));
}

// A job has its media as they were when its user pressed OK.
TEST_F(JobPage, AMediumThatLeavesTheCatalogueCostsNoJobItsMedia) {
    // Puts a different medium into every place that can name one here: body, cover, separators, a
    // page exception and an insert.
    open().choose("Body", "Bond").click("Front cover").click("Front side").choose("Front cover", "Cover");
    user.check("Separator sheets").click("Separators").choose("Separator medium", "Pink");
    ExceptionsDesk desk{user.open("Page exceptions")};
    desk.chooseOnly("3..4");
    desk.useMedium("Blue");
    desk.chooseOnly("7");
    desk.insert("Tabs5").press("OK");
    const std::string job = nextJob();
    EXPECT_TRUE(says(job, "%%DocumentMedia: (Bond) 612 792 90 (ivory)"));

    // Bond2 begins with the saved name Bond, so looking the medium up again would find it and
    // change the job. Printing without opening the sheet must give the very same text.
    machine.write(kWorkingFolder + "Media.cat", CatalogueFile("Shop:Bond2\nBond2:5:80:grey:plain:2:0:1\n"));
    EXPECT_EQ(nextJob(), job);
}

TEST_F(JobPage, ACatalogueIsThatOfLaterJobsOnlyOnceItIsApplied) {
    open().choose("Body", "Pink").press("OK");
    const std::string job = nextJob();
    // This Pink has the name of the usual one but another size, weight and colour, so the job
    // tells which catalogue its medium came from.
    const std::string red = writeCatalogue(*this, "Shop:Pink\nPink:5:250:red:card:2:0:1\n");
    reopen("Job").click("Browse").chooseFile(red).press("Cancel");
    EXPECT_EQ(nextJob(), job);
    // The file that remembers the chosen catalogue must not appear through a sheet that was
    // cancelled.
    EXPECT_FALSE(machine.has(kWorkingFolder + "PSUserDefinedPath"));

    const std::string usual = kWorkingFolder + "Media.cat";
    // "Apply" makes the red catalogue the lasting one. The second choice, made after it, is
    // cancelled and must leave no trace.
    reopen("Job").click("Browse").chooseFile(red).press("Apply").click("Browse").chooseFile(usual).press("Cancel");
    EXPECT_TRUE(says(nextJob(), "(Pink) 595 842 250 (red) (card)"));
    EXPECT_EQ(reopen("Job").text("Catalog"), red);

    user.click("Browse").chooseFile(usual);
    // Saving the settings fails after another catalogue was chosen. The remembered path must then
    // still be the red one, or settings and catalogue would no longer belong together.
    machine.fail("WriteFile", ERROR_DISK_FULL, "PSSetting");
    user.press("OK").dismiss();
    machine.failNothing();
    EXPECT_EQ(reopen("Job").text("Catalog"), red);
    user.press("Cancel");

    // The note is missing when this sheet opens and is written by another sheet in the meantime.
    // Cancelling must not restore the state at opening, for that would delete the other sheet's
    // note.
    const std::string note = kWorkingFolder + "PSUserDefinedPath", ofAnotherSheet = machine.read(note);
    DeleteFileW(wide(note).c_str());
    reopen("Job").click("Browse").chooseFile(usual);
    machine.write(note, ofAnotherSheet);
    user.press("Cancel");
    EXPECT_EQ(reopen("Job").text("Catalog"), red);
}

TEST_F(JobPage, ChecksACoverAgainstTheCatalogueInUse) {
    open().click("Front cover").click("Front side").choose("Front cover", "Blue").click("Browse");
    // The sixth field is the number of printable sides: Blue has 1 here, while the sample's Blue
    // has two. A check against the old catalogue would let "Both sides" pass.
    user.chooseFile(writeCatalogue(*this,
                                   "Shop:Grey\nGrey:5:80:grey:plain:2:0:1\nCard:5:160:white:plain:2:0:1\n"
                                   "Blue:5:80:blue:plain:1:0:1\nGloss:5:160:white:plain:1:0:1\n"));
    user.click("Front cover").click("Both sides").dismiss();  // this blue paper has one printable side
    user.choose("Front cover", "Gloss").press("OK");

    // Once more after reopening, when the catalogue comes from the remembered path and not from
    // the dialog.
    reopen("Job").click("Front cover").click("Both sides").dismiss();
    EXPECT_TRUE(says(jobAfterOk(), "%QVXCovers: (Gloss) front simplex"));
}

TEST_F(JobPage, PrintsOnTheBodysMediumWhatTheNewCatalogueLacks) {
    open().click("Front cover").click("Front side").choose("Front cover", "Blue");
    user.check("Separator sheets").click("Separators").choose("Separator medium", "Pink");
    user.open("Notes").choose("Error-page medium", "Bond").open("Job").click("Browse");
    // The only medium left is Grey. The body takes it as the first in the list, and the cover, the
    // separators and the error page then follow the body instead of looking for a medium of their
    // own.
    user.chooseFile(writeCatalogue(*this, "Shop:Grey\nGrey:5:80:grey:plain:2:0:1\n"));
    EXPECT_EQ(user.click("Front cover").text(IDC_JOB_MEDIA), "(same as the body)");
    const std::string job = jobAfterOk();
    for (const char* line : {"%QVXCovers: (Grey) front", "%QVXSeparator: (Grey)", "%QVXError: on (Grey)"})
        EXPECT_TRUE(says(job, line));
}

TEST_F(JobPage, KeepsItsCatalogueWhenAnotherCannotBeLoaded) {
    const std::vector<std::string> media = open().choose("Body", "Bond").items(IDC_JOB_MEDIA);
    // Beyond the message, the old path and the old list must still be there. Choosing Pink and
    // then Bond makes the page describe a medium anew, which shows that the old catalogue is still
    // in use behind the list.
    const auto expectRefused = [&](const std::string& path) {
        EXPECT_TRUE(says(user.click("Browse").chooseFile(path).dismiss(), "cannot be loaded"));
        EXPECT_EQ(user.text("Catalog"), kWorkingFolder + "Media.cat");
        EXPECT_EQ(user.items(IDC_JOB_MEDIA), media);
        user.choose("Body", "Pink").choose("Body", "Bond");
        EXPECT_TRUE(says(description(), "ivory"));
    };
    // Three ways to fail: a catalogue without its file of sizes beside it, a file with unusable
    // lines, and a good one that another program holds open.
    machine.write("C:\\Alone.cat", CatalogueFile("Shop:Grey\nGrey:5:80:grey:plain:2:0:1\n"));
    expectRefused("C:\\Alone.cat");
    expectRefused(writeCatalogue(*this, "No catalogue\n::::\n"));
    const std::string locked = writeCatalogue(*this, "Shop:Grey\nGrey:5:80:grey:plain:2:0:1\n");
    machine.fail("CreateFileW", ERROR_SHARING_VIOLATION, "Shop.cat");
    expectRefused(locked);

    machine.failNothing();
    EXPECT_TRUE(says(jobAfterOk(), "%%DocumentMedia: (Bond) 612 792 90"));
}

TEST_F(JobPage, KeepsItsMediumWhileTheRememberedCatalogueCannotBeRead) {
    open().click("Browse");
    user.chooseFile(writeCatalogue(*this, "Shop:Grey\nGrey:5:80:grey:plain:2:0:1\n")).press("OK");
    machine.fail("CreateFileW", ERROR_SHARING_VIOLATION, "Shop.cat");
    // The file cannot be opened now, so size, weight and colour have to come from what was saved
    // with the settings.
    EXPECT_TRUE(says(nextJob(), "%%DocumentMedia: (Grey) 595 842 80 (grey)"));
    // Now the catalogue itself can be read but its file of sizes cannot. OK reports that it could
    // not save, and the job keeps its earlier medium.
    machine.failNothing().fail("CreateFileW", ERROR_SHARING_VIOLATION, "Shop.def");
    EXPECT_TRUE(says(reopen("Job").press("OK").dismiss(), "could not be saved"));
    machine.failNothing();
    EXPECT_TRUE(says(nextJob(), "%QVXBody: (Grey) on"));

    // A deleted catalogue is another matter than a locked one: the page goes back to the usual
    // catalogue and its first medium, Letter.
    DeleteFileW(u"C:\\Media\\Shop.cat");
    EXPECT_EQ(reopen("Job").text(IDC_JOB_MEDIA), "Letter");
    EXPECT_TRUE(says(jobAfterOk(), "%QVXBody: (Letter) on"));
}

TEST_F(JobPage, KeepsItsMediumWhileTheServerWithItsCatalogueIsDown) {
    open().click("Browse");
    user.chooseFile(writeCatalogue(*this, "Shop:Grey\nGrey:5:80:grey:plain:2:0:1\nSand:5:100:sand:plain:2:0:1\n"));
    // Sand is the second medium of its catalogue, so it would not turn up by falling back on the
    // first.
    user.click("Front cover").click("Both sides").choose("Front cover", "Sand").press("OK");
    // Both opening the file and asking whether it exists fail as they do for an unreachable
    // server. That must not be taken for a deleted catalogue. "Shop." occurs in the names of both
    // files.
    for (const char* call : {"CreateFileW", "GetFileAttributesW"})
        machine.fail(call, ERROR_BAD_NETPATH, "Shop.");
    // Saves twice while the server is down. The second round starts from what the first one saved,
    // so the media must survive being saved without their catalogue.
    for (const char* copies : {"2", "3"}) {
        open().type("Copies", copies).press("OK");
        const std::string job = nextJob();
        for (const char* line :
             {"%QVXBody: (Grey) on", "%%DocumentMedia: (Grey) 595 842 80 (grey)", "%QVXCovers: (Sand) front"})
            EXPECT_TRUE(says(job, line)) << job;
    }
}

// Nobody else can choose another one for them.
TEST_F(JobPage, LetsGoOfACatalogueThatItsUserMayNoLongerRead) {
    open().click("Browse");
    user.chooseFile(writeCatalogue(*this, "Shop:Grey\nGrey:5:80:grey:plain:2:0:1\n")).press("OK");
    // Denied access is treated differently from a locked file or a lost server, where the page
    // holds on to its catalogue.
    machine.fail("CreateFileW", ERROR_ACCESS_DENIED, "Shop.cat");
    open().click("Browse").chooseFile(kWorkingFolder + "Media.cat");
    // This OK ends in a message that asks to open the sheet again. On the next opening the usual
    // catalogue is in use, which the choice of Bond shows.
    EXPECT_TRUE(says(user.press("OK").dismiss(), "open it again"));
    open().choose("Body", "Bond").press("OK");
    EXPECT_TRUE(says(nextJob(), "%QVXBody: (Bond) on"));
}

// Paper and layout

TEST_F(JobPage, WritesPaperAndLayoutIntoTheDevmode) {
    open().choose("Paper size", "A3").choose("Input tray", "Tray 2").choose("Pages per sheet", "6");
    user.type(IDC_JOB_SCALING, "150").check("Rotate by 180 degrees");
    EXPECT_EQ(user.workingSettings<DriverDevmode>().priv.sRotate180, 1);
    EXPECT_FALSE(says(jobAfterOk(), "%%DocumentMedia: (Letter)"));  // the tray decides

    const auto [pub, priv] = settings();
    // The devmode counts in tenths of a millimetre, so A3 with its 297 x 420 mm becomes 2970 and
    // 4200.
    EXPECT_EQ(std::tuple(pub.dmPaperSize, pub.dmPaperWidth, pub.dmPaperLength), std::tuple(DMPAPER_A3, 2970, 4200));
    EXPECT_EQ(std::tuple(priv.sTargetWidth, priv.sTargetLength), std::tuple(2970, 4200));
    EXPECT_EQ(pub.dmDefaultSource, 258);
    EXPECT_EQ(priv.PagesPerSheet, 6u);
    EXPECT_EQ(std::tuple(priv.sScale, priv.sScaleTarget), std::tuple(Scaling::zoom, 150));
    // These two fields change together: 1 and 2 while the job is rotated, 0 and 1 once the box is
    // unchecked further down.
    EXPECT_EQ(std::tuple(priv.sRotate180, priv.sPosterOrient), std::tuple(1, 2));

    EXPECT_EQ(reopen("Job").text("Paper size"), "A3");
    EXPECT_EQ(user.text("Input tray"), "Tray 2");
    EXPECT_EQ(user.text("Pages per sheet"), "6");
    EXPECT_EQ(user.text(IDC_JOB_SCALING), "150");
    // Giving the decision back to the printer brings the body's medium into the job again, and
    // centering changes the kind of scaling while the percentage stays.
    user.check("Center scaled pages").uncheck("Rotate by 180 degrees").choose("Input tray", "Use printer settings");
    EXPECT_TRUE(says(jobAfterOk(), "%%DocumentMedia: (Letter)"));
    EXPECT_EQ(settings().priv.sScale, Scaling::zoomCentered);
    EXPECT_EQ(std::tuple(settings().priv.sRotate180, settings().priv.sPosterOrient), std::tuple(0, 1));
    EXPECT_TRUE(reopen("Job").checked("Center scaled pages"));
}

TEST_F(JobPage, FindsEveryPaperAgain) {
    for (const std::string& paper : open().items("Paper size")) {
        user.choose("Paper size", paper).press("OK");
        EXPECT_EQ(reopen("Job").text("Paper size"), paper);
    }
    // Relies on "Folded card" being the last paper in the list, which the loop has left chosen.
    EXPECT_EQ(user.text("Paper size"), "Folded card");
    EXPECT_EQ(user.workingSettings().dmPaperWidth, 1480);
}

TEST_F(JobPage, ListsACustomSizeForADocumentThatBringsOne) {
    DriverDevmode odd = defaultSettings();
    // An application has to set these flags, since dmFields says which members of a devmode count.
    odd.pub.dmFields |= DM_PAPERWIDTH | DM_PAPERLENGTH;
    odd.pub.dmPaperSize = DMPAPER_USER;
    odd.pub.dmPaperWidth = 2001;
    odd.pub.dmPaperLength = 3001;
    const auto paper = [&] {
        const DEVMODEW& chosen = settings().pub;
        return std::tuple(chosen.dmPaperSize, chosen.dmPaperWidth, chosen.dmPaperLength);
    };
    EXPECT_EQ(user.openPreferences(printerName(), {.settings = &odd.pub}).text("Paper size"), "Custom size");
    // Merely visiting the list must not replace the size that the document brought.
    user.focus("Paper size").press("OK");
    EXPECT_EQ(paper(), std::tuple(DMPAPER_USER, 2001, 3001));
    // The entry keeps its measures while another paper is chosen, so going to A3 and back gives
    // 2001 x 3001 again.
    reopen("Job").choose("Paper size", "A3").choose("Paper size", "Custom size").press("OK");
    EXPECT_EQ(paper(), std::tuple(DMPAPER_USER, 2001, 3001));

    // After A3 has been saved, no custom size is left in the settings, and the entry is gone at
    // the next opening.
    reopen("Job").choose("Paper size", "A3").press("OK");
    EXPECT_EQ(std::ranges::count(reopen("Job").items("Paper size"), "Custom size"), 0);
}

TEST_F(JobPage, MirrorsTheBacksImageShiftAsBeforeOnceTheJobIsNoLongerRotated) {
    preferences("Image").check(IDC_ALIGN_ON).type("Front > Horizontal", "0.5").type("Front > Vertical", "0.25");
    user.open("Job").click("Two-sided, long edge").press("OK");
    const std::string job = nextJob();
    // Half an inch is 36 points and a quarter is 18. The back gets the same shift with its
    // horizontal part mirrored, hence -36.
    EXPECT_TRUE(says(job, "%QVXEngineImageAlign: 36.00 18.00 -36.00 18.00"));
    // Rotating and turning back within one sheet must leave nothing behind, so the whole job is
    // compared and not just this line.
    reopen("Job").check("Rotate by 180 degrees").uncheck("Rotate by 180 degrees").press("OK");
    EXPECT_EQ(nextJob(), job);
}

TEST_F(JobPage, KeepsScalingInItsRangeAlsoWhenEnterClosesTheSheet) {
    EXPECT_EQ(open().type(IDC_JOB_SCALING, "999").text(IDC_JOB_SCALING), "400");
    // The tab leaves the field, and the number that is too small is raised to 25.
    EXPECT_EQ(user.type(IDC_JOB_SCALING, "7\t").text(IDC_JOB_SCALING), "25");
    // The line break is the Enter key, which closes the sheet straight from the field. The limits
    // must hold on this way out too: 3 is saved as 25.
    for (const auto& [typed, percent] : {std::pair{"80\n", 80}, {"3\n", 25}, {"100\n", 100}}) {
        EXPECT_FALSE(user.type(IDC_JOB_SCALING, typed).isOpen());
        EXPECT_EQ(settings().priv.sScaleTarget, percent);
        // At 100 percent the page saves zoomCentered, at the other percentages zoom.
        EXPECT_EQ(settings().priv.sScale, percent == 100 ? Scaling::zoomCentered : Scaling::zoom);
        EXPECT_EQ(reopen("Job").text(IDC_JOB_SCALING), std::to_string(percent));
    }
}

// Builds its own shop, because the fixture's shop has the PostScript printer. In the PCL job the
// job's lines stand in PJL comments.
TEST(JobPageForPcl, PrintsEdgeToEdgeInPlaceOfPostScriptOptions) {
    PrintShop shop(samplePrinter("QIR-900-PCL"));
    User& user = shop.preferences("Job");
    EXPECT_FALSE(user.visible("PostScript options"));
    user.check("Print edge to edge").choose("Body", "Pink").press("OK");
    EXPECT_EQ(shop.settings().priv.sMargins, MarginMode::edgeToEdge);
    EXPECT_TRUE(says(shop.nextJob(), "@PJL COMMENT %QVXBody: (Pink) on"));

    EXPECT_TRUE(shop.preferences("Job").checked("Print edge to edge"));  // for another document too
    user.uncheck("Print edge to edge").press("OK");
    EXPECT_EQ(shop.settings().priv.sMargins, MarginMode::printer);
}

// The page among the others

TEST_F(JobPage, HasHelpAndAnAboutBox) {
    open().press("Help");
    EXPECT_EQ(machine.help().size(), 1u);
    EXPECT_FALSE(user.visible("Print edge to edge"));
    EXPECT_TRUE(user.click("About").in("About").visible("Credits"));
}

TEST_F(JobPage, SaysSoWhenTheDriverIsDamagedAndLeavesTheDevmodeAlone) {
    Printer damaged = samplePrinter("QIR-900");
    // Without its .INI files the driver cannot fill the page. The sheet still opens after the
    // message, with empty lists.
    std::erase_if(damaged.files, [](const DriverFile& file) { return file.name.ends_with(".INI"); });
    machine.installDriver(damaged);
    EXPECT_TRUE(says(user.openPreferences(printerName()).dismiss(), "cannot be shown"));
    EXPECT_TRUE(user.items(IDC_JOB_MEDIA).empty());
    EXPECT_TRUE(user.open("Notes").items("Error-page medium").empty());
    user.open("Job").click("Booklet").type("Copies", "4").press("OK");
    EXPECT_EQ(settings().pub.dmCopies, 4);
    // Copies are saved even so, while source, rotation and scaling keep their values and are not
    // overwritten from controls that were never filled.
    EXPECT_EQ(settings().pub.dmDefaultSource, 1024);
    EXPECT_EQ(std::tuple(settings().priv.sRotate180, settings().priv.sScaleTarget), std::tuple(0, 100));

    // This program shows the sheets of other printers too.
    machine.installDriver(samplePrinter("QIR-900"));
    // The same program now shows an intact driver. Nothing of the failure may stay behind, so the
    // lists on all three pages must be filled again.
    EXPECT_FALSE(open().items(IDC_JOB_MEDIA).empty());
    EXPECT_FALSE(user.open("Notes").items("Error-page medium").empty());
    EXPECT_FALSE(user.open("Page exceptions").items("Medium").empty());
}

// As a template does it, while another page is in front.
TEST_F(JobPage, FollowsSettingsThatWereReplacedBehindIt) {
    // Opens the sheet from the page table itself, because this story calls the Ui functions
    // directly. They work on the controller of the open sheet, which is gone after OK, as the last
    // line checks.
    TestSheet sheet(kDriverPages, "QIR-900");
    const auto replace = [](std::initializer_list<std::pair<DWORD, DWORD>> settings) {
        for (const auto& [setting, value] : settings)
            EXPECT_EQ(UiSetFeature(setting, value), 0);
    };
    sheet.open().check("Rotate by 180 degrees").click("Transparencies, blank interleaves").open("Fonts");
    EXPECT_EQ(UiGetFeature(Setting::mirrorAxis), 3);
    EXPECT_EQ(utf8(UiGetJobSettingText(Setting::userName)), "operator");
    // One-sided printing ends the transparencies, so the interleaves that the page had chosen no
    // longer exist. On its return the page has to choose the body.
    replace({{Setting::sides, Sides::oneSided}, {Setting::frontCover, Cover::frontSide}});
    EXPECT_TRUE(sheet.user.open("Job").checked(IDC_JOB_BODY_FIELD));
    // Coming back must only read the settings. If the page wrote its old state, the new cover
    // would be lost.
    EXPECT_EQ(UiGetFeature(Setting::frontCover), Cover::frontSide);

    sheet.user.open("Fonts");
    // Replaced once more, and OK follows without a return to the job page. Its controls still show
    // the old scaling and rotation, which must not overwrite 50 and 0.
    replace({{Setting::scalePercent, 50}, {Setting::rotate180, 0}});
    const PrivateDevmode& applied = sheet.user.press("OK").settings<DriverDevmode>().priv;
    EXPECT_EQ(std::tuple(applied.sScaleTarget, applied.sRotate180), std::tuple(50, 0));
    EXPECT_FALSE(UiHasController());
}
