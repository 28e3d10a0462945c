// A user who sets up page exceptions as a string of bytes says, and knows for each page what the job is to do there.
// After each OK the printer's text has to say the same.
//
//     CarefulUser(bytes).work();  // throws BrokenRule
#pragma once

#include "ids/exceptions_page.h"
#include "ids/job_page.h"
#include "ui/restless/pages_in_job.h"
#include "ui/restless/whims.h"

// Plays random sessions on the Page exceptions page and checks the printed job against a model of
// its own. Each round may change the job's sides, applies a few exceptions to picked pages,
// presses OK, compares and reopens the same document, so settings pile up from round to round. The
// model in _pages follows what the dialog showed when a change was applied, not what was clicked,
// because choices can be refused or unavailable. For the comparison the model is turned into the
// words that PagesInJob reads from the job's text.
class CarefulUser {
  public:
    // The choice of the sample printer already draws from the whims, so _whims must be initialised
    // before _shop; the order of the members below sees to that.
    explicit CarefulUser(std::string_view bytes, std::FILE* diary = nullptr)
        : _whims(bytes), _shop({.sample = _whims.onceIn(4) ? "QIR-900-PCL" : "QIR-900"}, diary), _pages(kPages) {}

    // Until the bytes are used up. Returns the number of exceptions that were applied.
    int work() {
        // Asked only between rounds, so a round that has begun is still finished and compared when
        // the bytes run out in the middle of it.
        while (!_whims.areUsedUp()) {
            _setUpJob();
            // One to six exceptions, since below(6) gives 0 to 5.
            for (size_t count = 1 + _whims.below(6); count > 0; --count)
                _makeException();
            _take({"press", {"OK"}});
            _compare();
            // The document keeps its exceptions, which is why _pages is not reset here.
            _take({"reopen"});
        }
        return _applied;
    }

  private:
    static constexpr int kPages = 24;
    static constexpr const char* kUnknown = "?";  // a refusal leaves what was written before it

    struct Media {
        const char* name;
        bool isLarge;  // it lies the other way round in the printer
    };
    // The names serve as words to choose in the dialog and as the media names expected in the
    // job's text, so they have to fit both.
    static constexpr Media kMedia[] = {{"Blue", false}, {"Pink", false}, {"Legal", false}, {"Tabloid", true}};

    // The job itself: the sides of all pages that have none of their own.
    void _setUpJob() {
        if (!_whims.onceIn(3)) return;
        _take({"open", {"Job"}});
        const int sides = _whims.oneOf({IDC_JOB_SIMPLEX, IDC_JOB_DUPLEX, IDC_JOB_TUMBLE});
        _click(sides);
        // Reads back which button is checked instead of trusting the click: after a refusal the
        // job still has its former sides.
        for (const auto& [button, text] : {std::pair(IDC_JOB_SIMPLEX, "simplex"),
                                           {IDC_JOB_DUPLEX, "duplex(longedge)"},
                                           {IDC_JOB_TUMBLE, "duplex(shortedge)"}})
            if (_user().checked(button)) _jobSides = text;
    }

    void _makeException() {
        if (!_shop.shows("Page exceptions")) _take({"open", {"Page exceptions"}});
        const std::vector<int> pages = _pickPages();
        switch (_whims.below(5)) {
            case 0:
                return _useMedium(pages);
            case 1:
                return _insert(pages);
            case 2:
                return _layOut(pages);
            case 3:
                return _finish(pages);
            case 4:
                return _shift(pages);
        }
    }

