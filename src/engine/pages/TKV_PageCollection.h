// The page exceptions of one job: ranges of pages with a medium, sides, finishing or image shift of their own. The
// settings controller owns and changes the collection; the job ticket reads it.
//
//     pages.setRangeText(3, 5, 1, TEXT("Blue"), PageFeature::medium, 0);
//     pages.setRangeValue(3, 5, PageFeature::medium, 0);
//
// A range index that is not there is treated as each operation says; -1 stands for "none".
#pragma once

#include <algorithm>
#include <array>
#include <span>
#include <vector>

#include "engine/base/TKV_Pages.h"
#include "engine/base/TKV_Records.h"

struct RangeText {
    DWORD featureId = 0;
    WideField text{256};
};

struct RangeItem {
    DWORD id = 0;
    DWORD value = 0;

    bool operator==(const RangeItem&) const = default;
};

struct PageRangeEntry : PageSpan {
    DWORD kind = 0;  // the feature for which the range was made, and its value
    DWORD kindValue = 0;
    std::vector<RangeText> texts;
    std::vector<RangeItem> items;

    bool hasItem(DWORD id) const { return std::ranges::find(items, id, &RangeItem::id) != items.end(); }
    void setItem(DWORD id, DWORD value);  // another output takes away the finishing that it lacks
};

// One value of a feature that has a single value on each page.
struct FeatureMark : PageSpan {
    DWORD featureId = 0;
    DWORD value = 0;
};

struct ShiftSetting {
    DWORD featureId = PageFeature::imageShift;
    bool pairingFlag = true;  // the back side follows the front
    bool metric = false;      // the user sees millimetres
    DWORD placementMode = PlacementMode::portrait;
    std::array<float, 4> offsets{};  // points: front X and Y, back X and Y
};

struct ShiftRangeEntry : PageSpan {
    DWORD featureId = PageFeature::imageShift;
    DWORD value = kUnset;
    std::vector<ShiftSetting> settings;
};

// An assignment is one more edit, so that the number never returns to one that it has had.
struct EditCount {
    DWORD edits = 0;

    EditCount() = default;
    EditCount(const EditCount&) = default;
    EditCount& operator=(const EditCount&) {
        ++edits;
        return *this;
    }
    void operator++() { ++edits; }
};

class TKV_PageCollection {
  public:
    static constexpr LONG kBadRange = -1007;  // an edit met an index, or an overlap, that it does not handle

    TKV_PageCollection() = default;
    explicit TKV_PageCollection(const TKV_PageCollection&) = default;  // for the way back from an edit
    TKV_PageCollection& operator=(const TKV_PageCollection&) = default;

    DWORD getEditCount() const { return _edits.edits; }  // each operation that edits raises it

    // Page ranges with their settings. An index that is not there gives pages -1 and otherwise 0 or an empty text; an
    // item or text that the range does not have leaves the caller's as it is.
    LONG getRangeCount() const { return static_cast<LONG>(_ranges.size()); }
    void getRangeBounds(LONG range, LONG& first, LONG& last) const;
    LONG getRangeItemCount(LONG range) const;
    void getRangeItem(LONG range, LONG item, DWORD& id, DWORD& value) const;
    void getRangeTextSetting(LONG range, LONG index, DWORD& featureId, WideView& text) const;
    WideView getRangeText(LONG range, LONG index) const;
    bool findRangeWithItem(LONG first, LONG last, DWORD itemId, LONG& range) const;
    WideView getExceptionText(LONG first, LONG last) const;  // the medium of these pages
    const std::vector<PageRangeEntry>& getRanges() const { return _ranges; }

    // Image shifts.
    const std::vector<ShiftRangeEntry>& getShiftRanges() const { return _shiftRanges; }
    LONG getShiftRangeCount() const { return static_cast<LONG>(_shiftRanges.size()); }
    void getShiftRangeBounds(LONG range, LONG& first, LONG& last) const;
    LONG getShiftItemCount(LONG range) const;
    void getShiftItem(LONG range, LONG item, DWORD& value, ShiftSetting& setting) const;  // else that of feature 0

    // Setting a feature on pages. What other pages have stays as it is.
    LONG setRangeValue(LONG first, LONG last, DWORD featureId, DWORD value);  // the range's index
    void setRangeText(LONG first, LONG last, DWORD featureId, WideView text, DWORD kind, DWORD kindValue,
                      bool sorted = true);  // false: an insert goes to the end of the list

    // Everything at once, in place of what there is. The ranges come to stand as if they had been set one by one in
    // this order, inserts at the end of the list. Those of one kind share no pages, except for inserts; the shifts are
    // in page order.
    static bool isMarkFeature(DWORD featureId);
    void assign(std::vector<PageRangeEntry> ranges, std::vector<ShiftRangeEntry> shifts);

    // Many ranges of one kind at once, in page order and without common pages. Older ones of the kind make room.
    void overwriteRanges(std::vector<PageRangeEntry> newer);
    void removeSpansFromRanges(std::span<const PageSpan> spans, DWORD kind);
    void overwriteShifts(std::span<const PageSpan> spans, const ShiftSetting& setting);
    void appendInsert(PageRangeEntry insert);  // one that is complete

    // Marks on one span, or on many as above. kUnset leaves none there. The caller rebuilds the mirrors when it is
    // done.
    void overwriteMark(PageSpan pages, RangeItem mark);
    void overwriteMarks(std::span<const PageSpan> spans, RangeItem mark);

