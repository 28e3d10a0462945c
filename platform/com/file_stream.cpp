/*
 * Opens a file as a stream whose reads and writes go straight to the Win32 handle, which the
 * object owns until its last Release closes it.
 */
#include <shlwapi.h>
#include <windows.h>

#include "com/object.h"

namespace platform {
namespace {

HRESULT lastFailure() {
    // Must run right after the failed call, since another Win32 call may overwrite the thread's
    // error.
    const DWORD error = GetLastError();
    return HRESULT_FROM_WIN32(error);
}

class FileStream final : public ComObject<IStream> {
  public:
    explicit FileStream(HANDLE file) : _file(file) {}

    HRESULT STDMETHODCALLTYPE Read(void* buffer, ULONG size, ULONG* read) override {
        // At the end of the file ReadFile succeeds with zero bytes, so the count tells the end,
        // not the result.
        return ReadFile(_file, buffer, size, read, nullptr) ? S_OK : lastFailure();
    }

    HRESULT STDMETHODCALLTYPE Write(const void* buffer, ULONG size, ULONG* written) override {
        return WriteFile(_file, buffer, size, written, nullptr) ? S_OK : lastFailure();
    }

  private:
    ~FileStream() override { CloseHandle(_file); }

    const HANDLE _file;
};

}  // namespace
}  // namespace platform

using namespace platform;

HRESULT WINAPI SHCreateStreamOnFileW(LPCWSTR name, DWORD mode, IStream** stream) {
    if (!stream) return E_INVALIDARG;
    *stream = nullptr;
    // STGM_CREATE empties a file that exists; without it a missing file is a failure.
    const HANDLE file =
        CreateFileW(name, (mode & STGM_WRITE) ? GENERIC_WRITE : GENERIC_READ, FILE_SHARE_READ | FILE_SHARE_WRITE,
                    nullptr, (mode & STGM_CREATE) ? CREATE_ALWAYS : OPEN_EXISTING, FILE_ATTRIBUTE_NORMAL, nullptr);
    if (file == INVALID_HANDLE_VALUE) return lastFailure();
    *stream = new FileStream(file);
    return S_OK;
}
