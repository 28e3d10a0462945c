// Setting a feature on a range of pages. Ranges of the same kind make room for the new one; the inserts before or after
// a page are the exception, since each of them is a sheet of its own.
#include "engine/pages/TKV_PageCollection.h"
#include "engine/pages/TKV_PageLists.h"

namespace {

PageRangeEntry MakeRange(LONG first, LONG last, DWORD kind, DWORD kindValue) {
    return {{first, last}, kind, kindValue, {}, {}};
}

RangeText MakeText(DWORD featureId, WideView text) {
    RangeText setting{featureId};
    setting.text = text;
    return setting;
}

// The number of ranges up to the last one of such a kind, with that one.
size_t CountUntilLast(std::span<const PageRangeEntry> ranges, bool (*isSuchKind)(DWORD)) {
    return ranges.rend() - std::ranges::find_if(ranges.rbegin(), ranges.rend(), isSuchKind, &PageRangeEntry::kind);
}

}  // namespace

LONG TKV_PageCollection::_insertRange(PageRangeEntry range, DWORD kind) {
    const LONG position = rangeInsertPosition(range.firstPage, range.lastPage, kind);
    _ranges.insert(_ranges.begin() + position, std::move(range));
    return position;
}

// Values.

LONG TKV_PageCollection::setRangeValue(LONG first, LONG last, DWORD featureId, DWORD value) {
    ++_edits;
    if (IsSheetInsert(featureId)) return setInsertValue(first, last, featureId, value);
    if (isMarkFeature(featureId)) {
        setMark(first, last, featureId, value);
        return 0;
    }

    if (const LONG exact = findExactRange(first, last, featureId, value); exact >= 0) {
        std::vector<RangeItem>& items = _ranges[exact].items;
        const auto item = std::ranges::find(items, featureId, &RangeItem::id);
        if (item == items.end()) {
            items.push_back({featureId, value});
            return exact;
        }
        item->value = value;
        return first == last ? exact : absorbRanges(first, last, featureId, value);
    }

    std::vector<LONG> overlapping;
    if (collectOverlappingRanges(first, last, featureId, overlapping) > 0)
        return absorbRanges(first, last, featureId, value);
    if (const LONG index = findOverlappingRange(first, last, featureId); index >= 0) {
        splitRangeForValue(index, featureId, value, first, last);
        return 0;
    }
    PageRangeEntry range = MakeRange(first, last, featureId, value);
    range.items = {{featureId, value}};
    return _insertRange(std::move(range));
}

// Removes the smaller ranges that say the same. Returns the one on exactly these pages, or -1.
LONG TKV_PageCollection::absorbRanges(LONG first, LONG last, DWORD featureId, DWORD value) {
    const PageSpan pages{first, last};
    std::erase_if(_ranges, [&](const PageRangeEntry& range) {
        return range.kind == featureId && range.kindValue == value && pages.covers(range) && !range.isOn(pages);
    });
    return findExactRange(first, last, featureId, value);
}

// The range found has no items yet: it was made by a text, and this value completes it.
void TKV_PageCollection::splitRangeForValue(LONG index, DWORD featureId, DWORD value, LONG first, LONG last) {
    PageRangeEntry* range = EntryAt(_ranges, index);
    if (!range) {
        _lastStatus = kBadRange;
        return;
    }
    const RangeItem item{featureId, value};
    PageRangeEntry part = cloneRange(index, first, last, featureId, value);
    const bool hasItem = rangeHasItem(index, featureId, value);
    if (!hasItem) part.items.push_back(item);

    if (range->firstPage < first && last < range->lastPage) {
        if (!hasItem) {
            part.texts.clear();
            part.items = {item};
        } else {
            PageRangeEntry tail = cloneRange(index, last + 1, range->lastPage, featureId, value);
            range->lastPage = first - 1;
            _insertRange(std::move(tail));
        }
    } else if (first < range->firstPage && last < range->lastPage) {
        range->firstPage = last + 1;
    } else if (range->firstPage < first && range->lastPage < last) {
        range->lastPage = first - 1;
    } else {
        if (!hasItem) range->items.push_back(item);
        range->firstPage = first;
        range->lastPage = last;
        return;
    }
    _insertRange(std::move(part));
}

