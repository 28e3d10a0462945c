/*
 * Writes a chosen medium, or sheets to insert, as exceptions on the target pages, and lists the
 * substitutions that the engine holds. Applying reads the panel once, writes the ranges up to the
 * first conflict in one call and goes on one by one from there, then rebuilds _records and the
 * list. The engine stays the source: _records is a copy, and _shownEdits tells whether it is still
 * up to date. Rows are added in the order of _records, and removal is given both.
 */
#include "ui/pageexceptions/substitutionController.h"

#include <algorithm>
#include <utility>

#include "controller/facade/job_settings.h"
#include "ids/exceptions_page.h"
#include "ids/page_texts.h"
#include "ui/pageexceptions/target_ranges.h"
#include "ui/pages/summary/exception_texts.h"

namespace {

// What the panel says.
struct Substitution {
    DWORD featureId;
    WideText medium;
    DWORD value;
};

// The medium panel has no value besides the medium, so it gets 0 and the controls for inserting
// are not read. A selection outside the destinations, such as "as job", becomes kUnset.
Substitution ChosenSubstitution(Dialog page, substitutionController::Mode mode) {
    const WideText medium = page.comboBox(IDC_EXC_MEDIUM).selectedText();
    if (mode == substitutionController::Mode::medium) return {PageFeature::medium, medium, 0};
    const bool isBefore = page[IDC_EXC_INSERT_BEFORE].isChecked();
    const int output = page.comboBox(IDC_EXC_INSERT_OUTPUT).selection();  // "as job", then the destinations in order
    const bool hasOutput = output >= Destination::top && output <= Destination::stacker;
    return {isBefore ? PageFeature::insertBefore : PageFeature::insertAfter, medium, hasOutput ? output : kUnset};
}

// There may be tens of thousands of ranges. Writes all up to the first conflict at once, and returns their number.
size_t WriteAllowed(const pageSetController& pageSets, std::span<const PageSpan> ranges, const Substitution& chosen) {
    // If the third of five ranges conflicts, two are left here and 2 is returned, so apply() goes
    // on at the third. While conflicts are not checked, all five are written and WriteOne gets
    // none.
    if (pageSets.isConflictChecking())
        ranges = ranges.first(UiCountAllowedSpans(ranges, chosen.featureId, chosen.medium, chosen.value));
    if (chosen.featureId == PageFeature::medium)
        UiSetMediumOnSpans(ranges, chosen.medium);
    else
        UiSetInsertOnSpans(ranges, chosen.featureId, chosen.medium, chosen.value);
    return ranges.size();
}

// False after a conflict, which the user has seen. Sheets that cannot be punched like the job stay, without holes.
bool WriteOne(pageSetController& pageSets, PageSpan pages, const Substitution& chosen) {
    if (pageSets.setExceptionValue(pages, chosen.featureId, chosen.medium, chosen.value, Store::yes) != 0) return false;
    // The punching belongs on the range just written. An insert is taken to be the engine's last
    // range, so this has to follow the store directly, before anything adds another. A medium is
    // looked up by its pages.
    const LONG written = chosen.featureId == PageFeature::medium
                             ? pageSets.findEngineRangeWithItem(pages, PageFeature::medium)
                             : pageSets.getEngineRangeCount() - 1;
    const bool canBePunched = UiCheckHolesInPageRange(written) == 0;
    pageSets.setEngineRangeItem(written, PageFeature::punch, canBePunched ? UiGetPunchValue() : 0);
    return true;
}

}  // namespace

void substitutionController::setUpList() {
    // The flag is cleared as it is read, so the columns are set once. Their widths are thousandths
    // that add up to 1000: 172 + 231 + 217 + 171 + 209.
    if (std::exchange(_needsColumns, false)) {
        const auto width = [&](LONG thousandths) { return ColumnWidth(_page, IDC_EXC_MEDIA_LIST, thousandths); };
        _page.listView(IDC_EXC_MEDIA_LIST)
            .setColumns({{_page.plainString(IDS_COLUMN_PAGES), width(172)},
                         {_page.plainString(IDS_COLUMN_SETTING), width(231)},
                         {_page.plainString(IDS_EXC_COLUMN_MEDIUM), width(217)},
                         {_page.plainString(IDS_EXC_COLUMN_OUTPUT), width(171)},
                         {_page.plainString(IDS_PUNCHING), width(209)}});
    }
    // _shownEdits starts empty, and an empty optional equals no number, so the first call reads
    // the rows.
    if (_shownEdits != UiGetPageExceptionEdits()) reload();
}

void substitutionController::reload() {
    loadFromEngine();
    fillList();
    _shownEdits = UiGetPageExceptionEdits();
}

void substitutionController::loadFromEngine() {
    _records.clear();
    for (LONG range = 0; range < _pageSets.getEngineRangeCount(); ++range) {
        const PageSpan pages = _pageSets.getEngineRange(range);
        const std::vector<RangeItem> items = ItemsOfRange(range);
        // Searched from the back: if a range has several such items, the last one is listed.
        const auto item = std::ranges::find_if(items.rbegin(), items.rend(), IsSubstitution, &RangeItem::id);
        if (!HasPages(pages) || item == items.rend()) continue;
        const RangeItem punch = {PageFeature::punch, FindItemValue(items, PageFeature::punch).value_or(0)};
        _records.push_back(
            {pages, item->id, item->value, MediumOfRange(range), _page.plainString(ExceptionValueId(punch))});
    }
}

void substitutionController::fillList() {
    const ListView list = _page.listView(IDC_EXC_MEDIA_LIST);
    list.clear();
    for (const SubstitutionRecord& record : _records)
        list.addRow({PageSpanText(record), _page.plainString(ExceptionCaptionId(record.itemId, record)), record.medium,
                     _page.plainString(ExceptionValueId({record.itemId, record.value})), record.detail});
    _page[IDC_EXC_MEDIA_REMOVE].enable(!_records.empty());
    if (!_records.empty()) list.enable();
}

void substitutionController::updateButtons() {
    _page[IDC_EXC_MEDIA_REMOVE].enable(!_records.empty());
    // Apply is greyed in one case: the target is the picked pages, and none is picked.
    _page[IDC_EXC_MEDIA_APPLY].enable(TargetModeOf(_pageSets) != TargetMode::pickedPages ||
                                      _pageSets.getPickedCount() > 0);
}

// What was written before a conflict stays.
void substitutionController::apply(Mode mode) {
    const Substitution chosen = ChosenSubstitution(_page, mode);
    // Needs a name of its own, because the span in the loop points into it.
    const std::vector<PageSpan> ranges = TargetRanges(_pageSets);
    for (const PageSpan& pages : std::span(ranges).subspan(WriteAllowed(_pageSets, ranges, chosen)))
        if (!WriteOne(_pageSets, pages, chosen)) break;
    UiLoadValidatorExceptions();
    // Needed after a conflict too, since the ranges before it have already changed the engine.
    reload();
}

void substitutionController::removeSelected() {
    RemoveSelectedExceptions(_page.listView(IDC_EXC_MEDIA_LIST), _records, _pageSets);
    _page[IDC_EXC_MEDIA_REMOVE].enable(!_records.empty());
    // The rows are not read again after a removal. Taking over the new number keeps the next
    // setUpList() from doing so.
    _shownEdits = UiGetPageExceptionEdits();
}
