/*
 * Opens, reads, writes, deletes and moves files while applying Windows' sharing rules to the
 * openings made in this process. openFile looks the name up, checks the request, opens a
 * descriptor and enters a claim in a table keyed by device and inode; the OpenFile it returns owns
 * both and gives them up when destroyed. deleteFile and moveFile consult the same table under the
 * same lock, so no claim can slip in between their check and the change on disk. Where a name
 * comes into being, the creation lock is taken before the table's lock or together with it.
 */
#include "files/open_file.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <map>
#include <mutex>
#include <vector>

#include "files/access_lists.h"
#include "files/path.h"
#include "kernel/faults.h"

namespace platform {
namespace {

constexpr DWORD kShareAll = FILE_SHARE_READ | FILE_SHARE_WRITE | FILE_SHARE_DELETE;

// What an opening does with the file and what it lets others do meanwhile, both in the bits of FILE_SHARE_...
struct Claim {
    DWORD uses;
    DWORD shares;
    bool operator==(const Claim&) const = default;
    // Each side's uses must lie within what the other shares, so the order of opening doesn't
    // matter. A held claim that reads and shares reading {1, 1} meets one that writes and shares
    // both {2, 3}: 2 & ~1 leaves 2, a clash.
    bool clashesWith(const Claim& other) const { return (uses & ~other.shares) || (other.uses & ~shares); }
};

// Files are told apart by device and inode, not by path, so openings through different spellings
// or hard links meet in one entry.
struct FileId {
    dev_t device;
    ino_t number;
    auto operator<=>(const FileId&) const = default;
};

// An entry lives only as long as it has claims: claimFile adds one under the lock that made the
// entry, and giveUpClaim erases the entry with the last. moveFile relies on this when it takes an
// entry to mean an open file.
struct Openings {
    std::vector<Claim> claims;
    bool doomed = false;  // the file goes with its last opening

