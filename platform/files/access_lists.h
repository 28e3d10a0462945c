// The access lists of files, folders and printers. Here a list is a text, "operator change, Users read", and it lasts
// as long as the computer is on.
//
// An entry names a user, "Users" for all of them, or "Creator" for whoever makes a file in that folder. It lets them
// "read", also "add" files and folders, or "change" everything; with a printer they may "print", or "manage" it too.
#pragma once

#include <windows.h>

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace platform {

constexpr char kEveryone[] = "Everyone";  // a null list, which restricts nobody

// A file without a list of its own has that of its folder; drives have "Users change".
std::string accessListOf(const std::filesystem::path& file);
void setAccessList(const std::filesystem::path& file, std::optional<std::string> list);
void moveAccessList(const std::filesystem::path& from, const std::filesystem::path& to);

// Whether the list lets the thread's user do that.
bool mayUse(const std::filesystem::path& file, std::string_view right);
void noteCreator(const std::filesystem::path& file);  // the thread's user, of a new file

std::string descriptorOf(const std::string& list);                         // a block, as calls hand it out
std::optional<std::string> accessListIn(PSECURITY_DESCRIPTOR descriptor);  // which may be null

}  // namespace platform
