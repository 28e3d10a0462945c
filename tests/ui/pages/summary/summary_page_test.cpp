/*
 * Checks the text of the summary list against what the settings controller holds. A test changes
 * settings through the controller, then asks rows() for a stretch of the list, which opens the
 * page again so that the list is filled from the present state. The result is compared whole, or
 * searched for single rows. Settings build up within a test, as they all go to the one controller
 * that the fixture makes when its sheet opens and deletes at the end.
 */
#include "ids/summary_page.h"

#include "controller/facade/image_placement.h"
#include "ui/pages/job_sheet.h"

using namespace platform;

namespace {

struct SummaryPage : JobSheetTest {
    // The rows from one heading up to another, a line for each.
    std::string rows(std::string_view from, std::string_view upTo = "the end") {
        // The leading line break lets the first row be found like the others, as a break followed
        // by its text. Blanks and bars at the end of a row are cut, so a setting without a value
        // shows its name alone. For an empty row the search gives npos, and npos + 1 is 0, which
        // leaves an empty line.
        std::string all = "\n";
        for (const std::string& row : comeBackTo("Summary and templates").items(IDC_SUMMARY_LIST))
            all += row.substr(0, row.find_last_not_of(" |") + 1) + "\n";
        // A heading that isn't in the list makes substr throw, which fails the test.
        const size_t start = all.find("\n" + std::string(from));
        // The search starts one further on, so that it can't find the first heading again. If the
        // second isn't found, as with the default, the count is larger than the text and the rest
        // is returned.
        return all.substr(start, all.find("\n" + std::string(upTo), start + 1) - start);
    }
};

}  // namespace

TEST_F(SummaryPage, ListsAPlainJob) {
    set(Setting::userName, 0, u"ada");
    EXPECT_EQ(rows("Settings of this job"), R"(
Settings of this job

User | ada

Job
    Copies |  1
    Collate | On
    5 proof sets first | Off
    Sides | One-sided
    Body | Letter
    Front cover printing | No cover
    Back cover printing | No cover
    Separator sheets | Off

Finishing
    Output | Top tray
    Narrow books | Off
    Trim | Off
    Offset stacking | Off
    Punch holes | Off
    Sheet order | Face down

Page exceptions | None

Notes
    E-mail
    Operator message
    Routing
    Charge number
    Error page | Always
    Error-page medium

Job information
    Print | On
    Store on the printer | Off
    Require a printer model | Off
    Insert a text | Off
    Insert a file | Off

Image

    Image shift | Off

    Edge erase | Off

)");
    EXPECT_EQ(user.columns(IDC_SUMMARY_LIST), (std::vector<std::string>{"Setting", "Value"}));
    // Leaves space for a vertical scroll bar, so that the columns still fit beside it.
    EXPECT_GE(roomBesideColumns(IDC_SUMMARY_LIST), kScrollBarWidth);
    user.open("Fonts").press("Apply").open("Summary and templates");
    // The changes were applied on another page, so it is coming to the summary that marks its page
    // as changed.
    EXPECT_TRUE(sheet.page().isChanged());
}

TEST_F(SummaryPage, ListsMediaAndFinishing) {
    // More than a signed 16-bit number holds, so a count kept in one would show up here as
    // negative.
    user.type("Copies", "40000");
    set(Setting::proofSet, 1);
    set(Setting::sides, Sides::shortEdge);
    set(Setting::backCoverMedium, 1, u"Blue");
    set(Setting::backCover, Cover::backSide);
    set(Setting::separator, 1);
    set(Setting::destination, Destination::stapler);
    set(Setting::staple, Staple::back);
    set(Setting::jog, 1);
    set(Setting::punch, 4);
    set(Setting::sheetOrder, SheetOrder::faceUp);
    // The line break in "Job\n" keeps the heading apart from "Job information". The rows for the
    // separator medium and for punching the covers come only with the settings that call for them;
    // a separator without a medium of its own is said to use the body's.
    EXPECT_EQ(rows("Job\n", "Page exceptions"), R"(
Job
    Copies |  40000
    Collate | On
    5 proof sets first | On
    Sides | Two-sided, short edge
    Body | Letter
    Front cover printing | No cover
    Back cover | Blue
    Back cover printing | Back side
    Separator sheets | On
    Separator medium | (same as the body)

Finishing
    Output | Stapler: Back
    Narrow books | Off
    Trim | Off
    Offset stacking | On
    Punch holes | On
    Punch the front cover | Off
    Punch the back cover | On
    Sheet order | Face up
)");
}

