// The page preview: a sheet of the chosen paper with a sample page or numbered pages, a poster's grid and a watermark.
//
//     WatermarkRecord shown = record;
//     PreviewDescription preview = {.PageWidth = 21000, .PageHeight = 29700, .Orientation = DMORIENT_PORTRAIT,
//                                   .Watermark = &shown, .ControlId = IDC_PREVIEW};
//     PreviewDrawPage(page, dc, preview);
#pragma once

#include "ui/framework/controls/dialog.h"
#include "ui/pages/previews/preview_description.h"

// The picture is built in memory and copied at once, so it does not flicker. Nothing is copied for a paper without a
// size, or when GDI cannot make a drawing object.
void PreviewDrawPage(Dialog dialog, HDC paintDc, PreviewDescription& preview);

// Turns a square into the place of a paper, whose size is in 0.01 mm. Returns the orientation of the pages on it: the
// other one for a paper that is wider than long.
SHORT PreviewFitPaper(RECT& square, SIZE paper, const PreviewDescription& preview,
                      const PrinterConfiguration& configuration);
