/*
 * Works the subset panel of the page exceptions page as a user would and checks what comes of it.
 * A test adds ranges, picks pages, checks the subset box, clicks an output with its options and
 * applies the choice. The outcome is read from the message that apply() returns, the rows of
 * summary() and the lines that printAndReopen() returns. Pages usually come before the box,
 * because the box is about the pages that are picked. The last test reads the items that the
 * controller holds for a range instead.
 */
#include "ui/pageexceptions/exceptions_desk.h"
#include "ui/pageexceptions/panels_story.h"
#include "ui/pages/job_sheet.h"

using namespace platform;

namespace {

struct SubsetPanel : PanelsStory {
    // Checks the box as well as opening the panel, so a test about an unchecked box has to uncheck
    // it afterwards or click IDC_EXC_SUBSET_PANEL by itself.
    User& panel() { return user.click(IDC_EXC_SUBSET_PANEL).check(IDC_EXC_SUBSET); }
    User& subsetOf(const char* range) {
        pickAll(range);
        return panel();
    }
    // The staple buttons and the options that the user can reach.
    std::string offered() const {
        // Each reachable control adds its caption and a semicolon, in the order of the ids below.
        // The stacker gives "Offset stacking;", and an empty string means that no staple button or
        // option can be reached.
        std::string names;
        for (const int id : {IDC_EXC_STAPLE_NONE, IDC_EXC_STAPLE_FRONT, IDC_EXC_STAPLE_BACK, IDC_EXC_STAPLE_BOTH,
                             IDC_EXC_STAPLE_SADDLE, IDC_EXC_TRIM, IDC_EXC_JOG})
            if (user.visible(id) && user.enabled(id)) names += user.text(id) + ';';
        return names;
    }
};

}  // namespace

TEST_F(SubsetPanel, SendsEachRangeToItsOwnOutput) {
    editor();
    addRanges("1..4 7..8 11..12 15..16");
    subsetOf("1..4").click("Stapler").click("Front and back").check("Offset stacking");
    EXPECT_EQ(apply(), "Page exceptions: Output - Stapler: Front and back, Offset stacking: On");
    subsetOf("7..8").click("Stacker").uncheck("Offset stacking");
    EXPECT_EQ(apply(), "Page exceptions: Output - Stacker, Offset stacking: Off");
    subsetOf("11..12").click("Top tray");
    EXPECT_EQ(apply(), "Page exceptions: Output - Top tray");
    subsetOf("15..16").click("Postprocessor");
    EXPECT_EQ(apply(), "Page exceptions: Output - Postprocessor");
    EXPECT_EQ(summary(), (Texts{"1..4 | Output | Stapler - Front and back | ", "7..8 | Output | Stacker | ",
                                "11..12 | Output | Top tray | ", "15..16 | Output | Postprocessor | "}));
    // Each range is told at its first page and at the page after its last: 1..4 gives 1 and 5,
    // 15..16 gives 15 and 17. At 5, 9, 13 and 17 the output goes back to the top tray. Staples end
    // once, at 5, because no later range is stapled.
    EXPECT_EQ(printAndReopen(), (Texts{"%QVXPeSubset: 1 5 7 9 11 13 15 17",
                                       "%QVXPeOutput: stapler 1 top 5 stacker 7 top 9 top 11 top 13 postprocessor 15",
                                       "%%+ top 17", "%QVXPeStaple: staple(both) 1 staple(none) 5",
                                       "%QVXPeJog: jog(alternate) 1 jog(none) 7 jog(none) 9 jog(none) 11 jog(none) 15",
                                       "%QVXPeTrim: trim(off) 11 trim(off) 15"}));
}

TEST_F(SubsetPanel, MakesBooklets) {
    preferences("Job").click("Two-sided, long edge").open("Page exceptions");
    addRanges("1..8 13..20").check("All ranges");
    panel().click("Bookmaker").click("Saddle stitch").check("Trim");
    EXPECT_EQ(apply(), "Page exceptions: Output - Bookmaker: Saddle stitch, Trim: On");
    EXPECT_TRUE(says(user.open("Job").click("One-sided").dismiss(), "printed on both sides"));
    user.open("Page exceptions");
    // Pages 9..12 lie between the booklets and go to the top tray. Staples and fold are not taken
    // back at 9, since the next booklet states its own at 13. They end at 21, the page after the
    // last booklet.
    EXPECT_EQ(printAndReopen(),
              (Texts{"%QVXPeSubset: 1 9 13 21", "%QVXPeOutput: bookmaker 1 top 9 bookmaker 13 top 21",
                     "%QVXPeStaple: staple(saddle) 1 staple(saddle) 13 staple(none) 21",
                     "%QVXPeJog: jog(none) 1 jog(none) 13", "%QVXPeTrim: trim(on) 1 trim(on) 13 trim(off) 21",
                     "%QVXPeFold: fold(saddle) 1 fold(saddle) 13 fold(none) 21"}));
}

