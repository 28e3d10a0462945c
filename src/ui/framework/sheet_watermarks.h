// The watermarks of an open sheet and the overlay files that most printers need of them.
#pragma once

#include "ui/framework/context/sheet_context.h"

// Prints the watermark into overlay files and notes their names and size in the record.
enum OverlayResult : LONG {
    OverlayMade = 0,
    OverlayTooLarge = 1,
    OverlayFailed = -1,  // the record names files that do not exist
};
OverlayResult CreateWatermarkFile(const SheetContext& sheet, WatermarkRecord& record, bool trial);

// Makes it the watermark of the sheet's settings, with its overlay files.
void ApplyWatermarkToDevmode(SheetContext& sheet, WatermarkRecord& record);
