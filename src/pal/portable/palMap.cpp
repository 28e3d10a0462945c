#include <new>

#include "pal/portable/pal.h"

namespace {

DWORD MapOpenFile(palMapping& mapping, DWORD mode, ULONGLONG size) {
    const bool writable = (mode & palFileAccess) == palFileAccess;
    if (size == 0) {
        if (const DWORD error = palFileSize(mapping.file.get(), &size)) return error;
    }
    mapping.size = size;
    mapping.section =
        FileSection(CreateFileMappingW(mapping.file.get(), nullptr, writable ? PAGE_READWRITE : PAGE_READONLY,
                                       static_cast<DWORD>(size >> 32), static_cast<DWORD>(size), nullptr));
    if (!mapping.section) return GetLastError();
    mapping.view = FileView(
        MapViewOfFile(mapping.section.get(), writable ? FILE_MAP_READ | FILE_MAP_WRITE : FILE_MAP_READ, 0, 0, 0));
    return mapping.view ? ERROR_SUCCESS : GetLastError();
}

template <typename Open, typename Name>
DWORD MapFile(Open open, Name name, DWORD mode, ULONGLONG size, palMapping** result) {
    if (mode & palFileAppend) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return ERROR_INVALID_PARAMETER;
    }
    std::unique_ptr<palMapping> mapping(new (std::nothrow) palMapping);
    if (!mapping) return ERROR_NOT_ENOUGH_MEMORY;
    if (const DWORD error = open(name, mode, mapping->file.out())) return error;
    if (const DWORD error = MapOpenFile(*mapping, mode, size)) return error;
    *result = mapping.release();
    return ERROR_SUCCESS;
}

}  // namespace

DWORD palFileMap(LPCWSTR name, DWORD mode, ULONGLONG size, palMapping** mapping) {
    return MapFile(palFileOpen, name, mode, size, mapping);
}
DWORD palFileMapA(LPCSTR name, DWORD mode, ULONGLONG size, palMapping** mapping) {
    return MapFile(palFileOpenA, name, mode, size, mapping);
}
void palFileUnmap(palMapping* mapping) { delete mapping; }
