// While it lives, a block of kTooMuch bytes is refused.
#pragma once

#include <sys/resource.h>

#include <cstddef>

constexpr size_t kTooMuch = 0x10000000;

extern "C" __attribute__((weak)) void __asan_init();

class ShortOfMemory {
  public:
    ShortOfMemory() {
        getrlimit(RLIMIT_DATA, &_before);
        const rlimit limit = {kTooMuch, _before.rlim_max};
        // The address sanitizer needs its vast mappings. It has a limit of its own, set in string_test.cpp.
        if (!__asan_init) setrlimit(RLIMIT_DATA, &limit);
    }
    ~ShortOfMemory() { setrlimit(RLIMIT_DATA, &_before); }

  private:
    rlimit _before;
};
