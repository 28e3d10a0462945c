/*
 * Tests how exceptions for ranges of pages are kept in order, marked, checked against the job and
 * gathered. The tests of held exceptions and page checks set up a ValidatorMachine first, open a
 * validator on it, give it settings and exceptions and compare the number that comes back: 0 when
 * nothing conflicts, otherwise a message id or a status constant. The tests of the index and the
 * collector need no validator: a vector of records goes into an ExceptionIndex, and an
 * ExceptionCollector reads that index together with a JobFeatures and a span of pages. Two tests
 * use random data and compare a quick search with a full one.
 */
#include <random>
#include <sstream>

#include "engine/validation/validator_testing.h"

namespace {

// Walks the list until getException fails, so the validator's last status afterwards is that of
// the call past the end. An empty list gives an empty string.
std::string pagesOf(TKV_Validation& validator) {
    std::ostringstream text;
    ExceptionRecord record;
    for (LONG index = 0; validator.getException(index, record) == 0; ++index)
        text << (index ? " " : "") << record.firstPage << ".." << record.lastPage;
    return text.str();
}

// A range of pages that is finished by itself.
ExceptionRecord subset(LONG first, LONG last, DWORD output) {
    ExceptionRecord record = PageException(238, first, last);
    record.subset = true;
    record.finishing.output.value = output;
    return record;
}

// Takes the record by value, so a record that the caller passes by name stays as it was and can be
// used in other rows.
ExceptionRecord withPlex(ExceptionRecord record, DWORD plex) {
    record.plex.value = plex;
    return record;
}

// The medium goes in by name, the other features by number with an empty name. The defaults are
// the same as those of Job in the large table below.
void setJob(TKV_Validation& validator, WideView medium, DWORD plex = 1, DWORD destination = 1, DWORD punch = 0) {
    validator.setJobFeature(101, medium, 0);
    validator.setJobFeature(112, {}, plex);
    validator.setJobFeature(113, {}, destination);
    validator.setJobFeature(237, {}, punch);
    validator.setJobFeature(236, {}, 9);  // is none
}

}  // namespace

// The expected order follows the last pages 2, 7, 9 and 12, not the first pages: 6..7 stands
// before 5..9 although it begins later.
TEST(HeldExceptions, StandInPageOrder) {
    ValidatorMachine machine;
    OpenValidator validator;
    for (PageSpan pages : {PageSpan{5, 9}, {1, 2}, {6, 7}, {8, 12}})
        validator->insertException(PageException(232, pages.firstPage, pages.lastPage));
    EXPECT_EQ(pagesOf(*validator.operator->()), "1..2 6..7 5..9 8..12");
    // This status was left by the call in pagesOf that ran past the end, so no other call may come
    // in between.
    EXPECT_EQ(validator->getLastStatus(), TKV_Validation::kBadIndex);
    ExceptionRecord record;
    EXPECT_EQ(validator->getExceptionByRange(5, 9, record), 0);
    EXPECT_EQ(validator->getExceptionByRange(5, 9, record, 233), TKV_Validation::kNoException);
    // Page 9 lies in 5..9 at position 2 and in 8..12 at position 3; the earlier position is the
    // answer.
    EXPECT_EQ(validator->findExceptionAt(9, 9, TKV_Validation::kHeldExceptions, 232), 2);

    // Sharing one page with 5..8 is enough to be removed: 5..9 and 8..12 go as a whole, although
    // they reach beyond page 8.
    validator->removePageExceptionsInRange(5, 8, 232);
    EXPECT_EQ(pagesOf(*validator.operator->()), "1..2");
    // Page 2 is the last page of 1..2, not its first, and that does not select the record: the
    // answer is -1, and the copy on the next line still counts one exception.
    EXPECT_EQ(validator->removePageException(2, 232), -1);
    EXPECT_EQ(validator->copyExceptionsToExtra(), 1u);
    // Clearing touches the held list only. The extra list gives its record back afterwards and
    // still has it at position 0, so both copies leave their source as it is.
    validator->clearExceptions();
    EXPECT_EQ(validator->copyExtraToExceptions(), 1u);
    EXPECT_EQ(validator->findExceptionAt(1, 1, TKV_Validation::kExtraExceptions), 0);
}

