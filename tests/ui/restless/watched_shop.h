// A sample printer on a fresh computer, a user in front of its document sheet, and the rules that hold whatever that
// user does. A step that breaks one throws BrokenRule, which tells the whole story in driverhost's words.
//
//     WatchedShop shop({.sample = "QIR-900-PCL"});
//     for (const Step& step : parseSteps({"type", "Copies", "12", "open", "Summary and templates", "press", "OK",
//     "reopen"}))
//         shop.take(step);
//
// Whenever the sheet closes, a job is printed. The rules:
//   - After that no window, drawing object, printer handle or COM object is left, whatever has failed.
//   - While nothing fails, the sheet opens, OK ends as OK, and the job has its comment block.
//   - While nothing fails, the summary stays the same through looking at pages, Apply, OK and opening the sheet again.
#pragma once

#include <algorithm>
#include <cstdio>
#include <iterator>
#include <sstream>

#include "config/store/printer_access.h"
#include "files/path.h"
#include "host/render_module.h"
#include "ids/summary_page.h"
#include "propertysheets/sheet_window.h"
#include "spooler/impersonation.h"
#include "testing/driver_files.h"
#include "testing/machine.h"
#include "testing/steps.h"

struct BrokenRule : std::logic_error {
    using logic_error::logic_error;
};

struct ShopSetup {
    std::string sample = "QIR-900";
    std::vector<std::string> units = {};  // "+FoldUnit", "-DuplexUnit"
    bool isShared = false;
    bool isRestricted = false;  // the user may not change the printer, so a document's settings go into a ticket
    bool isGerman = false;      // millimetres, and a decimal comma

    std::string words() const {
        std::string text = sample;
        for (const std::string& unit : units)
            text += " " + unit;
        return text + (isShared ? ", shared" : "") + (isRestricted ? ", restricted user" : "") +
               (isGerman ? ", German" : "");
    }
};

class WatchedShop {
  public:
    // With a file, the story also goes there as it happens: a crash leaves no time to tell it.
    explicit WatchedShop(const ShopSetup& setup, std::FILE* diary = nullptr) : _setup(setup), _diary(diary) {
        _install();
        _tell("# " + setup.words() + "\ndriverhost --printer " + setup.sample + " preferences");
        _user.openPreferences(setup.sample);
    }
    ~WatchedShop() {
        _machine.failNothing();
        _user.cancelAll();
        _tell("\n");
    }

    void take(const platform::Step& step) {
        _tell(" \\\n    " + step.words());
        _machine.setClock(platform::now() + std::chrono::milliseconds(1013));  // tickets and overlays are named by it
        if (_isOneOf(step, {"fail", "fail-once", "fill-disk"})) _isFailing = true;
        if (step.verb == "recover") _isFailing = false;
        if (_isFailing) _summary.reset();
        if (showsSheet()) {  // what is done in a dialog belongs to the step that has opened it
            if (!_isOneOf(step, {"open", "focus", "right-click", "press"})) _summary.reset();
            _isAccepting = step.verb == "press" && step.arguments[0] == "OK";
        }
        if (shows("Image") && _mayGiveThirdDecimal(step)) _hasThirdDecimal = true;

        const bool wasOpen = _user.isOpen();
        if (step.verb == "reopen")
            _reopen();
        else
            platform::take(_user, step);
        if (wasOpen && !_user.isOpen()) _onClosed();
        if (shows("Summary and templates")) _compareSummary();
    }

    void require(bool rule, const std::string& otherwise) const {
        if (!rule) throw BrokenRule(otherwise + "\n\n" + _story + "\n");
    }

    platform::Machine& machine() { return _machine; }
    const platform::User& user() const { return _user; }
    bool isFailing() const { return _isFailing; }
    const std::string& ticket() const { return _ticket; }  // of the last job
    bool showsSheet() const { return _user.isOpen() && platform::isSheet(*platform::windowOf(_user.window())); }
    bool shows(std::string_view page) const { return showsSheet() && _user.page() == page; }

  private:
    using Rows = std::vector<std::string>;

    // The module is linked, not copied: it is large, and a fuzzer has to meet the same one with every input.
    void _install() {
        using namespace std::chrono;
        _machine.setClock(sys_days(2024y / March / 5) + 10h);
        if (_setup.isGerman) _machine.setLanguage(0x0407);

        platform::Printer printer = platform::samplePrinter(_setup.sample);
        printer.shareName = _setup.isShared ? "Hall 2" : "";
        printer.readOnly = _setup.isRestricted;
        std::erase_if(printer.files, [](const platform::DriverFile& file) { return file.name == "qirui.dll"; });
        _machine.install(printer);
        const std::string module = printer.folder + "\\qirui.dll";
        create_symlink(platform::builtDriver() / "qirui.dll", platform::realPath(platform::wide(module)).path);
        _module.emplace(module);

        const std::u16string ini = platform::wide(printer.folder + "\\" + _setup.sample + ".INI");
        for (const std::string& unit : _setup.units)
            WritePrivateProfileStringW(u"InstallableOptions", platform::wide(unit.substr(1)).c_str(),
                                       unit.starts_with('+') ? u"1" : u"0", ini.c_str());

        std::u16string name = platform::wide(printer.name);
        {
            const platform::SpoolerRights rights;
            _module->find<decltype(DrvPrinterEvent)>("DrvPrinterEvent")(name.data(), PRINTER_EVENT_INITIALIZE, 0, 0);
        }
        HANDLE handle = nullptr;
        OpenPrinterW(name.data(), &handle, nullptr);
        _printer.reset(handle);
        RenderModule(*_module, handle).serveDeviceContexts();
    }

