/*
 * Checks how texts are looked up by table prefix, number and language in a resource library. The
 * built sample library is read as bytes, its table names are patched, and the result is written to
 * the test machine and loaded as a module for TKV_WinString to read. The lookups share one object,
 * so their order counts: the first runs before a language is selected, the others after it.
 */
#include <gtest/gtest.h>

#include "engine/TKV_WinString.h"
#include "pal/owners.h"
#include "testing/driver_files.h"
#include "testing/machine.h"

using platform::utf8;

namespace {

// The resource compiler cannot write the names that these tables have.
std::string libraryWithTables() {
    std::string library = platform::contentOf(platform::builtDriver().parent_path() / "bin" / "sample_resources.dll");
    const std::pair<std::u16string_view, std::u16string_view> names[] = {
        {u"_10000", u"+10000"}, {u"_123", u"+123"}, {u"LNG_", u"LNG#"}, {u"TXT_", u"TXT#"}};
    for (const auto& [written, wanted] : names) {
        const std::string_view from(reinterpret_cast<const char*>(written.data()), written.size() * 2);
        const size_t position = library.find(from);
        EXPECT_NE(position, std::string::npos);
        // Both names of a pair are equally long, so nothing behind them moves and the offsets
        // inside the library stay valid.
        library.replace(position, from.size(), reinterpret_cast<const char*>(wanted.data()), from.size());
    }
    return library;
}

}  // namespace

TEST(StringTables, GiveTheTextOfTheSelectedLanguage) {
    platform::Machine machine;
    machine.write("C:\\Driver\\Texts.dll", libraryWithTables());
    const LoadedModule module(LoadLibraryW(u"C:\\Driver\\Texts.dll"));
    TKV_WinString strings(module.get());
    const auto load = [&](SHORT id, size_t capacity, int filter = 0) {
        // The preset text tells two failures apart: without a language the number itself is
        // written, while a missing text leaves the string as it was.
        WideText text = u"untouched";
        const bool found = strings.loadString(u"TXT#", id, text, capacity, filter);
        return (found ? "" : "no: ") + utf8(text);
    };
    EXPECT_EQ(load(123, 64), "no: 123");
    EXPECT_FALSE(strings.selectLanguage(u"deutsch"));
    EXPECT_FALSE(strings.isLanguageSelected());
    EXPECT_TRUE(strings.selectLanguage(u"Deutsch"));
    EXPECT_EQ(load(123, 64), "&Format: A.4");
    EXPECT_EQ(load(123, 64, TKV_StringBase::kNoAmpersands | TKV_StringBase::kNoColons), "Format A.4");
    // The capacity counts the terminator, so 4 leaves room for three characters.
    EXPECT_EQ(load(123, 4), "&Fo");
    EXPECT_EQ(load(7, 64), "no: untouched");
}