TEST_F(SummaryPage, ListsTransparenciesAndBooklets) {
    set(Setting::secondMedium, 2, u"Pink");
    set(Setting::sides, Sides::blankInterleaves);
    // The second medium is listed as the interleaves, since the sides are set to blank
    // interleaves.
    EXPECT_TRUE(says(rows("Job\n"), "Sides | Transparencies, blank interleaves\n"));
    EXPECT_TRUE(says(rows("Job\n"), "Interleaves | Pink\n"));

    set(Setting::sides, Sides::longEdge);
    set(Setting::bodyMedium, 5, u"Tabloid");
    set(Setting::frontCoverMedium, 6, u"TabloidCover");
    set(Setting::frontCover, Cover::bothSides);
    set(Setting::destination, Destination::bookmaker);
    set(Setting::staple, Staple::saddle);
    set(Setting::sides, Sides::booklet);
    set(Setting::bookletSize, 9);
    set(Setting::trim, 1);
    // Four pages go on a sheet, so 9 pages need 3 sheets, the last one partly empty.
    const std::string booklet = rows("Job\n");
    EXPECT_TRUE(says(booklet, "Booklet: 9 pages, 3 sheets\n    Body | Tabloid\n    Front cover | TabloidCover\n"));
    EXPECT_TRUE(says(booklet, "Output | Bookmaker: Saddle stitch\n    Narrow books | Off\n    Trim | On\n"));
}

TEST_F(SummaryPage, ListsPageExceptions) {
    addRange({1, 2}, PageFeature::medium, u"Blue");
    // Index 0 is the range added just before, so this has to come while it is the only one.
    UiSetPageRangeItem(0, PageFeature::punch, 3);
    addRange({3, 3}, PageFeature::insertAfter, u"Pink", Destination::stacker);
    addRange({4, 5}, PageFeature::subset, u"Letter");
    // The range is looked up for each item by its pages and its subset feature, not by a fixed
    // index.
    for (const RangeItem item : {RangeItem{PageFeature::output, Destination::stapler},
                                 {PageFeature::staple, Staple::both},
                                 {PageFeature::punch, 0}})
        UiSetPageRangeItem(UiFindPageRangeWithItem({4, 5}, PageFeature::subset), item.id, item.value);
    UiSetPageRangeFeatureSimple({6, 7}, PageFeature::plex, Sides::longEdge);
    UiSetPageRangeFeatureSimple({8, 8}, PageFeature::side, SheetSide::back);
    UiSetPageRangeFeatureSimple({9, 9}, PageFeature::chapterStart, 1);
    UiSetPageRangeFeatureSimple({10, 10}, PageFeature::rotation, Rotation::by180);
    // This range of page 0 alone gets no row in the list, unlike the shift from 0 to 11 below.
    addRange({0, 0}, PageFeature::medium, u"Bond");
    UiSetShiftRange({0, 11}, {.offsets = {36, -1.5, 0, 7.2f}});
    // Of the subset on pages 4 to 5 only the output is listed: its medium is the body's own
    // Letter, and its punching is 0.
    EXPECT_EQ(rows("Page exceptions", "Notes"), R"(
Page exceptions
    1..2 | Other medium: Blue, Punching: Punched
    3 | Insert after: Pink, Stacker
    4..5 | Output: Stapler: Front and back
    6..7 | Sides: Two-sided, long edge
    8 | Side of the sheet: Back
    9 | Chapter: Starts a chapter
    10 | Rotation: 180 degrees
    0..11 | Image shift: Front: 36.00, -1.50  Back: 0.00, 7.20 pt
)");
}

