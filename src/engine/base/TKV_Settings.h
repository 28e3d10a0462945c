// The settings of a job by their identifiers, and the values that they take. Pages, the settings controller, the
// validator and the comment writer use the same numbers, and so do preferences files and constraint files.
#pragma once

#include "pal/win32.h"

// A flag is on with any value but 0. Three settings are read under other identifiers than they are set with.
// PageFeature has numbers of its own, some of them the same.
namespace Setting {
enum : WORD {
    // Media and sheets. A medium is a text: its name in the catalogue.
    bodyMedium = 101,
    secondMedium = 102,  // between transparencies
    frontCover = 103,    // Cover
    frontCoverMedium = 104,
    backCover = 105,  // Cover
    backCoverMedium = 106,
    errorPage = 107,  // ErrorPage
    errorPageMedium = 108,
    separator = 109,
    separatorMedium = 110,
    checkOnly = 111,  // has a group of rules but no value

    // Finishing
    sides = 112,        // Sides
    destination = 113,  // Destination
    staple = 114,       // Staple
    jog = 115,
    trim = 116,
    narrowBooks = 117,
    mirrorAxis = 119,  // MirrorAxis

    // The job and its way through the printer
    copies = 200,
    collate = 201,
    option202 = 202,   // read only
    printRange = 206,  // the first page; the last one is the extra argument
    print = 207,
    storeOn = 208,  // reads the flag of store
    store = 209,    // a flag and the name under which the printer keeps the job
    ripDestination = 210,
    ripPath = 211,  // reads the text of ripDestination
    printerRequired = 212,
    requiredPrinter = 213,  // reads the text of printerRequired
    email = 214,
    operatorMessage = 215,
    routing = 216,
    chargeNumber = 217,

    punch = 218,  // the pattern of holes, 0 for none
    frontCoverPunch = 219,
    backCoverPunch = 220,
    errorPagePunch = 221,  // read only: follows punch
    separatorPunch = 222,  // likewise

    proofSet = 223,
    userName = 224,
    title = 225,
    body = 226,
    bookletSize = 227,  // pages
    gret = 228,
    option229 = 229,  // stored and passed on
    option230 = 230,
    rotation = 232,    // Rotation
    sheetOrder = 233,  // SheetOrder

    // How the printer treats PDF
    pdfAutoCenter = 1381,
    pdfBinaryOk = 1382,
    pdfFitToPage = 1383,
    pdfPrinterHalftone = 1384,  // stored inverted
    pdfMediaMatchAll = 1385,
    pdfPrintAnnotations = 1386,

    // Check boxes of the PostScript options
    controlDBefore = 1163,
    controlDAfter = 1164,
    imageCompression = 1186,
    postScriptErrors = 1187,  // the printer prints a page about them
    passThrough = 1188,

    outputMode = 2000,  // OutputMode

    // What the preferences keep for the DEVMODE
    edgeToEdge = 2010,
    paperSource = 2012,
    centerScaledPage = 2013,
    scalePercent = 2014,
    rotate180 = 2015,
};
}  // namespace Setting

namespace Sides {
enum Code : WORD {
    oneSided = 1,
    longEdge,
    shortEdge,
    blankInterleaves,    // transparencies with an empty sheet after each
    printedInterleaves,  // transparencies with a paper copy after each
    booklet,
};
constexpr bool IsKnown(DWORD sides) { return sides >= oneSided && sides <= booklet; }
constexpr bool AreTransparencies(DWORD sides) { return sides == blankInterleaves || sides == printedInterleaves; }
}  // namespace Sides

// Where the sheets leave the printer: those of the job, of a subset or of an insert.
namespace Destination {
enum Code : WORD { top = 1, stapler, stacker, bookmaker, postprocessor, wireCombBinder, last = wireCombBinder };
}

// The kinds of finishing share one range of numbers. The job's own jog and trim are flags.
namespace Staple {
enum : WORD { none = 1, front, back, both, saddle };
}
namespace Jog {
enum : WORD { none = 6, alternate };
}
namespace Fold {
enum : WORD { none = 8, saddle };
}
namespace Trim {
enum : WORD { on = 10, off };
}

// What is printed on a cover.
namespace Cover {
enum : WORD { none = 1, frontSide, backSide, bothSides, inserted };
}

namespace ErrorPage {
enum : WORD { none = 1, onError, always, onePage };
}

// The side of the sheet on which a page exception puts its page.
namespace SheetSide {
enum : WORD { front = 1, back };
}

namespace Rotation {
enum : WORD { none = 1, by90, by180, by270 };
}

// Which way the image lies on the sheet, of the whole job or of some pages. Any value but the first is landscape.
namespace PlacementMode {
enum : DWORD { portrait = 1, landscape };
}

// Along which the back side's image shift mirrors the front's. Any value but the first is Y.
namespace MirrorAxis {
enum : DWORD { x = 1, ofRotatedJob = 3 };
}

namespace SheetOrder {
enum : WORD { faceDown = 1, faceUp, lastSheetFirst };
}

// What the user inserts into the comment block, and where.
namespace InsertionKind {
enum : DWORD { none = 1, text, file, textAndFile };
}
namespace InsertionPlace {
enum : DWORD { end = 1, start };
}

// What surrounds the lines of the comment block.
namespace OutputMode {
enum : WORD { plain = 1, pjl = 3, pdf = 4 };
}

constexpr DWORD kUsualPaperSource = 1024;  // as dmDefaultSource: the tray that has the job's medium
constexpr DWORD kUsualBookletSize = 88;    // pages; also the most that the bookmaker takes
