/*
 * Loads libraries from a simulated machine and reads their strings, data, version blocks and
 * manifests through the Windows calls. A test first writes the files and then loads or queries
 * them by path. The helpers text and data turn a resource into a string that can be compared.
 * Besides the plain lookups, the tests cover fallback between languages, counted loads, nested
 * activation, and files that are cut or altered.
 */
#include <gtest/gtest.h>
#include <strsafe.h>

#include "modules/activation.h"
#include "platform/sample_library.h"
#include "testing/driver_files.h"
#include "testing/machine.h"

using namespace platform;

namespace {

std::string text(HMODULE module, UINT id) {
    // The first content tells a call that wrote nothing from one that wrote an empty string.
    WCHAR buffer[64] = u"untouched";
    const int length = LoadStringW(module, id, buffer, 64);
    // With a length of 0 the product is 0, whatever the buffer holds; otherwise the length has to
    // match the text without its terminator.
    EXPECT_EQ(length, static_cast<int>(std::u16string_view(buffer).size()) * (length > 0));
    return utf8(buffer);
}

std::string data(HMODULE module, LPCWSTR name, LPCWSTR type = u"data") {
    HRSRC resource = FindResourceW(module, name, type);
    const auto* bytes = static_cast<const char*>(LockResource(LoadResource(module, resource)));
    // The resource has no terminator, so its length comes from SizeofResource. The name must exist
    // in the module.
    return {bytes, SizeofResource(module, resource)};
}

constexpr char kSample[] = "C:\\Driver\\Sample.dll";
constexpr char16_t kSampleName[] = u"c:\\driver\\sample";  // LoadLibraryW completes it

}  // namespace

TEST(Resources, AreFoundByNumberAndByTextInAnyCase) {
    Machine machine;
    machine.write(kSample, SampleLibrary());
    HMODULE library = LoadLibraryW(kSampleName);
    ASSERT_TRUE(library);
    EXPECT_EQ(data(library, u"named"), "by text");
    EXPECT_EQ(data(library, u"\"abc\""), "0123456789");
    EXPECT_EQ(data(library, MAKEINTRESOURCEW(101)), "by number");
    EXPECT_EQ(data(library, u"#101"), "by number");

    // The quotes belong to the name, so abc without them is another one. The error tells whether
    // the type or only the name is missing: the library has "data" but no version resource.
    EXPECT_FALSE(FindResourceW(library, u"abc", u"data"));
    EXPECT_EQ(GetLastError(), ERROR_RESOURCE_NAME_NOT_FOUND);
    EXPECT_FALSE(FindResourceW(library, u"abc", RT_VERSION));
    EXPECT_EQ(GetLastError(), ERROR_RESOURCE_TYPE_NOT_FOUND);
}

TEST(Resources, ComeInTheLanguageThatSuitsTheUser) {
    // The exact language comes first, then another region of the same language, then English.
    // String 17 exists in English alone, so each user gets that one.
    const std::pair<LANGID, const char*> rows[] = {
        {MAKELANGID(9, 1), "English"},
        {MAKELANGID(7, 1), "Deutsch (Deutschland)"},
        {MAKELANGID(7, 3), "Deutsch (Deutschland)"},  // Austria
        {MAKELANGID(12, 1), "Français (Canada)"},     // France
        {MAKELANGID(29, 1), "English"},               // Sweden
    };
    Machine machine;
    machine.write(kSample, SampleLibrary());
    HMODULE library = LoadLibraryW(kSampleName);
    for (const auto& [language, expected] : rows) {
        machine.setLanguage(language);
        EXPECT_EQ(text(library, 1), expected);
        EXPECT_EQ(text(library, 17), "Only English");
    }
}

TEST(Resources, StringsAreCutToTheBufferAndMissingOnesGiveNothing) {
    Machine machine;
    machine.write(kSample, SampleLibrary());
    HMODULE library = LoadLibraryW(kSampleName);
    WCHAR buffer[5];
    EXPECT_EQ(LoadStringW(library, 17, buffer, 5), 4);
    EXPECT_EQ(utf8(buffer), "Only");
    // Strings are stored in blocks of 16. String 2 shares the block of string 1 and has an empty
    // entry there, so the buffer is emptied; 5000 belongs to block 5000 / 16 + 1 = 313, and
    // nothing is written.
    EXPECT_EQ(text(library, 2), "");              // its neighbours exist
    EXPECT_EQ(text(library, 5000), "untouched");  // the whole block is missing
}

