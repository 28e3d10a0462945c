/*
 * Creates windows whose procedure writes down each message and answers 0, so that a test can read
 * afterwards what was sent to them.
 */
#include "windows/recorder.h"

#include <map>

#include "kernel/computer.h"
#include "windows/window.h"

namespace platform {
namespace {

// Kept by handle and apart from the window, so the messages, WM_NCDESTROY included, can still be
// read after its end.
std::map<HWND, std::vector<SentMessage>> received;

const Resident forgetting([] {}, [] { received.clear(); });

LRESULT CALLBACK record(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    received[window].push_back({message, wParam, lParam});
    return 0;
}

// A recorder adds nothing itself, but its children are still counted.
int count(const std::vector<std::shared_ptr<Window>>& windows) {
    int sum = 0;
    for (const auto& window : windows)
        sum += count(window->children) + (window->procedure == record ? 0 : 1);
    return sum;
}

}  // namespace

HWND makeRecorder(HWND parent) {
    Window recorder;
    recorder.parent = parent ? windowOf(parent).get() : nullptr;
    recorder.procedure = record;
    return createWindow(std::move(recorder))->handle;
}

std::vector<SentMessage> messagesOf(HWND recorder) { return received[recorder]; }

int countWindows() { return count(topLevelWindows()); }

}  // namespace platform
