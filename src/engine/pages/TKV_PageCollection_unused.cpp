// What TKV_PageCollection offers and nothing in the driver calls.
#include "engine/pages/TKV_PageCollection.h"
#include "engine/pages/TKV_PageLists.h"

namespace {

// Edits and looks up entries in three lists kept by page: ranges with items and texts, marks, and
// shift ranges. Several edits look for an entry on exactly the given pages first and fall back to
// one that overlaps them. Cuts of part of a range pass _checkCut and then TakePagesOut, which
// builds the list anew, so an index or pointer taken before a cut must not be used after it.
// Refused cuts leave kBadRange in _lastStatus. AnyShift is the filter for cuts that concern all
// shift ranges on the pages.
bool AnyShift(const ShiftRangeEntry&) { return true; }

}  // namespace

bool TKV_PageCollection::updateItem(LONG range, DWORD id, DWORD value) {
    // Counted before the checks, so _edits also moves when the range or the item is not there.
    ++_edits;
    PageRangeEntry* entry = EntryAt(_ranges, range);
    if (!entry || !entry->hasItem(id)) return false;
    std::ranges::find(entry->items, id, &RangeItem::id)->value = value;
    return true;
}

// Only the last item with this id goes. A range left without items is erased with its texts, and
// the indices after it drop by one.
void TKV_PageCollection::removeItemFromRange(LONG range, DWORD id) {
    ++_edits;
    PageRangeEntry* entry = EntryAt(_ranges, range);
    if (!entry) return;
    EraseLast(entry->items, [id](const RangeItem& item) { return item.id == id; });
    if (entry->items.empty()) _ranges.erase(_ranges.begin() + range);
}

// Of several ranges on the same pages, those with a medium or an insert go first.
bool TKV_PageCollection::removeRange(LONG first, LONG last) {
    ++_edits;
    const PageSpan pages{first, last};
    LONG index = IndexWhere(_ranges, [&](const PageRangeEntry& range) {
        return range.isOn(pages) && range.kind >= PageFeature::medium && range.kind <= PageFeature::insertAfter;
    });
    if (index < 0) index = findExactRangeOfKind(first, last, kAnyKind);
    bool removed = removeAt(index, kRanges);

    // Shift ranges are handled whether or not a page range was found. With a shift on 1-10,
    // removing 3-5 leaves 1-2 and 6-10, while 8-12 is refused because it reaches past the end.
    if (const LONG shift = findExactShiftRange(first, last); shift >= 0) {
        _shiftRanges.erase(_shiftRanges.begin() + shift);
        removed = true;
    } else if (const LONG overlapping = findOverlappingShiftRange(first, last); overlapping >= 0) {
        removed = cutShiftRange(overlapping, first, last);
    }
    return removed;
}

void TKV_PageCollection::removeRangesWithItem(LONG first, LONG last, DWORD itemId) {
    ++_edits;
    // A range goes as a whole even if it is longer than the pages given: asking for 3-4 also drops
    // a range on 1-10 that has the item.
    std::erase_if(_ranges, [&](const PageRangeEntry& range) {
        return range.covers({first, last}) && range.hasItem(itemId);
    });
}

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
    // Compares addresses, so that other ranges on the same pages stay whole. This works because
    // TakePagesOut tests the entries in their old places and replaces the list only at the end.
    // Cutting 4-6 from 1-10 leaves 1-3 and 7-10, both with the items and texts.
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
        // Searches from the back, so at most one item per range goes: the last with this id.
        const auto item = std::find_if(range.items.rbegin(), range.items.rend(),
                                       [itemId](const RangeItem& other) { return other.id == itemId; });
        if (item != range.items.rend()) {
            // The reverse iterator has to be moved on by one before base() points at the same
            // element. For a match on the last of three items this gives position 2.
            const auto position = static_cast<LONG>(std::next(item).base() - range.items.begin());
            if (EntryAt(range.texts, position)) range.texts.erase(range.texts.begin() + position);
            range.items.erase(range.items.begin() + position);
        }
    }
    // Done after the loop, so that no index shifts during it. Ranges that had no items to begin
    // with go too.
    std::erase_if(_ranges, [](const PageRangeEntry& range) { return range.items.empty(); });
}

void TKV_PageCollection::removeItemFromExactRange(LONG first, LONG last, DWORD itemId, DWORD kindValue, LONG text) {
    // The item id serves as the range kind here, as in setRangeValue, where a new range gets the
    // feature id for both.
    const LONG index = findExactRange(first, last, itemId, kindValue);
    if (index < 0) return;
    std::vector<RangeText>& texts = _ranges[index].texts;
    // The text has to go first: removeItemFromRange may erase the whole range, and the reference
    // to its texts with it.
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
        // The range's own first text is handed back to the split, which needs a text to set, so
        // the page keeps what it had.
        const RangeText text = range.texts.empty() ? RangeText() : range.texts.front();
        splitRangeForText(covering, range.kind, range.kindValue, text.featureId, text.text, first, first);
        // The split has rebuilt the list, so the index is looked up again. For page 4 of a range
        // on 1-10 there are now 1-3, 4 and 5-10, and only the one on 4 loses the item.
        index = findExactRangeOfKind(first, first, kAnyKind);
    }
    removeItemFromRange(index, itemId);
}

// Leaves both outputs untouched if there is no such range.
void TKV_PageCollection::getRangeKind(LONG range, DWORD& kind, DWORD& kindValue) const {
    if (const PageRangeEntry* entry = EntryAt(_ranges, range)) {
        kind = entry->kind;
        kindValue = entry->kindValue;
    }
}

void TKV_PageCollection::getItemIdAt(LONG range, LONG item, DWORD& id) const {
    DWORD value = id = 0;
    getRangeItem(range, item, id, value);
}

