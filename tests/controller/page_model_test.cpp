// Random edits of page exceptions beside a model that simply notes what each page has.
#include <gtest/gtest.h>

#include <iterator>
#include <map>
#include <random>
#include <set>
#include <sstream>

#include "controller/started_controller.h"

namespace {

// The last page that random edits aim at. It is small so that ranges often overlap, touch and
// split each other.
constexpr LONG kPages = 12;

// By page and feature. A page may have several inserts, whose order counts, but only one of everything else.
using PageModel = std::map<std::pair<LONG, DWORD>, std::string>;

// Writes a sheet as, for instance, `Blue punched 0;`. The semicolon ends each sheet, so several
// inserts on one page can simply be appended to one another.
std::string Sheet(WideView medium, bool punched, DWORD output = 0) {
    return platform::utf8(medium) + (punched ? " punched " : " whole ") + std::to_string(output) + ";";
}

// Keeps only what has a meaning for the output: the staple for stapler and bookmaker, the trim for
// the bookmaker, no jog for the top output. Whatever else was drawn or stored is ignored, so model
// and job compare equal on what counts.
std::string Finishing(DWORD output, DWORD staple, DWORD jog, DWORD trim) {
    const DWORD first = output == Destination::stapler || output == Destination::bookmaker ? staple : 0;
    const DWORD second = output == Destination::bookmaker ? trim : output == Destination::top ? 0 : jog;
    return std::to_string(output) + " " + std::to_string(first) + " " + std::to_string(second);
}

// Includes mode and pairing, so a shift that keeps its offsets but loses one of these after a save
// is noticed.
std::string Shift(const ShiftSetting& shift) {
    return testing::PrintToString(std::tuple(shift.offsets, shift.placementMode, shift.pairingFlag));
}

// Turns the ranges of a job into notes by page, so it doesn't matter how the job splits or joins
// them. Text is appended and not assigned: should two ranges of one feature overlap, the page
// would hold both texts and differ from the model.
PageModel Read(const TKV_Controller& job) {
    PageModel model;
    const auto note = [&](PageSpan pages, DWORD feature, const std::string& text) {
        EXPECT_LE(pages.firstPage, pages.lastPage);
        for (LONG page = pages.firstPage; page <= pages.lastPage; ++page)
            model[{page, feature}] += text;
    };
    for (LONG range = 0; range < job.getPageRangeCount(); ++range) {
        std::map<DWORD, DWORD> items;
        for (LONG index = 0; index < job.getPageRangeItemCount(range); ++index)
            items[job.getPageRangeItem(range, index).id] = job.getPageRangeItem(range, index).value;
        // The first item of a range names its feature and holds its main value; the others, such
        // as punching or stapling, are looked up by id. An item that is missing reads as 0 from
        // the map.
        const auto [feature, value] = job.getPageRangeItem(range, 0);
        std::string text = std::to_string(value);
        if (feature <= PageFeature::insertAfter)
            text = Sheet(job.getPageRangeSetting(range, 0).text, items[PageFeature::punch] != 0, value);
        if (feature == PageFeature::subset)
            text = Finishing(items[PageFeature::output], items[PageFeature::staple], items[PageFeature::jog],
                             items[PageFeature::trim]);
        note(job.getPageRange(range), feature, text);
    }
    // Shifts are in a list of their own and need a second pass.
    for (LONG range = 0; range < job.getShiftRangeCount(); ++range)
        note(job.getShiftRangeBounds(range), PageFeature::imageShift, Shift(job.getShiftSetting(range, 0).setting));
    return model;
}

// Splits at white space and drops the order but keeps repetitions, so a word that is lost or
// printed twice still shows.
std::multiset<std::string> Words(const std::string& text) {
    std::istringstream words(text);
    return {std::istream_iterator<std::string>(words), {}};
}

// Makes each random edit twice, once in the job and once in the model, after which the caller
// compares the two. It owns neither, nor the random numbers, so a new editor can be made for each
// step while the sequence goes on. The edits rely on pages that are drawn just before one of them
// is called.
class RandomEditor {
  public:
    RandomEditor(StartedController& job, PageModel& model, std::mt19937& random)
        : _job(job), _model(model), _random(random) {}

    void edit() {
        // Medium and mark are listed twice and so are drawn twice as often as the rest, each in
        // two of nine cases.
        makeOneOf({&RandomEditor::medium, &RandomEditor::medium, &RandomEditor::mediumOnSpans, &RandomEditor::mark,
                   &RandomEditor::mark, &RandomEditor::unmark, &RandomEditor::shift, &RandomEditor::subset,
                   &RandomEditor::insert});
    }
    void editSpans() {
        makeOneOf({&RandomEditor::insertOnSpans, &RandomEditor::markOnSpans, &RandomEditor::shiftOnSpans,
                   &RandomEditor::subsetOnSpans});
    }

