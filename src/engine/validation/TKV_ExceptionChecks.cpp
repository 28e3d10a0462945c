// Checks of the page exceptions that the validator holds.
#include <algorithm>

#include "engine/media/TKV_Media.h"
#include "engine/pages/TKV_PageLists.h"
#include "engine/preferences/TKV_Preference.h"
#include "engine/validation/TKV_Validation.h"

namespace {

// Besides these records, _conflictsOf looks at plex and side records and at finishing subsets. A
// record of another kind gives no conflicts.
bool HasMedium(DWORD featureId) { return featureId == PageFeature::medium || IsInsert(featureId); }

}  // namespace

// Those of the preferences stand in for a job whose own the validator has never been given.
const std::vector<ExceptionRecord>& TKV_Validation::_checkedExceptions() const {
    // An empty list is not enough to turn to the preferences: with _hasJobExceptions set, the job
    // simply has none, and its empty list is the one to check.
    const bool hasNone = _exceptions.empty() && !_hasJobExceptions;
    return hasNone && _preference ? _preference->getExceptionTemplates() : _exceptions;
}

// All exceptions.

LONG TKV_Validation::checkExceptionsAround(LONG first, LONG last) {
    // With nothing to check the answer is 0, or kNoPreference when there were no preferences to
    // look in either.
    const std::vector<ExceptionRecord>& records = _checkedExceptions();
    if (records.empty()) return _preference ? 0 : kNoPreference;
    loadJobFeatures(false);
    // The address tells which list was chosen. The kept index belongs to _exceptions alone, so
    // templates get an index of their own, which lives until the call returns.
    if (&records != &_exceptions) return _checkExceptionsOn({first, last}, ExceptionIndex(records));
    return _checkExceptionsOn({first, last}, _indexOfHeld());
}

// Built on first use and kept. The index refers to _exceptions but has its own copy of the page
// spans, so a change to the list must reach it too, by insert() or by dropping it so that it is
// built here again.
const ExceptionIndex& TKV_Validation::_indexOfHeld() {
    if (!_heldIndex) _heldIndex.emplace(_exceptions);
    return *_heldIndex;
}

// Returns the message of the first conflict in list order, or 0.
LONG TKV_Validation::_checkExceptionsOn(PageSpan pages, const ExceptionIndex& exceptions) const {
    // The remembered names are views into the records and _job, found again by pages and
    // destination only. A changed job medium would go unnoticed, so each run starts without them.
    exceptions.lastSubset.reset();
    // Pages that leave the printer together are checked together.
    for (const ExceptionRecord* record : exceptions.find(pages))
        if (record->subset) {
            // Page 5 inside a subset on 3..8 becomes 3..8. The records were looked up before the
            // loop, so a subset that only touches the widened range does not widen it further.
            pages.firstPage = std::min(pages.firstPage, record->firstPage);
            pages.lastPage = std::max(pages.lastPage, record->lastPage);
        }
    for (const ExceptionRecord* record : exceptions.find(pages))
        if (const ExceptionConflicts conflicts = _conflictsOf(exceptions, *record); !conflicts.empty())
            return conflicts.front().messageId;
    return 0;
}

// Collects the conflicts of one record on its own pages, in the order of the table below.
// _checkExceptionsOn reports only the front one, so that order decides which message the user
// gets.
TKV_Validation::ExceptionConflicts TKV_Validation::_conflictsOf(const ExceptionIndex& exceptions,
                                                                const ExceptionRecord& record) const {
    const bool isMedium = record.featureId == PageFeature::medium;
    const bool isPlex = record.featureId == PageFeature::plex;
    const bool isSide = record.featureId == PageFeature::side;
    if (!HasMedium(record.featureId) && !isPlex && !isSide && !record.subset) return {};
    const bool ownMedium = !record.useBodyMedia && !record.text.empty();
    // A record that names no medium, or whose flag asks for the body's, is judged with the job's
    // medium.
    const WideView medium = ownMedium ? WideView(record.text) : _job.mediumName;
    const FinishingPairs& finishing = record.finishing;

    ExceptionConflicts conflicts;
    const auto add = [&](DWORD featureId, LONG firstPage, LONG message) {
        if (message != 0) conflicts.push_back({&record, featureId, firstPage, message});
    };
    // A record can meet several rows: an insert is checked for its output and for its punch. The
    // output comes from the finishing pair if that is set, else from record.value, and checkInsert
    // takes 0 as no choice.
    const struct {
        bool checked;
        DWORD featureId;
        DWORD value;
    } features[] = {
        {isMedium, PageFeature::medium, 0},
        {isPlex && record.plex.set, PageFeature::plex, record.plex.value},
        {isSide && record.side.set, PageFeature::side, record.side.value},
        {IsInsert(record.featureId), record.featureId, finishing.output.set ? finishing.output.value : record.value},
        {IsInsert(record.featureId), PageFeature::punch, record.punch},
        {record.subset && finishing.output.set, PageFeature::output, finishing.output.value},
        {record.subset && finishing.trim.set, PageFeature::trim, finishing.trim.value},
        {record.subset && finishing.jog.set, PageFeature::jog, finishing.jog.value},
    };
    const ExceptionCollector pages(exceptions, _job, PagesOf(record), _strictSubsetMedia);
    for (const auto& feature : features)
        if (feature.checked)
            add(feature.featureId, record.firstPage, _checkFeature(pages, feature.featureId, medium, feature.value));
    // A medium record that sets sides as well is tested again for each part of its pages with
    // equal sides, so that the conflict names the first page of that part.
    if (isMedium && record.plex.set)
        for (const PagesWithSides& part : pages.collectSides())
            add(PageFeature::plex, part.firstPage, _checkMediumWithSides(pages, medium, part.sides));
    return conflicts;
}

// What a job setting does to the held exceptions.

TKV_Validation::ExceptionConflicts TKV_Validation::_conflictsWith(LONG group, LONG value) {
    // The value has to be selected before the checks run, since _checkFeature reads the selected
    // plex of the job.
    setGroupValue(group, value, true);
    loadJobFeatures(false);
    const ExceptionIndex& exceptions = _indexOfHeld();
    exceptions.lastSubset.reset();
    ExceptionConflicts conflicts;
    for (const ExceptionRecord* record : exceptions.find(kAllPages))
        std::ranges::move(_conflictsOf(exceptions, *record), std::back_inserter(conflicts));
    return conflicts;
}

// A conflict that is there already is no reason to refuse another setting. Leaves the value selected.
LONG TKV_Validation::_newConflictWith(LONG group, LONG value) {
    const LONG before = getGroupValue(group, true);
    const ExceptionConflicts conflicts = _conflictsWith(group, value);
    if (conflicts.empty()) return 0;
    // The second run shows which conflicts the old value has already. Only this list is sorted,
    // for the binary search; the other keeps its order, so that the first new conflict in it is
    // the one reported.
    ExceptionConflicts known = _conflictsWith(group, before);
    std::ranges::sort(known);
    // The second run has left the old value selected.
    setGroupValue(group, value, true);
    const auto isNew = [&](const ExceptionConflict& conflict) { return !std::ranges::binary_search(known, conflict); };
    const auto found = std::ranges::find_if(conflicts, isNew);
    return found == conflicts.end() ? 0 : found->messageId;
}
