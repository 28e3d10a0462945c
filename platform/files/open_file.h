// Files as they stand open in this process: who reads, writes and shares them, and what the disk still takes.
#pragma once

#include <windows.h>

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

#include "kernel/objects.h"

namespace platform {

struct OpenRequest {
    DWORD access = GENERIC_READ;
    DWORD share = FILE_SHARE_READ;
    DWORD disposition = OPEN_EXISTING;
    DWORD flagsAndAttributes = FILE_ATTRIBUTE_NORMAL;
};

// One opening of a file, which holds its share until it is destroyed. Calls that can fail answer the error, else 0.
class OpenFile final : public KernelObject {
  public:
    OpenFile(std::u16string_view name, const OpenRequest& request, std::filesystem::path path, int descriptor);
    ~OpenFile() override;
    OpenFile(const OpenFile&) = delete;
    OpenFile& operator=(const OpenFile&) = delete;

    DWORD read(void* buffer, DWORD size, DWORD& done);  // 0 bytes at the end of the file
    DWORD write(const void* buffer, DWORD size, DWORD& done);
    DWORD seek(int64_t distance, DWORD method, uint64_t& position, uint64_t furthest = INT64_MAX);
    DWORD resize(uint64_t size);
    uint64_t size() const;

    const std::u16string& name() const { return _name; }  // as the caller spelled it
    int descriptor() const { return _descriptor; }
    bool reads() const { return _request.access & GENERIC_READ; }
    bool writes() const { return _request.access & GENERIC_WRITE; }

  private:
    DWORD makeRoom(uint64_t end);

    const std::u16string _name;
    const OpenRequest _request;
    const std::filesystem::path _path;
    const int _descriptor;
};

// Null with the last error set. Where a missing file would be created, success sets it too: 183 when the file existed,
// else 0.
std::shared_ptr<OpenFile> openFile(std::u16string_view name, const OpenRequest& request);

// Answers the error: 32 while somebody has the file open who doesn't share its deletion.
DWORD deleteFile(const std::filesystem::path& path);

// Answers the error: 32 while such a user has the file, 183 when the new name is taken and may not be replaced, 5 when
// the file of that name is open or read-only.
DWORD moveFile(const std::filesystem::path& from, const std::filesystem::path& to, bool replace);

// The disk takes so many bytes more; a write that needs more room then fails with 112 and writes nothing.
void limitDisk(uint64_t bytes);
void unlimitDisk();

DWORD errorFrom(int errnoValue);

}  // namespace platform
