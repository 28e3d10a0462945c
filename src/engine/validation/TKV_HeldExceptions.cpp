// The page exceptions that the validator holds, the marks on them, and the media that they use.
#include <algorithm>
#include <set>

#include "engine/media/TKV_Media.h"
#include "engine/pages/TKV_PageLists.h"
#include "engine/preferences/TKV_Preference.h"
#include "engine/validation/TKV_Validation.h"

namespace {

bool IsOfType(const ExceptionRecord& record, LONG type) {
    return type == -1 || record.featureId == static_cast<DWORD>(type);
}

}  // namespace

// Exceptions.

// An exception goes before one whose pages include its own, and after those that begin on its first page or before it.
LONG TKV_Validation::findInsertPosition(LONG first, LONG last) const {
    LONG low = 0, high = getExceptionCount() - 1, position = 0;
    while (low <= high) {
        const LONG middle = (low + high) / 2;
        const ExceptionRecord& record = _exceptions[middle];
        if (first >= record.firstPage && last <= record.lastPage) return middle;
        if (first >= record.firstPage)
            low = position = middle + 1;
        else
            high = (position = middle) - 1;
    }
    return position;
}

void TKV_Validation::insertException(const ExceptionRecord& record) {
    const LONG position = findInsertPosition(record.firstPage, record.lastPage);
    _exceptions.insert(_exceptions.begin() + position, record);
    if (_heldIndex) _heldIndex->insert(position);
}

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
    const auto isOnPage = [page](const ExceptionRecord& record) { return PagesOf(record).covers({page, page}); };
    if (searched == kExtraExceptions) return IndexWhere(_extraExceptions, isOnPage);
    if (searched != kHeldExceptions)
        return IndexWhere(_marks,
                          [&](const ExceptionMark& mark) { return page <= mark.page && mark.page <= highPage; });
    return IndexWhere(_exceptions,
                      [&](const ExceptionRecord& record) { return isOnPage(record) && IsOfType(record, type); });
}

LONG TKV_Validation::addPageException(LONG page, LONG medium, DWORD type) {
    ExceptionRecord record;
    record.featureId = type;
    record.firstPage = record.lastPage = page;
    insertException(record);
    _marks.clear();
    markException(page, type);
    return checkMedia(_orBodyMedium(medium));
}

LONG TKV_Validation::removePageException(LONG page, DWORD type) {
    const LONG index = IndexWhere(_exceptions, [&](const ExceptionRecord& record) {
        return record.firstPage == page && record.featureId == type;
    });
    if (index < 0) return -1;
    const LONG medium = _catalogue().findMedium(_exceptions[index].text);
    _exceptions.erase(_exceptions.begin() + index);
    _heldIndex.reset();
    releaseMedia(medium);
    return 0;
}

// Of several exceptions that begin on one page, the first goes.
LONG TKV_Validation::removePageExceptionsInRange(LONG first, LONG last, DWORD type) {
    std::set<LONG> done;
    std::vector<LONG> media;
    std::erase_if(_exceptions, [&](const ExceptionRecord& record) {
        if (record.featureId != type || record.firstPage < first || record.firstPage > last ||
            !done.insert(record.firstPage).second)
            return false;
        media.push_back(_catalogue().findMedium(record.text));
        return true;
    });
    _heldIndex.reset();
    for (LONG medium : media)
        releaseMedia(medium);
    return 0;
}

void TKV_Validation::clearExceptions() {
    _exceptions.clear();
    _heldIndex.reset();
    _marks.clear();
    _currentGroup = 0;
}

DWORD TKV_Validation::copyExceptionsToExtra() {
    if (!_exceptions.empty()) _extraExceptions = _exceptions;
    return static_cast<DWORD>(_exceptions.size());
}

DWORD TKV_Validation::copyExtraToExceptions() {
    if (!_extraExceptions.empty()) _exceptions = _extraExceptions;
    _heldIndex.reset();
    return static_cast<DWORD>(_extraExceptions.size());
}

// Marks.

LONG TKV_Validation::markException(LONG page, DWORD type) {
    if (findExceptionAt(page, page, kHeldExceptions, type) < 0) return kNoException;
    if (std::ranges::find(_marks, ExceptionMark{page, type}) == _marks.end()) _marks.push_back({page, type});
    return 0;
}

LONG TKV_Validation::setMarkedExceptionsMedia(WideView medium) {
    if (_marks.empty()) return kNothingMarked;
    for (const ExceptionMark& mark : _marks)
        if (ExceptionRecord* record = EntryAt(_exceptions, findExceptionAt(mark.page, mark.page, kHeldExceptions)))
            record->text = medium;
    return 0;
}

// Media.

bool TKV_Validation::findMediaUse(LONG medium, LONG& position) const {
    const LONG found = IndexWhere(_mediaUses, [medium](const MediaUse& use) { return use.medium == medium; });
    if (found >= 0) position = found;
    return found >= 0;
}

void TKV_Validation::markMediaUse(LONG medium) {
    LONG position;
    if (findMediaUse(medium, position))
        ++_mediaUses[position].count;
    else
        _mediaUses.push_back({medium, 1});
}

void TKV_Validation::releaseMedia(LONG medium) {
    medium = _orBodyMedium(medium);
    LONG position;
    if (findMediaUse(medium, position) && --_mediaUses[position].count < 1)
        _mediaUses.erase(_mediaUses.begin() + position);
}

LONG TKV_Validation::applyMedia(LONG medium, bool record) {
    medium = _orBodyMedium(medium);
    const LONG conflict = checkMedia(medium);
    if (conflict == 0 && record) markMediaUse(medium);
    return conflict;
}

void TKV_Validation::selectMedia(LONG medium) {
    _saveGroup(SettingGroup::selectedMedium);
    medium = _orBodyMedium(medium);
    setGroupValue(SettingGroup::selectedMedium, medium, true);
    _currentMediaName = _catalogue().getMediumName(medium);
    if (!_currentMediaName.empty()) return;
    if (_preference)
        _currentMediaName = _preference->getJobMediumName();
    else
        _status = kNoPreference;
}
