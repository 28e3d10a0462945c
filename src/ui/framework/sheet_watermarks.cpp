#include "ui/framework/sheet_watermarks.h"

#include "driver/devmode/watermark_output.h"
#include "ui/framework/sheet_choices.h"

void ApplyWatermarkToDevmode(SheetContext& sheet, WatermarkRecord& record) {
    if (WatermarkNeedsOverlay(record, *sheet.config) && !*record.WMFileName) {
        CreateWatermarkFile(sheet, record, false);
        record.WMChanged = 0;
    }
    WriteWatermark(*sheet.devmode, record, *sheet.config, SheetGetResolution(sheet));
}
