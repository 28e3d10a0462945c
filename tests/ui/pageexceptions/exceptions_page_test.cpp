/*
 * Works the page exceptions page through its controls and checks which panel is shown, where its
 * controls lie, when they are enabled and how the page follows the rest of the sheet. The fixture
 * reads visibility, position and access keys straight from the simulated windows. Most tests open
 * the sheet with editor(), add ranges and pick pages in them before they apply anything, since the
 * panels stay disabled without pages. The later tests move to other pages, use templates, or close
 * and reopen the sheet to see what is kept.
 */
#include <set>

#include "entry/page_table.h"
#include "ui/pageexceptions/panels_story.h"
#include "ui/pages/job/job_stories.h"
#include "ui/test_sheet.h"
#include "windows/window.h"

using namespace platform;

namespace {

struct ExceptionsPage : PanelsStory {
    RECT boundsOf(int id) const { return windowOf(user.control(id))->rectangle; }

    // Those below the buttons that choose the panels.
    std::set<int> panelControls() const {
        const RECT first = boundsOf(IDC_EXC_MEDIA_PANEL);
        std::set<int> ids;
        // Recognises a panel's controls by place alone: visible, not left of the first panel
        // button and not above its lower edge. The hint lies in that area too and is left out by
        // its id. Controls with the same id count once.
        for (const auto& control : windowOf(user.pageWindow())->children)
            if (control->has(WS_VISIBLE) && control->rectangle.left >= first.left &&
                control->rectangle.top >= first.bottom && control->id != IDC_EXC_APPLY_HINT)
                ids.insert(control->id);
        return ids;
    }
    std::string accessKeys() const {
        std::string keys;
        // Collects the character behind the first mark of each visible control, in upper case, so
        // that keys differing only in case are found to clash.
        for (const auto& control : windowOf(user.pageWindow())->children)
            if (const size_t mark = control->text.find('&'); control->has(WS_VISIBLE) && mark != control->text.npos)
                keys += static_cast<char>(std::toupper(control->text[mark + 1]));
        return keys;
    }
    // Counts one control from each group that is enabled or disabled together, even while its
    // panel is hidden. Inserts have none of their own, as they share the button that applies other
    // media. The result is 5 when everything is offered.
    int offeredPanels() const {
        int count = 0;
        for (const int id : {IDC_EXC_MEDIA_APPLY, IDC_EXC_SUBSET, IDC_EXC_TUMBLE, IDC_EXC_LAYOUT_APPLY, IDC_EXC_SHIFT})
            count += IsWindowEnabled(user.control(id)) != FALSE;
        return count;
    }
};

}  // namespace

TEST_F(ExceptionsPage, ShowsOnePanelAtATime) {
    const struct {
        int button;
        const char* label;
        int ownControl;
        size_t controls;
    } panels[] = {
        {IDC_EXC_MEDIA_PANEL, "Other media", IDC_EXC_MEDIA_LIST, 6},
        {IDC_EXC_INSERT_PANEL, "Inserts", IDC_EXC_INSERT_AFTER, 10},
        {IDC_EXC_SUBSET_PANEL, "Finishing", IDC_EXC_SUBSET_APPLY, 17},
        {IDC_EXC_LAYOUT_PANEL, "Layout", IDC_EXC_LAYOUT_APPLY, 18},
        {IDC_EXC_SHIFT_PANEL, "Image shift", IDC_EXC_SHIFT_APPLY, 24},
        {IDC_EXC_SUMMARY_PANEL, "Summary", IDC_EXC_SUMMARY_LIST, 3},
    };
    EXPECT_EQ(editor().text(IDC_EXC_PANEL_LABEL), "Page exceptions: Other media");
    EXPECT_TRUE(user.click(IDC_EXC_INSERT_PANEL).checked("Before each page"));
    addRanges("1..8");
    pickAll("1..8").click(IDC_EXC_SUBSET_PANEL).check(IDC_EXC_SUBSET).click("Stapler");
    // Goes through all 36 pairs, as a panel that leaves a control behind would show only after a
    // change from that panel to another.
    for (const auto& before : panels)
        for (const auto& panel : panels) {
            SCOPED_TRACE(std::string(before.label) + ", then " + panel.label);
            user.click(before.button).click(panel.button);
            EXPECT_EQ(user.text(IDC_EXC_PANEL_LABEL), std::string("Page exceptions: ") + panel.label);
            EXPECT_TRUE(panelControls().contains(panel.ownControl));
            EXPECT_EQ(panelControls().size(), panel.controls);
            const std::string keys = accessKeys() + 'A';  // the sheet's Apply
            // A set drops duplicates, so equal sizes mean that no two visible controls, nor the
            // sheet's Apply, share a key.
            EXPECT_EQ(std::set(keys.begin(), keys.end()).size(), keys.size()) << keys;
        }
}

