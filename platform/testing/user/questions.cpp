// What the user sees.
#include "drawing/icons.h"
#include "pictures/picture.h"
#include "propertysheets/sheet_window.h"
#include "testing/layout.h"
#include "testing/user.h"
#include "testing/user/screen.h"
#include "text/utf8.h"

namespace platform {
namespace {

// An edit has the name of its label, and sometimes that of the check box before it.
constexpr Screen::Preference kAnyControl = {kButtons, kFields, kScrollBars, kLabels | kGroupBoxes};
// Fields come before labels, so that the name of a labelled edit gives what the edit holds and not
// the label's own text.
constexpr Screen::Preference kAnyText = {kFields, kLabels, kButtons, kGroupBoxes};

Screen::Control tabsOf(const Screen::Control& sheet) {
    if (!isSheet(*sheet)) Screen(sheet).fail("a dialog has no pages");
    return windowOf(GetDlgItem(sheet->handle, kSheetTabs));
}

}  // namespace

std::string User::title() const { return isOpen() ? utf8(windowOf(window())->text) : ""; }

std::vector<std::string> User::pages() const { return shownItems(*tabsOf(front())); }

// The selection is an index into the tab texts; at() throws if no tab is selected.
std::string User::page() const { return pages().at(tabsOf(front())->list.selection); }

std::string User::text(const Name& control) const { return shownText(*Screen(front()).see(control, kAnyText)); }

bool User::checked(const Name& name) const {
    const auto button = Screen(front()).see(name, {kButtons});
    return button->checked || button->pushed;
}

bool User::enabled(const Name& control) const { return Screen(front()).see(control, kAnyControl)->enabled(); }

// An id that the dialog lacks is a mistake; a name that nothing shows is just not visible.
bool User::visible(const Name& name) const {
    // By number, control() fails if there is none, but finds a hidden one. By text, lookFor()
    // passes over hidden controls and returns null, which counts as not visible.
    const auto found = name.number ? windowOf(control(name)) : Screen(front()).lookFor(name, kAnyControl);
    return found && found->visible();
}

bool User::focused(const Name& control) const {
    // GetFocus() knows only the windows of the calling thread, which is enough because the program
    // runs on the user's thread.
    return Screen(front()).see(control, kAnyControl)->handle == GetFocus();
}

int User::icon(const Name& control) const { return iconId(Screen(front()).see(control, {kButtons, kLabels})->icon); }

std::vector<std::string> User::items(const Name& list) const {
    return shownItems(*Screen(front()).see(list, {kLists}));
}

std::vector<std::string> User::columns(const Name& name) const {
    // Only a list view is accepted, since the titles come from its table; any other kind of
    // control fails the step.
    const auto view = Screen(front()).see(name, {kListViews});
    std::vector<std::string> titles;
    for (const TableState::Column& column : view->table.columns)
        titles.push_back(utf8(column.title));
    return titles;
}

std::string User::screen() const { return isOpen() ? Screen(windowOf(window())).describe() : ""; }

// The try block spans the whole function, so that a picture that cannot be saved counts as a
// failed step. Exceptions not derived from runtime_error pass through unchanged.
User& User::picture(const std::filesystem::path& file, int scale) try {
    savePicture(window(), file, scale);
    return *this;
} catch (const std::runtime_error& failure) {
    throw StepFailed(failure.what());
}

std::string User::layoutFaults(const std::set<int>& unlabelled) const {
    return platform::layoutFaults(window(), unlabelled);
}

HWND User::pageWindow() const {
    const auto sheet = front();
    // A plain dialog has no visible page, so this fails there and does not return the dialog
    // itself.
    const Window* const page = visiblePage(*sheet);
    if (!page) Screen(sheet).fail("a dialog has no pages");
    return page->handle;
}

HWND User::control(const Name& name) const {
    const Screen screen(front());
    // lookFor() is used and not see(), so a control given by its id is found even when it is
    // hidden or disabled. That is what visible() relies on.
    const auto found = screen.lookFor(name, kAnyControl);
    if (!found) screen.fail("there is no control " + name.quoted());
    return found->handle;
}

}  // namespace platform
