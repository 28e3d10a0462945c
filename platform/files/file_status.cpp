/*
 * Turns the mode and times that stat reports into Windows attribute bits and FILETIME values.
 */
#include "files/file_status.h"

namespace platform {

DWORD attributesOf(const struct stat& file) {
    DWORD attributes = S_ISDIR(file.st_mode) ? FILE_ATTRIBUTE_DIRECTORY : FILE_ATTRIBUTE_ARCHIVE;
    if (!(file.st_mode & S_IWUSR)) attributes |= FILE_ATTRIBUTE_READONLY;
    return attributes;
}

FILETIME fileTimeOf(const timespec& time) {
    constexpr int64_t kSecondsFrom1601To1970 = 11644473600;
    // Counts steps of 100 ns since 1601; the start of 1970 gives 116444736000000000.
    const uint64_t steps = (time.tv_sec + kSecondsFrom1601To1970) * 10'000'000 + time.tv_nsec / 100;
    return {static_cast<DWORD>(steps), static_cast<DWORD>(steps >> 32)};
}

}  // namespace platform
