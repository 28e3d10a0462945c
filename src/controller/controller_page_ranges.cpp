// Editing and reading page exceptions. An edit changes the pages that it names and no others.
#include <map>

#include "controller/TKV_Controller.h"
#include "controller/exception_records.h"
#include "engine/pages/TKV_PageLists.h"

namespace {

// In page order and without common pages: as with edits made one by one, a span takes its pages from earlier ones.
std::vector<PageSpan> Disjoint(std::span<const PageSpan> spans) {
    // The order of the spans decides who keeps a page: 1-10 followed by 4-6 gives 1-3, 4-6 and
    // 7-10, while 4-6 followed by 1-10 leaves only 1-10.
    std::vector<PageSpan> disjoint;
    // A span that ends before it begins is dropped here, as _toEdit does for edits on a single
    // span. Callers that use Disjoint need no check of their own.
    for (const PageSpan& pages : spans)
        if (pages.firstPage <= pages.lastPage) Overwrite(disjoint, pages);
    return disjoint;
}

}  // namespace

// The collection for an edit on these pages; null when there is none, or when they end before they begin.
TKV_PageCollection* TKV_Controller::_toEdit(PageSpan pages) {
    return pages.firstPage <= pages.lastPage ? _pageCollection.get() : nullptr;
}

// Setting.

// Inserts stay in the order in which they were made, which is the order of their sheets.
void TKV_Controller::setPageRangeFeatureText(PageSpan pages, DWORD textId, WideView text, DWORD kind, DWORD kindValue) {
    if (TKV_PageCollection* collection = _toEdit(pages))
        collection->setRangeText(pages.firstPage, pages.lastPage, textId, text, kind, kindValue,
                                 !IsSheetInsert(textId));
}

void TKV_Controller::setPageRangeValue(PageSpan pages, DWORD featureId, DWORD value) {
    if (TKV_PageCollection* collection = _toEdit(pages))
        collection->setRangeValue(pages.firstPage, pages.lastPage, featureId, value);
}

void TKV_Controller::setMediumOnSpans(std::span<const PageSpan> spans, WideView medium) {
    if (!_pageCollection) return;
    // The entry is filled once, without pages. The loop gives it the bounds of one span after the
    // other and stores a copy, so the ranges differ in nothing but their pages.
    PageRangeEntry range{{}, PageFeature::medium, 0, {{kMediumText}}, {}};
    range.texts.front().text = medium;
    // The punch goes with the medium in the same range, so a new medium also replaces the punch
    // value that belonged to the former one.
    range.items = {{PageFeature::medium, 0}, {PageFeature::punch, _punchOf(medium)}};

    std::vector<PageRangeEntry> ranges;
    for (const PageSpan& pages : Disjoint(spans)) {
        // Only the base part is assigned, the first and last page. Text and items of the entry
        // stay.
        static_cast<PageSpan&>(range) = pages;
        ranges.push_back(range);
    }
    // The ranges share no pages, so none of them can displace another from the same call, whatever
    // order they are taken in.
    _pageCollection->overwriteRanges(std::move(ranges));
}

void TKV_Controller::setInsertOnSpans(std::span<const PageSpan> spans, DWORD featureId, WideView medium, DWORD value) {
    if (medium.empty()) return;  // the printer would insert a sheet of the body's
    PageRangeEntry insert{
        {}, featureId, value, {{featureId}}, {{featureId, value}, {PageFeature::punch, _punchOf(medium)}}};
    insert.texts.front().text = medium;
    // The spans are not made disjoint here: pages named twice are meant to get two inserts. 3-5
    // given twice leads to two calls of appendInsert.
    for (const PageSpan& pages : spans) {
        static_cast<PageSpan&>(insert) = pages;
        if (TKV_PageCollection* collection = _toEdit(pages)) collection->appendInsert(insert);
    }
}

