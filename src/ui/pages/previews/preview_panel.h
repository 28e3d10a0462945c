// The panel beside each of the older pages: the preview, the paper's size below it, up to five lines that name the
// chief settings, and the logo.
#pragma once

#include "ui/framework/controls/dialog.h"

void RedrawPreview(Dialog page);                    // before it returns
void PageOnPaint(Dialog page);                      // for PageRouting::onPaint
void PagePaintPreviewAndLogo(Dialog page, HDC dc);  // a device sheet has only the logo

// Brings caption and lines up to date, and draws the preview when asked to.
void PagePaintPreview(Dialog page, HDC dc, bool draw);