// Adding an exception is what marks it. Before that there is nothing to give a medium to;
// afterwards it works, even though markException fails in between because page 4 has an exception
// of feature 233, not 232. A failed attempt to mark therefore leaves the earlier mark alone.
TEST(HeldExceptions, AreMarkedForTheNextCheck) {
    ValidatorMachine machine;
    OpenValidator validator;
    EXPECT_EQ(validator->setMarkedExceptionsMedia(u"A4"), TKV_Validation::kNothingMarked);
    EXPECT_EQ(validator->checkMedia(0), 0);
    EXPECT_EQ(validator->addPageException(4, -1, 233), 0);
    EXPECT_EQ(validator->markException(4, 232), TKV_Validation::kNoException);
    EXPECT_EQ(validator->findExceptionAt(1, 9, TKV_Validation::kMarkedPages), 0);
    EXPECT_EQ(validator->setMarkedExceptionsMedia(u"A4"), 0);
    ExceptionRecord record;
    validator->getException(0, record);
    EXPECT_EQ(platform::utf8(record.text), "A4");
    EXPECT_TRUE(record.useBodyMedia);
}

TEST(HeldExceptions, CountTheMediaThatTheyUse) {
    ValidatorMachine machine;
    OpenValidator validator;
    LONG position = 7;
    validator->insertException(PageException(232, 2, 3, u"A4"));
    // The sum is 0 only if no call reports a conflict, given that message ids are positive. Medium
    // 5 is applied twice, so it must outlast the removal of the A4 exception and be gone after one
    // further release.
    EXPECT_EQ(validator->applyMedia(5, true) + validator->applyMedia(5, true) + validator->applyMedia(-1, true), 0);
    validator->removePageException(2, 232);
    EXPECT_TRUE(validator->findMediaUse(5, position));
    validator->releaseMedia(5);
    EXPECT_FALSE(validator->findMediaUse(5, position));
    validator->releaseMedia(-1);
    EXPECT_FALSE(validator->findMediaUse(0, position));
    // Medium 3 was never applied here. Releasing it must not disturb the steps that follow.
    validator->releaseMedia(3);

    // While media are in use, a new setting is checked against them.
    std::vector<FileGroup> groups(10);
    // The vector needs ten groups because the rule goes into the one at index 9, the group that is
    // checked below.
    groups[9].rules = {{0, 24, 0, -2, 0, 0, 0, 0, {}, 32, 1, 0}};
    machine.write("C:\\job\\Media.dat", ConstraintFile(groups));
    EXPECT_TRUE(validator->reload());
    validator->insertException(PageException(232, 2, 3, u"OneSided"));
    // The same check runs twice with the same OneSided exception held. It gives 0 here and 16114
    // only after group 9 has a value and medium 1 is marked as used.
    EXPECT_EQ(validator.check(9, 4), 0);
    validator->setGroupValue(9, 1, true);
    validator->markMediaUse(1);
    EXPECT_EQ(validator.check(9, 4), 16114);
}

// The refusal with 16125 must leave no use behind, or medium 4 would still be found although no
// exception took it.
TEST(HeldExceptions, CountNoMediumThatIsRefused) {
    ValidatorMachine machine;
    OpenValidator validator;
    LONG position;
    ASSERT_EQ(validator->addPageException(4, 0, 232), 0);
    EXPECT_EQ(validator->applyMedia(4, true), 16125);
    EXPECT_FALSE(validator->findMediaUse(4, position));
}

TEST(HeldExceptions, TakeTheSelectedMedium) {
    ValidatorMachine machine;
    OpenValidator validator;
    validator->setGroupValue(SettingGroup::bodyMedium, 5, true);
    // With -1 the selection falls back to the body medium, which is why the selected medium reads
    // 5 on the next line.
    validator->selectMedia(-1);
    EXPECT_EQ(validator->getGroupValue(SettingGroup::selectedMedium, true), 5);
    validator->addPageException(4, 0, 232);
    EXPECT_EQ(validator->checkExceptionMedia(true, true), 0);
    ExceptionRecord record;
    validator->getException(0, record);
    EXPECT_EQ(platform::utf8(record.text), "A4");
    EXPECT_FALSE(record.useBodyMedia);

    validator->selectMedia(4);
    // A refused medium must not stay selected. The second call passes because the first one went
    // back to the earlier medium, and the record reads A4 throughout.
    EXPECT_EQ(validator->checkExceptionMedia(true, true), 16125);
    EXPECT_EQ(validator->checkExceptionMedia(true, true), 0);  // with the medium before
    validator->getException(0, record);
    EXPECT_EQ(platform::utf8(record.text), "A4");
}

