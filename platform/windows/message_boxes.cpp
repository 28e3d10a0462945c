/*
 * Keeps a record of each message box and answers it at once from a list of planned answers.
 * MessageBoxW takes the oldest plan when there is a choice of buttons, or the default button when
 * nothing is planned. One lock guards both lists.
 */
#include "windows/message_boxes.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <deque>
#include <mutex>

#include "kernel/computer.h"
#include "text/utf8.h"

namespace platform {
namespace {

std::mutex lock;
std::vector<ShownBox> shown;
std::deque<int> answers;

const Resident forgetting([] {}, [] { shown.clear(), answers.clear(); });

// The buttons of a box, its default first.
std::vector<int> buttonsOf(UINT type) {
    // The low four bits name the set of buttons, the icon sits above them: MB_YESNO |
    // MB_ICONQUESTION is 0x24, and 0x24 & 0xF leaves 4, MB_YESNO.
    switch (type & 0xF) {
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

int WINAPI MessageBoxW(HWND, LPCWSTR text, LPCWSTR caption, UINT type) {
    std::lock_guard guard(lock);
    shown.push_back({caption ? utf8(caption) : "Error", text ? utf8(text) : "", type});
    const std::vector<int> buttons = buttonsOf(type);
    // A box with a single button uses up no plan, so a notice in between does not shift the
    // answers.
    if (buttons.size() == 1 || answers.empty()) return buttons.front();
    const int answer = answers.front();
    answers.pop_front();
    if (std::ranges::find(buttons, answer) == buttons.end()) {
        std::fprintf(stderr, "platform: the question \"%s\" has no button %d\n", shown.back().text.c_str(), answer);
        std::abort();
    }
    return answer;
}
