/*
 * Checks files, folders, searches, mappings and access rights against the simulated disk of a
 * Machine. Each test builds its own Machine, fills it through write() and works on it through the
 * Windows calls; results are then read from the machine or through further calls. Most
 * expectations concern the exact error code, so the helpers set or fetch the last error right
 * around the call under test. Names are compared without regard to case throughout.
 */
#include <gtest/gtest.h>
#include <windows.h>

#include <atomic>
#include <thread>

#include "testing/machine.h"

using namespace platform;

namespace {

constexpr DWORD kReadWrite = GENERIC_READ | GENERIC_WRITE;
constexpr DWORD kShareBoth = FILE_SHARE_READ | FILE_SHARE_WRITE;

// Plants 0xBAD as the last error, so that a caller can tell an opening that left the error alone
// from one that set it to 0.
HANDLE open(const char16_t* name, DWORD access, DWORD share, DWORD disposition, DWORD attributes = 0) {
    SetLastError(0xBAD);
    return CreateFileW(name, access, share, nullptr, disposition, attributes | FILE_ATTRIBUTE_NORMAL, nullptr);
}

// The error with which a file opens: what creating dispositions leave behind on success, 0xBAD where they leave
// nothing.
DWORD openError(const char16_t* name, DWORD access, DWORD share, DWORD disposition) {
    const HANDLE file = open(name, access, share, disposition);
    const DWORD error = GetLastError();
    // The handle and the error must agree: an invalid handle needs a real error, while a valid one
    // allows only 0xBAD, 0 or ERROR_ALREADY_EXISTS.
    EXPECT_EQ(file == INVALID_HANDLE_VALUE, error != 0xBAD && error != 0 && error != ERROR_ALREADY_EXISTS);
    if (file != INVALID_HANDLE_VALUE) CloseHandle(file);
    return error;
}

// Takes a literal, whose size includes the terminator, and writes it without that. Returns 0 only
// if the whole text was written, otherwise the last error.
template <size_t size>
DWORD write(HANDLE file, const char (&text)[size]) {
    DWORD written = 0;
    return WriteFile(file, text, size - 1, &written, nullptr) && written == size - 1 ? 0 : GetLastError();
}

// Joins the names found, each followed by a space, or gives "error" and its number if the search
// cannot start.
std::string listing(const char16_t* pattern) {
    WIN32_FIND_DATAW data;
    std::string names;
    const HANDLE search = FindFirstFileW(pattern, &data);
    if (search == INVALID_HANDLE_VALUE) return "error " + std::to_string(GetLastError());
    // The first name arrives with the opening of the search, so it is added before the next one is
    // asked for.
    do
        names += utf8(data.cFileName) + ' ';
    while (FindNextFileW(search, &data));
    EXPECT_EQ(GetLastError(), DWORD{ERROR_NO_MORE_FILES});
    EXPECT_TRUE(FindClose(search));
    return names;
}

}  // namespace

TEST(Files, OpenAsTheirDispositionSays) {
    Machine machine;
    machine.write("C:\\a.txt", "text").write("C:\\folder\\b.txt", "");
    // The rows share one disk, so their order matters. new.txt must be missing for OPEN_EXISTING
    // and TRUNCATE_EXISTING before OPEN_ALWAYS makes it, and CREATE_ALWAYS on A.TXT empties a.txt,
    // as the last check confirms. Truncating needs write access, and 6 lies beyond the last
    // disposition.
    const struct {
        const char16_t* name;
        DWORD access, disposition, error;
    } rows[] = {
        {u"C:\\a.txt", GENERIC_READ, OPEN_EXISTING, 0xBAD},
        {u"C:\\a.txt", GENERIC_READ, OPEN_ALWAYS, ERROR_ALREADY_EXISTS},
        {u"C:\\a.txt", GENERIC_WRITE, CREATE_NEW, ERROR_FILE_EXISTS},
        {u"C:\\A.TXT", GENERIC_WRITE, CREATE_ALWAYS, ERROR_ALREADY_EXISTS},
        {u"C:\\new.txt", GENERIC_READ, OPEN_EXISTING, ERROR_FILE_NOT_FOUND},
        {u"C:\\new.txt", GENERIC_WRITE, TRUNCATE_EXISTING, ERROR_FILE_NOT_FOUND},
        {u"C:\\new.txt", GENERIC_WRITE, OPEN_ALWAYS, 0},
        {u"C:\\none\\new.txt", GENERIC_WRITE, CREATE_ALWAYS, ERROR_PATH_NOT_FOUND},
        {u"C:\\new?.txt", GENERIC_WRITE, CREATE_ALWAYS, ERROR_INVALID_NAME},
        {u"C:\\folder", GENERIC_READ, OPEN_EXISTING, ERROR_ACCESS_DENIED},
        {u"C:\\a.txt", GENERIC_READ, TRUNCATE_EXISTING, ERROR_INVALID_PARAMETER},
        {u"C:\\a.txt", GENERIC_READ, 6, ERROR_INVALID_PARAMETER},
    };
    for (const auto& row : rows)
        EXPECT_EQ(openError(row.name, row.access, kShareBoth, row.disposition), row.error)
            << utf8(row.name) << ' ' << row.disposition;
    EXPECT_TRUE(machine.has("C:\\new.txt"));
    EXPECT_EQ(machine.read("C:\\a.txt"), "");
}