TEST(HeldExceptions, TakeTheValueThatIsBeingSet) {
    // Each row selects a value for a group and names the conflict expected from the check. Where
    // there is none, the marked exception takes the value, as 47 with 2 gives plex 2. Where there
    // is one, the field still reads 255, as for 46 with 2 and 50 with 10. Group 49 leaves no trace
    // in the record, and its row also shows that the last page 0 given to addPageException ends up
    // as page 4.
    const struct {
        LONG group, value, conflict;
        bool (*taken)(const ExceptionRecord&);
    } rows[] = {
        {46, 1, 0, [](const ExceptionRecord& record) { return record.side.value == 1; }},
        {46, 2, 16004, [](const ExceptionRecord& record) { return record.side.value == 255; }},
        {47, 2, 0, [](const ExceptionRecord& record) { return record.plex.value == 2; }},
        {48, 2, 0, [](const ExceptionRecord& record) { return record.value == 2; }},
        {49, 5, 0, [](const ExceptionRecord& record) { return record == PageException(232, 4, 4); }},
        {50, 10, 16025, [](const ExceptionRecord& record) { return record.finishing.trim.value == 255; }},
        {51, 6, 0, [](const ExceptionRecord& record) { return record.finishing.jog.value == 6; }},
        {52, 0, 0, [](const ExceptionRecord& record) { return !record.punch; }},
        {53, 7, 0, [](const ExceptionRecord& record) { return record.reserved == 7; }},
    };
    for (const auto& row : rows) {
        // A new machine and validator for each row keep the value of one group from reaching the
        // next.
        ValidatorMachine machine;
        OpenValidator validator;
        validator->addPageException(4, 0, 232);
        validator->selectGroupValue(row.group, row.value);
        // Works on the exception added above, which is marked without a call to markException.
        EXPECT_EQ(validator->checkMarkedExceptions(true), row.conflict) << row.group;
        ExceptionRecord record;
        validator->getException(0, record);
        EXPECT_TRUE(row.taken(record)) << row.group;
    }
}

// With no exceptions held, the answer is 0 until the preference has a template; then the template
// is checked and its medium refused. A validator without a preference can't do this and says so,
// but a held feature whose medium is named still gets an answer of 0.
TEST(PageExceptionCheck, NeedsPreferencesOrExceptions) {
    ValidatorMachine machine;
    OpenValidator validator;
    EXPECT_EQ(validator->checkExceptions(), 0);
    validator.preference.addExceptionTemplate(PageException(232, 2, 4, u"Insert"));
    EXPECT_EQ(validator->checkExceptions(), 16125);
    TKV_Validation alone(&validator.media);
    EXPECT_EQ(alone.checkExceptions(), TKV_Validation::kNoPreference);
    EXPECT_EQ(alone.checkHeldExceptionFeature(1, 2, {}, 232, 0), TKV_Validation::kNoPreference);
    EXPECT_EQ(alone.checkHeldExceptionFeature(1, 2, u"Insert", 232, 0), 0);
}

TEST(PageExceptionCheck, RefusesInsertsAndSubsetsToo) {
    ExceptionRecord insert = PageException(233, 3, 3, u"Tabloid"), trimmed = subset(1, 4, 2), jogged = subset(1, 4, 1);
    insert.finishing.output.value = 2;
    trimmed.finishing.trim = {true, Trim::on};
    jogged.finishing.jog = {true, Jog::alternate};
    // The last row is the trimmed subset without its trim. It gives 0, so 16024 comes from the
    // trim and not from output 2.
    const std::pair<ExceptionRecord, LONG> rows[] = {
        {insert, 16011}, {subset(1, 4, 4), 16114}, {trimmed, 16024}, {jogged, 16023}, {subset(1, 4, 2), 0}};
    ValidatorMachine machine;
    for (const auto& [exception, message] : rows) {
        OpenValidator validator;
        validator->setGroupValue(SettingGroup::plex, Sides::oneSided, true);
        validator->setGroupValue(SettingGroup::destination, Destination::top, true);
        validator->insertException(exception);
        EXPECT_EQ(validator->checkExceptions(), message);
    }
}

