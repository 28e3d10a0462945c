#include "pal/whole_file.h"

#include "pal/owners.h"

std::optional<std::vector<BYTE>> ReadFileOnDisk(const WideText& path, DWORD largestSize) {
    const FileHandle file(CreateFileW(path.c_str(), GENERIC_READ, FILE_SHARE_READ, nullptr, OPEN_EXISTING,
                                      FILE_ATTRIBUTE_NORMAL, nullptr));
    if (!file || GetFileType(file.get()) != FILE_TYPE_DISK) return std::nullopt;
    DWORD sizeHigh = 0;
    const DWORD size = GetFileSize(file.get(), &sizeHigh);
    if (sizeHigh != 0 || size > largestSize) return std::nullopt;  // INVALID_FILE_SIZE too

    std::vector<BYTE> bytes(size);
    DWORD count = 0;
    if (size != 0 && (!ReadFile(file.get(), bytes.data(), size, &count, nullptr) || count != size)) return std::nullopt;
    return bytes;
}
