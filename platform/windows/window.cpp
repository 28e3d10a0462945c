#include "windows/window.h"

#include "kernel/faults.h"
#include "kernel/objects.h"

using namespace platform;

namespace {

struct Window : Object {
    explicit Window(HWND over) : parent(over) {}
    const HWND parent;
    std::vector<SentMessage> received;
};

std::shared_ptr<Window> windowOf(HWND handle) {
    auto window = std::dynamic_pointer_cast<Window>(objectOf(handle));
    if (!window) SetLastError(ERROR_INVALID_WINDOW_HANDLE);
    return window;
}

}  // namespace

HWND platform::makeWindow(HWND parent) { return static_cast<HWND>(openHandle(std::make_shared<Window>(parent))); }

std::vector<SentMessage> platform::messagesOf(HWND handle) {
    const auto window = windowOf(handle);
    return window ? window->received : std::vector<SentMessage>();
}

HWND WINAPI GetParent(HWND handle) {
    const auto window = windowOf(handle);
    return window ? window->parent : nullptr;
}

LRESULT WINAPI SendMessageW(HWND handle, UINT message, WPARAM wParam, LPARAM lParam) {
    if (const auto window = windowOf(handle)) window->received.push_back({message, wParam, lParam});
    return 0;
}
