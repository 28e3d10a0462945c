/*
 * Works out what a page range is printed with by laying the exceptions over it in list order and
 * filling the rest from JobFeatures. ExceptionIndex finds the records that touch a range through
 * levels of enclosing spans; ExceptionCollector asks it once, when it is made, and works on that
 * result. To share out pages, a method starts with the whole range as uncovered and lets
 * takeUncoveredRange cut out what each record claims, so that the earlier record wins. The media
 * of a finishing subset may reach past the range, so they are looked up anew and remembered in the
 * index, which has to forget them when the job changes.
 */
#include "engine/validation/TKV_ExceptionCollector.h"

#include <algorithm>

#include "pal/containers.h"

namespace {

// A pair can be set and still hold kUnset. That is no choice, and the page is left to a later
// record or to the job.
bool IsChosen(const OptionPair& pair) { return pair.set && pair.value != kUnset; }

}  // namespace

// The first level has one span for each record at the same position, so that a position found
// there leads straight to the record.
ExceptionIndex::ExceptionIndex(const std::vector<ExceptionRecord>& records, std::optional<WideView> mediumOfUnnamed)
    : _records(records), _mediumOfUnnamed(mediumOfUnnamed) {
    std::ranges::transform(records, std::back_inserter(_levels.emplace_back()), PagesOf);
    _coverBlocks(0);
}

// The record must already stand at this position in the borrowed list. Those behind it have moved
// up by one, so the blocks from here on are covered anew.
void ExceptionIndex::insert(size_t position) {
    _levels.front().insert(_levels.front().begin() + position, PagesOf(_records[position]));
    _coverBlocks(position);
}

// Rebuilds the upper levels from the first changed entry on, until a level fits in one block. With
// 100 records the next level has 4 blocks, and there it ends. After an insert at 70, blocks 0 and
// 1 stay and the entries from 64 on are covered again.
void ExceptionIndex::_coverBlocks(size_t firstChanged) {
    for (size_t level = 0; _levels[level].size() > kBlock; ++level) {
        // Has to come before the references are taken, because growing _levels can move the
        // vectors in it.
        if (level + 1 == _levels.size()) _levels.emplace_back();
        const std::vector<PageSpan>& entries = _levels[level];
        std::vector<PageSpan>& blocks = _levels[level + 1];
        // The number of the first changed block is also the position of the first changed entry
        // one level up.
        firstChanged /= kBlock;
        // A level that is new has no blocks to keep. When a 33rd record is added at position 32,
        // the division gives 1, but the minimum gives 0, and all entries are covered.
        blocks.resize(std::min(firstChanged, blocks.size()));
        // Starts on a block boundary, so the first step pushes a block before back() is used.
        for (size_t index = blocks.size() * kBlock; index < entries.size(); ++index) {
            if (index % kBlock == 0) blocks.push_back(entries[index]);
            PageSpan& block = blocks.back();
            block = {std::min(block.firstPage, entries[index].firstPage),
                     std::max(block.lastPage, entries[index].lastPage)};
        }
    }
}

// The top level has at most kBlock entries, so its block 0 is all of it. An empty list has an
// empty first level and finds nothing.
ExceptionIndex::Records ExceptionIndex::find(const PageSpan& pages) const {
    Records found;
    _find(pages, _levels.size() - 1, 0, found);
    return found;
}

// An entry's position on one level is its block number on the level below. Going down in ascending
// order keeps the order of the list, on which the precedence of the records rests.
void ExceptionIndex::_find(const PageSpan& pages, size_t level, size_t block, Records& found) const {
    const std::vector<PageSpan>& entries = _levels[level];
    const size_t end = std::min((block + 1) * kBlock, entries.size());
    for (size_t index = block * kBlock; index < end; ++index) {
        const PageSpan& own = entries[index];
        // A block can overlap though none of its records does: 1..2 and 90..95 make a block of
        // 1..95. The level below sorts that out. A record whose pages run backwards is left out
        // there.
        if (!own.overlaps(pages)) continue;
        if (level > 0)
            _find(pages, level - 1, index, found);
        else if (own.firstPage <= own.lastPage)
            found.push_back(&_records[index]);
    }
}

// Without a medium for the unnamed, the flag alone decides, even for a record with an empty text.
bool ExceptionIndex::hasMedium(const ExceptionRecord& record) const {
    return !record.useBodyMedia || (_mediumOfUnnamed && !record.text.empty());
}

// The view points into the record or to the text given at construction, so both have to outlive
// the names collected from it.
WideView ExceptionIndex::mediumOf(const ExceptionRecord& record) const {
    return _mediumOfUnnamed && record.text.empty() ? *_mediumOfUnnamed : WideView(record.text);
}

