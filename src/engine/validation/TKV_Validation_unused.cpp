// What TKV_Validation offers and nothing in the driver calls.
#include <algorithm>
#include <set>

#include "engine/media/TKV_Media.h"
#include "engine/pages/TKV_PageLists.h"
#include "engine/preferences/TKV_Preference.h"
#include "engine/validation/TKV_Validation.h"

namespace {

// A type of -1 matches a record of any feature. Other values are cast because the feature ids are
// unsigned.
bool IsOfType(const ExceptionRecord& record, LONG type) {
    return type == -1 || record.featureId == static_cast<DWORD>(type);
}

// What can be set on marked exceptions: the group that holds the value, the feature to check, and its place.
const struct {
    // The key by which checkMarkedExceptions finds the row for _currentGroup. A group without a
    // row has nothing to store on marked exceptions.
    LONG group;
    DWORD featureId;
    // Called only once the value has passed the check, so it writes without asking again.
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
         // A subset keeps its output with the other finishing values. In any other record the
         // output is the value of the exception itself.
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

// _status is written on both paths, so a group that exists also clears an earlier error. For an
// unknown group kNoGroup is both the status and the answer.
LONG TKV_Validation::getCurrentChecked(LONG group) {
    _status = _hasGroup(group) ? 0 : kNoGroup;
    return _hasGroup(group) ? getGroupValue(group, true) : kNoGroup;
}

LONG TKV_Validation::applyGroupValue(LONG group, LONG value) {
    selectGroupValue(group, value);
    return 0;
}

// Sets the current and the kept value alike, so a later restoreGroup brings back kUnset and not
// what was chosen before. The loop counts through the group numbers, so the page groups must stay
// in one unbroken run from pagesSide to pagesTrim.
void TKV_Validation::resetExceptionGroups() {
    for (LONG group = SettingGroup::pagesSide; group <= SettingGroup::pagesTrim; ++group)
        for (bool current : {true, false})
            setGroupValue(group, kUnset, current);
}

void TKV_Validation::saveExceptionGroups() {
    for (LONG group = SettingGroup::pagesSide; group <= SettingGroup::pagesTrim; ++group)
        _saveGroup(group);
}

// A page group or selectedMedium is restored alone. Any other number restores all the page groups
// and then selectedMedium.
void TKV_Validation::restoreGroup(LONG group) {
    // With false the kept value is read, with true the current one is written. The kept value
    // stays, so a group can be restored more than once.
    const auto restore = [this](LONG one) { setGroupValue(one, getGroupValue(one, false), true); };
    const bool single =
        group == SettingGroup::selectedMedium || (group >= SettingGroup::pagesSide && group <= SettingGroup::pagesTrim);
    if (single) return restore(group);
    for (LONG one = SettingGroup::pagesSide; one <= SettingGroup::pagesTrim; ++one)
        restore(one);
    restore(SettingGroup::selectedMedium);
}

// Without media or a path it fails before anything is cleared, and the old state stays in use.
// When both are missing, kNoMedia is the status. After a reload the preference has to be set
// again: until then checkHeldExceptionFeature has no job to check against.
bool TKV_Validation::reload() {
    if (!_media || _constraintFilePath.empty()) {
        _status = _media ? kCannotOpen : kNoMedia;
        return false;
    }
    // Has to be cleared before the loading, since the result at the end is read from it.
    _status = 0;
    _currentGroup = 0;
    _preference = nullptr;
    _currentMediaName.clear();
    _job = {};
    _groups.clear();
    _extraExceptions.clear();
    _mediaUses.clear();
    clearExceptions();
    _hasJobExceptions = false;
    loadConstraintFile();
    addBuiltInRules();
    return _status == 0;
}

void TKV_Validation::setConstraintFilePath(WideView path) {
    // An empty path, or one as long as the capacity or longer, is ignored without a status, and
    // the earlier path stays. With a capacity of 260, a path of 259 characters is taken and one of
    // 260 is not.
    if (!path.empty() && path.size() < _constraintFilePath.capacity()) _constraintFilePath = path;
}

LONG TKV_Validation::checkExceptions() { return checkExceptionsAround(kAllPages.firstPage, kAllPages.lastPage); }

// Marks hold a page and a type instead of a position, so they are looked up again each time and
// survive insertions and removals. The result is null when no held exception fits any more. It
// points into _exceptions and is good only until that list changes.
ExceptionRecord* TKV_Validation::_markedException(const ExceptionMark& mark) {
    return EntryAt(_exceptions, findExceptionAt(mark.page, mark.page, kHeldExceptions, mark.type));
}

// The current group picks the row of kEdits, and its current value is tried on one marked
// exception after the other. The first conflict ends the loop and is returned. With apply, each
// record is changed as soon as it passes, so the marks after it are checked against the new value.
LONG TKV_Validation::checkMarkedExceptions(bool apply) {
    loadJobFeatures(true);
    const auto* edit = std::ranges::find(kEdits, _currentGroup, [](const auto& row) { return row.group; });
    if (edit == std::end(kEdits)) return 0;
    const LONG value = getGroupValue(_currentGroup, true);
    for (const ExceptionMark& mark : _marks) {
        ExceptionRecord* record = _markedException(mark);
        if (!record) continue;
        // A record that follows the body, or that names no medium, is checked with
        // _currentMediaName.
        const bool ownMedium = !record->useBodyMedia && !record->text.empty();
        const LONG conflict =
            checkHeldExceptionFeature(record->firstPage, record->lastPage,
                                      ownMedium ? WideView(record->text) : _currentMediaName, edit->featureId, value);
        if (conflict != 0) return conflict;
        if (apply) edit->store(*record, value);
    }
    return 0;
}

// A featureId of 0 means that each record is checked for its own feature. Pass load as false only
// when the job's features are loaded already.
LONG TKV_Validation::checkExceptionMedia(bool apply, bool load, DWORD featureId) {
    if (load) loadJobFeatures(true);
    for (const ExceptionMark& mark : _marks) {
        ExceptionRecord* record = _markedException(mark);
        if (!record) continue;
        if (const LONG conflict = _checkMediumOf(*record, featureId ? featureId : record->featureId, _currentMediaName))
            return conflict;
        if (apply) {
            // Both fields go together: checkMarkedExceptions takes the text for the record's own
            // medium only when useBodyMedia is off.
            record->useBodyMedia = false;
            record->text = _currentMediaName;
        }
    }
    return 0;
}

// Tries a medium on the marked exceptions and changes none of them. Without marks it returns
// before the job's features are loaded.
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
    // Only medium exceptions and inserts depend on the medium here; for other features there is no
    // conflict to find.
    if (featureId != PageFeature::medium && !IsInsert(featureId)) return 0;
    const DWORD output = featureId == PageFeature::medium ? 0 : record.value;
    return checkHeldExceptionFeature(record.firstPage, record.lastPage, medium, featureId, output);
}

// Over the exceptions that the validator holds. One without a medium has the job's.
LONG TKV_Validation::checkHeldExceptionFeature(LONG first, LONG last, WideView medium, DWORD featureId, DWORD value) {
    // Without a preference an empty name cannot be replaced by the job's medium, which is an
    // error. A named medium passes unchecked.
    if (!_preference) return medium.empty() ? kNoPreference : 0;
    const WideView jobMedium = _preference->getJobMediumName();
    // Built anew for each call, so it sees what checkMarkedExceptions stored in the records just
    // before.
    const ExceptionIndex index(_exceptions, jobMedium);
    const ExceptionCollector pages(index, _job, {first, last}, _strictSubsetMedia);
    const bool ofMedium = featureId == PageFeature::medium || IsInsert(featureId);
    const LONG conflict = _checkFeature(pages, featureId, medium.empty() ? jobMedium : medium, ofMedium ? 0 : value);
    // A medium that was turned down must not stay the current one, so the name goes back to that
    // of the kept selection, not of the current one.
    if (conflict != 0 && ofMedium)
        _currentMediaName = _catalogue().getMediumName(getGroupValue(SettingGroup::selectedMedium, false));
    return conflict;
}

// With a bad index the caller's record is left as it was. The result is also kept in _status,
// which getExceptionByRange, being const, doesn't do.
LONG TKV_Validation::getException(LONG index, ExceptionRecord& record) {
    const ExceptionRecord* found = EntryAt(_exceptions, index);
    if (found) record = *found;
    _status = found ? 0 : kBadIndex;
    return _status;
}

LONG TKV_Validation::getExceptionByRange(LONG first, LONG last, ExceptionRecord& record, LONG type) const {
    const LONG index = IndexWhere(_exceptions, [&](const ExceptionRecord& other) {
        return PagesOf(other).isOn({first, last}) && IsOfType(other, type);
    });
    if (index < 0) return kNoException;
    record = _exceptions[index];
    return 0;
}

// A mark is found on any page up to the high one.
LONG TKV_Validation::findExceptionAt(LONG page, LONG highPage, LONG searched, LONG type) const {
    // A single page is looked up as a range that begins and ends on it, so it is found anywhere
    // within an exception.
    const auto isOnPage = [page](const ExceptionRecord& record) { return PagesOf(record).covers({page, page}); };
    if (searched == kExtraExceptions) return IndexWhere(_extraExceptions, isOnPage);
    // Only marks use highPage: with page 3 and highPage 7, a mark on page 5 is found. The type
    // counts for held exceptions alone.
    if (searched != kHeldExceptions)
        return IndexWhere(_marks,
                          [&](const ExceptionMark& mark) { return page <= mark.page && mark.page <= highPage; });
    return IndexWhere(_exceptions,
                      [&](const ExceptionRecord& record) { return isOnPage(record) && IsOfType(record, type); });
}

// The exception has to be inserted before it is marked, because markException refuses a page that
// has none. The old marks are dropped first, so checkMedia looks at the new exception only. A
// conflict is reported, but the exception stays.
LONG TKV_Validation::addPageException(LONG page, LONG medium, DWORD type) {
    ExceptionRecord record;
    record.featureId = type;
    record.firstPage = record.lastPage = page;
    insertException(record);
    _marks.clear();
    markException(page, type);
    return checkMedia(_orBodyMedium(medium));
}

// Of several exceptions that begin on one page, the first goes.
LONG TKV_Validation::removePageExceptionsInRange(LONG first, LONG last, DWORD type) {
    std::set<LONG> done;
    std::vector<LONG> media;
    std::erase_if(_exceptions, [&](const ExceptionRecord& record) {
        // Only the first page decides: with a range from 3 to 8, an exception on pages 2 to 6
        // stays and one on 8 to 12 goes. The set is asked last, so that only records that fit
        // otherwise take up a page in it.
        if (record.featureId != type || record.firstPage < first || record.firstPage > last ||
            !done.insert(record.firstPage).second)
            return false;
        // Noted here because the name is gone with the record. A medium is listed once for each
        // exception removed, and so released as often.
        media.push_back(_catalogue().findMedium(record.text));
        return true;
    });
    // The index was built over the list as it was before the removal.
    _heldIndex.reset();
    for (LONG medium : media)
        releaseMedia(medium);
    return 0;
}

// An empty list doesn't empty the extra one: the result is then 0 and the earlier copy stays.
// copyExtraToExceptions works the same way in the other direction.
DWORD TKV_Validation::copyExceptionsToExtra() {
    if (!_exceptions.empty()) _extraExceptions = _exceptions;
    return static_cast<DWORD>(_exceptions.size());
}

DWORD TKV_Validation::copyExtraToExceptions() {
    if (!_extraExceptions.empty()) _exceptions = _extraExceptions;
    _heldIndex.reset();
    return static_cast<DWORD>(_extraExceptions.size());
}

// Marking the same page and type again adds nothing and still succeeds, so the loops over the
// marks meet each pair once.
LONG TKV_Validation::markException(LONG page, DWORD type) {
    if (findExceptionAt(page, page, kHeldExceptions, type) < 0) return kNoException;
    if (std::ranges::find(_marks, ExceptionMark{page, type}) == _marks.end()) _marks.push_back({page, type});
    return 0;
}

// Sets the name without checking it; checkExceptionMedia is the way that checks first.
LONG TKV_Validation::setMarkedExceptionsMedia(WideView medium) {
    if (_marks.empty()) return kNothingMarked;
    for (const ExceptionMark& mark : _marks)
        if (ExceptionRecord* record = EntryAt(_exceptions, findExceptionAt(mark.page, mark.page, kHeldExceptions)))
            record->text = medium;
    return 0;
}

void TKV_Validation::markMediaUse(LONG medium) {
    LONG position;
    if (findMediaUse(medium, position))
        ++_mediaUses[position].count;
    else
        _mediaUses.push_back({medium, 1});
}

// The number is resolved first, so that the medium checked is also the one counted. A medium with
// a conflict is never counted.
LONG TKV_Validation::applyMedia(LONG medium, bool record) {
    medium = _orBodyMedium(medium);
    const LONG conflict = checkMedia(medium);
    if (conflict == 0 && record) markMediaUse(medium);
    return conflict;
}

void TKV_Validation::selectMedia(LONG medium) {
    // Has to come before the new value is set, so that restoreGroup can go back to the earlier
    // medium.
    _saveGroup(SettingGroup::selectedMedium);
    medium = _orBodyMedium(medium);
    setGroupValue(SettingGroup::selectedMedium, medium, true);
    _currentMediaName = _catalogue().getMediumName(medium);
    // A medium without a name in the catalogue stands for the job's. If there is no preference to
    // ask, the name stays empty and _status says so, but the selection is kept.
    if (!_currentMediaName.empty()) return;
    if (_preference)
        _currentMediaName = _preference->getJobMediumName();
    else
        _status = kNoPreference;
}
