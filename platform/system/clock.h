// The computer's clock: the real one, or one that a test has set and that then stands still.
#pragma once

#include <chrono>

namespace platform {

using Time = std::chrono::sys_time<std::chrono::milliseconds>;  // UTC

Time now();
void setClock(Time time);

}  // namespace platform
