// Opening, reading and writing.
#include <sys/stat.h>
#include <windows.h>

#include <cerrno>
#include <string>

#include "files/open_file.h"
#include "files/path.h"
#include "kernel/faults.h"
#include "kernel/objects.h"
#include "text/buffers.h"
#include "text/codepage.h"

using namespace platform;

namespace {

DWORD highHalf(uint64_t value) { return static_cast<DWORD>(value >> 32); }

// The calls that answer the low half of a position use all ones for failure; the last error tells them apart.
DWORD lowHalf(uint64_t value) {
    const DWORD low = static_cast<DWORD>(value);
    // A size of 0x1FFFFFFFF has the low half 0xFFFFFFFF, which looks like a failure; NO_ERROR
    // tells the caller that it is none.
    if (low == INVALID_SET_FILE_POINTER) SetLastError(NO_ERROR);
    return low;
}

// A file call that a test wants to fail does so for files whose name contains the fault's subject.
DWORD faultOf(const char* call, const OpenFile& file) { return plannedFault(call, file.name()); }

// Success leaves the last error as it was.
BOOL result(DWORD error) { return error ? failed(error, FALSE) : TRUE; }

}  // namespace

HANDLE WINAPI CreateFileW(LPCWSTR name, DWORD access, DWORD share, LPSECURITY_ATTRIBUTES, DWORD disposition,
                          DWORD flagsAndAttributes, HANDLE) {
    if (!name) return failed(ERROR_PATH_NOT_FOUND, INVALID_HANDLE_VALUE);
    if (DWORD error = plannedFault("CreateFileW", name)) return failed(error, INVALID_HANDLE_VALUE);
    auto file = openFile(name, {access, share, disposition, flagsAndAttributes});
    // openFile has already set the last error when it gives no file.
    return file ? openHandle(std::move(file)) : INVALID_HANDLE_VALUE;
}

// A null name becomes an empty one here, so it doesn't take the null branch of CreateFileW.
HANDLE WINAPI CreateFileA(LPCSTR name, DWORD access, DWORD share, LPSECURITY_ATTRIBUTES security, DWORD disposition,
                          DWORD flagsAndAttributes, HANDLE templateFile) {
    const std::u16string wideName = fromAnsi(name ? name : "");
    return CreateFileW(wideName.c_str(), access, share, security, disposition, flagsAndAttributes, templateFile);
}

BOOL WINAPI CloseHandle(HANDLE object) {
    // This reference keeps the object alive past closeHandle, so that its name can still be
    // matched against a planned fault. Even when such a fault makes the call fail, the handle is
    // closed.
    const auto closed = objectOf<KernelObject>(object);
    if (!closed) return FALSE;
    closeHandle(object);
    const auto* file = dynamic_cast<const OpenFile*>(closed.get());
    return result(file ? faultOf("CloseHandle", *file) : plannedFault("CloseHandle"));
}

BOOL WINAPI ReadFile(HANDLE handle, LPVOID buffer, DWORD size, LPDWORD read, LPVOID) {
    // Cleared first, so that an early failure doesn't leave an old count with the caller.
    if (read) *read = 0;
    const auto file = objectOf<OpenFile>(handle);
    if (!file) return FALSE;
    if (DWORD error = faultOf("ReadFile", *file)) return failed(error, FALSE);
    DWORD done;
    const DWORD error = file->read(buffer, size, done);
    // The count is passed on before the error is looked at. It has no initial value, so the file's
    // read must set it even when it fails. At the end of the file the call succeeds with a count
    // of 0.
    if (read) *read = done;
    return result(error);
}

BOOL WINAPI WriteFile(HANDLE handle, LPCVOID buffer, DWORD size, LPDWORD written, LPVOID) {
    if (written) *written = 0;
    const auto file = objectOf<OpenFile>(handle);
    if (!file) return FALSE;
    if (DWORD error = faultOf("WriteFile", *file)) return failed(error, FALSE);
    DWORD done;
    const DWORD error = file->write(buffer, size, done);
    // As in ReadFile, the caller gets the count even if the write failed.
    if (written) *written = done;
    return result(error);
}

