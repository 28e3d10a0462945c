// Short runs of the careful user, of whom tests/fuzz/restless_user.cpp sends out more.
#include "ui/restless/careful_user.h"

#include <gtest/gtest.h>

#include <random>

namespace {

struct EachPage : testing::TestWithParam<int> {};

}  // namespace

TEST_P(EachPage, GetsWhatWasSetOnIt) {
    std::mt19937 random(GetParam());
    std::string bytes(200, 0);
    std::ranges::generate(bytes, random);
    EXPECT_GT(CarefulUser(bytes).work(), 3);
}

INSTANTIATE_TEST_SUITE_P(CarefulUser, EachPage, testing::Range(1, 9));