    // Single items of a range.
    void setItem(LONG range, DWORD id, DWORD value);

    // Removal. Sides, side to print on, chapter starts and rotations have one value on each page; when removeFeature
    // has taken one of them away, the others of its kind are not to be seen before rebuildMirrors.
    void removeFeature(LONG first, LONG last, DWORD featureId, DWORD value);
    void rebuildMirrors();
    enum List : DWORD { kRanges, kMarks };
    bool removeAt(LONG index, DWORD list);
    void clearShiftRanges();
    void removeShiftRangesWithin(LONG first, LONG last);  // those that cover all these pages
    void clear();

    // Order and look-ups of the lists.
    static constexpr DWORD kAnyKind = 0xFFFFFFFF;
    static bool compareRanges(const PageRangeEntry& left, const PageRangeEntry& right);
    LONG rangeInsertPosition(LONG first, LONG last, DWORD kind) const;
    LONG findExactRange(LONG first, LONG last, DWORD kind, DWORD kindValue) const;  // kAnyKind or 0: any
    LONG findExactRangeOfKind(LONG first, LONG last, DWORD kind) const;             // likewise
    LONG findOverlappingRange(LONG first, LONG last, DWORD kind) const;
    LONG collectOverlappingRanges(LONG first, LONG last, DWORD kind, std::vector<LONG>& ranges) const;

    // Nothing in the driver calls what follows.
    LONG getLastStatus() const { return _lastStatus; }                   // stays kBadRange after the first such edit
    void getRangeKind(LONG range, DWORD& kind, DWORD& kindValue) const;  // leaves them as they are too
    void getItemIdAt(LONG range, LONG item, DWORD& id) const;            // 0 without the item
    void getItemValueAt(LONG range, LONG item, DWORD& value) const;
    bool rangeHasItemId(LONG range, DWORD id) const;
    LONG getRangeTextCount(LONG range) const;
    LONG findShiftRange(LONG first, LONG last) const { return findExactShiftRange(first, last); }
    void setShift(LONG first, LONG last, const ShiftSetting& setting);
    bool updateItem(LONG range, DWORD id, DWORD value);
    void removeItemFromRange(LONG range, DWORD id);  // with its last item the range goes too
    bool removeRange(LONG first, LONG last);
    void removeRangesWithItem(LONG first, LONG last, DWORD itemId);
    void removePagesFromShiftRanges(LONG first, LONG last);
    LONG findExactMark(LONG first, LONG last) const;
    LONG findExactShiftRange(LONG first, LONG last) const;
    LONG findAnyOverlappingRange(LONG first, LONG last) const;
    LONG findOverlappingShiftRange(LONG first, LONG last) const;
    void mergeAdjacentRanges();
    bool cutRange(LONG range, LONG first, LONG last);
    void cutRangeWithItem(LONG first, LONG last, DWORD itemId);
    void removeItemEverywhere(DWORD itemId);
    void removeItemFromExactRange(LONG first, LONG last, DWORD itemId, DWORD kindValue, LONG text);
    void removeItemOnFirstPage(LONG first, LONG last, DWORD itemId);
    void removeShiftRange(LONG first, LONG last);

  private:
    LONG _insertRange(PageRangeEntry range, DWORD kind = 0);  // returns where
    void _sortRanges();
    bool _checkCut(const PageSpan& range, const PageSpan& pages);
    void _putSidesBeforeTheirMedium();
    void _addAll(std::span<PageRangeEntry> ranges);
    bool _sidesAreInOrder() const;

    void splitRangeForValue(LONG range, DWORD featureId, DWORD value, LONG first, LONG last);
    void splitRangeForText(LONG range, DWORD kind, DWORD kindValue, DWORD featureId, WideView text, LONG first,
                           LONG last);
    LONG absorbRanges(LONG first, LONG last, DWORD featureId, DWORD value);
    PageRangeEntry cloneRange(LONG range, LONG first, LONG last, DWORD kind, DWORD kindValue) const;
    static void setRangeEntryText(PageRangeEntry& entry, DWORD kind, DWORD featureId, WideView text);
    bool rangeHasItem(LONG range, DWORD id, DWORD value) const;
    bool rangeHasText(LONG range, DWORD featureId, WideView text) const;
    void addInsertRange(LONG first, LONG last, DWORD featureId, WideView text, DWORD kind, DWORD kindValue,
                        bool sorted);
    LONG setInsertValue(LONG first, LONG last, DWORD featureId, DWORD value);

    void splitShiftRange(LONG range, const ShiftSetting& setting, LONG first, LONG last);
    ShiftRangeEntry cloneShiftRange(LONG range, LONG first, LONG last) const;
    bool cutShiftRange(LONG range, LONG first, LONG last);
    void mergeAdjacentShiftRanges();

    void setMark(LONG first, LONG last, DWORD featureId, DWORD value);
    void cutMark(LONG first, LONG last, DWORD featureId);
    void removeMark(LONG first, LONG last, DWORD featureId);
    void removeMirrorRange(LONG first, LONG last, DWORD kind);
    void removeShiftFeature(LONG first, LONG last, DWORD featureId);

    std::vector<PageRangeEntry> _ranges;
    std::vector<FeatureMark> _marks;            // in page order
    std::vector<ShiftRangeEntry> _shiftRanges;  // without overlaps, in page order
    LONG _lastStatus = 0;
    EditCount _edits;
};
