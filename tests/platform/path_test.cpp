/*
 * Checks how the spelling of a path leads to a file, and which error is reported where none is
 * found. Each test makes its own Machine first, writes the files it needs, and then asks by
 * machine.read, fullPath, realPath or shortName.
 */
#include "files/path.h"

#include <gtest/gtest.h>

#include "testing/machine.h"

using namespace platform;

TEST(Paths, NameOneFileInManySpellings) {
    Machine machine;
    machine.write("C:\\Program Files\\Quillane\\Press.ini", "x").write("\\\\Server\\Share\\a.txt", "y");
    for (const char16_t* name : {
             u"C:\\Program Files\\Quillane\\Press.ini",
             u"c:/PROGRAM FILES//quillane/press.INI",
             u"\\Program Files\\Quillane\\Press.ini",
             u"Program Files\\.\\none\\..\\Quillane\\Press.ini. ",
             u"C:\\..\\Program Files\\Quillane.\\Press.ini",
         })
        EXPECT_EQ(machine.read(utf8(name)), "x") << utf8(name);
    EXPECT_EQ(machine.read("//SERVER/share\\A.TXT"), "y");
    EXPECT_EQ(utf8(fullPath(u"c:/Temp//old/..\\a.txt")), "C:\\Temp\\a.txt");
}

TEST(Paths, TellWhatIsMissing) {
    Machine machine;
    machine.write("C:\\Temp\\a.txt", "x");
    // 0 means found. A missing last part is a missing file; a missing folder or drive, or a file
    // in the place of a folder, is a missing path.
    const std::pair<const char16_t*, DWORD> rows[] = {
        {u"C:\\TEMP", 0},
        {u"C:\\Temp\\", 0},
        {u"C:\\Temp\\b.txt", ERROR_FILE_NOT_FOUND},
        {u"C:\\None\\b.txt", ERROR_PATH_NOT_FOUND},
        {u"C:\\Temp\\a.txt\\b.txt", ERROR_PATH_NOT_FOUND},
        {u"D:\\a.txt", ERROR_PATH_NOT_FOUND},
        {u"C:\\Temp\\a?.txt", ERROR_INVALID_NAME},
        {u"C:\\Temp\\a.txt:b", ERROR_INVALID_NAME},
        {u"C:\\Temp\\a.txt\\", ERROR_DIRECTORY},
        {u"C:\\Temp\\lpt1.txt", ERROR_FILE_NOT_FOUND},
        {u"", ERROR_PATH_NOT_FOUND},
    };
    for (const auto& [name, error] : rows)
        EXPECT_EQ(realPath(name).error, error) << utf8(name);
    // Two separators and three parts of 100 letters make 302 characters, more than MAX_PATH (260),
    // though each part alone is short enough.
    const std::u16string part(100, u'a');
    EXPECT_EQ(realPath(part + u"\\" + part + u"\\" + part).error, DWORD{ERROR_PATH_NOT_FOUND});
}

TEST(Paths, AreFoundByTheirShortNames) {
    Machine machine;
    machine.write("C:\\Quillane Imaging Inc\\watermark text.bitmap", "x");
    const std::u16string folder = shortName(u"Quillane Imaging Inc"), file = shortName(u"watermark text.bitmap");
    // Eight letters for the name; with the dot and three more for the extension that makes twelve.
    EXPECT_LE(folder.size(), 8u);
    EXPECT_LE(file.size(), 12u);
    EXPECT_TRUE(file.ends_with(u".BIT"));
    EXPECT_EQ(machine.read("C:\\" + utf8(folder) + "\\" + utf8(file)), "x");
    EXPECT_EQ(shortName(u"PRN.INI"), u"");
}
