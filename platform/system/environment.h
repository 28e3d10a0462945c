// The computer, the user who is logged on, and the environment variables that this gives the calling thread.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace platform {

std::u16string computerName();

std::optional<std::u16string> environmentVariable(std::u16string_view name);

// Gives the computer the folders that Windows makes when the user logs on for the first time.
void makeUserFolders();

}  // namespace platform
