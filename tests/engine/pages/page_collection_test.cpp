/*
 * Edits a collection of page ranges and compares its whole state, written out as text, with what
 * is expected. A range has first and last page, the kind and value it was made for, texts, and
 * items; image shifts are kept in a list of their own. A text and a value are set by separate
 * calls, text first: setRangeText makes the range and setRangeValue then gives it its item. The
 * fixed cases pin down order, splitting and merging, and the random test at the end compares every
 * page with a simple model after each edit.
 */
#include "engine/pages/TKV_PageCollection.h"

#include <gtest/gtest.h>

#include <map>
#include <random>
#include <sstream>

#include "testing/machine.h"

using platform::utf8;

namespace {

// "2..4 235=1 {235=1}" for each page range: its pages, what it was made for, its texts and its items.
std::string ranges(const TKV_PageCollection& pages) {
    std::ostringstream text;
    for (LONG range = 0; range < pages.getRangeCount(); ++range) {
        LONG first, last;
        DWORD kind, value;
        pages.getRangeBounds(range, first, last);
        pages.getRangeKind(range, kind, value);
        text << (range ? " | " : "") << first << ".." << last << ' ' << kind << '=' << value;
        // An empty text still adds its blank. Two blanks before the brace therefore mean a range
        // with one empty text, and one blank a range without texts.
        for (LONG index = 0; index < pages.getRangeTextCount(range); ++index)
            text << ' ' << utf8(pages.getRangeText(range, index));
        text << " {";
        for (LONG item = 0; item < pages.getRangeItemCount(range); ++item) {
            // Reuses kind and value, which have been written out by now.
            pages.getRangeItem(range, item, kind, value);
            text << (item ? " " : "") << kind << '=' << value;
        }
        text << '}';
    }
    return text.str();
}

// "1..3 S1": the pages of each image shift and its offset to the right.
std::string shifts(const TKV_PageCollection& pages) {
    std::ostringstream text;
    for (LONG range = 0; range < pages.getShiftRangeCount(); ++range) {
        LONG first, last;
        DWORD value;
        ShiftSetting setting;
        pages.getShiftRangeBounds(range, first, last);
        // Reads the first item of each shift range, which is enough for the offset to the right.
        pages.getShiftItem(range, 0, value, setting);
        text << (range ? " | " : "") << first << ".." << last << " S" << setting.offsets[0];
    }
    return text.str();
}

// Leaves the other members at their defaults.
ShiftSetting shift(float right) { return {.offsets = {right}}; }

}  // namespace

TEST(PageCollection, TellsWhatItHasAndHasNot) {
    TKV_PageCollection pages;
    LONG first = 7, last = 7;
    DWORD id = 7, value = 7;
    WideView text = u"?";
    ShiftSetting setting;
    // Both bounds of a missing range become -1.
    pages.getRangeBounds(0, first, last);
    EXPECT_EQ(first + last, -2);
    EXPECT_EQ(pages.rangeInsertPosition(1, 2, 240), 0);

    pages.setRangeText(3, 5, 1, u"Blue", 232, 0);
    pages.setRangeValue(3, 5, 232, 0);
    // The range exists but the item does not, so id and value keep their 7s. The same goes for a
    // missing text in the next call.
    pages.getRangeItem(0, -1, id, value);
    EXPECT_EQ(id + value, 14u);
    pages.getRangeTextSetting(0, 1, id, text);
    EXPECT_EQ(text, u"?");
    // A missing range is different from a missing item: here id, value and text are cleared.
    pages.getRangeItem(1, 0, id, value);
    pages.getRangeTextSetting(1, 0, id, text);
    EXPECT_EQ(id + value, 0u);
    EXPECT_EQ(text, u"");
    // The range is 3..5. Page 5 lies in it and gives its text although 9 does not; page 6 is
    // outside.
    EXPECT_EQ(utf8(pages.getExceptionText(5, 9)), "Blue");
    EXPECT_EQ(utf8(pages.getExceptionText(6, 9)), "");
    EXPECT_TRUE(pages.findRangeWithItem(4, 5, 232, first));
    // Pages 4..6 are not wholly inside 3..5, so nothing is found and the index is set to -1.
    EXPECT_FALSE(pages.findRangeWithItem(4, 6, 232, first));
    EXPECT_EQ(first, -1);

    value = 7;
    // A missing shift resets the setting to its defaults but leaves value alone.
    pages.getShiftItem(0, 0, value, setting);
    EXPECT_EQ(setting.featureId, 0u);
    EXPECT_EQ(value, 7u);
    EXPECT_TRUE(setting.pairingFlag && setting.placementMode == 1);
}

