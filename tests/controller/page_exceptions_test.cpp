/*
 * Drives a started controller through edits of page exceptions and compares what it reports, saves
 * and prints with values worked out by hand. Most checks read a line of the ticket, and many do so
 * from a second controller built from `job.save()`, so that an exception has to survive the saved
 * form as well. Others go through the exception records: one helper commits the job's exceptions
 * and reads them back, another adds records and has the job take them up. The later tests ask for
 * conflicts between exceptions and job settings, where the exceptions are usually loaded into the
 * validator before a setting is tried.
 */
#include <gtest/gtest.h>

#include "controller/started_controller.h"
#include "engine/base/page_exception.h"
#include "ids/strings.h"

namespace {

// The machine is declared before the job, so it is constructed first and destroyed last; the
// controller therefore has it for its whole life. Each test gets a fresh pair.
struct PageExceptions : testing::Test {
    PrintShopMachine machine;
    StartedController job;

    // Commits first, because the template count and the records are read from what the commit
    // leaves. Each call commits again, so a test may call it repeatedly.
    std::vector<ExceptionRecord> committed() {
        job.commitPageExceptions();
        std::vector<ExceptionRecord> records(job.getExceptionTemplateCount());
        for (size_t index = 0; index < records.size(); ++index)
            job.getExceptionTemplate(static_cast<LONG>(index), records[index]);
        return records;
    }
    // Adds the whole list before restoring once, so the order of the list is the order in which
    // the records meet each other.
    void restore(const std::vector<ExceptionRecord>& records) {
        for (const ExceptionRecord& record : records)
            job.addExceptionTemplate(record);
        job.restorePageExceptions();
    }
};

ExceptionRecord Medium(LONG first, LONG last, WideView name) {
    return PageException(PageFeature::medium, first, last, name);
}

// Works on its own copy of the record. The flag and the offsets are set together, so that the
// result compares equal to a committed record with a shift.
ExceptionRecord Shifted(ExceptionRecord record, const std::array<float, 4>& offsets) {
    record.shiftSet = true;
    record.shift = offsets;
    return record;
}

TEST_F(PageExceptions, OnTheSamePagesAllReachThePrinterThroughAFile) {
    // With the job punched, the medium that refuses holes has something to deviate from: Pink gets
    // `punch(none)`, while Blue, which follows the job, gets no punch word.
    job.set(Setting::punch, 3);
    job.setPageRangeValue({3, 5}, PageFeature::plex, Sides::longEdge);
    job.useMedium({3, 5}, u"Blue");
    // The offsets are x and y of the front, then x and y of the back. On sheets turned at the long
    // edge the back's x is printed with its sign reversed, so 18 becomes `backX(-18.00)`.
    job.setShiftRange({3, 5}, {.offsets{18, 0, 18, 0}});
    job.useMedium({9, kLastPageOfDocument}, u"Pink", false);
    job.setPageRangeValue({9, kLastPageOfDocument}, PageFeature::plex, Sides::shortEdge);

    StartedController printed(job.save());
    EXPECT_EQ(printed.ticketLine("%QVXSlip:"), " (Blue) duplex 3..5\n%%+  (Pink)  punch(none) duplex 9..lastpage");
    EXPECT_EQ(printed.ticketLine("%QVXPeShift:"), "  frontX(18.00) frontY(0.00) backX(-18.00) backY(0.00)  3..5");
}

TEST_F(PageExceptions, AMediumIsPrintedWithTheSidesOfItsPages) {
    const struct {
        PageSpan blue, twoSided;
        const char* lines;
    } rows[] = {
        {{1, 10}, {4, 5}, " (Blue) simplex 1..3\n%%+  (Blue) duplex 4..5\n%%+  (Blue) simplex 6..10"},
        {{7, 8}, {6, 9}, " (Blue) duplex 7..8"},
        {{20, 29}, {28, 32}, " (Blue) simplex 20..27\n%%+  (Blue) duplex 28..29"},
    };
    for (const auto& row : rows)
        for (const bool sidesFirst : {false, true}) {
            // The rows share one job, so the ranges of the previous round have to go first.
            job.clearPageRanges();
            if (sidesFirst) job.setPageRangeValue(row.twoSided, PageFeature::plex, Sides::longEdge);
            job.useMedium(row.blue, u"Blue");
            if (!sidesFirst) job.setPageRangeValue(row.twoSided, PageFeature::plex, Sides::longEdge);
            // The same text is expected whichever of the two edits came first, and again after
            // saving and reopening.
            EXPECT_EQ(job.ticketLine("%QVXSlip:"), row.lines);
            EXPECT_EQ(StartedController(job.save()).ticketLine("%QVXSlip:"), row.lines);
        }
}

// One shift over 1..7 breaks into four lines. Page 3 has its axes exchanged: the front (4, -9)
// becomes (-9, -4), and the back is that with x reversed, (9, -4). Pages 6..7 turn at the short
// edge, so their back keeps x and reverses y, giving (4, 9).
TEST_F(PageExceptions, AShiftIsPlacedOnTheSheetsThatEachPageHas) {
    job.useMedium({3, 3}, u"Tabloid");  // which runs through the printer the other way
    job.useMedium({4, 4}, u"Blue");
    // Reaches past the end of the shift at page 7, so pages 8 and 9 must not appear in the result.
    job.setPageRangeValue({6, 9}, PageFeature::plex, Sides::shortEdge);
    job.setShiftRange({1, 7}, {.offsets{4, -9, 4, -9}});
    EXPECT_EQ(StartedController(job.save()).ticketLine("%QVXPeShift:"),
              "  frontX(4.00) frontY(-9.00) backX(-4.00) backY(-9.00)  1..2\n"
              "%%+  frontX(-9.00) frontY(-4.00) backX(9.00) backY(-4.00)  3\n"
              "%%+  frontX(4.00) frontY(-9.00) backX(-4.00) backY(-9.00)  4..5\n"
              "%%+  frontX(4.00) frontY(-9.00) backX(4.00) backY(9.00)  6..7");
}

// Both ranges begin at page 3, but the sides go on to page 6. The medium must still be printed as
// duplex, and pages 4..6, which have no medium of their own, must add no line.
TEST_F(PageExceptions, AMediumHasTheSidesThatBeginWithItAndReachFurther) {
    job.insert({3, 6}, PageFeature::insertBefore, u"Pink");  // which draws the sides before the medium in the list
    job.useMedium({3, 3}, u"Blue");
    job.setPageRangeValue({3, 6}, PageFeature::plex, Sides::longEdge);
    job.setPageRangeValue({9, 9}, PageFeature::rotation, Rotation::by180);
    EXPECT_EQ(StartedController(job.save()).ticketLine("%QVXSlip:"), " (Blue) duplex 3");
}

TEST_F(PageExceptions, AnInsertNeedsAMedium) {
    const PageSpan pages[] = {{3, 3}};
    // The name of the medium is left empty, so the call must leave the list of ranges as it was.
    job.setInsertOnSpans(pages, PageFeature::insertBefore, {}, kUnset);
    EXPECT_EQ(job.getPageRangeCount(), 0);
}

// Entered as page 5 and then 3..5, the inserts are printed in that order even after a save.
// Restoring a medium record sorts them by first page, so 3..5 then leads.
TEST_F(PageExceptions, InsertsKeepTheOrderOfTheirSheetsUntilALaterMediumSortsThem) {
    job.insert({5, 5}, PageFeature::insertAfter, u"Blue");
    job.insert({3, 5}, PageFeature::insertAfter, u"Pink");
    EXPECT_EQ(StartedController(job.save()).ticketLine("%QVXInserts:"),
              " (Blue) output(top)  5\n%%+ (Pink) output(top)  3..5");

    job.addExceptionTemplate(Medium(9, 9, u"Bond"));
    job.restorePageExceptions();
    EXPECT_EQ(job.ticketLine("%QVXInserts:"), " (Pink) output(top)  3..5\n%%+ (Blue) output(top)  5");
}

TEST_F(PageExceptions, ChangesOfSidesReachThePrinterInPageOrder) {
    // Makes a record that sets the sides of a single page.
    const auto sides = [](LONG page, DWORD value) {
        ExceptionRecord record = PageException(PageFeature::plex, page, page);
        record.plex.value = value;
        return record;
    };
    // Inserts that are out of page order lead the search for the place of a mark astray.
    restore({PageException(PageFeature::subset, 3, 14), sides(8, Sides::shortEdge), Medium(8, 10, u"Blue"),
             PageException(PageFeature::side, 4, 6), PageException(PageFeature::insertBefore, 3, 7),
             PageException(PageFeature::insertAfter, 3, 3), PageException(PageFeature::insertAfter, 1, 1),
             sides(7, Sides::longEdge)});
    // Page 8 was given before page 7, yet the changes come out by page. Page 9 needs its own
    // `simplex`, because there the pages return to the sides of the job; none is needed between 7
    // and 8, which follow each other.
    EXPECT_EQ(job.ticketLine("%QVXPePlex:"), "  duplex(longedge) 7  duplex(shortedge) 8  simplex 9 ");
}

TEST_F(PageExceptions, AreSavedAsOneRecordForEachRangeWithTheShiftOfItsPages) {
    job.insert({3, 5}, PageFeature::insertBefore, u"Cover", false, Destination::stapler);
    job.insert({0, 0}, PageFeature::insertAfter, u"Cover");  // on no page
    // Covers exactly the pages of the insert, so the shift travels in the insert's record. The
    // shift on page 7 has no range to join and gets a record of its own.
    job.setShiftRange({3, 5}, {.offsets{1, 2, 1, 2}});
    job.setShiftRange({7, 7}, {.pairingFlag = false, .offsets{1, 2, 3, 4}});

    ExceptionRecord insert = Shifted(PageException(PageFeature::insertBefore, 3, 5, u"Cover"), {1, 2, 1, 2});
    insert.value = Destination::stapler;
    insert.punch = false;
    const ExceptionRecord shift = Shifted(PageException(PageFeature::imageShift, 7, 7), {1, 2, 3, 4});
    EXPECT_EQ(committed(), (std::vector{insert, shift}));
    EXPECT_EQ(committed().size(), 2u) << "a second commit replaces the first";
}

// The records hold only offsets. The mode then comes from the job (2), `metric` follows the
// language that was set, and pairing is on because the front and back offsets are equal.
TEST_F(PageExceptions, AShiftWithoutRemarksTakesTheJobsModeAndTheLanguagesUnit) {
    job.setImageAlignment({{.on = true, .mode = 2}});
    job.setLanguageId(7);
    restore({Shifted(PageException(PageFeature::imageShift, 2, 3), {5, 6, 5, 6})});
    const ShiftSetting shift = job.getShiftSetting(0, 0).setting;
    EXPECT_EQ(std::tuple(shift.placementMode, shift.metric, shift.pairingFlag), std::tuple(2u, true, true));
    EXPECT_EQ(job.getShiftSettingForRange({2, 3}), shift.offsets);
    // The pages must match the whole range: 2..3 finds the shift, while page 2 alone finds nothing
    // although it is shifted.
    EXPECT_EQ(job.getShiftSettingForRange({2, 2}), std::nullopt);
    // Shifts are kept apart from the page ranges, so restoring one leaves that list empty.
    EXPECT_EQ(job.getPageRangeCount(), 0);
}

// No remark is needed while the mode equals the job's and the pairing agrees with whether front
// and back offsets are equal. The last two rows break both conditions: one is paired although its
// back x is 3 and its front x is 1, the other is unpaired although both sides are equal.
TEST_F(PageExceptions, AShiftHasARemarkOnlyWhereItWouldComeBackDifferent) {
    const struct {
        DWORD jobMode;
        ShiftSetting shift;
        DWORD remark;
    } rows[] = {
        {1, {.pairingFlag = true, .placementMode = 1, .offsets{1, 2, 1, 2}}, 0},
        {2, {.pairingFlag = false, .placementMode = 2, .offsets{1, 2, 1, 4}}, 0},
        {1, {.pairingFlag = false, .placementMode = 2}, 0},  // moves nothing
        {2, {.pairingFlag = true, .placementMode = 1, .offsets{1, 2, 3, 2}}, 0x500},
        {1, {.pairingFlag = false, .placementMode = 2, .offsets{1, 2, 1, 2}}, 0xA00},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(&row - rows);
        job.setImageAlignment({{.on = true, .mode = row.jobMode}});
        // Uses the same pages in each row, so the new shift replaces the old one and record 0
        // belongs to the current row.
        job.setShiftRange({2, 3}, row.shift);
        EXPECT_EQ(committed().at(0).reserved, row.remark);
        if (row.remark == 0) continue;

        // The choice is the shift's own, whatever becomes of the job's.
        StartedController again(job.save());
        // Gives the job the very mode that the shift has. Were the remark read as "the other mode
        // than the job's", the shift would now come back changed.
        again.setImageAlignment({{.on = true, .mode = row.shift.placementMode}});
        again.restorePageExceptions();
        const ShiftSetting shift = again.getShiftSetting(0, 0).setting;
        EXPECT_EQ(std::pair(shift.placementMode, shift.pairingFlag),
                  std::pair(row.shift.placementMode, row.shift.pairingFlag));
    }
}

TEST_F(PageExceptions, NeighboursWithTheSameShiftAreJoined) {
    // Restores one page at a time, so the joining has to work across separate calls and not just
    // within one list. Pages 1, 2 and 3 end as a single shift range.
    for (const LONG page : {1, 2, 3})
        restore({Shifted(Medium(page, page, u"Blue"), {5, 6, 5, 6})});
    EXPECT_EQ(job.getShiftRangeCount(), 1);
}

TEST_F(PageExceptions, OfAForeignFileTheLaterRecordWinsAndNonsenseIsDropped) {
    // Blue on 5..9 loses 5..6 to Pink and is then split at 8 by Bond, which leaves 7 and 9. The
    // range 12..11, the one that starts at -3 and the record for page copies are dropped.
    restore({Medium(5, 9, u"Blue"), Medium(1, 6, u"Pink"), Medium(8, 8, u"Bond"), Medium(12, 11, u"Blue"),
             Medium(-3, 2, u"Blue"), PageException(PageFeature::pageCopies, 1, 1)});
    std::string ranges;
    for (const ExceptionRecord& record : committed())
        ranges += std::to_string(record.firstPage) + ".." + std::to_string(record.lastPage) + " " +
                  platform::utf8(record.text) + "; ";
    EXPECT_EQ(ranges, "1..6 Pink; 7..7 Blue; 8..8 Bond; 9..9 Blue; ");
}

TEST_F(PageExceptions, PagesThatEndBeforeTheyBeginAreNotEdited) {
    job.useMedium({1, 9}, u"Blue");
    job.setShiftRange({1, 9}, {.offsets{1, 1, 1, 1}});
    const std::vector<ExceptionRecord> before = committed();
    // The first two edits have reversed pages. The third has good pages but names a feature other
    // than the shift. None of them may change a committed record.
    job.setPageRangeFeatureText({6, 4}, kMediumText, u"Pink", PageFeature::medium, 0);
    job.setShiftRange({6, 4}, {});
    job.setShiftRange({4, 6}, {.featureId = PageFeature::rotation});  // and this is no shift
    EXPECT_EQ(committed(), before);
}

TEST_F(PageExceptions, FollowTheJobsPunching) {
    job.useMedium({2, 2}, u"Blue");
    job.setPageRangeValue({4, 4}, PageFeature::side, SheetSide::front);
    // Goes from punched to unpunched. Item 1 of both ranges, the medium and the mark for the side,
    // has to follow as a plain yes or no, whatever the number of holes.
    for (const DWORD holes : {5, 0}) {
        job.set(Setting::punch, holes);
        for (const LONG range : {0, 1})
            EXPECT_EQ(job.getPageRangeItem(range, 1), (RangeItem{PageFeature::punch, holes != 0}));
    }

    // The failure is arranged before the second controller is constructed, so that one starts
    // without being able to open the file. Its ranges must follow the punching all the same.
    machine.fail("CreateFileW", ERROR_SHARING_VIOLATION, "Media.def");
    StartedController withoutSizes;
    withoutSizes.useMedium({2, 2}, u"Blue");
    withoutSizes.set(Setting::punch, 3);
    EXPECT_EQ(withoutSizes.getPageRangeItem(0, 1), (RangeItem{PageFeature::punch, 1}));
}

// Each row asks about a change without making it, so the rows don't affect each other. Page 18
// lies in the stapled subset 10..20 together with the Legal insert after page 12, while page 21 is
// outside and takes the same medium. Photo is refused as a medium but doesn't matter when the
// question is about page copies.
TEST_F(PageExceptions, AreCheckedAgainstTheJobAndTheOthersOnTheirPages) {
    job.useMedium({3, 4}, u"Labels");
    job.insert({12, 12}, PageFeature::insertAfter, u"Legal", true, Destination::stapler);
    job.makeSubset({10, 20}, Destination::stapler);
    const struct {
        PageSpan pages;
        DWORD feature;
        WideView medium;
        DWORD value;
        LONG conflict;
    } rows[] = {
        {{4, 4}, PageFeature::plex, {}, Sides::longEdge, IDS_CONFLICT_BACK_SIDE},
        {{5, 6}, PageFeature::plex, {}, Sides::longEdge, 0},
        {{6, 6}, PageFeature::medium, u"Photo", 0, IDS_CONFLICT_NOT_PRINTABLE},
        {{18, 18}, PageFeature::medium, u"Blue", 0, IDS_CONFLICT_STAPLED_LENGTHS},  // with the insert in its subset
        {{21, 21}, PageFeature::medium, u"Blue", 0, 0},
        {{3, 4}, PageFeature::punch, u"Labels", 1, 0},  // the job is not punched
        {{6, 6}, PageFeature::pageCopies, u"Photo", 0, 0},
    };
    for (const auto& row : rows)
        EXPECT_EQ(job.checkPageExceptionFeature(row.pages, row.feature, row.medium, row.value), row.conflict)
            << row.pages.firstPage << " " << row.feature;

    const PageSpan picked[] = {{1, 1}, {2, 2}, {4, 4}, {6, 6}};
    // Counting ends at the first span that is refused: pages 1 and 2 pass, page 4 has Labels, and
    // page 6 isn't counted although it would pass alone.
    EXPECT_EQ(job.countAllowedSpans(picked, PageFeature::plex, {}, Sides::longEdge), 2u);
    EXPECT_EQ(job.countAllowedSpans(picked, PageFeature::punch, u"Labels", 0), 4u);

    // Only the job's punching changes here, and the same question goes from four allowed spans to
    // none.
    job.set(Setting::punch, 3);
    EXPECT_EQ(job.countAllowedSpans(picked, PageFeature::punch, u"Labels", 0), 0u);
    EXPECT_EQ(job.checkPageExceptionFeature({3, 4}, PageFeature::punch, u"Labels", 0), IDS_CONFLICT_PUNCH_MEDIUM);
}

// The same two questions are asked before and after the job changes, and the answers swap:
// two-sided printing rules out Labels, while the stacker makes the alternate jog possible.
TEST_F(PageExceptions, AreCheckedAgainstTheJobsSidesAndOutput) {
    EXPECT_EQ(job.checkPageExceptionFeature({2, 2}, PageFeature::medium, u"Labels", 0), 0);
    EXPECT_EQ(job.checkPageExceptionFeature({2, 2}, PageFeature::jog, {}, Jog::alternate), IDS_CONFLICT_JOG_OUTPUT);
    job.set(Setting::sides, Sides::longEdge);
    job.set(Setting::destination, Destination::stacker);
    EXPECT_EQ(job.checkPageExceptionFeature({2, 2}, PageFeature::medium, u"Labels", 0), IDS_CONFLICT_BACK_SIDE);
    EXPECT_EQ(job.checkPageExceptionFeature({2, 2}, PageFeature::jog, {}, Jog::alternate), 0);
}

TEST_F(PageExceptions, StopAJobSettingUntilTheyAreRemoved) {
    job.useMedium({3, 4}, u"Labels");
    job.useMedium({8, 8}, u"Blue");
    job.loadValidatorExceptions();
    EXPECT_EQ(job.setFeature(Setting::sides, Sides::longEdge), IDS_CONFLICT_BACK_SIDE);

    // There is no second load after this, so the removal itself must take the exception away from
    // the validator; otherwise the next setting would still be refused.
    job.removePageRange({3, 4});
    EXPECT_EQ(job.getValidatorExceptionCount(), 2) << "the medium that is left, and its punching";
    EXPECT_EQ(job.setFeature(Setting::sides, Sides::longEdge), 0);
}

TEST_F(PageExceptions, AreCheckedWithTheSidesOfTheirOwnPages) {
    job.useMedium({3, 6}, u"Labels");
    // Leaves page 6 of the Labels range without sides of its own. That page would follow the job
    // to two-sided printing, and it alone causes the conflict.
    job.setPageRangeValue({2, 5}, PageFeature::plex, Sides::oneSided);
    job.loadValidatorExceptions();
    EXPECT_EQ(job.setFeature(Setting::sides, Sides::longEdge), IDS_CONFLICT_BACK_SIDE) << "page 6";
    job.setPageRangeValue({2, 6}, PageFeature::plex, Sides::oneSided);
    job.loadValidatorExceptions();
    job.set(Setting::sides, Sides::longEdge);
    EXPECT_TRUE(job.validatePageExceptions());

    // A book takes no pages that were made one-sided.
    EXPECT_EQ(job.setFeature(Setting::destination, Destination::bookmaker), IDS_CONFLICT_BOOKMAKER_SIDES);
    job.clearPageRanges();
    job.set(Setting::sides, Sides::oneSided);
    job.useMedium({8, 8}, u"Blue");
    job.loadValidatorExceptions();
    job.set(Setting::destination, Destination::bookmaker);  // which the job may do by itself
    job.set(Setting::destination, Destination::top);
    // These pages are two-sided but have no medium of their own, so they would take the new body
    // medium. That is why Labels is refused for the body although the job itself is one-sided.
    job.setPageRangeValue({2, 5}, PageFeature::plex, Sides::longEdge);
    job.loadValidatorExceptions();
    EXPECT_EQ(job.setFeature(Setting::bodyMedium, job.findMediaByName(u"Labels"), u"Labels"), IDS_CONFLICT_BACK_SIDE);
}

// The job starts out in conflict, with Labels on two-sided pages. Settings that don't add a
// conflict must still go through, even one that sets the body medium to what it already is, while
// a new conflict is reported with its own code.
TEST_F(PageExceptions, ThatConflictAlreadyStopNoOtherSetting) {
    job.set(Setting::sides, Sides::longEdge);
    job.useMedium({3, 4}, u"Labels");
    job.loadValidatorExceptions();
    EXPECT_EQ(job.setFeature(Setting::destination, Destination::stapler), 0);
    EXPECT_EQ(job.setFeature(Setting::bodyMedium, job.findBodyMedium(), job.getBodyMediumName()), 0);
    EXPECT_EQ(job.setFeature(Setting::sides, Sides::blankInterleaves), IDS_CONFLICT_TRANSPARENCY_PAGES);
}

TEST_F(PageExceptions, ASheetWithoutHolesMayBeInAPunchedSubset) {
    job.set(Setting::punch, 3);
    job.useMedium({3, 3}, u"Cover", false);
    job.setPageRangeValue({3, 3}, PageFeature::chapterStart, 1);
    job.makeSubset({3, 3}, Destination::stacker);
    job.set(Setting::punch, 4);  // marks the ranges of all kinds
    // Has to come after the change of the job's punching, which has just marked this medium as
    // punched again.
    job.setPageRangeItem(job.findPageRangeWithItem({3, 3}, PageFeature::medium), PageFeature::punch, 0);
    job.loadValidatorExceptions();
    EXPECT_EQ(job.validateExceptions(), 0);
    EXPECT_TRUE(job.validatePageExceptions());
}

// The tab lies before page 3 and is a sheet of its own. Neither page 3 nor the whole job may be
// kept from two-sided printing because of it.
TEST_F(PageExceptions, AOneSidedTabIsNotTheMediumOfThePageAfterIt) {
    job.insert({3, 3}, PageFeature::insertBefore, u"Tabs5");
    job.loadValidatorExceptions();
    EXPECT_EQ(job.checkPageExceptionFeature({3, 3}, PageFeature::plex, {}, Sides::longEdge), 0);
    EXPECT_EQ(job.setFeature(Setting::sides, Sides::longEdge), 0);
}

// Nobody waits for a ticket that is to be refused.
TEST_F(PageExceptions, AreTooManyWhenTheirPageNumbersFillTheTicket) {
    std::vector<PageSpan> odd, even;
    // Gives 36000 odd pages up to 71999 and as many even ones up to 72000. No two odd pages are
    // neighbours, so they can't be joined and each has to be named.
    for (LONG page = 1; page < 2 * 36000; page += 2) {
        odd.push_back({page, page});
        even.push_back({page + 1, page + 1});
    }
    job.setMediumOnSpans(odd, u"Blue");
    EXPECT_TRUE(job.canTicketNameAllPages());
    // One more page that touches no other is enough to pass the limit. The ticket is then empty,
    // and the result tells why.
    job.setMediumOnSpans({{{80000, 80000}}}, u"Blue");
    EXPECT_FALSE(job.canTicketNameAllPages());
    EXPECT_EQ(job.ticket(), "");
    EXPECT_EQ(job.getTicketResult(), kWriterTextFull);

    // Fills the gaps, so the 72000 single pages become the one range 1..72000. More pages have the
    // medium than before, but the ticket needs far less text to name them.
    job.setMediumOnSpans(even, u"Blue");
    EXPECT_TRUE(job.canTicketNameAllPages());
    EXPECT_EQ(job.ticketLine("%QVXSlip:"), " (Blue) simplex 1..72000\n%%+  (Blue) simplex 80000");
}

// Validates without loading the exceptions into the validator first. Blue may be printed on both
// sides; Labels may not, and adds the one error.
TEST_F(PageExceptions, TheWholeJobIsValidatedOnRequest) {
    job.set(Setting::sides, Sides::longEdge);
    job.useMedium({2, 2}, u"Blue");
    EXPECT_TRUE(job.validatePageExceptions());
    job.useMedium({5, 5}, u"Labels");
    EXPECT_FALSE(job.validatePageExceptions());
    EXPECT_EQ(job.getValidationErrorCount(), 1);
    EXPECT_EQ(job.getValidationErrorCode(0), IDS_CONFLICT_BACK_SIDE);
}

}  // namespace
