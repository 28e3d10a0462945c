// What WaitForSingleObject can wait for: processes, threads and events.
#pragma once

#include "kernel/objects.h"

namespace platform {

struct Waitable : KernelObject {
    virtual bool wait(DWORD milliseconds) = 0;  // false when the time has run out
};

}  // namespace platform
