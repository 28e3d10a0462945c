/*
 * Maps a library file read-only and lists its resources. LibraryFile::read hands out a kept copy
 * while the file's write time is unchanged, else it builds a new one. The constructor takes a
 * Windows library as it is, or the .rsrc section of an ELF library, which holds a Windows image of
 * its own; ResourceTable then walks that image's resource tree. Reads of the image go through
 * Bytes, which throws Damaged outside the data, and LibraryFile::read turns that into
 * ERROR_BAD_EXE_FORMAT.
 */
#include "modules/library_file.h"

#include <elf.h>
#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>
#include <map>
#include <mutex>

#include "kernel/computer.h"
#include "kernel/faults.h"
#include "text/case.h"

namespace platform {
namespace {

struct Damaged {};

// Bytes that are only read where they exist.
class Bytes {
  public:
    explicit Bytes(std::span<const std::byte> bytes) : _bytes(bytes) {}

    std::span<const std::byte> at(uint64_t offset, uint64_t size) const {
        // Subtracts instead of adding, since offset + size could wrap around. With 100 bytes,
        // offset 90 and size 20 fail because 20 is more than the 10 left.
        if (offset > _bytes.size() || size > _bytes.size() - offset) throw Damaged();
        return _bytes.subspan(offset, size);
    }

    template <typename Value>
    Value read(uint64_t offset) const {
        Value value;
        std::memcpy(&value, at(offset, sizeof value).data(), sizeof value);
        return value;
    }

    template <typename Value>
    std::basic_string<Value> read(uint64_t offset, size_t count) const {
        std::basic_string<Value> values(count, Value{});
        std::memcpy(values.data(), at(offset, count * sizeof(Value)).data(), count * sizeof(Value));
        return values;
    }

    uint64_t size() const { return _bytes.size(); }

  private:
    std::span<const std::byte> _bytes;
};

constexpr uint32_t kCodeMark = 0x464C457F;   // "\x7FELF"
constexpr uint16_t kWindowsMark = 0x5A4D;    // "MZ"
constexpr uint32_t kWindowsHeader = 0x4550;  // "PE"

std::span<const std::byte> resourceSection(const Bytes& library) {
    const auto header = library.read<Elf64_Ehdr>(0);
    if (header.e_ident[EI_CLASS] != ELFCLASS64 || header.e_shentsize != sizeof(Elf64_Shdr)) throw Damaged();
    auto section = [&](uint64_t index) {
        if (index >= header.e_shnum) throw Damaged();
        return library.read<Elf64_Shdr>(header.e_shoff + index * sizeof(Elf64_Shdr));
    };
    const Elf64_Shdr namesSection = section(header.e_shstrndx);
    const auto nameBytes = library.at(namesSection.sh_offset, namesSection.sh_size);
    const std::string_view names(reinterpret_cast<const char*>(nameBytes.data()), nameBytes.size());
    constexpr std::string_view kName(".rsrc", 6);  // with its terminator
    for (uint64_t index = 0; index < header.e_shnum; ++index) {
        const Elf64_Shdr candidate = section(index);
        // The bound comes first, as substr throws an exception of its own beyond the end. The
        // terminator in kName keeps a longer name such as .rsrc2 from matching.
        if (candidate.sh_name < names.size() && names.substr(candidate.sh_name).starts_with(kName))
            return library.at(candidate.sh_offset, candidate.sh_size);
    }
    return {};
}

// The resource table of a Windows library: a tree of exactly three levels, type, name and language.
class ResourceTable {
  public:
    explicit ResourceTable(std::span<const std::byte> library) : _library(library) {
        const uint64_t header = _library.read<uint32_t>(0x3C);
        if (_library.read<uint32_t>(header) != kWindowsHeader) throw Damaged();
        _sectionCount = _library.read<uint16_t>(header + 6);
        const uint64_t optional = header + 24;
        // The section headers follow the optional header: 4 bytes of signature and 20 of file
        // header lead to it, and its own size stands at header + 20.
        _sections = optional + _library.read<uint16_t>(header + 20);

        const uint16_t magic = _library.read<uint16_t>(optional);
        if (magic != 0x10B && magic != 0x20B) throw Damaged();
        // Offset of the directory count; entries of 8 bytes follow it. In a 64-bit library the
        // resource entry is at 108 + 4 + 2 * 8 = 128.
        const uint64_t directories = optional + (magic == 0x20B ? 108 : 92);  // 64-bit and 32-bit libraries
        constexpr uint32_t kResources = 2;
        if (_library.read<uint32_t>(directories) <= kResources) return;
        if (const uint32_t address = _library.read<uint32_t>(directories + 4 + kResources * 8)) {
            _table = fileOffset(address, 16);
            readAll();
        }
    }