// The order in which marks are set can show in the order of the page numbers in the ticket, so it is kept where there
// is time for it: each mark that is set by itself goes through all others.
void TKV_Controller::setLayoutOnSpans(std::span<const PageSpan> spans, std::span<const RangeItem> layout) {
    // Up to this many spans each mark is set by itself, beyond it each mark goes to all spans in
    // one call. With four marks, 100 spans take 400 calls and 101 spans take 4.
    constexpr size_t kFewSpans = 100;
    if (!_pageCollection) return;
    if (spans.size() <= kFewSpans) {
        for (const PageSpan& pages : spans)
            for (const RangeItem& mark : layout)
                if (TKV_PageCollection* collection = _toEdit(pages)) collection->overwriteMark(pages, mark);
    } else {
        // Beyond dropping backward spans, this settles overlaps in advance, since overwriteMarks
        // gets all spans together and not one after the other.
        const std::vector<PageSpan> disjoint = Disjoint(spans);
        for (const RangeItem& mark : layout)
            _pageCollection->overwriteMarks(disjoint, mark);
    }
    // Once, after the last mark of either branch, so the mirrors are built from the finished
    // layout and not again for each mark.
    _pageCollection->rebuildMirrors();
}

// A subset names the medium of exactly its pages, if they have one.
void TKV_Controller::setSubsetOnSpans(std::span<const PageSpan> spans, DWORD output, std::span<const RangeItem> items) {
    if (!_pageCollection) return;
    // Keyed by first and last page, so only a medium range with the very same bounds is found. Of
    // two with equal bounds the later one counts. The names are views of texts in the collection,
    // which is why they are used up before overwriteRanges changes it.
    std::map<std::pair<LONG, LONG>, WideView> media;
    for (const PageRangeEntry& range : _pageCollection->getRanges())
        if (range.kind == PageFeature::medium && !range.texts.empty())
            media[{range.firstPage, range.lastPage}] = range.texts.front().text;

    PageRangeEntry subset{{}, PageFeature::subset, output, {{kMediumText}}, {{PageFeature::subset, output}}};
    subset.setItem(PageFeature::output, output);
    for (const RangeItem& item : items)
        subset.setItem(item.id, item.value);
    std::vector<PageRangeEntry> subsets;
    for (const PageSpan& pages : Disjoint(spans)) {
        static_cast<PageSpan&>(subset) = pages;
        // A span without an entry gets an empty name from the map, which also clears the name left
        // by the span before. With a medium on 1-10, a subset on 2-4 names none. The lookup uses
        // the bounds after Disjoint has cut the spans, not those that were passed in.
        subset.texts.front().text = media[{pages.firstPage, pages.lastPage}];
        subsets.push_back(subset);
    }
    _pageCollection->overwriteRanges(std::move(subsets));
}

void TKV_Controller::setPageRangeItem(LONG range, DWORD itemId, DWORD value) {
    if (_pageCollection) _pageCollection->setItem(range, itemId, value);
}

// But for sheets that the punch would spoil.
void TKV_Controller::_punchAllPageRanges(bool punched) {
    // Only values change in this loop, not the number of ranges, so the index stays valid. With
    // punched off, the item becomes 0 without a check of the medium; with it on, it becomes 1 only
    // where the check finds nothing.
    for (LONG range = 0; range < getPageRangeCount(); ++range)
        if (IsOnPages(getPageRange(range)))
            setPageRangeItem(range, PageFeature::punch, punched && checkHolesInPageRange(range) == 0);
}

// Removing.

void TKV_Controller::removePageRangeFeature(PageSpan pages, DWORD featureId, DWORD value) {
    TKV_PageCollection* collection = _toEdit(pages);
    if (!collection) return;
    collection->removeFeature(pages.firstPage, pages.lastPage, featureId, value);
    // Mirrors depend on marks alone, so other features are spared the rebuilding.
    if (TKV_PageCollection::isMarkFeature(featureId)) collection->rebuildMirrors();
}

void TKV_Controller::removeSubsetsFromSpans(std::span<const PageSpan> spans) {
    if (_pageCollection) _pageCollection->removeSpansFromRanges(Disjoint(spans), PageFeature::subset);
}

void TKV_Controller::removePageRangeAt(LONG range) {
    if (_pageCollection) _pageCollection->removeAt(range, TKV_PageCollection::kRanges);
}

