/*
 * Checks the finishing page from two sides. The FinishingStory tests go through a whole print
 * shop: they set controls, press OK, and look for the result in the text of the next job and in
 * the reopened page. The FinishingPage tests stay within one open sheet, change settings or page
 * ranges behind the page, and compare its controls with what the controller reports. Punching
 * takes up much of both, since covers and page ranges can each be left out of it.
 */
#include "ids/finishing_page.h"

#include "controller/facade/current_controller.h"
#include "ui/pages/job/job_stories.h"
#include "ui/pages/job_sheet.h"
#include "ui/pages/summary/exception_texts.h"
#include "ui/print_shop.h"

using namespace platform;

namespace {

struct FinishingPage : JobSheetTest {
    // Coming back makes the page show the settings of the job, so a second show() in a test proves
    // that a choice was stored and not merely left in the control.
    User& show() { return comeBackTo("Finishing"); }

    // Gives one pattern for each range in the controller's order, including ranges that the page
    // does not list. A range without a punch item counts as 0, the same as one that is not
    // punched.
    static std::vector<DWORD> punchOfRanges() {
        std::vector<DWORD> patterns;
        for (LONG range = 0; range < UiGetPageRangeCount(); ++range)
            patterns.push_back(FindItemValue(ItemsOfRange(range), PageFeature::punch).value_or(0));
        return patterns;
    }
};

using Texts = std::vector<std::string>;

}  // namespace

TEST(FinishingStory, AStapledAndPunchedJob) {
    PrintShop shop;
    User& user = shop.preferences("Finishing");
    user.click("Stapler")
        .click("Front and back")
        .check("Offset stacking")
        .click("Last sheet first")
        .check("Punch holes");
    user.type("Pattern number", "77\n");  // Enter presses OK, and the focus never leaves the field
    ASSERT_FALSE(user.isOpen());

    const std::string job = shop.nextJob();
    EXPECT_TRUE(says(job, "staple(both)"));
    EXPECT_TRUE(says(job, "jog(alternate)"));
    EXPECT_TRUE(says(job, "stapler"));
    EXPECT_TRUE(says(job, "%QVXReqPunch: 77"));
    EXPECT_TRUE(says(job, "%QVXReqReorderSheets: lastsheetfirst"));

    shop.reopen("Finishing");
    for (const char* button : {"Stapler", "Front and back", "Offset stacking", "Last sheet first", "Punch holes"})
        EXPECT_TRUE(user.checked(button)) << button;
    // 77 is not one of the patterns in the list, so the list shows "Custom" and only the number
    // field tells which pattern it is.
    EXPECT_EQ(user.text("Hole pattern"), "Custom");
    EXPECT_EQ(user.text("Pattern number"), "77");
    // Cancel has to drop both changes, so the next job must equal the earlier one to the letter.
    user.uncheck("Punch holes").click("Not stapled").press("Cancel");
    EXPECT_EQ(shop.nextJob(), job);
}

TEST(FinishingStory, PagesOnAnotherMediumAreLeftUnpunched) {
    PrintShop shop;
    User& user = shop.preferences("Page exceptions").type("New ranges", "2..3").click("Add");
    user.choose("Ranges", "2..3").check("All pages").choose("Medium", "Blue").click("Apply to pages");
    // Punching that is switched on later takes in the pages on the blue medium as well. They are
    // left out only once their own box is unchecked below.
    user.open("Finishing").check("Punch holes").press("OK");
    EXPECT_FALSE(says(shop.nextJob(), "punch(none)"));

    shop.reopen("Finishing").choose(IDC_PUNCH_RANGES, "2..3").uncheck("Punch the selected pages").press("OK");
    EXPECT_TRUE(says(shop.nextJob(), "(Blue)  punch(none)"));
    EXPECT_TRUE(says(shop.reopen("Finishing").items(IDC_PUNCH_RANGES).at(0), "Not punched"));
}

