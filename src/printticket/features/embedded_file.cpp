#include "printticket/features/embedded_file.h"

#include "pal/base64.h"
#include "pal/owners.h"

namespace {

std::optional<std::vector<BYTE>> ReadFileOnDisk(const WideText& path) {
    const FileHandle file(CreateFileW(path.c_str(), GENERIC_READ, FILE_SHARE_READ, nullptr, OPEN_EXISTING,
                                      FILE_ATTRIBUTE_NORMAL, nullptr));
    if (!file || GetFileType(file.get()) != FILE_TYPE_DISK) return std::nullopt;
    DWORD sizeHigh = 0;
    const DWORD size = GetFileSize(file.get(), &sizeHigh);
    if (sizeHigh != 0 || size > kLargestEmbeddedFile) return std::nullopt;  // INVALID_FILE_SIZE too

    std::vector<BYTE> bytes(size);
    DWORD count = 0;
    if (size != 0 && (!ReadFile(file.get(), bytes.data(), size, &count, nullptr) || count != size)) return std::nullopt;
    return bytes;
}

}  // namespace

void PtEmbedFileAsBase64(const SchemaElement& property, WideView path) {
    if (const auto bytes = ReadFileOnDisk(WideText(path))) property.SetStringValue(FromAnsi(Base64Encode(*bytes)));
}
