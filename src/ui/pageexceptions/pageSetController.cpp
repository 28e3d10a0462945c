// The list of ranges, and the pages that are picked in the one that is shown. The handlers change the page sets, and
// showSelection makes the controls say what those hold.
#include "ui/pageexceptions/pageSetController.h"

#include <algorithm>

#include "engine/pages/TKV_PageLists.h"
#include "ids/exceptions_page.h"
#include "ids/icons.h"
#include "ids/page_texts.h"
#include "pal/decimal_text.h"
#include "ui/pages/summary/exception_texts.h"

namespace {

struct ChoiceBox {
    PageChoice choice;
    int controlId;
    DWORD stringId;
};
constexpr ChoiceBox kChoiceBoxes[] = {
    {PageChoice::all, IDC_EXC_ALL_PAGES, IDS_ALL_PAGES},
    {PageChoice::odd, IDC_EXC_ODD_PAGES, IDS_ODD_PAGES},
    {PageChoice::even, IDC_EXC_EVEN_PAGES, IDS_EVEN_PAGES},
};

// Takes all, odd or even. PageChoice::single has no box, so it must not be passed.
const ChoiceBox& BoxOf(PageChoice choice) { return *std::ranges::find(kChoiceBoxes, choice, &ChoiceBox::choice); }

struct PageButtonSlot {
    int buttonId;
    int numberId;
};
// In the order of the strip: a row's index is added to _stripStart to get the page of its button.
constexpr PageButtonSlot kSlots[] = {
    {IDC_EXC_PAGE_1, IDC_EXC_PAGE_1_NUMBER}, {IDC_EXC_PAGE_2, IDC_EXC_PAGE_2_NUMBER},
    {IDC_EXC_PAGE_3, IDC_EXC_PAGE_3_NUMBER}, {IDC_EXC_PAGE_4, IDC_EXC_PAGE_4_NUMBER},
    {IDC_EXC_PAGE_5, IDC_EXC_PAGE_5_NUMBER},
};

// Of a set whose odd or even pages are chosen.
LONG FirstChosenPage(const PageSetRecord& set) {
    // For the range 4-9, odd gives 5 and even gives 4. In a range of one page the result can lie
    // behind its end, and the loop in pickPages then picks nothing.
    const bool beginsOdd = set.firstPage % 2 == 1;
    return beginsOdd == (set.choice == PageChoice::odd) ? set.firstPage : set.firstPage + 1;
}

// What follows the caption of the box that is checked.
WideText ChosenPagesText(const PageSetRecord& set) {
    if (set.choice == PageChoice::all) return TEXT(" ") + PageSpanText(set);
    const LONG first = FirstChosenPage(set);
    return TEXT(" ") + DecimalText(first) + TEXT(", ") + DecimalText(first + 2) + TEXT("...");
}

bool IsPicked(const PageSetRecord& set, LONG page) {
    // Needs the spans in page order and one page each. When all pages are chosen, a single span
    // stands for the range, so callers rule that case out first.
    return std::ranges::binary_search(set.picked, page, {}, &PageSpan::firstPage);
}

void TogglePage(PageSetRecord& set, LONG page) {
    // One search serves both cases, as it finds the page or the place where it belongs. With 3, 5
    // and 9 picked, toggling 7 inserts it before 9, and toggling 5 takes it out. The order that
    // IsPicked relies on is kept.
    const auto place = std::ranges::lower_bound(set.picked, page, {}, &PageSpan::firstPage);
    if (IsPicked(set, page))
        set.picked.erase(place);
    else
        set.picked.insert(place, {page, page});
}

}  // namespace

pageSetController::pageSetController(Dialog page) : _page(page) {
    constexpr DWORD kAnyLength = 0;  // a text that is cut could end inside a number
    constexpr DWORD kLongestPageNumber = 15;
    // The loops over the strip use kStripLength to index kSlots.
    static_assert(std::size(kSlots) == kStripLength);
    for (LONG slot = 0; slot < kStripLength; ++slot)
        UiIconButtonInit(_pageButtons[slot], page, {kSlots[slot].buttonId, 0, IDI_PAGE_ON, IDI_PAGE_OFF});
    page[IDC_EXC_RANGE_TEXT].limitText(kAnyLength);
    page[IDC_EXC_GO_TO_PAGE].limitText(kLongestPageNumber);
    page[IDC_EXC_STRIP_SPARE].show(false);
    // Comes last because showSelection ends by setting the icon buttons that were initialised
    // above.
    reset();
}