TEST(Files, KeepOutWhoeverTheirOpenersDoNotShareThemWith) {
    Machine machine;
    machine.write("C:\\catalogue.cat", "media");
    // Sharing is checked both ways: the second opener's access against what the first shares, and
    // the first's access against what the second shares. In the fourth row the writer shares
    // everything, but the reader does not tolerate writing, so it is kept out. Asking for
    // attributes alone touches no data and passes even an exclusive opening.
    const struct {
        DWORD access, share, otherAccess, otherShare;
        bool together;
    } rows[] = {
        {GENERIC_READ, FILE_SHARE_READ, GENERIC_READ, FILE_SHARE_READ, true},
        {GENERIC_READ, FILE_SHARE_READ, kReadWrite, 0, false},
        {kReadWrite, 0, GENERIC_READ, FILE_SHARE_READ, false},
        {GENERIC_WRITE, kShareBoth, GENERIC_READ, FILE_SHARE_READ, false},
        {GENERIC_WRITE, kShareBoth, GENERIC_READ, kShareBoth, true},
        {kReadWrite, 0, FILE_READ_ATTRIBUTES, 0, true},
    };
    for (const auto& row : rows) {
        const HANDLE file = open(u"C:\\catalogue.cat", row.access, row.share, OPEN_EXISTING);
        EXPECT_EQ(openError(u"C:\\CATALOGUE.CAT", row.otherAccess, row.otherShare, OPEN_EXISTING),
                  row.together ? 0xBAD : ERROR_SHARING_VIOLATION)
            << &row - rows;
        // The second opening is closed already; the first alone blocks the deletion, since it does
        // not share deleting.
        EXPECT_FALSE(DeleteFileW(u"C:\\catalogue.cat"));
        EXPECT_EQ(GetLastError(), DWORD{ERROR_SHARING_VIOLATION});
        CloseHandle(file);
    }
    machine.write("C:\\new.cat", "new media");
    const HANDLE file = open(u"C:\\catalogue.cat", kReadWrite, kShareBoth, OPEN_EXISTING);
    // Copying over an open file works here because its opener shares both reading and writing.
    EXPECT_TRUE(CopyFileW(u"C:\\new.cat", u"C:\\catalogue.cat", FALSE));
    WCHAR path[64];
    EXPECT_EQ(utf8({path, GetFinalPathNameByHandleW(file, path, 64, 0)}), "\\\\?\\C:\\catalogue.cat");
    CloseHandle(file);
    EXPECT_EQ(machine.read("C:\\catalogue.cat"), "new media");
    EXPECT_TRUE(DeleteFileW(u"C:\\catalogue.cat"));
}

