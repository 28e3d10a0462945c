#include "controller/exception_records.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <utility>

#include "controller/controller_records.h"
#include "engine/pages/TKV_PageLists.h"
#include "engine/ticket/TKV_JobTicketItems.h"

namespace {

bool IsChoice(DWORD value) { return value >= 1 && value <= 3; }  // of sides, or of an insert's output

ExceptionRecord RecordOn(const PageSpan& pages) {
    ExceptionRecord record;
    record.firstPage = pages.firstPage;
    record.lastPage = pages.lastPage;
    return record;
}

void TakeMedium(ExceptionRecord& record, const PageRangeEntry& range) {
    if (range.texts.empty() || range.texts.front().text.empty()) return;
    record.text = range.texts.front().text;
    record.useBodyMedia = false;
}

// The fold of a subset is not kept: the printer is told the one that goes with the staple.
void TakeItem(ExceptionRecord& record, const RangeItem& item) {
    if (item.id != PageFeature::fold) ApplyRangeItem(record, item);
}

void TakeRange(ExceptionRecord& record, const PageRangeEntry& range) {
    TakeMedium(record, range);
    for (const RangeItem& item : range.items)
        TakeItem(record, item);
}

// Image shifts in settings files.
//
// A record has the four offsets only. The shift's mode is taken to be that of the job's image alignment, and its back
// side to follow the front when their offsets are equal. Where the user has chosen otherwise, the record's spare number
// says so; a reader that does not know this passes over it.
enum ShiftRemark : DWORD { kOtherMode = 0x100, kOtherPairing = 0x200 };

bool LooksPaired(const std::array<float, 4>& offsets) { return offsets[0] == offsets[2] && offsets[1] == offsets[3]; }

void TakeShift(ExceptionRecord& record, const ShiftRangeEntry& range, const JobSettingsRecord& job) {
    record.featureId = PageFeature::imageShift;
    record.shiftSet = true;
    if (range.settings.empty()) return;
    const ShiftSetting& shift = range.settings.front();
    record.shift = shift.offsets;
    if ((shift.modeWord == 1) != (job.placementMode == 1)) record.reserved |= kOtherMode;
    if (shift.pairingFlag != LooksPaired(shift.offsets)) record.reserved |= kOtherPairing;
}

ShiftSetting ShiftOf(const ExceptionRecord& record, const JobSettingsRecord& job, bool metric) {
    ShiftSetting shift{.pairingFlag = LooksPaired(record.shift),
                       .wordA = metric,
                       .modeWord = job.placementMode,
                       .offsets = record.shift};
    if ((record.reserved & kOtherMode) != 0) shift.modeWord = shift.modeWord == 1 ? 2 : 1;
    if ((record.reserved & kOtherPairing) != 0) shift.pairingFlag = !shift.pairingFlag;
    return shift;
}

// Restoring.

PageRangeEntry RangeOf(const ExceptionRecord& record, DWORD textId, DWORD value) {
    PageRangeEntry range{{record.firstPage, record.lastPage}, record.featureId, value, {{textId}}, {}};
    range.texts.front().text = record.text;
    range.items.push_back({record.featureId, value});
    return range;
}

PageRangeEntry SubsetOf(const ExceptionRecord& record) {
    const FinishingPairs& finishing = record.finishing;
    PageRangeEntry range = RangeOf(record, PageFeature::subset, finishing.output.value);
    range.setItem(PageFeature::jog, finishing.jog.value);
    range.setItem(PageFeature::trim, finishing.trim.value);
    range.setItem(PageFeature::output, finishing.output.value);  // which takes away what this output lacks
    range.setItem(PageFeature::staple, finishing.staple.value);
    range.setItem(PageFeature::jog, finishing.jog.value);
    range.setItem(PageFeature::fold, finishing.fold.value);
    return range;
}

class Restoration {
  public:
    Restoration(const JobSettingsRecord& job, bool metric) : _job(job), _metric(metric) {}

    void add(const ExceptionRecord& record);
    void moveInto(TKV_PageCollection& collection);

  private:
    struct PunchedMark : FeatureMark {
        DWORD punch;
    };

    DWORD _punchOf(const ExceptionRecord& record) const { return record.punch ? _job.punch : 0; }
    PageRangeEntry _punched(PageRangeEntry range, const ExceptionRecord& record) const {
        range.setItem(PageFeature::punch, _punchOf(record));
        return range;
    }
    void _addMark(const ExceptionRecord& record, DWORD value) {
        const FeatureMark mark{{record.firstPage, record.lastPage}, record.featureId, value};
        Overwrite(_marks[record.featureId], PunchedMark{mark, _punchOf(record)});
    }

