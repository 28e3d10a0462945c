// An operator at the page exceptions page, in steps of the size in which the job would be told.
#pragma once

#include "ids/exceptions_page.h"
#include "testing/user.h"

using Rows = std::vector<std::string>;

// Holds nothing but a reference to the user, who has to outlive it. Its methods work the page's
// controls, so each leaves its panel open for the clicks that follow.
struct ExceptionsDesk {
    static constexpr int kButtons[] = {IDC_EXC_PAGE_1, IDC_EXC_PAGE_2, IDC_EXC_PAGE_3, IDC_EXC_PAGE_4, IDC_EXC_PAGE_5};

    // The newline at the end enters the ranges.
    platform::User& add(const std::string& ranges) { return user.type(IDC_EXC_RANGE_TEXT, ranges + "\n"); }
    platform::User& show(const std::string& range) { return user.choose(IDC_EXC_RANGE_LIST, range); }
    Rows ranges() const { return user.items(IDC_EXC_RANGE_LIST); }

    // Clicks the buttons at these places of the strip, from 1.
    void pick(std::initializer_list<int> places) {
        for (const int place : places)
            user.click(kButtons[place - 1]);
    }

    // Leaves the list with these ranges alone, and chooses them all.
    void chooseOnly(const std::string& text) {
        if (user.checked(IDC_EXC_ALL_RANGES)) user.click(IDC_EXC_ALL_RANGES);
        // Ends only because each click shortens the list. Settings already applied to the removed
        // ranges stay in the job.
        while (!ranges().empty())
            user.click(IDC_EXC_REMOVE_RANGE);
        add(text).check(IDC_EXC_ALL_RANGES);
    }

    // Does not dismiss a message, so a test that expects a conflict has to do that itself.
    platform::User& useMedium(const std::string& medium) {
        return user.click(IDC_EXC_MEDIA_PANEL).choose(IDC_EXC_MEDIUM, medium).click(IDC_EXC_MEDIA_APPLY);
    }
    platform::User& insert(const std::string& medium, int where = IDC_EXC_INSERT_BEFORE,
                           const char* output = "As the job") {
        // Shares the medium list and the apply button with the other media, so the panel has to be
        // chosen first.
        user.click(IDC_EXC_INSERT_PANEL).choose(IDC_EXC_MEDIUM, medium).check(where);
        return user.choose(IDC_EXC_INSERT_OUTPUT, output).click(IDC_EXC_MEDIA_APPLY);
    }

    // These three return their confirmation.
    std::string staple(int position = IDC_EXC_STAPLE_FRONT) {
        user.click(IDC_EXC_SUBSET_PANEL).check(IDC_EXC_SUBSET).click(IDC_EXC_STAPLER).click(position);
        return user.click(IDC_EXC_SUBSET_APPLY).dismiss();
    }
    std::string layOut(std::initializer_list<int> buttons) {
        user.click(IDC_EXC_LAYOUT_PANEL);
        for (const int button : buttons)
            user.click(button);
        return user.click(IDC_EXC_LAYOUT_APPLY).dismiss();
    }
    std::string shiftByInches(const std::string& x) {
        // Only the front is typed, yet the back gets the same shift: "0.5" is listed as 36.00
        // points for both.
        user.click(IDC_EXC_SHIFT_PANEL).check(IDC_EXC_SHIFT).check(IDC_EXC_INCHES).type(IDC_EXC_FRONT_X, x);
        return user.click(IDC_EXC_SHIFT_APPLY).dismiss();
    }

    Rows substitutions() { return user.click(IDC_EXC_MEDIA_PANEL).items(IDC_EXC_MEDIA_LIST); }
    Rows summary() { return user.click(IDC_EXC_SUMMARY_PANEL).items(IDC_EXC_SUMMARY_LIST); }

    platform::User& user;
};
