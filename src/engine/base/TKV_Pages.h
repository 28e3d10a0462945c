// Runs of pages, and the numbers of what can be set on them.
#pragma once

#include <cstdint>
#include <limits>

#include "engine/base/TKV_Settings.h"
#include "pal/win32.h"

struct PageSpan {
    LONG firstPage = 0;
    LONG lastPage = 0;  // included

    bool isOn(const PageSpan& other) const { return firstPage == other.firstPage && lastPage == other.lastPage; }
    bool overlaps(const PageSpan& other) const { return firstPage <= other.lastPage && lastPage >= other.firstPage; }
    bool endsBefore(const PageSpan& next) const { return int64_t{lastPage} + 1 == next.firstPage; }
    bool covers(const PageSpan& other) const { return firstPage <= other.firstPage && lastPage >= other.lastPage; }
};

inline constexpr PageSpan kAllPages{std::numeric_limits<LONG>::min(), std::numeric_limits<LONG>::max()};

// What a page exception sets. Pages, settings files and the comment writer use the same numbers.
namespace PageFeature {
enum : DWORD {
    jobTrim = Setting::trim,  // the job's own trim and jog among the settings of pages
    fold = 117,
    jobJog = 118,
    output = 224,
    staple = 225,
    bodyMedium = 231,
    medium = 232,
    insertBefore = 233,
    insertAfter = 234,
    plex = 235,
    side = 236,
    punch = 237,
    subset = 238,  // pages with their own finishing
    trim = 239,
    jog = 240,
    pageCopies = 241,
    otherInsert = 242,
    chapterStart = 300,
    rotation = 301,
    imageShift = 302,
    imageShiftRange = 303,
    mediumOrNone = 310,
};
}  // namespace PageFeature

// Those with one value on each page: a new one takes the place of the old on the pages that both have.
inline constexpr DWORD kMarkFeatures[] = {PageFeature::plex, PageFeature::side, PageFeature::chapterStart,
                                          PageFeature::rotation};

// A sheet of its own before or after a page. The validator knows a third kind of insert.
constexpr bool IsSheetInsert(DWORD featureId) {
    return featureId == PageFeature::insertBefore || featureId == PageFeature::insertAfter;
}
constexpr bool IsInsert(DWORD featureId) { return IsSheetInsert(featureId) || featureId == PageFeature::otherInsert; }

// A medium or an insert: what gives a range sheets of its own.
constexpr bool IsSubstitution(DWORD featureId) { return featureId == PageFeature::medium || IsSheetInsert(featureId); }