TEST(PageCollection, PutsInsertsBeforeMediaAndMediaBeforeTheRest) {
    TKV_PageCollection pages;
    // The kinds are set in the reverse of the expected order, so each new range has to be put
    // before those that are already on the page.
    for (DWORD kind : {240, 232, 233})
        pages.setRangeText(5, 5, 1, u"", kind, 0);
    EXPECT_EQ(ranges(pages), "5..5 233=0  {} | 5..5 232=0  {} | 5..5 240=0  {}");

    for (LONG count : {3, 9}) {
        TKV_PageCollection single;
        for (LONG page = 1; page <= count; ++page)
            single.setRangeValue(page, page, 240, 1);
        // Of nine single pages, page 5 gets position 4, which is the index of its own range, so an
        // insert there would stand before it.
        EXPECT_EQ(single.rangeInsertPosition(count / 2 + 1, count / 2 + 1, 233), count == 3 ? 0 : 4);
    }
}

// A range without items may be cut or taken over by a new value. Setting 3..7 on 5..10 makes 3..7,
// with the old text, and leaves 8..10; setting 4..9 on 2..5 shortens that one to 2..3. If the span
// lies inside, as 4..6 in 1..10, a new range without text is put before the large one, which stays
// whole.
TEST(PageCollection, SetsValuesOnPages) {
    // Each row: ranges made by a text, which have no items yet; then the value that is set; its answer; the result.
    const struct {
        std::vector<PageSpan> made;
        bool complete;
        PageSpan set;
        DWORD value;
        // Does not tell by itself whether anything changed. Setting 1..10 over a finished 3..5
        // answers -1 both times, but the equal value 2 removes the old range and the value 3
        // leaves it.
        LONG answer;
        const char* result;
    } rows[] = {
        {{}, false, {3, 5}, 2, 0, "3..5 240=2 {240=2}"},
        {{{3, 5}}, true, {3, 5}, 2, 0, "3..5 240=2  {240=2}"},
        {{{3, 5}}, true, {1, 10}, 2, -1, ""},
        {{{3, 5}}, true, {1, 10}, 3, -1, "3..5 240=2  {240=2}"},
        {{{1, 10}}, false, {4, 6}, 2, 0, "4..6 240=2 {240=2} | 1..10 240=2  {}"},
        {{{5, 10}}, false, {3, 7}, 2, 0, "3..7 240=2  {240=2} | 8..10 240=2  {}"},
        {{{2, 8}}, false, {2, 5}, 2, 0, "2..5 240=2  {240=2}"},
        {{{2, 5}}, false, {4, 9}, 2, 0, "2..3 240=2  {} | 4..9 240=2  {240=2}"},
    };
    for (const auto& row : rows) {
        TKV_PageCollection pages;
        for (const PageSpan& made : row.made) {
            pages.setRangeText(made.firstPage, made.lastPage, 1, u"", 240, 2);
            // Gives the range its item, after which it counts as finished and is no longer
            // reshaped as in the rows without it.
            if (row.complete) pages.setRangeValue(made.firstPage, made.lastPage, 240, 2);
        }
        EXPECT_EQ(pages.setRangeValue(row.set.firstPage, row.set.lastPage, 240, row.value), row.answer) << row.result;
        EXPECT_EQ(ranges(pages), row.result);
    }
}

TEST(PageCollection, SetsTextsOnPages) {
    TKV_PageCollection pages;
    pages.setRangeText(2, 4, 238, u"A", 238, 0);
    // The range has no item yet, so the new text replaces the old one.
    pages.setRangeText(2, 4, 238, u"B", 238, 0);
    EXPECT_EQ(ranges(pages), "2..4 238=0 B {}");
    // From here on the range has an item, and a further text is added after "B" where it would
    // have replaced it before.
    pages.setItem(0, 225, 1);
    pages.setRangeText(2, 4, 238, u"C", 238, 0);
    EXPECT_EQ(ranges(pages), "2..4 238=0 B C {225=1}");

    pages.clear();
    pages.setRangeText(5, 5, 1, u"A", 232, 0);
    pages.setRangeText(5, 5, 1, u"B", 232, 1);
    // The range of "A" has lost its one page but stays in the list as 5..4. Code that walks the
    // ranges must expect a last page before the first.
    EXPECT_EQ(ranges(pages), "5..4 232=0 A {} | 5..5 232=1 B {}");
}

