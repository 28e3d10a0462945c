// A rule that only a mistake in the code can break. It is checked in every build: writing on through a broken buffer
// would be worse than ending the process.
#pragma once

#define CMN_ASSERT(condition) ((condition) ? (void)0 : cmnAssertionFailed(#condition, __FILE__, __LINE__))

[[noreturn]] void cmnAssertionFailed(const char* condition, const char* file, int line);
