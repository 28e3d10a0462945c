// Features with a single value on each page, single items of page ranges, and everything that removes page exceptions.
//
// The features with a single value (sides, side to print on, start of a chapter, rotation) are kept as marks. What
// readers of the collection see are mirrors: page ranges made from the marks.
#include <functional>

#include "engine/pages/TKV_PageCollection.h"
#include "engine/pages/TKV_PageLists.h"

namespace {

// What a subset loses when its output is set. This is not all that the output cannot do: loading a file relies on what
// stays. The last row is for all other outputs.
// clang-format off
constexpr struct {
    DWORD output;
    std::array<DWORD, 3> loses;
} kOutputs[] = {
    {Destination::top,           {PageFeature::staple, PageFeature::jog}},
    {Destination::stapler,       {PageFeature::trim}},
    {Destination::stacker,       {PageFeature::staple, PageFeature::trim}},
    {Destination::bookmaker,     {PageFeature::staple, PageFeature::jog}},
    {Destination::postprocessor, {PageFeature::staple, PageFeature::jog}},
    {0,                          {PageFeature::staple, PageFeature::jog, PageFeature::trim}},
};
// clang-format on
static_assert(Destination::last == Destination::wireCombBinder, "what does a subset lose that goes to the new output?");

}  // namespace

// Marks.

bool TKV_PageCollection::isMarkFeature(DWORD featureId) { return std::ranges::count(kMarkFeatures, featureId) != 0; }

void TKV_PageCollection::setMark(LONG first, LONG last, DWORD featureId, DWORD value) {
    cutMark(first, last, featureId);
    InsertByPage(_marks, {{first, last}, featureId, value});
    rebuildMirrors();
}

void TKV_PageCollection::overwriteMark(PageSpan pages, RangeItem mark) {
    ++_edits;
    cutMark(pages.firstPage, pages.lastPage, mark.id);
    if (mark.value != kUnset) InsertByPage(_marks, {pages, mark.id, mark.value});
}

void TKV_PageCollection::overwriteMarks(std::span<const PageSpan> spans, RangeItem mark) {
    ++_edits;
    TakeSpansOut(_marks, spans, [&](const FeatureMark& older) { return older.featureId == mark.id; });
    if (mark.value != kUnset)
        for (const PageSpan& pages : spans)
            _marks.push_back({pages, mark.id, mark.value});
    std::ranges::stable_sort(_marks, {}, &FeatureMark::firstPage);
}

void TKV_PageCollection::cutMark(LONG first, LONG last, DWORD featureId) {
    TakePagesOut(_marks, PageSpan{first, last},
                 [featureId](const FeatureMark& mark) { return mark.featureId == featureId; });
}

void TKV_PageCollection::removeMark(LONG first, LONG last, DWORD featureId) {
    std::erase_if(_ranges, [featureId](const PageRangeEntry& range) { return range.kind == featureId; });
    cutMark(first, last, featureId);
}

// The order is found among references, which are cheaper to shift than ranges.
void TKV_PageCollection::rebuildMirrors() {
    ++_edits;
    std::erase_if(_ranges, [](const PageRangeEntry& range) { return isMarkFeature(range.kind); });
    std::vector<PageRangeEntry> mirrors;
    for (const FeatureMark& mark : _marks)
        mirrors.push_back({mark, mark.featureId, mark.value, {}, {{mark.featureId, mark.value}}});

    std::vector<std::reference_wrapper<PageRangeEntry>> order(_ranges.begin(), _ranges.end());
    for (PageRangeEntry& mirror : mirrors)
        InsertByPage(order, std::ref(mirror));

    std::vector<PageRangeEntry> ranges;
    ranges.reserve(order.size());
    for (PageRangeEntry& range : order)
        ranges.push_back(std::move(range));
    _ranges = std::move(ranges);
    _putSidesBeforeTheirMedium();
}

// Single items.

void PageRangeEntry::setItem(DWORD id, DWORD value) {
    if (hasItem(id))
        std::ranges::find(items, id, &RangeItem::id)->value = value;
    else
        items.push_back({id, value});
    if (id != PageFeature::output) return;
    const auto* output =
        std::ranges::find_if(kOutputs, [value](const auto& row) { return row.output == value || row.output == 0; });
    for (DWORD lost : output->loses)
        EraseLast(items, [lost](const RangeItem& item) { return item.id == lost; });
}

void TKV_PageCollection::setItem(LONG range, DWORD id, DWORD value) {
    ++_edits;
    if (PageRangeEntry* entry = EntryAt(_ranges, range)) entry->setItem(id, value);
}

// Removal.

void TKV_PageCollection::removeFeature(LONG first, LONG last, DWORD featureId, DWORD value) {
    ++_edits;
    if (isMarkFeature(featureId))
        removeMark(first, last, featureId);
    else if (featureId == PageFeature::output)
        std::erase_if(_ranges, [&](const PageRangeEntry& range) {
            return range.isOn({first, last}) && range.hasItem(PageFeature::subset);
        });
    else if (featureId == PageFeature::imageShiftRange)
        removeShiftFeature(first, last, featureId);
    else
        removeAt(findExactRange(first, last, featureId, value), kRanges);
}

void TKV_PageCollection::removeShiftFeature(LONG first, LONG last, DWORD featureId) {
    removeMirrorRange(first, last, featureId);
    EraseLast(_shiftRanges, [&](const ShiftRangeEntry& range) { return PageSpan{first, last}.covers(range); });
}

void TKV_PageCollection::removeMirrorRange(LONG first, LONG last, DWORD kind) {
    EraseLast(_ranges, [&](const PageRangeEntry& range) { return range.isOn({first, last}) && range.kind == kind; });
}

bool TKV_PageCollection::removeAt(LONG index, DWORD list) {
    ++_edits;
    const auto remove = [index](auto& entries) {
        if (!EntryAt(entries, index)) return false;
        entries.erase(entries.begin() + index);
        return true;
    };
    return list == kRanges ? remove(_ranges) : remove(_marks);
}

void TKV_PageCollection::clear() {
    ++_edits;
    _ranges.clear();
    _shiftRanges.clear();
    _marks.clear();
}
