// The computer's clock: the real one, or one that a test has set. That stands still, but for the pauses of programs.
#pragma once

#include <chrono>

namespace platform {

using Time = std::chrono::sys_time<std::chrono::milliseconds>;  // UTC

Time now();
void setClock(Time time);

}  // namespace platform
