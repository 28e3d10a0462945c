/*
 * Drives the layout panel as a user would and compares three results: the confirmation, the
 * summary, and what the printer is told about single pages. A test opens the preferences, lists
 * ranges and picks pages first, since a choice in the panel takes effect on the picked pages when
 * it is applied. Conflicts come up as messages, which have to be dismissed before the story goes
 * on.
 */
#include "ui/pageexceptions/panels_story.h"

using namespace platform;

namespace {

constexpr char kNoBack[] = "Printing on the back needs";

struct LayoutPanel : PanelsStory {
    // Returns the user, so that choices can follow directly. summary() and printAndReopen() leave
    // the summary panel on show, so call this again after them.
    User& panel() { return user.click(IDC_EXC_LAYOUT_PANEL); }
};

}  // namespace

TEST_F(LayoutPanel, GivesEachRangeItsSidesRotationAndChapter) {
    editor();
    addRanges("3..6 9 12..13");
    pickAll("3..6");
    panel().click("Two-sided, long edge").click("180 degrees");
    EXPECT_EQ(apply(),
              "Page exceptions: Layout - Sides: Two-sided, long edge, Side of the sheet: As the job, Rotation: 180 "
              "degrees, Chapter: No");

    user.choose("Ranges", "9").click(IDC_EXC_PAGE_1);  // without pages in between, the panel begins anew
    EXPECT_EQ(user.text(IDC_EXC_SIDES_LABEL), "Sides: As the job");
    user.click("Front side").click("Starts a chapter");
    EXPECT_EQ(apply(),
              "Page exceptions: Layout - Sides: As the job, Side of the sheet: Front side, Rotation: As the job, "
              "Chapter: Starts a chapter");

    pickAll("12..13").click("Two-sided, short edge");
    apply();
    EXPECT_EQ(summary(), (Texts{"3..6 | Sides | Two-sided, long edge | ", "3..6 | Rotation | 180 degrees | ",
                                "9 | Side of the sheet | Front | ", "9 | Chapter | Starts a chapter | ",
                                "12..13 | Sides | Two-sided, short edge | "}));
    // The sides are told as the pages where a mode begins: 3..6 is duplex, so 7 has to return to
    // the job's simplex, and 12..13 returns at 14. Rotation names its whole range instead.
    EXPECT_EQ(printAndReopen(), (Texts{"%QVXChapters: 9", "%QVXChaptersAreSets: on", "%QVXPeSide: forcefront 9",
                                       "%QVXPePlex: duplex(longedge) 3 simplex 7 duplex(shortedge) 12 simplex 14",
                                       "%QVXPeRotate: rotate(180) 3..6"}));
}

TEST_F(LayoutPanel, ChangesThePagesThatItNamesAndNoOthers) {
    preferences("Job").click("Two-sided, long edge").open("Page exceptions");
    addRanges("1..6 11..12").check("All ranges");
    panel().click("One-sided").click("180 degrees");
    apply();
    // Apply replaces the whole layout of the picked pages: 3 and 4 get no rotation here, so they
    // lose their 180 degrees.
    user.uncheck("All ranges").click(IDC_EXC_PAGE_3).click(IDC_EXC_PAGE_4).click("Two-sided, short edge");
    apply();
    EXPECT_EQ(
        printAndReopen(),
        (Texts{"%QVXPePlex: simplex 1 duplex(shortedge) 3 simplex 5 duplex(longedge) 7 simplex 11 duplex(longedge) 13",
               "%QVXPeRotate: rotate(180) 1..2 5..6 11..12"}));

    // Without 11..12, the duplex(longedge) that begins at 7 simply goes on, and the entries at 11
    // and 13 vanish.
    pickAll("11..12");
    panel();
    apply();  // nothing chosen takes everything away
    EXPECT_EQ(printAndReopen(), (Texts{"%QVXPePlex: simplex 1 duplex(shortedge) 3 simplex 5 duplex(longedge) 7",
                                       "%QVXPeRotate: rotate(180) 1..2 5..6"}));
}

TEST_F(LayoutPanel, KeepsItsChoiceWhenAnotherConflicts) {
    editor();
    addRanges("1..2 5..6");
    // Labels on 5..6 are enough to bar two-sided printing for all ranges together.
    pickAll("5..6").choose("Medium", "Labels").click("Apply to pages").check("All ranges");
    panel().click("One-sided");
    EXPECT_TRUE(says(user.click("Two-sided, long edge").dismiss(), kNoBack));
    EXPECT_TRUE(user.checked("One-sided"));
    EXPECT_FALSE(user.checked("Two-sided, long edge"));
    EXPECT_TRUE(says(apply(), "Sides: One-sided,"));

    // With the check off the conflicting choice is accepted, but the check cannot be turned on
    // again while the conflict lasts.
    user.uncheck("Check settings").dismiss();
    user.click("Two-sided, long edge");
    EXPECT_TRUE(says(apply(), "Sides: Two-sided, long edge,"));
    EXPECT_TRUE(says(user.click("Check settings").dismiss(), kNoBack));
    EXPECT_FALSE(user.checked("Check settings"));
    user.click("Two-sided, short edge").click("One-sided");  // unchecked, as the box says
    apply();
    EXPECT_TRUE(user.click("Check settings").checked("Check settings"));
}

TEST_F(LayoutPanel, ChecksPagesThatWerePickedAfterTheChoice) {
    editor();
    addRanges("1..4");
    user.click(IDC_EXC_PAGE_4).choose("Medium", "Labels").click("Apply to pages");
    // The page buttons toggle: 4 is dropped and 1 picked, so the two-sided choice meets no labels
    // until 4 is picked again. The conflict then shows only at Apply, which changes nothing.
    user.click(IDC_EXC_PAGE_4).click(IDC_EXC_PAGE_1);
    panel().click("Two-sided, long edge").click("180 degrees");
    user.click(IDC_EXC_PAGE_4);
    EXPECT_TRUE(says(user.click("Apply to pages").dismiss(), kNoBack));
    EXPECT_EQ(summary(), Texts{"4 | Other medium |  | Labels"});
    EXPECT_TRUE(panel().checked("Two-sided, long edge"));
    user.click(IDC_EXC_PAGE_4);
    apply();
    // The medium of page 4, and the sides and the rotation of page 1.
    EXPECT_EQ(summary().size(), 3u);
}

TEST_F(LayoutPanel, PutsAPageOnTheBackOnlyWhereThereIsOne) {
    editor();
    // The range has one page, so its first button is page 8.
    addRanges("8").click(IDC_EXC_PAGE_1);
    EXPECT_TRUE(says(panel().click("Back side").dismiss(), kNoBack));
    user.open("Job").click("Two-sided, long edge").open("Page exceptions").click("Back side");
    apply();
    EXPECT_EQ(printAndReopen(), Texts{"%QVXPeSide: forceback 8"});
}

TEST_F(LayoutPanel, CountsWhenTheJobChangesLater) {
    preferences("Job").click("Two-sided, long edge").open("Page exceptions");
    addRanges("1..8");
    pickAll("1..8").click(IDC_EXC_SUBSET_PANEL).check(IDC_EXC_SUBSET).click("Bookmaker");
    apply();
    EXPECT_TRUE(says(user.open("Job").click("One-sided").dismiss(), "printed on both sides"));
    user.open("Page exceptions");
    // Once pages 1..8 are two-sided by their own exception, the booklet no longer depends on the
    // job's sides.
    panel().click("Two-sided, long edge");
    apply();
    EXPECT_TRUE(user.open("Job").click("One-sided").checked("One-sided")) << "the booklet has two sides of its own";
}