// "B" on 3..9 shortens "A" from 1..4 to 1..2, removes "C", which it covers, and leaves 10..12 of
// "D". The tab on 4..6 is an insert of kind 233, not a medium, and keeps its pages.
TEST(PageCollection, AnotherMediumTakesItsPagesFromAllOthers) {
    TKV_PageCollection pages;
    pages.setRangeText(1, 4, 1, u"A", 232, 0);
    pages.setRangeText(5, 6, 1, u"C", 232, 0);
    pages.setRangeText(4, 6, 233, u"Tab", 233, 1);
    pages.setRangeText(7, 12, 1, u"D", 232, 0);
    pages.setRangeText(3, 9, 1, u"B", 232, 0);
    EXPECT_EQ(ranges(pages), "1..2 232=0 A {} | 3..9 232=0 B {} | 4..6 233=1 Tab {} | 10..12 232=0 D {}");
}

TEST(PageCollection, EachInsertIsASheetOfItsOwn) {
    TKV_PageCollection pages;
    // The last argument keeps the second insert from replacing the first on the same page.
    pages.setRangeText(5, 5, 233, u"Blue", 233, 2, false);
    pages.setRangeText(5, 5, 233, u"Red", 233, 3, false);
    // The answer is the index of the range that received its item. The value tells the inserts on
    // one page apart, so 3 finds the second one and 1 finds none.
    EXPECT_EQ(pages.setRangeValue(5, 5, 233, 2), 0);
    EXPECT_EQ(pages.setRangeValue(5, 5, 233, 3), 1);
    EXPECT_EQ(pages.setRangeValue(5, 5, 233, 1), -1);
    EXPECT_EQ(ranges(pages), "5..5 233=2 Blue {233=2} | 5..5 233=3 Red {233=3}");
}

TEST(PageCollection, SomeFeaturesHaveOneValueOnEachPage) {
    TKV_PageCollection pages;
    pages.setRangeValue(2, 4, 235, 1);
    pages.setRangeValue(3, 3, 301, 2);
    // For this feature the text is dropped but the value counts: page 3 changes from 1 to 2, and
    // 2..4 falls into three ranges. The mark 301 on that page is not touched.
    pages.setRangeText(3, 3, 235, u"ignored", 235, 2);
    EXPECT_EQ(ranges(pages), "2..2 235=1 {235=1} | 3..3 235=2 {235=2} | 3..3 301=2 {301=2} | 4..4 235=1 {235=1}");

    // Leaves no range for 235 at all, although one page was named. The values of pages 3 and 4 are
    // not lost: rebuildMirrors makes their ranges again, so it has to follow such a removal.
    pages.removeFeature(2, 2, 235, 0);
    EXPECT_EQ(ranges(pages), "3..3 301=2 {301=2}");
    pages.rebuildMirrors();
    EXPECT_EQ(ranges(pages), "3..3 235=2 {235=2} | 3..3 301=2 {301=2} | 4..4 235=1 {235=1}");
}

TEST(PageCollection, AMarkStandsBeforeARangeThatContainsIt) {
    TKV_PageCollection pages;
    pages.setRangeText(1, 10, 1, u"Letter", 232, 0);
    pages.setRangeValue(7, 7, 301, 2);
    pages.setRangeValue(12, 12, 301, 2);
    EXPECT_EQ(ranges(pages), "7..7 301=2 {301=2} | 1..10 232=0 Letter {} | 12..12 301=2 {301=2}");
    // With kAnyKind the value is not compared: the range has 2 and is found with 9.
    EXPECT_EQ(pages.findExactRange(7, 7, TKV_PageCollection::kAnyKind, 9), 0);
    // Kind 0 finds a range that was made for 232, while 301 in the next line must match and does
    // not.
    EXPECT_EQ(pages.findExactRangeOfKind(1, 10, 0), 1);
    EXPECT_EQ(pages.findExactRangeOfKind(1, 10, 301), -1);
}

