// The user's life, and the dialogs that come to the front.
#include "testing/user.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "propertysheets/sheet_window.h"
#include "testing/user/program.h"
#include "testing/user/screen.h"
#include "windows/keyboard.h"
#include "windows/messages.h"

namespace platform {

User::User() : _program(std::make_unique<Program>()) {}

User::~User() {
    // Aborts because a destructor cannot well report by throwing. This is skipped for a dialog
    // that front has already reported, and while an exception unwinds the stack, so that the first
    // failure remains the one that is seen.
    if (isInterrupted() && window() != _reported && !std::uncaught_exceptions()) {
        std::fprintf(stderr, "platform: nobody has answered the dialog %s", screen().c_str());
        std::abort();
    }
    cancelAll();
}

// The focus is not given back: a page might answer that with the same dialog again.
User& User::cancelAll() {
    HWND asked = nullptr;
    while (const HWND dialog = window()) {
        windowOf(dialog)->dialog.focusBefore = nullptr;
        // Escape is tried first. If the same dialog is still in front on the next round, EndDialog
        // closes it; otherwise one that ignores Escape would keep the loop going.
        const bool hasRefused = std::exchange(asked, dialog) == dialog;
        input([dialog, hasRefused] { hasRefused ? void(EndDialog(dialog, 0)) : pressKey(dialog, VK_ESCAPE); });
    }
    return *this;
}

User& User::run(std::function<void()> code) {
    // Called only for its check, which fails on an unexpected dialog. With nothing open the code
    // still runs, as it may be what opens the first sheet.
    if (isOpen()) front();
    input(std::move(code));
    return *this;
}

bool User::input(std::function<void()> action) {
    const HWND before = window();
    _program->give(std::move(action));
    return window() == before;
}

HWND User::window() const { return _program->dialogInFront(); }

bool User::isOpen() const { return window() != nullptr; }

bool User::isInterrupted() const { return isOpen() && !_noticed.contains(window()) && !isSheet(*windowOf(window())); }

std::shared_ptr<Window> User::front() const {
    if (!isOpen()) throw StepFailed("no sheet and no dialog is open");
    const auto dialog = windowOf(window());
    if (!isInterrupted()) return dialog;
    // Noted before the failure is raised, so that the destructor does not abort over the same
    // dialog.
    _reported = window();
    Screen(dialog).fail("a dialog has opened that nobody expects");
}

std::shared_ptr<Window> User::noticeDialog() {
    // Must come before front, which would otherwise report this dialog as unexpected. With nothing
    // open, front throws.
    _noticed.insert(window());
    const auto dialog = front();
    if (isSheet(*dialog)) Screen(dialog).fail("no dialog has opened");
    return dialog;
}

User& User::in(const Name& name) {
    const auto dialog = noticeDialog();
    const std::string title = shownText(*dialog);
    // A name with a number is compared with the template's id alone; the title counts only for a
    // name without one.
    if (name.number ? dialog->dialog.templateId != *name.number : title != name.text && !isCalled(title, name.text))
        Screen(dialog).fail("the dialog is not " + name.quoted());
    return *this;
}

std::string User::message() {
    std::string lines;
    for (const auto& control : Screen(noticeDialog()).visibleControls()) {
        const bool tellsSomething =
            kindOf(*control) == kLabels || (kindOf(*control) == kEdits && control->has(ES_READONLY));
        if (tellsSomething && !control->text.empty()) lines += (lines.empty() ? "" : "\n") + shownText(*control);
    }
    return lines;
}

User& User::answer(const Name& button) {
    noticeDialog();
    return press(button);
}

std::string User::dismiss() {
    // Reads the text while the dialog is still there. It also marks the dialog as noticed, without
    // which front would fail on the next line.
    const std::string text = message();
    const auto dialog = front();
    std::vector<Screen::Control> buttons = Screen(dialog).visibleControls();
    std::erase_if(buttons, [](const auto& control) { return kindOf(*control) != kPushButtons; });
    // A lone push button is pressed whatever its id; with none or several the default button is.
    // Another dialog may come to the front afterwards, but this one must not stay there.
    press(buttons.size() == 1 ? buttons.front()->id : dialog->dialog.defaultButton);
    if (window() == dialog->handle) Screen(dialog).fail("the dialog has not closed");
    return text;
}

User& User::chooseFile(std::string_view path) {
    noticeDialog();
    return paste("File name", path).press(IDOK);
}

User& User::wait() {
    using namespace std::chrono_literals;
    while (isOpen()) {
        // Built anew in each round, because the dialog in front may have changed. One without an
        // enabled button is marked as noticed and waited for; the first enabled button ends the
        // wait.
        const Screen screen(windowOf(window()));
        const auto isUsable = [](const auto& control) { return (kindOf(*control) & kButtons) && control->enabled(); };
        if (std::ranges::any_of(screen.visibleControls(), isUsable)) break;
        _noticed.insert(window());
        if (!waitForPostedMessage(30s)) screen.fail("nothing has happened for half a minute");
        input([] {});
    }
    return *this;
}

}  // namespace platform
