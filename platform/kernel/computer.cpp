/*
 * Switching on sets the current folder, then runs the load steps that Resident objects registered;
 * switching off runs their saving steps while the folder is still known, then empties the path,
 * which means that no computer is on.
 */
#include "kernel/computer.h"

#include <cstdio>
#include <cstdlib>
#include <vector>

namespace platform {
namespace {

struct Steps {
    Resident::Step switchedOn;
    Resident::Step switchingOff;
};

// Local, so that it exists for Resident objects of other files that are constructed earlier.
std::vector<Steps>& residents() {
    static std::vector<Steps> list;
    return list;
}

std::filesystem::path current;

}  // namespace

Resident::Resident(Step switchedOn, Step switchingOff) { residents().push_back({switchedOn, switchingOff}); }

void switchOn(const std::filesystem::path& folder) {
    switchOff();
    std::filesystem::create_directories(folder / "c");
    current = std::filesystem::absolute(folder);
    // Static, so that repeated switching on registers the exit step once.
    static const int atEnd = std::atexit(switchOff);
    (void)atEnd;
    for (const Steps& steps : residents())
        steps.switchedOn();
}

void switchOff() {
    if (current.empty()) return;
    for (const Steps& steps : residents())
        steps.switchingOff();
    current.clear();
}

const std::filesystem::path& computerFolder() {
    if (current.empty()) {
        std::fputs("platform: no computer is switched on; make a platform::Machine first\n", stderr);
        std::abort();
    }
    return current;
}

}  // namespace platform
