/*
 * Keeps the current cursor and a count of beeps in variables of the process, which the Windows
 * functions change and read, and which reset puts back to the arrow and zero.
 */
#include "windows/cursor_and_beep.h"

#include <windows.h>

#include <atomic>
#include <utility>

#include "kernel/computer.h"
#include "kernel/faults.h"
#include "text/utf8.h"

using namespace platform;

namespace {

// The handle of a system cursor is its number.
HCURSOR systemCursor(LPCWSTR name) { return reinterpret_cast<HCURSOR>(const_cast<LPWSTR>(name)); }

HCURSOR current = nullptr;
std::atomic<int> beeps = 0;

void reset() {
    current = systemCursor(IDC_ARROW);
    beeps = 0;
}

const Resident starting(reset, [] {});

}  // namespace

int platform::countBeeps() { return beeps; }

BOOL WINAPI MessageBeep(UINT) {
    ++beeps;
    return TRUE;
}

HCURSOR WINAPI LoadCursorW(HINSTANCE module, LPCWSTR name) {
    // Only system cursors can be loaded, by number and without a module.
    if (module || !IS_INTRESOURCE(name)) return failed(ERROR_RESOURCE_NAME_NOT_FOUND, nullptr);
    // The planned fault is looked up by the cursor's number in decimal, 32512 for IDC_ARROW.
    if (const DWORD error = plannedFault("LoadCursorW", wide(std::to_string(LOWORD(name)))))
        return failed(error, nullptr);
    return systemCursor(name);
}

HCURSOR WINAPI SetCursor(HCURSOR cursor) { return std::exchange(current, cursor); }

HCURSOR WINAPI GetCursor() { return current; }
