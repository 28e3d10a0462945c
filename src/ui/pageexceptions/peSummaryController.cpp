/*
 * Lists the exceptions held by the engine and removes them on request. The rows are kept in
 * _records, in the same order as in the list control, and both are rebuilt together by reload. The
 * engine's edit count tells whether they are out of date: setUpList compares it with the one noted
 * at the last reading. Media of subsets are filled in by a second pass, as they come from other
 * ranges than the subset's own.
 */
#include "ui/pageexceptions/peSummaryController.h"

#include <algorithm>
#include <utility>

#include "ids/exceptions_page.h"
#include "ids/page_texts.h"
#include "ui/pages/summary/exception_texts.h"

namespace {

// A subset is listed by its output. Its other finishing, and punching, get no rows.
constexpr DWORD kListedItems[] = {
    PageFeature::output, PageFeature::medium, PageFeature::insertBefore, PageFeature::insertAfter,
    PageFeature::plex,   PageFeature::side,   PageFeature::chapterStart, PageFeature::rotation,
};

// Counted from 0; it has to agree with the order of the columns in setUpList and of the cells in
// fillList.
constexpr int kMediumColumn = 3;

}  // namespace

void peSummaryController::setUpList() {
    if (std::exchange(_needsColumns, false)) {
        // The four shares, 125, 197, 518 and 160, make 1000 together, so a wider column needs a
        // narrower one beside it.
        const auto width = [&](LONG thousandths) { return ColumnWidth(_page, IDC_EXC_SUMMARY_LIST, thousandths); };
        _page.listView(IDC_EXC_SUMMARY_LIST)
            .setColumns({{_page.plainString(IDS_COLUMN_PAGES), width(125)},
                         {_page.plainString(IDS_COLUMN_SETTING), width(197)},
                         {_page.plainString(IDS_COLUMN_VALUE), width(518)},  // a shift's four offsets
                         {_page.plainString(IDS_EXC_COLUMN_MEDIUM), width(160)}});
    }
    // Before the first reading _shownEdits is empty and equals no count, so the rows are read then
    // too.
    if (_shownEdits != UiGetPageExceptionEdits()) reload();
}

void peSummaryController::reload() {
    loadFromEngine();
    fillList();
    _shownEdits = UiGetPageExceptionEdits();
}

void peSummaryController::loadFromEngine() {
    _records.clear();
    for (LONG range = 0; range < _pageSets.getEngineRangeCount(); ++range)
        if (HasPages(_pageSets.getEngineRange(range))) addRecordsOf(range);
    // Needs the rows of all engine ranges to be there. The shifts, which the engine keeps in a
    // list of their own, follow as the last rows.
    nameMediaOfSubsets();
    for (LONG shift = 0; shift < UiGetShiftRangeCount(); ++shift) {
        const WideText offsets = ShiftOffsetsText(_page, UiGetShiftSetting(shift).setting.offsets);
        _records.push_back({UiGetShiftRangeBounds(shift), PageFeature::imageShift, 0, {}, offsets});
    }
}

// Each by the medium that all of its pages have.
void peSummaryController::nameMediaOfSubsets() {
    const auto media = _pageSets.getEngineRangeMedia();
    for (SummaryRecord& record : _records) {
        if (record.itemId != PageFeature::output) continue;
        // Finds the last media range that begins no later than the subset. For a subset of pages 5
        // to 8, a range 5 to 10 names its medium; a range 5 to 6 ends too early and leaves the
        // cell empty.
        const auto next = media.upper_bound({record.firstPage, kAllPages.lastPage});
        const bool isOnOne = next != media.begin() && std::prev(next)->first.second >= record.lastPage;
        record.medium = isOnOne ? std::prev(next)->second : WideText();
    }
}

void peSummaryController::addRecordsOf(LONG range) {
    const std::vector<RangeItem> items = ItemsOfRange(range);
    for (const RangeItem& item : items) {
        if (std::ranges::count(kListedItems, item.id) == 0) continue;
        // Rows of outputs stay empty here and are named later by nameMediaOfSubsets.
        const WideText medium = IsSubstitution(item.id) ? MediumOfRange(range) : WideText();
        WideText value = _page.plainString(ExceptionValueId(item));
        if (const DWORD stapleId = SubsetStapleId(items)) value += TEXT(" - ") + _page.plainString(stapleId);
        _records.push_back({_pageSets.getEngineRange(range), item.id, item.value, medium, value});
    }
}

void peSummaryController::fillList() {
    const ListView list = _page.listView(IDC_EXC_SUMMARY_LIST);
    list.clear();
    for (const SummaryRecord& record : _records)
        list.addRow({PageSpanText(record), _page.plainString(ExceptionCaptionId(record.itemId, record)), record.detail,
                     record.medium});
    updateButtons();
}

void peSummaryController::updateButtons() {
    _page.enable({IDC_EXC_SUMMARY_REMOVE, IDC_EXC_SUMMARY_REMOVE_ALL}, !_records.empty());
}

// Removing all leaves the image shifts in force.
void peSummaryController::removeEntries(Rows rows) {
    if (rows == Rows::all) {
        _pageSets.clearEngineRanges();
        reload();
    } else {
        const ListView list = _page.listView(IDC_EXC_SUMMARY_LIST);
        RemoveSelectedExceptions(list, _records, _pageSets);
        // A removed row may have been the medium of a subset that stays, so the media are worked
        // out again and only the cells of outputs rewritten.
        nameMediaOfSubsets();
        for (int row = 0; row < std::ssize(_records); ++row)
            if (_records[row].itemId == PageFeature::output) list.setCell(row, kMediumColumn, _records[row].medium);
        updateButtons();
        // Notes the panel's own change, so that showing it again does not read everything anew.
        _shownEdits = UiGetPageExceptionEdits();
    }
}
