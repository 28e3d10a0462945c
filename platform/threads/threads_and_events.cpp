#include <windows.h>

#include <chrono>
#include <future>
#include <thread>

#include "kernel/faults.h"
#include "threads/waitable.h"

namespace platform {
namespace {

// Runs on when its handle is closed.
class Thread final : public Waitable {
  public:
    Thread(LPTHREAD_START_ROUTINE routine, LPVOID parameter) {
        std::promise<void> end;
        _ended = end.get_future();
        std::thread([=, end = std::move(end)]() mutable noexcept {
            routine(parameter);
            end.set_value();
        }).detach();
    }

    bool wait(DWORD milliseconds) override {
        return _ended.wait_for(std::chrono::milliseconds(milliseconds)) == std::future_status::ready;
    }

  private:
    std::future<void> _ended;
};

// There is no call that sets one, so waiting for it takes the whole time.
struct Event final : Waitable {
    bool wait(DWORD milliseconds) override {
        std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
        return false;
    }
};

}  // namespace
}  // namespace platform

using namespace platform;

HANDLE WINAPI CreateThread(LPSECURITY_ATTRIBUTES, SIZE_T, LPTHREAD_START_ROUTINE routine, LPVOID parameter, DWORD flags,
                           LPDWORD threadId) {
    if (const DWORD error = plannedFault("CreateThread")) return failed(error, nullptr);
    if (flags != 0 || threadId) return failed(ERROR_NOT_SUPPORTED, nullptr);
    return openHandle(std::make_shared<Thread>(routine, parameter));
}

HANDLE WINAPI CreateEventW(LPSECURITY_ATTRIBUTES, BOOL, BOOL signalled, LPCWSTR name) {
    if (const DWORD error = plannedFault("CreateEventW")) return failed(error, nullptr);
    if (signalled || name) return failed(ERROR_NOT_SUPPORTED, nullptr);
    return openHandle(std::make_shared<Event>());
}

DWORD WINAPI WaitForSingleObject(HANDLE handle, DWORD milliseconds) {
    const auto object = objectOf<Waitable>(handle);
    if (!object) return WAIT_FAILED;
    return object->wait(milliseconds) ? WAIT_OBJECT_0 : WAIT_TIMEOUT;
}
