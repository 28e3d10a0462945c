// The page exceptions that the validator holds, and the media that they use.

#include "engine/media/TKV_Media.h"
#include "engine/pages/TKV_PageLists.h"
#include "engine/validation/TKV_Validation.h"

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

void TKV_Validation::clearExceptions() {
    _exceptions.clear();
    _hasJobExceptions = true;
    _heldIndex.reset();
    _marks.clear();
    _currentGroup = 0;
}

// Media.

bool TKV_Validation::findMediaUse(LONG medium, LONG& position) const {
    const LONG found = IndexWhere(_mediaUses, [medium](const MediaUse& use) { return use.medium == medium; });
    if (found >= 0) position = found;
    return found >= 0;
}

void TKV_Validation::releaseMedia(LONG medium) {
    medium = _orBodyMedium(medium);
    LONG position;
    if (findMediaUse(medium, position) && --_mediaUses[position].count < 1)
        _mediaUses.erase(_mediaUses.begin() + position);
}
