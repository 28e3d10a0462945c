// Files mapped into memory.
#include <sys/mman.h>
#include <windows.h>

#include <cerrno>
#include <map>
#include <mutex>

#include "files/open_file.h"
#include "kernel/faults.h"
#include "kernel/objects.h"

using namespace platform;

namespace {

constexpr uint64_t kAlignment = 64 * 1024;  // of a view's start in the file

struct Mapping final : KernelObject {
    std::shared_ptr<OpenFile> file;  // stays open as long as the mapping or a view of it
    uint64_t size = 0;
    bool writable = false;
};

// Shares the mapping, so a view outlives the closing of the mapping's handle. The size is kept
// because munmap needs it.
struct View {
    std::shared_ptr<Mapping> mapping;
    size_t size;
};

// Guards the views, which are found by their start address.
std::mutex lock;
std::map<LPCVOID, View> views;

}  // namespace

HANDLE WINAPI CreateFileMappingW(HANDLE handle, LPSECURITY_ATTRIBUTES, DWORD protection, DWORD sizeHigh, DWORD sizeLow,
                                 LPCWSTR) {
    auto file = objectOf<OpenFile>(handle);
    if (!file) return nullptr;
    if (DWORD error = plannedFault("CreateFileMappingW", file->name())) return failed(error, nullptr);
    const bool writable = protection == PAGE_READWRITE;
    // Even a mapping for writing needs a file that was opened for reading too.
    if (!file->reads() || (writable && !file->writes())) return failed(ERROR_ACCESS_DENIED, nullptr);
    uint64_t size = uint64_t{sizeHigh} << 32 | sizeLow;
    // A size of 0 stands for the whole file, so an empty file cannot be mapped that way.
    if (size == 0) size = file->size();
    if (size == 0) return failed(ERROR_FILE_INVALID, nullptr);
    // Pages wholly past the end of a file cannot be touched, so the file must first grow to the
    // mapping's size, which a read-only mapping may not cause.
    if (size > file->size()) {
        if (!writable) return failed(ERROR_NOT_ENOUGH_MEMORY, nullptr);
        if (DWORD error = file->resize(size)) return failed(error, nullptr);
    }
    auto mapping = std::make_shared<Mapping>();
    mapping->file = std::move(file);
    mapping->size = size;
    mapping->writable = writable;
    return openHandle(std::move(mapping));
}

LPVOID WINAPI MapViewOfFile(HANDLE handle, DWORD access, DWORD offsetHigh, DWORD offsetLow, SIZE_T size) {
    auto mapping = objectOf<Mapping>(handle);
    if (!mapping) return nullptr;
    if (DWORD error = plannedFault("MapViewOfFile", mapping->file->name())) return failed(error, nullptr);
    const uint64_t offset = uint64_t{offsetHigh} << 32 | offsetLow;
    const bool writes = (access & FILE_MAP_WRITE) != 0;
    if (offset % kAlignment) return failed(ERROR_MAPPED_ALIGNMENT, nullptr);
    // The offset is checked first, so the subtraction cannot wrap. In a mapping of 100000 bytes, a
    // view from 65536 may have at most 34464.
    if (offset >= mapping->size || size > mapping->size - offset || (writes && !mapping->writable))
        return failed(ERROR_ACCESS_DENIED, nullptr);
    if (size == 0) size = mapping->size - offset;
    // Shared, so that writes reach the file and its other views.
    void* view = mmap(nullptr, size, writes ? PROT_READ | PROT_WRITE : PROT_READ, MAP_SHARED,
                      mapping->file->descriptor(), static_cast<off_t>(offset));
    if (view == MAP_FAILED) return failed(ERROR_NOT_ENOUGH_MEMORY, nullptr);
    std::lock_guard guard(lock);
    views[view] = {std::move(mapping), size};
    return view;
}

BOOL WINAPI UnmapViewOfFile(LPCVOID view) {
    std::lock_guard guard(lock);
    // Finds just the exact address that MapViewOfFile returned, not one inside the view. The
    // extracted entry holds the mapping until after munmap.
    const auto entry = views.extract(view);
    if (!entry) return failed(ERROR_INVALID_ADDRESS, FALSE);
    munmap(const_cast<void*>(entry.key()), entry.mapped().size);
    return TRUE;
}
