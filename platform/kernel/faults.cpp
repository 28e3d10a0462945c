/*
 * Holds the planned faults for all threads behind one lock, and the last error for each thread
 * apart. plan adds to the list, and plannedFault answers with the error of the first entry that
 * meets the call. An entry with a meanwhile step is used up by its first hit.
 */
#include "kernel/faults.h"

#include <algorithm>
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

bool meets(const Fault& fault, std::string_view call, std::u16string_view subject) {
    // An empty subject is found at position 0 of any text and so fits every path or name.
    if (fault.call != call || upperCase(subject).find(upperCase(fault.subject)) == std::u16string::npos) return false;
    const auto token = currentToken();
    return !token || !sameName(token->user, fault.spared);
}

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

bool isAnyFaultPlanned() { return any; }

DWORD plannedFault(std::string_view call, std::u16string_view subject) {
    if (!any) return 0;
    std::unique_lock guard(lock);
    const auto fault =
        std::ranges::find_if(faults, [&](const Fault& planned) { return meets(planned, call, subject); });
    if (fault == faults.end()) return 0;
    const DWORD error = fault->error;
    if (fault->meanwhile) {
        // Taken out and erased first, then run without the lock, so that the step can itself call
        // functions that ask plannedFault: the mutex is not recursive.
        const std::function<void()> meanwhile = std::move(fault->meanwhile);
        faults.erase(fault);
        guard.unlock();
        meanwhile();
    }
    return error;
}

}  // namespace platform

DWORD WINAPI GetLastError() { return platform::lastError; }
void WINAPI SetLastError(DWORD code) { platform::lastError = code; }