TEST(Files, HoldPositionsAndSizesBeyond4GiB) {
    Machine machine;
    const HANDLE file = open(u"C:\\spool.prn", kReadWrite, 0, CREATE_NEW);
    LONG high;
    // The upper half is read and written by the call, so each call sets it afresh. Together the
    // halves make -1, which from position 0 would lead before the start.
    EXPECT_EQ(SetFilePointer(file, -1, &(high = -1), FILE_CURRENT), INVALID_SET_FILE_POINTER);
    EXPECT_EQ(GetLastError(), DWORD{ERROR_NEGATIVE_SEEK});
    // The lower half of a valid position can equal INVALID_SET_FILE_POINTER, so only the last
    // error tells success from failure.
    EXPECT_EQ(SetFilePointer(file, -1, &(high = 1), FILE_BEGIN), 0xFFFFFFFFu);  // 0x1FFFFFFFF
    EXPECT_EQ(GetLastError(), DWORD{NO_ERROR});
    EXPECT_EQ(SetFilePointer(file, 0, nullptr, FILE_CURRENT), INVALID_SET_FILE_POINTER);  // has no room for the result
    EXPECT_EQ(GetLastError(), DWORD{ERROR_INVALID_PARAMETER});
    EXPECT_EQ(write(file, "end"), 0u);
    DWORD sizeHigh;
    // Three bytes from 0x1FFFFFFFF on end at 0x200000002, which makes both halves 2.
    EXPECT_EQ(GetFileSize(file, &sizeHigh), 2u);
    EXPECT_EQ(sizeHigh, 2u);

    // Zeroed and longer than the three bytes read, so the text is terminated.
    char text[8] = {};
    DWORD read = 9;
    EXPECT_EQ(SetFilePointer(file, -3, &(high = -1), FILE_END), 0xFFFFFFFFu);
    EXPECT_TRUE(ReadFile(file, text, sizeof text, &read, nullptr));
    EXPECT_STREQ(text, "end");
    // Reading at the end succeeds with 0 bytes; it is not an error.
    EXPECT_TRUE(ReadFile(file, text, sizeof text, &read, nullptr));
    EXPECT_EQ(read, 0u);
    SetFilePointer(file, 2, nullptr, FILE_BEGIN);
    // Cuts the file at the current position, 2, far below its former end.
    EXPECT_TRUE(SetEndOfFile(file));
    EXPECT_EQ(GetFileSize(file, nullptr), 2u);
    CloseHandle(file);
    EXPECT_FALSE(CloseHandle(file));
    EXPECT_FALSE(ReadFile(INVALID_HANDLE_VALUE, text, 1, &read, nullptr));
    EXPECT_EQ(GetLastError(), DWORD{ERROR_INVALID_HANDLE});
}

TEST(Files, ThatAreReadOnlyRefuseEveryChangeAndSoDoTheirCopies) {
    Machine machine;
    machine.write("C:\\driver\\press.dat", "description");
    EXPECT_TRUE(SetFileAttributesW(u"C:\\driver\\press.dat", FILE_ATTRIBUTE_READONLY));
    // The copy inherits the read-only attribute, and the archive attribute is added because it is
    // a new file.
    EXPECT_TRUE(CopyFileW(u"C:\\driver\\press.dat", u"C:\\copy.dat", FALSE));
    EXPECT_EQ(GetFileAttributesW(u"C:\\copy.dat"), FILE_ATTRIBUTE_READONLY | FILE_ATTRIBUTE_ARCHIVE);
    EXPECT_EQ(openError(u"C:\\copy.dat", GENERIC_WRITE, 0, OPEN_EXISTING), ERROR_ACCESS_DENIED);
    EXPECT_FALSE(CopyFileW(u"C:\\driver\\press.dat", u"C:\\copy.dat", FALSE));
    EXPECT_FALSE(DeleteFileW(u"C:\\copy.dat"));
    EXPECT_EQ(GetLastError(), DWORD{ERROR_ACCESS_DENIED});

    EXPECT_TRUE(SetFileAttributesW(u"C:\\copy.dat", FILE_ATTRIBUTE_NORMAL));
    EXPECT_EQ(openError(u"C:\\copy.dat", GENERIC_WRITE, 0, OPEN_EXISTING), 0xBADu);
    // TRUE forbids replacing, so the existing copy is reported even though it is writable again.
    EXPECT_FALSE(CopyFileW(u"C:\\driver\\press.dat", u"C:\\copy.dat", TRUE));
    EXPECT_EQ(GetLastError(), DWORD{ERROR_FILE_EXISTS});
    // Source and target are the same file in different case; the copy must fail without emptying
    // it, as the next check shows.
    EXPECT_FALSE(CopyFileW(u"C:\\copy.dat", u"C:\\COPY.dat", FALSE));
    EXPECT_EQ(machine.read("C:\\copy.dat"), "description");
    EXPECT_EQ(GetFileAttributesW(u"C:\\driver"), FILE_ATTRIBUTE_DIRECTORY);
    EXPECT_EQ(GetFileAttributesW(u"C:\\none"), INVALID_FILE_ATTRIBUTES);
}

