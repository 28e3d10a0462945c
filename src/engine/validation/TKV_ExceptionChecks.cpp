// Checks of page exceptions: all of them, or those that are marked for the setting at hand.
#include <algorithm>

#include "engine/media/TKV_Media.h"
#include "engine/pages/TKV_PageLists.h"
#include "engine/preferences/TKV_Preference.h"
#include "engine/validation/TKV_Validation.h"

namespace {

bool HasMedium(DWORD featureId) { return featureId == PageFeature::medium || IsInsert(featureId); }

// What can be set on marked exceptions: the group that holds the value, the feature to check, and its place.
const struct {
    LONG group;
    DWORD featureId;
    void (*store)(ExceptionRecord& record, DWORD value);
} kEdits[] = {
    {SettingGroup::pagesSide, PageFeature::side,
     [](ExceptionRecord& record, DWORD value) {
         record.side = {true, value};
     }},
    {SettingGroup::pagesPlex, PageFeature::plex,
     [](ExceptionRecord& record, DWORD value) {
         record.plex = {true, value};
     }},
    {SettingGroup::pagesOutput, PageFeature::output,
     [](ExceptionRecord& record, DWORD value) {
         if (record.subset)
             record.finishing.output = {true, value};
         else
             record.value = value;
     }},
    {SettingGroup::pagesTrim, PageFeature::trim,
     [](ExceptionRecord& record, DWORD value) {
         record.finishing.trim = {true, value};
     }},
    {SettingGroup::pagesJog, PageFeature::jog,
     [](ExceptionRecord& record, DWORD value) {
         record.finishing.jog = {true, value};
     }},
    {SettingGroup::pagesPunch, PageFeature::punch,
     [](ExceptionRecord& record, DWORD value) { record.punch = value != 0; }},
    {SettingGroup::pagesMediumOrNone, PageFeature::mediumOrNone,
     [](ExceptionRecord& record, DWORD value) { record.reserved = value; }},
};

}  // namespace

const std::vector<ExceptionRecord>& TKV_Validation::_checkedExceptions() const {
    return _exceptions.empty() && _preference ? _preference->getExceptionTemplates() : _exceptions;
}

// All exceptions.

LONG TKV_Validation::checkExceptions() { return checkExceptionsAround(kAllPages.firstPage, kAllPages.lastPage); }

LONG TKV_Validation::checkExceptionsAround(LONG first, LONG last) {
    const std::vector<ExceptionRecord>& records = _checkedExceptions();
    if (records.empty()) return _preference ? 0 : kNoPreference;
    loadJobFeatures(false);
    if (&records != &_exceptions) return _checkExceptionsOn({first, last}, ExceptionIndex(records));
    return _checkExceptionsOn({first, last}, _indexOfHeld());
}

const ExceptionIndex& TKV_Validation::_indexOfHeld() {
    if (!_heldIndex) _heldIndex.emplace(_exceptions);
    return *_heldIndex;
}

LONG TKV_Validation::_checkExceptionsOn(PageSpan pages, const ExceptionIndex& exceptions) const {
    exceptions.lastSubset.reset();
    // Pages that leave the printer together are checked together.
    for (const ExceptionRecord* record : exceptions.find(pages))
        if (record->subset) {
            pages.firstPage = std::min(pages.firstPage, record->firstPage);
            pages.lastPage = std::max(pages.lastPage, record->lastPage);
        }
    for (const ExceptionRecord* record : exceptions.find(pages))
        if (const ExceptionConflicts conflicts = _conflictsOf(exceptions, *record); !conflicts.empty())
            return conflicts.front().messageId;
    return 0;
}

TKV_Validation::ExceptionConflicts TKV_Validation::_conflictsOf(const ExceptionIndex& exceptions,
                                                                const ExceptionRecord& record) const {
    const bool isMedium = record.featureId == PageFeature::medium;
    const bool isPlex = record.featureId == PageFeature::plex;
    const bool isSide = record.featureId == PageFeature::side;
    if (!HasMedium(record.featureId) && !isPlex && !isSide && !record.subset) return {};
    const bool ownMedium = !record.useBodyMedia && !record.text.empty();
    const WideView medium = ownMedium ? WideView(record.text) : _job.mediumName;
    const FinishingPairs& finishing = record.finishing;

    ExceptionConflicts conflicts;
    const auto add = [&](DWORD featureId, LONG firstPage, LONG message) {
        if (message != 0) conflicts.push_back({&record, featureId, firstPage, message});
    };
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
    if (isMedium && record.plex.set)
        for (const PagesWithSides& part : pages.collectSides())
            add(PageFeature::plex, part.firstPage, _checkMediumWithSides(pages, medium, part.sides));
    return conflicts;
}

// What a job setting does to the held exceptions.

TKV_Validation::ExceptionConflicts TKV_Validation::_conflictsWith(LONG group, LONG value) {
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
    ExceptionConflicts known = _conflictsWith(group, before);
    std::ranges::sort(known);
    setGroupValue(group, value, true);
    const auto isNew = [&](const ExceptionConflict& conflict) { return !std::ranges::binary_search(known, conflict); };
    const auto found = std::ranges::find_if(conflicts, isNew);
    return found == conflicts.end() ? 0 : found->messageId;
}

// Marked exceptions. A mark whose exception is gone counts no more.

ExceptionRecord* TKV_Validation::_markedException(const ExceptionMark& mark) {
    return EntryAt(_exceptions, findExceptionAt(mark.page, mark.page, kHeldExceptions, mark.type));
}

LONG TKV_Validation::checkMarkedExceptions(bool apply) {
    loadJobFeatures(true);
    const auto* edit = std::ranges::find(kEdits, _currentGroup, [](const auto& row) { return row.group; });
    if (edit == std::end(kEdits)) return 0;
    const LONG value = getGroupValue(_currentGroup, true);
    for (const ExceptionMark& mark : _marks) {
        ExceptionRecord* record = _markedException(mark);
        if (!record) continue;
        const bool ownMedium = !record->useBodyMedia && !record->text.empty();
        const LONG conflict =
            checkHeldExceptionFeature(record->firstPage, record->lastPage,
                                      ownMedium ? WideView(record->text) : _currentMediaName, edit->featureId, value);
        if (conflict != 0) return conflict;
        if (apply) edit->store(*record, value);
    }
    return 0;
}

LONG TKV_Validation::checkExceptionMedia(bool apply, bool load, DWORD featureId) {
    if (load) loadJobFeatures(true);
    for (const ExceptionMark& mark : _marks) {
        ExceptionRecord* record = _markedException(mark);
        if (!record) continue;
        if (const LONG conflict = _checkMediumOf(*record, featureId ? featureId : record->featureId, _currentMediaName))
            return conflict;
        if (apply) {
            record->useBodyMedia = false;
            record->text = _currentMediaName;
        }
    }
    return 0;
}

LONG TKV_Validation::checkMedia(LONG medium) {
    if (_marks.empty()) return 0;
    loadJobFeatures(true);
    for (const ExceptionMark& mark : _marks)
        if (const ExceptionRecord* record = _markedException(mark))
            if (const LONG conflict = _checkMediumOf(*record, record->featureId, _catalogue().getMediumName(medium)))
                return conflict;
    return 0;
}

LONG TKV_Validation::_checkMediumOf(const ExceptionRecord& record, DWORD featureId, WideView medium) {
    if (!HasMedium(featureId)) return 0;
    const DWORD output = featureId == PageFeature::medium ? 0 : record.value;
    return checkHeldExceptionFeature(record.firstPage, record.lastPage, medium, featureId, output);
}
