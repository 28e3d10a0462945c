/*
 * Runs cmnFileStream and cmnFileTempStream on a simulated machine, whose files, tokens and failing
 * system calls are set by the tests. They cover positions, the error state that blocks a stream
 * until it is cleared, giving up and retaking the handle, and opening under a token. The machine
 * is declared before the streams and is therefore destroyed after them.
 */
#include <gtest/gtest.h>

#include "cmn/cmnException.h"
#include "cmn/cmnFileTempStream.h"
#include "pal/portable/pal.h"
#include "test_streams.h"
#include "testing/machine.h"
#include "threads/token.h"

using platform::Machine;
using platform::utf8;

TEST(FileStream, ReadsSeeksAndTellsItsSize) {
    Machine machine;
    machine.write("C:\\CFG.XML", "0123456789");
    cmnFileStream file(TEXT("C:\\CFG.XML"), kRead);
    EXPECT_EQ(PeekAt(file, 4), "0123");
    EXPECT_EQ(ReadFrom(file, 4), "0123");
    EXPECT_EQ(file.getSize(), 10u);
    EXPECT_EQ(ReadFrom(file, 20), "456789");
    EXPECT_EQ(ReadFrom(file, 20), "");
    EXPECT_EQ(file.getOffset(), 10);
    EXPECT_EQ(file.seek(-3, cmnStream::fromEnd), 7);
    EXPECT_EQ(ReadFrom(file, 1), "7");
    // The read ended at 8, and 8 - 9 lies before the start of the file. The seek reports an error
    // but does not block the stream.
    EXPECT_EQ(file.seek(-9, cmnStream::fromCurrent), -1);
    EXPECT_EQ(file.getError(), cmnStream::errorInputOutput);
    EXPECT_EQ(ReadFrom(file, 1), "8");  // a seek that failed did no harm

    EXPECT_EQ(WriteTo(file, "x"), -1);
    EXPECT_EQ(file.getError(), cmnStream::errorAccess);
    // A refused access is noted in getError, yet it does not put the stream into the error state.
    EXPECT_FALSE(file.isInError());
}

TEST(FileStream, SaysWhichFileItCannotOpen) {
    Machine machine;
    try {
        cmnFileStream file(TEXT("C:\\Größe\\CFG.XML"), kRead);
        FAIL();
    } catch (const cmnException& exception) {
        // The exception carries ANSI text, so it is converted before it is compared with the UTF-8
        // literal.
        EXPECT_EQ(utf8(FromAnsi(exception.what())),
                  "cmnFileStream::cmnFileStream: Open failed; nm: C:\\Größe\\CFG.XML");
    }
}

TEST(FileStream, RefusesToWorkAfterAFailureUntilItIsCleared) {
    Machine machine;
    machine.write("C:\\a.txt", "tray");
    cmnFileStream file(TEXT("C:\\a.txt"), kRead);
    machine.fail("ReadFile", ERROR_ACCESS_DENIED);
    EXPECT_EQ(ReadFrom(file, 1), "error 9");
    machine.failNothing();
    // ReadFile would work again, but the stream remembers its failure. Once cleared, it reads "t",
    // so the failed read did not move the position.
    EXPECT_EQ(ReadFrom(file, 1), "error 9");
    EXPECT_EQ(file.seek(0, cmnStream::fromStart), -1);
    file.clearError();
    EXPECT_EQ(ReadFrom(file, 1), "t");

    machine.fail("SetFilePointer", ERROR_ACCESS_DENIED);
    EXPECT_EQ(PeekAt(file, 1), "error 9");  // the byte that could not be given back is not lost in silence
    EXPECT_TRUE(file.isInError());
    // getSize reports the failure by an exception, where read and seek use their return values.
    EXPECT_THROW(file.getSize(), cmnException);
    file.clearError();
    EXPECT_EQ(file.abort(), cmnStream::errorAborted);
    EXPECT_TRUE(file.isInError());
}

