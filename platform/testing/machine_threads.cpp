#include "testing/machine.h"
#include "threads/processes.h"
#include "threads/token.h"

namespace platform {

std::vector<StartedProgram> Machine::started() const {
    std::vector<StartedProgram> programs;
    for (const auto& process : startedProcesses())
        programs.push_back({utf8(process->program), utf8(process->commandLine), process->hidden, process->awaited});
    return programs;
}

HANDLE Machine::token(std::string_view user) const { return openHandle(std::make_shared<Token>(wide(user))); }

}  // namespace platform
