// Whether a user is there.
#pragma once

#include "pal/win32.h"

// The windows of services, the spooler's among them, are in a session of their own. Nobody could answer a message box.
inline bool HasUserInFront() {
    DWORD session;
    return ProcessIdToSessionId(GetCurrentProcessId(), &session) && session != 0;
}
