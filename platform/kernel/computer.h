// The simulated computer that this process runs on: one folder with registry.reg and c/ (drive C:).
#pragma once

#include <filesystem>

namespace platform {

// Makes the folder this process's computer. It is created when it does not exist yet.
void switchOn(const std::filesystem::path& folder);

// Writes the registry back and leaves the process without a computer. Also happens when the process ends.
void switchOff();

// Ends the process with a clear message when no computer is on: a test without a Machine would else look for its
// files on the real disk.
const std::filesystem::path& computerFolder();

// Families that keep state of the computer in memory register here what loads and what saves it, as static objects.
struct Resident {
    using Step = void (*)();
    Resident(Step switchedOn, Step switchingOff);
};

}  // namespace platform
