/*
 * Checks Base64 in both directions and the decoder's answer to damaged text. Each expected text is
 * decoded from narrow and from wide characters, and both must give the same bytes.
 */
#include "pal/base64.h"

#include <gtest/gtest.h>

namespace {

std::span<const BYTE> Bytes(std::string_view text) { return {reinterpret_cast<const BYTE*>(text.data()), text.size()}; }

std::string Decoded(std::string_view text) {
    const std::vector<BYTE> data = Base64Decode(text);
    EXPECT_EQ(Base64Decode(WideText(text.begin(), text.end())), data);
    return {data.begin(), data.end()};
}

TEST(Base64, BringsBackWhatWasEncoded) {
    constexpr std::pair<std::string_view, std::string_view> kCases[] = {
        {"abc", "YWJj"}, {"ab", "YWI="}, {"a", "YQ=="}, {"abcd", "YWJjZA=="}, {"\xFB\xEF\xFF", "++//"}, {"", ""},
    };
    for (const auto& [data, text] : kCases) {
        EXPECT_EQ(Base64Encode(Bytes(data)), text);
        EXPECT_EQ(Decoded(text), data);
    }
}

TEST(Base64, ReadsDamagedTextGroupByGroup) {
    // The incomplete last group voids the whole result, even the good "abc" before it.
    EXPECT_EQ(Decoded("YWJjZA"), "");        // cut short
    EXPECT_EQ(Decoded("YQ==YWJj"), "aabc");  // two texts, one behind the other
    // Two characters before the foreign one still give one byte, "a", and three in the next row
    // give two, "ab".
    EXPECT_EQ(Decoded("YW!jYWJj"), "aabc");  // a foreign character ends its group
    EXPECT_EQ(Decoded("YWJ\xE4YWJj"), "ababc");
}

}  // namespace
