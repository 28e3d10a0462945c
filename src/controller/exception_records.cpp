/*
 * Turns the ranges and image shifts of a page collection into flat records, and rebuilds them from
 * such records. For saving, medium, items and a matching shift are merged into one record;
 * restoring splits them again, lets later records overwrite earlier ones, and assigns the
 * collection once at the end. For the validator the same ranges are flattened in three ways, which
 * differ in how many records a range yields and which ranges are left out. Items are applied to a
 * record one after the other, so their order within a range matters.
 */
#include "controller/exception_records.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <optional>
#include <utility>

#include "controller/controller_records.h"
#include "engine/pages/TKV_PageLists.h"
#include "engine/ticket/TKV_JobTicketItems.h"

namespace {

bool IsChoice(DWORD value) { return value >= 1 && value <= 3; }  // of sides, or of an insert's output

// All other fields keep their defaults, so a caller adds only what its range really has.
ExceptionRecord RecordOn(const PageSpan& pages) {
    ExceptionRecord record;
    record.firstPage = pages.firstPage;
    record.lastPage = pages.lastPage;
    return record;
}

// A range without a medium's name leaves both fields alone, so the record goes on using the body
// medium if it did before.
void TakeMedium(ExceptionRecord& record, const PageRangeEntry& range) {
    if (range.texts.empty() || range.texts.front().text.empty()) return;
    record.text = range.texts.front().text;
    record.useBodyMedia = false;
}

// The fold of a subset is not kept: the printer is told the one that goes with the staple.
void TakeItem(ExceptionRecord& record, const RangeItem& item) {
    if (item.id != PageFeature::fold) ApplyRangeItem(record, item);
}

void TakeItems(ExceptionRecord& record, const PageRangeEntry& range) {
    for (const RangeItem& item : range.items)
        TakeItem(record, item);
}

// Image shifts in settings files.
//
// A record has the four offsets only. The shift's mode is taken to be that of the job's image alignment, and its back
// side to follow the front when their offsets are equal. Where the user has chosen otherwise, the record's spare number
// holds the choice; a reader that does not know this ignores it.
enum ShiftRemark : DWORD { kPortrait = 0x100, kLandscape = 0x200, kPaired = 0x400, kNotPaired = 0x800 };

// Compares the front's two offsets with the back's, exactly: {1, 2, 1, 2} looks paired, {1, 2, 0,
// 2} does not.
bool LooksPaired(const std::array<float, 4>& offsets) { return offsets[0] == offsets[2] && offsets[1] == offsets[3]; }

// Only departures from what ShiftOf would assume are noted. In a portrait job, a landscape shift
// of {1, 2, 1, 2} that is not paired gets 0x200 and 0x800, so 0xA00; the same shift in portrait
// and paired gets no remark.
void TakeShift(ExceptionRecord& record, const ShiftRangeEntry& range, const JobSettingsRecord& job) {
    record.featureId = PageFeature::imageShift;
    record.shiftSet = true;
    // The record still says that there is a shift, with the offsets it had by default.
    if (range.settings.empty()) return;
    const ShiftSetting& shift = range.settings.front();
    record.shift = shift.offsets;
    if (shift.offsets == std::array<float, 4>{}) return;  // the printer hears nothing of it
    const bool isPortrait = shift.placementMode == PlacementMode::portrait;
    // Any mode other than portrait is noted as landscape.
    if (isPortrait != (job.placementMode == PlacementMode::portrait))
        record.reserved |= isPortrait ? kPortrait : kLandscape;
    if (shift.pairingFlag != LooksPaired(shift.offsets)) record.reserved |= shift.pairingFlag ? kPaired : kNotPaired;
}

// The reverse of TakeShift: it starts with the assumed mode and pairing, then lets the remarks
// override them. It needs the job that the records were saved with, or a shift without a remark
// would take on another mode. The unit comes from the caller.
ShiftSetting ShiftOf(const ExceptionRecord& record, const JobSettingsRecord& job, bool metric) {
    ShiftSetting shift{.pairingFlag = LooksPaired(record.shift),
                       .metric = metric,
                       .placementMode = job.placementMode,
                       .offsets = record.shift};
    if ((record.reserved & kPortrait) != 0) shift.placementMode = PlacementMode::portrait;
    if ((record.reserved & kLandscape) != 0) shift.placementMode = PlacementMode::landscape;
    if ((record.reserved & kPaired) != 0) shift.pairingFlag = true;
    if ((record.reserved & kNotPaired) != 0) shift.pairingFlag = false;
    return shift;
}

// Restoring.

// One that has a value and nothing else.
PageRangeEntry MarkOf(const ExceptionRecord& record, DWORD value) {
    // The value is stored twice, as the range's own and as its first item, under the record's
    // feature.
    return {{record.firstPage, record.lastPage}, record.featureId, value, {}, {{record.featureId, value}}};
}

// The text entry is made even for an empty name, so readers have to check the text and not just
// the entry.
PageRangeEntry NamedRangeOf(const ExceptionRecord& record, DWORD textId, DWORD value) {
    PageRangeEntry range = MarkOf(record, value);
    range.texts.push_back({textId});
    range.texts.front().text = record.text;
    return range;
}

// The order of the items matters. Staple, jog and fold follow the output, so that what it takes
// away cannot undo the record's values for them; jog is therefore set a second time.
PageRangeEntry SubsetOf(const ExceptionRecord& record) {
    const FinishingPairs& finishing = record.finishing;
    PageRangeEntry range = NamedRangeOf(record, PageFeature::subset, 0);
    range.setItem(PageFeature::subset, finishing.output.value);
    range.setItem(PageFeature::jog, finishing.jog.value);
    range.setItem(PageFeature::trim, finishing.trim.value);
    range.setItem(PageFeature::output, finishing.output.value);  // which takes away what this output lacks
    range.setItem(PageFeature::staple, finishing.staple.value);
    range.setItem(PageFeature::jog, finishing.jog.value);
    range.setItem(PageFeature::fold, finishing.fold.value);
    return range;
}

// Each kind keeps its value in a different field of the record. Other features, such as an image
// shift, give no range; RestoreFromRecords deals with the shift itself.
std::optional<PageRangeEntry> RangeOf(const ExceptionRecord& record) {
    switch (record.featureId) {
        case PageFeature::medium:
            return NamedRangeOf(record, kMediumText, 0);
        case PageFeature::insertBefore:
        case PageFeature::insertAfter:
            return NamedRangeOf(record, record.featureId, record.value);
        case PageFeature::subset:
            return SubsetOf(record);
        case PageFeature::plex:
            return MarkOf(record, record.plex.value);
        case PageFeature::side:
            return MarkOf(record, record.side.value);
        case PageFeature::rotation:
            return MarkOf(record, record.rotate.value);
        case PageFeature::chapterStart:
            return MarkOf(record, record.chapterStart ? 1 : kUnset);
    }
    return std::nullopt;
}

// The ranges of a file. Each takes its pages from earlier ones of its kind, except for inserts: each of those is a
// sheet of its own.
class RestoredRanges {
  public:
    // The kind is read before the range is moved away. The number is the range's place in the
    // file, which is lost once ranges are grouped by kind.
    void add(PageRangeEntry range) {
        std::vector<Numbered>& ofKind = _byKind[range.kind];
        Numbered numbered{std::move(range), _count++};
        if (IsSheetInsert(numbered.kind))
            ofKind.push_back(std::move(numbered));
        else
            Overwrite(ofKind, std::move(numbered));
    }