// Media of validator_testing.h. The job is on Letter, one-sided, to the top output, without punch, unless a row says
// more.
TEST(PageExceptionCheck, AnswersWhatConflicts) {
    using Exceptions = std::vector<ExceptionRecord>;
    // These cover pages 1 to 4 only, while the rows check pages 1 to 10, so a conflict on part of
    // the range has to be found too.
    const ExceptionRecord tabloid = PageException(232, 1, 4, u"Tabloid"),
                          oneSided = PageException(232, 1, 4, u"OneSided");
    ExceptionRecord onBackSide = PageException(236, 1, 4);
    onBackSide.side = {true, SheetSide::back};
    const auto range = [](DWORD feature, LONG first, LONG last, DWORD value) {
        ExceptionRecord record = PageException(feature, first, last);
        record.value = value;
        return record;
    };
    // Rows give only as many values as they need: {2} is a two-sided job to output 1 without
    // punch, {2, 4} also changes the output, and {1, 1, 1} only adds punch.
    struct Job {
        DWORD plex = 1, destination = 1, punch = 0;
    };
    // Neighbouring rows often differ in one point to show what decides. Long on pages 1 to 10
    // conflicts with a stapled subset of 1 to 12, because pages 11 and 12 stay on Letter, but not
    // with a subset of 1 to 10. A value of 255 leaves the choice to the job: feature 235 with 255
    // gives 16004 for OneSided when the job has plex 2. The range 6 to 5 holds no page, so its
    // plex 2 causes no conflict with OneSided.
    const struct {
        const char* what;
        DWORD feature;
        WideView medium;
        DWORD value;
        Exceptions others;  // beside pages 1 to 10, which are checked
        LONG message;
        Job job;
    } rows[] = {
        {"unknown medium", 232, u"Nothing", 0, {}, 16125, {}},
        {"medium for inserts only", 232, u"Insert", 0, {}, 16125, {}},
        {"one-sided medium, two-sided job", 232, u"OneSided", 0, {}, 16004, {2}},
        {"booklet on another size", 232, u"A4", 0, {}, 16017, {6}},
        {"too large to staple", 232, u"Tabloid", 0, {subset(1, 10, 2)}, 16011, {}},
        {"another length than the rest of the stapled subset", 232, u"Long", 0, {subset(1, 12, 2)}, 16000, {}},
        {"a stapled subset by itself", 232, u"Long", 0, {subset(1, 10, 2)}, 0, {}},
        {"two outputs", 232, u"OneSided", 0, {subset(1, 4, 2), subset(5, 10, 3)}, 0, {2}},
        {"no holes", 232, u"NoHoles", 0, {}, 16134, {1, 1, 1}},
        {"too large for holes", 232, u"Tabloid", 0, {}, 16135, {1, 1, 1}},
        {"back side of a one-sided medium", 232, u"OneSided", 0, {onBackSide}, 16009, {}},
        {"pages that end before they begin", 232, u"OneSided", 0, {withPlex(range(235, 6, 5, 255), 2)}, 0, {}},

        {"insert too large to staple", 233, u"Tabloid", 2, {}, 16011, {}},
        {"insert longer than the pages it is stapled to", 233, u"Tabloid", 255, {}, 16000, {1, 2}},
        {"insert with the output of the one there", 233, u"Tabloid", 0, {range(233, 1, 10, 2)}, 16011, {}},
        {"insert of another length", 234, u"Long", 2, {}, 16000, {1, 2}},
        {"insert in the bookmaker", 234, u"A4", 4, {}, 16118, {2, 4}},
        {"any other insert", 242, u"Letter", 9, {}, 0, {}},

        {"media of two heights in the bookmaker", 224, {}, 4, {tabloid}, 16118, {2}},
        {"one-sided pages in the bookmaker", 224, {}, 4, {}, 16114, {}},
        {"transparencies in the bookmaker", 224, {}, 4, {withPlex(range(235, 1, 10, 255), 4)}, 16120, {}},
        {"media of two lengths in the binder", 224, {}, 6, {PageException(232, 1, 4, u"A4")}, 16141, {}},
        {"too large to bind", 224, {}, 6, {PageException(232, 1, 10, u"Long")}, 16141, {}},
        {"unknown output", 224, {}, 7, {}, 0, {}},

        {"two sides on a one-sided medium", 235, {}, 2, {oneSided}, 16004, {}},
        {"transparencies of another size", 235, {}, 4, {tabloid}, 16009, {}},
        {"one-sided bookmaker job", 235, {}, 1, {}, 16114, {2, 4}},
        {"sides of the job", 235, {}, 255, {oneSided}, 16004, {2}},

        {"back side of one-sided pages", 236, {}, 2, {}, 16004, {}},
        {"side in a booklet", 236, {}, 1, {}, 16009, {6}},
        {"back side of a one-sided medium", 236, {}, 2, {oneSided}, 16009, {2}},

        {"no punch in the job", 237, u"NoHoles", 1, {}, 0, {}},
        {"holes", 237, u"NoHoles", 1, {}, 16134, {1, 1, 1}},
        {"holes in the body medium", 237, {}, 1, {}, 0, {1, 1, 1}},
        {"holes in a large medium", 237, u"Tabloid", 1, {}, 16135, {1, 1, 1}},

        {"trim off", 239, {}, 9, {}, 0, {}},
        {"trim in the bookmaker", 239, {}, 10, {}, 0, {2, 4}},
        {"trim in the stapler", 239, {}, 10, {}, 16025, {2, 2}},
        {"jog in the postprocessor", 240, {}, 7, {}, 16022, {1, 5}},
        {"jog in the stacker", 240, {}, 7, {}, 0, {1, 3}},
        {"no medium", 310, u"Insert", 0, {}, 16125, {}},
        {"a medium, or none", 310, u"Insert", 1, {}, 0, {}},
        {"rotation", 301, {}, 2, {}, 0, {}},
    };
    ValidatorMachine machine;
    for (const auto& row : rows) {
        // The job and exceptions of one row must not reach the next, so only the machine is
        // shared.
        OpenValidator validator;
        setJob(validator.validator, u"Letter", row.job.plex, row.job.destination, row.job.punch);
        EXPECT_EQ(validator->checkExceptionFeature(1, 10, row.others, row.feature, row.medium, row.value), row.message)
            << row.feature << ": " << row.what;
    }
    OpenValidator validator;
    validator->setGroupValue(SettingGroup::plex, 4, true);
    EXPECT_EQ(validator->checkExceptionFeature(1, 10, {}, 225, {}, 0), 16142);
    EXPECT_EQ(TKV_Validation::conflictMessageId(23), 16136);
    EXPECT_EQ(TKV_Validation::conflictMessageId(99), 16009);
}

