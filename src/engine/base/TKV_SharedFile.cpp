/*
 * Opens, reads and rewrites whole files that other processes may have open too. Both open
 * functions share one CreateFileW call, and their handle goes on to ReadAll or WriteAll, which
 * move the content in one piece and keep to the same size limit. Files that cannot be read are
 * logged and noted through TellUnreadFile; a failed write shows only in the result.
 */
#include "engine/base/TKV_SharedFile.h"

#include "pal/file_status.h"
#include "pal/file_waits.h"
#include "pal/portable/palLog.h"

namespace {

constexpr DWORD kShareAll = FILE_SHARE_READ | FILE_SHARE_WRITE;
constexpr DWORD kLargestFile = 64 << 20;  // room for several exceptions on each of the most pages

FileHandle OpenShared(const WideText& path, DWORD access, DWORD disposition) {
    return OnceFree([&] {
        return FileHandle(
            CreateFileW(path.c_str(), access, kShareAll, nullptr, disposition, FILE_ATTRIBUTE_NORMAL, nullptr));
    });
}

// The name of a saved ticket may be an application's comment on its job: that of a folder, or of nothing at all.
bool IsFileThere(const WideText& path) {
    // The failed open left this error, so it has to be read before another system call can replace
    // it.
    const DWORD error = GetLastError();
    if (IsNotFound(error) || error == ERROR_INVALID_NAME) return false;
    // A folder fails to open too and is told apart here. When even the attributes cannot be had,
    // the file counts as present.
    const DWORD attributes = GetFileAttributesW(path.c_str());
    return attributes == INVALID_FILE_ATTRIBUTES || !(attributes & FILE_ATTRIBUTE_DIRECTORY);
}

WideText PathOf(const FileHandle& file) {
    WCHAR path[1024];
    const DWORD length = GetFinalPathNameByHandleW(file.get(), path, static_cast<DWORD>(std::size(path)), 0);
    return length < std::size(path) ? WideText(path, length) : WideText();
}

}  // namespace

void TellUnreadFile(const WideText& path) {
    palLogWrite(palLogError, "TellUnreadFile", "A file with settings cannot be read: %s", ToAnsi(path).c_str());
    NoteMissedFile();
}

FileHandle OpenSharedFile(WideView path) {
    const WideText name(path);
    FileHandle file = OpenShared(name, GENERIC_READ, OPEN_EXISTING);
    if (!file && IsFileThere(name)) TellUnreadFile(name);
    return file;
}

// OPEN_ALWAYS leaves the old content in place, so that WriteAll can still compare sizes before it
// overwrites.
FileHandle CreateSharedFile(WideView path) { return OpenShared(WideText(path), GENERIC_WRITE, OPEN_ALWAYS); }

bool ReadAll(const FileHandle& file, std::string& bytes) {
    if (!file) return false;
    DWORD sizeHigh = 0, count = 0;
    const DWORD size = GetFileSize(file.get(), &sizeHigh);
    const auto read = [&] { return ReadFile(file.get(), bytes.data(), size, &count, nullptr); };
    // A failed GetFileSize gives 0xFFFFFFFF, which this limit refuses as well.
    if (sizeHigh == 0 && size <= kLargestFile) {
        bytes.resize(size);
        // An empty file is a success; fewer bytes than announced are not.
        if (size == 0 || (OnceFree(read) && count == size)) return true;
    }
    TellUnreadFile(PathOf(file));
    return false;
}

// The room is taken first, so that a full disk shows before anything is overwritten.
bool WriteAll(const FileHandle& file, std::string_view bytes) {
    if (bytes.size() > kLargestFile) return false;  // it could never be read again
    const auto seek = [&](DWORD position) {
        return SetFilePointer(file.get(), position, nullptr, FILE_BEGIN) == position;
    };
    const auto resize = [&](DWORD size) { return seek(size) && SetEndOfFile(file.get()); };
    const DWORD size = static_cast<DWORD>(bytes.size()), oldSize = GetFileSize(file.get(), nullptr);
    if (oldSize == INVALID_FILE_SIZE || (size > oldSize && !resize(size))) return false;
    DWORD count = 0;
    const auto write = [&] { return WriteFile(file.get(), bytes.data(), size, &count, nullptr); };
    const bool written = seek(0) && OnceFree(write) && count == size;
    // Going from 300 bytes to 100 cuts off the old tail; a failed write that grew 100 to 300
    // returns to 100.
    const bool ended = resize(written ? size : oldSize);
    return written && ended;
}