TEST(Files, OpenedToBeDeletedGoWithTheirLastOpening) {
    Machine machine;
    // Every opening shares deletion, which a file marked for deletion demands of those who open it
    // beside the first.
    const DWORD share = kShareBoth | FILE_SHARE_DELETE;
    const HANDLE file = open(u"C:\\a.tmp", kReadWrite, share, CREATE_NEW, FILE_FLAG_DELETE_ON_CLOSE);
    const HANDLE reader = open(u"C:\\a.tmp", GENERIC_READ, share, OPEN_EXISTING);
    CloseHandle(file);
    // Closing the marked handle leaves the file pending: it still exists for the reader and
    // refuses new openings until the reader closes as well.
    EXPECT_TRUE(machine.has("C:\\a.tmp"));
    EXPECT_EQ(openError(u"C:\\a.tmp", GENERIC_READ, share, OPEN_EXISTING), ERROR_ACCESS_DENIED);
    CloseHandle(reader);
    EXPECT_FALSE(machine.has("C:\\a.tmp"));
}

TEST(Files, CanBeToldToFail) {
    Machine machine;
    // Only calls whose name contains the given text fail, whatever its case, so plain.txt opens
    // normally.
    machine.fail("CreateFileW", ERROR_ACCESS_DENIED, "secret");
    EXPECT_EQ(openError(u"C:\\SECRET.txt", GENERIC_WRITE, 0, CREATE_ALWAYS), ERROR_ACCESS_DENIED);
    const HANDLE file = open(u"C:\\plain.txt", GENERIC_WRITE, 0, CREATE_ALWAYS);
    machine.leaveDiskSpace(5);
    EXPECT_EQ(write(file, "123"), 0u);
    // "123" has left room for two bytes. The refused write takes none of it, since "45" then fits
    // exactly.
    EXPECT_EQ(write(file, "456"), ERROR_DISK_FULL);
    EXPECT_EQ(write(file, "45"), 0u);
    SetFilePointer(file, 0, nullptr, FILE_BEGIN);
    EXPECT_EQ(write(file, "abcde"), 0u);  // needs no more room
    machine.failNothing();
    // The position is 5, behind "abcde", so the mark extends the file once the limit is gone.
    EXPECT_EQ(write(file, "!"), 0u);
    CloseHandle(file);
    EXPECT_EQ(machine.read("C:\\plain.txt"), "abcde!");
}

TEST(Folders, ListWhatFitsAPattern) {
    Machine machine;
    machine.write("C:\\d\\Form.ovl", "").write("C:\\d\\form.OVLX", "").write("C:\\d\\b", "").write("C:\\d\\a.ini", "");
    // The dot entries come first, then the names in order regardless of case. "*.*" also fits b,
    // which has no dot. A pattern without wildcards finds the folder itself under its stored name.
    // Error 3 means a missing folder, and 267 a file used as one.
    const std::pair<const char16_t*, const char*> rows[] = {
        {u"C:\\d\\\\*", ". .. a.ini b Form.ovl form.OVLX "},
        {u"C:\\d\\*.*", ". .. a.ini b Form.ovl form.OVLX "},
        {u"C:\\d\\*.OVL", "Form.ovl form.OVLX "},  // the second by its 8.3 name
        {u"C:/d/?.ini", "a.ini "},
        {u"C:\\D", "d "},
        {u"C:\\d\\*.txt", "error 2"},
        {u"C:\\d\\", "error 2"},
        {u"C:\\none\\*", "error 3"},
        {u"C:\\d\\b\\*", "error 267"},
    };
    for (const auto& [pattern, names] : rows)
        EXPECT_EQ(listing(pattern), names) << utf8(pattern);

    WIN32_FIND_DATAA data;
    const HANDLE search = FindFirstFileA("C:\\d\\form.ovlx", &data);
    EXPECT_STREQ(data.cFileName, "form.OVLX");
    // Searching for the short name must lead back to the same file with its long name.
    EXPECT_EQ(listing(wide(std::string("C:\\d\\") + data.cAlternateFileName).c_str()), "form.OVLX ");
    EXPECT_FALSE(FindNextFileA(search, &data));
    EXPECT_TRUE(FindClose(search));
    EXPECT_FALSE(FindClose(search));
}