// Whatever is wrong with a library, it is refused or its resources are there; nothing outside of it is read.
TEST(Resources, OfDamagedLibrariesAreNeverTrusted) {
    Machine machine;
    const std::string whole = SampleLibrary();
    int refused = 0;
    auto tryToUse = [&](const std::string& damaged) {
        machine.write(kSample, damaged);
        HMODULE library = LoadLibraryW(kSampleName);
        if (!library) {
            // Being refused is a good outcome, provided that the error names the file format.
            EXPECT_EQ(GetLastError(), ERROR_BAD_EXE_FORMAT);
            ++refused;
            return;
        }
        WCHAR buffer[64];
        // 1 and 15 lie in the first block, 15 being its last entry, and 17 lies in the second.
        for (UINT id : {1, 15, 17})
            LoadStringW(library, id, buffer, 64);
        // Making a string of the resource reads every byte that its size claims.
        if (HRSRC resource = FindResourceW(library, u"Named", u"DATA"))
            std::string(static_cast<const char*>(LoadResource(library, resource)), SizeofResource(library, resource));
        // Without this the next LoadLibraryW would return the module already loaded instead of
        // reading the newly damaged file.
        FreeLibrary(library);
    };
    for (size_t size = 0; size < whole.size(); size += 13)
        tryToUse(whole.substr(0, size));
    // Shows that cut files really are noticed. It stands before the second loop, whose altered
    // bytes may leave a library that still loads.
    EXPECT_GT(refused, 50);
    for (size_t position = 0; position < whole.size(); ++position) {
        std::string damaged = whole;
        // Inverts all the bits of one byte, in a new copy for each position.
        damaged[position] = static_cast<char>(~damaged[position]);
        tryToUse(damaged);
    }
}

TEST(Modules, AreLoadedOnceAndStayUntilTheLastUserFreesThem) {
    Machine machine;
    machine.write(kSample, SampleLibrary());
    HMODULE library = LoadLibraryW(kSampleName);
    EXPECT_EQ(LoadLibraryW(u"C:/DRIVER/SAMPLE.DLL"), library);
    WCHAR name[MAX_PATH];
    // The full path has 3 + 7 + 10 = 20 letters. A buffer of 10 takes 9 of them and the
    // terminator, and the call returns the buffer's size. The folder is spelt as it was when
    // loading, not as in the file's own path.
    EXPECT_EQ(GetModuleFileNameW(library, name, MAX_PATH), 20u);
    EXPECT_EQ(GetModuleFileNameW(library, name, 10), 10u);
    EXPECT_EQ(GetLastError(), ERROR_INSUFFICIENT_BUFFER);
    EXPECT_EQ(utf8(name), "C:\\driver");

    // Two loads need two calls of FreeLibrary. After the first the strings can still be read; a
    // third finds no module.
    EXPECT_TRUE(FreeLibrary(library));
    EXPECT_EQ(text(library, 1), "English");
    EXPECT_TRUE(FreeLibrary(library));
    EXPECT_FALSE(FreeLibrary(library));
    EXPECT_EQ(GetLastError(), ERROR_MOD_NOT_FOUND);
    EXPECT_FALSE(LoadLibraryW(u"C:\\Driver\\None.dll"));
    EXPECT_EQ(GetLastError(), ERROR_MOD_NOT_FOUND);
}

