#include <windows.h>

#include <mutex>

#include "kernel/faults.h"

namespace {

// What a structured exception of Windows looks like here: a handler for everything meets it, one for a type does not.
struct StructuredException {
    DWORD code;
};

void raisePlannedFault(const char* call) {
    if (const DWORD code = platform::plannedFault(call)) throw StructuredException{code};
}

std::recursive_mutex& mutexOf(LPCRITICAL_SECTION section) { return *static_cast<std::recursive_mutex*>(section->lock); }

}  // namespace

void WINAPI InitializeCriticalSection(LPCRITICAL_SECTION section) {
    raisePlannedFault("InitializeCriticalSection");
    section->lock = new std::recursive_mutex;
}

void WINAPI EnterCriticalSection(LPCRITICAL_SECTION section) {
    raisePlannedFault("EnterCriticalSection");
    mutexOf(section).lock();
}

void WINAPI LeaveCriticalSection(LPCRITICAL_SECTION section) { mutexOf(section).unlock(); }

void WINAPI DeleteCriticalSection(LPCRITICAL_SECTION section) {
    delete &mutexOf(section);
    section->lock = nullptr;
}
