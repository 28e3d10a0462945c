// Edits, of one line or of several.
#include <algorithm>
#include <utility>

#include "windows/controls/controls.h"
#include "windows/dialogs/dialog_template.h"
#include "windows/messages.h"

namespace platform {
namespace {

std::u16string clipboard;

void placeCaret(Window& edit, size_t position) {
    edit.edit.selectionStart = edit.edit.selectionEnd = std::min(position, edit.text.size());
}

void notifyChange(const Window& edit) {
    notifyParent(edit, EN_UPDATE);
    notifyParent(edit, EN_CHANGE);
}

// A line that cannot scroll takes no more than it can show.
size_t longestText(const Window& edit) {
    if (edit.style & (ES_AUTOHSCROLL | ES_MULTILINE)) return edit.edit.limit;
    const RECT client = edit.clientArea();
    return std::min<size_t>(edit.edit.limit, std::max(0, client.right - client.left) / kDialogBaseUnits.cx);
}

void replaceSelection(Window& edit, std::u16string_view text) {
    const size_t start = edit.edit.selectionStart;
    const size_t selected = edit.edit.selectionEnd - start;
    const size_t room = longestText(edit) - std::min(longestText(edit), edit.text.size() - selected);
    const std::u16string_view fitting = text.substr(0, room);
    edit.text.replace(start, selected, fitting);
    placeCaret(edit, start + fitting.size());
    if (fitting.size() < text.size()) notifyParent(edit, EN_MAXTEXT);
    if (selected > 0 || !fitting.empty()) notifyChange(edit);
}

// What the user types or pastes.
void enter(Window& edit, std::u16string_view text) {
    if (edit.has(ES_READONLY)) return;
    if (!edit.has(ES_MULTILINE)) text = text.substr(0, text.find_first_of(u"\r\n"));
    if (edit.has(ES_NUMBER) && text.find_first_not_of(u"0123456789") != text.npos)
        MessageBeep(MB_OK);
    else
        replaceSelection(edit, text);
}

// A line break is one step.
size_t before(const Window& edit, size_t position) {
    if (position >= 2 && edit.text.compare(position - 2, 2, u"\r\n") == 0) return position - 2;
    return position - std::min<size_t>(position, 1);
}

size_t after(const Window& edit, size_t position) {
    return std::min(edit.text.size(), position + (edit.text.compare(position, 2, u"\r\n") == 0 ? 2 : 1));
}

void typeCharacter(Window& edit, char16_t character) {
    EditState& state = edit.edit;
    if (character == VK_BACK) {
        if (state.selectionStart == state.selectionEnd) state.selectionStart = before(edit, state.selectionStart);
        enter(edit, u"");
    } else if (character == u'\r' && edit.has(ES_MULTILINE)) {
        enter(edit, u"\r\n");
    } else if (character >= u' ') {
        enter(edit, {&character, 1});
    }
}

// Home and End go to the ends of the whole text.
void moveOrDelete(Window& edit, WPARAM key) {
    EditState& state = edit.edit;
    if (key == VK_HOME) placeCaret(edit, 0);
    if (key == VK_END) placeCaret(edit, edit.text.size());
    if (key == VK_LEFT) placeCaret(edit, before(edit, state.selectionStart));
    if (key == VK_RIGHT) placeCaret(edit, after(edit, state.selectionEnd));
    if (key != VK_DELETE) return;
    if (state.selectionStart == state.selectionEnd) state.selectionEnd = after(edit, state.selectionEnd);
    enter(edit, u"");
}

void select(Window& edit, int from, int to) {
    if (from < 0) return placeCaret(edit, edit.edit.selectionEnd);
    const size_t start = std::min<size_t>(from, edit.text.size());
    const size_t end = to < 0 ? edit.text.size() : std::min<size_t>(to, edit.text.size());
    edit.edit.selectionStart = std::min(start, end);
    edit.edit.selectionEnd = std::max(start, end);
}

}  // namespace

void setClipboard(std::u16string text) { clipboard = std::move(text); }

void setReadingOrder(Window& edit, bool rightToLeft) {
    constexpr DWORD kRightToLeft = WS_EX_RTLREADING | WS_EX_RIGHT;
    edit.extendedStyle = rightToLeft ? edit.extendedStyle | kRightToLeft : edit.extendedStyle & ~kRightToLeft;
    notifyParent(edit, rightToLeft ? EN_ALIGN_RTL_EC : EN_ALIGN_LTR_EC);
}

LRESULT editMessage(Window& edit, UINT message, WPARAM wParam, LPARAM lParam) {
    switch (message) {
        case WM_SETTEXT:  // also the same text is notified, and the caret goes to the front, even while the user types
            edit.text = textIn(lParam);
            placeCaret(edit, 0);
            if (!edit.has(ES_MULTILINE)) notifyChange(edit);
            return TRUE;
        case WM_CHAR:
            typeCharacter(edit, static_cast<char16_t>(wParam));
            return 0;
        case WM_KEYDOWN:
            moveOrDelete(edit, wParam);
            return 0;
        case WM_PASTE:
            enter(edit, clipboard.c_str());
            return 0;
        case WM_SETFOCUS:
        case WM_KILLFOCUS:
            notifyParent(edit, message == WM_SETFOCUS ? EN_SETFOCUS : EN_KILLFOCUS);
            return 0;
        case WM_CONTEXTMENU:  // it has a menu of its own
            return 0;
        case EM_SETSEL:
            select(edit, static_cast<int>(wParam), static_cast<int>(lParam));
            return 0;
        case EM_LIMITTEXT:
            edit.edit.limit = wParam ? wParam : 0x7FFFFFFE;
            return 0;
        default:
            return DefWindowProcW(edit.handle, message, wParam, lParam);
    }
}

}  // namespace platform