TEST(FinishingStory, SheetsThatCannotBePunchedAreLeftWhole) {
    PrintShop shop;
    User& user = shop.preferences("Job").click("Front cover").click("Front side").choose("Front cover", "Cover");
    user.open("Page exceptions").type("New ranges", "2 4 6").click("Add").check("All ranges");
    user.choose("Medium", "Tabs5").click("Inserts").click("Apply to pages").click("Other media");
    user.choose("Medium", "Cover").click("Apply to pages");
    // Switching punching on passes over the cover, whose medium cannot be punched, without raising
    // a conflict. Asking for holes in such sheets explicitly, as in the next step, is refused with
    // a message.
    user.open("Finishing").check("Punch holes");
    EXPECT_FALSE(user.checked("Punch the front cover"));
    EXPECT_TRUE(
        says(user.choose(IDC_PUNCH_RANGES, 0).click("Punch the selected pages").dismiss(), "cannot be punched"));
    EXPECT_FALSE(user.checked("Punch the selected pages"));
    user.press("OK");
    // The front cover, the inserts and the pages on another medium are told in separate lines, and
    // each line has to exclude its sheets by itself.
    const std::string job = shop.nextJob();
    EXPECT_TRUE(says(job, "%QVXCovers: (Cover) punch(none) "));
    EXPECT_TRUE(says(job, "%QVXInserts: (Tabs5) punch(none) "));
    EXPECT_TRUE(says(job, "%QVXSlip: (Cover)  punch(none) "));
}

TEST(FinishingStory, ACoverThatIsChosenAfterPunchingHasHolesToo) {
    PrintShop shop;
    User& user = shop.preferences("Finishing").check("Punch holes").open("Job").click("Front cover");
    // The cover is new to a job that is already punched, so its box comes up checked without a
    // click.
    EXPECT_TRUE(user.click("Front side").open("Finishing").checked("Punch the front cover"));
    user.uncheck("Punch the front cover").open("Job").click("Both sides").press("OK");
    EXPECT_TRUE(says(shop.nextJob(), "%QVXCovers: (Letter) punch(none)")) << "another side is no new cover";
}

TEST(FinishingStory, PunchingThatMayNotEndGoesOn) {
    PrintShop shop;
    User& user = shop.preferences("Job").click("Back cover").click("Front side");
    user.open("Finishing").check("Punch holes").press("OK");
    // Refuses the value 0 for both settings, which is what unchecking a box would store. It comes
    // after the first OK, so the job is punched by then.
    refuseOnly(shop, {{SettingGroup::punch, 0}, {SettingGroup::backCoverPunch, 0}});

    shop.reopen("Finishing");
    for (const char* box : {"Punch the back cover", "Punch holes"}) {
        // The click tries to uncheck the box. After the refusal the mark has to be back and the
        // pattern still enabled, as if nothing had been clicked.
        EXPECT_EQ(user.click(box).dismiss(), kRefusal);
        EXPECT_TRUE(user.checked(box) && user.enabled("Hole pattern"));
    }
    user.press("OK");
    EXPECT_TRUE(says(shop.nextJob(), "%QVXReqPunch: 3"));
    EXPECT_FALSE(says(shop.nextJob(), "punch(none)"));
}

TEST_F(FinishingPage, OffersWhatTheOutputCanDo) {
    set(Setting::bodyMedium, 5, u"Tabloid");
    set(Setting::sides, Sides::longEdge);
    show();
    const auto offered = [&] {
        std::string names;
        for (const int id :
             {IDC_FINISH_STAPLE_NONE, IDC_FINISH_STAPLE_FRONT, IDC_FINISH_STAPLE_BACK, IDC_FINISH_STAPLE_BOTH,
              IDC_FINISH_STAPLE_SADDLE, IDC_FINISH_JOG, IDC_FINISH_TRIM, IDC_FINISH_NARROW_BOOKS})
            if (user.visible(id) && user.enabled(id)) names += user.text(id) + ";";
        return names;
    };
    const struct {
        const char* button;
        LONG destination;
        const char* offers;
    } outputs[] = {
        {"Stapler", Destination::stapler, "Not stapled;Front;Back;Front and back;Offset stacking;"},
        {"Stacker", Destination::stacker, "Offset stacking;"},
        {"Bookmaker", Destination::bookmaker, "Not stapled;Saddle stitch;Trim;Narrow books;"},
        {"Postprocessor", Destination::postprocessor, ""},
        {"Top tray", Destination::top, ""},
    };
    // The offer is compared twice for each output: right after the click, when the page adapts its
    // controls, and after coming back, when it sets them up from the stored settings.
    for (const auto& [button, destination, offers] : outputs) {
        EXPECT_TRUE(user.click(button).checked(button));
        EXPECT_EQ(UiGetFeature(Setting::destination), destination);
        EXPECT_EQ(offered(), offers);
        show();
        EXPECT_EQ(offered(), offers);
    }

    user.click("Bookmaker").check("Narrow books").check("Trim").click("Saddle stitch");
    EXPECT_TRUE(show().checked("Narrow books") && user.checked("Trim") && user.checked("Saddle stitch"));
    EXPECT_EQ(UiGetFeature(Setting::staple), Staple::saddle);
    // Trim and staples are taken off by hand, but narrow books is left checked. Leaving the
    // bookmaker has to clear that setting too, in the box and in the controller.
    user.uncheck("Trim").click("Not stapled").click("Stacker");
    EXPECT_FALSE(user.checked("Narrow books"));
    EXPECT_EQ(UiGetFeature(Setting::narrowBooks), 0);
}

