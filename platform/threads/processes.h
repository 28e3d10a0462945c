// Programs that the module starts. None really runs: each start is written down, and its process has ended at once.
#pragma once

#include <string>
#include <vector>

#include "kernel/objects.h"

namespace platform {

struct Process : Object {
    std::u16string program;  // full path
    std::u16string commandLine;
    bool hidden = false;   // without a window
    bool awaited = false;  // somebody waited for its end
};

std::vector<std::shared_ptr<Process>> startedProcesses();

}  // namespace platform