  private:
    void makeOneOf(std::initializer_list<void (RandomEditor::*)()> edits) {
        // Few different ranges, so that many exceptions share their pages.
        const LONG first = oneOf<LONG>({1, 3, 3, 4, 7, 8});
        // The end is cut off at the last page: 8 with a length of 11 more gives 8..12.
        _pages = {first, std::min(kPages, first + oneOf<LONG>({0, 2, 2, 4, 11}))};
        std::invoke(oneOf(edits), this);
    }
    template <typename Choice>
    Choice oneOf(std::initializer_list<Choice> choices) {
        // The list must not be empty, since its size is the divisor.
        return choices.begin()[_random() % choices.size()];
    }
    DWORD anyMark() {
        return oneOf<DWORD>({PageFeature::plex, PageFeature::side, PageFeature::rotation, PageFeature::chapterStart});
    }
    // Replaces what the pages had, as suits features that a page has once. Inserts add to the
    // model's text instead.
    void expect(DWORD feature, const std::string& text) {
        for (LONG page = _pages.firstPage; page <= _pages.lastPage; ++page)
            _model[{page, feature}] = text;
    }
    // The drawn pages come third and may overlap the fixed spans or lie before them: 1..12 covers
    // the others, and 3..5 shares page 5 with 5..6. The calls on many spans thus get lists that
    // are neither sorted nor disjoint.
    std::vector<PageSpan> spans() const { return {{2, 2}, {5, 6}, _pages, {10, 10}}; }
    void expectOnSpans(DWORD feature, const std::string& text) {
        for (const PageSpan& pages : spans()) {
            // Moves the editor's own pages along and leaves them at page 10. The list in the loop
            // was built beforehand and is unaffected, but a caller should have used its drawn
            // pages by now.
            _pages = pages;
            expect(feature, text);
        }
        // An empty text stands for a feature that was removed. Reading the job gives no entry for
        // such a page, so the model must not keep one either.
        std::erase_if(_model, [](const auto& entry) { return entry.second.empty(); });
    }

