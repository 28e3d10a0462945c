// Programs that the module starts. None really runs: each start is written down, and its process has ended at once.
#pragma once

#include <string>
#include <vector>

namespace platform {

struct StartedProgram {
    std::string program;  // full path
    std::string commandLine;
    bool hidden = false;   // without a window
    bool awaited = false;  // somebody waited for its end
};

std::vector<StartedProgram> startedPrograms();

}  // namespace platform
