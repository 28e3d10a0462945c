// Small owners: what they hold is released on every path. A raw handle or pointer elsewhere only borrows.
#pragma once

#include <memory>
#include <utility>

#include "pal/win32.h"

// Owns one handle. The traits name its type, its empty value and the call that closes it.
template <typename Traits>
class Owner {
  public:
    using Handle = typename Traits::Handle;

    Owner() : _handle(Traits::none()) {}
    explicit Owner(Handle handle) : _handle(handle) {}
    Owner(Owner&& other) noexcept : _handle(other.release()) {}
    Owner& operator=(Owner&& other) noexcept {
        reset(other.release());
        return *this;
    }
    ~Owner() { reset(); }

    Handle get() const { return _handle; }
    explicit operator bool() const { return _handle != Traits::none(); }

    Handle release() { return std::exchange(_handle, Traits::none()); }
    void reset(Handle handle = Traits::none()) {
        Handle old = std::exchange(_handle, handle);
        if (old != Traits::none()) Traits::close(old);
    }

    // For calls that hand out a handle through an address; what was held before is closed.
    Handle* out() {
        reset();
        return &_handle;
    }

  private:
    Handle _handle;
};

struct FileTraits {
    using Handle = HANDLE;
    static Handle none() { return INVALID_HANDLE_VALUE; }
    static void close(Handle file) { CloseHandle(file); }
};
using FileHandle = Owner<FileTraits>;

struct TokenTraits {
    using Handle = HANDLE;
    static Handle none() { return nullptr; }
    static void close(Handle token) { CloseHandle(token); }
};
using TokenHandle = Owner<TokenTraits>;

struct FindTraits {
    using Handle = HANDLE;
    static Handle none() { return INVALID_HANDLE_VALUE; }
    static void close(Handle search) { FindClose(search); }
};
using FindHandle = Owner<FindTraits>;

struct KeyTraits {
    using Handle = HKEY;
    static Handle none() { return nullptr; }
    static void close(Handle key) { RegCloseKey(key); }
};
using RegistryKey = Owner<KeyTraits>;

struct ModuleTraits {
    using Handle = HMODULE;
    static Handle none() { return nullptr; }
    static void close(Handle module) { FreeLibrary(module); }
};
using LoadedModule = Owner<ModuleTraits>;

template <typename Object>
struct DrawingObjectTraits {
    using Handle = Object;
    static Handle none() { return nullptr; }
    static void close(Handle object) { DeleteObject(object); }
};
using LoadedBitmap = Owner<DrawingObjectTraits<HBITMAP>>;

struct DeviceContextTraits {
    using Handle = HDC;
    static Handle none() { return nullptr; }
    static void close(Handle context) { DeleteDC(context); }
};
using DeviceContext = Owner<DeviceContextTraits>;

// A block that the system has allocated for its caller.
template <typename Block>
struct LocalTraits {
    using Handle = Block*;
    static Handle none() { return nullptr; }
    static void close(Handle block) { LocalFree(block); }
};
template <typename Block>
using LocalBlock = Owner<LocalTraits<Block>>;

// A block of the process heap: the allocator on which the module and its callers agree.
struct HeapFreer {
    void operator()(void* block) const { HeapFree(GetProcessHeap(), 0, block); }
};
template <typename Element>
using HeapBlock = std::unique_ptr<Element, HeapFreer>;

// Zero-filled, null when memory is short. The size is given where the block is longer than its head.
template <typename Element>
HeapBlock<Element> MakeHeapBlock(size_t bytes = sizeof(Element)) {
    return HeapBlock<Element>(static_cast<Element*>(HeapAlloc(GetProcessHeap(), HEAP_ZERO_MEMORY, bytes)));
}