    // Leaves new ranges alone in the list and picks them all, or some pages of one of them.
    std::vector<int> _pickPages() {
        if (_user().checked(IDC_EXC_ALL_RANGES)) _click(IDC_EXC_ALL_RANGES);
        // A range left over from before could be changed along with the new ones, while the model
        // would record only the pages returned here.
        while (!_user().items(IDC_EXC_RANGE_LIST).empty())
            _click(IDC_EXC_REMOVE_RANGE);

        std::vector<int> pages;
        std::string ranges;
        int first = 1 + static_cast<int>(_whims.below(12)), last = first;
        const bool isOneRange = _whims.onceIn(2);
        // Runs at least once, so there is always a range to type and the leading space can be cut
        // off below.
        do {
            last = std::min(kPages, first + static_cast<int>(_whims.below(6)));
            ranges += " " + std::to_string(first) + (last > first ? ".." + std::to_string(last) : "");
            for (int page = first; page <= last; ++page)
                pages.push_back(page);
            // At least one page stays free between two ranges, so they neither touch nor overlap.
            // After 3..5, a draw of 1 gives 5 + 2 + 1 = 8 as the next start.
            first = last + 2 + static_cast<int>(_whims.below(4));
        } while (!isOneRange && first <= kPages && _whims.onceIn(2));
        _take({"type", {"New ranges", ranges.substr(1) + "\n"}});
        // With several ranges, all of them are selected and every typed page counts. The choice of
        // odd or even pages below is for a single range.
        if (!isOneRange) {
            _click(IDC_EXC_ALL_RANGES);
            return pages;
        }
        const int choice = _whims.oneOf({IDC_EXC_ALL_PAGES, IDC_EXC_ODD_PAGES, IDC_EXC_EVEN_PAGES});
        if (_user().visible(choice) && _user().enabled(choice)) {
            _click(choice);
            // Drops the pages whose parity does not fit: of 3..6, odd pages leave 3 and 5, even
            // pages leave 4 and 6.
            if (choice != IDC_EXC_ALL_PAGES)
                std::erase_if(pages, [&](int page) { return (page % 2 == 1) != (choice == IDC_EXC_ODD_PAGES); });
        } else {
            _click(IDC_EXC_PAGE_1);
        }
        return pages;
    }

    // The panels

    void _useMedium(const std::vector<int>& pages) {
        _click(IDC_EXC_MEDIA_PANEL);
        const Media& medium = kMedia[_whims.below(std::size(kMedia))];
        _take({"choose", {"Medium", medium.name}});
        // Read before applying, and from the control rather than from medium.name, because the
        // choice itself may have been refused.
        const std::string shown = _user().text(IDC_EXC_MEDIUM);
        _set(pages, {{"medium", _apply(IDC_EXC_MEDIA_APPLY) ? shown : kUnknown}});
    }

    void _insert(const std::vector<int>& pages) {
        _click(IDC_EXC_INSERT_PANEL);
        const Media& medium = kMedia[_whims.below(std::size(kMedia))];
        _take({"choose", {"Medium", medium.name}});
        const bool isBefore = _whims.onceIn(2);
        _click(isBefore ? IDC_EXC_INSERT_BEFORE : IDC_EXC_INSERT_AFTER);
        const size_t output = _whims.below(4);
        _take({"choose", {"#" + std::to_string(IDC_EXC_INSERT_OUTPUT), "#" + std::to_string(output)}});
        // Indexed by the entry chosen in the output list; its first two entries are both expected
        // to deliver to the top tray.
        constexpr const char* kOutputs[] = {"top", "top", "stapler", "stacker"};
        const bool isApplied = _apply(IDC_EXC_MEDIA_APPLY);
        // A sheet before page 5 is the same as one after page 4, and that is how the job is read.
        // A sheet before page 1 would belong to page 0, which the model does not have, so it is
        // left out. Marks are appended, not replaced: two equal sheets after one page make "II",
        // as PagesInJob joins them.
        for (const int page : pages)
            if (const int after = isBefore ? page - 1 : page; after > 0)
                _page(after)[std::string("then ") + medium.name + " to " + kOutputs[output]] +=
                    isApplied ? "I" : kUnknown;
    }

