// The two edits of the page sets: new ranges, and the page to which the strip goes. Both have several lines, so that
// Enter arrives as a line break and does not close the sheet. Such an edit does not notify when it is given a text.
#include <algorithm>

#include "ids/exceptions_page.h"
#include "pal/decimal_text.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/framework/message_dialog.h"
#include "ui/pageexceptions/pageSetController.h"
#include "ui/pages/summary/exception_texts.h"

namespace {

constexpr size_t kExaminedCharacters = 32;  // the parser reports what is wrong further on

void Rewrite(const Control& edit, WideView text) {
    edit.setText(text);
    edit.moveCaretToEnd();
}

// Refuses what is not allowed among the first characters, and leaves only the first line. True after Enter.
bool FilterEdit(const Control& edit, WideView allowed) {
    const WideText text = edit.text();
    const size_t lineEnd = text.find_first_of(TEXT("\r\n"));
    const size_t refused = text.find_first_not_of(WideText(allowed) + TEXT("\r\n"));
    if (refused < kExaminedCharacters) {
        MessageBeep(kSimpleBeep);
        Rewrite(edit, text.substr(0, std::min(refused, lineEnd)));
        return false;
    }
    if (lineEnd == WideText::npos) return false;
    Rewrite(edit, text.substr(0, lineEnd));
    return true;
}

WideText TextOf(std::span<const PageSpan> ranges) {
    WideText text;
    for (const PageSpan& pages : ranges)
        text += PageSpanText(pages) + TEXT(" ");
    return text;
}

void ShowErrors(Dialog page, std::span<const DWORD> errors) {
    WideText message = page.string(IDS_EXC_PLEASE_CHECK) + kEmptyLine;
    for (const DWORD error : errors)
        message += page.string(error) + kEmptyLine;
    UiShowMessageText(page, message);
}

}  // namespace

void pageSetController::onRangeTextEdit() {
    if (FilterEdit(_page[IDC_EXC_RANGE_TEXT], TEXT("0123456789 .,-"))) parseRangeText();
}

// The ranges that are sound are added, whatever is wrong with the others.
void pageSetController::parseRangeText() {
    const Control edit = _page[IDC_EXC_RANGE_TEXT];
    const WideText text = edit.text();
    if (text.empty()) return;
    const bool hadRanges = !_pageSets.empty();
    const PageSpan shown = getPageSetBounds(_shown);

    WideView unread = text;
    ParsedRanges typed = TakePageRanges(unread);
    commitPendingRanges(typed);
    refreshRangeList();

    // After an error the edit lists what was read, but for the range that was shown.
    dropShownPending(typed, shown);
    const bool listsRanges = !typed.errors.empty() && hadRanges && !typed.ranges.empty();
    Rewrite(edit, listsRanges ? TextOf(typed.ranges) : WideText(unread));
    if (!typed.errors.empty()) ShowErrors(_page, typed.errors);
}

void pageSetController::commitPendingRanges(ParsedRanges& typed) {
    for (const PageSpan& pages : typed.ranges) {
        if (pages.firstPage > pages.lastPage) {
            typed.addError(IDS_EXC_BAD_RANGE);
        } else if (!isRangeFree(pages)) {
            typed.addError(IDS_EXC_RANGES_OVERLAP);
        } else {
            addRangeListEntry(pages);
            _page[IDC_EXC_ALL_RANGES].enable();
        }
    }
}

void pageSetController::dropShownPending(ParsedRanges& typed, PageSpan shown) {
    const auto again = std::ranges::find_if(typed.ranges, [&](const PageSpan& pages) { return pages.isOn(shown); });
    if (again != typed.ranges.end()) typed.ranges.erase(again);
}

bool pageSetController::isRangeFree(PageSpan pages) const {
    return std::ranges::none_of(_pageSets, [&](const PageSetRecord& set) { return set.overlaps(pages); });
}

void pageSetController::onPageNumberEdit() {
    const Control edit = _page[IDC_EXC_GO_TO_PAGE];
    if (ParseInteger(edit.text()) > kLastPageOfDocument) Rewrite(edit, DecimalText(kLastPageOfDocument));
    if (!FilterEdit(edit, TEXT("0123456789"))) return;
    goToPage(ParseInteger(edit.text()));
    edit.setText({});
}