void TKV_Controller::clearPageRanges() {
    if (_pageCollection) _pageCollection->clear();
    // After the clearing, so that the validator is loaded from the emptied collection.
    // putBackPageExceptions keeps the same order.
    loadValidatorExceptions();
}

// A copy by value, which later edits do not reach. putBackPageExceptions takes it back as a whole,
// which undoes everything done to the ranges in between.
TKV_PageCollection TKV_Controller::copyPageExceptions() const {
    return _pageCollection ? TKV_PageCollection(*_pageCollection) : TKV_PageCollection();
}

void TKV_Controller::putBackPageExceptions(const TKV_PageCollection& pages) {
    if (_pageCollection) *_pageCollection = pages;
    loadValidatorExceptions();
}

// Reading.

PageSpan TKV_Controller::getPageRange(LONG range) const {
    PageSpan pages;
    if (_pageCollection) _pageCollection->getRangeBounds(range, pages.firstPage, pages.lastPage);
    return pages;
}

LONG TKV_Controller::getPageRangeItemCount(LONG range) const {
    return _pageCollection ? _pageCollection->getRangeItemCount(range) : 0;
}

RangeItem TKV_Controller::getPageRangeItem(LONG range, LONG item) const {
    RangeItem found;
    if (_pageCollection) _pageCollection->getRangeItem(range, item, found.id, found.value);
    return found;
}

PageRangeText TKV_Controller::getPageRangeSetting(LONG range, LONG text) const {
    DWORD textId = 0;
    WideView found;
    if (_pageCollection) _pageCollection->getRangeTextSetting(range, text, textId, found);
    // The view is copied into a text of its own, so the result stays valid when the range is
    // edited or removed.
    return {textId, WideText(found)};
}

LONG TKV_Controller::findPageRangeWithItem(PageSpan pages, DWORD itemId) const {
    // Without a collection the answer is -1, which is no index of a range.
    LONG range = -1;
    if (_pageCollection) _pageCollection->findRangeWithItem(pages.firstPage, pages.lastPage, itemId, range);
    return range;
}

bool TKV_Controller::hasSubsetOnSpans(std::span<const PageSpan> spans) const {
    if (!_pageCollection) return false;
    const std::vector<PageSpan> disjoint = Disjoint(spans);
    return std::ranges::any_of(_pageCollection->getRanges(), [&](const PageRangeEntry& range) {
        // Disjoint spans in page order also have rising last pages, so a binary search finds the
        // first span that does not end before the range begins. If that one does not overlap, no
        // later one can, as they begin further on. With 1-3 and 8-10, a range 4-9 meets 8-10, and
        // a range 4-6 lands on 8-10 too but does not overlap it.
        const auto next = std::ranges::lower_bound(disjoint, range.firstPage, {}, &PageSpan::lastPage);
        return range.kind == PageFeature::subset && next != disjoint.end() && next->overlaps(range);
    });
}

// Image shifts.

void TKV_Controller::setShiftOnSpans(std::span<const PageSpan> spans, const ShiftSetting& setting) {
    // A setting with another feature id is ignored without notice.
    if (_pageCollection && setting.featureId == PageFeature::imageShift)
        _pageCollection->overwriteShifts(Disjoint(spans), setting);
}

void TKV_Controller::removeShiftRangesWithin(PageSpan pages) {
    if (TKV_PageCollection* collection = _toEdit(pages))
        collection->removeShiftRangesWithin(pages.firstPage, pages.lastPage);
}

void TKV_Controller::clearShiftRanges() {
    if (_pageCollection) _pageCollection->clearShiftRanges();
}

PageSpan TKV_Controller::getShiftRangeBounds(LONG range) const {
    PageSpan pages;
    if (_pageCollection) _pageCollection->getShiftRangeBounds(range, pages.firstPage, pages.lastPage);
    return pages;
}

ShiftItem TKV_Controller::getShiftSetting(LONG range, LONG item) const {
    ShiftItem found;
    if (_pageCollection) _pageCollection->getShiftItem(range, item, found.value, found.setting);
    return found;
}