// Index and job are held by reference and the records as pointers, so they must outlive the
// collector. A record inserted later is not seen, since the search is made only here.
ExceptionCollector::ExceptionCollector(const ExceptionIndex& exceptions, const JobFeatures& job, const PageSpan& pages,
                                       bool strictSubsetMedia)
    : _exceptions(exceptions),
      _job(job),
      _pages(pages),
      _strictSubsetMedia(strictSubsetMedia),
      _records(exceptions.find(pages)) {}

// The records in _records share a page with _pages, so what is left of them is not empty.
PageSpan ExceptionCollector::_clip(const ExceptionRecord& record) const {
    return {std::max(record.firstPage, _pages.firstPage), std::min(record.lastPage, _pages.lastPage)};
}

bool ExceptionCollector::takeUncoveredRange(const PageSpan& pages, std::vector<PageSpan>& uncovered) {
    const auto first = std::ranges::lower_bound(uncovered, pages.firstPage, {}, &PageSpan::lastPage);
    const auto last = std::ranges::upper_bound(first, uncovered.end(), pages.lastPage, {}, &PageSpan::firstPage);
    if (first == last) return false;

    // Between two spans at least one page has been taken, so a range that is wholly left lies in a
    // single span, and asking the first is enough. This and the remainders are worked out before
    // erase makes the iterators invalid.
    const bool whole = first->covers(pages);
    std::vector<PageSpan> left;
    if (first->firstPage < pages.firstPage) left.push_back({first->firstPage, pages.firstPage - 1});
    if (std::prev(last)->lastPage > pages.lastPage) left.push_back({pages.lastPage + 1, std::prev(last)->lastPage});
    // erase returns the place of the removed spans, so the remainders go in there and the order
    // holds.
    uncovered.insert(uncovered.erase(first, last), left.begin(), left.end());
    return whole;
}

// Media.

void ExceptionCollector::addMediumName(WideView name, MediumNames& names) {
    // Cut before the comparison, so that names that differ only past the cut count as one. The
    // list holds views, not copies of the text.
    name = name.substr(0, FittingLength(name, 30));
    if (std::ranges::find(names, name) == names.end()) names.push_back(name);
}

MediumNames ExceptionCollector::collectExceptionMedia() const {
    MediumNames names;
    std::vector<PageSpan> uncovered{_pages};
    for (const ExceptionRecord* record : _records) {
        if (!_exceptions.hasMedium(*record) || record->featureId == PageFeature::bodyMedium ||
            record->featureId == PageFeature::insertBefore || record->featureId == PageFeature::insertAfter)
            continue;
        // The pages must be taken first: they are gone even if the medium is then refused as
        // inconsistent, so that neither a later record nor the job gives them another one.
        if (takeUncoveredRange(_clip(*record), uncovered) &&
            (!_strictSubsetMedia || isSubsetMediumConsistent(_clip(*record))))
            addMediumName(_exceptions.mediumOf(*record), names);
    }
    if (!uncovered.empty() && _job.known()) addMediumName(_job.mediumName, names);
    return names;
}

// One subset on 7..12 gives 7..12 even if the question was about 5..8. Two on 1..5 and 6..9, asked
// about 5..6, give 1..9.
FinishingSubsets ExceptionCollector::findFinishingSubsets() const {
    FinishingSubsets subsets;
    std::ranges::copy_if(_records, std::back_inserter(subsets.records), &ExceptionRecord::subset);
    if (subsets.records.size() == 1) {
        subsets.pages = PagesOf(*subsets.records.front());
        subsets.result =
            subsets.pages.covers(_pages) ? FinishingSubsets::kOneAroundThem : FinishingSubsets::kOneOnPartOfThem;
    } else if (subsets.records.size() > 1) {
        subsets.result = FinishingSubsets::kSeveral;
        subsets.pages = _pages;
        for (const ExceptionRecord* subset : subsets.records) {
            subsets.pages.firstPage = std::min(subsets.pages.firstPage, subset->firstPage);
            subsets.pages.lastPage = std::max(subsets.pages.lastPage, subset->lastPage);
        }
    }
    return subsets;
}

// The record's own value goes before its finishing pair, and the job's destination comes last.
DWORD ExceptionCollector::destinationOf(const ExceptionRecord& record) const {
    if (record.value != kUnset) return record.value;
    return IsChosen(record.finishing.output) ? record.finishing.output.value : _job.destination;
}

