/*
 * Checks what the built driver module shows and does on its own, with no printer installed. The
 * fixture copies the built file onto the simulated machine, and each test loads it from there. The
 * exports are checked twice: the symbols that nm lists in the file against the export list, then
 * lookups by name in the loaded module.
 */
#include <gtest/gtest.h>

#include <cstdio>
#include <fstream>
#include <set>
#include <sstream>

#include "entry/exports.h"
#include "modules/activation.h"
#include "testing/driver_files.h"
#include "testing/loaded_library.h"
#include "testing/machine.h"

using namespace platform;

namespace {

constexpr char kModule[] = "C:\\Driver\\qirui.dll";

struct Module : testing::Test {
    Machine machine;
    Module() { machine.write(kModule, contentOf(builtDriver() / "qirui.dll")); }
};

std::set<std::string> listedExports() {
    std::set<std::string> names;
    std::ifstream list(EXPORT_LIST);
    std::string line;
    // Skips to the names. Without an EXPORTS line the set stays empty, which the test notices by
    // its ASSERT.
    while (std::getline(list, line) && line != "EXPORTS") {
    }
    while (std::getline(list, line)) {
        std::string name;
        // Only the first word counts, so what follows a name is dropped, as are empty lines and
        // comments.
        if (std::istringstream(line) >> name && !name.starts_with(';')) names.insert(name);
    }
    return names;
}

std::set<std::string> visibleSymbols() {
    const std::string command = "nm -D --defined-only -j '" + (builtDriver() / "qirui.dll").string() + "'";
    std::unique_ptr<FILE, int (*)(FILE*)> output(popen(command.c_str(), "r"), pclose);
    std::set<std::string> names;
    char name[256];
    while (std::fscanf(output.get(), "%255s", name) == 1)
        names.insert(name);
    return names;
}

}  // namespace

TEST_F(Module, ShowsExactlyItsListOfExports) {
    std::set<std::string> expected = listedExports();
    ASSERT_TRUE(expected.contains("DevQueryPrintEx"));
    // DllMain is in the symbol table without being listed, yet GetProcAddress must not find it.
    expected.insert("DllMain");
    EXPECT_EQ(visibleSymbols(), expected);

    const LoadedLibrary module(kModule);
    EXPECT_TRUE(GetProcAddress(module.handle(), "DevQueryPrintEx"));
    for (const char* name : {"DllMain", "LoadLibraryW", "devqueryprintex"}) {
        EXPECT_FALSE(GetProcAddress(module.handle(), name)) << name;
        EXPECT_EQ(GetLastError(), ERROR_PROC_NOT_FOUND);
    }
}

TEST_F(Module, InitialisesTheCommonControlsOfItsManifest) {
    const LoadedLibrary module(kModule);
    ASSERT_TRUE(module);
    EXPECT_EQ(commonControls(), 6);
    // After loading, the caller is not left with the module's manifest active.
    EXPECT_TRUE(activeManifest().empty());
}

TEST_F(Module, AnswersWhatNeedsNoPrinter) {
    const LoadedLibrary module(kModule);
    EXPECT_TRUE(module.find<decltype(DevQueryPrintEx)>("DevQueryPrintEx")(nullptr));
    const auto advanced = module.find<decltype(DrvAdvancedDocumentProperties)>("DrvAdvancedDocumentProperties");
    EXPECT_EQ(advanced(nullptr, nullptr, nullptr, nullptr, nullptr), 10);
    EXPECT_EQ(module.find<HRESULT()>("DllCanUnloadNow")(), S_OK);
}
