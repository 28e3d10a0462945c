#include <gtest/gtest.h>

#include "cmn/cmnException.h"
#include "cmn/cmnStreamAtomicWrite.h"
#include "cmn/cmnStreamCallback.h"
#include "cmn/cmnStreamMem.h"
#include "test_streams.h"
#include "testing/machine.h"

using platform::Machine;

TEST(StreamCopy, TakesEverythingOrExactlyWhatIsAskedFor) {
    const std::string bytes = Pattern(100000);
    TestStream source(bytes), all, part;
    EXPECT_TRUE(all.copy(&source, 0, 32768));
    EXPECT_EQ(all.bytes, bytes);
    EXPECT_EQ(source.reads, 5);
    source.seek(0, cmnStream::fromStart);
    EXPECT_TRUE(part.copy(&source, 40000, 32768));
    EXPECT_EQ(part.bytes, bytes.substr(0, 40000));

    TestStream few("four"), full;
    EXPECT_FALSE(part.copy(&few, 10, 64));  // the source ends too early
    few.seek(0, cmnStream::fromStart);
    full.capacity = 3;
    EXPECT_FALSE(full.copy(&few, 0, 64));  // the last byte has no place
    few.abort();
    EXPECT_FALSE(full.copy(&few, 0, 64));
    EXPECT_EQ(full.getError(), cmnStream::errorAborted);
}

TEST(MemoryStream, StaysWithinItsBlock) {
    char block[10] = {'0', '1', '2', '3', '4', '5', '6', '7', '8', '9'};
    cmnStreamMem stream(block, sizeof block, kRead | kWrite);
    EXPECT_EQ(stream.seek(-2, cmnStream::fromEnd), 8);
    EXPECT_EQ(PeekAt(stream, 5), "89");
    EXPECT_EQ(ReadFrom(stream, 5), "89");
    EXPECT_EQ(ReadFrom(stream, 5), "");
    EXPECT_EQ(WriteTo(stream, "x"), 0);
    for (const LONGLONG outside : {LONGLONG{11}, LONGLONG{-1}, INT64_MAX, INT64_MIN}) {
        EXPECT_EQ(stream.seek(outside, cmnStream::fromStart), -1);
        EXPECT_EQ(stream.getError(), cmnStream::errorArgument);
    }
    EXPECT_EQ(stream.seek(-3, cmnStream::fromCurrent), 7);
    EXPECT_EQ(WriteTo(stream, "abcdef"), 3);
    EXPECT_EQ(std::string(block, 10), "0123456abc");
}

TEST(MemoryStream, HoldsACopyOfAWholeSource) {
    Machine machine;
    const std::string bytes = Pattern(70000);
    machine.write("C:\\a.bin", bytes);
    cmnFileStream file(TEXT("C:\\a.bin"), kRead);
    TestStream unsized(bytes), empty;
    EXPECT_EQ(ReadFrom(*std::make_unique<cmnStreamMem>(&file), 80000), bytes);
    EXPECT_EQ(ReadFrom(*std::make_unique<cmnStreamMem>(&unsized), 80000), bytes);
    EXPECT_EQ(cmnStreamMem(&empty).getSize(), 0u);
    EXPECT_THROW(cmnStreamMem{&file}, cmnException);  // it stands at its end and cannot give its size again
    unsized.abort();
    EXPECT_THROW(cmnStreamMem{&unsized}, cmnException);

    cmnStreamMem taken(palAlloc(4), 4, kRead, true);  // the sanitizer tells whether it is freed
    EXPECT_TRUE(taken.getState() & cmnStream::stateOwnsBlock);
}