TEST(FileStream, GivesUpItsHandleAndTakesItBackWhereItStood) {
    Machine machine;
    cmnFileStream file(TEXT("C:\\a.txt"), kRead | kWrite, cmnFileStream::createAlways);
    EXPECT_EQ(WriteTo(file, "0123"), 4);
    // Activations are counted. Opening is the first and this is the second, so the handle goes
    // only with the second deactivate, and a third one fails.
    EXPECT_TRUE(file.activate());
    EXPECT_TRUE(file.deactivate());
    EXPECT_NE(file.getHandle(), INVALID_HANDLE_VALUE);
    EXPECT_TRUE(file.deactivate());
    EXPECT_EQ(file.getHandle(), INVALID_HANDLE_VALUE);
    EXPECT_FALSE(file.deactivate());
    EXPECT_EQ(WriteTo(file, "lost"), -1);
    // Reopening must neither empty the file, although it was made with createAlways, nor start at
    // 0: "45" has to follow "0123".
    EXPECT_TRUE(file.activate());
    EXPECT_EQ(WriteTo(file, "45"), 2);
    EXPECT_EQ(machine.read("C:\\a.txt"), "012345");

    EXPECT_TRUE(file.close());
    EXPECT_TRUE(file.close());
    EXPECT_EQ(ReadFrom(file, 1), "error 9");
}

TEST(FileStream, AppendsFromTheEndOfTheFile) {
    Machine machine;
    machine.write("C:\\a.txt", "old ");
    cmnFileStream file(TEXT("C:\\a.txt"), kWrite, cmnFileStream::openAlways, palFileAppend);
    // The four bytes of "old " are kept, and the offset starts behind them.
    EXPECT_EQ(file.getOffset(), 4);
    EXPECT_EQ(WriteTo(file, "text"), 4);
    EXPECT_EQ(file.getSize(), 8u);
    // The file is opened afresh here, and the full stop must still land at 8, behind "old text".
    EXPECT_TRUE(file.deactivate() && file.activate());
    EXPECT_EQ(WriteTo(file, "."), 1);
    EXPECT_EQ(machine.read("C:\\a.txt"), "old text.");
}

TEST(FileStream, OpensInTheNameOfItsToken) {
    Machine machine;
    machine.write("C:\\a.txt", "tray").reserve("C:\\a.txt", "Anna");
    const FileHandle anna(machine.token("Anna"));
    // The file is reserved for Anna, so the thread's own identity cannot open it.
    EXPECT_THROW(cmnFileStream(TEXT("C:\\a.txt"), kRead), cmnException);
    cmnFileStream file(TEXT("C:\\a.txt"), kRead, cmnFileStream::openExisting, 0, anna.get());
    EXPECT_EQ(platform::currentToken(), nullptr);  // the thread is itself again
    // Taking the handle back opens the file again, which needs Anna's token a second time.
    EXPECT_TRUE(file.deactivate() && file.activate());
    EXPECT_EQ(ReadFrom(file, 4), "tray");

    machine.fail("SetThreadToken", ERROR_ACCESS_DENIED);
    // When the token cannot be set, the constructor raises instead of going on without it.
    EXPECT_THROW(cmnFileStream(TEXT("C:\\a.txt"), kRead, cmnFileStream::openExisting, 0, anna.get()), cmnException);
}

TEST(FileTempStream, ItsFileLivesAsLongAsItDoes) {
    Machine machine;
    std::string name;
    {
        cmnFileTempStream file;
        name = utf8(file.getName());
        EXPECT_TRUE(machine.has(name));
        EXPECT_EQ(WriteTo(file, "draft"), 5);
        EXPECT_EQ(file.seek(0, cmnStream::fromStart), 0);
        EXPECT_EQ(ReadFrom(file, 10), "draft");
    }
    EXPECT_FALSE(machine.has(name));
    machine.fail("CreateFileW", ERROR_DISK_FULL);
    try {
        cmnFileTempStream file;
        FAIL();
    } catch (const cmnException& exception) {
        // The name of the file is not fixed, so only the end is compared; 112 is ERROR_DISK_FULL.
        EXPECT_TRUE(std::string(exception.what()).ends_with(".tmp, err: 112")) << exception.what();
    }
}

TEST(Stream, EndsWithItsLastReference) {
    Machine machine;
    auto* stream = new cmnFileTempStream;  // the sanitizer tells whether it ends
    EXPECT_EQ(stream->addRef(), 2u);
    EXPECT_EQ(stream->release(), 1u);
    // A new stream starts with one reference, which is why addRef gave 2. This release ends it,
    // and the pointer must not be used afterwards.
    EXPECT_EQ(stream->release(), 0u);
}