    static bool _isOneOf(const platform::Step& step, std::initializer_list<std::string_view> verbs) {
        return std::ranges::count(verbs, step.verb) != 0;
    }

    void _tell(const std::string& words) {
        _story += words;
        if (_diary) std::fputs(words.c_str(), _diary);
    }

    // Opening and closing

    void _reopen() try {
        _hasOpenedFailing = _isFailing;
        _isAccepting = false;
        _user.openPreferences(_setup.sample, {.settings = &_settings.pub});
    } catch (const platform::StepFailed& refusal) {
        require(_isFailing, refusal.what());
        _requireNothingLeft();
    }

    void _onClosed() {
        if (_isAccepting && !_isFailing) require(_user.result() == CPSUI_OK, "OK has ended as Cancel");
        if (!_isAccepting) _summary.reset();
        _settings = _user.settings<DriverDevmode>();
        _print();
        _requireNothingLeft();
    }

    void _print() try {
        constexpr DWORD kRoom = 80000;          // for any text at the first call
        const int sheets = _isFailing ? 0 : 1;  // after a refused sheet nobody would end the job
        _ticket = RenderModule(*_module, _printer.get(), kRoom).print(_settings, u"Menu", sheets).start;
        const bool getsComments = _setup.sample != "QIR-900-Raster";  // which has parameters for its render module
        for (const std::string line : {"%%StartWTNComments", "%%EndWTNComments"})
            if (getsComments && !_isFailing) require(_ticket.find(line) != _ticket.npos, "the job has no " + line);
    } catch (const std::runtime_error& refusal) {
        require(_isFailing, refusal.what());
    }

    void _requireNothingLeft() const {
        require(_machine.windows() == 0, "a window is left");
        require(_machine.drawingObjects() == 0, "a drawing object is left");
        require(_machine.openPrinters() == 1, "a printer handle is left");
        require(_machine.comObjects() == 0, "a COM object is left");
    }

    // The summary

    // A sheet that has opened while calls were failing may lack the saved settings, and then must not replace them.
    void _compareSummary() {
        if (_isFailing || _hasOpenedFailing) return;
        const Rows rows = _user.items(IDC_SUMMARY_LIST);
        const auto isSame = [this](const std::string& before, const std::string& now) {
            return before == now || (_hasThirdDecimal && _differInRounding(before, now));
        };
        if (_summary && !std::ranges::equal(*_summary, rows, isSame))
            require(false, "the summary has changed:\n" + _differences(*_summary, rows));
        _summary = rows;
    }

    static std::string _differences(const Rows& before, const Rows& now) {
        const auto [one, other] = std::ranges::mismatch(before, now);
        const auto [oneEnd, otherEnd] =
            std::mismatch(before.rbegin(), std::reverse_iterator(one), now.rbegin(), std::reverse_iterator(other));
        std::string lines;
        std::for_each(one, oneEnd.base(), [&](const std::string& row) { lines += "- " + row + "\n"; });
        std::for_each(other, otherEnd.base(), [&](const std::string& row) { lines += "+ " + row + "\n"; });
        return lines;
    }

    // The image page takes a length with three decimals, but shows two, and settings files hold hundredths of a point.
    // So such a length may be rounded the other way the next time.
    static bool _mayGiveThirdDecimal(const platform::Step& step) {
        if (!_isOneOf(step, {"type", "paste"})) return step.verb == "append";
        const size_t mark = step.arguments[1].find_first_of(".,");
        return mark != std::string::npos && mark + 3 < step.arguments[1].size();
    }

    static bool _differInRounding(const std::string& before, const std::string& now) {
        if (!before.starts_with("    Image shift (") && !before.starts_with("    Edge erase (")) return false;
        std::istringstream words(before), others(now);
        const auto isNear = [](const std::string& word, const std::string& other) {
            const bool areLengths = word.find('.') != word.npos && other.find('.') != other.npos;
            return word == other || (areLengths && std::abs(std::stod(word) - std::stod(other)) < 0.015);
        };
        using Word = std::istream_iterator<std::string>;
        return std::equal(Word(words), Word(), Word(others), Word(), isNear);
    }

    const ShopSetup _setup;
    std::FILE* const _diary;
    std::string _story;

    platform::Machine _machine;
    std::optional<platform::LoadedLibrary> _module;
    PrinterHandle _printer;
    platform::User _user;

    DriverDevmode _settings = {};  // the document's, once the sheet has closed
    std::string _ticket;
    std::optional<Rows> _summary;  // as last seen, while the user has changed nothing since
    bool _isAccepting = false;
    bool _isFailing = false;
    bool _hasOpenedFailing = false;
    bool _hasThirdDecimal = false;
};
