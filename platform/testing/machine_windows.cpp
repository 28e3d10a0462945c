/*
 * Hands planned answers, new windows and questions about boxes and messages to the platform's own
 * functions.
 */
#include "testing/machine.h"

namespace platform {

Machine& Machine::answer(int button) {
    planAnswer(button);
    return *this;
}

std::vector<ShownBox> Machine::boxes() const { return shownBoxes(); }

HWND Machine::window(HWND parent) const { return makeWindow(parent); }

std::vector<SentMessage> Machine::sentTo(HWND window) const { return messagesOf(window); }

}  // namespace platform
