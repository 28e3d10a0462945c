// Windows paths and where they lie on the real disk: drive C: is the computer's folder c/, \\server\share is
// network/server/share. Every call that takes a file name comes through here.
#pragma once

#include <windows.h>

#include <filesystem>
#include <string>
#include <string_view>

namespace platform {

struct RealPath {
    std::filesystem::path path;  // empty when Windows refuses the name
    DWORD error;                 // 0: it exists, 2: only its folder does, 3: not even that, 67: nor the server's share,
                                 // 123: no valid name, 267: a file, where the separator at the end asks for a folder
};

// Finds names in any case and by their 8.3 form. What does not exist yet keeps the spelling that was asked for.
RealPath realPath(std::u16string_view name);

// The path with its drive, backslashes and nothing superfluous: "C:\Temp\a.txt" for "/Temp//old/..\a.txt". Empty when
// Windows refuses the name.
std::u16string fullPath(std::u16string_view name);

// Where a name without a folder is looked for: C:\ at first.
void setCurrentFolder(std::u16string_view name);

// The 8.3 name that a long name also answers to; empty when the name is one itself.
std::u16string shortName(std::u16string_view name);

}  // namespace platform
