// The vocabulary of conflict rules. Constraint files hold these numbers.
#pragma once

#include "pal/win32.h"

// What a rule asks of a medium or a value. A condition that holds is a conflict, and so is an unknown one.
namespace Condition {
enum : SHORT {
    none = 0,
    oneSided = 1,
    oneSidedToo = 2,  // the same
    valueIsOne = 3,
    valueIsZero = 4,
    always = 5,

    // The medium against a paper size
    sizeLetter = 6,
    sizeA3 = 7,
    sizeA4 = 8,
    sizeTabloid = 9,
    size9x11 = 10,
    sizeA4Tab = 11,
    sizeA4TabToo = 14,  // the same
    sizeRA4 = 21,
    size8x10 = 22,
    size8_5x10 = 23,
    size9x12 = 24,
    noStandardSize = 16,  // against Letter, A3, A4 and Tabloid at once

    // Two media or values against each other
    mediaSizes = 12,
    values = 15,
    longEdges = 18,

    // The medium by itself
    secondTooLargeToStaple = 17,  // only in built-in rules
    notPrintable = 20,
    tooLargeToStaple = 25,
    notBindable = 32,
    notBindableToo = 35,  // the same
    notPunchable = 33,
    sizeNotPunchable = 34,

    // With the other settings
    bookletTooThick = 30,
    newValueIsOne = 31,
    oneSidedAsFrontCover = 36,  // the body medium, while the cover has none of its own
    oneSidedAsBackCover = 37,
    faceUpWithOneSidedMedia = 38,
    firstOneSidedFaceUp = 39,  // from here to oneSidedFaceUp all are the same
    oneSidedFaceUp = 43,
    valueIsTwo = 51,

    // The page exceptions are checked again with the new value. The last three mean this only in rules about pages.
    exceptionsOnBodyMedium = 19,
    exceptionsOnPlex = 28,
    exceptionsOnDestination = 29,
    exceptionsOnOutput = notBindable,
    exceptionsPunched = notPunchable,
    exceptionsPunchedToo = sizeNotPunchable,
};
}  // namespace Condition

// How a rule compares. Paper sizes and catalogue indexes are not greater or less when they are equal; all else is.
namespace Relation {
enum : SHORT { equal = 1, different, greater, less };
}

// What of two media is compared.
enum class MediaMeasure { storedSize = 1, shortEdge, longEdge, index };
