/*
 * Draws the document's paper with one watermark on it. The choices gathered from the sheet
 * describe the paper, and the watermark and colour choice are added to that description before the
 * drawing.
 */
#include "ui/pages/watermarks/watermark_preview_setup.h"

#include "config/config_language.h"
#include "ui/framework/controls/Painting.h"
#include "ui/pages/previews/page_preview.h"
#include "ui/pages/previews/preview_choices.h"
#include "ui/pages/previews/watermark_preview.h"

PreviewDescription WatermarkPreviewSetup(const SheetContext& sheet) {
    const PreviewChoices choices = PreviewGatherChoices(sheet);
    return {.PageWidth = choices.page.size.cx,
            .PageHeight = choices.page.size.cy,
            .Orientation = choices.layout.orientation,
            .Resolution = choices.resolution,
            .Envelope = choices.page.envelope};
}

void WatermarkPaintPreview(Dialog dialog, int controlId, WatermarkRecord record) {
    PreviewDescription preview = WatermarkPreviewSetup(dialog.sheet());
    // Points at this function's own copy, so a resolution set below reaches the drawing but not
    // the caller's record.
    preview.Watermark = &record;
    preview.ControlId = controlId;
    // Takes both offsets to be zero: 0 and 5 does not centre.
    preview.CentreVertically = record.WMPositionX == 0 && record.WMPositionY == 0;
    preview.Color = ConfigHasColorOption(dialog.config()) || ConfigHasForceColorOutput(dialog.config());
    if (record.WMType == WatermarkImage) {
        PreviewProvideImage(dialog.sheet(), record);
        // An image without a resolution of its own is printed at the job's.
        if (record.WMResolution <= 0) record.WMResolution = static_cast<SHORT>(preview.Resolution);
    }
    // The temporary Painting lives until this statement ends, so its dc outlasts the drawing.
    PreviewDrawPage(dialog, Painting(dialog).dc(), preview);
}
