// The queue of posted messages, and what a message loop does until the program has to wait for the user.
#pragma once

#include <windows.h>

#include <chrono>
#include <string_view>

namespace platform {

// Delivers the oldest posted message. False when there is none.
bool deliverPostedMessage();

// Sends WM_PAINT to the visible windows that have an invalid part.
void paintInvalidWindows();

// For what another thread posts. False when nothing came in that time.
bool waitForPostedMessage(std::chrono::milliseconds longest);

// The pointer that a message carries.
template <typename Pointee>
Pointee* pointerIn(LPARAM parameter) {
    return reinterpret_cast<Pointee*>(parameter);
}

inline std::u16string_view textIn(LPARAM parameter) { return parameter ? pointerIn<const WCHAR>(parameter) : u""; }

}  // namespace platform