// Starts with the items 225, 239 and 240 and then sets the output, item 224. Output 2 drops 239
// and keeps the other two, output 3 keeps 240 alone, and 255 drops all three.
TEST(PageCollection, AnOutputTakesAwayTheFinishingThatItLacks) {
    const struct {
        DWORD output;
        const char* items;
    } rows[] = {{1, "{239=1 224=1}"}, {2, "{225=1 240=1 224=2}"}, {3, "{240=1 224=3}"},
                {4, "{239=1 224=4}"}, {5, "{239=1 224=5}"},       {255, "{224=255}"}};
    for (const auto& row : rows) {
        TKV_PageCollection pages;
        // Makes the range that the items below are put in; its empty text is the reason for the
        // two blanks in the expected result.
        pages.setRangeText(1, 2, 1, u"", 238, 0);
        for (DWORD item : {225, 239, 240})
            pages.setItem(0, item, 1);
        // Has to come after the other items, since setting the output is what removes them.
        pages.setItem(0, 224, row.output);
        EXPECT_EQ(ranges(pages), std::string("1..2 238=0  ") + row.items);
        // An update changes an item that is there and does not add a missing one.
        EXPECT_FALSE(pages.updateItem(0, 117, 1));
    }
}

TEST(PageCollection, RemovesWhatIsAskedFor) {
    // Makes a finished range of kind 238: the text call creates it, the value call gives it its
    // item.
    const auto subset = [](TKV_PageCollection& pages, LONG first, LONG last) {
        pages.setRangeText(first, last, 1, u"", 238, 2);
        pages.setRangeValue(first, last, 238, 2);
    };
    TKV_PageCollection pages;
    subset(pages, 5, 7);
    subset(pages, 8, 20);
    pages.setRangeValue(5, 7, 225, 2);
    pages.setRangeText(5, 7, 1, u"Blue", 232, 0);
    // After this call the subset on 5..7 is gone as well, while the medium and 225 on the same
    // pages stay.
    pages.removeFeature(5, 7, 224, 0);
    EXPECT_EQ(ranges(pages), "5..7 232=0 Blue {} | 5..7 225=2 {225=2} | 8..20 238=2  {238=2}");
    // Page 9 is enough to remove all of 8..20, because whole ranges go and not single pages.
    pages.removeRangesWithItem(9, 9, 238);
    pages.setRangeValue(5, 7, 235, 2);
    EXPECT_TRUE(pages.removeRange(5, 7));  // the medium, whatever else these pages have
    EXPECT_EQ(ranges(pages), "5..7 235=2 {235=2} | 5..7 225=2 {225=2}");
    // The bounds must match exactly; 5..6 is only part of what is there.
    EXPECT_FALSE(pages.removeRange(5, 6));
    // This takes the last item of the range, and the range goes with it.
    pages.removeItemFromRange(1, 225);
    EXPECT_EQ(ranges(pages), "5..7 235=2 {235=2}");
    // One range is left, so index 1 is past the end.
    EXPECT_FALSE(pages.removeAt(1, TKV_PageCollection::kRanges));

    pages.setShift(3, 4, shift(1));
    // Removing 303 from 2..5 also removes the image shift on 3..4, so the text of the shifts adds
    // nothing to the expected result.
    pages.setRangeValue(2, 5, 303, 0);
    pages.removeFeature(2, 5, 303, 0);
    EXPECT_EQ(ranges(pages) + shifts(pages), "5..7 235=2 {235=2}");
}

