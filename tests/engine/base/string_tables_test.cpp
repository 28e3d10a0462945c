/*
 * Looks up texts of a sample library before and after a language is selected, whose name must
 * match in case too.
 */
#include <gtest/gtest.h>

#include "engine/base/TKV_WinString.h"
#include "pal/owners.h"
#include "platform/sample_library.h"
#include "testing/machine.h"

using platform::utf8;

TEST(StringTables, GiveTheTextOfTheSelectedLanguage) {
    platform::Machine machine;
    machine.write("C:\\Driver\\Texts.dll", SampleLibrary());
    const LoadedModule module(LoadLibraryW(u"C:\\Driver\\Texts.dll"));
    TKV_WinString strings(module.get());
    const auto load = [&](SHORT id, size_t capacity, int filter = 0) {
        WideText text = u"untouched";
        const bool found = strings.loadString(u"TXT#", id, text, capacity, filter);
        return (found ? "" : "no: ") + utf8(text);
    };
    // Without a language the lookup fails, yet hands back the number as text; with one, a missing
    // id leaves the text untouched.
    EXPECT_EQ(load(123, 64), "no: 123");
    EXPECT_FALSE(strings.selectLanguage(u"deutsch"));
    EXPECT_FALSE(strings.isLanguageSelected());
    EXPECT_TRUE(strings.selectLanguage(u"Deutsch"));
    EXPECT_EQ(load(123, 64), "&Format: A.4");
    EXPECT_EQ(load(123, 64, TKV_StringBase::kNoAmpersands | TKV_StringBase::kNoColons), "Format A.4");
    // The capacity includes the terminator, so 4 leaves three characters.
    EXPECT_EQ(load(123, 4), "&Fo");
    EXPECT_EQ(load(7, 64), "no: untouched");
}