// Without a subset the job's medium stands alone, and the caller gets -1..-1 as its pages.
MediumNames ExceptionCollector::collectRangeMedia(PageSpan& subset) const {
    const FinishingSubsets subsets = findFinishingSubsets();
    subset = subsets.pages;
    if (subsets.result != FinishingSubsets::kNone) return collectSubsetMedia(subsets);
    return _job.known() ? MediumNames{_job.mediumName} : MediumNames{};
}

// Only media that leave the printer where the subset does.
MediumNames ExceptionCollector::collectSubsetMedia(const FinishingSubsets& subsets) const {
    const PageSpan& subset = subsets.pages;
    DWORD destination = _job.destination;
    // If several subsets choose an output, the last one in the list sets the destination.
    for (const ExceptionRecord* record : subsets.records)
        if (record->value != kUnset || IsChosen(record->finishing.output)) destination = destinationOf(*record);

    std::optional<ExceptionIndex::SubsetMedia>& last = _exceptions.lastSubset;
    // Both must match, because the names below are filtered by destination.
    if (last && last->pages.isOn(subset) && last->destination == destination) return last->names;

    MediumNames names;
    std::vector<PageSpan> uncovered{subset};
    // Asks the index again instead of using _records, since the subset can reach past the pages in
    // question.
    for (const ExceptionRecord* record : _exceptions.find(subset)) {
        if (!_exceptions.hasMedium(*record) || record->featureId == PageFeature::bodyMedium) continue;
        const PageSpan clipped{std::max(record->firstPage, subset.firstPage),
                               std::min(record->lastPage, subset.lastPage)};
        // An insert adds its medium without claiming pages, so the medium of the pages themselves
        // is still found. Other records claim their pages before the destination is compared, so
        // one that goes elsewhere also keeps the job's medium from them.
        if ((IsInsert(record->featureId) || takeUncoveredRange(clipped, uncovered)) &&
            destinationOf(*record) == destination)
            addMediumName(_exceptions.mediumOf(*record), names);
    }
    if (!uncovered.empty() && _job.known()) addMediumName(_job.mediumName, names);
    last = {subset, destination, names};
    return names;
}

// Compares the medium and output on exactly these pages with those of a longer range around them: first for the pages
// under test, then for the given ones.
bool ExceptionCollector::isSubsetMediumConsistent(const PageSpan& pages) const {
    DWORD output = kUnset;
    for (const PageSpan& tested : {_pages, pages}) {
        WideView medium;
        const auto exact = std::ranges::find_if(
            _records, [&](const ExceptionRecord* record) { return PagesOf(*record).isOn(tested); });
        if (exact != _records.end() && (*exact)->finishing.output.value != kUnset) {
            output = (*exact)->finishing.output.value;
            medium = _exceptions.mediumOf(**exact);
        }
        for (const ExceptionRecord* record : _records) {
            // The first covering record of more than one page that has something to say decides.
            // One without a set output ends the search as consistent, one set to kUnset passes the
            // question on, and any other must match in output and medium.
            if (!PagesOf(*record).covers(tested) || record->firstPage == record->lastPage) continue;
            if (!record->finishing.output.set) break;
            if (record->finishing.output.value == kUnset) continue;
            if (record->finishing.output.value != output || _exceptions.mediumOf(*record) != medium) return false;
            break;
        }
    }
    return true;
}

// Sides and output.

void ExceptionCollector::addPlexValue(DWORD value, SettingValues& values) const { AddOnce(values, _job.plexOf(value)); }

void ExceptionCollector::addDestinationValue(DWORD value, SettingValues& values) const {
    AddOnce(values, _job.destinationOf(value));
}

// The parts come in the order of the list, with the job's at the end, not in page order. Each has
// a single value for its sides.
std::vector<PagesWithSides> ExceptionCollector::collectSides() const {
    std::vector<PagesWithSides> sides;
    std::vector<PageSpan> uncovered{_pages};
    for (const ExceptionRecord* record : _records)
        if (!IsInsert(record->featureId) && IsChosen(record->plex) && takeUncoveredRange(_clip(*record), uncovered))
            sides.push_back({_clip(*record), record->plex.value});
    for (const PageSpan& pages : uncovered)
        if (_job.known()) sides.push_back({pages, _job.plexMode});
    return sides;
}

SettingValues ExceptionCollector::collectPlexValues(bool withMarkers) const {
    SettingValues values;
    for (const ExceptionRecord* record : _records) {
        // Only an insert on exactly these pages leaves a marker; it stands in the list beside the
        // sides of the pages.
        if (!withMarkers || !PagesOf(*record).isOn(_pages) || record->subset) continue;
        if (record->featureId == PageFeature::insertBefore) addPlexValue(kBeforeMarker, values);
        if (record->featureId == PageFeature::insertAfter) addPlexValue(kAfterMarker, values);
    }
    for (const PagesWithSides& part : collectSides())
        addPlexValue(part.sides, values);
    return values;
}