PageRangeEntry TKV_PageCollection::cloneRange(LONG index, LONG first, LONG last, DWORD kind, DWORD kindValue) const {
    PageRangeEntry copy = _ranges[index];
    copy.firstPage = first;
    copy.lastPage = last;
    copy.kind = kind;
    copy.kindValue = kindValue;
    return copy;
}

bool TKV_PageCollection::rangeHasItem(LONG range, DWORD id, DWORD value) const {
    const std::vector<RangeItem>& items = _ranges[range].items;
    return std::ranges::find(items, RangeItem{id, value}) != items.end();
}

// Texts.

bool TKV_PageCollection::rangeHasText(LONG range, DWORD featureId, WideView text) const {
    return std::ranges::any_of(_ranges[range].texts, [&](const RangeText& setting) {
        return setting.featureId == featureId && WideView(setting.text) == text;
    });
}

void TKV_PageCollection::setRangeText(LONG first, LONG last, DWORD featureId, WideView text, DWORD kind,
                                      DWORD kindValue, bool sorted) {
    ++_edits;
    if (IsSheetInsert(featureId)) return addInsertRange(first, last, featureId, text, kind, kindValue, sorted);
    if (isMarkFeature(featureId)) return setMark(first, last, kind, kindValue);

    if (const LONG exact = findExactRange(first, last, kind, kindValue); exact >= 0) {
        PageRangeEntry& range = _ranges[exact];
        const auto old = std::ranges::find(range.texts, featureId, &RangeText::featureId);
        if (old != range.texts.end() && (range.items.empty() || range.hasItem(PageFeature::medium)))
            old->text = text;
        else
            range.texts.push_back(MakeText(featureId, text));
    } else if (const LONG index = findOverlappingRange(first, last, kind); index >= 0 && !IsSheetInsert(kind)) {
        splitRangeForText(index, kind, kindValue, featureId, text, first, last);
    } else {
        addInsertRange(first, last, featureId, text, kind, kindValue, sorted);
    }
    _sortRanges();
}

void TKV_PageCollection::_sortRanges() {
    if (!std::ranges::is_sorted(_ranges, compareRanges)) std::ranges::stable_sort(_ranges, compareRanges);
    _putSidesBeforeTheirMedium();
}

void TKV_PageCollection::overwriteRanges(std::vector<PageRangeEntry> newer) {
    ++_edits;
    if (newer.empty()) return;
    TakeSpansOut(_ranges, newer, [&](const PageRangeEntry& older) { return older.kind == newer.front().kind; });
    std::ranges::move(newer, std::back_inserter(_ranges));
    _sortRanges();
}

void TKV_PageCollection::removeSpansFromRanges(std::span<const PageSpan> spans, DWORD kind) {
    ++_edits;
    TakeSpansOut(_ranges, spans, [kind](const PageRangeEntry& range) { return range.kind == kind; });
    _sortRanges();
}

// The new range takes over what the old one holds. All ranges of this kind make room for it.
void TKV_PageCollection::splitRangeForText(LONG index, DWORD kind, DWORD kindValue, DWORD featureId, WideView text,
                                           LONG first, LONG last) {
    PageRangeEntry* range = EntryAt(_ranges, index);
    if (!range) {
        _lastStatus = kBadRange;
        return;
    }
    PageRangeEntry part = cloneRange(index, first, last, kind, kindValue);
    const bool onlyLonger = first == range->firstPage && last > range->lastPage && rangeHasText(index, featureId, text);
    if (!onlyLonger) setRangeEntryText(part, kind, featureId, text);
    // A single page that gets another value keeps its old range, without pages.
    if (first == last && first > 0 && range->isOn(part)) --range->lastPage;
    TakePagesOut(_ranges, part, [kind](const PageRangeEntry& other) { return other.kind == kind; });
    _insertRange(std::move(part));
}

