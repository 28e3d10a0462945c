// The preview of the watermark page and of its editor: the document's paper with nothing on it but the watermark.
#pragma once

#include "ui/framework/controls/dialog.h"
#include "ui/pages/previews/preview_description.h"

PreviewDescription WatermarkPreviewSetup(const SheetContext& sheet);  // the paper alone

// For WM_PAINT: in the place of that control.
void WatermarkPaintPreview(Dialog dialog, int controlId, WatermarkRecord record);
