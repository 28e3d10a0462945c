// The access lists of files and folders. Here a list is a text that says who may use the file: it can be read, set and
// copied, but it keeps nobody out, and it lasts as long as the computer is on.
#pragma once

#include <windows.h>

#include <filesystem>
#include <optional>
#include <string>

namespace platform {

constexpr char kEveryone[] = "Everyone";  // a null list

// A file without a list of its own has that of its folder; drives have "Users".
std::string accessListOf(const std::filesystem::path& file);
void setAccessList(const std::filesystem::path& file, std::optional<std::string> list);
void moveAccessList(const std::filesystem::path& from, const std::filesystem::path& to);

std::optional<std::string> accessListIn(PSECURITY_DESCRIPTOR descriptor);  // which may be null

}  // namespace platform