SettingValues ExceptionCollector::collectDestinations() const {
    SettingValues values;
    std::vector<PageSpan> uncovered{_pages};
    // The loop's reference to the member keeps the temporary result alive until the loop ends.
    for (const ExceptionRecord* record : findFinishingSubsets().records) {
        if (!IsInsert(record->featureId) && !takeUncoveredRange(_clip(*record), uncovered)) continue;
        const OptionPair& output = record->finishing.output;
        // With neither an output nor a value of its own, the subset passes kUnset on, which
        // becomes the job's destination.
        addDestinationValue(IsChosen(output) ? output.value : record->value, values);
    }
    if (!uncovered.empty() && _job.known()) addDestinationValue(_job.destination, values);
    return values;
}

// Finishing.

void ExceptionCollector::addFinishingItem(FinishingItem item, FinishingItems& items) const {
    // The job's value is filled in before the comparison, so that an explicit value and an equal
    // one from the job become one item. The pages of the first one stay.
    if (item.value == kUnset && item.featureId == PageFeature::trim) item.value = _job.trim;
    if (item.value == kUnset && item.featureId == PageFeature::jog) item.value = _job.jog;
    const bool present = std::ranges::any_of(items, [&item](const FinishingItem& other) {
        return other.featureId == item.featureId && other.value == item.value;
    });
    if (!present) items.push_back(item);
}

FinishingItems ExceptionCollector::collectFinishingItems(DWORD featureUnderTest) const {
    // Pages are punched like other pages, but each insert as its own exception says. What is set on pages without a
    // medium of their own says nothing about holes.
    const auto countsForPunching = [&](const ExceptionRecord& record) {
        return featureUnderTest == PageFeature::medium && _exceptions.hasMedium(record) &&
               !IsInsert(record.featureId) && record.featureId != PageFeature::bodyMedium;
    };

    FinishingItems items;
    // One list for each feature, since a page can have its trim from one record and its jog from
    // another.
    std::vector<PageSpan> jogLeft{_pages}, trimLeft{_pages}, punchLeft{_pages}, sideLeft{_pages};
    for (const ExceptionRecord* record : _records) {
        const auto add = [&](DWORD featureId, DWORD value, std::vector<PageSpan>& left) {
            // The item keeps the full pages of its record, not the clipped ones:
            // checkFinishingAgainstDestination counts it only if they are exactly the pages under
            // test.
            if (takeUncoveredRange(_clip(*record), left)) addFinishingItem({featureId, value, PagesOf(*record)}, items);
        };
        const FinishingPairs& finishing = record->finishing;
        if (record->subset && IsChosen(finishing.jog)) add(PageFeature::jog, finishing.jog.value, jogLeft);
        if (record->subset && IsChosen(finishing.trim)) add(PageFeature::trim, finishing.trim.value, trimLeft);
        if (_job.punch != 0 && countsForPunching(*record)) add(PageFeature::punch, record->punch, punchLeft);
        if (record->side.set) add(PageFeature::side, record->side.value, sideLeft);
    }
    // Jog and trim of the job get ids of their own, so the checks for those set on the pages pass
    // over them.
    if (!jogLeft.empty() && _job.jog != 0) addFinishingItem({PageFeature::jobJog, _job.jog, {}}, items);
    if (!trimLeft.empty() && _job.trim != 0) addFinishingItem({PageFeature::jobTrim, _job.trim, {}}, items);
    // Unless a medium is tested, no record has claimed pages for punching, and the job's value
    // stands for them all. For an insert it is left out, as it says nothing about the insert's
    // sheet.
    if (!punchLeft.empty() && _job.punch != 0 && !IsInsert(featureUnderTest))
        addFinishingItem({PageFeature::punch, _job.punch, {}}, items);
    if (!sideLeft.empty()) addFinishingItem({PageFeature::side, _job.side, {}}, items);
    return items;
}

ExceptionIndex::Records ExceptionCollector::collectSameRangeExceptions(DWORD featureId) const {
    ExceptionIndex::Records inserts;
    std::ranges::copy_if(_records, std::back_inserter(inserts), [&](const ExceptionRecord* record) {
        return IsInsert(record->featureId) && record->featureId == featureId && PagesOf(*record).isOn(_pages);
    });
    return inserts;
}
