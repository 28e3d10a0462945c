/*
 * Reads typed page ranges from the front of a text, one at a time, until the text ends or a range
 * is wrong. The helpers shorten the view they are given, so the characters are not copied.
 * TakePageRanges works on a second view and moves the caller's only after a complete range, which
 * leaves the faulty part for the caller.
 */
#include "ui/pageexceptions/range_text.h"

#include <algorithm>

#include "engine/base/TKV_Records.h"
#include "ids/exceptions_page.h"

namespace {

constexpr WideView kDigits = TEXT("0123456789");
constexpr WideView kSeparators = TEXT(" ,\r\n");
constexpr WideView kLineBreaks = TEXT("\r\n");

// May return an empty run. With kDigits, "12.." gives "12" and leaves "..".
WideView TakeRunOf(WideView characters, WideView& text) {
    const WideView run = text.substr(0, text.find_first_not_of(characters));
    text.remove_prefix(run.size());
    return run;
}

bool EndsOrGoesOnWith(WideView characters, WideView text) {
    return text.empty() || characters.find(text.front()) != WideView::npos;
}

bool IsBeyondLastPage(WideView digits) { return ParseInteger(digits) > kLastPageOfDocument; }

// Returns 0, or the string id of what is wrong with it.
DWORD TakeRange(WideView& text, PageSpan& pages) {
    const WideView first = TakeRunOf(kDigits, text);
    const bool hasHyphen = text.starts_with('-');
    if (hasHyphen) text.remove_prefix(1);
    const size_t points = hasHyphen ? 2 : TakeRunOf(TEXT("."), text).size();
    if (first.starts_with('0') || IsBeyondLastPage(first)) return IDS_EXC_BAD_PAGE_NUMBER;
    // After a single point no last page is read, so "3.5" ends as a bad range.
    const WideView last = points == 2 ? TakeRunOf(kDigits, text) : WideView();
    if (IsBeyondLastPage(last)) return IDS_EXC_BAD_PAGE_NUMBER;
    if (first.empty() && last.empty()) return IDS_EXC_BAD_RANGE;

    pages.firstPage = first.empty() ? 1 : ParseInteger(first);
    if (points == 0 || !last.empty()) {
        const LONG lastPage = ParseInteger(last);
        // No last page counts as 0, so "7" becomes 7 to 7, just as "3..0" becomes 3 to 3.
        pages.lastPage = lastPage == 0 ? pages.firstPage : lastPage;
        return EndsOrGoesOnWith(kSeparators, text) ? 0 : IDS_EXC_BAD_RANGE;
    }
    pages.lastPage = kLastPageOfDocument;
    // "12.. 14" on one line is refused, as a blank is no line break.
    const bool isOpenEnd = (points == 1 && text.empty()) || (points == 2 && EndsOrGoesOnWith(kLineBreaks, text));
    return isOpenEnd ? 0 : IDS_EXC_BAD_RANGE;
}

}  // namespace

void ParsedRanges::addError(DWORD stringId) {
    if (std::ranges::find(errors, stringId) == errors.end()) errors.push_back(stringId);
}

ParsedRanges TakePageRanges(WideView& text) {
    ParsedRanges parsed;
    WideView rest = text;
    TakeRunOf(kSeparators, rest);
    while (!rest.empty()) {
        PageSpan pages;
        if (const DWORD error = TakeRange(rest, pages)) {
            parsed.addError(error);
            return parsed;
        }
        parsed.ranges.push_back(pages);
        // From "3, 5x" page 3 is taken; the error at "5x" then leaves ", 5x" in the text.
        text = rest;
        TakeRunOf(kSeparators, rest);
    }
    text = {};
    return parsed;
}