TEST_F(SubsetPanel, TrimsABookletOnlyWhenAsked) {
    preferences("Job").click("Two-sided, long edge").open("Page exceptions");
    addRanges("1..8");
    subsetOf("1..8").click("Bookmaker").click("Saddle stitch");
    EXPECT_EQ(apply(), "Page exceptions: Output - Bookmaker: Saddle stitch, Trim: Off");
    EXPECT_EQ(std::ranges::count(printAndReopen(), "%QVXPeTrim: trim(off) 1 trim(off) 9"), 1);
}

TEST_F(SubsetPanel, ChangesThePagesThatItNamesAndNoOthers) {
    editor();
    addRanges("1..10");
    pickAll("1..10").choose("Medium", "Blue").click("Apply to pages");
    panel().click("Stapler").click("Front");
    apply();
    user.uncheck(IDC_EXC_ALL_PAGES).click(IDC_EXC_PAGE_2).click(IDC_EXC_PAGE_3);
    panel().click("Stapler").click("Back");
    apply();
    // A click on a picked page takes it off again: 5 is added, 2 and 3 are dropped, and only 5 is
    // left. With the box unchecked, applying returns that page to the output of the job.
    user.click(IDC_EXC_PAGE_5).click(IDC_EXC_PAGE_2).click(IDC_EXC_PAGE_3).uncheck(IDC_EXC_SUBSET);
    EXPECT_EQ(apply(), "Page exceptions: Output - As the job");
    EXPECT_EQ(summary(), (Texts{"1..10 | Other medium |  | Blue", "1 | Output | Stapler - Front | Blue",
                                "2..3 | Output | Stapler - Back | Blue", "4 | Output | Stapler - Front | Blue",
                                "6..10 | Output | Stapler - Front | Blue"}));
    // Page 5 is in no subset but begins a stretch of its own, so it has an entry with the job's
    // output. Staples have none there, because page 6 states them anew.
    EXPECT_EQ(printAndReopen(),
              (Texts{"%QVXPeSubset: 1 2 4 5 6 11", "%QVXPeOutput: stapler 1 stapler 2 stapler 4 top 5 stapler 6 top 11",
                     "%QVXPeStaple: staple(front) 1 staple(back) 2 staple(front) 4 staple(front) 6 staple(none) 11",
                     "%QVXPeJog: jog(none) 1 jog(none) 2 jog(none) 4 jog(none) 6 jog(none) 11"}));
}

TEST_F(SubsetPanel, OffersWhatTheOutputCanDo) {
    preferences("Job").click("Two-sided, long edge").open("Page exceptions");
    addRanges("1..8");
    subsetOf("1..8");
    // The stapler has to stay last, because the checks after the loop rely on it being the chosen
    // output.
    const std::pair<const char*, const char*> outputs[] = {
        {"Top tray", ""},
        {"Bookmaker", "Not stapled;Saddle stitch;Trim;"},
        {"Stacker", "Offset stacking;"},
        {"Postprocessor", ""},
        {"Stapler", "Not stapled;Front;Back;Front and back;Offset stacking;"},
    };
    for (const auto& [output, expected] : outputs) {
        EXPECT_EQ(user.click(output).layoutFaults(), "");
        EXPECT_EQ(offered(), expected) << output;
    }
    // An unchecked box disables the outputs too. The button to apply is hidden, because these
    // pages have no subset yet that could be taken away.
    user.uncheck(IDC_EXC_SUBSET);
    EXPECT_EQ(offered(), "");
    EXPECT_FALSE(user.enabled("Stapler") || user.visible(IDC_EXC_SUBSET_APPLY));
    user.check(IDC_EXC_SUBSET);
    EXPECT_EQ(offered(), "Not stapled;Front;Back;Front and back;Offset stacking;");

    // The stapler cannot saddle stitch, so the staple that was chosen for the bookmaker falls back
    // to none.
    user.click("Bookmaker").click("Saddle stitch").click("Stapler");
    EXPECT_EQ(user.text(IDC_EXC_STAPLE_LABEL), "Stapling: Not stapled");
    EXPECT_EQ(apply(), "Page exceptions: Output - Stapler: Not stapled, Offset stacking: Off");
}

