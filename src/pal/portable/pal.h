// Through these functions the common library reaches the operating system. Those that return a DWORD return a system
// error code, 0 for success.
#pragma once

#include <memory>

#include "pal/owners.h"

// Memory. A block may be resized with palRealloc and is given back with palFree. When memory is short, the result is
// null and the last error 8.
void* palAlloc(size_t size);
void* palAllocZero(size_t size);
void* palRealloc(void* block, size_t size);  // on failure the old block stays valid
void palFree(void* block);
LPWSTR palWcsdup(LPCWSTR text);  // null for null
DWORD palGetLastError();

struct PalFreer {
    void operator()(void* block) const { palFree(block); }
};
template <typename Element>
using PalBlock = std::unique_ptr<Element[], PalFreer>;

// Gives the block room for so many elements and keeps what it holds; false, and the block as it was, when memory is
// short.
template <typename Element>
bool ResizeBlock(PalBlock<Element>& block, size_t count) {
    void* resized = palRealloc(block.get(), count * sizeof(Element));
    if (!resized) return false;
    (void)block.release();
    block.reset(static_cast<Element*>(resized));
    return true;
}

// How a file is opened: access, one way of creation, and options.
enum palFileMode : DWORD {
    palFileReadAccess = 0x1,
    palFileWriteAccess = 0x2,
    palFileAccess = palFileReadAccess | palFileWriteAccess,

    palFileOpenExisting = 0x00,
    palFileOpenAlways = 0x10,
    palFileTruncate = 0x20,
    palFileCreateAlways = 0x30,
    palFileCreateNew = 0x50,
    palFileCreation = 0x70,

    palFileAppend = 0x100,     // starts at the end of the file
    palFileTemporary = 0x200,  // the file goes when its handle is closed
};

// Files. A failed open stores the invalid handle.
DWORD palFileOpen(LPCWSTR name, DWORD mode, HANDLE* file);
DWORD palFileOpenA(LPCSTR name, DWORD mode, HANDLE* file);
DWORD palFileClose(HANDLE file);
DWORD palFileRead(HANDLE file, void* destination, DWORD size, ULONGLONG* count);
DWORD palFileWrite(HANDLE file, const void* source, DWORD size, ULONGLONG* count);
DWORD palFileSeek(HANDLE file, LONGLONG distance, DWORD method, ULONGLONG* position);  // method: FILE_BEGIN ...
DWORD palFileSize(HANDLE file, ULONGLONG* size);
DWORD palFileDelete(LPCWSTR name);
DWORD palFileDeleteA(LPCSTR name);

// A name in the temporary folder that no file has yet: the prefix (null for none), a new GUID and ".tmp". The size
// counts characters.
DWORD palTempFileName(LPWSTR destination, size_t size, LPCWSTR prefix);

// The entries of a folder. The pattern carries its own separator ("\\*.dll"); null finds everything. A name points into
// the record and lasts until the next call; null ends the list.
struct palFindRecord;
struct palFindRecordA;
DWORD palFindFirst(LPCWSTR folder, LPCWSTR pattern, palFindRecord** record);
DWORD palFindFirstA(LPCSTR folder, LPCSTR pattern, palFindRecordA** record);
LPCWSTR palFindNext(palFindRecord* record);
LPCSTR palFindNextA(palFindRecordA* record);
void palFindClose(palFindRecord* record);
void palFindClose(palFindRecordA* record);

// A file seen as memory, read-only unless the mode has both accesses. Size 0 maps the whole file.
struct SectionTraits {
    using Handle = HANDLE;
    static Handle none() { return nullptr; }
    static void close(Handle section) { CloseHandle(section); }
};
using FileSection = Owner<SectionTraits>;

struct ViewTraits {
    using Handle = void*;
    static Handle none() { return nullptr; }
    static void close(Handle view) { UnmapViewOfFile(view); }
};
using FileView = Owner<ViewTraits>;

struct palMapping {
    FileHandle file;
    FileSection section;
    FileView view;
    ULONGLONG size = 0;
};
DWORD palFileMap(LPCWSTR name, DWORD mode, ULONGLONG size, palMapping** mapping);
DWORD palFileMapA(LPCSTR name, DWORD mode, ULONGLONG size, palMapping** mapping);
void palFileUnmap(palMapping* mapping);

// One value for each thread. Reading leaves the last error alone, so that a report may still print it.
DWORD palTlsAlloc(DWORD* index);
DWORD palTlsFree(DWORD index);
void* palTlsGet(DWORD index);
DWORD palTlsSet(DWORD index, void* value);

// Locks. The thread that holds one may enter it again.
using palLock = CRITICAL_SECTION;
DWORD palLockCreate(palLock** lock);
DWORD palLockDelete(palLock* lock);
DWORD palLockEnter(palLock* lock);  // 1131: a possible deadlock, and the lock is not held
DWORD palLockLeave(palLock* lock);

// A resource of a loaded module; its bytes belong to the module. A text name is also found when it was stored with the
// quotation marks around it. The size may be null. The module's name is there for systems that have no module handles.
DWORD palResourceLoad(LPCWSTR moduleName, HMODULE module, LPCWSTR type, LPCWSTR name, const BYTE** data,
                      ULONGLONG* size);
DWORD palResourceLoadId(LPCWSTR moduleName, HMODULE module, LPCWSTR type, DWORD id, const BYTE** data, ULONGLONG* size);
