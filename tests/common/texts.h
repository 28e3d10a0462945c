// Looking at what the driver has written.
#pragma once

#include <gtest/gtest.h>

#include <string_view>

// A failure shows the whole text, as a bare false would not tell what was written instead.
inline testing::AssertionResult says(std::string_view text, std::string_view part) {
    if (text.find(part) != text.npos) return testing::AssertionSuccess();
    return testing::AssertionFailure() << "no \"" << part << "\" in\n" << text;
}

inline size_t occurrences(std::string_view text, std::string_view part) {
    size_t count = 0;
    // Matches do not overlap: "aaa" holds "aa" once. The part must not be empty.
    for (size_t at = text.find(part); at != text.npos; at = text.find(part, at + part.size()))
        ++count;
    return count;
}