    bool admit(const Claim& claim) const {
        return std::ranges::none_of(claims, [&](const Claim& held) { return held.clashesWith(claim); });
    }
};

struct OpenFiles {
    std::mutex lock;
    std::map<FileId, Openings> byId;
};

// Never destroyed: files may be closed by destructors that run when the process ends.
OpenFiles& openFiles() {
    static OpenFiles& instance = *new OpenFiles;
    return instance;
}

// Held while a name comes into being, so that "a.txt" and "A.TXT" can't both be created.
std::mutex creation;

std::atomic<int64_t> diskLeft = -1;  // below 0: no limit

bool empties(const OpenRequest& request) {
    return request.disposition == CREATE_ALWAYS || request.disposition == TRUNCATE_EXISTING;
}
bool creates(const OpenRequest& request) {
    return request.disposition != OPEN_EXISTING && request.disposition != TRUNCATE_EXISTING;
}

// Must give the same claim for the same request every time, because giveUpClaim works it out anew
// to find it in the list.
Claim claimOf(const OpenRequest& request) {
    DWORD uses = 0;
    if (request.access & GENERIC_READ) uses |= FILE_SHARE_READ;
    // Emptying a file counts as writing even when the access asks only for reading.
    if ((request.access & GENERIC_WRITE) || empties(request)) uses |= FILE_SHARE_WRITE;
    if (request.flagsAndAttributes & FILE_FLAG_DELETE_ON_CLOSE) uses |= FILE_SHARE_DELETE;
    return {uses, uses ? request.share : kShareAll};  // who only looks at attributes is in nobody's way
}

FileId idOf(const struct stat& file) { return {file.st_dev, file.st_ino}; }

struct stat statusOf(int descriptor) {
    struct stat file = {};
    fstat(descriptor, &file);
    return file;
}

// Enters the opening's claim. The file may have been deleted since its name was looked up: then the answer is 2.
DWORD claimFile(int descriptor, const OpenRequest& request, bool existed) {
    OpenFiles& open = openFiles();
    std::lock_guard guard(open.lock);
    // Read under the lock that deleteFile holds while it unlinks, so a deletion there comes either
    // before this check or after the claim is entered.
    const struct stat file = statusOf(descriptor);
    if (file.st_nlink == 0) return ERROR_FILE_NOT_FOUND;
    const Claim claim = claimOf(request);
    // Only a file that was there before is refused: whoever creates a read-only file may still
    // write through that first opening.
    if (existed && !(file.st_mode & S_IWUSR) && (claim.uses & ~FILE_SHARE_READ)) return ERROR_ACCESS_DENIED;
    Openings& openings = open.byId[idOf(file)];
    if (openings.doomed) return ERROR_ACCESS_DENIED;
    if (!openings.admit(claim)) return ERROR_SHARING_VIOLATION;
    openings.claims.push_back(claim);
    return 0;
}

void giveUpClaim(FileId id, const OpenRequest& request, const std::filesystem::path& path) {
    OpenFiles& open = openFiles();
    std::lock_guard guard(open.lock);
    const auto file = open.byId.find(id);
    Openings& openings = file->second;
    // Equal claims are interchangeable, so it doesn't matter whose is erased. One must be there,
    // since claimFile entered it from the same request.
    openings.claims.erase(std::ranges::find(openings.claims, claimOf(request)));
    // The mark is set when such an opening closes, not when it is made. From then on claimFile
    // turns newcomers away, and the last opening to close removes the name.
    if (request.flagsAndAttributes & FILE_FLAG_DELETE_ON_CLOSE) openings.doomed = true;
    if (!openings.claims.empty()) return;
    if (openings.doomed) unlink(path.c_str());
    open.byId.erase(file);
}

DWORD refusal(std::u16string_view name, const RealPath& file, const OpenRequest& request) {
    const bool asFolder = name.ends_with(u'\\') || name.ends_with(u'/');
    if (file.error && file.error != ERROR_FILE_NOT_FOUND) return file.error;
    if (file.error && !creates(request)) return file.error;
    // A separator at the end means a folder, which can be neither opened nor created here:
    // "C:\Temp\" gets 3 even when it exists.
    if (asFolder) return ERROR_PATH_NOT_FOUND;
    if (!file.error && request.disposition == CREATE_NEW) return ERROR_FILE_EXISTS;
    if (!file.error && std::filesystem::is_directory(file.path)) return ERROR_ACCESS_DENIED;
    const bool changes = claimOf(request).uses & ~FILE_SHARE_READ;
    // A new file has no rights of its own yet, so its folder must allow adding. For an existing
    // one, writing, emptying or deleting on close needs "change", all else "read".
    const bool isAllowed =
        file.error ? mayUse(file.path.parent_path(), "add") : mayUse(file.path, changes ? "change" : "read");
    return isAllowed ? 0 : ERROR_ACCESS_DENIED;
}

int openDescriptor(const std::filesystem::path& path, const OpenRequest& request, bool existed) {
    int flags = O_CLOEXEC;
    // CREATE_ALWAYS needs a writable descriptor for the later ftruncate even when only reading was
    // asked for. Without either, the flags stay at O_RDONLY, which is 0.
    if ((request.access & GENERIC_WRITE) || empties(request))
        flags |= (request.access & GENERIC_READ) ? O_RDWR : O_WRONLY;
    // O_CREAT is left out for a file that was found, so that one deleted in between fails with
    // ENOENT and openFile looks again.
    if (!existed) flags |= O_CREAT | (request.disposition == CREATE_NEW ? O_EXCL : 0);
    return open(path.c_str(), flags, (request.flagsAndAttributes & FILE_ATTRIBUTE_READONLY) ? 0444 : 0666);
}

}  // namespace

OpenFile::OpenFile(std::u16string_view name, const OpenRequest& request, std::filesystem::path path, int descriptor)
    : _name(name), _request(request), _path(std::move(path)), _descriptor(descriptor) {}

OpenFile::~OpenFile() {
    // The open descriptor keeps the inode from being reused, so the id still leads to this file's
    // entry even when its name is gone.
    giveUpClaim(idOf(statusOf(_descriptor)), _request, _path);
    close(_descriptor);  // last: a deleted file's id may be given to a new one from here on
}

DWORD OpenFile::read(void* buffer, DWORD size, DWORD& done) {
    done = 0;
    if (!reads()) return ERROR_ACCESS_DENIED;
    // One call may deliver less than was asked for, so it goes on until the buffer is full or the
    // file ends. After an error, done still tells how much arrived.
    while (done < size) {
        const ssize_t count = ::read(_descriptor, static_cast<char*>(buffer) + done, size - done);
        if (count < 0) return errorFrom(errno);
        if (count == 0) break;
        done += static_cast<DWORD>(count);
    }
    return 0;
}

DWORD OpenFile::write(const void* buffer, DWORD size, DWORD& done) {
    done = 0;
    if (!writes()) return ERROR_ACCESS_DENIED;
    // Room is taken for the whole write beforehand, and only for what lies past the present end:
    // 30 bytes at position 90 of a 100-byte file need 20.
    if (DWORD error = makeRoom(lseek(_descriptor, 0, SEEK_CUR) + size)) return error;
    while (done < size) {
        const ssize_t count = ::write(_descriptor, static_cast<const char*>(buffer) + done, size - done);
        if (count < 0) return errorFrom(errno);
        done += static_cast<DWORD>(count);
    }
    return 0;
}

DWORD OpenFile::seek(int64_t distance, DWORD method, uint64_t& position, uint64_t furthest) {
    if (method > FILE_END) return ERROR_INVALID_PARAMETER;
    const int64_t from = method == FILE_BEGIN ? 0 : method == FILE_END ? size() : lseek(_descriptor, 0, SEEK_CUR);
    int64_t target;
    // The sum is checked before use, since a signed overflow is undefined. A target beyond the end
    // of the file is allowed, and position changes only on success.
    if (__builtin_add_overflow(from, distance, &target)) return ERROR_INVALID_PARAMETER;
    if (target < 0) return ERROR_NEGATIVE_SEEK;
    if (static_cast<uint64_t>(target) > furthest) return ERROR_INVALID_PARAMETER;
    if (lseek(_descriptor, target, SEEK_SET) < 0) return errorFrom(errno);
    position = target;
    return 0;
}

DWORD OpenFile::resize(uint64_t size) {
    if (!writes()) return ERROR_ACCESS_DENIED;
    if (DWORD error = makeRoom(size)) return error;
    return ftruncate(_descriptor, static_cast<off_t>(size)) < 0 ? errorFrom(errno) : 0;
}

uint64_t OpenFile::size() const { return statusOf(_descriptor).st_size; }

DWORD OpenFile::makeRoom(uint64_t end) {
    int64_t left = diskLeft;
    if (left < 0) return 0;
    // Negative or 0 when the file shrinks or is overwritten; the limit then stays as it is.
    const int64_t growth = static_cast<int64_t>(end) - static_cast<int64_t>(size());
    while (left >= 0 && growth > 0) {
        if (growth > left) return ERROR_DISK_FULL;
        // A failed exchange reloads left, and the check runs again. With 100 left and a growth of
        // 30, another thread may take 80 first: left becomes 20 and the answer is ERROR_DISK_FULL.
        // A limit lifted meanwhile makes left negative and ends the loop.
        if (diskLeft.compare_exchange_weak(left, left - growth)) break;
    }
    return 0;
}

std::shared_ptr<OpenFile> openFile(std::u16string_view name, const OpenRequest& request) {
    const auto refused = [](DWORD error) { return failed(error, std::shared_ptr<OpenFile>()); };
    if (request.disposition < CREATE_NEW || request.disposition > TRUNCATE_EXISTING ||
        (request.disposition == TRUNCATE_EXISTING && !(request.access & GENERIC_WRITE)))
        return refused(ERROR_INVALID_PARAMETER);

    std::unique_lock creating(creation, std::defer_lock);
    // Each pass starts from a fresh lookup, because the file may appear or vanish between any two
    // steps.
    while (true) {
        const RealPath file = realPath(name);
        const bool existed = !file.error;
        if (DWORD error = refusal(name, file, request)) return refused(error);
        // The lock is taken only once a name turns out to be missing, so opening existing files
        // doesn't wait for it. It is then kept until the function returns.
        if (!existed && !creating.owns_lock()) {
            creating.lock();
            continue;  // somebody may just have created it
        }
        const int descriptor = openDescriptor(file.path, request, existed);
        if (descriptor < 0 && errno == ENOENT && existed) continue;  // deleted meanwhile
        if (descriptor < 0) return refused(errno == EEXIST ? ERROR_FILE_EXISTS : errorFrom(errno));
        if (DWORD error = claimFile(descriptor, request, existed)) {
            close(descriptor);
            if (error == ERROR_FILE_NOT_FOUND) continue;
            return refused(error);
        }
        // From here on the object owns descriptor and claim, so the early return below gives both
        // up through its destructor.
        auto opened = std::make_shared<OpenFile>(name, request, file.path, descriptor);
        if (!existed) noteCreator(file.path);
        // Emptied only after the claim was admitted; with O_TRUNC at the opening, a request
        // refused for sharing would already have destroyed the contents.
        if (existed && empties(request) && ftruncate(descriptor, 0) < 0) return refused(errorFrom(errno));
        if (creates(request)) SetLastError(existed ? ERROR_ALREADY_EXISTS : 0);
        return opened;
    }
}

DWORD deleteFile(const std::filesystem::path& path) {
    OpenFiles& open = openFiles();
    std::lock_guard guard(open.lock);
    struct stat file;
    if (stat(path.c_str(), &file) < 0) return errorFrom(errno);
    if (S_ISDIR(file.st_mode) || !(file.st_mode & S_IWUSR)) return ERROR_ACCESS_DENIED;
    const auto openings = open.byId.find(idOf(file));
    // Deleting is tested as a claim that uses deletion and shares everything, so it clashes just
    // with openings that don't share deletion. The claim is never entered.
    if (openings != open.byId.end() && !openings->second.admit({FILE_SHARE_DELETE, kShareAll}))
        return ERROR_SHARING_VIOLATION;
    return unlink(path.c_str()) < 0 ? errorFrom(errno) : 0;
}

DWORD moveFile(const std::filesystem::path& from, const std::filesystem::path& to, bool replace) {
    OpenFiles& open = openFiles();
    // A move makes a new name, so it must also keep out openFile's creations. scoped_lock takes
    // both locks without risk of deadlock.
    std::scoped_lock guard(creation, open.lock);
    struct stat file;
    if (stat(from.c_str(), &file) < 0) return errorFrom(errno);
    const auto openings = open.byId.find(idOf(file));
    if (openings != open.byId.end() && !openings->second.admit({FILE_SHARE_DELETE, kShareAll}))
        return ERROR_SHARING_VIOLATION;
    if (stat(to.c_str(), &file) == 0) {
        if (!replace) return ERROR_ALREADY_EXISTS;
        // The file to be replaced may not be open at all, even by somebody who shares its
        // deletion.
        if (S_ISDIR(file.st_mode) || !(file.st_mode & S_IWUSR) || open.byId.contains(idOf(file)))
            return ERROR_ACCESS_DENIED;
    }
    return rename(from.c_str(), to.c_str()) < 0 ? errorFrom(errno) : 0;
}

void limitDisk(uint64_t bytes) { diskLeft = static_cast<int64_t>(bytes); }
void unlimitDisk() { diskLeft = -1; }

DWORD errorFrom(int errnoValue) {
    switch (errnoValue) {
        case ENOENT:
            return ERROR_FILE_NOT_FOUND;
        case ENOTDIR:
            return ERROR_PATH_NOT_FOUND;
        case ENOSPC:
        case EDQUOT:
        case EFBIG:
            return ERROR_DISK_FULL;
        case EINVAL:
            return ERROR_INVALID_PARAMETER;
        default:
            return ERROR_ACCESS_DENIED;
    }
}

}  // namespace platform
