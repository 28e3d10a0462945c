// Version blocks: a tree of named values. A block is a head {size, size of the value, whether that is text}, its name,
// its value and further blocks, each part at a multiple of 4 bytes.
#include <cstring>
#include <optional>

#include "files/path.h"
#include "kernel/faults.h"
#include "modules/library_file.h"
#include "text/case.h"

using namespace platform;

namespace {

struct Head {
    WORD size;
    WORD valueSize;  // in characters when it is text
    WORD isText;
};

struct Block {
    std::span<const std::byte> bytes;
    Head head;
    std::u16string name;
    size_t valueStart;

    size_t valueBytes() const { return head.valueSize * (head.isText ? sizeof(char16_t) : 1); }
};

size_t aligned(size_t offset) { return (offset + 3) & ~size_t{3}; }

// The block at the start of these bytes; nothing when it does not lie inside them.
std::optional<Block> readBlock(std::span<const std::byte> bytes) {
    Block block;
    if (bytes.size() < sizeof block.head) return std::nullopt;
    std::memcpy(&block.head, bytes.data(), sizeof block.head);
    if (block.head.size < sizeof block.head || block.head.size > bytes.size()) return std::nullopt;
    block.bytes = bytes.first(block.head.size);
    size_t offset = sizeof block.head;
    for (char16_t unit;; block.name += unit) {
        if (offset + sizeof unit > block.bytes.size()) return std::nullopt;
        std::memcpy(&unit, &block.bytes[offset], sizeof unit);
        offset += sizeof unit;
        if (!unit) break;
    }
    block.valueStart = aligned(offset);
    if (block.valueBytes() > 0 && block.valueStart + block.valueBytes() > block.bytes.size()) return std::nullopt;
    return block;
}

std::optional<Block> childNamed(const Block& parent, std::u16string_view name) {
    size_t offset = aligned(parent.valueStart + parent.valueBytes());
    while (offset < parent.bytes.size()) {
        const auto child = readBlock(parent.bytes.subspan(offset));
        if (!child) break;
        if (sameName(child->name, name)) return child;
        offset = aligned(offset + child->bytes.size());
    }
    return std::nullopt;
}

struct VersionResource {
    std::shared_ptr<const LibraryFile> file;  // keeps the bytes
    std::span<const std::byte> bytes;         // empty when there is none; the last error says why
};

VersionResource versionOf(LPCWSTR name) {
    const RealPath path = realPath(name);
    if (path.error) return failed(path.error, VersionResource());
    auto file = LibraryFile::read(path.path);
    const Resource* version = file ? file->find(ResourceName::of(RT_VERSION), {{}, 1}) : nullptr;
    if (!version) return {};
    return {std::move(file), version->data};
}

}  // namespace

DWORD WINAPI GetFileVersionInfoSizeW(LPCWSTR file, LPDWORD handle) {
    if (handle) *handle = 0;
    return static_cast<DWORD>(versionOf(file).bytes.size());
}

BOOL WINAPI GetFileVersionInfoW(LPCWSTR file, DWORD, DWORD size, LPVOID data) {
    const VersionResource version = versionOf(file);
    if (version.bytes.size() < sizeof(Head)) return FALSE;
    if (size < sizeof(Head)) return failed(ERROR_INSUFFICIENT_BUFFER, FALSE);
    // What does not fit is cut, and the head tells the length that is there: VerQueryValueW knows no other.
    const size_t copied = std::min<size_t>(size, version.bytes.size());
    std::memcpy(data, version.bytes.data(), copied);
    Head head;
    std::memcpy(&head, data, sizeof head);
    head.size = static_cast<WORD>(std::min<size_t>(head.size, copied));
    std::memcpy(data, &head, sizeof head);
    return TRUE;
}

BOOL WINAPI VerQueryValueW(LPCVOID data, LPCWSTR path, LPVOID* value, UINT* length) {
    Head head;
    std::memcpy(&head, data, sizeof head);
    auto block = readBlock({static_cast<const std::byte*>(data), head.size});
    std::u16string_view rest(path);
    while (block && !rest.empty()) {
        const size_t end = std::min(rest.find(u'\\'), rest.size());
        if (end > 0) block = childNamed(*block, rest.substr(0, end));
        rest.remove_prefix(std::min(end + 1, rest.size()));
    }
    if (!block) return failed(ERROR_RESOURCE_TYPE_NOT_FOUND, FALSE);
    *value = const_cast<std::byte*>(block->bytes.data() + block->valueStart);
    *length = block->head.valueSize;
    return TRUE;
}