TEST(Folders, AreMadeOneLevelAtATime) {
    Machine machine;
    EXPECT_FALSE(CreateDirectoryW(u"C:\\a\\b", nullptr));
    EXPECT_EQ(GetLastError(), DWORD{ERROR_PATH_NOT_FOUND});
    // A trailing backslash is accepted, and the folder then also exists under the other case.
    EXPECT_TRUE(CreateDirectoryW(u"C:\\a\\", nullptr));
    EXPECT_FALSE(CreateDirectoryW(u"C:\\A", nullptr));
    EXPECT_EQ(GetLastError(), DWORD{ERROR_ALREADY_EXISTS});
}

TEST(Folders, ForTemporaryFilesAnswerTheirSizeAndNewNames) {
    Machine machine;
    WCHAR folder[MAX_PATH], name[MAX_PATH], other[MAX_PATH];
    const DWORD length = GetTempPathW(MAX_PATH, folder);
    EXPECT_EQ(length, std::u16string_view(folder).size());
    EXPECT_EQ(folder[length - 1], u'\\');
    // The returned length excludes the terminator, so a buffer of exactly that size is one unit
    // short, and the call answers the size needed.
    EXPECT_EQ(GetTempPathW(length, other), length + 1);
    // The number 0 makes the call choose a free name and create the file, which is why the second
    // call must give another name. Only three letters of the prefix are used.
    EXPECT_NE(GetTempFileNameW(folder, u"OVLY", 0, name), 0u);
    EXPECT_NE(GetTempFileNameW(folder, u"OVLY", 0, other), 0u);
    EXPECT_NE(utf8(name), utf8(other));
    EXPECT_TRUE(machine.has(utf8(name)));
    EXPECT_EQ(utf8(name).find(utf8(folder) + "OVL"), 0u);
    // A number of one's own goes into the name in hexadecimal, and no file is created.
    EXPECT_EQ(GetTempFileNameW(folder, u"O", 0x1AF, name), 0x1AFu);
    EXPECT_EQ(utf8(name), utf8(folder) + "O1AF.tmp");
    EXPECT_FALSE(machine.has(utf8(name)));
}

TEST(Mappings, ShowAndChangeTheFile) {
    Machine machine;
    machine.write("C:\\a.txt", "text").write("C:\\empty.txt", "");
    const HANDLE file = open(u"C:\\a.txt", kReadWrite, 0, OPEN_EXISTING);
    // The size of 6 extends the four-byte file, which makes room for the two marks written below.
    const HANDLE mapping = CreateFileMappingW(file, nullptr, PAGE_READWRITE, 0, 6, nullptr);
    char* view = static_cast<char*>(MapViewOfFile(mapping, FILE_MAP_READ | FILE_MAP_WRITE, 0, 0, 0));
    // The view outlives both handles: changes made through it after these calls still reach the
    // file.
    CloseHandle(file);
    CloseHandle(mapping);
    ASSERT_NE(view, nullptr);
    view[0] = 'T';
    view[4] = view[5] = '!';
    EXPECT_TRUE(UnmapViewOfFile(view));
    EXPECT_FALSE(UnmapViewOfFile(view));
    EXPECT_EQ(machine.read("C:\\a.txt"), "Text!!");

    const HANDLE empty = open(u"C:\\empty.txt", GENERIC_READ, 0, OPEN_EXISTING);
    // A size of 0 means that of the file, and a mapping of nothing is refused.
    EXPECT_EQ(CreateFileMappingW(empty, nullptr, PAGE_READONLY, 0, 0, nullptr), nullptr);
    EXPECT_EQ(GetLastError(), DWORD{ERROR_FILE_INVALID});
    CloseHandle(empty);
}

// Four spellings of one name race to create it. CREATE_NEW must let exactly one thread through, so
// looking for the name and entering it have to be one step. The many rounds raise the chance of a
// collision.
TEST(Files, AreCreatedOnceHoweverManyThreadsTry) {
    Machine machine;
    for (int round = 0; round < 50; ++round) {
        std::atomic<int> created = 0;
        std::vector<std::thread> threads;
        for (const char16_t* name : {u"C:\\Media.cat", u"C:\\MEDIA.CAT", u"C:\\media.cat", u"c:/media.Cat"})
            threads.emplace_back([&created, name] {
                const HANDLE file = open(name, GENERIC_WRITE, 0, CREATE_NEW);
                if (file == INVALID_HANDLE_VALUE) return;
                ++created;
                CloseHandle(file);
            });
        // The threads refer to the counter, so they must end before it is read and goes out of
        // scope.
        for (std::thread& thread : threads)
            thread.join();
        EXPECT_EQ(created, 1);
        // Clears the name so that the next round starts without the file.
        EXPECT_TRUE(DeleteFileW(u"C:\\media.cat"));
        EXPECT_FALSE(machine.has("C:\\media.cat"));
    }
}