TEST_F(SubsetPanel, NamesItsPages) {
    editor();
    // The page boxes count within the chosen range, so in 3..9 the second is page 4 and the fifth
    // is page 7.
    addRanges("3..9 12..13").click(IDC_EXC_PAGE_2);
    EXPECT_EQ(panel().text(IDC_EXC_SUBSET), "Finish these pages separately: 4");
    EXPECT_EQ(user.click(IDC_EXC_PAGE_5).text(IDC_EXC_SUBSET), "Finish these pages separately: 4, 7...");
    EXPECT_EQ(user.check("All ranges").text(IDC_EXC_SUBSET), "Finish these pages separately: All ranges");
    EXPECT_EQ(user.uncheck("All ranges").choose("Ranges", "3..9").text(IDC_EXC_SUBSET),
              "Finish these pages separately");
    // Here the box is checked while no page is picked. Pages that are picked afterwards do not
    // take over that choice, so there is nothing to apply until panel() checks the box again.
    EXPECT_FALSE(panel().check(IDC_EXC_ALL_PAGES).visible(IDC_EXC_SUBSET_APPLY))
        << "other pages have to be checked anew";
    EXPECT_EQ(panel().text(IDC_EXC_SUBSET), "Finish these pages separately: 3..9 ");
    user.click("Stacker").choose("Ranges", "12..13");
    EXPECT_EQ(user.text(IDC_EXC_OUTPUT_LABEL), "Output: As the job");
}

TEST_F(SubsetPanel, KeepsItsChoiceWhenAnotherConflicts) {
    editor();
    addRanges("1..4");
    subsetOf("1..4").click("Stapler").click("Front");
    // The bookmaker is refused at the click, before anything is applied. Stapler and front staple
    // have to survive together, or the next apply() would send something else.
    EXPECT_TRUE(says(user.click("Bookmaker").dismiss(), "only pages that are printed on both sides"));
    EXPECT_TRUE(user.checked("Stapler") && user.checked("Front"));
    EXPECT_EQ(apply(), "Page exceptions: Output - Stapler: Front, Offset stacking: Off");

    user.uncheck("Check settings").dismiss();
    EXPECT_TRUE(user.click("Bookmaker").checked("Bookmaker"));
}

TEST_F(SubsetPanel, ChecksPagesThatWerePickedAfterTheChoice) {
    editor();
    addRanges("1..4");
    user.click(IDC_EXC_PAGE_4).choose("Medium", "Tabloid").click("Apply to pages");
    // The first click takes page 4 off again, so the staple is chosen for page 1 alone, where it
    // is allowed.
    user.click(IDC_EXC_PAGE_4).click(IDC_EXC_PAGE_1);
    panel().click("Stapler").click("Front");
    // The large sheet joins the pages without another click on an option, so the conflict is found
    // only on applying. It holds back the whole choice, and page 1 is not stapled either.
    user.click(IDC_EXC_PAGE_4);
    EXPECT_TRUE(says(user.click("Apply to pages").dismiss(), "This paper is too large for the stapler."));
    EXPECT_EQ(summary(), Texts{"4 | Other medium |  | Tabloid"});
}

// Where the job's other sheets go, pages may conflict that were fine by themselves.
TEST_F(SubsetPanel, ChecksPagesThatGoBackToTheOutputOfTheJob) {
    // Output and staple are those of the job, medium and sides those of pages 3..6. A null
    // conflict means that the change has to go through: one-sided pages disturb the bookmaker but
    // not the stapler.
    const struct {
        const char *output, *staple, *medium;
        int sides;
        const char* conflict;
    } rows[] = {
        {"Stapler", "Front", "Tabloid", IDC_EXC_SIDES_AS_JOB, "This paper is too large for the stapler."},
        {"Stapler", "Front", "Legal", IDC_EXC_SIDES_AS_JOB, "Sheets that go to the stapler"},
        {"Bookmaker", "Saddle stitch", "Blue", IDC_EXC_SIMPLEX, "only pages that are printed on both sides"},
        {"Stapler", "Front", "Blue", IDC_EXC_SIMPLEX, nullptr},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.medium);
        preferences("Job").click("Two-sided, long edge").open("Finishing").click(row.output).click(row.staple);
        user.open("Page exceptions");
        addRanges("3..6");
        // The top tray keeps these pages away from the job's output while they get a medium or
        // sides that it would refuse.
        subsetOf("3..6").click("Top tray");
        apply();
        user.click(IDC_EXC_MEDIA_PANEL).choose("Medium", row.medium).click("Apply to pages");
        user.click(IDC_EXC_LAYOUT_PANEL).click(row.sides);
        apply();
        // The exceptions outlive the range that was used to pick their pages. The new range 1..5
        // covers 3, 4 and 5 of them, and unchecking its box sends those back to the job's output,
        // where they may conflict.
        user.click(IDC_EXC_REMOVE_RANGE);
        addRanges("1..5");
        subsetOf("1..5").uncheck(IDC_EXC_SUBSET);
        if (row.conflict)
            EXPECT_TRUE(says(user.click("Apply to pages").dismiss(), row.conflict));
        else
            EXPECT_EQ(apply(), "Page exceptions: Output - As the job");
        user.press("Cancel");
    }
}

