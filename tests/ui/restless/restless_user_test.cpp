// Short walks of the user whom tests/fuzz/restless_user.cpp sends on long ones, and what those have found.
#include "ui/restless/restless_user.h"

#include <gtest/gtest.h>

#include <random>

#include "ui/pages/job/job_stories.h"

using namespace platform;

namespace {

// Random walks and short scripted ones, with WatchedShop as the judge. A seed becomes bytes,
// RestlessUser turns these into steps, and a broken rule comes out as a BrokenRule exception,
// which fails the test. The TheSummaryStays tests expect nothing in so many words: the shop
// compares the summary whenever its page shows. The WatchedShop tests check the judge itself, by
// causing a fault and expecting it to be noticed.
struct SeededWalk : testing::TestWithParam<int> {};

// The standard fixes the numbers of mt19937, so a seed stands for the same walk everywhere. Each
// 32-bit number is cut to its low byte.
std::string bytesOf(int seed, size_t count) {
    std::mt19937 random(seed);
    std::string bytes(count, 0);
    std::ranges::generate(bytes, random);
    return bytes;
}

constexpr const char* kShift = "Image shift (-0.8 .. 0.8\")";

using Words = std::vector<std::string_view>;

void take(WatchedShop& shop, const Words& words) {
    for (const Step& step : parseSteps(words))
        shop.take(step);
}

// After these steps the user reads the summary, takes the further ones, presses OK, and reads it again.
void accept(const Words& words, const Words& further = {}) {
    WatchedShop shop({});
    // The summary must be seen before the further steps, or the shop would have nothing to compare
    // the later looks with.
    for (const Words& part : {words,
                              {"open", "Summary and templates"},
                              further,
                              {"press", "OK", "reopen", "open", "Summary and templates"}})
        take(shop, part);
}

}  // namespace

// More than 60 steps out of 600 bytes: fewer would mean that the walk has hardly done anything.
TEST_P(SeededWalk, BreaksNoRule) { EXPECT_GT(RestlessUser(bytesOf(GetParam(), 600)).walk(), 60); }

// The end of the range is left out: the seeds are 1 to 6.
INSTANTIATE_TEST_SUITE_P(RestlessUser, SeededWalk, testing::Range(1, 7), testing::PrintToStringParamName());

TEST(WatchedShop, TellsTheStoryOfABrokenRule) {
    WatchedShop shop({.units = {"-PaperDeck"}});
    take(shop, {"check", "5 proof sets first", "open", "Summary and templates", "press", "OK"});
    // Deleted behind the shop's back. After a "fail" step the shop would count as failing and no
    // longer compare.
    DeleteFileW(wide(kWorkingFolder + "PSSetting.dsf").c_str());
    try {
        take(shop, {"reopen", "open", "Summary and templates"});
        FAIL() << "nobody has missed the settings";
    } catch (const BrokenRule& broken) {
        // The equal rows before and after are cut off, so one changed row is left. Its four spaces
        // follow the "- " or "+ ".
        EXPECT_STREQ(broken.what(), R"(the summary has changed:
-     5 proof sets first | On
+     5 proof sets first | Off


# QIR-900 -PaperDeck
driverhost --printer QIR-900 preferences \
    check '5 proof sets first' \
    open 'Summary and templates' \
    press 'OK' \
    reopen \
    open 'Summary and templates'
)");
    }
}

TEST(WatchedShop, SeesAWindowThatIsLeft) {
    WatchedShop shop({});
    // Nobody closes this one, so the count of windows is not 0 when Cancel closes the sheet.
    createWindow({});
    EXPECT_THROW(take(shop, {"press", "Cancel"}), BrokenRule);
}

TEST(WatchedShop, HasTheUnitsThatItIsToldToHave) {
    const auto trays = [](const char* unit) {
        return WatchedShop({.units = {unit}}).user().items("Input tray").size();
    };
    EXPECT_LT(trays("-PaperDeck"), trays("+PaperDeck"));
}

// clang-format off
TEST(TheSummaryStays, WithNoCopies) { accept({"type", "Copies", "0"}); }

TEST(TheSummaryStays, WithAShiftOfMinusZero) {
    accept({"open", "Image", "check", kShift, "type", "#1072", "-0"});
}

TEST(TheSummaryStays, WithInterleavesThatTheNewCatalogueLacks) {
    // Not through accept(), because the files have to be there before the first step.
    WatchedShop shop({});
    shop.machine().write("C:\\Few.def", CatalogueFile(kSizeLines));
    shop.machine().write("C:\\Few.cat", CatalogueFile("Few:A4\nA4:2:80:white:plain:2:0:1\n"));
    take(shop, {"click", "Transparencies, blank interleaves", "choose", "Interleaves", "Pink",
                "click", "Browse", "file", "C:\\Few.cat",
                "open", "Summary and templates", "press", "OK", "reopen", "open", "Summary and templates"});
}

TEST(TheSummaryStays, WhenTheFocusPassesTheMediumOfAnUnpunchedCover) {
    // Neither "open" nor "focus" makes the shop forget the summary, so the further steps must
    // leave it as it was.
    accept({"click", "Front cover", "click", "Front side",
            "open", "Finishing", "check", "Punch holes", "uncheck", "Punch the front cover"},
           {"open", "Job", "focus", "Front cover"});
}

TEST(TheSummaryStays, WithALayoutException) {
    accept({"open", "Page exceptions", "type", "New ranges", "24..29\n", "click", "All ranges",
            "click", "Layout", "click", "Two-sided, long edge", "click", "Apply to pages", "answer", "OK"});
}

TEST(TheSummaryStays, WithTwoExceptionsOnTheSamePages) {
    accept({"open", "Page exceptions", "type", "New ranges", "21..60\n", "click", "All ranges",
            "click", "Apply to pages",
            "click", "Layout", "click", "180 degrees", "click", "Apply to pages", "answer", "OK"});
}

// They differ only in whether the back follows the front, which is not saved for a shift of nothing.
TEST(TheSummaryStays, WithShiftsThatReadAlikeSideBySide) {
    // In 1..2 the odd pages are page 1 and the even ones page 2, so the two exceptions are
    // neighbours.
    accept({"open", "Page exceptions", "type", "New ranges", "1..2\n", "click", "Image shift",
            "click", "Odd pages", "check", kShift, "click", "Apply to pages", "answer", "OK",
            "click", "Even pages", "check", kShift, "click", "Back mirrors front",
            "click", "Apply to pages", "answer", "OK"});
}
// clang-format on
