// The job that makes a watermark's overlay file: one page, printed through the printer itself. An escape tells the
// render module that the page is an overlay and where to write it. The caller's thread waits until the spooler has the
// document, and the render module starts the job on that thread.
#pragma once

#include <cstddef>

#include "pal/win32.h"

enum OverlayResult : LONG {
    OverlayMade = 0,
    OverlayTooLarge = 1,  // for the job's page
    OverlayFailed = -1,   // nothing was printed
};

// Texts are in the system's ANSI code page.
struct OverlayJobRequest {
    char cPrinterName[256] = {};
    char cOutputFile[256] = {};
    DWORD ulType = 0;        // WatermarkType
    DWORD ulResolution = 0;  // dots per inch, for the size check
    LONG lAngle = 0;         // tenths of a degree

    // Text
    char cText[128] = {};
    char cFaceName[32] = {};
    DWORD ulCharSet = 0;
    DWORD ulOutline = 0;
    DWORD ulPointSize = 0;
    COLORREF ulColor = 0;
    DWORD ulBold = 0;
    DWORD ulItalic = 0;
    DWORD ulRtl = 0;
    DWORD ulAltEscape = 0;

    // Image
    char cImageFile[256] = {};  // a BMP file
    DWORD ulScaleX = 0;         // percent
    DWORD ulScaleY = 0;

    // Results
    LONG lWidth = -1;  // dots
    LONG lHeight = -1;
    OverlayResult lResult = OverlayFailed;
    DWORD ulTextChanged = 0;  // the font's code page has the text otherwise, or not at all
};

// Whether the file was written shows only in the file: the render module does not say.
void MakeOverlayJob(OverlayJobRequest& request);

// What the render module gets between the start of the document and that of its page.
enum OverlayEscape { OverlayAltEscape = 4997, OverlayUsualEscape = 4999 };
struct OverlayEscapeRecord {
    LONG lWidth;
    LONG lHeight;
    char cOverlayFile[260];
};
static_assert(sizeof(OverlayEscapeRecord) == 268);
static_assert(offsetof(OverlayEscapeRecord, lHeight) == 4 && offsetof(OverlayEscapeRecord, cOverlayFile) == 8);
