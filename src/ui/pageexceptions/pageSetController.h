// The pages that the panels of the page-exception editor work on: the list of ranges and, in the range that is shown,
// the picked pages. The panels ask for them through target_ranges.h, and write their settings through this class.
//
// The list is the editor's own. It is filled from the engine's ranges when the page loads, but adding or removing an
// entry changes no page exception: only a panel's Apply does.
#pragma once

#include <array>
#include <map>
#include <vector>

#include "controller/facade/page_exceptions.h"
#include "ui/framework/controls/IconRadioGroup.h"
#include "ui/pageexceptions/range_text.h"

// How the pages of a range were picked: one by one, or with one of the three check boxes.
enum class PageChoice { single, all, odd, even };

// An entry of the list.
struct PageSetRecord : PageSpan {
    PageChoice choice = PageChoice::single;
    std::vector<PageSpan> picked = {};  // in page order: the whole range, or single pages

    LONG pageCount() const { return lastPage - firstPage + 1; }
};

// The first two picked pages, for a label. They are equal when there is only one, and 0 when there is none.
struct SelectionSample {
    LONG first = 0;
    LONG second = 0;
};

enum class Store { no, yes };

// The engine may hold ranges on no page of the document. No list shows them.
inline bool HasPages(const PageSpan& range) { return range.firstPage >= 1 && range.lastPage >= range.firstPage; }

inline constexpr WCHAR kEmptyLine[] = TEXT("\r\n\r\n");  // between the paragraphs of a message

class pageSetController {
  public:
    explicit pageSetController(Dialog page);  // sets controls, but none that notifies

    void reset();
    void loadFromEngine();

    // The selection. An index that is not there gives pages 0 to 0.

    bool isAllRangesChecked() const;
    bool isAllPagesChecked() const;
    LONG getRangeListCount() const { return static_cast<LONG>(_pageSets.size()); }
    PageSpan getRangeListBounds(LONG index) const;
    PageSpan getPageSetBounds(LONG index) const { return getRangeListBounds(index); }
    LONG getShownPageSetIndex() const { return _shown; }  // -1 for none
    LONG getPickedCount() const;                          // spans of the shown range
    LONG getPickedCountAt(LONG index) const;              // of any range; 1 for one that is not there
    PageSpan getPickedSpan(LONG index) const;
    SelectionSample getSelectionSample() const;

    // What the user does.

    void onRangeTextEdit();  // any notification of the edit
    void parseRangeText();
    void onRangeListSelection();
    void removeSelectedRange();
    void onAllRangesClicked();
    void onAllPagesClicked();
    void onOddPagesClicked();
    void onEvenPagesClicked();
    void onPageButtonClicked(int controlId);
    void scrollPagesForward();
    void scrollPagesBack();
    void onPageNumberEdit();  // any notification of the edit

    // Conflicts. Both functions show what they find.

    bool isConflictChecking() const { return _checksConflicts; }
    // True when it is switched on for a job that has conflicts. It is on then all the same.
    [[nodiscard]] bool setConflictChecking(bool on);
    // Checks a value and returns its conflict, or 0. It can store a medium, an insert, or the punching of all ranges.
    LONG setExceptionValue(PageSpan pages, DWORD featureId, WideView medium, DWORD value, Store store);

    // The engine's ranges; facade/page_exceptions.h says what each call does.

    void setRangeText(PageSpan pages, DWORD textId, WideView text, DWORD featureId, DWORD value) {
        UiSetPageRangeFeatureText(pages, textId, text, featureId, value);
    }
    void setRangeValue(PageSpan pages, DWORD id, DWORD value) { UiSetPageRangeFeatureSimple(pages, id, value); }
    void setEngineRangeItem(LONG range, DWORD itemId, DWORD value, bool refreshValidator = true);

    void removeRangeFeature(PageSpan pages, DWORD id, DWORD value) { UiRemoveFeatureFromPageRange(pages, id, value); }
    void removeEngineRangeAt(LONG range) { UiRemovePageRangeAt(range); }
    void clearEngineRanges();  // image shifts stay

    LONG getEngineRangeCount() const { return UiGetPageRangeCount(); }
    PageSpan getEngineRange(LONG range) const { return UiGetPageRange(range); }
    LONG getEngineRangeItemCount(LONG range) const { return UiGetPageRangeItemCount(range); }
    RangeItem getEngineRangeItem(LONG range, LONG item) const { return UiGetPageRangeItem(range, item); }
    PageRangeText getEngineRangeSetting(LONG range, LONG text = 0) const { return UiGetPageRangeSetting(range, text); }
    LONG findEngineRangeWithItem(PageSpan pages, DWORD itemId) const { return UiFindPageRangeWithItem(pages, itemId); }
    WideText getEngineRangeMediaText(PageSpan pages) const;  // the medium of exactly these pages, or empty
    std::map<std::pair<LONG, LONG>, WideText> getEngineRangeMedia() const;  // the same of all, by first and last page

    // Nothing in the driver calls what follows.
    void updateEngineRangeItem(LONG range, DWORD id, DWORD value) { UiUpdatePageRangeItem(range, id, value); }
    void removeEngineRange(PageSpan pages) { UiRemovePageRange(pages); }
    LONG getEngineRangeSettingCount(LONG range) const { return UiGetPageRangeSettingCount(range); }

  private:
    static constexpr LONG kStripLength = 5;  // pages

    const PageSetRecord* shownPageSet() const;
    PageSetRecord* shownPageSet();

    void addRangeListEntry(PageSpan pages);
    void removePageSet(LONG index);
    void refreshRangeList(LONG selected = 0);
    void showPageSet(LONG index);
    void showSelection();
    void setModeLabel(PageChoice choice, bool namesPages);
    void choosePages(PageChoice choice);
    void pickPages(PageSetRecord& set);

    void layoutPageStrip();
    void showPageStrip(LONG pageCount);
    void enablePageStrip(bool enabled);
    void fillPageSlots();
    void syncPageButtons();
    void goToPage(LONG page);

    bool isRangeFree(PageSpan pages) const;
    void commitPendingRanges(ParsedRanges& typed);
    static void dropShownPending(ParsedRanges& typed, PageSpan shown);

    Dialog _page;
    std::vector<PageSetRecord> _pageSets;  // as the list shows them: by their first pages
    LONG _shown = -1;
    std::array<IconRadioButton, kStripLength> _pageButtons;
    LONG _stripStart = 0;  // the page of the first button
    bool _checksConflicts = true;
};
