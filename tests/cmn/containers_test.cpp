/*
 * Checks cmnBuffer, a block that is filled behind its data and consumed from the front, and
 * cmnHash, a table that owns its nodes and finds them by key. The buffer tests follow how much
 * space and data each step leaves, and what happens when memory or data runs short.
 */
#include <gtest/gtest.h>

#include "cmn/cmnBuffer.h"
#include "cmn/cmnHash.h"
#include "short_of_memory.h"
#include "testing/machine.h"

namespace {

// The node owns its key, so the pointer from getKey is good only while the tray lives and its key
// is unchanged.
struct Tray : cmnHashNode<LPCWSTR> {
    static constexpr LPCSTR kClassName = "Tray";
    Tray(std::u16string key, int number) : key(std::move(key)), number(number) {}
    bool matchesKey(LPCWSTR other) const override { return key == other; }
    LPCWSTR getKey() const override { return key.c_str(); }
    std::u16string key;
    int number;
};

std::string HeldBy(const cmnBuffer<BYTE>& buffer) {
    BYTE* data;
    const DWORD count = buffer.getData(data);
    return {data, data + count};
}

void Put(cmnBuffer<BYTE>& buffer, std::string_view bytes) {
    BYTE* space;
    ASSERT_GE(buffer.getSpace(space), bytes.size());
    std::ranges::copy(bytes, space);
    // The copied bytes count as held only after fill, so it has to follow the copy.
    buffer.fill(static_cast<DWORD>(bytes.size()));
}

}  // namespace

TEST(Buffer, IsFilledAtItsEndAndConsumedFromItsFront) {
    cmnBuffer<BYTE> buffer(12);
    BYTE* space;
    Put(buffer, "0123456789");
    EXPECT_EQ(buffer.consume(3), 7u);
    // Consuming frees nothing at the end: 12 - 10 = 2, although three bytes in front are done
    // with.
    EXPECT_EQ(buffer.getSpace(space), 2u);
    EXPECT_EQ(buffer.unconsume(1), 8u);
    EXPECT_EQ(HeldBy(buffer), "23456789");
    // The eight bytes held move to the front, which leaves 12 - 8 = 4.
    EXPECT_EQ(buffer.compact(), 4u);
    EXPECT_EQ(buffer.getConsumed(), 0u);
    Put(buffer, "abcd");
    EXPECT_EQ(HeldBy(buffer), "23456789abcd");

    buffer.consume(2);
    ASSERT_TRUE(buffer.grow(5));
    EXPECT_EQ(HeldBy(buffer), "456789abcd");
    // The capacity is now 12 + 5 = 17; two consumed and ten held bytes leave 5.
    EXPECT_EQ(buffer.getSpace(space), 5u);
    EXPECT_EQ(buffer.consume(10), 0u);
    EXPECT_EQ(buffer.getSpace(space), 17u);  // an empty buffer starts at its front again
}

TEST(Buffer, ReportsAShortageOfMemory) {
    const ShortOfMemory shortage;
    try {
        cmnBuffer<WCHAR> buffer(kTooMuch);
        FAIL();
    } catch (const cmnException& exception) {
        EXPECT_STREQ(exception.what(), "cmnBuffer<wchar_t>::cmnBuffer: cmnBuffer ctor: allocation failure");
    }
    cmnBuffer<BYTE> buffer(4);
    Put(buffer, "tray");
    // A constructor can only throw, but grow returns false and keeps the old block with its bytes.
    EXPECT_FALSE(buffer.grow(kTooMuch));
    EXPECT_EQ(HeldBy(buffer), "tray");
}

TEST(BufferDeathTest, StopsWhoConsumesMoreThanIsHeld) {
    cmnBuffer<BYTE> buffer(4);
    EXPECT_DEATH(buffer.consume(1), "Assertion failed: uAmt <= _uCnt");
}

TEST(Hash, FindsTheNewestOfEqualKeysUntilItIsRemoved) {
    cmnHash<Tray> trays(1);  // one bucket, so that only the keys tell its nodes apart
    Tray* outer = trays.insert(std::make_unique<Tray>(u"ab", 1));
    trays.insert(std::make_unique<Tray>(u"ba", 2));
    Tray* inner = trays.insert(std::make_unique<Tray>(u"ab", 3));
    EXPECT_EQ(trays.find(TEXT("ab")), inner);
    EXPECT_EQ(trays.find(TEXT("ba"))->number, 2);
    EXPECT_EQ(trays.find(TEXT("c")), nullptr);

    const std::unique_ptr<Tray> removed = trays.remove(inner);
    EXPECT_EQ(removed.get(), inner);
    EXPECT_EQ(trays.find(TEXT("ab")), outer);
    // The removed node still lives in the unique pointer, so its address is valid, but the table
    // no longer knows it.
    EXPECT_EQ(trays.remove(inner), nullptr);
    EXPECT_EQ(trays.count(), 2u);
    trays.clear();
    EXPECT_EQ(trays.find(TEXT("ab")), nullptr);
}