TEST_F(ExceptionsPage, PlacesThePanelsByTheFixedControls) {
    editor();
    const RECT list = boundsOf(IDC_EXC_MEDIA_LIST);
    EXPECT_EQ(list.left, boundsOf(IDC_EXC_MEDIA_PANEL).left);
    EXPECT_EQ(list.top, boundsOf(IDC_EXC_MEDIA_PANEL).bottom + 24);
    EXPECT_EQ(list.right, boundsOf(IDC_EXC_SHIFT_PANEL).right);
    EXPECT_EQ(list.bottom, boundsOf(IDC_EXC_RANGE_HINT).bottom);
    // The two buttons lie on either side of the list's centre, 8 from it each, which leaves a gap
    // of 16.
    EXPECT_EQ(boundsOf(IDC_EXC_MEDIA_REMOVE).right, (list.left + list.right) / 2 - 8);
    EXPECT_EQ(boundsOf(IDC_EXC_MEDIA_APPLY).left, (list.left + list.right) / 2 + 8);
    EXPECT_EQ(boundsOf(IDC_EXC_MEDIA_APPLY).top, boundsOf(IDC_EXC_ADD_RANGES).top);

    user.click(IDC_EXC_LAYOUT_PANEL);
    // Copied while the layout panel is shown, so they can still be compared with the finishing
    // panel below.
    const RECT frame = boundsOf(IDC_EXC_LAYOUT_FRAME), apply = boundsOf(IDC_EXC_LAYOUT_APPLY);
    EXPECT_EQ(boundsOf(IDC_EXC_SIDES_LABEL).top, frame.top + 18);
    EXPECT_EQ(boundsOf(IDC_EXC_SIDES_AS_JOB).left, frame.left + 12);
    EXPECT_EQ(boundsOf(IDC_EXC_TUMBLE).left, boundsOf(IDC_EXC_DUPLEX).right + 8);
    EXPECT_EQ(boundsOf(IDC_EXC_CHAPTER_START).top, boundsOf(IDC_EXC_BACK_SIDE).top);
    EXPECT_EQ((apply.left + apply.right) / 2, (frame.left + frame.right) / 2 - 10);

    user.open("Job").click("Two-sided, long edge").open("Page exceptions");
    addRanges("1..8");
    pickAll("1..8").click(IDC_EXC_SUBSET_PANEL).check(IDC_EXC_SUBSET).click("Bookmaker");
    EXPECT_EQ(boundsOf(IDC_EXC_SUBSET_APPLY).left, apply.left + 20);
    EXPECT_EQ(boundsOf(IDC_EXC_STAPLE_SADDLE).left, boundsOf(IDC_EXC_TOP_TRAY).left);
    EXPECT_EQ(boundsOf(IDC_EXC_STAPLE_SADDLE).top, boundsOf(IDC_EXC_STAPLE_NONE).top);
}

TEST_F(ExceptionsPage, OffersThePanelsWhileThereArePagesForThem) {
    EXPECT_FALSE(editor().enabled(IDC_EXC_MEDIA_LIST));
    EXPECT_EQ(offeredPanels(), 0);
    // The range begins at 11, so the first button of the strip stands for page 11.
    addRanges("11..15").click(IDC_EXC_PAGE_1);
    EXPECT_EQ(offeredPanels(), 5);
    // The page is still picked after applying, and the second click takes the pick back.
    user.click("Apply to pages").click(IDC_EXC_PAGE_1);
    EXPECT_EQ(offeredPanels(), 0);
    EXPECT_TRUE(user.enabled(IDC_EXC_MEDIA_LIST)) << "it has a row now";
    // Choosing all ranges needs no picked pages.
    user.check("All ranges");
    EXPECT_EQ(offeredPanels(), 5);

    // A new first range is shown at once, and has no picked pages.
    user.uncheck("All ranges").check(IDC_EXC_EVEN_PAGES).type(IDC_EXC_RANGE_TEXT, "6..7\n");
    EXPECT_EQ(offeredPanels(), 0);
    // Shows 11..15 again, whose even pages are still picked.
    user.click(IDC_EXC_REMOVE_RANGE);
    EXPECT_EQ(offeredPanels(), 5);
    addRanges("1..2");
    EXPECT_EQ(offeredPanels(), 0);
}

TEST_F(ExceptionsPage, DescribesTheChosenMediumOfTheCatalogueInUse) {
    EXPECT_TRUE(says(editor().text(IDC_EXC_MEDIUM_DESCRIPTION), "8.5 x 11\", white, 75 gsm"));
    EXPECT_TRUE(
        says(user.choose("Medium", "A4Cover").text(IDC_EXC_MEDIUM_DESCRIPTION), "210 x 297 mm, white, 200 gsm"));
    // The choice survives a visit to another page. The new catalogue below lacks that medium, so
    // its only one is described instead.
    EXPECT_EQ(user.open("Job").open("Page exceptions").text("Medium"), "A4Cover");
    user.open("Job").click("Browse").chooseFile(writeCatalogue(*this, "Shop:Grey\nGrey:5:80:grey:plain:2:0:1\n"));
    EXPECT_EQ(user.open("Page exceptions").items("Medium"), Texts{"Grey"});
    EXPECT_TRUE(says(user.text(IDC_EXC_MEDIUM_DESCRIPTION), "grey, 80 gsm"));
}