    void medium() {
        const WideView name = oneOf<WideView>({u"Blue", u"Pink", u"Bond"});
        const bool punched = oneOf({false, true});
        _job.useMedium(_pages, name, punched);
        expect(PageFeature::medium, Sheet(name, punched));
    }
    void mediumOnSpans() {
        _job.setMediumOnSpans(spans(), u"Cover");
        expectOnSpans(PageFeature::medium, Sheet(u"Cover", false));  // which cannot be punched
    }
    // The call has no argument for punching. Blue is expected with holes because the job is
    // punched, and each sheet goes behind the inserts that its page already has.
    void insertOnSpans() {
        const std::vector<PageSpan> pages{{3, 3}, {8, 8}};
        _job.setInsertOnSpans(pages, PageFeature::insertBefore, u"Blue", Destination::top);
        for (const PageSpan& page : pages)
            _model[{page.firstPage, PageFeature::insertBefore}] += Sheet(u"Blue", true, Destination::top);
    }
    void markOnSpans() {
        const DWORD feature = anyMark(), value = oneOf<DWORD>({1, kUnset});
        std::vector<PageSpan> targets = spans();
        // The 200 copies repeat page 10, so the list grows from 4 spans to 204 while the expected
        // pages stay the same.
        if (oneOf({false, true})) targets.insert(targets.end(), 200, targets.back());  // too many to be set one by one
        const RangeItem layout[] = {{feature, value}};
        _job.setLayoutOnSpans(targets, layout);
        expectOnSpans(feature, value == kUnset ? "" : std::to_string(value));
    }
    void subsetOnSpans() {
        const DWORD output = oneOf<DWORD>({Destination::stapler, kUnset});
        const RangeItem items[] = {{PageFeature::staple, Staple::front}, {PageFeature::jog, Jog::none}};
        if (output == kUnset)
            _job.removeSubsetsFromSpans(spans());
        else
            _job.setSubsetOnSpans(spans(), output, items);
        // The trim is passed as 0 because it doesn't count for the stapler.
        expectOnSpans(PageFeature::subset, output == kUnset ? "" : Finishing(output, Staple::front, Jog::none, 0));
        EXPECT_EQ(_job.hasSubsetOnSpans(spans()), output != kUnset);
    }
    void shiftOnSpans() {
        const ShiftSetting setting{.offsets{36, 9, 36, 9}};
        _job.setShiftOnSpans(spans(), setting);
        expectOnSpans(PageFeature::imageShift, Shift(setting));
    }
    // Uses the first drawn page only. The sheet is appended, because a later insert at the same
    // place follows the earlier ones.
    void insert() {
        const DWORD where = oneOf<DWORD>({PageFeature::insertBefore, PageFeature::insertAfter});
        const WideView name = oneOf<WideView>({u"Tabs5", u"Cover"});
        const bool punched = oneOf({false, true});
        const DWORD output = oneOf<DWORD>({kUnset, Destination::top});
        _job.insert({_pages.firstPage, _pages.firstPage}, where, name, punched, output);
        _model[{_pages.firstPage, where}] += Sheet(name, punched, output);
    }
    void mark() {
        const DWORD feature = anyMark();
        // A chapter start is only switched on, while the other marks are tried with two values.
        const DWORD value = feature == PageFeature::chapterStart ? 1 : oneOf<DWORD>({1, 2});
        _job.setPageRangeValue(_pages, feature, value);
        expect(feature, std::to_string(value));
    }
    // Pages without the mark are included on purpose: removing what isn't there must change
    // nothing, in the job as in the model.
    void unmark() {
        const DWORD feature = anyMark();
        _job.removePageRangeFeature(_pages, feature, kUnset);
        for (LONG page = _pages.firstPage; page <= _pages.lastPage; ++page)
            _model.erase({page, feature});
    }
    void shift() {
        const float x = oneOf({-18.25f, 36.0f});
        const bool paired = oneOf({false, true});
        // An unpaired shift may still draw equal offsets for front and back. Its pairing can't be
        // told from the offsets then and has to survive a save by other means.
        const float backX = paired ? x : oneOf({x, 7.5f});
        const ShiftSetting setting{
            .pairingFlag = paired, .placementMode = oneOf<DWORD>({1, 2}), .offsets{x, 9, backX, 9}};
        _job.setShiftRange(_pages, setting);
        expect(PageFeature::imageShift, Shift(setting));
    }
    // Draws all the values before looking at the output, so each call takes the same number of
    // random values. Only items that suit the output are set, under the same conditions by which
    // the expected text keeps them.
    void subset() {
        const DWORD output = oneOf<DWORD>({1, 2, 3, 4}), staple = oneOf<DWORD>({Staple::none, Staple::front});
        const DWORD jog = oneOf<DWORD>({Jog::none, Jog::alternate}), trim = oneOf<DWORD>({Trim::on, Trim::off});
        const LONG range = _job.makeSubset(_pages, output);
        if (output == Destination::stapler || output == Destination::bookmaker)
            _job.setPageRangeItem(range, PageFeature::staple, staple);
        if (output == Destination::stapler || output == Destination::stacker)
            _job.setPageRangeItem(range, PageFeature::jog, jog);
        if (output == Destination::bookmaker) _job.setPageRangeItem(range, PageFeature::trim, trim);
        expect(PageFeature::subset, Finishing(output, staple, jog, trim));
    }

