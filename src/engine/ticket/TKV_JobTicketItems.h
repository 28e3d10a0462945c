// What is set on a range of pages, as a page exception has it.
#pragma once

#include "engine/pages/TKV_PageCollection.h"

// Applies one item to the record and leaves its other fields alone, so that calls for several
// items add up. An id without a case changes nothing.
inline void ApplyRangeItem(ExceptionSettings& record, const RangeItem& item) {
    const bool isChoice = item.value >= 1 && item.value <= 3;
    // Shared by the finishing items. Each marks the record as a subset, because finishing on
    // single pages applies to them as a set of their own.
    const auto finish = [&](OptionPair& pair, bool set = true) {
        record.subset = true;
        pair = {set, item.value};
    };
    switch (item.id) {
        case PageFeature::medium:
        case PageFeature::subset:
            record.featureId = item.id;
            break;
        case PageFeature::insertBefore:
        case PageFeature::insertAfter:
            record.featureId = item.id;
            // A value outside 1 to 3, such as 0 or 4, is stored as kUnset.
            record.value = isChoice ? item.value : kUnset;
            break;
        case PageFeature::plex:
            record.featureId = item.id;
            // Any other value leaves plex as it was, though featureId has already changed.
            if (isChoice || item.value == kUnset) record.plex = {true, item.value};
            break;
        case PageFeature::side:
            record.featureId = item.id;
            // Front and kUnset are kept; every other value means the back.
            record.side = {
                true, item.value == SheetSide::front || item.value == kUnset ? item.value : DWORD{SheetSide::back}};
            break;
        case PageFeature::rotation:
            record.featureId = item.id;
            record.rotate = {true, item.value};
            break;
        case PageFeature::chapterStart:
            // A value other than 1 changes nothing at all, so it does not take back a chapter
            // start set by an earlier item.
            if (item.value != 1) break;
            record.featureId = item.id;
            record.chapterStart = true;
            break;
        case PageFeature::punch:
            record.punch = item.value != 0;
            break;
        case PageFeature::pageCopies:
            record.pageCopies = item.value;
            break;
        case PageFeature::fold:
            finish(record.finishing.fold, false);
            break;
        case PageFeature::jog:
            finish(record.finishing.jog);
            break;
        case PageFeature::staple:
            finish(record.finishing.staple);
            break;
        case PageFeature::output:
            finish(record.finishing.output);
            break;
        case PageFeature::trim:
            finish(record.finishing.trim);
            break;
    }
}