    std::vector<Resource> take() { return std::move(_found); }

  private:
    struct Entry {
        uint32_t name;    // marked: where its text stands; else a number
        uint32_t target;  // marked: a directory; else the description of the data
    };
    static constexpr uint32_t kMark = 0x80000000;

    void readAll() {
        // The bare mark is the directory at offset 0, the root. directory refuses an unmarked
        // target and data a marked one, so a tree with fewer or more levels is Damaged.
        for (const Entry& type : directory(kMark))
            for (const Entry& resource : directory(type.target))
                for (const Entry& language : directory(resource.target))
                    _found.push_back(
                        {name(type), name(resource), static_cast<LANGID>(language.name), data(language.target)});
    }

    std::vector<Entry> directory(uint32_t target) {
        if (!(target & kMark)) throw Damaged();
        const uint64_t start = _table + (target & ~kMark);
        // Entries with a text name and entries with a number are counted apart but stand in one
        // row.
        const size_t count = size_t{_library.read<uint16_t>(start + 12)} + _library.read<uint16_t>(start + 14);
        // A file has room for so many entries. Meeting more means that directories point to each other's parts, which
        // would multiply without end.
        _entriesSeen += count;
        // The sum runs over all directories and is tested before memory is taken: a library of 800
        // bytes allows 100 entries of 8 bytes.
        if (_entriesSeen > _library.size() / sizeof(Entry)) throw Damaged();
        std::vector<Entry> entries(count);
        for (size_t index = 0; index < count; ++index)
            entries[index] = _library.read<Entry>(start + 16 + index * sizeof(Entry));
        return entries;
    }

    ResourceName name(const Entry& entry) const {
        if (!(entry.name & kMark)) return {{}, static_cast<WORD>(entry.name)};
        // The text has no terminator; a 16-bit count of its characters stands before it.
        const uint64_t start = _table + (entry.name & ~kMark);
        return {_library.read<char16_t>(start + 2, _library.read<uint16_t>(start)), 0};
    }

    std::span<const std::byte> data(uint32_t target) const {
        if (target & kMark) throw Damaged();
        // Offsets in the tree count from the table, but the data is given by its address in the
        // loaded library and needs fileOffset.
        const uint64_t address = _library.read<uint32_t>(_table + target);
        const uint64_t size = _library.read<uint32_t>(_table + target + 4);
        return _library.at(fileOffset(address, size), size);
    }

    // Where the bytes at an address of the loaded library stand in the file.
    uint64_t fileOffset(uint64_t address, uint64_t size) const {
        for (uint64_t index = 0; index < _sectionCount; ++index) {
            const uint64_t section = _sections + index * 40;
            const uint64_t start = _library.read<uint32_t>(section + 12);
            const uint64_t length = _library.read<uint32_t>(section + 16);
            // The length is what the section has in the file. With start 0x1000, length 0x200 and
            // file position 0x400, 16 bytes at 0x1010 stand at 0x410, while 16 bytes at 0x11F8
            // reach past the end and do not match.
            if (address >= start && address - start <= length && size <= length - (address - start))
                return _library.read<uint32_t>(section + 20) + address - start;
        }
        throw Damaged();
    }