    void _layOut(const std::vector<int>& pages) {
        _click(IDC_EXC_LAYOUT_PANEL);
        _click(_whims.oneOf({IDC_EXC_SIDES_AS_JOB, IDC_EXC_SIMPLEX, IDC_EXC_DUPLEX, IDC_EXC_TUMBLE}));
        _click(_whims.oneOf({IDC_EXC_SIDE_AS_JOB, IDC_EXC_SIDE_AS_JOB, IDC_EXC_FRONT_SIDE}));
        _click(_whims.oneOf({IDC_EXC_ROTATION_AS_JOB, IDC_EXC_ROTATION_180}));
        _click(_whims.oneOf({IDC_EXC_NO_CHAPTER, IDC_EXC_NO_CHAPTER, IDC_EXC_CHAPTER_START}));
        // Collected before applying. An "as job" choice matches none of the listed buttons and
        // gives an empty string, which wipes out what an earlier exception had set.
        const PageInJob choice = {{"sides", _checked({{IDC_EXC_SIMPLEX, "simplex"},
                                                      {IDC_EXC_DUPLEX, "duplex(longedge)"},
                                                      {IDC_EXC_TUMBLE, "duplex(shortedge)"}})},
                                  {"side", _checked({{IDC_EXC_FRONT_SIDE, "front"}})},
                                  {"rotation", _checked({{IDC_EXC_ROTATION_180, "180"}})},
                                  {"chapter", _checked({{IDC_EXC_CHAPTER_START, "starts"}})}};
        if (_apply(IDC_EXC_LAYOUT_APPLY)) _set(pages, choice);
    }

    void _finish(const std::vector<int>& pages) {
        _click(IDC_EXC_SUBSET_PANEL);
        if (!_user().checked(IDC_EXC_SUBSET)) _click(IDC_EXC_SUBSET);
        _click(_whims.oneOf({IDC_EXC_OUTPUT_AS_JOB, IDC_EXC_TOP_TRAY, IDC_EXC_STAPLER, IDC_EXC_STAPLER, IDC_EXC_STACKER,
                             IDC_EXC_BOOKMAKER}));
        _click(_whims.oneOf({IDC_EXC_STAPLE_NONE, IDC_EXC_STAPLE_FRONT, IDC_EXC_STAPLE_BACK, IDC_EXC_STAPLE_BOTH,
                             IDC_EXC_STAPLE_SADDLE}));
        if (_whims.onceIn(2)) _click(IDC_EXC_JOG);
        if (_whims.onceIn(2)) _click(IDC_EXC_TRIM);

        // Read from the buttons after all the clicks, because one choice can hide, disable or
        // refuse another.
        const std::string output = _checked({{IDC_EXC_TOP_TRAY, "top"},
                                             {IDC_EXC_STAPLER, "stapler"},
                                             {IDC_EXC_STACKER, "stacker"},
                                             {IDC_EXC_BOOKMAKER, "bookmaker"}});
        const std::string staple = _checked({{IDC_EXC_STAPLE_FRONT, "staple(front)"},
                                             {IDC_EXC_STAPLE_BACK, "staple(back)"},
                                             {IDC_EXC_STAPLE_BOTH, "staple(both)"},
                                             {IDC_EXC_STAPLE_SADDLE, "staple(saddle)"}});
        // The keys are the names under which PagesInJob files these settings. Fold has no button
        // here; it is expected to come with the saddle stitch.
        const PageInJob choice = {{"Output", output},
                                  {"Staple", staple},
                                  {"Jog", _checked({{IDC_EXC_JOG, "jog(alternate)"}})},
                                  {"Trim", _checked({{IDC_EXC_TRIM, "trim(on)"}})},
                                  {"Fold", staple == "staple(saddle)" ? "fold(saddle)" : ""}};
        if (_apply(IDC_EXC_SUBSET_APPLY)) _set(pages, choice);
    }

    void _shift(const std::vector<int>& pages) {
        _click(IDC_EXC_SHIFT_PANEL);
        if (!_user().checked(IDC_EXC_SHIFT)) _click(IDC_EXC_SHIFT);
        // Inches, portrait and a back that follows the front are fixed, because _placed computes
        // both sides from two numbers on that basis.
        _click(IDC_EXC_INCHES);
        _click(IDC_EXC_PORTRAIT);
        if (!_user().checked(IDC_EXC_BACK_AS_FRONT)) _click(IDC_EXC_BACK_AS_FRONT);
        const std::string x = _whims.oneOf<const char*>({"0", "0.25", "-0.5"}),
                          y = _whims.oneOf<const char*>({"0", "0.75"});
        _take({"type", {"#" + std::to_string(IDC_EXC_FRONT_X), x}});
        _take({"type", {"#" + std::to_string(IDC_EXC_FRONT_Y), y}});
        const bool isNone = x == "0" && y == "0", isForAllRanges = _user().checked(IDC_EXC_ALL_RANGES);
        if (!_apply(IDC_EXC_SHIFT_APPLY)) return;
        _set(pages, {{"shift", isNone ? "" : x + " " + y}});
        // Taking the shift away with all ranges selected is expected to clear it on every page of
        // the job, not just on the picked ones.
        if (isNone && isForAllRanges)
            for (PageInJob& page : _pages)
                page.erase("shift");
    }

