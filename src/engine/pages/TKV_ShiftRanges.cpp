// Image shifts of page ranges.
//
// setShift leaves its place to shifts that are there already: on pages that begin with an older range, the older
// setting wins. Whoever wants the new one on all of its pages takes them out of the older ranges first
// (removePagesFromShiftRanges).
#include <bit>

#include "engine/pages/TKV_PageCollection.h"
#include "engine/pages/TKV_PageLists.h"

namespace {

bool AnyShift(const ShiftRangeEntry&) { return true; }

bool SameSetting(const ShiftSetting& left, const ShiftSetting& right) {
    return left.featureId == right.featureId && left.pairingFlag == right.pairingFlag && left.metric == right.metric &&
           left.placementMode == right.placementMode &&
           std::bit_cast<std::array<DWORD, 4>>(left.offsets) == std::bit_cast<std::array<DWORD, 4>>(right.offsets);
}

bool CanBeJoined(const ShiftRangeEntry& range, const ShiftRangeEntry& next) {
    return range.endsBefore(next) && std::ranges::equal(range.settings, next.settings, SameSetting);
}

}  // namespace

void TKV_PageCollection::overwriteShifts(std::span<const PageSpan> spans, const ShiftSetting& setting) {
    ++_edits;
    std::vector<ShiftRangeEntry> ranges = std::exchange(_shiftRanges, {});
    TakeSpansOut(ranges, spans, AnyShift);
    for (const PageSpan& pages : spans)
        ranges.push_back({pages, PageFeature::imageShift, kUnset, {setting}});
    std::ranges::sort(ranges, {}, &ShiftRangeEntry::firstPage);
    for (ShiftRangeEntry& range : ranges) {
        if (!_shiftRanges.empty() && CanBeJoined(_shiftRanges.back(), range))
            _shiftRanges.back().lastPage = range.lastPage;
        else
            _shiftRanges.push_back(std::move(range));
    }
}

// Joins each pair of neighbours with the same settings.
void TKV_PageCollection::mergeAdjacentShiftRanges() {
    for (size_t index = 0; index + 1 < _shiftRanges.size(); ++index) {
        ShiftRangeEntry& range = _shiftRanges[index];
        const ShiftRangeEntry& next = _shiftRanges[index + 1];
        if (!CanBeJoined(range, next)) continue;
        range.lastPage = next.lastPage;
        _shiftRanges.erase(_shiftRanges.begin() + index + 1);
    }
}

void TKV_PageCollection::removeShiftRangesWithin(LONG first, LONG last) {
    ++_edits;
    std::erase_if(_shiftRanges, [&](const ShiftRangeEntry& range) { return range.covers({first, last}); });
}

void TKV_PageCollection::clearShiftRanges() {
    ++_edits;
    _shiftRanges.clear();
}
