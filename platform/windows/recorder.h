// Windows of other programs, for tests: they keep the messages that they get and do nothing.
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

HWND makeRecorder(HWND parent);
std::vector<SentMessage> messagesOf(HWND recorder);

// All windows but the recorders: dialogs and their controls.
int countWindows();

}  // namespace platform
