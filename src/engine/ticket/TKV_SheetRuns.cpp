#include "engine/ticket/TKV_SheetRuns.h"

SheetRuns::SheetRuns(const TKV_PageCollection& collection) {
    for (const PageRangeEntry& range : collection.getRanges()) {
        if (range.kind == PageFeature::medium) _media.push_back(&range);
        if (range.kind == PageFeature::plex) _sides.push_back(&range);
    }
    for (Ranges* ranges : {&_media, &_sides})
        std::ranges::stable_sort(*ranges, {}, &PageRangeEntry::firstPage);
}

std::vector<SheetRun> SheetRuns::on(PageSpan pages) const {
    std::vector<SheetRun> runs;
    for (PageSpan left = pages; left.firstPage <= left.lastPage;) {
        PageSpan run = left;
        const PageRangeEntry* medium = _takeRun(_media, run);
        const PageRangeEntry* sides = _takeRun(_sides, run);
        runs.push_back({run, medium && !medium->texts.empty() ? WideView(medium->texts.front().text) : WideView(),
                        sides ? sides->kindValue : kUnset});
        if (run.lastPage == pages.lastPage) break;
        left.firstPage = run.lastPage + 1;
    }
    return runs;
}

// Returns the range with the first of the pages, or null, and leaves those of them for which that holds.
const PageRangeEntry* SheetRuns::_takeRun(const Ranges& ranges, PageSpan& pages) {
    const auto next = std::ranges::lower_bound(ranges, pages.firstPage, {}, &PageRangeEntry::lastPage);
    if (next == ranges.end()) return nullptr;
    const bool isOnFirst = (*next)->firstPage <= pages.firstPage;
    pages.lastPage = std::min(pages.lastPage, isOnFirst ? (*next)->lastPage : (*next)->firstPage - 1);
    return isOnFirst ? *next : nullptr;
}
