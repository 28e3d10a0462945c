// The window of a property sheet: a modal dialog whose children are the tabs, the buttons OK, Cancel, Apply and Help,
// and a dialog for each page that the user has opened so far. One of those is visible.
#pragma once

#include <prsht.h>

#include <string>
#include <vector>

#include "windows/window.h"

namespace platform {

constexpr int kSheetTabs = 0x3020;   // the id of the tabs
constexpr int kSheetApply = 0x3021;  // and of the button; the others have IDOK, IDCANCEL and IDHELP

struct SheetPage {
    PROPSHEETPAGEW description;  // the service's copy, which the page's dialog gets
    std::u16string title;
};

// Returns when the user has closed the sheet. False: a page has no usable template, and nothing was shown.
bool runSheetWindow(const std::u16string& title, const std::vector<std::unique_ptr<SheetPage>>& pages);

bool isSheet(const Window& window);
Window* visiblePage(const Window& sheet);  // null for any other window

void clickTab(const Window& sheet, int index);

}  // namespace platform
