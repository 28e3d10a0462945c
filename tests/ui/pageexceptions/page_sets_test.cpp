// Listing ranges and picking pages.
#include "ids/icons.h"
#include "ui/pageexceptions/exceptions_desk.h"
#include "ui/print_shop.h"

namespace {

// A message is this heading and then one paragraph for each kind of fault. The paragraphs end with
// a blank line, so the tests can join them with +.
const std::string kHeading = "Please check your entries.\r\n\r\n";
const std::string kBadNumber = "Page numbers go from 1 to 99999 and do not begin with 0.\r\n\r\n";
const std::string kBadRange =
    "Write a range as its first page, two points and its last page, for example 3..8.\r\n\r\n";
const std::string kOverlap = "A new range has pages that another range of the list has already.\r\n\r\n";

struct PageSets : testing::Test, PrintShop {
    // "4 [5] 6": the pages that it shows, the picked ones in brackets. "<>" stands for the scroll bar.
    std::string strip() const {
        constexpr int kNumbers[] = {IDC_EXC_PAGE_1_NUMBER, IDC_EXC_PAGE_2_NUMBER, IDC_EXC_PAGE_3_NUMBER,
                                    IDC_EXC_PAGE_4_NUMBER, IDC_EXC_PAGE_5_NUMBER};
        std::string text;
        for (int slot = 0; slot < 5; ++slot) {
            // Reading the strip also checks it: a button and its number have to appear and vanish
            // together, as do the scroll bar and the page field below.
            EXPECT_EQ(user.visible(desk.kButtons[slot]), user.visible(kNumbers[slot]));
            // A range of fewer than five pages leaves slots hidden.
            if (!user.visible(kNumbers[slot])) continue;
            const std::string number = user.text(kNumbers[slot]);
            text +=
                (slot > 0 ? " " : "") + (user.icon(desk.kButtons[slot]) == IDI_PAGE_ON ? "[" + number + "]" : number);
        }
        EXPECT_EQ(user.visible(IDC_EXC_GO_TO_PAGE), user.visible(IDC_EXC_STRIP_SCROLL));
        return user.visible(IDC_EXC_STRIP_SCROLL) ? text + " <>" : text;
    }

    // The captions of those that are checked; "-" while they are disabled.
    std::string boxes() const {
        std::string text;
        for (const int box : {IDC_EXC_ALL_PAGES, IDC_EXC_ODD_PAGES, IDC_EXC_EVEN_PAGES}) {
            // The three boxes have to be enabled or disabled together. An unchecked box has a
            // plain caption that ends in "pages", while a checked one goes on to name pages, as in
            // "Odd pages 5, 7...".
            EXPECT_EQ(user.enabled(box), user.enabled(IDC_EXC_ALL_PAGES));
            if (user.checked(box))
                text += user.text(box);
            else
                EXPECT_TRUE(user.text(box).ends_with("pages"));
        }
        return user.enabled(IDC_EXC_ALL_PAGES) ? text : text + "-";
    }

    // Cuts each row at its first blank, which leaves the pages. A row must have a blank: without
    // one, find() gives npos and resize() throws.
    Rows pagesWithMedium() {
        Rows pages = desk.substitutions();
        for (std::string& row : pages)
            row.resize(row.find(' '));
        return pages;
    }

