#include "kernel/faults.h"

#include <atomic>
#include <mutex>
#include <vector>

#include "text/case.h"
#include "threads/token.h"

namespace platform {
namespace {

std::mutex lock;
std::vector<Fault> faults;
std::atomic<bool> any = false;  // keeps the everyday case free of the lock

thread_local DWORD lastError = 0;

}  // namespace

void plan(Fault fault) {
    std::lock_guard guard(lock);
    faults.push_back(std::move(fault));
    any = true;
}

void forgetFaults() {
    std::lock_guard guard(lock);
    faults.clear();
    any = false;
}

DWORD plannedFault(std::string_view call, std::u16string_view subject) {
    if (!any) return 0;
    std::unique_lock guard(lock);
    for (Fault& fault : faults) {
        if (fault.call != call || fault.times == 0) continue;
        if (!fault.subject.empty() && upperCase(subject).find(upperCase(fault.subject)) == std::u16string::npos)
            continue;
        if (const auto token = currentToken(); token && sameName(token->user, fault.spared)) continue;
        if (fault.after > 0) {
            --fault.after;
            continue;
        }
        if (fault.times > 0) --fault.times;
        const DWORD error = fault.error;
        const std::function<void()> meanwhile = fault.meanwhile;
        guard.unlock();
        if (meanwhile) meanwhile();
        return error;
    }
    return 0;
}

}  // namespace platform

DWORD WINAPI GetLastError() { return platform::lastError; }
void WINAPI SetLastError(DWORD code) { platform::lastError = code; }
