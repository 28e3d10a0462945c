// Windows: so far a tree whose members keep the messages that they were sent.
#pragma once

#include <windows.h>

#include <vector>

namespace platform {

struct SentMessage {
    UINT message;
    WPARAM wParam;
    LPARAM lParam;
    bool operator==(const SentMessage&) const = default;
};

HWND makeWindow(HWND parent);
std::vector<SentMessage> messagesOf(HWND window);

}  // namespace platform