    // Call it once, at the end, since it moves the ranges out. Sorting by number undoes the
    // grouping: a medium, an insert and another medium come back as 0, 1, 2. If a range was cut
    // up, its parts share a number, and the stable sort keeps them in their order.
    std::vector<PageRangeEntry> takeInFileOrder() {
        std::vector<Numbered> all;
        for (auto& [kind, ofKind] : _byKind)
            std::ranges::move(ofKind, std::back_inserter(all));
        std::ranges::stable_sort(all, {}, &Numbered::number);
        return {std::make_move_iterator(all.begin()), std::make_move_iterator(all.end())};
    }

  private:
    // Being a range itself, it can go through Overwrite with its number attached.
    struct Numbered : PageRangeEntry {
        size_t number;
    };

    std::map<DWORD, std::vector<Numbered>> _byKind;
    size_t _count = 0;
};

// The validator.

// It judges a record by its feature, so that becomes the item's. An insert stays one with its punching, though: its
// medium would count as that of the pages beside it.
void TakeItemForValidator(ExceptionRecord& record, const RangeItem& item) {
    // Determined first, because applying the item may change the record's feature.
    const bool staysInsert = item.id == PageFeature::punch && IsSheetInsert(record.featureId);
    // These jogs and the subset's value are also entered under the page feature that stands for
    // them, before the item itself.
    if (item.id == Setting::jog || item.id == PageFeature::jobJog) TakeItem(record, {PageFeature::jog, item.value});
    if (item.id == PageFeature::subset) TakeItem(record, {PageFeature::output, item.value});
    TakeItem(record, item);
    if (!staysInsert) record.featureId = item.id;
}

// An unset plex still counts, while an unset side does not, and a chapter start counts only when
// it is 1. Items that do not count can still change a record through TakeItemForValidator.
bool CountsForValidator(const RangeItem& item) {
    switch (item.id) {
        case Setting::jog:
        case PageFeature::jobJog:
        case PageFeature::output:
        case PageFeature::staple:
        case PageFeature::medium:
        case PageFeature::insertBefore:
        case PageFeature::insertAfter:
        case PageFeature::punch:
        case PageFeature::pageCopies:
        case PageFeature::rotation:
            return true;
        case PageFeature::plex:
            return IsChoice(item.value) || item.value == kUnset;
        case PageFeature::side:
            return item.value != kUnset;
        case PageFeature::chapterStart:
            return item.value == 1;
    }
    return false;
}

// Only a medium or an insert brings sheets of its own. A subset notes the medium that its pages had when it was made.
ExceptionRecord RecordForValidator(const PageRangeEntry& range) {
    ExceptionRecord record = RecordOn(range);
    if (!IsSubstitution(range.kind)) return record;
    TakeMedium(record, range);
    // Punching is taken ahead of the other items, so that in RecordsToHold even the record of an
    // item listed before it has it.
    for (const RangeItem& item : range.items)
        if (item.id == PageFeature::punch) TakeItem(record, item);
    return record;
}

// Tries the item on a fresh record and looks whether that becomes a subset, so earlier items have
// no influence.
bool IsFinishing(const RangeItem& item) {
    ExceptionRecord record;
    TakeItemForValidator(record, item);
    return record.subset;
}

}  // namespace

