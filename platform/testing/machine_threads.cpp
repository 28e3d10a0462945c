#include "testing/machine.h"
#include "threads/token.h"

namespace platform {

std::vector<StartedProgram> Machine::started() const { return startedPrograms(); }

HANDLE Machine::token(std::string_view user) const { return openHandle(std::make_shared<Token>(wide(user))); }

}  // namespace platform
