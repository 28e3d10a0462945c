// What a page preview shows. It is filled anew for every paint, because the painter changes it.
#pragma once

#include "config/watermark_record.h"
#include "pal/lengths.h"

struct PreviewDescription {
    LONG PageWidth = 0;  // of the document's page, in 0.01 mm
    LONG PageHeight = 0;
    SHORT Orientation = 0;  // as dmOrientation
    bool Rotate180 = false;
    LONG Resolution = 0;     // dots per inch; the drawing does not depend on it
    LONG PagesPerSheet = 0;  // or kBookletLayout; 0 for a plain sheet without a sample page
    LONG PageOrder = 0;      // as sPageOrder
    LONG PosterTiles = 0;    // across and down
    bool PageBorders = false;

    // A copy: the painter turns its position from 0.01 mm into pixels.
    WatermarkRecord* Watermark = nullptr;
    bool WatermarkFirstPageOnly = false;

    int ControlId = 0;                 // whose place the preview takes
    bool CentreVertically = false;     // otherwise the sheet stands on the control's bottom edge
    bool ScaleToLargestPaper = false;  // otherwise every paper fills the control
    bool Envelope = false;
    bool Color = false;

    LONG Scale = 0;        // percent; 0 is 100
    LONG TargetWidth = 0;  // of the sheet that is printed on, in 0.01 mm; 0 for the page's own size
    LONG TargetHeight = 0;
    bool AnchorLeft = false;  // otherwise the page is centred on the sheet
    bool AnchorTop = false;
    bool FitToPage = false;  // Scale follows from the two sizes

    // Written by the painter for a watermark: pixels for each typographic point of the page.
    LONG PreviewScaleNum = 0;
    LONG PreviewScaleDen = 0;
};

// Papers that are longer than 14 inches are drawn as if they had that length.
constexpr LONG kLongestPreviewPaper = 14 * kHundredthsPerInch;
