// Answers for what the driver cannot do yet. Each function says so in the way in which its header lets it fail.
// Whoever builds one takes it out of here.
#include "driver/devmode/watermark_output.h"
#include "ui/framework/sheet_watermarks.h"

OverlayResult CreateWatermarkFile(const SheetContext& sheet, WatermarkRecord& record, bool trial) {
    WatermarkNameFiles(record, *sheet.config, trial);
    record.WMWidth = record.WMHeight = static_cast<DWORD>(-1);
    return OverlayFailed;
}