TEST_F(FinishingPage, AConflictLeavesSettingAndControlAsTheyWere) {
    // The second click on the output that is already chosen must not reset its staples.
    show().click("Stapler").click("Back").click("Stapler");
    EXPECT_TRUE(user.checked("Back")) << "which the job still has";
    EXPECT_TRUE(says(user.click("Top tray").dismiss(), "Take the staples off"));
    EXPECT_TRUE(user.checked("Stapler") && !user.checked("Top tray") && user.checked("Back"));
    EXPECT_EQ(UiGetFeature(Setting::destination), Destination::stapler);

    // The staples have to go first, because the top tray was refused on their account.
    user.click("Not stapled").click("Top tray");
    set(Setting::bodyMedium, 9, u"Labels");
    EXPECT_TRUE(says(user.click("Punch holes").dismiss(), "cannot be punched"));
    EXPECT_FALSE(user.checked("Punch holes") || user.enabled("Hole pattern"));
    EXPECT_EQ(UiGetPunchValue(), 0u);
    EXPECT_TRUE(says(user.click("Face up").dismiss(), "cannot be delivered face up"));
    EXPECT_TRUE(user.checked("Face down"));

    // A box that is enabled when the output no longer allows it.
    user.click("Stacker");
    set(Setting::destination, Destination::top);
    EXPECT_TRUE(says(user.click("Offset stacking").dismiss(), "stack with an offset"));
    EXPECT_FALSE(user.checked("Offset stacking"));
}

TEST_F(FinishingPage, ListAndNumberNameTheSamePattern) {
    EXPECT_EQ(show().check("Punch holes").text("Hole pattern"), "3 holes");
    EXPECT_EQ(UiGetPunchValue(), 3u);
    const DWORD patterns[] = {2, 3, 4, 64, 65, 128, 129, 136, 137, 144, 145, 255};
    // The row in the list is the index in this array, so the order of the patterns matters as much
    // as their values.
    for (int row = 0; const DWORD pattern : patterns) {
        EXPECT_EQ(user.choose("Hole pattern", row++).text("Pattern number"), std::to_string(pattern));
        EXPECT_EQ(UiGetPunchValue(), pattern);
    }
    // The tab leaves the number field, and that is when the typed number is taken over.
    EXPECT_EQ(user.type("Pattern number", "64\t").text("Hole pattern"), "Pattern 64");
    EXPECT_EQ(user.type("Pattern number", "1234567\t").text("Hole pattern"), "Custom");
    // 1234567 was cut to its first five digits. Choosing "Custom" after a listed pattern brings
    // back that number, so it is remembered while the list shows "2 holes".
    EXPECT_EQ(user.choose("Hole pattern", "2 holes").choose("Hole pattern", "Custom").text("Pattern number"), "12345");
    EXPECT_EQ(CurrentController()->getPdfOption(), 12345u);

    // None of these is a positive number in plain digits. Leaving the field restores 12345, and
    // the stored pattern stays as it was.
    for (const char* text : {"", "0", "-4", "four", "四"}) {
        EXPECT_EQ(user.paste("Pattern number", text).key(VK_TAB).text("Pattern number"), "12345") << text;
        EXPECT_EQ(UiGetPunchValue(), 12345u);
    }
    // Unchecking stores 0 but puts 3 into the field, the same pattern that punching starts with.
    EXPECT_EQ(user.uncheck("Punch holes").text("Pattern number"), "3");
    EXPECT_EQ(UiGetPunchValue(), 0u);
}