void pageSetController::reset() {
    _pageSets.clear();
    _shown = -1;
    // Unchecked before showSelection, which reads this box to decide what to enable.
    _page[IDC_EXC_ALL_RANGES].check(false);
    _page[IDC_EXC_ALL_RANGES].enable(false);
    showSelection();
}

// A range that lies within one that is listed already gets no entry.
void pageSetController::loadFromEngine() {
    reset();
    LONG lastListedPage = 0;  // saves the search for thousands of ranges that come in page order
    for (LONG range = 0, count = getEngineRangeCount(); range < count; ++range) {
        const PageSpan pages = getEngineRange(range);
        if (!HasPages(pages)) continue;
        const auto covers = [&](const PageSetRecord& set) { return set.covers(pages); };
        // A range that ends behind every listed page cannot lie within one, so it needs no search.
        // After 1-10 and 20-30, the range 40-50 is added at once, 5-8 is searched for and dropped,
        // and 12-15 is searched for and added.
        if (pages.lastPage <= lastListedPage && std::any_of(_pageSets.rbegin(), _pageSets.rend(), covers)) continue;
        addRangeListEntry(pages);
        lastListedPage = std::max(lastListedPage, pages.lastPage);
    }
    _page[IDC_EXC_ALL_RANGES].enable(!_pageSets.empty());
    refreshRangeList();
}

// The selection

const PageSetRecord* pageSetController::shownPageSet() const { return EntryAt(_pageSets, _shown); }
PageSetRecord* pageSetController::shownPageSet() { return EntryAt(_pageSets, _shown); }

bool pageSetController::isAllRangesChecked() const { return _page[IDC_EXC_ALL_RANGES].isChecked(); }
bool pageSetController::isAllPagesChecked() const { return _page[IDC_EXC_ALL_PAGES].isChecked(); }

PageSpan pageSetController::getRangeListBounds(LONG index) const {
    const PageSpan* pages = EntryAt(_pageSets, index);
    // An index without an entry, such as -1, gives a default PageSpan.
    return pages ? *pages : PageSpan();
}

LONG pageSetController::getPickedCount() const { return shownPageSet() ? getPickedCountAt(_shown) : 0; }

LONG pageSetController::getPickedCountAt(LONG index) const {
    const PageSetRecord* set = EntryAt(_pageSets, index);
    // An index without an entry counts as 1, which is why getPickedCount tests for a shown set
    // first. A range with all its pages chosen also counts as 1, since it is held as one span.
    return set ? static_cast<LONG>(set->picked.size()) : 1;
}

PageSpan pageSetController::getPickedSpan(LONG index) const {
    const PageSetRecord* set = shownPageSet();
    const PageSpan* pages = set ? EntryAt(set->picked, index) : nullptr;
    return pages ? *pages : PageSpan();
}

SelectionSample pageSetController::getSelectionSample() const {
    const PageSetRecord* set = shownPageSet();
    if (!set) return {};
    const LONG firstPicked = getPickedSpan(0).firstPage;
    // One span may be a whole range: all pages of 3-12 give 3 twice.
    if (getPickedCount() == 1) return {firstPicked, firstPicked};
    if (set->choice == PageChoice::odd || set->choice == PageChoice::even)
        return {FirstChosenPage(*set), FirstChosenPage(*set) + 2};
    // Pages 2, 5 and 9, picked one by one, give 2 and 5.
    return {firstPicked, getPickedSpan(1).firstPage};
}

void pageSetController::showSelection() {
    const PageSetRecord* set = shownPageSet();
    const bool isForAllRanges = isAllRangesChecked();
    _page.enable({IDC_EXC_RANGE_LIST, IDC_EXC_RANGE_TEXT, IDC_EXC_ADD_RANGES}, !isForAllRanges);
    _page[IDC_EXC_REMOVE_RANGE].enable(!isForAllRanges && !_pageSets.empty());
    for (const ChoiceBox& box : kChoiceBoxes) {
        // While all ranges are checked, the box for all pages is shown unchecked. The set keeps
        // its choice, so the check returns when the user goes back to single ranges.
        const bool givesWay = isForAllRanges && box.choice == PageChoice::all;
        const bool isChosen = set && set->choice == box.choice && !givesWay;
        const Control control = _page[box.controlId];
        // A range of one page leaves nothing to choose.
        control.enable(set && set->pageCount() > 1 && !isForAllRanges);
        control.check(isChosen);
        setModeLabel(box.choice, isChosen);
    }
    layoutPageStrip();
    syncPageButtons();
}