    // What the job is to say

    void _compare() {
        std::vector<PageInJob> expected;
        for (int page = 1; page <= kPages; ++page)
            expected.push_back(_asPrinted(page));
        const std::vector<PageInJob> printed = PagesInJob(_shop.ticket(), kPages).pages();
        std::string differences;
        // A difference counts only if the page's output can carry out the setting and the expected
        // value is known. An unset value also agrees with a printed one that merely says "off".
        // All differences are gathered first, so one failure shows the whole picture.
        for (int page = 1; page <= kPages; ++page)
            for (const auto& [what, was] : _bothNames(expected[page - 1], printed[page - 1]))
                if (was.first != was.second && !(was.first.empty() && _isOff(was.second)) &&
                    _canDo(printed[page - 1], what) && was.first.find(kUnknown) == was.first.npos)
                    differences += "page " + std::to_string(page) + ", " + what + ": set \"" + was.first +
                                   "\", printed \"" + was.second + "\"\n";
        _shop.require(differences.empty(), differences + "\n" + _shop.ticket());
    }

    // The job may spell out a default that the model leaves empty: "staple(none)" means the same
    // as no entry.
    static bool _isOff(const std::string& word) {
        return word == "top" || word.ends_with("(none)") || word.ends_with("(off)");
    }

    // The printer may be told to staple while no sheets go to the stapler.
    static bool _canDo(const PageInJob& page, const std::string& what) {
        // Judged by the printed output, where no entry means the top tray. A printed
        // "staple(front)" is therefore ignored on a page that goes to "top".
        const auto found = page.find("Output");
        const std::string output = found == page.end() ? "top" : found->second;
        if (what == "Staple") return output == "stapler" || output == "bookmaker";
        if (what == "Jog") return output == "stapler" || output == "stacker";
        if (what == "Trim" || what == "Fold") return output == "bookmaker";
        return true;
    }

    // Looking up a missing key adds an empty entry to the page; that does no harm, as empty and
    // missing compare as equal.
    std::string _sidesOf(int page) { return _page(page)["sides"].empty() ? _jobSides : _page(page)["sides"]; }

    PageInJob _asPrinted(int page) {
        PageInJob result = _page(page);
        result["sides"] = _sidesOf(page);
        // With an unknown medium neither its sides nor the placing of the image can be foretold,
        // so both become unknown. Otherwise the sides of the medium are expected only on pages
        // with a medium of their own, and without the edge: "duplex(longedge)" becomes "duplex".
        if (result["medium"] == kUnknown)
            result["sides of the medium"] = result["shift"] = kUnknown;
        else if (!result["medium"].empty())
            result["sides of the medium"] = result["sides"].substr(0, 6) == "simple" ? "simplex" : "duplex";
        // Comes after the step above, which may have made the shift unknown; "?" holds no numbers
        // for _placed to read.
        if (!result["shift"].empty() && result["shift"] != kUnknown) result["shift"] = _placed(result["shift"], page);
        return result;
    }