// Compares the index with a plain search through all records, while records keep being inserted at
// random places.
TEST(ExceptionIndex, FindsWhatSharesAPageInALongList) {
    std::mt19937 random(7);
    const auto upTo = [&random](LONG count) { return static_cast<LONG>(random() % count); };
    std::vector<ExceptionRecord> records;
    // About one record in a hundred runs to page 99999 and so overlaps everything after its first
    // page. The others end between one page before their first page and one page after it, so
    // about a third of them hold no page and must never be found.
    for (LONG page = 1; page <= 2000; ++page)
        records.push_back(PageException(232, page, upTo(100) ? page + upTo(3) - 1 : 99999));
    // 2000 records and 100 insertions fit exactly, so the vector never moves its elements to new
    // storage. The call must come before the index is built, as it may move them itself.
    records.reserve(2100);  // the index borrows them
    ExceptionIndex index(records);
    for (int round = 0; round < 100; ++round) {
        // One more than the size is allowed for, so that a record can also be added at the end.
        const size_t position = upTo(static_cast<LONG>(records.size()) + 1);
        records.insert(records.begin() + position, PageException(233, upTo(2000), 2000));
        // Must follow the insertion at once: every record from this position on has moved by one,
        // and the index has to learn that before the next search.
        index.insert(position);

        // The end lies between 2001 and 2100 and the start between 0 and 2099, so now and then the
        // span ends before it begins.
        const PageSpan pages{upTo(2100), 2100 - upTo(100)};
        ExceptionIndex::Records expected;
        for (const ExceptionRecord& record : records)
            if (record.firstPage <= record.lastPage && PagesOf(record).overlaps(pages)) expected.push_back(&record);
        // Compares pointers, so the index must give the very records of the vector, in their order
        // and without duplicates.
        ASSERT_EQ(index.find(pages), expected) << round;
    }
}

