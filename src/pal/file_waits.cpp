/*
 * Keeps a per-thread pointer to the current allowance of waits, which retries use up. Scopes may
 * nest, because each restores its predecessor.
 */
#include "pal/file_waits.h"

namespace {

constexpr DWORD kWait = 50;  // milliseconds; Windows rounds them up to its next tick, at 62

constinit thread_local FileWaits* current = nullptr;

}  // namespace

FileWaitsInUse::FileWaitsInUse(FileWaits& waits) : _former(current) { current = &waits; }
FileWaitsInUse::~FileWaitsInUse() { current = _former; }

void NoteMissedFile() {
    if (current) current->hasMissedFile = true;
}

bool WaitForFile(FileUse use) {
    // Read before anything else can change it; on a refusal the caller still finds this error.
    const DWORD error = GetLastError();
    const bool isInUse = error == ERROR_SHARING_VIOLATION || error == ERROR_LOCK_VIOLATION ||
                         (error == ERROR_ACCESS_DENIED && use == FileUse::replace);
    if (!isInUse || !current || current->left == 0) return false;
    --current->left;
    Sleep(kWait);
    return true;
}