    Bytes _library;
    uint64_t _sections = 0;
    uint64_t _sectionCount = 0;
    uint64_t _table = 0;
    uint64_t _entriesSeen = 0;
    std::vector<Resource> _found;
};

// How far a language is from what a user reads: that very one, a relative, neutral, American English, any other.
int distance(LANGID language, LANGID users) {
    if (language == users) return 0;
    // For a user of 0x0407, 0x0807 shares the low ten bits and counts 1, so it wins over neutral
    // and American English.
    if (PRIMARYLANGID(language) == PRIMARYLANGID(users)) return 1;
    if (language == 0) return 2;
    if (language == 0x0409) return 3;
    return 4;
}

// Windows keeps a library in memory after its last user, in case another one comes.
struct KeptLibrary {
    std::filesystem::file_time_type written;
    std::shared_ptr<const LibraryFile> library;
};
std::mutex lock;
std::map<std::filesystem::path, KeptLibrary> libraries;

// Nothing to load. Emptying the map gives up the libraries of this computer; one that somebody
// still holds lives on through its shared pointer.
const Resident forgetting([] {}, [] { libraries.clear(); });

}  // namespace

MappedFile::MappedFile(const std::filesystem::path& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat status = {};
    if (file < 0 || fstat(file, &status) < 0) throw Damaged();
    const size_t size = static_cast<size_t>(status.st_size);
    // An empty file ends as Damaged too, since mmap refuses a length of 0.
    void* const start = mmap(nullptr, size, PROT_READ, MAP_PRIVATE, file, 0);
    close(file);
    if (start == MAP_FAILED) throw Damaged();
    _bytes = {static_cast<const std::byte*>(start), size};
}

MappedFile::~MappedFile() {
    if (!_bytes.empty()) munmap(const_cast<std::byte*>(_bytes.data()), _bytes.size());
}

ResourceName ResourceName::of(LPCWSTR nameOrId) {
    if (IS_INTRESOURCE(nameOrId)) return {{}, static_cast<WORD>(reinterpret_cast<ULONG_PTR>(nameOrId))};
    const std::u16string_view text(nameOrId);
    // A text such as #24 means the number 24, the same name as MAKEINTRESOURCEW(24).
    if (!text.starts_with(u'#')) return {std::u16string(text), 0};
    WORD id = 0;
    for (char16_t digit : text.substr(1))
        id = static_cast<WORD>(id * 10 + (digit - u'0'));
    return {{}, id};
}

bool ResourceName::operator==(const ResourceName& other) const { return id == other.id && sameName(text, other.text); }

std::shared_ptr<const LibraryFile> LibraryFile::read(const std::filesystem::path& path) try {
    std::lock_guard guard(lock);
    std::error_code ignored;
    const auto written = last_write_time(path, ignored);
    KeptLibrary& kept = libraries[path];
    // A null library is an entry whose first reading failed; it is tried again. Holders of a
    // replaced library keep the old one.
    if (!kept.library || kept.written != written) kept = {written, std::make_shared<LibraryFile>(path)};
    return kept.library;
} catch (const Damaged&) {
    return failed(ERROR_BAD_EXE_FORMAT, nullptr);
}

LibraryFile::LibraryFile(const std::filesystem::path& path) : _file(path) {
    const Bytes file(_file.bytes());
    std::span<const std::byte> image = _file.bytes();  // the library of Windows that has the resources
    if (file.read<uint32_t>(0) == kCodeMark) {
        _hasCode = true;
        image = resourceSection(file);
        if (image.empty()) return;
    } else if (file.read<uint16_t>(0) != kWindowsMark) {
        throw Damaged();
    }
    // The data of each resource is a view into the mapped file, so it is valid only as long as
    // this object.
    _resources = ResourceTable(image).take();
}

const Resource* LibraryFile::find(const ResourceName& type, const ResourceName& name) const {
    if (_resources.empty()) return failed(ERROR_RESOURCE_DATA_NOT_FOUND, nullptr);
    const LANGID users = GetUserDefaultLangID();
    const Resource* best = nullptr;
    bool typeExists = false;
    for (const Resource& resource : _resources) {
        if (resource.type != type) continue;
        typeExists = true;
        if (resource.name != name) continue;
        // Only a strictly smaller distance replaces the choice, so the first of two equals stays.
        if (!best || distance(resource.language, users) < distance(best->language, users)) best = &resource;
    }
    if (best) return best;
    return failed(typeExists ? ERROR_RESOURCE_NAME_NOT_FOUND : ERROR_RESOURCE_TYPE_NOT_FOUND, nullptr);
}

bool LibraryFile::holds(const Resource* resource) const {
    // Compares addresses without following the pointer, so one that belongs to another library, or
    // to none, can be asked about.
    return std::ranges::any_of(_resources, [&](const Resource& own) { return &own == resource; });
}

}  // namespace platform
