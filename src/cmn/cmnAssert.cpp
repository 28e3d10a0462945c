#include "cmn/cmnAssert.h"

#include <cstdio>
#include <cstdlib>

#include "pal/portable/palLog.h"

void cmnAssertionFailed(const char* condition, const char* file, int line) {
    palLogWrite(palLogError, "assertion", "%s; %s:%d", condition, file, line);
    std::fprintf(stderr, "Assertion failed: %s (%s:%d)\n", condition, file, line);
    std::abort();
}