void pageSetController::setModeLabel(PageChoice choice, bool namesPages) {
    const ChoiceBox& box = BoxOf(choice);
    WideText caption = _page.string(box.stringId);
    // Needs a shown range. showSelection passes true only when it has one.
    if (namesPages) caption += ChosenPagesText(*shownPageSet());
    _page[box.controlId].setText(caption);
}

// The list

void pageSetController::addRangeListEntry(PageSpan pages) {
    // Keeps the sets in order of their first page, with equal ones in order of arrival. Inserting
    // shifts later indices and can move the records, so _shown and pointers to sets are stale
    // until refreshRangeList has run.
    _pageSets.insert(std::ranges::upper_bound(_pageSets, pages.firstPage, {}, &PageSpan::firstPage), {pages});
}

void pageSetController::removePageSet(LONG index) {
    // An index without an entry removes nothing. The list box still has the old row until
    // refreshRangeList fills it again.
    if (EntryAt(_pageSets, index)) _pageSets.erase(_pageSets.begin() + index);
    _page[IDC_EXC_ALL_RANGES].enable(_pageSets.size() > 1);
}

void pageSetController::refreshRangeList(LONG selected) {
    // Forgetting the index makes showPageSet treat the selection as new. Otherwise another range
    // at the same index would keep the strip position of the old one.
    _shown = -1;
    _page[IDC_EXC_GO_TO_PAGE].setText({});
    const ItemList list = _page.listBox(IDC_EXC_RANGE_LIST);
    list.clear();
    for (const PageSetRecord& set : _pageSets)
        list.add(PageSpanText(set));
    list.select(selected);
    // Selecting a row from code sends no notification, so the handler is called by hand.
    onRangeListSelection();
}

void pageSetController::onRangeListSelection() { showPageSet(_page.listBox(IDC_EXC_RANGE_LIST).selection()); }

// The list also notifies when it loses the focus to a page button. The strip must not move under that click.
void pageSetController::showPageSet(LONG index) {
    PageSetRecord* set = EntryAt(_pageSets, index);
    if (set && index != _shown) _stripStart = set->firstPage;
    _shown = set ? index : -1;
    // Pages picked one by one are kept for when the user returns to the range; the other choices
    // are worked out again from the range.
    if (set && set->choice != PageChoice::single) pickPages(*set);
    showSelection();
}

void pageSetController::removeSelectedRange() {
    const LONG removed = _shown;
    removePageSet(removed);
    // Selects the entry above the removed one, or the first: after removing index 3 it is 2, after
    // removing 0 it is 0. In an emptied list nothing is shown.
    refreshRangeList(std::max<LONG>(removed - 1, 0));
}

void pageSetController::onAllRangesClicked() {
    showSelection();
    _page.enable({IDC_EXC_MEDIA_APPLY, IDC_EXC_SUBSET, IDC_EXC_LAYOUT_APPLY},
                 isAllRangesChecked() || getPickedCount() > 0);
}

// Picking

void pageSetController::onAllPagesClicked() { choosePages(PageChoice::all); }
void pageSetController::onOddPagesClicked() { choosePages(PageChoice::odd); }
void pageSetController::onEvenPagesClicked() { choosePages(PageChoice::even); }

void pageSetController::choosePages(PageChoice choice) {
    if (PageSetRecord* set = shownPageSet()) {
        const bool isChosen = _page[BoxOf(choice).controlId].isChecked();
        // Unchecking a box leaves the range with no page picked, ready for the page buttons.
        set->choice = isChosen ? choice : PageChoice::single;
        set->picked.clear();
        if (isChosen) pickPages(*set);
    }
    showSelection();
}

