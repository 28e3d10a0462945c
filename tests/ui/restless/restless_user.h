// A user who does on the document sheet whatever a string of bytes says, in a WatchedShop that those bytes choose too.
// The same bytes give the same steps.
//
//     RestlessUser(bytes).walk();  // throws BrokenRule
#pragma once

#include "engine/media/catalogue_files.h"
#include "ids/exceptions_page.h"
#include "ids/job_page.h"
#include "ui/restless/whims.h"

class RestlessUser {
  public:
    explicit RestlessUser(std::string_view bytes, std::FILE* diary = nullptr)
        : _whims(bytes), _shop(_whims.setup(), diary) {
        _stock();
    }

    // Until the bytes are used up. Returns the number of steps.
    int walk() {
        while (!_whims.areUsedUp())
            _move();
        if (_shop.isFailing()) _take({"recover"});
        _accept();
        return _steps;
    }

  private:
    static constexpr const char* kExceptions = "Page exceptions";

    // Files to come upon. The catalogues are protected, or a template might be saved over the one in use.
    void _stock() {
        const auto write = [&](const std::string& name, const std::string& media) {
            const std::string path = "C:\\Shop\\" + name;
            _shop.machine().write(path + ".def", CatalogueFile(kSizeLines)).write(path + ".cat", CatalogueFile(media));
            SetFileAttributesW(platform::wide(path + ".cat").c_str(), FILE_ATTRIBUTE_READONLY);
        };
        write("Few", "Few:Blue\nBlue:1:75:blue:plain:1:0:0\nA4:2:80:white:plain:2:0:1\n");
        write("Many",
              "Many:A4\nA4:2:80:white:plain:2:0:1\nLetterhead:1:90:white:bond:2:0:1\nBlue card:3:200:blue:card:2:0:0\n"
              "Pink:1:75:pink:plain:2:0:1\nPhoto:1:180:*:glossy:0:0:0\n");
        _shop.machine().write("C:\\Shop\\Notes.txt", "%%Shop: notes\r\n");
    }

    void _move() {
        if (_shop.isFailing() && _whims.onceIn(12)) return _take({"recover"});
        if (_whims.onceIn(80)) return _take(_whims.failure());
        if (!_user().isOpen()) return _take({"reopen"});
        if (_shop.showsSheet() && _whims.onceIn(_shop.isFailing() ? 12 : 80)) return _acceptAndGoOn();
        if (_shop.showsSheet() && _whims.onceIn(_shop.shows(kExceptions) ? 4 : 64)) return _makeException();
        if (_shop.showsSheet() && _whims.onceIn(200)) return _makeBooklet();
        _takeAnyStep();
    }

    // A look at the summary and at some other pages, OK, and the summary once more.
    void _accept() {
        if (!_user().isOpen()) _take({"reopen"});
        _visit("Summary and templates");
        while (_whims.onceIn(2))
            _visitAnyPage();
        if (_shop.showsSheet()) _take({"press", {"OK"}});
        _leaveDialogs();
        if (!_user().isOpen()) _take({"reopen"});
        _visit("Summary and templates");
    }

    void _acceptAndGoOn() {
        _accept();
        _visitAnyPage();
    }

    // A range, pages of it, a panel, choices there, and Apply. Chance alone seldom finds this order.
    void _makeException() {
        if (!_visit(kExceptions)) return;
        if (_isOffered(IDC_EXC_RANGE_TEXT) && (_user().items(IDC_EXC_RANGE_LIST).empty() || _whims.onceIn(4)))
            _take({"type", {"New ranges", _whims.range() + "\n"}});
        if (_isOffered(IDC_EXC_RANGE_LIST) && !_user().items(IDC_EXC_RANGE_LIST).empty()) {
            const std::vector<std::string> ranges = _user().items(IDC_EXC_RANGE_LIST);
            _take({"choose", {"Ranges", ranges[_whims.below(ranges.size())]}});
        }
        _click(_whims.oneOf({IDC_EXC_ALL_PAGES, IDC_EXC_ALL_PAGES, IDC_EXC_ODD_PAGES, IDC_EXC_ALL_RANGES,
                             IDC_EXC_PAGE_1, IDC_EXC_PAGE_1, IDC_EXC_PAGE_2, IDC_EXC_PAGE_4}));
        _click(_whims.oneOf({IDC_EXC_MEDIA_PANEL, IDC_EXC_INSERT_PANEL, IDC_EXC_SUBSET_PANEL, IDC_EXC_LAYOUT_PANEL,
                             IDC_EXC_SHIFT_PANEL, IDC_EXC_SUMMARY_PANEL}));
        for (const int box : {IDC_EXC_SUBSET, IDC_EXC_SHIFT})
            if (_isOffered(box) && !_user().checked(box)) _click(box);
        for (size_t count = 1 + _whims.below(5); count > 0 && _shop.shows(kExceptions); --count) {
            _takeAnyStep(IDC_EXC_SUMMARY_PANEL);
            _leaveDialogs();
        }
        _click("Apply to pages");
    }

