// The module looks for HTML Help once in its life. Each PrintShop loads a module of its own; the rooms that are linked
// into this program would keep what an earlier test has found.
#include "ui/print_shop.h"

using namespace platform;

TEST(Help, OfEveryPageIsTheGeneralTopic) {
    PrintShop shop;
    for (const std::string& page : shop.preferences("Job").pages()) {
        const size_t earlier = shop.machine.help().size();
        shop.user.open(page).press("Help");
        ASSERT_EQ(shop.machine.help().size(), earlier + 1) << page;
        EXPECT_TRUE(shop.machine.help().back().file.ends_with("::/.htm")) << page;
    }
}

TEST(Help, IsNotShownNorLookedForAgainWhereWindowsHasNoControlForIt) {
    PrintShop shop;
    shop.machine.fail("LoadLibraryW", ERROR_MOD_NOT_FOUND, "hhctrl");
    shop.preferences("Job").press("Help").rightClick("Copies");
    shop.machine.failNothing();
    shop.user.press("Help").press("Cancel");
    EXPECT_TRUE(shop.machine.help().empty());
}