DWORD WINAPI SetFilePointer(HANDLE handle, LONG distance, PLONG distanceHigh, DWORD method) {
    const auto file = objectOf<OpenFile>(handle);
    if (!file) return INVALID_SET_FILE_POINTER;
    if (DWORD error = faultOf("SetFilePointer", *file)) return failed(error, INVALID_SET_FILE_POINTER);
    // With a high half, the low one must be taken as unsigned, or its sign would overwrite the
    // upper bits: halves 0 and 0x80000000 mean 2 GB forwards, and two halves of -1 mean one byte
    // back. Without a high half the distance is a signed 32-bit number.
    const int64_t whole =
        distanceHigh ? static_cast<int64_t>(uint64_t(*distanceHigh) << 32 | DWORD(distance)) : int64_t{distance};
    // A caller that passes no high half could not be told of a position beyond 32 bits, so the
    // seek is limited to what fits.
    const uint64_t furthest = distanceHigh ? INT64_MAX : UINT32_MAX;
    uint64_t position;
    if (DWORD error = file->seek(whole, method, position, furthest)) return failed(error, INVALID_SET_FILE_POINTER);
    // Written after the seek has succeeded; a failed one leaves the caller's high half unchanged.
    if (distanceHigh) *distanceHigh = static_cast<LONG>(highHalf(position));
    return lowHalf(position);
}

BOOL WINAPI SetEndOfFile(HANDLE handle) {
    const auto file = objectOf<OpenFile>(handle);
    if (!file) return FALSE;
    if (DWORD error = faultOf("SetEndOfFile", *file)) return failed(error, FALSE);
    uint64_t position;
    // Moving by 0 from the current position changes nothing but tells where it is; the file is
    // then cut or extended to there.
    if (DWORD error = file->seek(0, FILE_CURRENT, position)) return failed(error, FALSE);
    return result(file->resize(position));
}

DWORD WINAPI GetFileType(HANDLE handle) {
    const auto file = objectOf<OpenFile>(handle);
    if (!file) return FILE_TYPE_UNKNOWN;
    if (DWORD error = faultOf("GetFileType", *file)) return failed(error, FILE_TYPE_UNKNOWN);
    struct stat status;
    if (fstat(file->descriptor(), &status) < 0) return failed(errorFrom(errno), FILE_TYPE_UNKNOWN);
    if (S_ISREG(status.st_mode)) return FILE_TYPE_DISK;
    // Whatever is neither a regular file nor a pipe counts as a character device, such as a
    // terminal.
    return S_ISFIFO(status.st_mode) ? FILE_TYPE_PIPE : FILE_TYPE_CHAR;
}

DWORD WINAPI GetFinalPathNameByHandleW(HANDLE handle, LPWSTR path, DWORD size, DWORD) {
    const auto file = objectOf<OpenFile>(handle);
    if (!file) return 0;
    const std::u16string whole = u"\\\\?\\" + fullPath(file->name());
    // Strictly smaller, to leave room for the terminator. For C:\a.txt the whole is 12 characters
    // long: a size of 13 fits, while 12 gets the answer 13, the size to come back with.
    const bool fits = whole.size() < size;
    return fits ? copyText(whole, path, size) : static_cast<DWORD>(whole.size() + 1);
}

DWORD WINAPI GetFileSize(HANDLE handle, LPDWORD sizeHigh) {
    const auto file = objectOf<OpenFile>(handle);
    if (!file) return INVALID_FILE_SIZE;
    if (DWORD error = faultOf("GetFileSize", *file)) return failed(error, INVALID_FILE_SIZE);
    const uint64_t size = file->size();
    // A file of 5 GB, 0x140000000 bytes, gives 1 here and 0x40000000 as the answer.
    if (sizeHigh) *sizeHigh = highHalf(size);
    return lowHalf(size);
}
