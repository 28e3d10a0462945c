// Calls that are told to fail. Every platform function that a test may want to see fail asks here first.
#pragma once

#include <windows.h>

#include <functional>
#include <string>
#include <string_view>

namespace platform {

struct Fault {
    std::string call;            // "SetPrinterDataW"
    DWORD error;                 // the last error or status that the call reports
    std::u16string subject;      // only calls whose path or name contains this text, in any case; empty: every call
    std::u16string spared = {};  // a thread with this user's token never fails
    std::function<void()> meanwhile = {};  // runs in the middle of the next such call, which alone is met then
};

void plan(Fault fault);
void forgetFaults();
bool isAnyFaultPlanned();

// The error that this call has to report now, 0 when it may go on. A fault named "OpenPrinterW" also meets the
// narrow twin, since those call the wide functions.
DWORD plannedFault(std::string_view call, std::u16string_view subject = {});

// Sets the last error and answers the call's failure result: return failed(ERROR_ACCESS_DENIED, FALSE);
template <typename Result>
Result failed(DWORD error, Result result) {
    SetLastError(error);
    return result;
}

}  // namespace platform
