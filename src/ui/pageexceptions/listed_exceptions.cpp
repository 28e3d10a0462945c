#include "ui/pageexceptions/listed_exceptions.h"

#include <algorithm>
#include <functional>
#include <map>
#include <tuple>

#include "ui/framework/controls/lists.h"
#include "ui/pages/summary/exception_texts.h"

namespace {

// Several inserts may stand before or after the same page, even on the same medium. Only their order tells them apart:
// the second such row is the second such range, wherever other edits have moved the two in the engine's list.
std::vector<LONG> SubstitutionRangesOf(std::span<const ListedException> records, std::span<const int> rows,
                                       const pageSetController& pageSets) {
    using Key = std::tuple<LONG, LONG, DWORD>;
    std::multimap<Key, LONG> ranges;
    for (LONG range = 0; range < pageSets.getEngineRangeCount(); ++range) {
        const PageSpan pages = pageSets.getEngineRange(range);
        for (const RangeItem& item : ItemsOfRange(range))
            if (IsSubstitution(item.id)) ranges.emplace(Key{pages.firstPage, pages.lastPage, item.id}, range);
    }

    std::vector<LONG> found;
    for (int row = 0; row < std::ssize(records); ++row) {
        const auto [next, end] =
            ranges.equal_range({records[row].firstPage, records[row].lastPage, records[row].itemId});
        if (next == end) continue;
        if (std::ranges::binary_search(rows, row)) found.push_back(next->second);
        ranges.erase(next);
    }
    return found;
}

}  // namespace

LONG ColumnWidth(Dialog page, int listId, LONG thousandths) {
    return UiRoomForColumns(page, listId) * thousandths / 1000;
}

void RemoveSelectedExceptions(const ListView& list, std::vector<ListedException>& records,
                              pageSetController& pageSets) {
    const std::vector<int> rows = list.selectedRows();
    std::vector<LONG> ranges = SubstitutionRangesOf(records, rows, pageSets);
    std::ranges::sort(ranges, std::greater());
    for (const LONG range : ranges)
        pageSets.removeEngineRangeAt(range);

    std::map<DWORD, std::vector<PageSpan>> layouts;  // by feature; each call for these goes through all ranges
    for (auto row = rows.rbegin(); row != rows.rend(); ++row) {
        const ListedException& record = records.at(*row);
        if (record.itemId == PageFeature::imageShift)
            UiRemoveShiftRangesWithin(record);
        else if (record.itemId == PageFeature::output)
            pageSets.removeRangeFeature(record, record.itemId, record.value);
        else if (!IsSubstitution(record.itemId))
            layouts[record.itemId].push_back(record);
        list.removeRow(*row);
        records.erase(records.begin() + *row);
    }
    for (auto& [featureId, spans] : layouts) {
        const RangeItem none[] = {{featureId, kUnset}};
        std::ranges::sort(spans, {}, &PageSpan::firstPage);
        UiSetLayoutOnSpans(spans, none);
    }
    UiLoadValidatorExceptions();
}
