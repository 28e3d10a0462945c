// For stories about the panels of the page exceptions page, through the real library.
#pragma once

#include <algorithm>
#include <sstream>

#include "ids/exceptions_page.h"
#include "ui/print_shop.h"

struct PanelsStory : PrintShop, testing::Test {
    using Texts = std::vector<std::string>;

    platform::User& editor() { return preferences("Page exceptions"); }
    platform::User& addRanges(const char* ranges) { return user.type(IDC_EXC_RANGE_TEXT, ranges).click("Add"); }
    platform::User& pickAll(const char* range) { return user.choose("Ranges", range).check(IDC_EXC_ALL_PAGES); }

    // Presses the panel's Apply, and returns the last line of its confirmation.
    std::string apply() {
        const std::string message = user.click("Apply to pages").in("Settings applied").dismiss();
        return message.substr(message.rfind('\n') + 1);
    }
    Texts summary() { return user.click(IDC_EXC_SUMMARY_PANEL).items(IDC_EXC_SUMMARY_LIST); }

    // Closes the sheet with OK and returns what the printer is told about single pages, with single blanks. The sheet
    // is opened again, and has to show the same exceptions.
    Texts printAndReopen() {
        Texts before = summary();
        user.press("OK");
        Texts told;
        std::istringstream job(nextJob());
        bool isAboutPages = false;
        for (std::string line; std::getline(job, line);) {
            if (!line.starts_with("%%+")) isAboutPages = line.starts_with("%QVXPe") || line.starts_with("%QVXChapters");
            if (!isAboutPages) continue;
            std::istringstream words(line);
            words >> told.emplace_back();
            for (std::string word; words >> word;)
                told.back() += ' ' + word;
        }
        reopen("Page exceptions");
        Texts after = summary();
        std::ranges::sort(before);
        std::ranges::sort(after);
        EXPECT_EQ(after, before);
        return told;
    }
};