void TKV_PageCollection::getItemValueAt(LONG range, LONG item, DWORD& value) const {
    DWORD id;
    getRangeItem(range, item, id, value);
}

bool TKV_PageCollection::rangeHasItemId(LONG range, DWORD id) const {
    const PageRangeEntry* entry = EntryAt(_ranges, range);
    return entry && entry->hasItem(id);
}

LONG TKV_PageCollection::getRangeTextCount(LONG range) const {
    const PageRangeEntry* entry = EntryAt(_ranges, range);
    return entry ? static_cast<LONG>(entry->texts.size()) : 0;
}

LONG TKV_PageCollection::findExactMark(LONG first, LONG last) const {
    return IndexWhere(_marks, [&](const FeatureMark& mark) { return mark.isOn({first, last}); });
}

LONG TKV_PageCollection::findExactShiftRange(LONG first, LONG last) const {
    return IndexWhere(_shiftRanges, [&](const ShiftRangeEntry& range) { return range.isOn({first, last}); });
}

LONG TKV_PageCollection::findAnyOverlappingRange(LONG first, LONG last) const {
    return IndexWhere(_ranges, [&](const PageRangeEntry& range) { return range.overlaps({first, last}); });
}

LONG TKV_PageCollection::findOverlappingShiftRange(LONG first, LONG last) const {
    return IndexWhere(_shiftRanges, [&](const ShiftRangeEntry& range) { return range.overlaps({first, last}); });
}

// Joins neighbours that have the same items and as many texts, of which at least one is the same.
void TKV_PageCollection::mergeAdjacentRanges() {
    ++_edits;
    // Deliberately the reverse of a comparison: std::ranges::equal is then true only if the texts
    // differ at every place. It is also true for two empty lists, so ranges without texts are not
    // joined.
    const auto textsDiffer = [](const RangeText& left, const RangeText& right) {
        return left.featureId != right.featureId || left.text != right.text;
    };
    // After a join the loop moves on, so one call may not join everything: 1-2, 3-4 and 5-6 become
    // 1-4 and 5-6.
    for (size_t index = 0; index + 1 < _ranges.size(); ++index) {
        PageRangeEntry& range = _ranges[index];
        const PageRangeEntry& next = _ranges[index + 1];
        if (!range.endsBefore(next) || range.items != next.items || range.texts.size() != next.texts.size()) continue;
        if (std::ranges::equal(range.texts, next.texts, textsDiffer)) continue;
        range.lastPage = next.lastPage;
        _ranges.erase(_ranges.begin() + index + 1);
    }
}

void TKV_PageCollection::setShift(LONG first, LONG last, const ShiftSetting& setting) {
    ++_edits;
    if (setting.featureId != PageFeature::imageShift) return;
    if (const LONG exact = findExactShiftRange(first, last); exact >= 0)
        _shiftRanges[exact].settings = {setting};
    else if (const LONG index = findOverlappingShiftRange(first, last); index >= 0)
        splitShiftRange(index, setting, first, last);
    else
        InsertByPage(_shiftRanges, {{first, last}, PageFeature::imageShift, kUnset, {setting}});
    mergeAdjacentShiftRanges();
}

void TKV_PageCollection::splitShiftRange(LONG index, const ShiftSetting& setting, LONG first, LONG last) {
    ShiftRangeEntry* range = EntryAt(_shiftRanges, index);
    if (!range) {
        _lastStatus = kBadRange;
        return;
    }
    // Copied before TakePagesOut replaces the list, after which range no longer points at a valid
    // entry.
    ShiftRangeEntry part = cloneShiftRange(index, first, last);
    // A span that starts with the older range and reaches past it takes the older settings: with a
    // shift on 1-5, setting 1-8 spreads the old one over 1-8. Setting 4-6 within 1-10 puts the new
    // one between 1-3 and 7-10.
    const bool olderWins = range->firstPage == first && range->lastPage < last;
    if (!olderWins) part.settings = {setting};
    TakePagesOut(_shiftRanges, part, AnyShift);
    // After an edit that failed, only what is left of the older ranges is kept.
    if (olderWins || _lastStatus == 0) InsertByPage(_shiftRanges, std::move(part));
}

// The index is not checked here, so the caller has to do it.
ShiftRangeEntry TKV_PageCollection::cloneShiftRange(LONG index, LONG first, LONG last) const {
    return {{first, last}, PageFeature::imageShift, kUnset, _shiftRanges[index].settings};
}

void TKV_PageCollection::removePagesFromShiftRanges(LONG first, LONG last) {
    ++_edits;
    TakePagesOut(_shiftRanges, PageSpan{first, last}, AnyShift);
}

// The index only decides whether the cut is allowed. The pages are then taken from all shift
// ranges that overlap them.
bool TKV_PageCollection::cutShiftRange(LONG index, LONG first, LONG last) {
    const ShiftRangeEntry* range = EntryAt(_shiftRanges, index);
    if (!range || !_checkCut(*range, {first, last})) return false;
    removePagesFromShiftRanges(first, last);
    return true;
}

void TKV_PageCollection::removeShiftRange(LONG first, LONG last) {
    ++_edits;
    const PageSpan pages{first, last};
    if (EraseLast(_shiftRanges, [&](const ShiftRangeEntry& range) { return range.isOn(pages); })) return;
    // Several pages are cut out of the range, but a single page removes the last range that covers
    // it as a whole: page 4 takes away all of 1-10.
    if (const LONG index = findOverlappingShiftRange(first, last); first < last && index >= 0)
        cutShiftRange(index, first, last);
    else
        EraseLast(_shiftRanges, [&](const ShiftRangeEntry& range) { return range.covers(pages); });
}
