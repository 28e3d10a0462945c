// What the pages of a job are printed on: page exceptions may change the medium in the middle of a range for which
// something else was set, and the sides too.
#pragma once

#include <vector>

#include "engine/pages/TKV_PageCollection.h"

// Neighbouring pages on one medium, with the same sides.
struct SheetRun : PageSpan {
    WideView medium;       // empty: the job's
    DWORD sides = kUnset;  // likewise
};

class SheetRuns {
  public:
    explicit SheetRuns(const TKV_PageCollection& collection);  // borrowed

    std::vector<SheetRun> on(PageSpan pages) const;  // all of them, in page order

  private:
    using Ranges = std::vector<const PageRangeEntry*>;
    static const PageRangeEntry* _takeRun(const Ranges& ranges, PageSpan& pages);

    Ranges _media, _sides;
};