TEST_F(SummaryPage, ListsNotesInformationAndImage) {
    set(Setting::email, 0, u"ada@example.org");
    set(Setting::operatorMessage, 0, u"Rush");
    set(Setting::routing, 0, u"Floor 2");
    set(Setting::chargeNumber, 0, u"4711");
    set(Setting::errorPage, ErrorPage::none);
    set(Setting::ripDestination, 1, u"Archive");
    set(Setting::store, 1, u"Menu");
    set(Setting::printerRequired, 1, u"QIR");
    UiSetCustomInsertion(InsertionKind::file, InsertionPlace::start, "", u"C:\\lines.txt");
    UiSetImageAlignment({.on = true}, {0.1f, 0.2f, -0.3f, 0.4f});
    // The numbers go in as left, right, top, bottom, front before back, but are listed as top,
    // left, bottom, right. So 1, 2, 3, 4 comes out as 3, 1, 4, 2.
    UiSetEdgeErase({.on = true, .unit = PlacementUnit::millimetres}, {1, 2, 3, 4, 5, 6, 7, 25.4f});
    // With the error page off, its medium has no row, and a destination on the printer replaces
    // the row for printing.
    EXPECT_EQ(rows("Notes"), R"(
Notes
    E-mail | ada@example.org
    Operator message | Rush
    Routing | Floor 2
    Charge number | 4711
    Error page | Off

Job information
    Send to a destination on the printer instead | Destination: Archive
    Store on the printer | Menu
    Require a printer model | QIR
    Insert a text | Off
    Insert a file | On
    Place in the ticket | At the start

Image

    Image shift (in - x,y) | Front: 0.10, 0.20  Back: -0.30, 0.40

    Edge erase (mm - Top, Left, Bottom, Right) | Front: 3.00, 1.00, 4.00, 2.00  Back: 7.00, 5.00, 25.40, 6.00

)");
}

TEST_F(SummaryPage, NamesTheOtherValuesToo) {
    const struct {
        DWORD setting, value;
        const char* row;
    } values[] = {
        {Setting::paperSource, 257, "Body | Letter (the input tray decides)\n"},
        {Setting::errorPage, ErrorPage::onError, "Error page | On error\n"},
        {Setting::errorPage, ErrorPage::onePage, "Error page | One page\n"},
        {Setting::frontCover, Cover::frontSide, "Front cover printing | Front side\n"},
        {Setting::frontCover, Cover::inserted, "Front cover printing | Inserted, not printed\n"},
        {Setting::sheetOrder, SheetOrder::lastSheetFirst, "Sheet order | Last sheet first\n"},
        {Setting::destination, Destination::stacker, "Output | Stacker\n"},
        {Setting::destination, Destination::postprocessor, "Output | Postprocessor\n"},
    };
    // The values aren't reset between rounds, so each row must be right whatever the rounds before
    // have left set.
    for (const auto& [setting, value, row] : values) {
        set(setting, value);
        EXPECT_TRUE(says(rows("Job\n"), row));
    }

    UiSetCustomInsertion(InsertionKind::textAndFile, InsertionPlace::end, "%Rush", u"C:\\lines.txt");
    // A chapter start of 0 still gets a row, with "No".
    UiSetPageRangeFeatureSimple({9, 9}, PageFeature::chapterStart, 0);
    const std::string all = rows("Job\n");
    EXPECT_TRUE(says(all, "Insert a text | On\n    Insert a file | On\n    Place in the ticket | At the end\n"));
    EXPECT_TRUE(says(all, "9 | Chapter: No\n"));
}

TEST_F(SummaryPage, HasEverythingOffWithoutAController) {
    // The page must cope with having nothing to ask. Collate, which is on in the plain job, is
    // then off. The fixture's destructor calls this function once more.
    UiDeleteController();
    const std::string all = rows("Job\n");
    EXPECT_TRUE(says(all, "Collate | Off\n"));
    EXPECT_TRUE(says(all, "Punch holes | Off\n    Sheet order | Face down\n"));
}
