// Page ranges as the user types them.
#include <regex>

#include "engine/base/TKV_Records.h"
#include "fuzz.h"
#include "ui/pageexceptions/range_text.h"

namespace {

// The grammar, said another way.
bool IsSound(const std::string& text) {
    static const std::regex grammar = [] {
        const std::string first = "[1-9][0-9]{0,4}", last = "0*(0|" + first + ")", separator = "[ ,\\r\\n]",
                          to = "(\\.\\.|-)";
        const std::string closed = "(" + first + "|(" + first + ")?" + to + last + ")(?=" + separator + "|$)";
        const std::string open = first + "(" + to + "(?=[\\r\\n]|$)|\\.$)";
        return std::regex("(" + separator + "|" + closed + "|" + open + ")*");
    }();
    return std::regex_match(text, grammar);
}

}  // namespace

FUZZ(input) {
    const WideText typed(input.begin(), input.end());
    WideView unread = typed;
    const ParsedRanges parsed = TakePageRanges(unread);
    Expect(typed.ends_with(unread) && parsed.errors.size() == (unread.empty() ? 0 : 1));
    if (input.size() <= 64) Expect(parsed.errors.empty() == IsSound(std::string(input)));
    for (const PageSpan& pages : parsed.ranges)
        for (const LONG page : {pages.firstPage, pages.lastPage})
            Expect(page >= 1 && page <= kLastPageOfDocument);

    // What was taken is sound by itself, and the fault lies at the start of the rest.
    WideView taken = WideView(typed).substr(0, typed.size() - unread.size());
    Expect(std::ranges::equal(TakePageRanges(taken).ranges, parsed.ranges, &PageSpan::isOn) && taken.empty());
    const ParsedRanges rest = TakePageRanges(unread);
    Expect(rest.ranges.empty() && rest.errors == parsed.errors);
}