    // Large sheets lie across the printer's path, and their image is turned with them.
    std::string _placed(const std::string& shift, int page) {
        struct Point {
            double x, y;
        };
        // One quarter takes (18, 54) to (54, -18), and two take it to (-18, -54).
        const auto turned = [](Point point, int quarters) {
            for (; quarters > 0; --quarters)
                point = {point.y, -point.x};
            return point;
        };
        // A page without a medium of its own is not found in the list and counts as not large.
        const auto medium = std::ranges::find(kMedia, _page(page)["medium"], &Media::name);
        const bool isLarge = medium != std::end(kMedia) && medium->isLarge;
        const bool isTumbled = _sidesOf(page) == "duplex(shortedge)";
        // Inches become points: "0.25 0.75" gives 18 and 54. The first stod stops at the space,
        // and the second skips it.
        const double x = std::stod(shift) * 72, y = std::stod(shift.substr(shift.find(' '))) * 72;
        const Point front = turned({x, y}, isLarge ? 1 : 0);
        // The back is mirrored in x before it is turned. For 18 and 54 that is (-18, 54) on an
        // ordinary sheet and (18, -54) when tumbled; a large sheet gives (-54, -18), or (54, 18)
        // when tumbled.
        const Point back = turned({-x, y}, isLarge ? (isTumbled ? 1 : 3) : (isTumbled ? 2 : 0));
        char text[128];
        // Adding 0.0 turns a negative zero, which mirroring and turning can produce, into a plain
        // one; otherwise "-0.00" would be compared with "0.00".
        std::snprintf(text, sizeof text, "frontX(%.2f) frontY(%.2f) backX(%.2f) backY(%.2f)", front.x + 0.0,
                      front.y + 0.0, back.x + 0.0, back.y + 0.0);
        return text;
    }

    static std::map<std::string, std::pair<std::string, std::string>> _bothNames(const PageInJob& expected,
                                                                                 const PageInJob& printed) {
        // Holds the names from either side, so a setting that only one of them has is compared
        // with an empty string instead of being overlooked.
        std::map<std::string, std::pair<std::string, std::string>> both;
        for (const auto& [what, value] : expected)
            both[what].first = value;
        for (const auto& [what, value] : printed)
            both[what].second = value;
        return both;
    }

    // Steps

    PageInJob& _page(int page) { return _pages[page - 1]; }

    void _set(const std::vector<int>& pages, const PageInJob& choice) {
        for (const int page : pages)
            for (const auto& [what, value] : choice)
                _page(page)[what] = value;
    }

    std::string _checked(std::initializer_list<std::pair<int, const char*>> buttons) const {
        // A button that is hidden or disabled does not count even if it is still checked. The
        // first match wins.
        for (const auto& [button, text] : buttons)
            if (_user().visible(button) && _user().enabled(button) && _user().checked(button)) return text;
        return "";
    }

    // A refusal leaves the choice as it was.
    void _take(const platform::Step& step) {
        // One step can bring up several messages in a row, so they are answered until none is
        // left.
        _shop.take(step);
        while (_user().isInterrupted())
            _shop.take({"answer", {"OK"}});
    }

    void _click(int button) {
        // A button that is out of reach is passed over in silence, so callers must read the result
        // back from the dialog.
        if (!_user().visible(button) || !_user().enabled(button)) return;
        _take({"click", {platform::wordFor(_user(), button)}});
    }

    // False after a refusal. Some panels confirm what they have done.
    bool _apply(int button) {
        if (!_user().visible(button) || !_user().enabled(button)) return false;
        // Goes to the shop directly, because _take would answer the message before it could be
        // read.
        _shop.take({"click", {platform::wordFor(_user(), button)}});
        if (_user().isInterrupted()) {
            const auto& labels = platform::windowOf(_user().window())->children;
            // Decided before OK is pressed, while the window with these labels is still open. A
            // label with this text marks a confirmation; any other message counts as a refusal.
            const bool confirms = std::ranges::any_of(
                labels, [](const auto& label) { return label->text.find(u"Page exceptions: ") != label->text.npos; });
            _take({"answer", {"OK"}});
            if (!confirms) return false;
        }
        ++_applied;
        return true;
    }

    // For looking only; whatever changes the dialog goes through _shop.take.
    const platform::User& _user() const { return _shop.user(); }

    Whims _whims;
    WatchedShop _shop;
    // Page 1 is at index 0; _page does the conversion.
    std::vector<PageInJob> _pages;
    std::string _jobSides = "simplex";
    int _applied = 0;
};
