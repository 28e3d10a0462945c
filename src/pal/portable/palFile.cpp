#include "pal/file_waits.h"
#include "pal/owners.h"
#include "pal/portable/pal.h"
#include "pal/text.h"

namespace {

DWORD Succeeded(BOOL done) { return done ? ERROR_SUCCESS : GetLastError(); }

DWORD AccessOf(DWORD mode) {
    return ((mode & palFileReadAccess) ? GENERIC_READ : 0) | ((mode & palFileWriteAccess) ? GENERIC_WRITE : 0);
}

DWORD SharingOf(DWORD mode) {
    if (mode & palFileWriteAccess) return FILE_SHARE_WRITE;
    return (mode & palFileReadAccess) ? FILE_SHARE_READ : 0;
}

DWORD DispositionOf(DWORD mode) {
    switch (mode & palFileCreation) {
        case palFileOpenAlways:
            return OPEN_ALWAYS;
        case palFileTruncate:
            return TRUNCATE_EXISTING;
        case palFileCreateAlways:
            return CREATE_ALWAYS;
        case palFileCreateNew:
            return CREATE_NEW;
        default:
            return OPEN_EXISTING;
    }
}

DWORD AttributesOf(DWORD mode) {
    return FILE_ATTRIBUTE_NORMAL |
           ((mode & palFileTemporary) ? FILE_ATTRIBUTE_TEMPORARY | FILE_FLAG_DELETE_ON_CLOSE : 0);
}

template <typename Create, typename Name>
DWORD OpenFileWith(Create create, Name name, DWORD mode, HANDLE* file) {
    FileHandle opened = OnceFree([&] {
        return FileHandle(
            create(name, AccessOf(mode), SharingOf(mode), nullptr, DispositionOf(mode), AttributesOf(mode), nullptr));
    });
    DWORD error = opened ? ERROR_SUCCESS : GetLastError();
    if (opened && (mode & palFileAppend)) {
        ULONGLONG end;
        error = palFileSeek(opened.get(), 0, FILE_END, &end);
        if (error) opened.reset();
    }
    *file = opened.release();
    return error;
}

// Files longer than 4 GiB come in two halves. A low half of all ones is a failure only when the last error says so.
DWORD JoinHalves(DWORD low, DWORD high, ULONGLONG* value) {
    if (low == 0xFFFFFFFF) {
        if (const DWORD error = GetLastError()) return error;
    }
    *value = ULONGLONG{high} << 32 | low;
    return ERROR_SUCCESS;
}

}  // namespace

DWORD palFileOpen(LPCWSTR name, DWORD mode, HANDLE* file) { return OpenFileWith(CreateFileW, name, mode, file); }
DWORD palFileOpenA(LPCSTR name, DWORD mode, HANDLE* file) { return OpenFileWith(CreateFileA, name, mode, file); }
DWORD palFileClose(HANDLE file) { return Succeeded(CloseHandle(file)); }
DWORD palFileDelete(LPCWSTR name) { return Succeeded(DeleteFileW(name)); }
DWORD palFileDeleteA(LPCSTR name) { return Succeeded(DeleteFileA(name)); }

DWORD palFileRead(HANDLE file, void* destination, DWORD size, ULONGLONG* count) {
    DWORD read = 0;
    if (!ReadFile(file, destination, size, &read, nullptr)) return GetLastError();
    *count = read;
    return ERROR_SUCCESS;
}

DWORD palFileWrite(HANDLE file, const void* source, DWORD size, ULONGLONG* count) {
    DWORD written = 0;
    if (!WriteFile(file, source, size, &written, nullptr)) return GetLastError();
    *count = written;
    return ERROR_SUCCESS;
}

DWORD palFileSeek(HANDLE file, LONGLONG distance, DWORD method, ULONGLONG* position) {
    LONG high = static_cast<LONG>(distance >> 32);
    const DWORD low = SetFilePointer(file, static_cast<LONG>(distance), &high, method);
    return JoinHalves(low, static_cast<DWORD>(high), position);
}

DWORD palFileSize(HANDLE file, ULONGLONG* size) {
    DWORD high = 0;
    const DWORD low = GetFileSize(file, &high);
    return JoinHalves(low, high, size);
}

DWORD palTempFileName(LPWSTR destination, size_t size, LPCWSTR prefix) {
    constexpr size_t kNameSize = 42;  // the GUID in hexadecimal, ".tmp" and the terminator
    if (!prefix) prefix = TEXT("");
    const size_t folder = GetTempPathW(static_cast<DWORD>(size), destination);
    if (folder == 0) return GetLastError();
    if (folder + WideView(prefix).size() + kNameSize > size) {
        SetLastError(ERROR_INSUFFICIENT_BUFFER);
        return ERROR_INSUFFICIENT_BUFFER;
    }
    do {
        GUID id;
        if (const HRESULT result = CoCreateGuid(&id); FAILED(result)) return static_cast<DWORD>(result);
        StringCchPrintfW(destination + folder, size - folder,
                         TEXT("%s%08X-%04X-%04X-%02X%02X-%02X%02X%02X%02X%02X%02X.tmp"), prefix, id.Data1, id.Data2,
                         id.Data3, id.Data4[0], id.Data4[1], id.Data4[2], id.Data4[3], id.Data4[4], id.Data4[5],
                         id.Data4[6], id.Data4[7]);
    } while (GetFileAttributesW(destination) != INVALID_FILE_ATTRIBUTES);
    return ERROR_SUCCESS;
}