TEST(ExceptionCollector, GivesPagesToTheFirstException) {
    std::vector<PageSpan> uncovered{{1, 2}, {4, 5}, {7, 12}};
    const auto left = [&] {
        std::ostringstream text;
        for (const PageSpan& pages : uncovered)
            text << pages.firstPage << ".." << pages.lastPage << ' ';
        return text.str();
    };
    // Pages 10 and 11 are cut out of 7..12, which leaves a piece on either side. The answer is
    // true because both were still uncovered.
    EXPECT_TRUE(ExceptionCollector::takeUncoveredRange({10, 11}, uncovered));
    EXPECT_EQ(left(), "1..2 4..5 7..9 12..12 ");
    // Pages 3 and 6 were no longer uncovered, so the answer is false, yet 4, 5, 7 and 8 are taken
    // all the same.
    EXPECT_FALSE(ExceptionCollector::takeUncoveredRange({3, 8}, uncovered));
    EXPECT_EQ(left(), "1..2 9..9 12..12 ");

    JobFeatures job;
    job.mediumName = u"Letter";
    job.plexMode = 2;
    const auto mediaOf = [&](const std::vector<ExceptionRecord>& exceptions) {
        const ExceptionIndex index(exceptions);
        std::string names;
        for (WideView name : ExceptionCollector(index, job, {1, 10}).collectExceptionMedia())
            names += platform::utf8(name) + ' ';
        return names;
    };
    // Y shares pages 4 and 5 with X, which comes first, so its name is left out; pages 1, 2, 9 and
    // 10 bring in Letter from the job. In the next case X and Y fill pages 1 to 10 between them,
    // and Letter does not appear.
    EXPECT_EQ(mediaOf({PageException(232, 3, 5, u"X"), PageException(232, 4, 8, u"Y")}), "X Letter ");
    EXPECT_EQ(mediaOf({PageException(232, 5, 10, u"X"), PageException(232, 0, 4, u"Y")}), "X Y ");

    const std::vector<ExceptionRecord> inserts{PageException(233, 4, 6), PageException(234, 4, 6)};
    const ExceptionIndex index(inserts);
    // The values 100 and 101 come ahead of the job's 2 only while the pages asked for are the
    // inserts' own 4..6. With page 7 added, just the job's value is left.
    EXPECT_EQ(ExceptionCollector(index, job, {4, 6}).collectPlexValues(true), (SettingValues{100, 101, 2}));
    EXPECT_EQ(ExceptionCollector(index, job, {4, 7}).collectPlexValues(true), SettingValues{2});
}

TEST(ExceptionCollector, FindsTheSubsetsOfSomePages) {
    // Pages 5 to 8 are looked up each time. A subset around all of them gives 0 and its own pages.
    // One that holds only 6 to 8 of them gives -2. Two that meet between 6 and 7 give -3 and the
    // pages of both together. The last row gives -1, since 1..4 ends too early, 7..6 holds no page
    // and the record of feature 232 is no subset.
    const struct {
        std::vector<ExceptionRecord> exceptions;
        LONG result;
        PageSpan pages;
    } rows[] = {
        {{subset(1, 10, 2)}, 0, {1, 10}},
        {{subset(6, 12, 2)}, -2, {6, 12}},
        {{subset(1, 6, 2), subset(7, 12, 2)}, -3, {1, 12}},
        {{subset(1, 4, 2), subset(7, 6, 2), PageException(232, 5, 8)}, -1, {-1, -1}},
    };
    const JobFeatures job;
    for (const auto& row : rows) {
        const ExceptionIndex index(row.exceptions);
        const FinishingSubsets found = ExceptionCollector(index, job, {5, 8}).findFinishingSubsets();
        EXPECT_EQ(found.result, row.result);
        EXPECT_TRUE(found.pages.isOn(row.pages)) << row.result;
    }
}

