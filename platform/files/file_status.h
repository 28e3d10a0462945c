// What the disk tells of a file, in the terms of Windows.
#pragma once

#include <sys/stat.h>
#include <windows.h>

namespace platform {

// Folder, read-only and, for every file, "to be archived", which Windows sets on whatever was written.
DWORD attributesOf(const struct stat& file);

FILETIME fileTimeOf(const timespec& time);

}  // namespace platform
