/*
 * Opens a file under Windows sharing rules and gives a writer a second file to change, whose
 * content goes back into the first on commit. The handle in _file is the lock; for writing, open
 * also copies the content to _workingPath. commit copies it back and then lets the lock go, while
 * without a commit the destructor deletes the working copy. An empty _workingPath tells both that
 * there is no copy to deal with.
 */
#include "engine/media/TKV_WinFileLock.h"

#include "pal/file_waits.h"

namespace {

FileHandle OpenFile(const WideText& path, DWORD access, DWORD share, DWORD disposition, DWORD attributes) {
    return OnceFree([&] {
        return FileHandle(CreateFileW(path.c_str(), access, share, nullptr, disposition, attributes, nullptr));
    });
}

// Copies up to the end of the source; false when anything was not read or written.
bool CopyContent(HANDLE source, HANDLE target) {
    BYTE chunk[4096];
    for (;;) {
        DWORD count = 0, written = 0;
        if (!ReadFile(source, chunk, sizeof chunk, &count, nullptr)) return false;
        if (count == 0) return true;
        if (!WriteFile(target, chunk, count, &written, nullptr) || written != count) return false;
    }
}

WideText WorkingPath(WideView path, TKV_FileLock::Naming naming) {
    if (naming == TKV_FileLock::Naming::file) return WideText(path) + TEXT(".tmp");
    size_t folderEnd = path.rfind('\\');
    if (folderEnd == path.npos) folderEnd = path.rfind(':');
    if (folderEnd == path.npos) return TEXT("tmp") + WideText(path);
    return WideText(path.substr(0, folderEnd + 1)) + TEXT("tmp");
}

}  // namespace

TKV_WinFileLock::~TKV_WinFileLock() {
    if (!_workingPath.empty()) DeleteFileW(_workingPath.c_str());
}

TKV_FileLock::Result TKV_WinFileLock::open(WideView path, Access access, Naming naming) {
    const WideText name(path);
    const bool writes = access == Access::write;
    // Share mode 0 shuts out everyone else, while readers admit other readers; a clash ends as
    // kInUse.
    _file = writes ? OpenFile(name, GENERIC_READ | GENERIC_WRITE, 0, OPEN_EXISTING, FILE_ATTRIBUTE_NORMAL)
                   : OpenFile(name, GENERIC_READ, FILE_SHARE_READ, OPEN_EXISTING, FILE_ATTRIBUTE_READONLY);
    if (!_file) return GetLastError() == ERROR_SHARING_VIOLATION ? kInUse : kFailed;
    if (!writes) return kLocked;

    const WideText workingPath = WorkingPath(path, naming);
    FileHandle copy = OpenFile(workingPath, GENERIC_WRITE, 0, CREATE_ALWAYS, FILE_ATTRIBUTE_NORMAL);
    if (copy && CopyContent(_file.get(), copy.get())) {
        _workingPath = workingPath;
        return kLocked;
    }
    if (copy) {
        // The copy is open without sharing, so its handle must be closed before the file can be
        // deleted.
        copy.reset();
        DeleteFileW(workingPath.c_str());
    }
    _file.reset();
    return kNoWorkingCopy;
}

// The file is cut to the copy's length only after all of the copy has arrived in it. Otherwise the copy stays, so that
// nothing of the writer's work is lost.
void TKV_WinFileLock::commit() {
    if (!_workingPath.empty()) {
        FileHandle copy = OpenFile(_workingPath, GENERIC_READ, 0, OPEN_EXISTING, FILE_ATTRIBUTE_NORMAL);
        // Copying in open left the file pointer at the end.
        SetFilePointer(_file.get(), 0, nullptr, FILE_BEGIN);
        if (copy && CopyContent(copy.get(), _file.get()) && SetEndOfFile(_file.get())) {
            copy.reset();
            DeleteFileW(_workingPath.c_str());
        }
        // Cleared after a failed copy too, so that the destructor does not delete the file that
        // was kept.
        _workingPath.clear();
    }
    _file.reset();
}