    const JobSettingsRecord& _job;
    bool _metric;
    std::vector<PageRangeEntry> _inserts;  // each is a sheet of its own
    std::vector<PageRangeEntry> _media;
    std::vector<PageRangeEntry> _subsets;
    std::map<DWORD, std::vector<PunchedMark>> _marks;  // by feature
    std::vector<ShiftRangeEntry> _shifts;
};

void Restoration::add(const ExceptionRecord& record) {
    const PageSpan pages{record.firstPage, record.lastPage};
    if (!IsOnPages(pages) || pages.lastPage < pages.firstPage) return;
    if (record.shiftSet || record.featureId == PageFeature::imageShift)
        Overwrite(_shifts, {pages, PageFeature::imageShift, kUnset, {ShiftOf(record, _job, _metric)}});

    switch (record.featureId) {
        case PageFeature::medium:
            return Overwrite(_media, _punched(RangeOf(record, kMediumText, 0), record));
        case PageFeature::subset:
            return Overwrite(_subsets, _punched(SubsetOf(record), record));
        case PageFeature::insertBefore:
        case PageFeature::insertAfter:
            return _inserts.push_back(_punched(RangeOf(record, record.featureId, record.value), record));
        case PageFeature::plex:
            return _addMark(record, record.plex.value);
        case PageFeature::side:
            return _addMark(record, record.side.value);
        case PageFeature::rotation:
            return _addMark(record, record.rotate.value);
        case PageFeature::chapterStart:
            return _addMark(record, record.chapterStart ? 1 : kUnset);
    }
}

void Restoration::moveInto(TKV_PageCollection& collection) {
    std::vector<PageRangeEntry> ranges = std::move(_media);
    std::ranges::move(_subsets, std::back_inserter(ranges));
    std::ranges::move(_inserts, std::back_inserter(ranges));
    std::vector<FeatureMark> marks;
    for (const auto& [feature, ofFeature] : _marks)
        marks.insert(marks.end(), ofFeature.begin(), ofFeature.end());
    collection.assign(std::move(ranges), std::move(marks), std::move(_shifts));

    // Marks have no items; the ranges that the collection has made of them do.
    for (LONG index = 0; index < collection.getRangeCount(); ++index) {
        const PageRangeEntry& range = collection.getRanges()[index];
        if (!TKV_PageCollection::isMarkFeature(range.kind)) continue;
        const auto mark = std::ranges::lower_bound(_marks[range.kind], range.firstPage, {}, &PunchedMark::firstPage);
        collection.setItem(index, PageFeature::punch, mark->punch);
    }
}

// The validator.

// It judges a record by its feature, so that becomes the item's. An insert stays one with its punching, though: its
// medium would count as that of the pages beside it.
void TakeItemForValidator(ExceptionRecord& record, const RangeItem& item) {
    const bool staysInsert = item.id == PageFeature::punch && IsSheetInsert(record.featureId);
    if (item.id == Setting::jog || item.id == PageFeature::jobJog) TakeItem(record, {PageFeature::jog, item.value});
    if (item.id == PageFeature::subset) TakeItem(record, {PageFeature::output, item.value});
    TakeItem(record, item);
    if (!staysInsert) record.featureId = item.id;
}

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
        const auto shift = std::ranges::lower_bound(shifts, range.firstPage, {}, &ShiftRangeEntry::firstPage);
        if (shift != shifts.end() && shift->isOn(range)) {
            TakeShift(record, *shift, job);
            shiftSaved[shift - shifts.begin()] = true;
        }
        TakeRange(record, range);
    }
    for (size_t index = 0; index < shifts.size(); ++index)
        if (!shiftSaved[index]) TakeShift(records.emplace_back(RecordOn(shifts[index])), shifts[index], job);
    return records;
}

void RestoreFromRecords(TKV_PageCollection& collection, const ExceptionRecords& records, const JobSettingsRecord& job,
                        bool metric) {
    Restoration restoration(job, metric);
    for (const ExceptionRecord& record : records)
        restoration.add(record);
    restoration.moveInto(collection);
}

ExceptionRecords RecordsToValidate(const TKV_PageCollection& collection) {
    ExceptionRecords records;
    for (const PageRangeEntry& range : collection.getRanges())
        if (IsOnPages(range)) TakeRange(records.emplace_back(RecordOn(range)), range);
    return records;
}

// A record keeps what the earlier items of its range have set.
ExceptionRecords RecordsToHold(const TKV_PageCollection& collection) {
    ExceptionRecords records;
    for (const PageRangeEntry& range : collection.getRanges()) {
        if (!IsOnPages(range)) continue;
        ExceptionRecord record = RecordOn(range);
        TakeMedium(record, range);
        for (const RangeItem& item : range.items) {
            TakeItemForValidator(record, item);
            if (CountsForValidator(item)) records.push_back(record);
        }
    }
    return records;
}

ExceptionRecords RecordsToCheck(const TKV_PageCollection& collection, PageSpan pages, DWORD value, bool jobIsPunched) {
    const std::vector<PageRangeEntry>& ranges = collection.getRanges();
    PageSpan around = pages;
    for (const PageRangeEntry& range : ranges)
        if (range.overlaps(pages) && std::ranges::any_of(range.items, IsFinishing))
            around = {std::min(around.firstPage, range.firstPage), std::max(around.lastPage, range.lastPage)};

    ExceptionRecords records;
    for (const PageRangeEntry& range : ranges) {
        if (!range.overlaps(around) || !IsOnPages(range) || std::ranges::none_of(range.items, CountsForValidator))
            continue;
        ExceptionRecord& record = records.emplace_back(RecordOn(range));
        record.punch = jobIsPunched;
        record.value = IsChoice(value) ? value : kUnset;
        TakeMedium(record, range);
        for (const RangeItem& item : range.items)
            TakeItemForValidator(record, item);
    }
    return records;
}
