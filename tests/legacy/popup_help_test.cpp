/*
 * Checks that help leads from the older pages to the right popup or topic. The popup tables are
 * flat lists of control id and help id in turn, in which the first match wins, so an id listed
 * twice with different popups would hide one of them.
 */
#include <map>

#include "ids/help.h"
#include "ids/job_page.h"
#include "ids/legacy_controls.h"
#include "legacy/older_pages.h"
#include "ui/framework/help_tables.h"

namespace {

// The controls that have two different popups, of which only the first would ever be shown.
std::set<DWORD> clashesIn(std::span<const DWORD> pairs) {
    std::map<DWORD, DWORD> popups;
    std::set<DWORD> clashes;
    // Inserting an id that is already there returns the existing entry, so the first popup is
    // compared with the later one. The pairs {5, 1, 5, 2} report 5, while {5, 1, 5, 1} are no
    // clash.
    for (size_t at = 0; at < pairs.size(); at += 2)
        if (popups.emplace(pairs[at], pairs[at + 1]).first->second != pairs[at + 1]) clashes.insert(pairs[at]);
    return clashes;
}

}  // namespace

TEST(PopupHelp, NoControlOfOneGenerationOfPagesHasTwoPopups) {
    EXPECT_EQ(clashesIn(HelpPopupIdsWith({})), std::set<DWORD>());
    EXPECT_EQ(clashesIn(kOlderPopupHelp), std::set<DWORD>());
}

TEST(PopupHelp, AnOlderPageShowsItsOwnWhereTheJobPageHasTheSameId) {
    // The test means something just as long as the two ids are equal, so the compiler checks it.
    static_assert(IDC_MEDIA_DUPLEX_FIRST == IDC_JOB_SEPARATOR_FIELD);
    OlderSheet sheet;
    sheet.open("Media").rightClick(IDC_MEDIA_DUPLEX_FIRST).rightClick("About");
    ASSERT_EQ(sheet.machine.help().size(), 2u);
    EXPECT_EQ(sheet.machine.help()[0].helpId, DWORD{IDH_SIMPLEX});
    EXPECT_EQ(sheet.machine.help()[1].helpId, DWORD{IDH_ABOUT});
}

TEST(Help, EachOlderPageOpensItsTopic) {
    const std::pair<const char*, std::string> topics[] = {
        {"Media", "IDH_PAPER_PAGE"},
        {"Custom sizes", "IDH_CUSTOM_PAGE"},
        {"Covers and scaling", "IDH_ADVANCED_PAGE"},
        {"Color", "IDH_COLOR_PAGE"},
        {"Overlays", "IDH_OVERLAYS_PAGE"},
        {"Device options", "IDH_OPTIONS_PAGE"},
        {"Settings", "IDH_SETTINGS_PAGE"},
        {"Color wizards", ""},
    };
    OlderSheet sheet;
    platform::User& user = sheet.open("Media");
    for (const auto& [page, topic] : topics) {
        user.open(page).press("Help");
        ASSERT_FALSE(sheet.machine.help().empty());
        EXPECT_TRUE(says(sheet.machine.help().back().file, "::/" + topic + ".htm")) << page;
    }
}