    StartedController& _job;
    PageModel& _model;
    std::mt19937& _random;
    // The pages of the current edit, without a useful value until an edit has been picked.
    PageSpan _pages;
};

TEST(RandomEdits, ChangeTheirOwnPagesOnlyAndOutliveTheController) {
    PrintShopMachine machine;
    for (unsigned seed = 0; seed < 60; ++seed) {
        SCOPED_TRACE(seed);
        // The seed fixes the whole sequence of edits, and the trace names it, so a failure can be
        // repeated.
        std::mt19937 random(seed);
        PageModel model;
        auto job = std::make_unique<StartedController>();
        // Without this the choice between punched and whole sheets would have no punched job to
        // refer to.
        job->set(Setting::punch, 3);
        for (int sitting = 0; sitting < 3; ++sitting) {
            for (int step = 0; step < 8; ++step) {
                RandomEditor(*job, model, random).edit();
                ASSERT_EQ(Read(*job), model) << "after edit " << step << " of sitting " << sitting;
            }
            // The old controller is saved before the assignment destroys it. The next sitting goes
            // on with a job that knows only what was saved, beside the same model.
            job = std::make_unique<StartedController>(job->save());
            ASSERT_EQ(Read(*job), model) << "after sitting " << sitting;
        }
        // Opening the sheet and closing it again changes at most the order of what the printer gets.
        ASSERT_EQ(Words(StartedController(job->save()).ticket()), Words(job->ticket()));
    }
}

// Mixes single edits with edits of many spans on one job, so each kind meets ranges left by the
// other. The save is checked once, at the end.
TEST(RandomEdits, OfManySpansAtOnceDoSoToo) {
    PrintShopMachine machine;
    for (unsigned seed = 0; seed < 60; ++seed) {
        SCOPED_TRACE(seed);
        std::mt19937 random(seed);
        PageModel model;
        StartedController job;
        job.set(Setting::punch, 3);
        for (int step = 0; step < 12; ++step) {
            RandomEditor(job, model, random).edit();
            RandomEditor(job, model, random).editSpans();
            ASSERT_EQ(Read(job), model) << "after step " << step;
        }
        ASSERT_EQ(Read(StartedController(job.save())), model);
    }
}

// One of the editor's Apply buttons: for all spans at once in one job, and span by span in the other.
void ApplyToBoth(StartedController& atOnce, StartedController& oneByOne, std::mt19937& random) {
    // Gives a number from 0 up to but not including the limit, which must be above 0.
    const auto below = [&](LONG limit) { return static_cast<LONG>(random() % limit); };
    std::vector<PageSpan> spans;
    // Spans are ascending and disjoint, but may touch, since the gap can be 0. Each has one to
    // five pages, and the last may pass the last page: one that starts at 12 can end at 16. The
    // list is never empty, as the first start is at most 6.
    for (LONG page = 1 + below(6); page <= kPages; page = spans.back().lastPage + 1 + below(5))
        spans.push_back({page, page + below(2) * below(5)});
    // Yields no value in about one of three cases, which stands for taking the mark away.
    const auto valueOrNone = [&](DWORD value) { return below(3) == 0 ? kUnset : value; };

    // Three of the seven draws fall through to the layout, the panel with the most combinations.
    if (const LONG panel = below(7); panel == 0) {
        const WideView medium = below(2) == 0 ? u"Blue" : u"Pink";
        atOnce.setMediumOnSpans(spans, medium);
        for (const PageSpan& pages : spans)
            oneByOne.useMedium(pages, medium);
    } else if (panel == 1) {
        // Counts on the feature for inserting after coming directly behind the one for inserting
        // before.
        const DWORD where = PageFeature::insertBefore + below(2);
        atOnce.setInsertOnSpans(spans, where, u"Cover", kUnset);
        for (const PageSpan& pages : spans)
            oneByOne.insert(pages, where, u"Cover");
    } else if (panel == 2) {
        const ShiftSetting shift{.offsets{9.0f * below(3), 9, 9, 9}};
        atOnce.setShiftOnSpans(spans, shift);
        for (const PageSpan& pages : spans)
            oneByOne.setShiftRange(pages, shift);
    } else if (panel == 3) {
        const RangeItem jog[] = {{PageFeature::jog, Jog::alternate}};
        atOnce.setSubsetOnSpans(spans, Destination::stacker, jog);
        for (const PageSpan& pages : spans)
            oneByOne.setPageRangeItem(oneByOne.makeSubset(pages, Destination::stacker), jog[0].id, jog[0].value);
    } else {
        // The braces evaluate their values from left to right, so a seed gives the same layout
        // each time. Both jobs then use this one array.
        const RangeItem layout[] = {{PageFeature::plex, valueOrNone(Sides::oneSided + below(2))},
                                    {PageFeature::side, valueOrNone(SheetSide::front)},
                                    {PageFeature::rotation, valueOrNone(Rotation::by180)},
                                    {PageFeature::chapterStart, valueOrNone(1)}};
        // Takes the four marks in one call, set and unset together. The other job needs a separate
        // call for each mark and span, and a removal where there is no value.
        atOnce.setLayoutOnSpans(spans, layout);
        for (const PageSpan& pages : spans)
            for (const auto& [id, value] : layout)
                if (value == kUnset)
                    oneByOne.removePageRangeFeature(pages, id, value);
                else
                    oneByOne.setPageRangeValue(pages, id, value);
    }
}

// Compares two jobs with each other instead of with a model. Each random value is drawn once and
// used for both, so they can differ only by the way the edits were made.
TEST(RandomEdits, OfManySpansAtOnceGiveTheSameJobAsOneByOne) {
    PrintShopMachine machine;
    for (unsigned seed = 0; seed < 100; ++seed) {
        SCOPED_TRACE(seed);
        std::mt19937 random(seed);
        StartedController atOnce, oneByOne;
        for (int step = 0; step < 10; ++step)
            ApplyToBoth(atOnce, oneByOne, random);
        // Both jobs are saved and reopened before their tickets are taken. The texts must then be
        // equal to the letter, order included.
        const std::string expected = StartedController(oneByOne.save()).ticket();
        ASSERT_EQ(StartedController(atOnce.save()).ticket(), expected);
    }
}

}  // namespace