TEST(Versions, OfFilesAreReadWithoutLoadingThem) {
    Machine machine;
    machine.write("C:\\Driver\\qirui.dll", contentOf(builtDriver() / "qirui.dll")).write(kSample, SampleLibrary());
    const DWORD size = GetFileVersionInfoSizeW(u"C:\\Driver\\qirui.dll", nullptr);
    ASSERT_GT(size, 0u);
    std::vector<char> version(size);
    ASSERT_TRUE(GetFileVersionInfoW(u"C:\\Driver\\qirui.dll", 0, size, version.data()));

    void* value = nullptr;
    UINT length = 0;
    ASSERT_TRUE(VerQueryValueW(version.data(), u"\\", &value, &length));
    EXPECT_EQ(length, sizeof(VS_FIXEDFILEINFO));
    const auto fixed = *static_cast<VS_FIXEDFILEINFO*>(value);
    EXPECT_EQ(fixed.dwSignature, 0xFEEF04BDu);
    ASSERT_TRUE(VerQueryValueW(version.data(), u"\\VarFileInfo\\Translation", &value, &length));
    EXPECT_EQ(length, 4u);
    // Read as a DWORD, the low word 0409 is the language and the high word 04E4 the code page. The
    // name of the string table puts the language first: 040904e4.
    EXPECT_EQ(*static_cast<DWORD*>(value), 0x04E40409u);
    ASSERT_TRUE(VerQueryValueW(version.data(), u"\\StringFileInfo\\040904e4\\FileVersion", &value, &length));
    WCHAR expected[32];
    StringCchPrintfW(expected, 32, u"%u.%u.%u.%u", HIWORD(fixed.dwFileVersionMS), LOWORD(fixed.dwFileVersionMS),
                     HIWORD(fixed.dwFileVersionLS), LOWORD(fixed.dwFileVersionLS));
    // For a string the length counts characters including the terminator, hence the - 1.
    EXPECT_EQ(utf8({static_cast<WCHAR*>(value), length - 1}), utf8(expected));
    EXPECT_FALSE(VerQueryValueW(version.data(), u"\\StringFileInfo\\040704E4\\FileVersion", &value, &length));

    // A block that was cut ends where it was cut.
    for (DWORD cut = 0; cut < size; ++cut) {
        // The vector has exactly cut bytes, so a query that trusted a length inside the block
        // would read past its end. Only returning matters here, not what is found.
        std::vector<char> part(cut);
        if (GetFileVersionInfoW(u"C:\\Driver\\qirui.dll", 0, cut, part.data()))
            VerQueryValueW(part.data(), u"\\StringFileInfo\\040904E4\\ProductVersion", &value, &length);
    }
    EXPECT_EQ(GetFileVersionInfoSizeW(u"C:\\Driver\\Sample.dll", nullptr), 0u);
    EXPECT_EQ(GetLastError(), ERROR_RESOURCE_TYPE_NOT_FOUND);
}

TEST(ActivationContexts, AreNestedForEachThread) {
    Machine machine;
    machine.write("C:\\Driver\\qirui.dll", contentOf(builtDriver() / "qirui.dll")).write(kSample, SampleLibrary());
    ACTCTXW description = {};
    description.cbSize = sizeof description;
    description.dwFlags = ACTCTX_FLAG_RESOURCE_NAME_VALID;
    description.lpResourceName = MAKEINTRESOURCEW(2);
    description.lpSource = u"C:\\Driver\\Sample.dll";
    // The sample library has no manifest with this number, so no context is made from it.
    EXPECT_EQ(CreateActCtxW(&description), INVALID_HANDLE_VALUE);
    description.lpSource = u"C:\\Driver\\qirui.dll";
    HANDLE context = CreateActCtxW(&description);
    ASSERT_NE(context, INVALID_HANDLE_VALUE);

    ULONG_PTR outer = 0, inner = 0;
    EXPECT_FALSE(ActivateActCtx(INVALID_HANDLE_VALUE, &outer));
    EXPECT_TRUE(ActivateActCtx(context, &outer));
    EXPECT_TRUE(ActivateActCtx(context, &inner));
    // Activations have to be undone from the innermost outwards. The death test runs in a child
    // process, so both are still active here afterwards.
    EXPECT_DEATH(DeactivateActCtx(0, outer), "order");
    EXPECT_TRUE(DeactivateActCtx(0, inner));
    // The same context was activated twice, so it remains active through the outer activation.
    EXPECT_EQ(utf8(activeManifest()), "C:\\Driver\\qirui.dll");
    EXPECT_TRUE(DeactivateActCtx(0, outer));
    EXPECT_TRUE(activeManifest().empty());
}