// Those that its check box stands for, and no others. Whether they are to be a subset has to be said anew.
void pageSetController::pickPages(PageSetRecord& set) {
    _page[IDC_EXC_SUBSET].check(false);
    set.picked.clear();
    // One span for the whole range, however long it is, where odd and even pages get one span
    // each.
    if (set.choice == PageChoice::all) return set.picked.push_back(set);
    // Odd pages of 4-9 become 5, 7 and 9, already in the order that the searches need.
    for (LONG page = FirstChosenPage(set); page <= set.lastPage; page += 2)
        set.picked.push_back({page, page});
}

void pageSetController::onPageButtonClicked(int controlId) {
    PageSetRecord* set = shownPageSet();
    const auto* slot = std::ranges::find(kSlots, controlId, &PageButtonSlot::buttonId);
    if (!set || set->choice == PageChoice::all || slot == std::end(kSlots)) return;
    // With the strip starting at 12, the third button stands for page 14.
    const LONG page = _stripStart + static_cast<LONG>(slot - kSlots);
    if (page <= set->lastPage) TogglePage(*set, page);
    syncPageButtons();
}

// The strip

void pageSetController::layoutPageStrip() {
    // With all ranges checked the strip is treated as if no range were shown, and a count of 0
    // hides all its slots.
    const PageSetRecord* set = isAllRangesChecked() ? nullptr : shownPageSet();
    showPageStrip(set ? set->pageCount() : 0);
    enablePageStrip(!set || set->choice != PageChoice::all);
    fillPageSlots();
}

void pageSetController::showPageStrip(LONG pageCount) {
    for (LONG slot = 0; slot < kStripLength; ++slot)
        _page.show({kSlots[slot].buttonId, kSlots[slot].numberId}, slot < pageCount);
    // A range of 3 pages shows three slots and one of 5 shows all five, both without scrolling.
    // From 6 pages on, the scroll bar and the page field appear.
    _page.show({IDC_EXC_STRIP_SCROLL, IDC_EXC_GO_TO_PAGE_LABEL, IDC_EXC_GO_TO_PAGE}, pageCount > kStripLength);
}

void pageSetController::enablePageStrip(bool enabled) {
    for (const PageButtonSlot& slot : kSlots)
        _page.enable({slot.buttonId, slot.numberId}, enabled);
    _page[IDC_EXC_STRIP_SCROLL].enable(enabled);
}

void pageSetController::fillPageSlots() {
    for (LONG slot = 0; slot < kStripLength; ++slot)
        _page[kSlots[slot].numberId].setNumber(_stripStart + slot);
}

void pageSetController::syncPageButtons() {
    const PageSetRecord* set = shownPageSet();
    for (LONG slot = 0; slot < kStripLength; ++slot) {
        // With all pages chosen the buttons stay unselected, as the single span cannot be matched
        // page by page.
        if (set && set->choice != PageChoice::all && IsPicked(*set, _stripStart + slot))
            UiIconButtonSetSelected(_pageButtons[slot]);
        else
            UiIconButtonSetUnselected(_pageButtons[slot]);
    }
}

// The strip begins with this page, as far as the range allows.
void pageSetController::goToPage(LONG page) {
    const PageSetRecord* set = shownPageSet();
    if (!set) return;
    // In 10-30 with five slots the last possible start is 26, so page 40 gives 26 and page 3 gives
    // 10. Taking the maximum last matters for short ranges: 10-12 would otherwise start at 8.
    _stripStart = std::max(std::min(page, set->lastPage - kStripLength + 1), set->firstPage);
    fillPageSlots();
    syncPageButtons();
}

void pageSetController::scrollPagesForward() {
    // The page that comes into view on the right. A strip showing 10 to 14 moves to 11 and the
    // field says 15; at the end of the range nothing moves.
    const LONG newPage = _stripStart + kStripLength;
    if (!shownPageSet() || newPage > shownPageSet()->lastPage) return;
    goToPage(_stripStart + 1);
    _page[IDC_EXC_GO_TO_PAGE].setNumber(newPage);
}

void pageSetController::scrollPagesBack() {
    // Going back, the page that comes into view is the new start of the strip, so the same number
    // serves the strip and the field.
    const LONG newPage = _stripStart - 1;
    if (!shownPageSet() || newPage < shownPageSet()->firstPage) return;
    goToPage(newPage);
    _page[IDC_EXC_GO_TO_PAGE].setNumber(newPage);
}