TEST_F(SubsetPanel, NamesTheMediumThatItsPagesHaveNow) {
    editor();
    addRanges("3..4");
    pickAll("3..4").choose("Medium", "Labels").click("Apply to pages");
    panel().click("Stacker");
    apply();
    EXPECT_EQ(summary(), (Texts{"3..4 | Other medium |  | Labels", "3..4 | Output | Stacker | Labels"}));
    user.choose(IDC_EXC_SUMMARY_LIST, 0).click(IDC_EXC_SUMMARY_REMOVE);
    EXPECT_EQ(summary(), Texts{"3..4 | Output | Stacker | "});
    EXPECT_TRUE(user.open("Job").click("Two-sided, long edge").checked("Two-sided, long edge"));
}

TEST_F(SubsetPanel, TakesTheMarkFromAnOptionThatConflicts) {
    preferences("Job").click("Transparencies, blank interleaves").open("Page exceptions");
    user.uncheck("Check settings").dismiss();
    addRanges("1..4");
    subsetOf("1..4").click("Stacker").check("Check settings");
    for (const char* button : {"Offset stacking", "Apply to pages"})
        EXPECT_TRUE(says(user.click(button).dismiss(), "A job on transparencies cannot"));
    EXPECT_FALSE(user.checked("Offset stacking"));

    user.uncheck("Check settings").dismiss();
    apply();
    user.press("OK");
    // Opens the panel without panel(), which would check the box. With the box unchecked, applying
    // takes the subset away and empties the summary.
    reopen("Page exceptions").click(IDC_EXC_SUBSET_PANEL);
    pickAll("1..4");
    EXPECT_EQ(apply(), "Page exceptions: Output - As the job");
    EXPECT_EQ(summary(), Texts());
}

// Chapters that are finished like the job, each as a set of its own.
TEST_F(SubsetPanel, MakesSetsThatAreFinishedLikeTheJob) {
    const struct {
        const char *output, *staple;
        const char* option;
        Texts changes;
    } rows[] = {
        {"Stapler",
         "Front",
         "Offset stacking",
         {"%QVXPeOutput: stapler 1 stapler 5 stapler 9 stapler 13 stapler 17",
          "%QVXPeStaple: staple(front) 1 staple(front) 5 staple(front) 13",
          "%QVXPeJog: jog(alternate) 1 jog(alternate) 5 jog(alternate) 13"}},
        {"Bookmaker",
         "Saddle stitch",
         "Trim",
         {"%QVXPeOutput: bookmaker 1 bookmaker 5 bookmaker 9 bookmaker 13 bookmaker 17",
          "%QVXPeStaple: staple(saddle) 1 staple(saddle) 5 staple(saddle) 13",
          "%QVXPeTrim: trim(on) 1 trim(on) 5 trim(on) 13",
          "%QVXPeFold: fold(saddle) 1 fold(saddle) 5 fold(saddle) 13"}},
        {"Bookmaker",
         "Not stapled",
         nullptr,
         {"%QVXPeOutput: bookmaker 1 bookmaker 5 bookmaker 9 bookmaker 13 bookmaker 17",
          "%QVXPeStaple: staple(none) 1 staple(none) 5 staple(none) 13",
          "%QVXPeTrim: trim(off) 1 trim(off) 5 trim(off) 13",
          "%QVXPeFold: fold(saddle) 1 fold(saddle) 5 fold(saddle) 13"}},
        {"Top tray", nullptr, nullptr, {"%QVXPeOutput: top 1 top 5 top 9 top 13 top 17"}},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.output);
        preferences("Job").click("Two-sided, long edge").open("Finishing").click(row.output);
        if (row.staple) user.click(row.staple);
        if (row.option) user.check(row.option);
        user.open("Page exceptions");
        addRanges("1..4 5..8 13..16").check("All ranges");
        // Only the box is checked and no output is clicked, so the pages keep the finishing of the
        // job but become sets of their own.
        panel();
        EXPECT_EQ(apply(), "Page exceptions: Output - As the job");
        Texts told = row.changes;
        // The sets begin at 1, 5 and 13. Page 5 both follows the first set and begins the second,
        // so it is named once, while 9 and 17 are where the rest of the job resumes.
        told.insert(told.begin(), "%QVXPeSubset: 1 5 9 13 17");
        EXPECT_EQ(printAndReopen(), told);
        // This time the box stays unchecked, so applying takes the sets apart, and a job without
        // subsets prints none of these lines.
        user.check("All ranges").click(IDC_EXC_SUBSET_PANEL);
        apply();
        EXPECT_EQ(printAndReopen(), Texts());
        // Staples and options are cleared for the next row, whose output may not allow them.
        user.open("Finishing");
        if (row.staple) user.click("Not stapled");
        if (row.option) user.uncheck(row.option);
        user.press("OK");
    }
}