void TKV_PageCollection::setRangeEntryText(PageRangeEntry& entry, DWORD kind, DWORD featureId, WideView text) {
    if (IsSheetInsert(kind) || entry.texts.empty())
        entry.texts.push_back(MakeText(featureId, text));
    else
        entry.texts.front() = MakeText(featureId, text);
}

// Everything at once. Set one by one, each mark would have all mirrors made anew, and each medium or subset would have
// the list sorted. Only the last of these leave a trace.

void TKV_PageCollection::assign(std::vector<PageRangeEntry> ranges, std::vector<ShiftRangeEntry> shifts) {
    clear();
    const std::span all(ranges);
    const size_t untilLastMark = CountUntilLast(all, isMarkFeature);
    _addAll(all.first(untilLastMark));
    if (untilLastMark > 0) {
        rebuildMirrors();
        const PageRangeEntry& mark = all[untilLastMark - 1];
        _ranges[findExactRangeOfKind(mark.firstPage, mark.lastPage, mark.kind)].items = mark.items;
    }
    _addAll(all.subspan(untilLastMark));
    if (!_sidesAreInOrder()) _sortRanges();

    _shiftRanges = std::move(shifts);
    for (size_t before = 0; before != _shiftRanges.size();) {
        before = _shiftRanges.size();
        mergeAdjacentShiftRanges();
    }
}

// Marks get no mirrors here, and stay with the caller.
void TKV_PageCollection::_addAll(std::span<PageRangeEntry> ranges) {
    const size_t sorted =
        CountUntilLast(ranges, [](DWORD kind) { return !isMarkFeature(kind) && !IsSheetInsert(kind); });
    for (size_t index = 0; index < ranges.size(); ++index) {
        PageRangeEntry& range = ranges[index];
        if (isMarkFeature(range.kind))
            InsertByPage(_marks, {range, range.kind, range.kindValue});
        else
            _ranges.push_back(std::move(range));
        if (index + 1 == sorted) _sortRanges();
    }
}

// The printer is told of the changes of sides in the order of the list, and the comment writer gives a medium those
// that follow it. So they have to stand in page order, and after a medium that begins with them and ends no later.
bool TKV_PageCollection::_sidesAreInOrder() const {
    std::vector<PageSpan> sides;
    for (const PageRangeEntry& range : _ranges) {
        if (range.kind == PageFeature::plex) {
            if (!sides.empty() && range.firstPage < sides.back().firstPage) return false;
            sides.push_back(range);
        } else if (range.kind == PageFeature::medium) {
            const auto earlier = std::ranges::lower_bound(sides, range.firstPage, {}, &PageSpan::firstPage);
            if (earlier != sides.end() && earlier->covers(range)) return false;
        }
    }
    return true;
}

// Inserts.

void TKV_PageCollection::addInsertRange(LONG first, LONG last, DWORD featureId, WideView text, DWORD kind,
                                        DWORD kindValue, bool sorted) {
    PageRangeEntry range = MakeRange(first, last, kind, kindValue);
    setRangeEntryText(range, kind, featureId, text);
    if (sorted)
        _insertRange(std::move(range), kind);
    else
        _ranges.push_back(std::move(range));
}

void TKV_PageCollection::appendInsert(PageRangeEntry insert) {
    ++_edits;
    _ranges.push_back(std::move(insert));
}

// Completes the first insert on these pages that has no value yet.
LONG TKV_PageCollection::setInsertValue(LONG first, LONG last, DWORD featureId, DWORD value) {
    const LONG index = IndexWhere(_ranges, [&](const PageRangeEntry& range) {
        return range.kind == featureId && range.isOn({first, last}) && range.items.empty();
    });
    if (index >= 0) {
        _ranges[index].kindValue = value;
        _ranges[index].items.push_back({featureId, value});
    }
    return index;
}