    // The base classes are built before this member, so preferences() can already be used here,
    // and each test starts with the page open.
    ExceptionsDesk desk{preferences("Page exceptions")};
};

TEST_F(PageSets, TypedRangesAreListedInPageOrder) {
    EXPECT_EQ(strip() + boxes(), "-");
    EXPECT_FALSE(user.enabled(IDC_EXC_ALL_RANGES) || user.enabled(IDC_EXC_REMOVE_RANGE));

    // Blanks and commas both separate, the order typed does not matter, and an open end runs to
    // 99999. Afterwards the first range of the list is the one shown.
    desk.add("8, 1..5 12..");
    EXPECT_EQ(desk.ranges(), (Rows{"1..5", "8", "12..99999"}));
    EXPECT_EQ(user.text(IDC_EXC_RANGE_LIST), "1..5");
    EXPECT_EQ(user.text(IDC_EXC_RANGE_TEXT), "");
    EXPECT_EQ(strip() + boxes(), "1 2 3 4 5");
    // A single page leaves nothing to choose between, so the boxes are disabled.
    desk.show("8");
    EXPECT_EQ(strip() + boxes(), "8-");

    user.type(IDC_EXC_RANGE_TEXT, "6-7").click(IDC_EXC_ADD_RANGES);
    EXPECT_EQ(desk.ranges(), (Rows{"1..5", "6..7", "8", "12..99999"}));
    EXPECT_EQ(desk.summary(), Rows()) << "a range is no exception yet";
}

TEST_F(PageSets, EnterAddsALongTextToo) {
    // These are 38 characters, more than the 32 that are examined while typing.
    desk.add("100, 200, 300, 400, 500, 600, 700, 800");
    EXPECT_EQ(desk.ranges().size(), 8u);
}

TEST_F(PageSets, APastedListIsTakenWhole) {
    std::string inOneLine, column;
    Rows pages;
    // Gives 2000 pages, 10001, 10006 and so on to 19996. The column has the page after each of
    // them, so the two lists never overlap.
    for (int page = 10001; page < 20001; page += 5) {
        pages.push_back(std::to_string(page));
        inOneLine += pages.back() + ", ";
        column += std::to_string(page + 1) + "\r\n";
    }
    user.paste(IDC_EXC_RANGE_TEXT, inOneLine).click(IDC_EXC_ADD_RANGES);
    EXPECT_EQ(desk.ranges(), pages);
    // No click on Add: the line breaks in the pasted column add the ranges by themselves.
    user.paste(IDC_EXC_RANGE_TEXT, column);
    EXPECT_EQ(desk.ranges().size(), 2 * pages.size());

    const std::string tooLong = std::string(100000, ' ') + "283";
    EXPECT_EQ(user.paste(IDC_EXC_RANGE_TEXT, tooLong).click(IDC_EXC_ADD_RANGES).dismiss(),
              kHeading + "This list of pages is too long to be added at once. Add it in parts.\r\n\r\n");
    EXPECT_EQ(user.text(IDC_EXC_RANGE_TEXT), tooLong);
    EXPECT_EQ(desk.ranges().size(), 2 * pages.size());
}

TEST_F(PageSets, BadRangesLeaveTheListAsItWas) {
    desk.add("10..12");
    // `left` is the text expected in the field after the message. A refused range is written out
    // in full with a blank after it, so "..10" comes back as "1..10 ". The paragraphs have a fixed
    // order, whatever the order of the faults, and each appears once even if two ranges overlap.
    const struct {
        std::string typed, message, left;
    } cases[] = {
        {"0", kBadNumber, "0"},
        {"100000", kBadNumber, "100000"},
        {std::string(600, '7'), kBadNumber, std::string(600, '7')},
        {"5.3", kBadRange, "5.3"},
        {"9..3", kBadRange, "9..3 "},
        {"12", kOverlap, "12 "},
        {"..10", kOverlap, "1..10 "},
        {"1..", kOverlap, "1..99999 "},
        {"10..12", kOverlap, ""},
        {"11 9..3 12 05", kBadNumber + kOverlap + kBadRange, "11 9..3 12 "},
        {std::string(32, ' ') + "x", kBadRange, std::string(32, ' ') + "x"},  // beyond what is examined while typing
    };
    for (const auto& [typed, message, left] : cases) {
        SCOPED_TRACE(typed);
        EXPECT_EQ(user.paste(IDC_EXC_RANGE_TEXT, typed).click(IDC_EXC_ADD_RANGES).dismiss(), kHeading + message);
        EXPECT_EQ(user.text(IDC_EXC_RANGE_TEXT), left);
        // The later cases need 10..12 to be still there, alone, for their overlaps.
        EXPECT_EQ(desk.ranges(), Rows{"10..12"});
    }
    EXPECT_EQ(machine.beeps(), 0);
}

TEST_F(PageSets, TheSoundRangesOfABadTextAreAdded) {
    // 3 overlaps the 1..5 of the same text. Reading ends at the 0, so 8 is added but 9 is not.
    EXPECT_EQ(desk.add("1..5 3 8 0 9").dismiss(), kHeading + kBadNumber + kOverlap);
    EXPECT_EQ(desk.ranges(), (Rows{"1..5", "8"}));
    EXPECT_EQ(user.text(IDC_EXC_RANGE_TEXT), " 0 9");
}

TEST_F(PageSets, OtherCharactersAreRefusedWithABeep) {
    EXPECT_EQ(user.type(IDC_EXC_RANGE_TEXT, "1_..x5").text(IDC_EXC_RANGE_TEXT), "1..5");
    // A paste is cut at its first refused character, so the line break after it never arrives and
    // nothing is added.
    EXPECT_EQ(user.paste(IDC_EXC_RANGE_TEXT, "3 to 5\r\n").text(IDC_EXC_RANGE_TEXT), "3 ");
    EXPECT_EQ(desk.ranges(), Rows());
    desk.add("1..");
    EXPECT_EQ(user.type(IDC_EXC_GO_TO_PAGE, "4-2").text(IDC_EXC_GO_TO_PAGE), "42");
    EXPECT_EQ(user.type(IDC_EXC_GO_TO_PAGE, "123456").text(IDC_EXC_GO_TO_PAGE), "99999");
    // Two for "_" and "x", one for the paste, one for "-". A page number that is too high is
    // lowered to 99999 without a beep.
    EXPECT_EQ(machine.beeps(), 4);
}

TEST_F(PageSets, TheStripMovesWithinItsRange) {
    // Seven pages in five slots: the first page shown can only be 4, 5 or 6. A positive spin goes
    // towards the start, so the first one changes nothing.
    desk.add("4..10");
    user.spin(IDC_EXC_STRIP_SCROLL, 1);
    EXPECT_EQ(strip() + user.text(IDC_EXC_GO_TO_PAGE), "4 5 6 7 8 <>");
    desk.pick({3});
    // Three steps would begin at 7, so it stops at 6. After a move the field names the page at the
    // end moved to: 10 going forward, 5 going back.
    user.spin(IDC_EXC_STRIP_SCROLL, -3);
    EXPECT_EQ(strip() + user.text(IDC_EXC_GO_TO_PAGE), "[6] 7 8 9 10 <>10");
    user.spin(IDC_EXC_STRIP_SCROLL, 1);
    EXPECT_EQ(strip() + user.text(IDC_EXC_GO_TO_PAGE), "5 [6] 7 8 9 <>5");

    // The page asked for comes first in the strip as far as the limits allow: 2 gives 4, 9 and 500
    // give 6. Enter also empties the field.
    for (const auto& [page, shown] : {std::pair("2\n", "4 5 [6] 7 8 <>"),
                                      {"9\n", "[6] 7 8 9 10 <>"},
                                      {"5\n", "5 [6] 7 8 9 <>"},
                                      {"500\n", "[6] 7 8 9 10 <>"}}) {
        user.type(IDC_EXC_GO_TO_PAGE, page);
        EXPECT_EQ(strip() + user.text(IDC_EXC_GO_TO_PAGE), shown);
    }

    user.focus(IDC_EXC_RANGE_LIST);
    desk.pick({5});
    EXPECT_EQ(strip(), "[6] 7 8 9 [10] <>") << "the page that was under the mouse";

    user.spin(IDC_EXC_STRIP_SCROLL, 1);
    // Adding shows the first range again from its start and empties the page field, but the pick
    // of page 6 stays.
    desk.add("20");
    EXPECT_EQ(strip() + user.text(IDC_EXC_GO_TO_PAGE), "4 5 [6] 7 8 <>");
}

TEST_F(PageSets, PickedNeighboursBecomeOneRange) {
    desk.add("3..7");
    // These are button positions, not pages. The fourth is clicked twice, so page 6 ends up
    // unpicked.
    desk.pick({5, 1, 3, 2, 4, 4});
    EXPECT_EQ(strip(), "[3] [4] [5] 6 [7]");
    desk.useMedium("Blue");
    EXPECT_EQ(pagesWithMedium(), (Rows{"3..5", "7"}));
}

TEST_F(PageSets, OddEvenAndAllPagesExcludeEachOther) {
    desk.add("4..9");
    desk.pick({1});
    // The box replaces the pick of page 4. It also picks 9, which is out of sight in the strip.
    user.check(IDC_EXC_ODD_PAGES);
    EXPECT_EQ(strip() + boxes(), "4 [5] 6 [7] 8 <>Odd pages 5, 7...");
    desk.useMedium("Blue");
    EXPECT_EQ(pagesWithMedium(), (Rows{"5", "7", "9"}));

    user.check(IDC_EXC_EVEN_PAGES);
    // Takes 6 out of the even pages, so Blue goes to 4 and 8. Neighbours from separate uses keep
    // their own rows: 4 and 5 do not become 4..5.
    desk.pick({3});
    EXPECT_EQ(strip() + boxes(), "[4] 5 6 7 [8] <>Even pages 4, 6...");
    desk.useMedium("Blue");
    EXPECT_EQ(pagesWithMedium(), (Rows{"4", "5", "7", "8", "9"}));

    user.check(IDC_EXC_ALL_PAGES);
    EXPECT_EQ(strip() + boxes(), "4 5 6 7 8 <>All pages 4..9");
    EXPECT_FALSE(user.enabled(IDC_EXC_PAGE_1) || user.enabled(IDC_EXC_STRIP_SCROLL));
    desk.useMedium("Pink");
    EXPECT_EQ(pagesWithMedium(), Rows{"4..9"});

    // No picks come back, and without a page there is nothing to apply a medium to.
    user.uncheck(IDC_EXC_ALL_PAGES);
    EXPECT_EQ(strip() + boxes(), "4 5 6 7 8 <>");
    EXPECT_TRUE(user.enabled(IDC_EXC_PAGE_1));
    EXPECT_FALSE(user.enabled(IDC_EXC_MEDIA_APPLY));
    EXPECT_FALSE(user.click(IDC_EXC_INSERT_PANEL).enabled(IDC_EXC_MEDIA_APPLY));
}

TEST_F(PageSets, TheSubsetsBoxNamesTheFirstPickedPages) {
    desk.add("2..20").click(IDC_EXC_SUBSET_PANEL);
    desk.pick({3});
    EXPECT_EQ(user.check(IDC_EXC_SUBSET).text(IDC_EXC_SUBSET), "Finish these pages separately: 4");
    // Pages 6 and 5 join 4, and the caption names the first two in page order, not in the order of
    // the clicks.
    desk.pick({5, 4});
    EXPECT_EQ(user.text(IDC_EXC_SUBSET), "Finish these pages separately: 4, 5...");
    // Taking another set of pages by a check box unchecks the subset, so it has to be chosen anew.
    EXPECT_FALSE(user.check(IDC_EXC_ODD_PAGES).checked(IDC_EXC_SUBSET));
    EXPECT_EQ(user.check(IDC_EXC_SUBSET).text(IDC_EXC_SUBSET), "Finish these pages separately: 3, 5...");
}

TEST_F(PageSets, EachRangeKeepsItsPicksWhileOthersComeAndGo) {
    desk.add("11..13 21..23 31..33");
    desk.pick({2});
    desk.show("21..23").check(IDC_EXC_ODD_PAGES);
    desk.pick({1});  // the check box picks it again when the range is next shown
    desk.add("1..2");
    EXPECT_EQ(strip() + boxes(), "1 2");

    // Removing a range shows the one after it, or the one before it if it was the last.
    user.click(IDC_EXC_REMOVE_RANGE);
    EXPECT_EQ(strip() + boxes(), "11 [12] 13");
    desk.show("31..33").click(IDC_EXC_REMOVE_RANGE);
    EXPECT_EQ(strip() + boxes(), "[21] 22 [23]Odd pages 21, 23...");
    EXPECT_TRUE(user.enabled(IDC_EXC_ALL_RANGES));
    // Leaves one range, and "All ranges" is offered only from two on.
    user.click(IDC_EXC_REMOVE_RANGE);
    EXPECT_EQ(desk.ranges(), Rows{"11..13"});
    EXPECT_FALSE(user.enabled(IDC_EXC_ALL_RANGES));

    desk.useMedium("Blue").click(IDC_EXC_REMOVE_RANGE);
    EXPECT_EQ(strip() + boxes(), "-");
    EXPECT_FALSE(user.enabled(IDC_EXC_REMOVE_RANGE));
    EXPECT_EQ(pagesWithMedium(), Rows{"12"}) << "its exceptions stay";
}

TEST_F(PageSets, AllRangesAreTakenWholeAndLeaveThePicksAlone) {
    desk.add("1..3 4..6 9").check(IDC_EXC_ALL_PAGES).check(IDC_EXC_ALL_RANGES);
    EXPECT_EQ(strip() + boxes(), "-");
    for (const int control : {IDC_EXC_RANGE_LIST, IDC_EXC_RANGE_TEXT, IDC_EXC_ADD_RANGES, IDC_EXC_REMOVE_RANGE})
        EXPECT_FALSE(user.enabled(control));
    desk.useMedium("Blue");
    // 3 and 4 adjoin, yet each range of the list keeps a row of its own.
    EXPECT_EQ(pagesWithMedium(), (Rows{"1..3", "4..6", "9"}));

    user.uncheck(IDC_EXC_ALL_RANGES);
    EXPECT_EQ(strip() + boxes(), "1 2 3All pages 1..3");
    EXPECT_TRUE(user.enabled(IDC_EXC_RANGE_TEXT));

    // The template empties the list. It has to uncheck this box too, because the box disables the
    // field for new ranges.
    user.check(IDC_EXC_ALL_RANGES).open("Summary and templates").choose("Template", "Default settings").click("Use");
    EXPECT_FALSE(user.open("Page exceptions").checked(IDC_EXC_ALL_RANGES));
    EXPECT_TRUE(user.enabled(IDC_EXC_RANGE_TEXT)) << "or the empty list could never be filled";
}

}  // namespace
