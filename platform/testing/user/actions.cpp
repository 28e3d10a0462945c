// What the user does with keyboard and mouse. An input may outlive the call that gave it, so it holds copies.
#include "propertysheets/sheet_window.h"
#include "testing/user.h"
#include "testing/user/screen.h"
#include "text/utf8.h"
#include "windows/controls/controls.h"
#include "windows/keyboard.h"

namespace platform {
namespace {

// The steps that change an edit start here, so a read-only one fails before the focus moves.
Screen::Control writableEdit(const Screen& screen, const Name& name) {
    const Screen::Control edit = screen.reach(name, {kEdits});
    if (edit->has(ES_READONLY)) screen.fail(name.quoted() + " is read-only");
    return edit;
}

// A label is a place on its page, whether it is hidden or not.
Screen::Control placeOrControl(const Screen& screen, const Name& name, Screen::Preference kinds) {
    const Screen::Control control = screen.lookFor(name, kinds);
    // When lookFor() finds nothing, or something other than a label, reach() decides.
    return control && kindOf(*control) == kLabels ? control : screen.reach(name, kinds);
}

// The end -1 means the end of the text: from 0 everything is selected, and from the text's length
// the caret stands behind the last character.
void selectText(const Window& edit, int from) { SendMessageW(edit.handle, EM_SETSEL, from, -1); }

void clickInList(Window& list, int index) {
    // The false means without Ctrl, so the row replaces the selection; chooseAlso() passes true.
    if (list.is(WindowClass::listView))
        clickRow(list, index, false);
    else
        clickItem(list, index);
}

}  // namespace

// False: the control that lost the focus has opened a dialog, or has put this one out of reach.
bool User::moveFocus(const Window& control) {
    // A scroll bar without WS_TABSTOP is used without taking the focus from the control that has
    // it.
    const bool takesFocus = !control.is(WindowClass::scrollBar) || control.has(WS_TABSTOP);
    if (takesFocus && !input([handle = control.handle] { SetFocus(handle); })) return false;
    // Asked after the focus has moved, because the program's reaction to that may have hidden or
    // disabled the control.
    return control.visible() && control.enabled();
}

User& User::open(const Name& page) {
    const auto sheet = front();
    const std::vector<std::string> titles = pages();
    for (int index = 0; index < std::ssize(titles); ++index) {
        const auto tabs = windowOf(GetDlgItem(sheet->handle, kSheetTabs));
        // A name with a number is compared with the index alone, any other with the title.
        if (page.number ? *page.number != index : !isCalled(titles[index], page.text)) continue;
        // The page in front needs no click. Otherwise the focus goes to the tabs first, and if
        // that opens a dialog, the page is not changed.
        if (index != tabs->list.selection && moveFocus(*tabs)) input([sheet, index] { clickTab(*sheet, index); });
        return *this;
    }
    Screen(sheet).fail("there is no page " + page.quoted());
}

User& User::clickOn(const Screen::Control& control) {
    // Labels get no BM_CLICK; mouse messages go to the window they lie on.
    if (kindOf(*control) == kLabels) return useMouse(*control, {WM_LBUTTONDOWN, WM_LBUTTONUP});
    // The input holds the shared pointer, so the control outlives this call if the input does.
    if (moveFocus(*control)) input([control] { SendMessageW(control->handle, BM_CLICK, 0, 0); });
    return *this;
}

User& User::click(const Name& button) { return clickOn(placeOrControl(Screen(front()), button, {kButtons, kLabels})); }

User& User::press(const Name& button) { return clickOn(Screen(front(), true).reach(button, {kPushButtons})); }

User& User::check(const Name& name) {
    const auto button = Screen(front()).reach(name, {kCheckBoxes | kRadioButtons});
    return button->checked ? *this : clickOn(button);
}

User& User::uncheck(const Name& name) {
    // No radio buttons here, unlike in check(): a click does not clear one.
    const auto box = Screen(front()).reach(name, {kCheckBoxes});
    return box->checked ? clickOn(box) : *this;
}

// The keys go to whoever has the focus by then.
User& User::typeKeys(std::string_view text) {
    for (const char16_t character : wide(text)) {
        // The dialog is asked for anew for each character, and the focus when the key is sent.
        // With "12\t34" the 12 goes to this edit and the 34 to whatever Tab leads to.
        const auto typeOne = [dialog = window(), character] {
            // Enter and Tab are keys of the dialog; the rest, "\b" included, arrives as WM_CHAR. A
            // character outside the basic plane takes two messages.
            if (character == u'\n' || character == u'\t')
                pressKey(dialog, character == u'\n' ? VK_RETURN : VK_TAB);
            else
                SendMessageW(GetFocus(), WM_CHAR, character, 1);
        };
        // Another window is in front now, and the remaining keys would end up there.
        if (!input(typeOne)) break;
    }
    return *this;
}

User& User::type(const Name& name, std::string_view text) {
    const auto edit = writableEdit(Screen(front()), name);
    // If leaving the previous control opens a dialog, the step ends without an error and nothing
    // is typed.
    if (!moveFocus(*edit)) return *this;
    selectText(*edit, 0);
    // The first key replaces the selection. An empty text has no key to do so, hence Delete.
    return text.empty() ? key(VK_DELETE) : typeKeys(text);
}

User& User::append(const Name& name, std::string_view text) {
    const auto edit = writableEdit(Screen(front()), name);
    if (!moveFocus(*edit)) return *this;
    // The length is read after the focus has moved, since that may have changed the text.
    selectText(*edit, static_cast<int>(edit->text.size()));
    return typeKeys(text);
}

User& User::paste(const Name& name, std::string_view text) {
    const auto edit = writableEdit(Screen(front()), name);
    if (!moveFocus(*edit)) return *this;
    selectText(*edit, 0);
    // Replaces what the clipboard held, and is not undone afterwards.
    setClipboard(wide(text));
    input([edit] { SendMessageW(edit->handle, WM_PASTE, 0, 0); });
    return *this;
}

User& User::switchReadingOrder(const Name& name) {
    const auto edit = writableEdit(Screen(front()), name);
    if (moveFocus(*edit)) input([edit] { setReadingOrder(*edit, !(edit->extendedStyle & WS_EX_RTLREADING)); });
    return *this;
}

User& User::choose(const Name& name, const Name& item) {
    const Screen screen(front());
    const auto list = screen.reach(name, {kLists});
    // Looked up before the focus moves, so the index belongs to the list as the user saw it.
    const int index = screen.item(*list, item);
    if (moveFocus(*list)) input([list, index] { clickInList(*list, index); });
    return *this;
}

User& User::chooseAlso(const Name& name, const Name& row) {
    const Screen screen(front());
    const auto view = screen.reach(name, {kListViews});
    const int index = screen.item(*view, row);
    if (moveFocus(*view)) input([view, index] { clickRow(*view, index, true); });
    return *this;
}

User& User::doubleClick(const Name& name, const Name& item) {
    const HWND dialog = window();
    const auto list = Screen(front()).reach(name, {kListBoxes});
    choose(name, item);
    // The first click may have opened a dialog, and then the second is not given.
    // doubleClickItem() is told no item, so choose() has to select it before.
    if (window() == dialog) input([list] { doubleClickItem(*list); });
    return *this;
}

User& User::spin(const Name& bar, int steps) {
    const HWND dialog = front()->handle;
    // A step of -3 is three times SB_LINEDOWN, and 0 does nothing. The loop ends once another
    // window is in front, as front() in the next scroll() would fail on an unexpected dialog.
    for (int step = 0; step < std::abs(steps) && window() == dialog; ++step)
        scroll(bar, steps > 0 ? SB_LINEUP : SB_LINEDOWN);
    return *this;
}

User& User::scroll(const Name& name, int code) {
    const auto bar = Screen(front()).reach(name, {kScrollBars});
    if (moveFocus(*bar)) input([bar, code] { useScrollBar(*bar, code); });
    return *this;
}

User& User::drag(const Name& name, int position) {
    const auto bar = Screen(front()).reach(name, {kScrollBars});
    if (moveFocus(*bar)) input([bar, position] { dragThumb(*bar, position); });
    return *this;
}

User& User::focus(const Name& name) {
    moveFocus(*Screen(front()).reach(name, {kFields, kButtons}));
    return *this;
}

User& User::key(int virtualKey) {
    input([dialog = front()->handle, virtualKey] { pressKey(dialog, virtualKey); });
    return *this;
}

// The mouse comes to the middle of the control. Labels let it through to their dialog.
User& User::useMouse(const Window& control, std::initializer_list<UINT> messages) {
    const HWND target = kindOf(control) == kLabels ? control.parent->handle : control.handle;
    POINT middle = {control.rectangle.left + control.width() / 2, control.rectangle.top + control.height() / 2};
    // The rectangle is in the parent's coordinates, but a message needs those of its target. A
    // control at (100, 40) of 60 by 20 has its middle at (130, 50); for a label that stays, as its
    // target is the parent.
    MapWindowPoints(control.parent->handle, target, &middle, 1);
    const auto send = [&](UINT message) {
        const WPARAM buttons = message == WM_LBUTTONDOWN ? MK_LBUTTON : 0;
        // Copies all it needs, since the input may run on after this function has returned.
        return input([=] { SendMessageW(target, message, buttons, MAKELPARAM(middle.x, middle.y)); });
    };
    SetCursor(LoadCursorW(nullptr, IDC_ARROW));  // as Windows does before every move
    // The move comes before any button; for pointAt(), which passes no messages, it is the whole
    // step.
    if (!send(WM_MOUSEMOVE)) return *this;
    for (const UINT message : messages)
        if (!send(message)) break;
    return *this;
}

User& User::pointAt(const Name& label) { return useMouse(*placeOrControl(Screen(front()), label, {kLabels}), {}); }

User& User::rightClick(const Name& name) {
    const auto control = placeOrControl(Screen(front()), name, {kButtons, kFields, kLabels, kScrollBars});
    // The focus stays where it is, unlike with a left click on a button.
    return useMouse(*control, {WM_RBUTTONDOWN, WM_RBUTTONUP});
}

User& User::rightDoubleClick(const Name& label) {
    // The second press arrives as a double click in place of another button down, which is the
    // order Windows sends.
    return useMouse(*placeOrControl(Screen(front()), label, {kLabels}),
                    {WM_RBUTTONDOWN, WM_RBUTTONUP, WM_RBUTTONDBLCLK, WM_RBUTTONUP});
}

}  // namespace platform