ExceptionRecords RecordsToSave(const TKV_PageCollection& collection, const JobSettingsRecord& job) {
    const std::vector<ShiftRangeEntry>& shifts = collection.getShiftRanges();
    std::vector<bool> shiftSaved(shifts.size());
    ExceptionRecords records;
    for (const PageRangeEntry& range : collection.getRanges()) {
        if (!IsOnPages(range)) continue;
        ExceptionRecord& record = records.emplace_back(RecordOn(range));
        // The search needs shifts sorted by first page. For a range on 3 to 6 it may find a shift
        // on 3 to 5, which isOn then rejects; that shift gets a record of its own below.
        const auto shift = std::ranges::lower_bound(shifts, range.firstPage, {}, &ShiftRangeEntry::firstPage);
        if (shift != shifts.end() && shift->isOn(range)) {
            // Comes before the medium and the items because it sets the feature to imageShift, for
            // which RangeOf builds no range.
            TakeShift(record, *shift, job);
            shiftSaved[shift - shifts.begin()] = true;
        }
        TakeMedium(record, range);
        TakeItems(record, range);
    }
    for (size_t index = 0; index < shifts.size(); ++index)
        if (!shiftSaved[index]) TakeShift(records.emplace_back(RecordOn(shifts[index])), shifts[index], job);
    return records;
}