    // The rules allow one only with the bookmaker, which is on another page.
    void _makeBooklet() {
        if (_visit("Finishing")) _click("Bookmaker");
        if (!_visit("Job")) return;
        _click("Booklet");
        if (_isOffered(IDC_JOB_BOOKLET_PAGES)) _take({"paste", {"Pages per booklet", _whims.text()}});
    }

    // Single steps

    void _take(const platform::Step& step) {
        ++_steps;
        _shop.take(step);
        if (_shop.shows(kExceptions)) _dropEndlessPicks();
    }

    void _takeAnyStep(int afterControl = 0) {
        const platform::Choices choices = {.pick = [this](size_t limit) { return _whims.below(limit); },
                                           .text = [this](int edit) { return _textFor(edit); },
                                           .path = [this] { return "C:\\Shop\\" + _whims.fileName(); }};
        _take(anyStep(_user(), choices, afterControl));
    }

    std::string _textFor(int edit) {
        if (edit == IDC_EXC_GO_TO_PAGE && !_whims.onceIn(4)) return std::to_string(_whims.below(40)) + "\n";
        if (edit != IDC_EXC_RANGE_TEXT || _whims.onceIn(4)) return _whims.text();
        std::string ranges = _whims.range();
        while (_whims.onceIn(3))
            ranges += " " + _whims.range();
        return _whims.onceIn(4) ? ranges : ranges + "\n";
    }

    // Every odd or even page becomes an exception of its own. Thousands of them take minutes under the sanitizers, and
    // their comment block is longer than the printer takes.
    void _dropEndlessPicks() {
        int first = 0, last = 0;
        std::sscanf(_user().text(IDC_EXC_RANGE_LIST).c_str(), "%d..%d", &first, &last);
        for (const int box : {IDC_EXC_ODD_PAGES, IDC_EXC_EVEN_PAGES})
            if (last - first > 100 && _user().checked(box)) _click(box);
    }

    void _click(const platform::Name& button) {
        if (!_isOffered(button)) return;
        _take({"click", {button.number ? platform::wordFor(_user(), *button.number) : button.text}});
        _leaveDialogs();
    }

    void _visitAnyPage() {
        const std::vector<std::string> pages = _shop.showsSheet() ? _user().pages() : std::vector<std::string>();
        if (!pages.empty()) _visit(pages[_whims.below(pages.size())]);
    }

    // False when the sheet is closed, or a message has kept the user on the page before.
    bool _visit(const std::string& page) {
        _leaveDialogs();
        if (_shop.showsSheet() && !_shop.shows(page)) _take({"open", {page}});
        _leaveDialogs();
        return _shop.shows(page);
    }

    void _leaveDialogs() {
        for (int count = 0; _user().isOpen() && !_shop.showsSheet(); ++count) {
            _shop.require(count < 40, "there is no way out of the dialogs");
            _take(_user().isInterrupted() ? anyStep(_user(), {}) : platform::Step{"key", {"esc"}});
        }
    }

    // What the user sees

    const platform::User& _user() const { return _shop.user(); }
    bool _isOffered(const platform::Name& control) const {
        return _shop.showsSheet() && _user().visible(control) && _user().enabled(control);
    }

    Whims _whims;
    WatchedShop _shop;
    int _steps = 0;
};
