/*
 * Reads version numbers from real module files whose resources are patched in memory first. One
 * test varies the version text, the other the language of the resource, and files without a
 * version must give 0.
 */
#include "pal/module_version.h"

#include <gtest/gtest.h>

#include "testing/driver_files.h"
#include "testing/machine.h"
#include "text/utf16.h"

using namespace platform;

namespace {

// The render module with another text as its file version.
std::string moduleOfVersion(std::u16string_view version) {
    std::string bytes = contentOf(builtDriver() / "qirrender.dll");
    const std::string name(utf16Bytes(u"FileVersion"));
    // Skips the zeros behind the name, its terminator and padding, to reach the value.
    const size_t start = bytes.find_first_not_of('\0', bytes.find(name) + name.size());
    std::u16string text(version);
    // Pads with zeros to the old seven units, 14 bytes, so that nothing behind the value moves.
    text.resize(7);  // of "1.0.0.0"
    return bytes.replace(start, 14, utf16Bytes(text));
}

}  // namespace

TEST(ModuleVersion, IsTheNumberBeforeAndBehindTheFirstPoint) {
    // The first number goes into the high byte and the second into the low one: "2.10" is 0x020A.
    // Without a point the number stays low.
    const struct {
        const WCHAR* text;
        WORD version;
    } rows[] = {
        {TEXT("4.1.0.2"), 0x0401}, {TEXT("2.10"), 0x020A}, {TEXT("7"), 7}, {TEXT("beta"), 0}, {TEXT(""), 0},
    };
    Machine machine;
    for (const auto& row : rows) {
        machine.write("C:\\module.dll", moduleOfVersion(row.text));
        const ModuleVersionInfo info = ReadModuleVersionInfo(TEXT("C:\\module.dll"));
        EXPECT_EQ(info.version, row.version);
        EXPECT_EQ(utf8(info.fileVersion), utf8(row.text));
    }
}

TEST(ModuleVersion, FallsBackToEnglishTexts) {
    std::string module = moduleOfVersion(u"4.1");
    const std::string name(utf16Bytes(u"Translation")), english = "\x09\x04\xE4\x04";
    // Changes the announced language from 0x0409 to 0x0407, for which the module has no texts.
    module.replace(module.find(english, module.find(name)), english.size(), "\x07\x04\xE4\x04");
    Machine machine;
    machine.write("C:\\module.dll", module).write("C:\\text.dll", "no library");
    EXPECT_EQ(ReadModuleVersionInfo(TEXT("C:\\module.dll")).version, 0x0401);
    EXPECT_EQ(ReadModuleVersionInfo(TEXT("C:\\text.dll")).version, 0);
    EXPECT_EQ(ReadModuleVersionInfo(TEXT("C:\\none.dll")).version, 0);
}