void RestoreFromRecords(TKV_PageCollection& collection, const ExceptionRecords& records, const JobSettingsRecord& job,
                        bool metric) {
    RestoredRanges ranges;
    std::vector<ShiftRangeEntry> shifts;
    for (const ExceptionRecord& record : records) {
        const PageSpan pages{record.firstPage, record.lastPage};
        // Records with a page below 1 or with reversed pages, such as 5 to 3, are skipped
        // entirely.
        if (!IsOnPages(pages) || pages.lastPage < pages.firstPage) continue;
        // One record can yield both a shift and a range, so this does not end the work on it.
        if (record.shiftSet || record.featureId == PageFeature::imageShift)
            Overwrite(shifts, {pages, PageFeature::imageShift, kUnset, {ShiftOf(record, job, metric)}});
        if (std::optional<PageRangeEntry> range = RangeOf(record)) {
            // A record knows only whether its pages are punched; which punch it is comes from the
            // job.
            range->setItem(PageFeature::punch, record.punch ? job.punch : 0);
            ranges.add(std::move(*range));
        }
    }
    collection.assign(ranges.takeInFileOrder(), std::move(shifts));
}

// Here the items go through TakeItems, without the validator's change of feature, and a range
// counts even if none of its items would.
ExceptionRecords RecordsToValidate(const TKV_PageCollection& collection) {
    ExceptionRecords records;
    for (const PageRangeEntry& range : collection.getRanges())
        if (IsOnPages(range)) TakeItems(records.emplace_back(RecordForValidator(range)), range);
    return records;
}

// A record keeps what the earlier items of its range have set.
ExceptionRecords RecordsToHold(const TKV_PageCollection& collection) {
    // Three items of which the second does not count give two records, and the last of them holds
    // the effects of all three.
    ExceptionRecords records;
    for (const PageRangeEntry& range : collection.getRanges()) {
        if (!IsOnPages(range)) continue;
        ExceptionRecord record = RecordForValidator(range);
        for (const RangeItem& item : range.items) {
            TakeItemForValidator(record, item);
            if (CountsForValidator(item)) records.push_back(record);
        }
    }
    return records;
}

ExceptionRecords RecordsToCheck(const TKV_PageCollection& collection, PageSpan pages, DWORD value, bool jobIsPunched) {
    const std::vector<PageRangeEntry>& ranges = collection.getRanges();
    // Checking pages 5 to 6 within a subset on 1 to 10 widens the span to 1 to 10. Overlap is
    // tested against the pages asked for, not the widened span, so one range does not pull in the
    // next.
    PageSpan around = pages;
    for (const PageRangeEntry& range : ranges)
        if (range.overlaps(pages) && std::ranges::any_of(range.items, IsFinishing))
            around = {std::min(around.firstPage, range.firstPage), std::max(around.lastPage, range.lastPage)};

    ExceptionRecords records;
    for (const PageRangeEntry& range : ranges) {
        if (!range.overlaps(around) || !IsOnPages(range) || std::ranges::none_of(range.items, CountsForValidator))
            continue;
        ExceptionRecord& record = records.emplace_back(RecordForValidator(range));
        // The job's punching is only the starting point: the range's own items are applied after
        // it.
        record.punch = jobIsPunched;
        // A value outside 1 to 3 is no choice, so 2 is kept and 0 becomes unset.
        record.value = IsChoice(value) ? value : kUnset;
        // All items go into one record, whose feature ends up as that of the last item, unless
        // that is the punching of an insert.
        for (const RangeItem& item : range.items)
            TakeItemForValidator(record, item);
    }
    return records;
}
