// A watermark on one page of a preview. The cell is that page in the memory context, and nothing is drawn outside it.
// By now the painter has turned the record's position into pixels, and has written the description's scale.
#pragma once

#include "ui/framework/controls/dialog.h"
#include "ui/pages/previews/preview_description.h"

void PreviewDrawWatermark(Dialog dialog, HDC dc, const PreviewDescription& preview, const RECT& cell);

// An image is drawn from the sheet's preview bitmap file while that exists, else from WMImageName. So before a paint,
// this makes the file a copy of the record's bitmap, or deletes it when the record has none.
void PreviewProvideImage(const SheetContext& sheet, const WatermarkRecord& record);

struct StretchedCopy {
    POINT from;
    SIZE fromSize;
    POINT to;
    SIZE toSize;
};
// Trims the destination to the rectangle, and the source in proportion. Of a copy that lies outside no area is left.
void PreviewClipBlit(StretchedCopy& copy, const RECT& clip);