TEST(PageCollection, ShiftsImages) {
    // Pages and offset of each shift in turn, and what they make.
    struct Shift {
        LONG first, last;
        float right;
    };
    // An equal shift joins the one that ends just before it, but not the one that follows: 3..4
    // makes 1..4 and leaves 5..6 apart. One inside another cuts it in three. A longer one from the
    // same first page extends the old range, and the old offset stays.
    const struct {
        std::vector<Shift> shifts;
        const char* result;
    } rows[] = {
        {{{1, 5, 1}, {1, 5, 2}}, "1..5 S2"},
        {{{1, 3, 1}, {4, 6, 1}}, "1..6 S1"},
        {{{1, 2, 1}, {5, 6, 1}, {3, 4, 1}}, "1..4 S1 | 5..6 S1"},
        {{{1, 10, 1}, {3, 4, 2}}, "1..2 S1 | 3..4 S2 | 5..10 S1"},
        {{{1, 5, 1}, {1, 8, 2}}, "1..8 S1"},
    };
    for (const auto& row : rows) {
        TKV_PageCollection pages;
        for (const Shift& set : row.shifts)
            pages.setShift(set.first, set.last, shift(set.right));
        EXPECT_EQ(shifts(pages), row.result);
    }

    TKV_PageCollection pages;
    // No offset is given, and no shift range results.
    pages.setShift(1, 1, {.featureId = 301});
    EXPECT_EQ(pages.getShiftRangeCount(), 0);
    pages.setShift(1, 5, shift(1));
    pages.setShift(7, 9, shift(2));
    // Two pages inside 1..5 are named, and the whole range goes.
    pages.removeShiftRangesWithin(2, 3);
    EXPECT_EQ(shifts(pages), "7..9 S2");
    // No range has exactly these bounds, so the call fails and leaves the reason in the last
    // status.
    EXPECT_FALSE(pages.removeRange(6, 8));
    EXPECT_EQ(pages.getLastStatus(), TKV_PageCollection::kBadRange);
    pages.setShift(8, 8, shift(3));
    EXPECT_EQ(shifts(pages), "7..7 S2 | 9..9 S2");
}

TEST(PageCollection, OffersFurtherEdits) {
    TKV_PageCollection pages;
    for (LONG page : {1, 4}) {
        pages.setRangeText(page, page + 2, 1, u"Blue", 232, 0);
        pages.setRangeValue(page, page + 2, 232, 0);
    }
    // The ranges 1..3 and 4..6 touch and agree in kind, text and item, so they become one.
    pages.mergeAdjacentRanges();
    EXPECT_EQ(ranges(pages), "1..6 232=0 Blue {232=0}");
    // Both remaining parts keep the text and the item.
    pages.cutRangeWithItem(3, 4, 232);
    EXPECT_EQ(ranges(pages), "1..2 232=0 Blue {232=0} | 5..6 232=0 Blue {232=0}");
    // Range 0 is 1..2, which does not contain 2..5, so nothing is cut.
    EXPECT_FALSE(pages.cutRange(0, 2, 5));
    // Takes page 5 from the range and leaves page 6.
    pages.removeItemOnFirstPage(5, 6, 232);
    EXPECT_EQ(ranges(pages), "1..2 232=0 Blue {232=0} | 6..6 232=0 Blue {232=0}");
    pages.removeItemFromExactRange(6, 6, 232, 0, 0);
    pages.removeItemEverywhere(232);
    EXPECT_EQ(ranges(pages), "");

    // Of several texts, one that is the same joins two ranges.
    for (const auto& [page, first, second] :
         {std::tuple{1, u"A", u"B"}, {2, u"C", u"B"}, {4, u"A", u"B"}, {5, u"B", u"A"}}) {
        // The two texts get different numbers, 1 and 2, so the second is added and does not
        // replace the first.
        pages.setRangeText(page, page, 1, first, 238, 0);
        pages.setRangeText(page, page, 2, second, 238, 0);
    }
    // Texts are compared place by place. Pages 1 and 2 share "B" in second place and join, with
    // the texts of the first; pages 4 and 5 have the same two texts in swapped places and stay
    // apart.
    pages.mergeAdjacentRanges();
    EXPECT_EQ(ranges(pages), "1..2 238=0 A B {} | 4..4 238=0 A B {} | 5..5 238=0 B A {}");

    pages.setShift(1, 9, shift(1));
    pages.removeShiftRange(4, 5);
    pages.removeShiftRange(8, 8);
    EXPECT_EQ(shifts(pages), "1..3 S1");
}

// A person sets and removes exceptions in any order. A plain table of pages does the same.
namespace {

constexpr LONG kPages = 12;

// What one page should have, without any notion of ranges. The generated comparison covers all
// four members, so a new member is checked as soon as readPage and the edits fill it.
struct PageModel {
    std::map<DWORD, DWORD> marks;
    std::string medium;
    DWORD subset = 0;
    float shift = 0;