TEST(AtomicWriteStream, ReachesTheLinkOnlyWhole) {
    Machine machine;
    TestStream link(Pattern(100));
    link.seek(100, cmnStream::fromStart);
    {
        cmnStreamAtomicWrite stream(&link);
        EXPECT_EQ(WriteTo(stream, std::string(50, 'a')), 50);
        EXPECT_EQ(stream.getOffset(), 150);
        EXPECT_EQ(stream.seek(120, cmnStream::fromStart), 120);
        EXPECT_EQ(WriteTo(stream, "b"), 1);
        EXPECT_EQ(stream.seek(-1, cmnStream::fromEnd), 149);
        EXPECT_EQ(stream.seek(-100, cmnStream::fromCurrent), -1);  // before the temporary file
        EXPECT_EQ(ReadFrom(stream, 1), "error 4");
        EXPECT_EQ(link.bytes.size(), 100u);
        EXPECT_TRUE(stream.close());
        EXPECT_EQ(WriteTo(stream, "late"), -1);
    }
    EXPECT_EQ(link.bytes, Pattern(100) + std::string(20, 'a') + "b" + std::string(29, 'a'));

    cmnStreamAtomicWrite aborted(&link);
    WriteTo(aborted, "draft");
    aborted.abort();
    EXPECT_TRUE(aborted.close());
    EXPECT_EQ(link.bytes.size(), 150u);

    link.capacity = 152;
    cmnStreamAtomicWrite cut(&link);
    WriteTo(cut, "three");
    EXPECT_FALSE(cut.close());
}

TEST(AtomicWriteStream, CommitsWhenItIsDestroyed) {
    Machine machine;
    TestStream link;
    WriteTo(*std::make_unique<cmnStreamAtomicWrite>(&link), "letter");
    EXPECT_EQ(link.bytes, "letter");
}

TEST(CallbackStream, SeeksAsFarAsItsModeAllows) {
    TestStream source(Pattern(10000));
    const cmnStreamCallback::Callbacks callbacks = {
        .read = [](void* context, void* destination, DWORD size,
                   DWORD& count) { return static_cast<TestStream*>(context)->read(destination, size, count); },
        .write = [](void* context, const void* bytes, DWORD size,
                    DWORD& count) { return static_cast<TestStream*>(context)->write(bytes, size, count); },
        .seek = [](void* context, LONGLONG offset,
                   DWORD origin) { return static_cast<TestStream*>(context)->seek(offset, origin); },
    };

    cmnStreamCallback forward(&source, callbacks, kRead);
    EXPECT_EQ(ReadFrom(forward, 5000).size(), 5000u);
    EXPECT_EQ(forward.seek(1000, cmnStream::fromStart), 1000);
    source.reads = 0;
    EXPECT_EQ(forward.seek(8000, cmnStream::fromStart), 8000);  // from 5000 on, in pieces of 1024
    EXPECT_EQ(source.reads, 3);
    EXPECT_EQ(ReadFrom(forward, 10), source.bytes.substr(8000, 10));
    EXPECT_EQ(forward.seek(0, cmnStream::fromEnd), -1);
    EXPECT_EQ(forward.seek(10001, cmnStream::fromStart), -1);
    EXPECT_EQ(forward.seek(0, 3), -1);
    EXPECT_EQ(forward.getError(), cmnStream::errorArgument);

    source.seek(0, cmnStream::fromStart);
    cmnStreamCallback window(&source, callbacks, kRead);
    window.setWindow(100);
    EXPECT_EQ(ReadFrom(window, 500).size(), 100u);
    ReadFrom(window, 100);
    EXPECT_EQ(window.seek(100, cmnStream::fromStart), 100);
    EXPECT_EQ(window.seek(99, cmnStream::fromStart), -1);
    EXPECT_EQ(window.seek(201, cmnStream::fromStart), -1);

    cmnStreamCallback anywhere(&source, callbacks, kRead | kWrite, cmnStream::stateRandomAccess);
    EXPECT_EQ(anywhere.seek(0, cmnStream::fromEnd), 10000);
    EXPECT_EQ(WriteTo(anywhere, "end"), 3);
    source.abort();
    EXPECT_EQ(WriteTo(anywhere, "end"), -1);
    EXPECT_TRUE(anywhere.isInError());

    cmnStreamCallback unseekable(&source, {}, kRead);
    EXPECT_EQ(unseekable.seek(0, cmnStream::fromStart), -1);
    EXPECT_EQ(unseekable.getError(), cmnStream::errorCallback);
}
