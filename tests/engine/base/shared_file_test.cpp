/*
 * Writes one file twice through the shared-file functions and reads it back: 30 MiB replace the
 * old content, while one byte more than 64 MiB is refused and leaves those 30 MiB.
 */
#include <gtest/gtest.h>

#include "engine/base/TKV_SharedFile.h"
#include "testing/machine.h"

namespace {

// Settings with 200,000 page exceptions are tens of megabytes long.
TEST(SharedFile, IsNeverWrittenLongerThanItCanBeRead) {
    platform::Machine machine;
    machine.write("C:\\job\\saved.dsf", "old");
    EXPECT_TRUE(WriteAll(CreateSharedFile(u"C:\\job\\saved.dsf"), std::string(30 << 20, 'a')));
    EXPECT_FALSE(WriteAll(CreateSharedFile(u"C:\\job\\saved.dsf"), std::string((64 << 20) + 1, 'b')));
    std::string bytes;
    ASSERT_TRUE(ReadAll(OpenSharedFile(u"C:\\job\\saved.dsf"), bytes));
    EXPECT_EQ(bytes.size(), 30u << 20);
}

}  // namespace
