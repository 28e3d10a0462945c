// The library of tests/platform/resources. Some of its names are such as other resource compilers write and ours
// refuses; they are put in here, over stand-ins of the same length.
#pragma once

#include <gtest/gtest.h>

#include "testing/driver_files.h"

inline std::string SampleLibrary() {
    constexpr std::pair<std::u16string_view, std::u16string_view> kNames[] = {
        {u"_ABC_", u"\"ABC\""}, {u"_10000", u"+10000"}, {u"_123", u"+123"}, {u"LNG_", u"LNG#"}, {u"TXT_", u"TXT#"}};
    std::string library = platform::contentOf(platform::builtDriver().parent_path() / "bin" / "sample_resources.dll");
    for (const auto& [standIn, name] : kNames) {
        const std::string_view bytes(reinterpret_cast<const char*>(standIn.data()), standIn.size() * 2);
        const size_t position = library.find(bytes);
        EXPECT_NE(position, std::string::npos);
        if (position == std::string::npos) break;
        library.replace(position, bytes.size(), reinterpret_cast<const char*>(name.data()), bytes.size());
    }
    return library;
}
