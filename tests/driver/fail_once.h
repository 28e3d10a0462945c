// For tests that do some work again and again, each time with another of its calls failing.
#pragma once

#include "kernel/faults.h"

// The call succeeds so many times, and then fails once, as when the spooler does not answer.
inline void failOnce(const std::string& call, int successes, bool& hasFailed, std::u16string subject = {}) {
    for (int success = 0; success < successes; ++success)
        platform::plan({.call = call, .error = 0, .subject = subject, .meanwhile = [] {}});
    platform::plan({.call = call, .error = 1722, .subject = subject, .meanwhile = [&hasFailed] { hasFailed = true; }});
}
