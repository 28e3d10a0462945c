#include "engine/media/TKV_WinFileLock.h"

#include <gtest/gtest.h>

#include "testing/machine.h"

using platform::Machine;
using platform::utf8;
using Access = TKV_FileLock::Access;
using Naming = TKV_FileLock::Naming;

TEST(FileLock, LetsReadersShareAndAWriterBeAlone) {
    Machine machine;
    machine.write("C:\\job\\X.cat", "media");
    TKV_WinFileLock first, second, writer;
    EXPECT_EQ(first.open(u"C:\\job\\X.cat", Access::read), TKV_FileLock::kLocked);
    EXPECT_EQ(second.open(u"C:\\job\\X.cat", Access::read), TKV_FileLock::kLocked);
    EXPECT_EQ(writer.open(u"C:\\job\\X.cat", Access::write), TKV_FileLock::kInUse);
    first.commit();
    second.commit();
    EXPECT_EQ(writer.open(u"C:\\job\\X.cat", Access::write), TKV_FileLock::kLocked);
    EXPECT_EQ(first.open(u"C:\\job\\X.cat", Access::read), TKV_FileLock::kInUse);
    EXPECT_EQ(first.open(u"C:\\job\\missing", Access::read), TKV_FileLock::kFailed);
}

TEST(FileLock, WritesTheWorkingCopyBack) {
    Machine machine;
    machine.write("C:\\job\\X.cat", "a long list of media");
    TKV_WinFileLock lock;
    ASSERT_EQ(lock.open(u"C:\\job\\X.cat", Access::write, Naming::folder), TKV_FileLock::kLocked);
    EXPECT_EQ(utf8(lock.getWorkingPath()), "C:\\job\\tmp");
    EXPECT_EQ(machine.read("C:\\job\\tmp"), "a long list of media");
    machine.write("C:\\job\\tmp", "short");
    lock.commit();
    EXPECT_EQ(machine.read("C:\\job\\X.cat"), "short");
    EXPECT_FALSE(machine.has("C:\\job\\tmp"));

    {
        TKV_WinFileLock abandoned;
        ASSERT_EQ(abandoned.open(u"C:\\job\\X.cat", Access::write), TKV_FileLock::kLocked);
        machine.write("C:\\job\\X.cat.tmp", "half");
    }
    EXPECT_EQ(machine.read("C:\\job\\X.cat"), "short");
    EXPECT_FALSE(machine.has("C:\\job\\X.cat.tmp"));
}

TEST(FileLock, NeverCutsAFileThatItCouldNotCopyWhole) {
    Machine machine;
    machine.write("C:\\job\\X.cat", "media");
    TKV_WinFileLock lock;
    machine.leaveDiskSpace(2);
    EXPECT_EQ(lock.open(u"C:\\job\\X.cat", Access::write), TKV_FileLock::kNoWorkingCopy);
    EXPECT_FALSE(machine.has("C:\\job\\X.cat.tmp"));

    machine.failNothing();
    ASSERT_EQ(lock.open(u"C:\\job\\X.cat", Access::write), TKV_FileLock::kLocked);
    machine.write("C:\\job\\X.cat.tmp", "new media").fail("ReadFile", ERROR_ACCESS_DENIED);
    lock.commit();
    EXPECT_EQ(machine.read("C:\\job\\X.cat"), "media");
    EXPECT_EQ(machine.read("C:\\job\\X.cat.tmp"), "new media");
}
