/*
 * Exercises the portable layer for memory, files, mappings, thread values and locks against a
 * simulated machine. The functions mostly return a system error code, 0 for success, and hand
 * their product out through a pointer. The tests therefore check the code, the product and what is
 * left on the machine afterwards. Several of them set the last error beforehand or make a system
 * call fail, to show that old errors do not leak into results and that failures leave usable
 * state.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "pal/portable/pal.h"
#include "testing/machine.h"

using platform::Machine;
using platform::utf8;

// Keeps memory short: a block above this size is refused instead of ending the test.
extern "C" const char* __asan_default_options() { return "allocator_may_return_null=1:max_allocation_size_mb=64"; }

namespace {

// Expects the full count as well as result 0, so a short write fails the test.
void WriteTo(HANDLE file, std::string_view bytes) {
    ULONGLONG count = 0;
    EXPECT_EQ(palFileWrite(file, bytes.data(), static_cast<DWORD>(bytes.size()), &count), 0u);
    EXPECT_EQ(count, bytes.size());
}

// A seek by 0 from the current place moves nothing and reports the position. The 99 shows up if
// the call leaves its output untouched.
ULONGLONG PositionOf(HANDLE file) {
    ULONGLONG position = 99;
    EXPECT_EQ(palFileSeek(file, 0, FILE_CURRENT, &position), 0u);
    return position;
}

}  // namespace

TEST(PalMemory, AShortageIsNullAndLastError8) {
    SetLastError(0);
    // 2^40 bytes are far above the 64 MB limit set for the sanitizer, which then returns null
    // instead of ending the process.
    EXPECT_EQ(palAlloc(size_t{1} << 40), nullptr);
    EXPECT_EQ(palGetLastError(), 8u);

    PalBlock<BYTE> block;
    ASSERT_TRUE(ResizeBlock(block, 3));
    block[2] = 7;
    // A refused resize must keep the old block and its content, since the caller still owns it.
    EXPECT_FALSE(ResizeBlock(block, size_t{1} << 40));
    EXPECT_EQ(block[2], 7);
    EXPECT_TRUE(ResizeBlock(block, 0));  // an empty block is one that can grow again
    EXPECT_TRUE(ResizeBlock(block, 1));
}

TEST(PalMemory, DuplicatesATextWithItsTerminator) {
    const PalBlock<WCHAR> copy(palWcsdup(TEXT("Größe")));
    EXPECT_EQ(utf8(copy.get()), "Größe");
    EXPECT_EQ(palWcsdup(nullptr), nullptr);
}

TEST(PalFileOpen, CreatesAsTheModeSays) {
    Machine machine;
    const DWORD kWrite = palFileWriteAccess;
    struct Row {
        DWORD mode;
        DWORD onMissing;   // the result
        DWORD onExisting;  // the result
        std::string left;  // of "old text" when "new" was written
    };
    // Writing three characters over "old text" without truncation gives "new text", with
    // truncation just "new", and appending gives "old textnew".
    const Row rows[] = {
        {kWrite | palFileOpenExisting, ERROR_FILE_NOT_FOUND, 0, "new text"},
        {kWrite | palFileOpenAlways, 0, 0, "new text"},
        {kWrite | palFileTruncate, ERROR_FILE_NOT_FOUND, 0, "new"},
        {kWrite | palFileCreateAlways, 0, 0, "new"},
        {kWrite | palFileCreateNew, 0, ERROR_FILE_EXISTS, "old text"},
        {kWrite | palFileOpenAlways | palFileAppend, 0, 0, "old textnew"},
    };
    for (const Row& row : rows) {
        FileHandle file;
        // The row before may have created the file. The result does not matter, because in the
        // first row there is nothing to delete.
        palFileDelete(TEXT("C:\\new.txt"));
        EXPECT_EQ(palFileOpen(TEXT("C:\\new.txt"), row.mode, file.out()), row.onMissing) << row.mode;
        EXPECT_EQ(bool(file), row.onMissing == 0);
        if (file) {
            // A newly opened file starts at 0 in append mode too.
            EXPECT_EQ(PositionOf(file.get()), 0u);
        }

        // Written anew for each row, because the row before changed it.
        machine.write("C:\\old.txt", "old text");
        EXPECT_EQ(palFileOpenA("C:\\old.txt", row.mode, file.out()), row.onExisting) << row.mode;
        if (file) WriteTo(file.get(), "new");
        file.reset();
        EXPECT_EQ(machine.read("C:\\old.txt"), row.left) << row.mode;
    }
}

TEST(PalFileOpen, ATemporaryFileGoesWithItsHandle) {
    Machine machine;
    FileHandle file;
    ASSERT_EQ(palFileOpen(TEXT("C:\\t.tmp"), palFileAccess | palFileCreateNew | palFileTemporary, file.out()), 0u);
    EXPECT_TRUE(machine.has("C:\\t.tmp"));
    // release() gives up ownership, so the handle is closed once, here, and its result can be
    // checked.
    EXPECT_EQ(palFileClose(file.release()), 0u);
    EXPECT_FALSE(machine.has("C:\\t.tmp"));
    EXPECT_EQ(palFileClose(INVALID_HANDLE_VALUE), ERROR_INVALID_HANDLE);
}

TEST(PalFileSeek, ReachesBeyondFourGigabytes) {
    Machine machine;
    FileHandle file;
    ASSERT_EQ(palFileOpen(TEXT("C:\\large.bin"), palFileAccess | palFileCreateNew, file.out()), 0u);
    // All ones in the low half are a position like any other, whatever failed before.
    for (const LONGLONG target : {0xFFFFFFFFLL, 0x1FFFFFFFFLL}) {
        // The system's seek can return 0xFFFFFFFF both as an error mark and as a valid low half,
        // and then the last error decides. A stale one must not turn success into failure.
        SetLastError(ERROR_ACCESS_DENIED);
        ULONGLONG position = 0;
        EXPECT_EQ(palFileSeek(file.get(), target, FILE_BEGIN, &position), 0u);
        EXPECT_EQ(position, static_cast<ULONGLONG>(target));
        EXPECT_EQ(palFileSeek(file.get(), -5, FILE_CURRENT, &position), 0u);
        EXPECT_EQ(position, static_cast<ULONGLONG>(target) - 5);
    }
    // The position is 0x1FFFFFFFF - 5 here, so five bytes end exactly at 0x1FFFFFFFF, the size
    // expected below.
    WriteTo(file.get(), "12345");
    ULONGLONG size = 0;
    EXPECT_EQ(palFileSize(file.get(), &size), 0u);
    EXPECT_EQ(size, 0x1FFFFFFFFu);
    EXPECT_EQ(palFileSeek(file.get(), -1, FILE_BEGIN, &size), ERROR_NEGATIVE_SEEK);
}

TEST(PalTempFileName, IsNewAndFitsOrSaysSo) {
    Machine machine;
    WCHAR name[MAX_PATH];
    ASSERT_EQ(palTempFileName(name, MAX_PATH, TEXT("wf")), 0u);
    WCHAR folder[MAX_PATH];
    const size_t length = GetTempPathW(MAX_PATH, folder);
    const std::string text = utf8(name);
    EXPECT_TRUE(text.starts_with(utf8(folder) + "wf")) << text;
    EXPECT_TRUE(text.ends_with(".tmp")) << text;
    // Only a name is made; no file is created for it.
    EXPECT_EQ(GetFileAttributesW(name), INVALID_FILE_ATTRIBUTES);

    // Two units for the prefix and 42 for what follows it are just enough; one less is refused.
    EXPECT_EQ(palTempFileName(name, length + 2 + 42, TEXT("wf")), 0u);
    EXPECT_EQ(palTempFileName(name, length + 2 + 41, TEXT("wf")), ERROR_INSUFFICIENT_BUFFER);
    // After a refusal the buffer holds the folder alone, not a name cut short.
    EXPECT_EQ(utf8(name), utf8(folder));
    EXPECT_EQ(palTempFileName(name, 3, nullptr), ERROR_INSUFFICIENT_BUFFER);
}

TEST(PalFind, GivesEachEntryOnce) {
    Machine machine;
    machine.write("C:\\driver\\QIR.DLL", "").write("C:\\driver\\QIR.INI", "");
    palFindRecord* record = nullptr;
    ASSERT_EQ(palFindFirst(TEXT("C:\\driver"), TEXT("\\*.ini"), &record), 0u);
    // The pattern is in lower case and the file in upper case, so matching ignores case.
    EXPECT_EQ(utf8(palFindNext(record)), "QIR.INI");
    EXPECT_EQ(palFindNext(record), nullptr);
    palFindClose(record);

    palFindRecordA* narrow = nullptr;
    // Without a pattern everything is listed, with the two dot entries. The names are sorted below
    // because the order of a listing is not fixed.
    ASSERT_EQ(palFindFirstA("C:\\driver", nullptr, &narrow), 0u);
    std::vector<std::string> names;
    while (LPCSTR name = palFindNextA(narrow))
        names.push_back(name);
    palFindClose(narrow);
    std::ranges::sort(names);
    EXPECT_EQ(names, (std::vector<std::string>{".", "..", "QIR.DLL", "QIR.INI"}));

    EXPECT_EQ(palFindFirst(TEXT("C:\\nowhere"), nullptr, &record), ERROR_PATH_NOT_FOUND);
    // The failed call must reset the pointer, which still held the record closed above.
    EXPECT_EQ(record, nullptr);
}

TEST(PalFileMap, ShowsAFileAsMemory) {
    Machine machine;
    machine.write("C:\\map.txt", "paper").write("C:\\empty.txt", "");
    palMapping* mapping = nullptr;
    ASSERT_EQ(palFileMap(TEXT("C:\\map.txt"), palFileAccess, 0, &mapping), 0u);
    EXPECT_EQ(mapping->size, 5u);
    // A change in the view reaches the file, which is read after unmapping.
    static_cast<char*>(mapping->view.get())[0] = 'P';
    palFileUnmap(mapping);
    EXPECT_EQ(machine.read("C:\\map.txt"), "Paper");

    // A size other than 0 maps just that many bytes from the start, here 3 of 5.
    ASSERT_EQ(palFileMapA("C:\\map.txt", palFileReadAccess, 3, &mapping), 0u);
    EXPECT_EQ(std::string(static_cast<char*>(mapping->view.get()), mapping->size), "Pap");
    palFileUnmap(mapping);

    mapping = nullptr;
    // Appending makes no sense for a view, so the mode is refused as an invalid parameter, 87. An
    // empty file cannot be mapped either.
    EXPECT_EQ(palFileMap(TEXT("C:\\map.txt"), palFileReadAccess | palFileAppend, 0, &mapping), 87u);
    EXPECT_EQ(palFileMap(TEXT("C:\\empty.txt"), palFileReadAccess, 0, &mapping), ERROR_FILE_INVALID);
    EXPECT_EQ(palFileMap(TEXT("C:\\missing.txt"), palFileReadAccess, 0, &mapping), ERROR_FILE_NOT_FOUND);
    EXPECT_EQ(mapping, nullptr);
}

TEST(PalThread, ReadingAValueKeepsTheLastErrorForTheReport) {
    DWORD index = 0;
    int value = 0;
    ASSERT_EQ(palTlsAlloc(&index), 0u);
    EXPECT_EQ(palTlsGet(index), nullptr);
    EXPECT_EQ(palTlsSet(index, &value), 0u);
    // The system's own read of a thread value clears the last error when it succeeds. The wrapper
    // has to restore it, even for an index that does not exist.
    SetLastError(ERROR_ACCESS_DENIED);
    EXPECT_EQ(palTlsGet(index), &value);
    EXPECT_EQ(palTlsGet(0xFFFFFFFF), nullptr);
    EXPECT_EQ(palGetLastError(), ERROR_ACCESS_DENIED);
    EXPECT_EQ(palTlsFree(index), 0u);
    EXPECT_NE(palTlsSet(0xFFFFFFFF, &value), 0u);
}

TEST(PalLock, TurnsTheSystemsExceptionsIntoResults) {
    Machine machine;
    palLock* lock = nullptr;
    machine.fail("InitializeCriticalSection", ERROR_NOT_ENOUGH_MEMORY);
    EXPECT_EQ(palLockCreate(&lock), ERROR_NOT_ENOUGH_MEMORY);
    EXPECT_EQ(lock, nullptr);
    machine.failNothing();

    ASSERT_EQ(palLockCreate(&lock), 0u);
    EXPECT_EQ(palLockEnter(lock), 0u);
    EXPECT_EQ(palLockEnter(lock), 0u);  // its holder may
    // The failed entry does not count, so two calls to leave match the two that succeeded.
    machine.fail("EnterCriticalSection", ERROR_POSSIBLE_DEADLOCK);
    EXPECT_EQ(palLockEnter(lock), ERROR_POSSIBLE_DEADLOCK);
    palLockLeave(lock);
    palLockLeave(lock);
    EXPECT_EQ(palLockDelete(lock), 0u);
    EXPECT_EQ(palLockDelete(nullptr), 0u);
}
