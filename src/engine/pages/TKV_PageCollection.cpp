// What the page collection holds and where: the queries of its readers, and the order and look-ups of its lists.
#include "engine/pages/TKV_PageCollection.h"

#include "engine/pages/TKV_PageLists.h"

namespace {

template <typename Entry>
void BoundsAt(const std::vector<Entry>& list, LONG index, LONG& first, LONG& last) {
    const Entry* entry = EntryAt(list, index);
    first = entry ? entry->firstPage : -1;
    last = entry ? entry->lastPage : -1;
}

bool IsAnyKind(DWORD kind) { return static_cast<LONG>(kind) < 1; }

}  // namespace

void TKV_PageCollection::getRangeBounds(LONG range, LONG& first, LONG& last) const {
    BoundsAt(_ranges, range, first, last);
}

LONG TKV_PageCollection::getRangeItemCount(LONG range) const {
    const PageRangeEntry* entry = EntryAt(_ranges, range);
    return entry ? static_cast<LONG>(entry->items.size()) : 0;
}

void TKV_PageCollection::getRangeItem(LONG range, LONG item, DWORD& id, DWORD& value) const {
    const PageRangeEntry* entry = EntryAt(_ranges, range);
    const RangeItem none, *found = entry ? EntryAt(entry->items, item) : &none;
    if (!found) return;
    id = found->id;
    value = found->value;
}

void TKV_PageCollection::getRangeTextSetting(LONG range, LONG index, DWORD& featureId, WideView& text) const {
    const PageRangeEntry* entry = EntryAt(_ranges, range);
    if (!entry) {
        featureId = 0;
        text = {};
    } else if (const RangeText* setting = EntryAt(entry->texts, index)) {
        featureId = setting->featureId;
        text = setting->text;
    }
}

WideView TKV_PageCollection::getRangeText(LONG range, LONG index) const {
    DWORD featureId;
    WideView text;
    getRangeTextSetting(range, index, featureId, text);
    return text;
}

bool TKV_PageCollection::findRangeWithItem(LONG first, LONG last, DWORD itemId, LONG& range) const {
    range = IndexWhere(_ranges, [&](const PageRangeEntry& entry) {
        return entry.covers({first, last}) && entry.hasItem(itemId);
    });
    return range >= 0;
}

WideView TKV_PageCollection::getExceptionText(LONG first, LONG last) const {
    return getRangeText(findOverlappingRange(first, last, PageFeature::medium), 0);
}

void TKV_PageCollection::getShiftRangeBounds(LONG range, LONG& first, LONG& last) const {
    BoundsAt(_shiftRanges, range, first, last);
}

LONG TKV_PageCollection::getShiftItemCount(LONG range) const {
    const ShiftRangeEntry* entry = EntryAt(_shiftRanges, range);
    return entry ? static_cast<LONG>(entry->settings.size()) : 0;
}

void TKV_PageCollection::getShiftItem(LONG range, LONG item, DWORD& value, ShiftSetting& setting) const {
    const ShiftRangeEntry* entry = EntryAt(_shiftRanges, range);
    if (!entry) {
        setting = {.featureId = 0};
    } else if (const ShiftSetting* found = EntryAt(entry->settings, item)) {
        value = entry->value;
        setting = *found;
    }
}

// Order. Ranges that begin on the same page: inserts before the page, then its medium, then all others.

bool TKV_PageCollection::compareRanges(const PageRangeEntry& left, const PageRangeEntry& right) {
    const auto rank = [](DWORD kind) {
        return kind == PageFeature::insertBefore ? 0 : kind == PageFeature::medium ? 1 : 2;
    };
    return left.firstPage != right.firstPage ? left.firstPage < right.firstPage : rank(left.kind) < rank(right.kind);
}

// A range goes before one that covers it. On equal pages a medium goes after the inserts before the page, and an
// insert after the page after all inserts.
LONG TKV_PageCollection::rangeInsertPosition(LONG first, LONG last, DWORD kind) const {
    const PageSpan pages{first, last};
    LONG low = 0, high = getRangeCount() - 1, position = 0;
    while (low <= high) {
        const LONG middle = low + (high - low) / 2;
        const PageRangeEntry& range = _ranges[middle];
        if (first < range.firstPage) {
            high = middle - 1;
            position = middle;
            continue;
        }
        if (range.covers(pages)) {
            if (IsAnyKind(kind) || !range.isOn(pages)) return middle;
            if (kind == PageFeature::insertBefore) return middle < 2 ? 0 : middle;
            if (kind != PageFeature::medium && kind != PageFeature::insertAfter) return middle;
            const auto goesBehind = [&](const PageRangeEntry& other) {
                return other.isOn(pages) && (kind == PageFeature::medium ? other.kind == PageFeature::insertBefore
                                                                         : other.kind <= PageFeature::insertAfter);
            };
            const auto next = std::find_if_not(_ranges.begin() + middle, _ranges.end(), goesBehind);
            if (next != _ranges.end()) return static_cast<LONG>(next - _ranges.begin());
        }
        low = position = middle + 1;
    }
    return position;
}

// The comment writer gives a medium the sides that follow it in the list. With those for only a part of its pages it
// would not be joined with its neighbours, so they stand before it.
void TKV_PageCollection::_putSidesBeforeTheirMedium() {
    auto medium = _ranges.end();
    for (auto range = _ranges.begin(); range != _ranges.end(); ++range) {
        if (range->kind == PageFeature::medium) medium = range;
        if (range->kind != PageFeature::plex || medium == _ranges.end()) continue;
        if (medium->covers(*range) && !medium->isOn(*range)) medium = std::rotate(medium, range, std::next(range));
    }
}

// Look-ups go through the whole list: ranges overlap, and inserts may stand at its end.

LONG TKV_PageCollection::findExactRange(LONG first, LONG last, DWORD kind, DWORD kindValue) const {
    return IndexWhere(_ranges, [&](const PageRangeEntry& range) {
        return range.isOn({first, last}) && (IsAnyKind(kind) || (range.kind == kind && range.kindValue == kindValue));
    });
}

LONG TKV_PageCollection::findExactRangeOfKind(LONG first, LONG last, DWORD kind) const {
    return IndexWhere(_ranges, [&](const PageRangeEntry& range) {
        return range.isOn({first, last}) && (IsAnyKind(kind) || range.kind == kind);
    });
}

LONG TKV_PageCollection::findOverlappingRange(LONG first, LONG last, DWORD kind) const {
    return IndexWhere(_ranges, [&](const PageRangeEntry& range) {
        return range.kind == kind && range.overlaps({first, last});
    });
}

// Only ranges with items count.
LONG TKV_PageCollection::collectOverlappingRanges(LONG first, LONG last, DWORD kind, std::vector<LONG>& ranges) const {
    ranges.clear();
    for (LONG index = 0; index < getRangeCount(); ++index) {
        const PageRangeEntry& range = _ranges[index];
        if (range.kind == kind && !range.items.empty() && range.overlaps({first, last})) ranges.push_back(index);
    }
    return static_cast<LONG>(ranges.size());
}
