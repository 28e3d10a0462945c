#include "engine/base/TKV_SharedFile.h"

namespace {

constexpr DWORD kShareAll = FILE_SHARE_READ | FILE_SHARE_WRITE;
constexpr DWORD kLargestFile = 64 << 20;  // room for several exceptions on each of the most pages

}  // namespace

FileHandle OpenSharedFile(WideView path) {
    return FileHandle(CreateFileW(WideText(path).c_str(), GENERIC_READ, kShareAll, nullptr, OPEN_EXISTING,
                                  FILE_ATTRIBUTE_NORMAL, nullptr));
}

FileHandle CreateSharedFile(WideView path) {
    return FileHandle(CreateFileW(WideText(path).c_str(), GENERIC_WRITE, kShareAll, nullptr, OPEN_ALWAYS,
                                  FILE_ATTRIBUTE_NORMAL, nullptr));
}

bool ReadAll(const FileHandle& file, std::string& bytes) {
    DWORD sizeHigh = 0, count = 0;
    const DWORD size = GetFileSize(file.get(), &sizeHigh);
    if (sizeHigh != 0 || size > kLargestFile) return false;
    bytes.resize(size);
    return size == 0 || (ReadFile(file.get(), bytes.data(), size, &count, nullptr) && count == size);
}

// The room is taken first, so that a full disk shows before anything is overwritten.
bool WriteAll(const FileHandle& file, std::string_view bytes) {
    if (bytes.size() > kLargestFile) return false;  // it could never be read again
    const auto seek = [&](DWORD position) {
        return SetFilePointer(file.get(), position, nullptr, FILE_BEGIN) == position;
    };
    const auto resize = [&](DWORD size) { return seek(size) && SetEndOfFile(file.get()); };
    const DWORD size = static_cast<DWORD>(bytes.size()), oldSize = GetFileSize(file.get(), nullptr);
    if (oldSize == INVALID_FILE_SIZE || (size > oldSize && !resize(size))) return false;
    DWORD count = 0;
    const bool written = seek(0) && WriteFile(file.get(), bytes.data(), size, &count, nullptr) && count == size;
    const bool ended = resize(written ? size : oldSize);
    return written && ended;
}
