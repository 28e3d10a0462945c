// Other programs have a settings file open for a moment now and then: a virus scanner, a backup, a job that is just
// starting. Whoever opens, copies or replaces such a file tries again until it is free.
//
//     FileWaits waits;  // of one job's start
//     const FileWaitsInUse inUse(waits);
//     const FileHandle file = OnceFree([&] { return FileHandle(CreateFileW(...)); });
#pragma once

#include "pal/win32.h"

// One opening of a sheet, one action of its user, or one job's start.
struct FileWaits {
    DWORD left = 8;              // for all its files together; each takes up to 62 milliseconds
    bool hasMissedFile = false;  // one that is there and could not be read
};

// Until its end, that is what the calling thread has. Without any it never waits.
class FileWaitsInUse {
  public:
    explicit FileWaitsInUse(FileWaits& waits);
    ~FileWaitsInUse();
    FileWaitsInUse(const FileWaitsInUse&) = delete;
    FileWaitsInUse& operator=(const FileWaitsInUse&) = delete;

  private:
    FileWaits* const _former;
};

void NoteMissedFile();

// Windows denies access to a file that is to be replaced while anybody has it open. For a reader, that error is final.
enum class FileUse { open, replace };
bool WaitForFile(FileUse use);  // false unless the last error says that the file is in use, and when no wait is left

// The attempt's last result. It leaves the last error of a failure.
template <typename Attempt>
auto OnceFree(Attempt attempt, FileUse use = FileUse::open) {
    auto result = attempt();
    while (!result && WaitForFile(use))
        result = attempt();
    return result;
}