TEST(ExceptionCollector, CountsPunchForMediaOfTheSameKind) {
    JobFeatures job;
    job.punch = 1;
    std::vector<ExceptionRecord> exceptions{PageException(238, 1, 2), PageException(232, 1, 2, u"X"),
                                            PageException(233, 3, 4)};
    exceptions[1].punch = false;
    const ExceptionIndex index(exceptions);
    const ExceptionCollector pages(index, job, {1, 4});
    // Writes each punch item as first page and value. For feature 232 there is X's own 0 at page 1
    // and an item at page 0 with the job's value 1; for 224 only the latter remains.
    const auto punch = [&](DWORD feature) {
        std::string text;
        for (const FinishingItem& item : pages.collectFinishingItems(feature))
            if (item.featureId == 237)
                text += std::to_string(item.pages.firstPage) + '=' + std::to_string(item.value) + ' ';
        return text;
    };
    EXPECT_EQ(punch(232), "1=0 0=1 ");
    EXPECT_EQ(punch(233), "") << "each insert is judged by itself";
    EXPECT_EQ(punch(224), "0=1 ");
}

TEST(ExceptionCollector, MayWantSubsetsOfOneMedium) {
    ExceptionRecord page = PageException(232, 3, 3, u"A4"), around = PageException(232, 1, 5, u"Letter");
    // Both need the same output, so that page 3 on A4 differs from the pages around it in its
    // medium. Only the flag changes between the two calls: without it one medium is found, with it
    // none.
    page.finishing.output.value = around.finishing.output.value = 2;
    const std::vector<ExceptionRecord> exceptions{page, around};
    const ExceptionIndex index(exceptions);
    const JobFeatures job;
    EXPECT_EQ(ExceptionCollector(index, job, {3, 3}, false).collectExceptionMedia().size(), 1u);
    EXPECT_EQ(ExceptionCollector(index, job, {3, 3}, true).collectExceptionMedia().size(), 0u);
}

// After an exception that was added, a look around its pages finds what a look at all exceptions finds.
TEST(PageExceptionCheck, LooksOnlyWhereSomethingChanged) {
    ValidatorMachine machine;
    std::mt19937 random(7);
    const auto upTo = [&random](int count) { return static_cast<int>(random() % count); };
    int conflicts = 0;
    for (int run = 0; run < 40; ++run) {
        OpenValidator validator;
        validator->setGroupValue(SettingGroup::plex, 1 + upTo(3), true);
        validator->setGroupValue(SettingGroup::destination, 1 + upTo(4), true);
        for (int step = 0; step < 40; ++step) {
            // Ranges of one to six pages that begin on pages 1 to 60 overlap often once a run has
            // added a few dozen.
            const LONG first = 1 + upTo(60), last = first + upTo(6);
            static constexpr const char16_t* kNames[] = {u"", u"Letter", u"OneSided", u"Tabloid", u"A4", u"Long"};
            ExceptionRecord record =
                PageException(std::array{232, 232, 233, 235, 238}[upTo(5)], first, last, kNames[upTo(6)]);
            record.subset = record.featureId == 238;
            record.finishing.output.value = std::array{1, 2, 4, 255}[upTo(4)];
            record.plex.value = std::array{1, 2, 255}[upTo(3)];
            validator->insertException(record);
            const LONG conflict = validator->checkExceptions();
            // The two answers can be equal only because the list had no conflict before this step,
            // so whatever is found now involves the new exception. The code below keeps it that
            // way.
            ASSERT_EQ(validator->checkExceptionsAround(first, last), conflict) << run << ' ' << step;
            if (conflict == 0) continue;
            ++conflicts;
            validator->removePageException(first, record.featureId);
            // Removal goes by first page and feature and may hit an older exception with the same
            // two values. The conflict then stays in the list, and the run has to end.
            if (validator->checkExceptions() != 0) break;  // another one on that page was removed
        }
    }
    // Without enough conflicts the comparison above would mostly set 0 against 0 and prove little.
    EXPECT_GT(conflicts, 100);
}
