#include "engine/base/TKV_SharedFile.h"

namespace {

constexpr DWORD kShareAll = FILE_SHARE_READ | FILE_SHARE_WRITE;
constexpr DWORD kLargestFile = 16 << 20;  // the engine's own files stay far below

}  // namespace

FileHandle OpenSharedFile(WideView path) {
    return FileHandle(CreateFileW(WideText(path).c_str(), GENERIC_READ, kShareAll, nullptr, OPEN_EXISTING,
                                  FILE_ATTRIBUTE_NORMAL, nullptr));
}

FileHandle CreateSharedFile(WideView path) {
    return FileHandle(CreateFileW(WideText(path).c_str(), GENERIC_WRITE, kShareAll, nullptr, CREATE_ALWAYS,
                                  FILE_ATTRIBUTE_NORMAL, nullptr));
}

bool ReadAll(const FileHandle& file, std::string& bytes) {
    DWORD sizeHigh = 0, count = 0;
    const DWORD size = GetFileSize(file.get(), &sizeHigh);
    if (sizeHigh != 0 || size > kLargestFile) return false;
    bytes.resize(size);
    return size == 0 || (ReadFile(file.get(), bytes.data(), size, &count, nullptr) && count == size);
}

bool WriteAll(const FileHandle& file, std::string_view bytes) {
    DWORD count = 0;
    const DWORD size = static_cast<DWORD>(bytes.size());
    return WriteFile(file.get(), bytes.data(), size, &count, nullptr) && count == size;
}
