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

bool TKV_PageCollection::updateItem(LONG range, DWORD id, DWORD value) {
    ++_edits;
    PageRangeEntry* entry = EntryAt(_ranges, range);
    if (!entry || !entry->hasItem(id)) return false;
    std::ranges::find(entry->items, id, &RangeItem::id)->value = value;
    return true;
}

void TKV_PageCollection::removeItemFromRange(LONG range, DWORD id) {
    ++_edits;
    PageRangeEntry* entry = EntryAt(_ranges, range);
    if (!entry) return;
    EraseLast(entry->items, [id](const RangeItem& item) { return item.id == id; });
    if (entry->items.empty()) _ranges.erase(_ranges.begin() + range);
}

// Removal.

// Of several ranges on the same pages, those with a medium or an insert go first.
bool TKV_PageCollection::removeRange(LONG first, LONG last) {
    ++_edits;
    const PageSpan pages{first, last};
    LONG index = IndexWhere(_ranges, [&](const PageRangeEntry& range) {
        return range.isOn(pages) && range.kind >= PageFeature::medium && range.kind <= PageFeature::insertAfter;
    });
    if (index < 0) index = findExactRangeOfKind(first, last, kAnyKind);
    bool removed = removeAt(index, kRanges);

    if (const LONG shift = findExactShiftRange(first, last); shift >= 0) {
        _shiftRanges.erase(_shiftRanges.begin() + shift);
        removed = true;
    } else if (const LONG overlapping = findOverlappingShiftRange(first, last); overlapping >= 0) {
        removed = cutShiftRange(overlapping, first, last);
    }
    return removed;
}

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

void TKV_PageCollection::removeRangesWithItem(LONG first, LONG last, DWORD itemId) {
    ++_edits;
    std::erase_if(_ranges, [&](const PageRangeEntry& range) {
        return range.covers({first, last}) && range.hasItem(itemId);
    });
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

// Edits that nobody uses at present.

// Only pages within the range, or at one end of it, can be cut out.
bool TKV_PageCollection::_checkCut(const PageSpan& range, const PageSpan& pages) {
    if (range.covers(pages) && !range.isOn(pages)) return true;
    _lastStatus = kBadRange;
    return false;
}

bool TKV_PageCollection::cutRange(LONG index, LONG first, LONG last) {
    ++_edits;
    const PageRangeEntry* range = EntryAt(_ranges, index);
    if (!range || !_checkCut(*range, {first, last})) return false;
    TakePagesOut(_ranges, PageSpan{first, last}, [range](const PageRangeEntry& other) { return &other == range; });
    return true;
}

void TKV_PageCollection::cutRangeWithItem(LONG first, LONG last, DWORD itemId) {
    LONG index;
    if (findRangeWithItem(first, last, itemId, index)) cutRange(index, first, last);
}

// Each item takes the text at its place with it.
void TKV_PageCollection::removeItemEverywhere(DWORD itemId) {
    ++_edits;
    for (LONG index = getRangeCount(); index-- > 0;) {
        PageRangeEntry& range = _ranges[index];
        const auto item = std::find_if(range.items.rbegin(), range.items.rend(),
                                       [itemId](const RangeItem& other) { return other.id == itemId; });
        if (item != range.items.rend()) {
            const auto position = static_cast<LONG>(std::next(item).base() - range.items.begin());
            if (EntryAt(range.texts, position)) range.texts.erase(range.texts.begin() + position);
            range.items.erase(range.items.begin() + position);
        }
    }
    std::erase_if(_ranges, [](const PageRangeEntry& range) { return range.items.empty(); });
}

void TKV_PageCollection::removeItemFromExactRange(LONG first, LONG last, DWORD itemId, DWORD kindValue, LONG text) {
    const LONG index = findExactRange(first, last, itemId, kindValue);
    if (index < 0) return;
    std::vector<RangeText>& texts = _ranges[index].texts;
    if (EntryAt(texts, text)) texts.erase(texts.begin() + text);
    removeItemFromRange(index, itemId);
}

// A range that reaches further loses the item on this page alone.
void TKV_PageCollection::removeItemOnFirstPage(LONG first, LONG, DWORD itemId) {
    LONG index = findExactRangeOfKind(first, first, kAnyKind);
    if (index < 0) {
        const LONG covering = findAnyOverlappingRange(first, first);
        if (covering < 0) return;
        const PageRangeEntry& range = _ranges[covering];
        const RangeText text = range.texts.empty() ? RangeText() : range.texts.front();
        splitRangeForText(covering, range.kind, range.kindValue, text.featureId, text.text, first, first);
        index = findExactRangeOfKind(first, first, kAnyKind);
    }
    removeItemFromRange(index, itemId);
}