TEST_F(FinishingPage, ACoverThatIsLeftOutStaysSo) {
    set(Setting::backCoverMedium, 1, u"Blue");
    set(Setting::backCover, Cover::frontSide);
    show().check("Punch holes");
    EXPECT_FALSE(user.checked("Punch the front cover") || user.enabled("Punch the front cover"));
    EXPECT_TRUE(user.checked("Punch the back cover"));

    // 3 holes is the pattern already in use, so neither visiting the field nor choosing it again
    // counts as a change, and the cover stays left out.
    user.uncheck("Punch the back cover").focus("Pattern number").choose("Hole pattern", "3 holes");
    EXPECT_FALSE(show().checked("Punch the back cover"));
    EXPECT_EQ(UiGetFeature(Setting::backCoverPunch), 0);

    EXPECT_TRUE(user.choose("Hole pattern", "4 holes").checked("Punch the back cover")) << "a new pattern is for all";
    EXPECT_EQ(UiGetFeature(Setting::backCoverPunch), 1);
}

TEST_F(FinishingPage, EachCoverHasItsOwnBox) {
    set(Setting::frontCover, Cover::frontSide);
    set(Setting::backCover, Cover::frontSide);
    show().check("Punch holes").uncheck("Punch the front cover");
    EXPECT_EQ(UiGetFeature(Setting::frontCoverPunch), 0);
    EXPECT_EQ(UiGetFeature(Setting::backCoverPunch), 1);
    EXPECT_TRUE(show().checked("Punch the back cover") && !user.checked("Punch the front cover"));
}

TEST_F(FinishingPage, EveryStepMarksItChanged) {
    show();
    const Dialog page = sheet.page();
    // Clears the flag before each step, so that a mark from an earlier step cannot pass for the
    // one under test.
    page.setChanged(false);
    user.click("Stacker");
    EXPECT_TRUE(page.isChanged());
    page.setChanged(false);
    // The message goes straight to the page and names no scroll bar, as its last argument is 0. It
    // has to count as a change all the same.
    SendMessageW(page, WM_HSCROLL, SB_LINEUP, 0);
    EXPECT_TRUE(page.isChanged());
}

TEST_F(FinishingPage, PunchesRangesOneByOne) {
    addRange({1, 5}, PageFeature::medium, u"Blue");
    addRange({3, 3}, PageFeature::insertBefore, u"Pink", Destination::top);  // within the pages of the first
    addRange({7, 7}, PageFeature::medium, u"Pink");
    UiSetPageRangeFeatureSimple({9, 9}, PageFeature::chapterStart, 1);
    EXPECT_FALSE(show().enabled(IDC_PUNCH_RANGES));

    user.check("Punch holes");
    // Four ranges have been made, and each takes the pattern 3, even the chapter start on page 9
    // and page 3, which lies within 1..5.
    EXPECT_EQ(punchOfRanges(), (std::vector<DWORD>{3, 3, 3, 3}));
    EXPECT_TRUE(user.choose(IDC_PUNCH_RANGES, "3").checked("Punch the selected pages"));
    user.chooseAlso(IDC_PUNCH_RANGES, "7");
    user.uncheck("Punch the selected pages");
    EXPECT_GE(roomBesideColumns(IDC_PUNCH_RANGES), kScrollBarWidth);
    // Page 9 only starts a chapter and has no row here, although the controller holds a pattern
    // for it.
    const Texts rows = {"1..5 | Other medium | Punched", "3 | Insert before | Not punched",
                        "7 | Other medium | Not punched"};
    EXPECT_EQ(user.items(IDC_PUNCH_RANGES), rows);
    EXPECT_EQ(show().items(IDC_PUNCH_RANGES), rows);
    EXPECT_TRUE(user.choose(IDC_PUNCH_RANGES, "1..5").checked("Punch the selected pages"));
    user.choose(IDC_PUNCH_RANGES, "7").click("Punch the selected pages");
    // Only page 7 was picked this time, so 3 stays at 0. The last entry is page 9, which the list
    // could not reach.
    EXPECT_EQ(punchOfRanges(), (std::vector<DWORD>{3, 0, 3, 3}));
    // A new pattern applies to every range, so page 3 gets its holes back although it had been
    // left out.
    user.type("Pattern number", "1\t");
    for (const std::string& row : user.items(IDC_PUNCH_RANGES))
        EXPECT_TRUE(row.ends_with("| Punched")) << row;

    user.uncheck("Punch holes");
    EXPECT_EQ(punchOfRanges(), (std::vector<DWORD>{0, 0, 0, 0}));
    EXPECT_FALSE(user.enabled("Punch the selected pages"));
}
