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

constexpr size_t kExaminedCharacters = 32;    // the parser reports what is wrong further on
constexpr size_t kLongestRangeText = 100000;  // with far more pages than a job has room for
constexpr WideView kLineBreaks = TEXT("\r\n");

void Rewrite(const Control& edit, WideView text) {
    edit.setText(text);
    edit.moveCaretToEnd();
}

// A list of pages may be pasted as a column.
WideText InOneLine(WideView text) {
    WideText line(text.substr(0, text.find_last_not_of(kLineBreaks) + 1));
    std::ranges::replace_if(
        line, [](WCHAR character) { return kLineBreaks.find(character) != kLineBreaks.npos; }, ' ');
    return line;
}

// Refuses what is not allowed among the first characters, and leaves no line break. True after Enter.
bool FilterEdit(const Control& edit, WideView allowed) {
    const WideText text = edit.text();
    const size_t refused = text.find_first_not_of(WideText(allowed).append(kLineBreaks));
    const bool isRefused = refused < kExaminedCharacters;
    const bool hasLineBreak = text.find_first_of(kLineBreaks) != text.npos;
    if (isRefused) MessageBeep(kSimpleBeep);
    if (isRefused || hasLineBreak) Rewrite(edit, InOneLine(isRefused ? text.substr(0, refused) : text));
    return hasLineBreak && !isRefused;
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
    if (text.size() > kLongestRangeText) return ShowErrors(_page, {{IDS_EXC_LIST_TOO_LONG}});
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
