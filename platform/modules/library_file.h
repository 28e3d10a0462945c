// What a library file holds, read without loading it. Resource libraries are those of Windows. A library of our own has
// its code in the form of this system and its resources, again in that of Windows, in the section .rsrc.
#pragma once

#include <windows.h>

#include <cstddef>
#include <filesystem>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace platform {

struct ResourceName {
    std::u16string text;  // empty: the number names it
    WORD id = 0;

    // A name as the resource calls take it: a number in the place of a pointer, a text, or "#" with a number.
    static ResourceName of(LPCWSTR nameOrId);
    bool operator==(const ResourceName& other) const;  // in any case
};

struct Resource {
    ResourceName type;
    ResourceName name;
    LANGID language;
    std::span<const std::byte> data;
};

// Only the parts of a file that somebody looks at are read from the disk.
class MappedFile {
  public:
    MappedFile() = default;
    explicit MappedFile(const std::filesystem::path& path);
    ~MappedFile();
    MappedFile(const MappedFile&) = delete;
    MappedFile& operator=(const MappedFile&) = delete;

    std::span<const std::byte> bytes() const { return _bytes; }

  private:
    std::span<const std::byte> _bytes;
};

class LibraryFile {
  public:
    // Null with last error 193 when the file is no library, or a damaged one: every offset in it is checked here, so
    // that users of the resources need not. A file that has not changed since is not read again.
    static std::shared_ptr<const LibraryFile> read(const std::filesystem::path& path);

    LibraryFile() = default;
    explicit LibraryFile(const std::filesystem::path& path);

    bool hasCode() const { return _hasCode; }

    // The resource in the language that suits the user best. Null with last error 1812, 1813 or 1814.
    const Resource* find(const ResourceName& type, const ResourceName& name) const;
    bool holds(const Resource* resource) const;
    const std::vector<Resource>& resources() const { return _resources; }

  private:
    bool _hasCode = false;
    MappedFile _file;
    std::vector<Resource> _resources;
};

}  // namespace platform
