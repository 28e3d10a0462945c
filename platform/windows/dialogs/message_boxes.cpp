/*
 * Writes down message boxes and finds an answer for each. MessageBoxW first asks plannedAnswer,
 * which notes the box and may take an answer from the queue; failing that, askUser runs a dialog
 * built on frameOf, or the default button answers when there is no input source. The list and the
 * queue are shared between threads under one lock. It is free again before a dialog runs, so other
 * boxes can be noted while one is open.
 */
#include "windows/dialogs/message_boxes.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <deque>
#include <mutex>

#include "drawing/text_layout.h"
#include "kernel/computer.h"
#include "system/service.h"
#include "text/utf8.h"
#include "windows/dialogs/dialog.h"

namespace platform {
namespace {

std::mutex lock;
std::vector<ShownBox> shown;
std::deque<int> answers;

void forget() {
    shown.clear();
    answers.clear();
}
const Resident forgetting([] {}, forget);

// The buttons of a box, its default first.
std::vector<int> buttonsOf(UINT type) {
    switch (type & MB_TYPEMASK) {
        case MB_OKCANCEL:
            return {IDOK, IDCANCEL};
        case MB_YESNOCANCEL:
            return {IDYES, IDNO, IDCANCEL};
        case MB_YESNO:
            return {IDYES, IDNO};
        default:
            return {IDOK};
    }
}

std::optional<int> plannedAnswer(const ShownBox& box, const std::vector<int>& buttons) {
    std::lock_guard guard(lock);
    shown.push_back(box);
    // A box with one button leaves the queue alone, so a planned answer waits for the next real
    // choice.
    if (buttons.size() == 1 || answers.empty()) return std::nullopt;
    const int answer = answers.front();
    answers.pop_front();
    // An answer that the box does not offer ends the program at once, so that the caller never
    // gets a button it did not ask for.
    if (std::ranges::find(buttons, answer) == buttons.end()) {
        std::fprintf(stderr, "platform: the question \"%s\" has no button %d\n", box.text.c_str(), answer);
        std::abort();
    }
    return answer;
}

std::u16string nameOf(int button) {
    if (button == IDYES) return u"&Yes";
    if (button == IDNO) return u"&No";
    return button == IDOK ? u"OK" : u"Cancel";
}

// The box without its buttons: as large as its icon and its text need, and with room for a row of buttons below them.
DialogTemplate frameOf(const ShownBox& box) {
    constexpr int kMargin = 10, kIconSize = 21, kNarrowest = 176, kWidestText = 340;  // the last in pixels
    constexpr UINT kIconMask = 0x70;
    const std::u16string text = wide(box.text);
    const SIZE extent = TextLayout(dialogFont(), text, kWidestText, DT_WORDBREAK | DT_NOPREFIX).extent();
    // The icon bits count in steps of 0x10: MB_ICONWARNING, 0x30, gives 3, and 0 means no icon.
    const int icon = (box.type & kIconMask) / MB_ICONERROR;  // in the order of the IDI_ numbers, from 1

    // The text is measured in pixels and the label placed in units. The 8 extra units make up for
    // what the division drops: 340 pixels give 226 and so a width of 234.
    DialogPlace label = {icon ? kMargin + kIconSize + 7 : kMargin, kMargin, 8 + extent.cx * 4 / kDialogBaseUnits.cx,
                         extent.cy * 8 / kDialogBaseUnits.cy};
    const int height = std::max(label.height, icon ? kIconSize : 0);
    // Centres a short text beside the icon: a label 8 high goes down by (21 - 8) / 2 = 6. A text
    // taller than the icon stays at the margin.
    label.y += (height - label.height) / 2;
    DialogTemplate dialog = {wide(box.caption),
                             {0, 0, std::max(kNarrowest, label.x + label.width + kMargin), 2 * kMargin + height + 21},
                             {labelAt(label, text, SS_NOPREFIX)}};
    if (icon) {
        dialog.controls.push_back(labelAt({kMargin, kMargin, kIconSize, kIconSize}, u"", SS_ICON));
        dialog.controls.back().iconId = LOWORD(IDI_ERROR) + icon - 1;
    }
    return dialog;
}

int askUser(HWND owner, const ShownBox& box, const std::vector<int>& buttons) {
    DialogTemplate dialog = frameOf(box);
    const int buttonLine = dialog.place.height - 21;
    // The row ends near the right edge, with buttons 50 wide and 4 apart. Two buttons in a box 176
    // wide start at 65 and 119, and the last ends at 169.
    int x = dialog.place.width - 3 - 54 * static_cast<int>(buttons.size());
    for (const int id : buttons) {
        const DWORD type = id == buttons.front() ? BS_DEFPUSHBUTTON : BS_PUSHBUTTON;
        dialog.controls.push_back(buttonAt({x, buttonLine, 50, 14}, id, nameOf(id), type));
        x += 54;
    }
    return static_cast<int>(runModalDialog(dialog, owner, [&](HWND window, int id) {
        if (buttons.size() == 1) id = buttons.front();  // Esc too closes such a box
        // Esc sends IDCANCEL even to a box without such a button. A question with only Yes and No
        // therefore stays open.
        if (GetDlgItem(window, id)) EndDialog(window, id);
    }));
}

}  // namespace

std::vector<ShownBox> shownBoxes() {
    std::lock_guard guard(lock);
    return shown;
}

void planAnswer(int button) {
    std::lock_guard guard(lock);
    answers.push_back(button);
}

}  // namespace platform

using namespace platform;

int WINAPI MessageBoxW(HWND owner, LPCWSTR text, LPCWSTR caption, UINT type) {
    const ShownBox box = {caption ? utf8(caption) : "Error", text ? utf8(text) : "", type};
    // Tested before the box is noted or a planned answer taken, as a box on this thread would wait
    // forever.
    if (isServiceThread()) {
        std::fprintf(stderr, "platform: the print queue waits for an answer to \"%s\", which nobody sees\n",
                     box.text.c_str());
        std::abort();
    }
    const std::vector<int> buttons = buttonsOf(type);
    if (const auto answer = plannedAnswer(box, buttons)) return *answer;
    return hasInputSource() ? askUser(owner, box, buttons) : buttons.front();
}