TEST(Files, AreOpenToThoseWhomTheirAccessListsName) {
    Machine machine;
    machine.write("C:\\Users\\operator\\own", "").write("C:\\new", "");
    ASSERT_TRUE(CreateDirectoryW(u"C:\\ProgramData", nullptr) && CreateDirectoryW(u"C:\\ProgramData\\Shop", nullptr));
    // The copy takes its access list from the folder it is created in: the operator may change it,
    // while others may add files of their own.
    ASSERT_TRUE(CopyFileW(u"C:\\new", u"C:\\ProgramData\\Shop\\rates", FALSE));
    EXPECT_EQ(machine.accessList("C:\\ProgramData\\Shop\\rates"), "operator change, Users add");

    machine.setUser("Ann");
    // The argument is evaluated before the body runs, so the last error read here is that of the
    // call passed in.
    const auto errorOf = [](BOOL done) { return done ? 0 : GetLastError(); };
    EXPECT_EQ(errorOf(GetFileAttributesW(u"C:\\Users\\operator\\own") != INVALID_FILE_ATTRIBUTES), ERROR_ACCESS_DENIED);
    // Ann may read the operator's file and create a new one beside it, but not overwrite, delete
    // or replace the operator's.
    EXPECT_EQ(errorOf(CopyFileW(u"C:\\ProgramData\\Shop\\rates", u"C:\\ProgramData\\Shop\\copy", TRUE)), 0u);
    EXPECT_EQ(errorOf(CopyFileW(u"C:\\new", u"C:\\ProgramData\\Shop\\rates", FALSE)), ERROR_ACCESS_DENIED);
    EXPECT_EQ(errorOf(DeleteFileW(u"C:\\ProgramData\\Shop\\rates")), ERROR_ACCESS_DENIED);
    const auto replace = [] {
        return MoveFileExW(u"C:\\ProgramData\\Shop\\copy", u"C:\\ProgramData\\Shop\\rates", MOVEFILE_REPLACE_EXISTING);
    };
    EXPECT_EQ(errorOf(replace()), ERROR_ACCESS_DENIED);
    // Once Ann may change the target, the same replacement succeeds.
    machine.setAccessList("C:\\ProgramData\\Shop\\rates", "operator change, Ann change");
    EXPECT_EQ(errorOf(replace()), 0u);
}

TEST(Files, AreMovedOverOthersOnlyOnRequestAndWhileNobodyUsesThose) {
    Machine machine;
    machine.write("C:\\new", "new").write("C:\\Old", "old").setAccessList("C:\\new", "operator change");
    const auto moveError = [](DWORD flags) { return MoveFileExW(u"C:\\new", u"C:\\OLD", flags) ? 0 : GetLastError(); };
    EXPECT_EQ(moveError(0), ERROR_ALREADY_EXISTS);

    const HANDLE reader = open(u"C:\\Old", GENERIC_READ, kShareBoth, OPEN_EXISTING);
    // The reader shares reading and writing, but not deletion, so its file cannot be replaced.
    EXPECT_EQ(moveError(MOVEFILE_REPLACE_EXISTING), ERROR_ACCESS_DENIED);
    CloseHandle(reader);
    SetFileAttributesW(u"C:\\Old", FILE_ATTRIBUTE_READONLY);
    EXPECT_EQ(moveError(MOVEFILE_REPLACE_EXISTING), ERROR_ACCESS_DENIED);
    SetFileAttributesW(u"C:\\Old", FILE_ATTRIBUTE_NORMAL);

    // The moved file keeps its own content and access list in place of the target's, and its old
    // name is gone, so a repeated move finds no source.
    EXPECT_EQ(moveError(MOVEFILE_REPLACE_EXISTING), 0u);
    EXPECT_EQ(machine.read("C:\\Old"), "new");
    EXPECT_EQ(machine.accessList("C:\\Old"), "operator change");
    EXPECT_EQ(moveError(MOVEFILE_REPLACE_EXISTING), ERROR_FILE_NOT_FOUND);
}