    bool operator==(const PageModel&) const = default;
};

// Lets a failed comparison print both pages in readable form.
std::ostream& operator<<(std::ostream& out, const PageModel& page) {
    for (const auto& [feature, value] : page.marks)
        out << feature << '=' << value << ' ';
    return out << page.medium << " subset " << page.subset << " shift " << page.shift;
}

// Works out the state of one page from the ranges that cover it, in the form of the model, so that
// both can be compared directly.
PageModel readPage(const TKV_PageCollection& pages, LONG page) {
    PageModel model;
    const auto isOn = [page](LONG first, LONG last) { return first <= page && page <= last; };
    LONG first, last;
    for (LONG range = 0; range < pages.getRangeCount(); ++range) {
        pages.getRangeBounds(range, first, last);
        if (!isOn(first, last)) continue;
        // The zeros matter: a range without items leaves them as they are and is then entered as
        // mark 0, which the model never has, so an unfinished range fails the comparison.
        DWORD id = 0, value = 0;
        pages.getRangeItem(range, 0, id, value);
        // Ranges that overlap with the same feature must not hide each other. Media texts are
        // joined, and numbers are moved up one decimal place before the next is added: values 2
        // and 3 on one page read as 23, which cannot equal a model value from 1 to 3.
        if (id == 232)
            model.medium += utf8(pages.getRangeText(range, 0));
        else if (id == 238)
            model.subset = model.subset * 10 + value;
        else
            model.marks[id] = model.marks[id] * 10 + value;
    }
    for (LONG range = 0; range < pages.getShiftRangeCount(); ++range) {
        pages.getShiftRangeBounds(range, first, last);
        // Created anew for each range, so no offset is carried over from the one before.
        ShiftSetting setting;
        DWORD value;
        pages.getShiftItem(range, 0, value, setting);
        if (isOn(first, last)) model.shift = model.shift * 10 + setting.offsets[0];
    }
    return model;
}

}  // namespace

TEST(PageCollection, EveryEditRaisesItsCount) {
    using Pages = TKV_PageCollection;
    // Static, so that the lambdas can use it without a capture; a capture would prevent their
    // conversion to function pointers.
    static constexpr PageSpan kSpans[] = {{2, 3}};
    // The edits run in this order on one collection, and later ones need what earlier ones left.
    // For example, removeRange(7, 7) removes the insert that appendInsert put there, and the punch
    // item is set before it is updated and removed.
    constexpr void (*kEdits[])(Pages&) = {
        [](Pages& pages) { pages.setRangeText(1, 5, 1, u"Blue", PageFeature::medium, 0); },
        [](Pages& pages) { pages.setRangeValue(1, 5, PageFeature::medium, 0); },
        [](Pages& pages) { pages.setRangeValue(1, 5, PageFeature::plex, Sides::longEdge); },
        [](Pages& pages) { pages.setShift(1, 5, shift(1)); },
        [](Pages& pages) {
            pages.overwriteRanges({{{2, 3}, PageFeature::medium, 0, {}, {{PageFeature::medium, 0}}}});
        },
        [](Pages& pages) { pages.removeSpansFromRanges(kSpans, PageFeature::medium); },
        [](Pages& pages) { pages.overwriteShifts(kSpans, shift(2)); },
        [](Pages& pages) {
            pages.appendInsert({{7, 7}, PageFeature::insertBefore, 0, {}, {}});
        },
        [](Pages& pages) {
            pages.overwriteMark({2, 3}, {PageFeature::plex, Sides::oneSided});
        },
        [](Pages& pages) {
            pages.overwriteMarks(kSpans, {PageFeature::plex, Sides::shortEdge});
        },
        [](Pages& pages) { pages.rebuildMirrors(); },
        [](Pages& pages) { pages.setItem(0, PageFeature::punch, 3); },
        [](Pages& pages) { pages.updateItem(0, PageFeature::punch, 0); },
        [](Pages& pages) { pages.removeItemFromRange(0, PageFeature::punch); },
        [](Pages& pages) { pages.removeRange(7, 7); },
        [](Pages& pages) { pages.removeFeature(2, 3, PageFeature::plex, Sides::shortEdge); },
        [](Pages& pages) { pages.removeRangesWithItem(1, 1, PageFeature::medium); },
        [](Pages& pages) { pages.removeAt(0, Pages::kRanges); },
        [](Pages& pages) { pages.removePagesFromShiftRanges(2, 3); },
        [](Pages& pages) { pages.removeShiftRangesWithin(1, 1); },
        [](Pages& pages) { pages.clearShiftRanges(); },
        [](Pages& pages) { pages.clear(); },
        [](Pages& pages) { pages.assign({}, {}); },
        [](Pages& pages) { pages = Pages(); },
    };
    Pages pages;
    for (const auto& edit : kEdits) {
        // Taken before each edit. The last edit assigns an empty collection, and the count must
        // rise even then, so an assignment may not simply take over the count of its source.
        const DWORD before = pages.getEditCount();
        edit(pages);
        // The edit is a reference into the array, so subtracting the start of the array gives its
        // index for the message.
        EXPECT_GT(pages.getEditCount(), before) << "edit " << &edit - kEdits;
    }
}

