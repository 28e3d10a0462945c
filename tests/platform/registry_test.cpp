/*
 * Checks the registry through the Win32 functions and through the text that Machine takes and
 * keeps. Some tests set up keys as text and query them by handle. Others give Machine a folder, so
 * that registry.reg in it carries the keys from one Machine to the next. A Folder must therefore
 * be declared before its Machine and outlive it.
 */
#include "registry/registry.h"

#include <gtest/gtest.h>
#include <windows.h>

#include <fstream>
#include <sstream>
#include <thread>

#include "testing/machine.h"
#include "text/utf16.h"

using namespace platform;

namespace {

constexpr char kVendor[] = "HKLM\\SOFTWARE\\Quillane Imaging";

// Without a path this opens the given key once more, under a handle with rights of its own.
HKEY open(HKEY above, const char16_t* path, DWORD access = KEY_ALL_ACCESS) {
    HKEY key = nullptr;
    EXPECT_EQ(RegOpenKeyExW(above, path, 0, access, &key), 0);
    return key;
}

// A real folder that is removed with the object. The process id in its name keeps test runs at the
// same time apart.
class Folder {
  public:
    Folder() : path(std::filesystem::temp_directory_path() / ("registry." + std::to_string(getpid()))) {
        std::filesystem::create_directories(path);
    }
    ~Folder() { std::filesystem::remove_all(path); }
    // The stream is a temporary, so the file is closed when the statement ends and can be read at
    // once. Binary mode keeps the line ends as given.
    void write(std::string_view bytes) const { std::ofstream(path / "registry.reg", std::ios::binary) << bytes; }
    std::string read() const {
        std::ostringstream bytes;
        bytes << std::ifstream(path / "registry.reg", std::ios::binary).rdbuf();
        return bytes.str();
    }
    const std::filesystem::path path;
};

}  // namespace

TEST(Registry, AnswersSizesBeforeValues) {
    Machine machine;
    machine.setRegistry("[HKLM\\SOFTWARE\\Quillane Imaging]\n\"OutputDir\"=\"C:\\\\Zäune\"\n@=dword:10");
    const HKEY key = open(HKEY_LOCAL_MACHINE, u"software\\QUILLANE Imaging");
    DWORD type = 0, size = 0;
    EXPECT_EQ(RegQueryValueExW(key, u"outputdir", nullptr, &type, nullptr, &size), 0);
    EXPECT_EQ(type, REG_SZ);
    // "C:\Zäune" has 8 characters; with the terminator that is 9 of two bytes each.
    EXPECT_EQ(size, 18u);
    WCHAR text[16];
    // One byte too few: the call fails, but puts the size it needs, 18, into the variable.
    EXPECT_EQ(RegQueryValueExW(key, u"OutputDir", nullptr, nullptr, LPBYTE(text), &(size = 17)), LONG{ERROR_MORE_DATA});
    EXPECT_EQ(size, 18u);
    EXPECT_EQ(RegQueryValueExW(key, u"OutputDir", nullptr, nullptr, LPBYTE(text), &size), 0);
    EXPECT_EQ(utf8(text), "C:\\Zäune");
    char narrow[16];
    EXPECT_EQ(RegQueryValueExA(key, "OutputDir", nullptr, nullptr, LPBYTE(narrow), &size), 0);
    // The ANSI function answers in the code page, where ä is the single byte E4.
    EXPECT_STREQ(narrow, "C:\\Z\xE4une");
    DWORD number;
    // No name means the default value, written "@" above. The digits after "dword:" are
    // hexadecimal, so 10 is 16.
    EXPECT_EQ(RegQueryValueExW(key, nullptr, nullptr, &type, LPBYTE(&number), &(size = 4)), 0);
    EXPECT_EQ(number, 16u);
    EXPECT_EQ(RegQueryValueExW(key, u"None", nullptr, &type, nullptr, &size), LONG{ERROR_FILE_NOT_FOUND});
    EXPECT_EQ(RegCloseKey(key), 0);
    EXPECT_EQ(RegCloseKey(key), LONG{ERROR_INVALID_HANDLE});
}

TEST(Registry, ChangesOnlyThroughKeysOpenedForIt) {
    Machine machine;
    HKEY key;
    DWORD disposition;
    // Creates the missing keys on the way as well. Called twice, it tells by the disposition
    // whether the key was new.
    const auto create = [&] {
        return RegCreateKeyExW(HKEY_CURRENT_USER, u"Software\\Quillane\\Press", 0, nullptr, REG_OPTION_NON_VOLATILE,
                               KEY_ALL_ACCESS, nullptr, &key, &disposition);
    };
    EXPECT_EQ(RegOpenKeyExW(HKEY_CURRENT_USER, u"Software\\Quillane", 0, KEY_QUERY_VALUE, &key),
              LONG{ERROR_FILE_NOT_FOUND});
    EXPECT_EQ(create(), 0);
    EXPECT_EQ(disposition, REG_CREATED_NEW_KEY);
    const BYTE bytes[] = {1, 2, 3};
    EXPECT_EQ(RegSetValueExW(key, u"Settings", 0, REG_BINARY, bytes, 3), 0);
    EXPECT_EQ(machine.registry("HKCU\\Software\\Quillane\\Press", "settings"), "hex:01,02,03");
    RegCloseKey(key);
    EXPECT_EQ(create(), 0);
    EXPECT_EQ(disposition, REG_OPENED_EXISTING_KEY);

    // A second handle to the same key that may only read. The rights belong to the handle, so key
    // can still write.
    const HKEY reader = open(key, nullptr, KEY_QUERY_VALUE);
    EXPECT_EQ(RegSetValueExW(reader, u"Settings", 0, REG_BINARY, bytes, 1), LONG{ERROR_ACCESS_DENIED});
    EXPECT_EQ(RegDeleteValueW(reader, u"Settings"), LONG{ERROR_ACCESS_DENIED});
    // This handle has the right to delete, so the refusal comes from the failure asked for here,
    // which is matched by the end of the path in any case.
    machine.fail("RegDeleteValueW", ERROR_ACCESS_DENIED, "press\\settings");
    EXPECT_EQ(RegDeleteValueW(key, u"Settings"), LONG{ERROR_ACCESS_DENIED});
    machine.failNothing();
    EXPECT_EQ(RegDeleteValueW(key, u"Settings"), 0);
    EXPECT_EQ(RegDeleteValueW(key, u"Settings"), LONG{ERROR_FILE_NOT_FOUND});
    // Deletes the key while handles to it are open. They remain handles that must be closed, but
    // writing through them reports that the key is gone.
    machine.setRegistry("[-HKCU\\Software\\Quillane]");
    EXPECT_EQ(RegSetValueExW(key, u"Settings", 0, REG_BINARY, bytes, 1), LONG{ERROR_KEY_DELETED});
    RegCloseKey(reader);
    RegCloseKey(key);
}

