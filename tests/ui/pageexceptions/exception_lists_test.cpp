// Media and inserts, the summary, and what the printer is told of them.
#include <algorithm>

#include "ids/finishing_page.h"
#include "ids/job_page.h"
#include "ui/pageexceptions/exceptions_desk.h"
#include "ui/print_shop.h"

namespace {

// The shop is a base and therefore ready before the desk, whose initialiser opens the preferences
// through it.
struct ExceptionLists : testing::Test, PrintShop {
    ExceptionsDesk desk{preferences("Page exceptions")};
};

// For comparisons in which the order of the rows does not matter. It sorts its own copy and leaves
// the caller's rows as they were.
Rows Sorted(Rows rows) {
    std::ranges::sort(rows);
    return rows;
}

// Blue on 1..10 is cut by Pink on 4 and 9..12, which leaves 1..3 and 5..8. Pages 9..12 form one
// row although only 9 and 10 were Blue before, and the insert after page 4 survives the change of
// that page's medium.
TEST_F(ExceptionLists, AMediumChangesThePagesThatItNamesAndNoOthers) {
    desk.chooseOnly("1..10");
    desk.useMedium("Blue");
    desk.chooseOnly("4");
    desk.insert("Tabs5", IDC_EXC_INSERT_AFTER, "Stacker");
    desk.chooseOnly("4 9..12");
    desk.useMedium("Pink");
    EXPECT_EQ(desk.substitutions(),
              (Rows{"1..3 | Other medium | Blue |  | Not punched", "4 | Other medium | Pink |  | Not punched",
                    "4 | Insert after | Tabs5 | Stacker | Not punched", "5..8 | Other medium | Blue |  | Not punched",
                    "9..12 | Other medium | Pink |  | Not punched"}));
    EXPECT_EQ(user.columns(IDC_EXC_MEDIA_LIST), (Rows{"Pages", "Setting", "Medium", "Output", "Punching"}));
}

TEST_F(ExceptionLists, OnlyTheSelectedSheetsAreRemoved) {
    desk.chooseOnly("5");
    desk.useMedium("Pink");
    // Together with Pink this makes five rows in the media list. Two inserts are alike, to show
    // that removing one leaves its twin.
    for (const char* medium : {"Tabs5", "Blue", "Tabs5", "Cover"})
        desk.insert(medium);
    desk.shiftByInches("0.5");
    desk.layOut({IDC_EXC_ROTATION_180});  // which moves the others in the engine's list

    user.click(IDC_EXC_MEDIA_PANEL).click(IDC_EXC_MEDIA_REMOVE);
    EXPECT_EQ(desk.substitutions().size(), 5u) << "none was selected";
    // Row 3 of the media list is one of the two Tabs5 inserts. The summary orders its rows
    // differently, so a row number counts only for the list it was read from.
    user.choose(IDC_EXC_MEDIA_LIST, 3).click(IDC_EXC_MEDIA_REMOVE);
    EXPECT_EQ(desk.summary(), (Rows{"5 | Other medium |  | Pink", "5 | Insert before | As the job | Tabs5",
                                    "5 | Rotation | 180 degrees | ", "5 | Insert before | As the job | Blue",
                                    "5 | Insert before | As the job | Cover",
                                    "5 | Image shift | Front: 36.00, 0.00  Back: 36.00, 0.00 pt | "}));

    // Row 3 of the summary is the Blue insert. That leaves three rows of media, and taking the
    // first and the last together keeps the Tabs5 between them.
    user.choose(IDC_EXC_SUMMARY_LIST, 3).click(IDC_EXC_SUMMARY_REMOVE);
    user.click(IDC_EXC_MEDIA_PANEL).choose(IDC_EXC_MEDIA_LIST, 0).chooseAlso(IDC_EXC_MEDIA_LIST, 2);
    EXPECT_EQ(user.click(IDC_EXC_MEDIA_REMOVE).items(IDC_EXC_MEDIA_LIST),
              Rows{"5 | Insert before | Tabs5 | As the job | Not punched"});
    EXPECT_FALSE(user.choose(IDC_EXC_MEDIA_LIST, 0).click(IDC_EXC_MEDIA_REMOVE).enabled(IDC_EXC_MEDIA_REMOVE));
    // The rotation and the image shift remain, as they are not media.
    EXPECT_EQ(desk.summary().size(), 2u);
}

TEST_F(ExceptionLists, EachIsReadAnewOnlyWhenItsOwnSheetHasChangedSomething) {
    desk.chooseOnly("2 4");
    desk.useMedium("Blue");
    desk.summary();
    // The selected row serves as a marker: filling the list again would lose the selection, so
    // finding it later shows that the list was left alone.
    const std::string chosen = user.choose(IDC_EXC_SUMMARY_LIST, 1).text(IDC_EXC_SUMMARY_LIST);
    // A second user edits the same printer's preferences at the same time, with exceptions of his
    // own.
    platform::User other;
    ExceptionsDesk othersDesk{other.openPreferences(printerName()).open("Page exceptions")};
    othersDesk.chooseOnly("9");
    othersDesk.useMedium("Pink");
    user.click(IDC_EXC_LAYOUT_PANEL).click(IDC_EXC_SUMMARY_PANEL);
    EXPECT_EQ(user.text(IDC_EXC_SUMMARY_LIST), chosen);

    desk.substitutions();
    // Punching is set on another page of the same sheet, so this time the media list has to be
    // read again.
    user.open("Finishing").check(IDC_PUNCH_ON).open("Page exceptions");
    EXPECT_EQ(user.items(IDC_EXC_MEDIA_LIST),
              (Rows{"2 | Other medium | Blue |  | Punched", "4 | Other medium | Blue |  | Punched"}));
    user.click(IDC_EXC_SUMMARY_PANEL).click(IDC_EXC_SUMMARY_REMOVE_ALL);
    EXPECT_EQ(desk.substitutions(), Rows());
    EXPECT_EQ(othersDesk.substitutions(), Rows{"9 | Other medium | Pink |  | Not punched"});
    // Only what was confirmed with OK is stored: page 9 comes back, while the first user's work
    // ends with Cancel.
    other.press("OK");
    EXPECT_EQ(user.press("Cancel").openPreferences(printerName()).open("Page exceptions").items(IDC_EXC_MEDIA_LIST),
              Rows{"9 | Other medium | Pink |  | Not punched"});
}

TEST_F(ExceptionLists, TheSummaryRemovesOneSettingAtATime) {
    EXPECT_EQ(desk.summary(), Rows());
    EXPECT_FALSE(user.enabled(IDC_EXC_SUMMARY_REMOVE) || user.enabled(IDC_EXC_SUMMARY_REMOVE_ALL));
    EXPECT_EQ(user.columns(IDC_EXC_SUMMARY_LIST), (Rows{"Pages", "Setting", "Value", "Medium"}));

    desk.chooseOnly("3..6");
    desk.useMedium("Blue");
    EXPECT_EQ(
        desk.staple(IDC_EXC_STAPLE_BACK),
        "The settings were applied to the pages.\r\n\r\nPage exceptions: Output - Stapler: Back, Offset stacking: Off");
    desk.layOut({IDC_EXC_DUPLEX, IDC_EXC_FRONT_SIDE, IDC_EXC_ROTATION_180, IDC_EXC_CHAPTER_START});
    desk.shiftByInches("0.25");
    Rows rows = desk.summary();
    // The output row also names the medium of its pages in the last column, so its text is kept
    // without it for the time when that medium is gone.
    const std::string medium = "3..6 | Other medium |  | Blue", subset = "3..6 | Output | Stapler - Back | ";
    EXPECT_EQ(Sorted(rows), (Rows{"3..6 | Chapter | Starts a chapter | ",
                                  "3..6 | Image shift | Front: 18.00, 0.00  Back: 18.00, 0.00 pt | ", medium,
                                  subset + "Blue", "3..6 | Rotation | 180 degrees | ",
                                  "3..6 | Side of the sheet | Front | ", "3..6 | Sides | Two-sided, long edge | "}));

    // Takes the middle row each time, from seven rows down to none (3, 3, 2, 2, 1, 1, 0), so that
    // rows before and after the removed one are checked.
    while (!rows.empty()) {
        const int row = static_cast<int>(rows.size()) / 2;
        user.choose(IDC_EXC_SUMMARY_LIST, row).click(IDC_EXC_SUMMARY_REMOVE);
        // Removing the medium also changes the output row, which then ends in an empty column.
        if (rows[row] == medium) std::ranges::replace(rows, subset + "Blue", subset);
        rows.erase(rows.begin() + row);
        EXPECT_EQ(user.items(IDC_EXC_SUMMARY_LIST), rows);
        EXPECT_EQ(user.enabled(IDC_EXC_SUMMARY_REMOVE), !rows.empty());
        // Reading the list again may reorder it, so the contents are compared sorted and the new
        // order is used for the next row number. The ASSERT stops the loop when the two no longer
        // agree.
        const Rows loadedAgain = desk.summary();
        ASSERT_EQ(Sorted(loadedAgain), Sorted(rows));
        rows = loadedAgain;
    }
    EXPECT_EQ(desk.substitutions(), Rows());
}

TEST_F(ExceptionLists, SeveralRowsOfTheSummaryGoAtOnce) {
    desk.chooseOnly("2 4 6");
    desk.layOut({IDC_EXC_DUPLEX, IDC_EXC_ROTATION_180});
    // Three pages with two settings each make six rows. Page 2 keeps one setting, page 4 the other
    // and page 6 none, so the selection has gaps.
    const Rows kept = {"2 | Rotation | 180 degrees | ", "4 | Sides | Two-sided, long edge | "};
    const Rows rows = desk.summary();
    // The rows were read just before, so their positions still match the list while the selection
    // grows.
    for (int row = 0; row < std::ssize(rows); ++row)
        if (std::ranges::count(kept, rows[row]) == 0) user.chooseAlso(IDC_EXC_SUMMARY_LIST, row);
    EXPECT_EQ(user.click(IDC_EXC_SUMMARY_REMOVE).items(IDC_EXC_SUMMARY_LIST), kept);
    EXPECT_EQ(desk.summary(), kept);
}

TEST_F(ExceptionLists, RemovingAllLeavesOnlyTheImageShifts) {
    desk.chooseOnly("2 7..8");
    desk.useMedium("Blue");
    desk.staple();
    desk.layOut({IDC_EXC_DUPLEX, IDC_EXC_FRONT_SIDE, IDC_EXC_ROTATION_180, IDC_EXC_CHAPTER_START});
    desk.shiftByInches("0.5");
    desk.summary();
    // Half an inch is 36 points, at 72 points to the inch.
    const std::string shift = " | Image shift | Front: 36.00, 0.00  Back: 36.00, 0.00 pt | ";
    EXPECT_EQ(user.click(IDC_EXC_SUMMARY_REMOVE_ALL).items(IDC_EXC_SUMMARY_LIST), (Rows{"2" + shift, "7..8" + shift}));
    EXPECT_EQ(desk.substitutions(), Rows());

    desk.chooseOnly("9");
    // The three choices that follow the job make no rows, so page 9 is listed for its chapter
    // alone.
    desk.layOut({IDC_EXC_SIDES_AS_JOB, IDC_EXC_SIDE_AS_JOB, IDC_EXC_ROTATION_AS_JOB, IDC_EXC_CHAPTER_START});
    EXPECT_EQ(desk.summary(), (Rows{"9 | Chapter | Starts a chapter | ", "2" + shift, "7..8" + shift}));
}

// Conflicts

constexpr char kOneSided[] = "Printing on the back needs two-sided pages";

// The pages are worked through in order. Pages 1 and 3 get the labels, page 5 is two-sided and
// conflicts, and page 7 is not reached. What was done before the conflict stays.
TEST_F(ExceptionLists, AConflictEndsTheWorkAtItsPages) {
    desk.chooseOnly("5");
    desk.layOut({IDC_EXC_DUPLEX});
    desk.chooseOnly("1 3 5 7");
    EXPECT_TRUE(says(desk.useMedium("Labels").dismiss(), kOneSided));
    EXPECT_EQ(user.items(IDC_EXC_MEDIA_LIST),
              (Rows{"1 | Other medium | Labels |  | Not punched", "3 | Other medium | Labels |  | Not punched"}));
}

TEST_F(ExceptionLists, AChoiceIsCheckedOnAllItsPages) {
    desk.chooseOnly("7..8");
    desk.useMedium("Labels");
    desk.chooseOnly("2");
    desk.useMedium("Pink");
    // The labels lie on page 8, in the middle of the choice, so looking at only the first or the
    // last page would miss the conflict. Without page 8 the same click is accepted.
    desk.chooseOnly("2 5 8 9");
    EXPECT_TRUE(says(user.click(IDC_EXC_LAYOUT_PANEL).click(IDC_EXC_DUPLEX).dismiss(), kOneSided));
    desk.chooseOnly("2 5 9");
    EXPECT_TRUE(user.click(IDC_EXC_DUPLEX).checked(IDC_EXC_DUPLEX));
}

TEST_F(ExceptionLists, OfSeveralConflictsTheOneOfTheFirstPagesIsShown) {
    desk.chooseOnly("2");
    desk.useMedium("Tabloid");
    desk.chooseOnly("6");
    desk.useMedium("Legal");
    // Pages 2 and 6 conflict with the stapler for different reasons. The message for page 2 comes
    // first, and the other one appears once page 2 is left out.
    desk.chooseOnly("2 5..6");
    user.click(IDC_EXC_SUBSET_PANEL).check(IDC_EXC_SUBSET);
    EXPECT_TRUE(says(user.click(IDC_EXC_STAPLER).dismiss(), "too large for the stapler"));
    desk.chooseOnly("5..6");
    EXPECT_TRUE(
        user.check(IDC_EXC_SUBSET).click(IDC_EXC_STAPLER).dismiss().starts_with("Sheets that go to the stapler"));
}

TEST_F(ExceptionLists, ConflictsThatWereNotCheckedAreFoundWhenCheckingBeginsAgain) {
    EXPECT_TRUE(user.uncheck(IDC_EXC_CHECK_CONFLICTS).dismiss().starts_with("Page exceptions are no longer checked"));
    desk.chooseOnly("5");
    desk.layOut({IDC_EXC_DUPLEX});
    // Labels on a two-sided page are accepted only because checking is off.
    desk.useMedium("Labels");
    EXPECT_EQ(desk.substitutions().size(), 1u);

    EXPECT_TRUE(says(user.check(IDC_EXC_CHECK_CONFLICTS).dismiss(), kOneSided));
    // The box stays clear while a conflict exists. Once Blue has replaced the labels on page 5,
    // the same click turns checking on.
    EXPECT_FALSE(user.checked(IDC_EXC_CHECK_CONFLICTS));
    desk.useMedium("Blue");
    EXPECT_TRUE(user.check(IDC_EXC_CHECK_CONFLICTS).checked(IDC_EXC_CHECK_CONFLICTS));
}

// Goes through the same conflict twice, removing the exception once from the media list and once
// from the summary, because either way must free the job setting.
TEST_F(ExceptionLists, WhatIsListedStopsAJobSettingUntilItIsRemoved) {
    desk.chooseOnly("5");
    desk.useMedium("Labels");
    EXPECT_NE(user.open("Job").click(IDC_JOB_DUPLEX).dismiss(), "");
    user.open("Page exceptions").choose(IDC_EXC_MEDIA_LIST, 0).click(IDC_EXC_MEDIA_REMOVE);
    EXPECT_TRUE(user.open("Job").click(IDC_JOB_DUPLEX).checked(IDC_JOB_DUPLEX));

    user.click(IDC_JOB_SIMPLEX).open("Page exceptions");
    // Page 5 is still the chosen range, as removing its settings did not remove it from the list.
    desk.useMedium("Labels");
    EXPECT_NE(user.open("Job").click(IDC_JOB_DUPLEX).dismiss(), "");
    user.open("Page exceptions").click(IDC_EXC_SUMMARY_PANEL).click(IDC_EXC_SUMMARY_REMOVE_ALL);
    EXPECT_TRUE(user.open("Job").click(IDC_JOB_DUPLEX).checked(IDC_JOB_DUPLEX));
}

// A document keeps its settings in a ticket when its user may not change the printer.
TEST(SavedExceptions, StopAJobSettingBeforeTheirPageIsOpened) {
    // The sheet is reopened at the Job page, so the saved exceptions have to be known without any
    // visit to their own page.
    for (const bool isRestricted : {false, true}) {
        platform::Printer sample = platform::samplePrinter("QIR-900");
        sample.readOnly = isRestricted;
        PrintShop shop(sample);
        ExceptionsDesk desk{shop.preferences("Page exceptions")};
        desk.chooseOnly("5");
        desk.useMedium("Labels").press("OK");
        EXPECT_NE(shop.reopen("Job").click(IDC_JOB_DUPLEX).dismiss(), "") << isRestricted;
    }
}

TEST_F(ExceptionLists, SavedOnesThatWereDeletedStopNothing) {
    desk.chooseOnly("5");
    desk.useMedium("Tabloid").press("OK");
    // Cancel at the end of each pass throws the removal away, so the second pass meets the saved
    // Tabloid again.
    for (const char* sides : {"Booklet", "Transparencies, blank interleaves"}) {
        EXPECT_NE(reopen("Job").click(sides).dismiss(), "");
        user.open("Page exceptions").click(IDC_EXC_SUMMARY_PANEL).click(IDC_EXC_SUMMARY_REMOVE_ALL);
        // Compared as a string, because comparing the two pointers would not compare their text.
        // Booklet is clicked again only after the bookmaker has been chosen.
        if (sides == std::string("Booklet")) user.open("Finishing").click("Bookmaker");
        EXPECT_TRUE(user.open("Job").click(sides).checked(sides));
        user.press("Cancel");
    }
}

// Saving

constexpr const char* kNotSaved = "The job settings could not be saved.";

TEST_F(ExceptionLists, SavedOnesOutliveAFileThatCannotBeReadOrWritten) {
    desk.chooseOnly("2..9");
    desk.useMedium("Blue");
    desk.chooseOnly("4");
    desk.insert("Tabs5").press("OK");
    const std::string job = nextJob();

    machine.fail("ReadFile", ERROR_ACCESS_DENIED, "PSSetting");
    EXPECT_EQ(reopen("Page exceptions").items(IDC_EXC_MEDIA_LIST), Rows());
    // Writing would work again from here, so the message below comes from the earlier failure to
    // read and not from a new one.
    machine.failNothing();
    EXPECT_TRUE(says(user.press("OK").dismiss(), kNotSaved)) << "what could not be read is not replaced";
    EXPECT_EQ(nextJob(), job);

    reopen("Page exceptions");
    EXPECT_EQ(desk.ranges(), Rows{"2..9"}) << "the insert's page lies within it";
    EXPECT_TRUE(user.enabled(IDC_EXC_ALL_RANGES));
    desk.chooseOnly("1..20");
    desk.useMedium("Pink");
    // Now reading has worked and only writing fails. The next job must still be the one that was
    // saved first.
    machine.fail("WriteFile", ERROR_DISK_FULL, "PSSetting");
    EXPECT_TRUE(says(user.press("OK").dismiss(), kNotSaved));
    machine.failNothing();
    EXPECT_EQ(nextJob(), job);
}

// Punching

TEST_F(ExceptionLists, NewSheetsArePunchedLikeTheJobWhereTheyCanBe) {
    user.open("Finishing").check(IDC_PUNCH_ON).type(IDC_PUNCH_NUMBER, "1\t").open("Page exceptions");
    desk.chooseOnly("2");
    desk.useMedium("Pink");
    // Changes the punching between the sheets: Pink, added before, stays unpunched, while Blue and
    // Bond, added after, are punched.
    user.open("Finishing").choose(IDC_PUNCH_RANGES, 0).uncheck(IDC_PUNCH_RANGE_MARK).open("Page exceptions");
    desk.chooseOnly("4");
    desk.useMedium("Blue");
    desk.insert("Bond");
    desk.chooseOnly("6 8");
    desk.useMedium("Cover");
    desk.insert("Tabs5", IDC_EXC_INSERT_AFTER, "Top tray");
    // Cover and Tabs5 stay unpunched under the same job settings that punch Blue and Bond. The
    // inserts after 6 and 8 were made in one step and follow both media rows, so the list is not
    // strictly in page order.
    EXPECT_EQ(desk.substitutions(),
              (Rows{"2 | Other medium | Pink |  | Not punched", "4 | Insert before | Bond | As the job | Punched",
                    "4 | Other medium | Blue |  | Punched", "6 | Other medium | Cover |  | Not punched",
                    "8 | Other medium | Cover |  | Not punched", "6 | Insert after | Tabs5 | Top tray | Not punched",
                    "8 | Insert after | Tabs5 | Top tray | Not punched"}));
    user.press("OK");
    EXPECT_TRUE(says(nextJob(), "punch(none) simplex 6"));
}

TEST_F(ExceptionLists, InsertsBesideOneAnotherArePunchedOrLeftWholeByThemselves) {
    user.open("Finishing").check(IDC_PUNCH_ON).open("Page exceptions");
    desk.chooseOnly("5");
    desk.insert("Tabs5");
    desk.insert("Blue");
    // Turning checking off and on again has all the exceptions checked anew, and the box stays
    // checked only if no conflict is found.
    user.uncheck(IDC_EXC_CHECK_CONFLICTS).dismiss();
    EXPECT_TRUE(user.check(IDC_EXC_CHECK_CONFLICTS).checked(IDC_EXC_CHECK_CONFLICTS));
}

// A whole job

TEST_F(ExceptionLists, AManualGetsTabsAColouredChapterAndAStapledAppendix) {
    user.open("Job").click(IDC_JOB_DUPLEX).open("Page exceptions");
    desk.add("1, 9, 17").check(IDC_EXC_ALL_RANGES);
    desk.insert("Tabs5");
    desk.layOut({IDC_EXC_FRONT_SIDE});
    desk.chooseOnly("9..16");
    desk.useMedium("Blue");
    // With all ranges chosen, the stapling would reach 9..16 too. From here only the range that is
    // shown counts.
    user.uncheck(IDC_EXC_ALL_RANGES);
    desk.add("25..32");
    desk.show("25..32").check(IDC_EXC_ALL_PAGES);
    desk.staple(IDC_EXC_STAPLE_FRONT);
    // Written in the order of sorted text, not of numbers: "17" and "25..32" come before "9", and
    // "9 |" before "9..16".
    const Rows exceptions = {"1 | Insert before | As the job | Tabs5",  "1 | Side of the sheet | Front | ",
                             "17 | Insert before | As the job | Tabs5", "17 | Side of the sheet | Front | ",
                             "25..32 | Output | Stapler - Front | ",    "9 | Insert before | As the job | Tabs5",
                             "9 | Side of the sheet | Front | ",        "9..16 | Other medium |  | Blue"};
    EXPECT_EQ(Sorted(desk.summary()), exceptions);
    user.press("OK");

    const std::string job = nextJob();
    // An insert before a page is told as one after the page before it, so 1, 9 and 17 become 0, 8
    // and 16. Stapling for 25..32 begins at 25 and is ended at 33, the first page behind the
    // range.
    EXPECT_TRUE(says(job,
                     "%QVXCovers: (Letter) none\r\n"
                     "%QVXInserts: (Tabs5) output(top)  0\r\n"
                     "%%+ (Tabs5) output(top)  8\r\n"
                     "%%+ (Tabs5) output(top)  16\r\n"
                     "%QVXRotation: 0\r\n"
                     "%QVXError: on (Letter)\r\n"
                     "%QVXSlip: (Blue) duplex 9..16\r\n"
                     "%QVXPeSide: forcefront 1 forcefront 9 forcefront 17 \r\n"
                     "%QVXPeSubset:  25 33\r\n"
                     "%QVXPeOutput:  stapler 25  top  33\r\n"
                     "%QVXPeStaple:  staple(front) 25  staple(none) 33 \r\n"
                     "%QVXPeJog:  jog(none) 25  jog(none) 33 \r\n"
                     "%QVXActOn: "));
    EXPECT_TRUE(says(job,
                     "%%DocumentMedia: (Letter) 612 792 75 (white) (plain) \r\n"
                     "%%+  (Blue) 612 792 75 (blue) (plain) \r\n"
                     "%%+  (Tabs5) 648 792 163 (white) (tab) \r\n"));

    reopen("Page exceptions");
    // The ranges are now made from the saved settings. That is why 1, 9 and 17 are back although
    // they had left the list, and why 9 stands beside 9..16, which contains it.
    EXPECT_EQ(desk.ranges(), (Rows{"1", "9", "9..16", "17", "25..32"}));
    EXPECT_EQ(user.items(IDC_EXC_MEDIA_LIST).size(), 4u);
    EXPECT_EQ(Sorted(desk.summary()), exceptions);
    user.press("OK");
    // Opening and confirming without a change must give the same job, character for character.
    EXPECT_EQ(nextJob(), job);
}

}  // namespace