TEST_F(ExceptionsPage, ShowsWhatATemplateOrTheDefaultsBring) {
    machine.write("C:\\Jobs\\notes.txt", "");
    editor();
    addRanges("2..3 7..9");
    // Only 2..3 gets a setting. 7..9 stays a bare range, which the template will not bring back.
    pickAll("2..3").choose("Medium", "Blue").click("Apply to pages");
    const Texts saved = summary();
    user.open("Summary and templates").click("Save as").chooseFile("C:\\Jobs\\Manual.dsf").open("Page exceptions");
    EXPECT_EQ(user.items("Ranges"), (Texts{"2..3", "7..9"}))
        << "a range without settings stays until they are replaced";

    user.open("Summary and templates")
        .choose("Template", "Default settings")
        .click("Use")
        .open("Job")
        .open("Page exceptions");
    EXPECT_EQ(user.items("Ranges"), Texts{});
    EXPECT_EQ(user.items(IDC_EXC_SUMMARY_LIST), Texts{});
    EXPECT_EQ(offeredPanels(), 0);

    // Leaves the media panel open, so that its list has to show the template's exceptions without
    // being chosen again.
    user.click(IDC_EXC_MEDIA_PANEL)
        .open("Summary and templates")
        .choose("Template", 2)
        .click("Use")
        .open("Page exceptions");
    EXPECT_EQ(user.items("Ranges"), Texts{"2..3"});
    EXPECT_EQ(user.items(IDC_EXC_MEDIA_LIST).size(), 1u);
    EXPECT_EQ(summary(), saved);
    // A range without settings outlasts a change of pages, as long as no other settings are used.
    addRanges("20").open("Job").open("Page exceptions");
    EXPECT_EQ(user.items("Ranges"), (Texts{"2..3", "20"}));
}

TEST_F(ExceptionsPage, ShowsThePunchingThatTheFinishingPageHasChosen) {
    editor();
    addRanges("2..3");
    pickAll("2..3").choose("Medium", "Blue").click("Apply to pages");
    EXPECT_TRUE(user.items(IDC_EXC_MEDIA_LIST).at(0).ends_with("| Not punched"));
    // The row was made before punching was turned on, so it has to follow the job's new setting.
    user.open("Finishing").check("Punch holes").open("Page exceptions");
    EXPECT_TRUE(user.items(IDC_EXC_MEDIA_LIST).at(0).ends_with("| Punched"));
}

TEST_F(ExceptionsPage, IsSavedByApplyAndNotByCancel) {
    editor().press("Apply");
    EXPECT_FALSE(user.enabled("Apply"));
    // New ranges alone are enough to enable Apply, before any setting is given to them.
    addRanges("2..3 5..6");
    EXPECT_TRUE(user.enabled("Apply"));
    pickAll("2..3").choose("Medium", "Blue").click("Apply to pages").press("Apply");
    const Texts applied = summary();
    // Reading the summary has left its panel open, so the media panel is chosen again. This second
    // change comes after Apply, and Cancel drops it without touching the first.
    pickAll("5..6").click(IDC_EXC_MEDIA_PANEL).click("Apply to pages").press("Cancel");
    reopen("Page exceptions");
    EXPECT_EQ(summary(), applied);
}

TEST_F(ExceptionsPage, HasTheJobCheckedAgainstTheExceptionsThatItCameWith) {
    editor();
    addRanges("5..6");
    pickAll("5..6").choose("Medium", "Labels").click("Apply to pages").press("OK");
    // The sheet is reopened, so the labels that stop the two-sided job can only come from what was
    // saved.
    reopen("Page exceptions").open("Job");
    EXPECT_TRUE(says(user.click("Two-sided, long edge").dismiss(), "Printing on the back needs"));
}

TEST_F(ExceptionsPage, StaysEmptyWithoutASettingsController) {
    // The table is a view of the single entry for this page, so the sheet has no other pages. The
    // page must then work with empty lists and still show its default choices.
    TestSheet sheet({.table = std::span(std::ranges::find(PageTable, Slot::exceptions, &PageTableEntry::slot), 1)},
                    "QIR-900");
    User& alone = sheet.open().type("New ranges", "1..4\n").check(IDC_EXC_ALL_PAGES);
    EXPECT_EQ(alone.items("Medium"), Texts{});
    alone.click("Apply to pages").click(IDC_EXC_SHIFT_PANEL);
    EXPECT_TRUE(alone.checked("Millimeters") && alone.checked("Portrait"));
    EXPECT_EQ(alone.click(IDC_EXC_SUMMARY_PANEL).items(IDC_EXC_SUMMARY_LIST), Texts{});
    // Turning checking off brings a message, which has to be dismissed before the box can be
    // clicked again.
    alone.uncheck(IDC_EXC_CHECK_CONFLICTS).dismiss();
    EXPECT_FALSE(alone.click(IDC_EXC_CHECK_CONFLICTS).checked(IDC_EXC_CHECK_CONFLICTS)) << "nobody could check";
}
