/*
 * Drives cmnStreamBuffered over a TestStream, an in-memory link that counts the calls it receives,
 * so that a test can tell what the buffer answered by itself from what reached the link. Reads,
 * seeks and writes are checked by their bytes and by those counters. The later tests turn to
 * closing, to errors that pass between the two streams, and to the references held when a link is
 * replaced.
 */
#include <gtest/gtest.h>

#include "cmn/cmnException.h"
#include "cmn/cmnStreamBuffered.h"
#include "test_streams.h"

TEST(BufferedStream, ReadsAheadAndDeliversEveryByteOnce) {
    const std::string bytes = Pattern(10000);
    TestStream link(bytes);
    cmnStreamBuffered buffered(&link, kRead, 4096);
    // A peek gets no more than one buffer: 5000 bytes are asked for and 4096 come. It does not
    // advance, so the next read starts at 0.
    EXPECT_EQ(PeekAt(buffered, 5000), bytes.substr(0, 4096));
    EXPECT_EQ(ReadFrom(buffered, 100), bytes.substr(0, 100));
    EXPECT_EQ(ReadFrom(buffered, 100), bytes.substr(100, 100));
    EXPECT_EQ(link.reads, 1);
    // 200 bytes are consumed by now, so this request crosses several refills and returns the 9800
    // that remain. Reaching the end is no failure: the next read succeeds with nothing.
    EXPECT_EQ(ReadFrom(buffered, 20000), bytes.substr(200));
    EXPECT_EQ(ReadFrom(buffered, 1), "");
    EXPECT_EQ(buffered.getOffset(), 10000);
}

TEST(BufferedStream, SeeksInsideItsBufferBeforeItAsksTheLink) {
    const std::string bytes = Pattern(10000);
    TestStream link(bytes);
    cmnStreamBuffered buffered(&link, kRead, 4096);
    ReadFrom(buffered, 100);
    EXPECT_EQ(buffered.seek(50, cmnStream::fromStart), 50);
    EXPECT_EQ(ReadFrom(buffered, 4), bytes.substr(50, 4));
    // The last read ended at 54, and 54 + 4000 = 4054 is still below 4096, so the link is not
    // asked.
    EXPECT_EQ(buffered.seek(4000, cmnStream::fromCurrent), 4054);
    EXPECT_EQ(link.seeks, 0);
    EXPECT_EQ(ReadFrom(buffered, 4), bytes.substr(4054, 4));
    // 4058 - 9000 would be negative; the buffered stream stops at 0 instead of failing.
    EXPECT_EQ(buffered.seek(-9000, cmnStream::fromCurrent), 0);
    EXPECT_EQ(buffered.seek(-10, cmnStream::fromEnd), 9990);
    EXPECT_EQ(link.seeks, 1);  // the start was still in memory
    EXPECT_EQ(ReadFrom(buffered, 100), bytes.substr(9990));
}

TEST(BufferedStream, WritesWhenItIsFullAndOnFlush) {
    const std::string bytes = Pattern(5000);
    TestStream link;
    cmnStreamBuffered buffered(&link, kWrite, 4096);
    EXPECT_EQ(WriteTo(buffered, bytes), 5000);
    // The first 4096 bytes went out when the buffer was full; the other 904 wait for the flush.
    EXPECT_EQ(link.bytes.size(), 4096u);
    EXPECT_TRUE(buffered.flush());
    EXPECT_EQ(link.bytes, bytes);

    WriteTo(buffered, "tail");
    // "tail" is held for offset 5000. It must go out before the link moves, or it would land at
    // the start.
    EXPECT_EQ(buffered.seek(0, cmnStream::fromStart), 0);  // what is held belongs where it was written
    WriteTo(buffered, "head");
    EXPECT_TRUE(buffered.close());
    EXPECT_EQ(link.bytes, "head" + bytes.substr(4) + "tail");
}

TEST(BufferedStream, CloseHandsOverEverythingOrFails) {
    struct Row {
        DWORD most;
        size_t capacity;
        bool closesWell;
        bool result;
        std::string left;
    };
    const Row rows[] = {
        {3, 100, true, true, "ten bytes."},  // the link takes them in pieces
        {100, 4, true, false, "ten "},       // the link is full
        {100, 100, false, false, "ten bytes."},
    };
    for (const Row& row : rows) {
        TestStream link;
        link.most = row.most;
        link.capacity = row.capacity;
        link.closesWell = row.closesWell;
        cmnStreamBuffered buffered(&link, kWrite, 64);
        link.release();  // the buffered stream is its last holder and closes it
        // Ten bytes fit into the buffer of 64, so the write succeeds in every row and a poor link
        // shows only at the close.
        EXPECT_EQ(WriteTo(buffered, "ten bytes."), 10);
        // In the second row the link takes four bytes and then none; close has to give up with
        // false instead of trying for ever.
        EXPECT_EQ(buffered.close(), row.result) << row.left;
        EXPECT_EQ(link.bytes, row.left);
        EXPECT_EQ(link.closes, 1);
        EXPECT_EQ(link.getReferences(), 0u);
        // The link is already given up, so a second close has nothing left to do and succeeds,
        // while a write has nowhere to go.
        EXPECT_TRUE(buffered.close());
        EXPECT_EQ(WriteTo(buffered, "x"), -1);
        EXPECT_EQ(buffered.getError(), cmnStream::errorNoLink);
    }
}

TEST(BufferedStream, CloseLeavesASharedLinkOpenAndNeverWritesBackWhatWasRead) {
    TestStream link("description");
    cmnStreamBuffered buffered(&link, kRead | kWrite, 64);
    EXPECT_EQ(ReadFrom(buffered, 4), "desc");
    EXPECT_TRUE(buffered.close());
    // The rest of "description" was read ahead and is still in the buffer, but it is not output.
    EXPECT_EQ(link.writes, 0);
    EXPECT_EQ(link.closes, 0);
}

TEST(BufferedStream, SharesTheErrorsOfItsLink) {
    TestStream link("description", kRead);
    cmnStreamBuffered buffered(&link, kRead, 4);
    EXPECT_EQ(WriteTo(buffered, "x"), -1);
    EXPECT_EQ(buffered.getError(), cmnStream::errorAccess);
    buffered.clearError();
    link.abort();
    EXPECT_EQ(ReadFrom(buffered, 1), "error 8");
    EXPECT_TRUE(buffered.isInError());
    // Clearing the link alone is enough: the buffered stream keeps no error of its own from it.
    link.clearError();
    EXPECT_EQ(ReadFrom(buffered, 1), "d");
}

TEST(LinkedStream, KeepsALinkThatIsSetAgainAndRefusesOneThatDoesNotFit) {
    TestStream reads("r", kRead);
    cmnStreamBuffered buffered(&reads, kRead, 4);
    reads.release();
    buffered.setLink(&reads);
    // The buffered stream is the only holder here, and setting the same link again must leave
    // exactly its one reference.
    EXPECT_EQ(reads.getReferences(), 1u);

    TestStream writes("", kWrite);
    try {
        buffered.setLink(&writes);
        FAIL();
    } catch (const cmnException& exception) {
        EXPECT_STREQ(exception.what(), "cmnStreamLinked::_setLink: Incompatible access modes; lam: 2, acm: 1");
    }
    // The old link is already let go when the new one is refused, so none remains, and the refused
    // one gains no reference.
    EXPECT_EQ(buffered.getLink(), nullptr);
    EXPECT_EQ(writes.getReferences(), 1u);
}
