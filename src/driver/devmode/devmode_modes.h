// What the enumerated fields of the DEVMODE hold. The render module and stored settings rely on the numbers.
#pragma once

#include "pal/win32.h"

// dmCopies. The job ticket takes more copies than a DEVMODE can hold, which then has this number for them.
constexpr SHORT kTooManyCopies = 32766;
constexpr SHORT DevmodeCopies(LONG copies) {
    return copies > kTooManyCopies ? kTooManyCopies : static_cast<SHORT>(copies);
}

// sScale. The page lies at the top left of the paper unless it is centred.
namespace Scaling {
enum : SHORT {
    none = 0,

    // sScaleTarget is a percentage
    zoom = 2,
    zoomCentered = 66,

    // sScaleTarget is the paper that is printed on
    fitCentered = 1,
    fit = 33,
    actualSize = 4,
    actualSizeCentered = 68,

    // Accepted in a record that has them, though no page and no ticket chooses them
    otherWithPaper6 = 6,
    otherWithPaper128 = 128,
    otherFit = 129,
    otherWithoutTarget = 1024,
};
constexpr bool IsZoom(SHORT mode) { return mode == zoom || mode == zoomCentered; }
constexpr bool IsFit(SHORT mode) { return mode == fit || mode == fitCentered; }
constexpr bool IsActualSize(SHORT mode) { return mode == actualSize || mode == actualSizeCentered; }
}  // namespace Scaling

// PagesPerSheet holds the number of pages and, for the render module, these flags.
constexpr DWORD kPagesPerSheetFlags = 0x1C00;

// Of a booklet.
constexpr LONG kPagesPerFoldedSheet = 4;

// sPageBorders: the lines around each of several pages on a sheet.
namespace PageBorders {
enum : SHORT { none, solid, grid, corners, dashed, last = 5 };
}

// sPageOrder: the way in which pages fill a sheet, first along one direction, then along the other. A booklet with any
// order but the first is bound on the right.
namespace PageOrder {
enum : SHORT {
    rightBottom = 0,
    rightTop,
    leftBottom,
    leftTop,
    bottomRight = 16,
    topRight,
    bottomLeft,
    topLeft,
};
constexpr bool IsValid(SHORT order) {
    return (order >= rightBottom && order <= leftTop) || (order >= bottomRight && order <= topLeft);
}
}  // namespace PageOrder

// sPosterGrowth: a page covers so many sheets across and down; 0 for no poster.
constexpr SHORT kLargestPosterGrowth = 5;

// sPosterOrient
namespace PosterOrientation {
enum : SHORT { upright = 1, rotated };
}

// ulWMType; 0 is no watermark.
namespace WatermarkFlag {
enum : WORD {
    image = 0x2,         // wcWMFileName names the image
    overPage = 0x4,      // otherwise it lies under what the page prints
    text = 0x8,          // the text fields describe it
    outline = 0x10,      // of a text: only the outlines of its letters
    overlayFile = 0x20,  // wcWMFileName names an overlay file made from it
    other100 = 0x100,    // accepted with an overlay file, and left to the render module
    other200 = 0x200,
};
}

// sWMPages
namespace WatermarkPages {
enum : SHORT { all, first, allButFirst, last = 4 };
}

// usWMPlacement
namespace WatermarkPlacement {
enum : WORD { center, tiled, top, right, bottom, left, topLeft, topRight, bottomLeft, bottomRight, scaledToPage };
}

// sFrontCover, sBackCover. A printed separator (sSeparators) repeats the page before it.
namespace ExtraSheet {
enum : SHORT { none, blank, printed };
}

// sSeparatorSheet: where a print ticket puts separator sheets around the document.
namespace SeparatorSheet {
enum : SHORT { none, atStart, atBothEnds, atEnd };
}

// The paper code of a cover, a separator, an insert or a scaling target that is the page's own paper.
constexpr SHORT kPagePaper = -1;

// sMargins holds one of these and, for the render module, the flags.
namespace MarginMode {
enum : WORD { printer, edgeToEdge, user };
constexpr WORD kFlags = 0x300;
}  // namespace MarginMode

// ulColorMode
namespace ColorMode {
enum : WORD { monochrome = 0, optional = 1, forced = 42 };
}

// sProfile and sScreen: the colour profile and the halftone screen of raster output.
namespace ProfileChoice {
enum : SHORT { builtIn, none, usersFile };
}
namespace ScreenChoice {
enum : SHORT { builtIn, usersFile };
}

// sImageType: how much the XPS pipeline compresses images. The usual is the same as jpegMedium.
namespace ImageType {
enum : SHORT { usual, jpegHigh, jpegMedium, jpegLow, png };
}

// sBitmapFonts: how TrueType fonts are downloaded.
namespace FontDownload {
enum : SHORT { outlines = 0, bitmaps = 32767 };
}

// ulLanguageFeatures: the flags that the user chooses, for PostScript. Mirror and negative also hold on the XPS
// pipeline, mirror also for images. PCL has other meanings for the same bits, which the description decides.
namespace LanguageFeature {
enum : DWORD {
    noImageCompression = 0x1,
    noPassThrough = 0x2,
    noErrorPage = 0x4,
    mirror = 0x8,
    negative = 0x10,
    controlDBefore = 0x20,
    controlDAfter = 0x40,
    encapsulated = 0x80,   // EPS
    structured = 0x100,    // by the document structuring conventions
    taggedBinary = 0x200,  // TBCP

    // Not a choice: the printer scales by dmScale too
    appliesPublicScale = 0x80000000,
};
constexpr DWORD kControlD = controlDBefore | controlDAfter;
constexpr DWORD kFormats = encapsulated | structured | taggedBinary;
}  // namespace LanguageFeature

// sReverseOrder
namespace OutputOrder {
enum : SHORT {
    normal = 0,
    reverse = 1,
    manualDuplex = 16,
    manualDuplexBacksReversed = 48,
    manualDuplexBothReversed = 56,
};
}

// sOverlay: how wcOverlayFile, and wcOverlayFile2 where two are used, go with the pages.
namespace OverlayMode {
enum : SHORT {
    none = 0,
    create = 1,  // the job is made into an overlay
    over = 2,
    under = 4,
    oddEvenOver = 5,
    oddEvenUnder = 6,
    overWithExceptionUnder = 7,  // a page exception has an overlay that lies under its pages
    underWithExceptionUnder = 8,
    bothOver = 9,
    bothUnder = 10,
    last = 16,
};
}
