/*
 * Lists started programs, opens tokens for users, and plans faults.
 */
#include "kernel/faults.h"
#include "testing/machine.h"
#include "threads/token.h"

namespace platform {

std::vector<StartedProgram> Machine::started() const { return startedPrograms(); }

HANDLE Machine::token(std::string_view user) const { return openHandle(std::make_shared<Token>(wide(user))); }

Machine& Machine::reserve(std::string_view file, std::string_view user) {
    // CreateFileW on this file is planned to fail with ERROR_ACCESS_DENIED, with the user as the
    // one spared.
    plan({.call = "CreateFileW", .error = ERROR_ACCESS_DENIED, .subject = wide(file), .spared = wide(user)});
    return *this;
}

}  // namespace platform