TEST(Registry, OutlivesTheComputersSwitchingOff) {
    const Folder folder;
    const std::string long24(24, '\x5A');
    // Values that are hard to keep as text: characters that need escapes, a line break, a string
    // without terminator, long binary data and an empty value. The 19 characters of the list are 7
    // and 11 with their terminators, and one more that ends it.
    const registry::Value values[] = {
        registry::Value::text(u"quotes \" and \\ and ü"),
        registry::Value::text(u"two\r\nlines"),
        {REG_SZ, utf16Bytes(u"unterminated")},
        registry::Value::number(0x8010),
        {REG_BINARY, long24 + long24},
        {REG_MULTI_SZ, utf16Bytes(std::u16string_view(u"Disk=1\0Memory=512\0", 19))},
        {REG_NONE, ""},
    };
    {
        Machine machine(folder.path);
        // The distance from the start of the array numbers the names, from "value 0" on; the loop
        // at the end builds the same names to read them back.
        for (const registry::Value& value : values)
            registry::write(wide(kVendor), u"value " + wide(std::to_string(&value - values)), value);
        registry::makeKey(u"HKCU\\Empty");
    }
    const std::string written = folder.read();
    EXPECT_TRUE(written.starts_with(kUtf16Mark));
    // The mark at the start takes three bytes in UTF-8, so position 3 means that the header
    // follows at once, and after it the first key.
    EXPECT_EQ(
        utf8(fromUtf16Bytes(written)).find("Windows Registry Editor Version 5.00\r\n\r\n[HKEY_CURRENT_USER\\Empty"),
        3u);
    Machine machine(folder.path);
    EXPECT_TRUE(registry::hasKey(u"HKEY_CURRENT_USER\\Empty"));
    for (const registry::Value& value : values)
        EXPECT_EQ(registry::read(wide(kVendor), u"value " + wide(std::to_string(&value - values))), value)
            << &value - values;
}

TEST(Registry, ReadsWhatAPersonWrote) {
    const Folder folder;
    // Unlike a saved registry this has plain LF line ends, indented lines, a comment, a byte of
    // one digit and a value that goes on in the next line.
    const std::string text =
        "Windows Registry Editor Version 5.00\n"
        "; the press in hall 7\n"
        "[HKEY_LOCAL_MACHINE\\SOFTWARE\\Quillane Imaging]\n"
        "  \"OutputDir\" = \"D:\\\\Außen\"\n"
        "\"Bytes\"=hex:01, 2,\\\n"
        "   ff ; no more\n";
    folder.write(text);
    // The comment after the value is not accepted. The constructor throws, and the file must keep
    // what the person wrote.
    EXPECT_THROW(Machine machine(folder.path), std::runtime_error);
    EXPECT_EQ(folder.read(), text);

    // Cuts the text off before that last comment and adds the deletion of a value and of a key.
    // Neither exists, which is no error.
    const std::string mended = text.substr(0, text.rfind(" ;")) + "\n\"Old\"=-\n[-HKCU\\None]";
    folder.write(mended);
    {
        Machine machine(folder.path);
        EXPECT_EQ(machine.registry(kVendor, "OutputDir"), "\"D:\\\\Außen\"");
        EXPECT_EQ(machine.registry(kVendor, "Bytes"), "hex:01,02,ff");
    }
    EXPECT_EQ(folder.read(), mended);  // nothing was changed, so the comment stays
}

TEST(Registry, ServesManyThreads) {
    Machine machine;
    std::vector<std::thread> threads;
    // Each thread has its own handle and value name but shares the key with the others, so a
    // number that is not the one just written shows that they disturb each other.
    for (char16_t name : {u'a', u'b', u'c', u'd'})
        threads.emplace_back([name] {
            const HKEY key = open(HKEY_CURRENT_USER, nullptr);
            for (DWORD number = 0; number < 500; ++number) {
                const WCHAR text[] = {name, 0};
                DWORD read = 0, size = sizeof read;
                RegSetValueExW(key, text, 0, REG_DWORD, reinterpret_cast<BYTE*>(&number), sizeof number);
                RegQueryValueExW(key, text, nullptr, nullptr, reinterpret_cast<BYTE*>(&read), &size);
                EXPECT_EQ(read, number);
            }
            RegCloseKey(key);
        });
    for (std::thread& thread : threads)
        thread.join();
}
