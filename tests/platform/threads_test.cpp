/*
 * Checks what belongs to a thread or is shared between threads: local storage, critical sections
 * and the token a thread acts under, and also how processes are started. Other threads are joined
 * inside the test that started them, because they use its local variables. Processes do not really
 * run; the Machine keeps a list of them, which the tests read back. Tokens come from the Machine
 * and are set on the calling thread, so they have to be reverted before other checks.
 */
#include <gtest/gtest.h>

#include <thread>

#include "testing/machine.h"
#include "threads/token.h"

using platform::Machine;

TEST(ThreadLocalStorage, BelongsToTheThreadAndToTheIndexesOwner) {
    const DWORD index = TlsAlloc();
    int value = 0;
    ASSERT_TRUE(TlsSetValue(index, &value));
    std::thread([&] { EXPECT_EQ(TlsGetValue(index), nullptr); }).join();
    EXPECT_EQ(TlsGetValue(index), &value);

    EXPECT_TRUE(TlsFree(index));
    EXPECT_EQ(TlsGetValue(index), nullptr);
    // The freed index is handed out again at once, which is what makes the next check meaningful:
    // the new owner must not find the old value.
    EXPECT_EQ(TlsAlloc(), index);
    EXPECT_EQ(TlsGetValue(index), nullptr) << "what the previous owner kept";

    // An error set beforehand shows that reading with a bad index leaves it alone, whereas writing
    // reports its own.
    SetLastError(ERROR_DISK_FULL);
    EXPECT_EQ(TlsGetValue(TLS_OUT_OF_INDEXES), nullptr);
    EXPECT_EQ(GetLastError(), ERROR_DISK_FULL);
    EXPECT_FALSE(TlsSetValue(TLS_OUT_OF_INDEXES, &value));
    EXPECT_EQ(GetLastError(), ERROR_INVALID_PARAMETER);
}

TEST(CriticalSection, LetsItsOwnerInAgainAndKeepsOthersOut) {
    Machine machine;
    CRITICAL_SECTION section;
    InitializeCriticalSection(&section);
    EnterCriticalSection(&section);
    // Entering again must not block the owner, but each entry needs its own leave.
    EnterCriticalSection(&section);
    int entries = 0;
    std::thread other([&] {
        EnterCriticalSection(&section);
        EXPECT_EQ(entries, 1);
        LeaveCriticalSection(&section);
    });
    LeaveCriticalSection(&section);
    // Done between the two leaves, while the section is still held once. If the first leave
    // already let the other thread in, it could find 0 here.
    ++entries;
    LeaveCriticalSection(&section);
    other.join();

    // Set only after the join, so that it can meet no call but the next. EnterCriticalSection
    // returns nothing, so the failure shows as an exception.
    machine.fail("EnterCriticalSection", ERROR_POSSIBLE_DEADLOCK);
    EXPECT_ANY_THROW(EnterCriticalSection(&section));
    DeleteCriticalSection(&section);
}

TEST(ThreadToken, HoldsForItsThreadUntilItReverts) {
    Machine machine;
    const HANDLE anna = machine.token("anna");
    ASSERT_TRUE(SetThreadToken(nullptr, anna));
    EXPECT_TRUE(CloseHandle(anna)) << "the thread keeps the token itself";
    EXPECT_EQ(platform::currentToken()->user, u"anna");
    std::thread([] { EXPECT_EQ(platform::currentToken(), nullptr); }).join();
    // The handle is closed by now. The refused call must leave the thread with the token it had.
    EXPECT_FALSE(SetThreadToken(nullptr, anna));
    EXPECT_EQ(GetLastError(), ERROR_INVALID_HANDLE);
    EXPECT_EQ(platform::currentToken()->user, u"anna");
    EXPECT_TRUE(RevertToSelf());
    EXPECT_EQ(platform::currentToken(), nullptr);
}

TEST(ThreadToken, OpensFilesThatOthersMayNotOpen) {
    Machine machine;
    machine.write("C:\\Jobs\\anna.xml", "<job/>").reserve("anna.xml", "anna");
    // Tells whether the file could be opened, and closes it again. After a failed open CloseHandle
    // is not reached, so the error of CreateFileW is still there for the caller.
    const auto open = [] {
        const HANDLE file = CreateFileW(u"C:\\Jobs\\anna.xml", GENERIC_READ, FILE_SHARE_READ, nullptr, OPEN_EXISTING,
                                        FILE_ATTRIBUTE_NORMAL, nullptr);
        return file != INVALID_HANDLE_VALUE && CloseHandle(file);
    };
    EXPECT_FALSE(open());
    EXPECT_EQ(GetLastError(), ERROR_ACCESS_DENIED);
    const HANDLE anna = machine.token("anna");
    SetThreadToken(nullptr, anna);
    EXPECT_TRUE(open());
    RevertToSelf();
    EXPECT_FALSE(open());
    CloseHandle(anna);
}

TEST(Processes, AreWrittenDownInsteadOfStarted) {
    Machine machine;
    machine.write("C:\\Print Tools\\fonts.exe", "");
    // An array and not a literal, because CreateProcessW may write to its command line.
    WCHAR commandLine[] = u"\"c:\\print tools\\FONTS.EXE\" /install";
    STARTUPINFOW startup = {};
    PROCESS_INFORMATION process;
    ASSERT_TRUE(CreateProcessW(nullptr, commandLine, nullptr, nullptr, FALSE, CREATE_NO_WINDOW, nullptr, nullptr,
                               &startup, &process));
    EXPECT_FALSE(machine.started().at(0).awaited);
    // Returns at once despite INFINITE, as nothing is running, and marks the entry in the list as
    // awaited.
    EXPECT_EQ(WaitForSingleObject(process.hProcess, INFINITE), WAIT_OBJECT_0);
    EXPECT_TRUE(CloseHandle(process.hProcess) && CloseHandle(process.hThread));
    EXPECT_EQ(machine.started().at(0).commandLine, "\"c:\\print tools\\FONTS.EXE\" /install");
    EXPECT_TRUE(machine.started().at(0).hidden);
    EXPECT_TRUE(machine.started().at(0).awaited);

    // WinExec returns its error directly; values above 31 mean success. The failed start adds
    // nothing to the list.
    EXPECT_EQ(WinExec("C:\\Print Tools\\missing.exe", SW_HIDE), ERROR_FILE_NOT_FOUND);
    EXPECT_EQ(machine.started().size(), 1u);
}

TEST(Processes, AnUnquotedPathMayStartAnotherProgram) {
    Machine machine;
    machine.write("C:\\Print Tools\\fonts.exe", "").write("C:\\Print.exe", "");
    // Without quotes the path is tried up to each space in turn, so "C:\Print" with .exe added is
    // found before the longer name.
    EXPECT_GT(WinExec("C:\\Print Tools\\fonts.exe", SW_HIDE), 31u);
    EXPECT_EQ(machine.started().at(0).program, "C:\\Print.exe");
    // Quotes keep the path together, and the missing extension is filled in.
    EXPECT_GT(WinExec("\"C:\\Print Tools\\fonts\"", SW_HIDE), 31u);
    EXPECT_EQ(machine.started().at(1).program, "C:\\Print Tools\\fonts.exe");
}