TEST(PageCollection, KeepsEveryOtherPageAsItIs) {
    // A fixed seed, together with plain remainders of the generator's standardised output, gives
    // the same edits on each run, so a failure can be repeated.
    std::mt19937 random(1);
    const auto upTo = [&random](int count) { return static_cast<int>(random() % count); };
    for (int run = 0; run < 2000; ++run) {
        TKV_PageCollection pages;
        // Has one more entry than there are pages, so that page numbers serve as indexes; entry 0
        // is not used.
        std::array<PageModel, kPages + 1> model;
        std::ostringstream story;
        for (int step = 0; step < 8; ++step) {
            // The last page is never before the first nor beyond kPages: if first is 10, upTo(3)
            // adds 0 to 2 and last is 10 to 12.
            const LONG first = 1 + upTo(kPages), last = first + upTo(kPages - first + 1);
            const DWORD value = 1 + upTo(3);
            // Media and marks have two of the seven numbers each and so come up twice as often as
            // the other edits.
            const int action = upTo(7);
            // Drawn in every step, even where the action does not use it, so that the sequence of
            // random numbers does not depend on the action.
            const DWORD mark = std::array{235, 236, 300, 301}[upTo(4)];
            story << "action " << action << " on " << first << ".." << last << " with " << value << " or " << mark
                  << '\n';
            // Both ends are included. For page 12 the end pointer is one past the array, which is
            // valid as long as it is not read.
            const auto onPages = [&](auto change) { std::for_each(&model[first], &model[last] + 1, change); };
            switch (action) {
                case 0:
                case 1:
                    // The old medium must go first: a text set on a range that already has its
                    // item would be added after the old text, and readPage looks at the first one.
                    pages.removeFeature(first, last, 232, 0);
                    pages.setRangeText(first, last, 1, platform::wide(std::to_string(value)), 232, 0);
                    pages.setRangeValue(first, last, 232, 0);
                    onPages([&](PageModel& page) { page.medium = std::to_string(value); });
                    break;
                case 2:
                case 3:
                    // Marks replace each other directly, so no removal is needed here.
                    pages.setRangeValue(first, last, mark, value);
                    onPages([&](PageModel& page) { page.marks[mark] = value; });
                    break;
                case 4:
                    pages.removeFeature(first, last, mark, 255);
                    // The removal also takes away the ranges this mark has on other pages until
                    // they are rebuilt, and the check below would find those pages changed.
                    pages.rebuildMirrors();
                    onPages([&](PageModel& page) { page.marks.erase(mark); });
                    break;
                case 5:
                    // Needs no removal first; the text and value calls together take the pages
                    // from older subsets.
                    pages.setRangeText(first, last, 1, u"", 238, value);
                    pages.setRangeValue(first, last, 238, value);
                    onPages([&](PageModel& page) { page.subset = value; });
                    break;
                case 6:
                    // Setting a shift over an existing one may just extend it with its old offset,
                    // so these pages are cleared first.
                    pages.removePagesFromShiftRanges(first, last);
                    pages.setShift(first, last, shift(value));
                    onPages([&](PageModel& page) { page.shift = value; });
                    break;
            }
            // Looks at all pages and not just the edited ones, since damage to their neighbours is
            // what this test is after. It stops at the first difference, because later steps would
            // build on a wrong state, and prints the edits so far with the resulting ranges.
            for (LONG page = 1; page <= kPages; ++page)
                ASSERT_EQ(readPage(pages, page), model[page]) << "page " << page << " after\n"
                                                              << story.str() << ranges(pages);
        }
    }
}
