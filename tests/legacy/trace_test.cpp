/*
 * Writes through the trace functions and then reads the resulting files back from a simulated
 * machine. The text trace takes its folder from the registry and falls back to the temporary
 * folder, while memory, objects and nodes go to tables with fixed names there. The last test turns
 * numbers of spooler calls into names.
 */
#include "legacy/trace.h"

#include <gtest/gtest.h>

#include "testing/machine.h"

using platform::Machine;

TEST(Trace, LinesAreAppendedInTheFolderThatTheRegistryNames) {
    // Backslashes are doubled once more for the registry text. The last folder has 133 characters,
    // is refused as too long and leaves the trace in the temporary folder.
    const std::pair<std::string, const char*> rows[] = {
        {"", "C:\\TEMP\\TRACE.OUT"},
        {"C:\\\\Logs", "C:\\Logs\\TRACE.OUT"},
        {"C:/Logs/", "C:\\Logs\\TRACE.OUT"},
        {"C:\\\\" + std::string(130, 'x'), "C:\\TEMP\\TRACE.OUT"},
    };
    for (const auto& [folder, path] : rows) {
        Machine machine;
        machine.write("C:\\TEMP\\keep", "").write("C:\\Logs\\keep", "");
        if (!folder.empty())
            machine.setRegistry("[HKLM\\SOFTWARE\\Quillane Imaging]\n\"OutputDir\"=\"" + folder + "\"");
        // A process finds out once where its trace goes.
        EXPECT_EXIT((TraceAppendLine("ab"), TraceWrite(0, "%d\n", 7), exit(0)), testing::ExitedWithCode(0), "");
        // The exiting child process wrote these lines and its parent reads them.
        EXPECT_EQ(machine.read(path), "ab7\n") << folder;
    }
}

TEST(Trace, MemoryObjectsAndNodesHaveTablesOfTheirOwn) {
    const std::string longText(1000, 'x');
    Machine machine;
    machine.write("C:\\TEMP\\keep", "");
    TraceMemoryWrite("%s,%d\n", "block", 12);
    TraceObjectWrite("%s", longText.c_str());
    TraceNodeWrite("a\n");
    TraceNodeWrite("b\n");
    EXPECT_EQ(machine.read("C:\\TEMP\\MEMTRACE.CSV"), "block,12\n");
    EXPECT_EQ(machine.read("C:\\TEMP\\OBJTRACE.CSV"), longText.substr(0, 767));
    EXPECT_EQ(machine.read("C:\\TEMP\\NODETRACE.CSV"), "a\nb\n");
}

TEST(Trace, NumbersOfTheSpoolersCallsHaveNames) {
    EXPECT_EQ(TraceCodeName(16, kDeviceCapabilities), "DC_PAPERNAMES");
    EXPECT_EQ(TraceCodeName(33, kDeviceCapabilities), "DC_NUP");
    EXPECT_EQ(TraceCodeName(34, kDeviceCapabilities), "34 **Unknown**");
    EXPECT_EQ(TraceCodeName(2, kDocumentPropertiesModes), "DM_OUT_BUFFER");
}