TEST_F(SubsetPanel, OffersToTakeSetsApart) {
    editor();
    addRanges("1..4 7..9");
    subsetOf("1..4");
    apply();
    const auto isOffered = [&] { return user.visible(IDC_EXC_SUBSET_APPLY) && user.enabled(IDC_EXC_SUBSET_APPLY); };
    EXPECT_FALSE(user.choose("Ranges", "7..9").check(IDC_EXC_ALL_PAGES).checked(IDC_EXC_SUBSET));
    EXPECT_FALSE(isOffered());
    user.click(IDC_EXC_MEDIA_PANEL).choose("Ranges", "1..4");
    EXPECT_FALSE(isOffered()) << "on another panel";
    user.click(IDC_EXC_SUBSET_PANEL);
    // The box is unchecked here as well, but 1..4 is a set, so the button is there to take it
    // apart.
    EXPECT_TRUE(isOffered() && !user.checked(IDC_EXC_SUBSET));
    user.uncheck(IDC_EXC_ALL_PAGES);
    EXPECT_FALSE(isOffered()) << "no page is picked";
    // Taking page 2 out of 1..4 leaves two sets, 1 and 3..4. The picked page is then in no set, so
    // the button goes away.
    user.click(IDC_EXC_PAGE_2);
    apply();
    EXPECT_FALSE(isOffered());
    EXPECT_EQ(summary(), (Texts{"1 | Output | As the job | ", "3..4 | Output | As the job | "}));
}

TEST_F(SubsetPanel, ReplacesTheSubsetsWithinItsPages) {
    editor();
    addRanges("1..6").check(IDC_EXC_EVEN_PAGES);
    panel().click("Stacker");
    apply();
    EXPECT_EQ(summary().size(), 3u);
    subsetOf("1..6").click("Stapler").click("Back");
    apply();
    EXPECT_EQ(summary(), Texts{"1..6 | Output | Stapler - Back | "});
}

TEST_F(SubsetPanel, IsNotAppliedOnceNewRangesHaveUncheckedIt) {
    editor();
    addRanges("1..4");
    subsetOf("1..4").click("Stapler").type(IDC_EXC_RANGE_TEXT, "7..9");
    EXPECT_TRUE(user.checked(IDC_EXC_SUBSET) && user.visible(IDC_EXC_SUBSET_APPLY));
    user.append(IDC_EXC_RANGE_TEXT, "\n");
    // Compares the two controls with each other and not with a fixed state: whatever new ranges do
    // to the box, the button to apply has to follow it.
    EXPECT_EQ(user.visible(IDC_EXC_SUBSET_APPLY), user.checked(IDC_EXC_SUBSET));
    panel();
    addRanges("12");
    EXPECT_EQ(user.visible(IDC_EXC_SUBSET_APPLY), user.checked(IDC_EXC_SUBSET));
}

using SubsetInTheController = JobSheetTest;

TEST_F(SubsetInTheController, OfBookletsForAllRangesHasTheFoldOfItsStaple) {
    ExceptionsDesk desk{user.click("Two-sided, long edge").open("Page exceptions")};
    desk.chooseOnly("1..8");
    for (const auto& [staple, fold] : {std::pair{"Saddle stitch", DWORD{Fold::saddle}}, {"Not stapled", Fold::none}}) {
        user.click(IDC_EXC_SUBSET_PANEL).check(IDC_EXC_SUBSET).click("Bookmaker").click(staple);
        user.click(IDC_EXC_SUBSET_APPLY).dismiss();
        const LONG range = UiFindPageRangeWithItem({1, 8}, PageFeature::fold);
        // The fold has to be the last item of the range, hence the count minus one. On the second
        // pass it must have changed from saddle to none.
        EXPECT_EQ(UiGetPageRangeItem(range, UiGetPageRangeItemCount(range) - 1), (RangeItem{PageFeature::fold, fold}));
    }
}
