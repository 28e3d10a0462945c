// The watermarks of an open sheet and the overlay files that most printers need of them.
#pragma once

#include "driver/printing/overlay_job.h"
#include "ui/framework/context/sheet_context.h"

// Prints the watermark into overlay files and notes their names and size in the record, also when the files could not
// be made. For a text, WMChanged then says whether some of its characters are printed otherwise. A trial makes no file
// for colour.
OverlayResult CreateWatermarkFile(const SheetContext& sheet, WatermarkRecord& record, bool trial);

// Makes it the watermark of the sheet's settings, with its overlay files.
void ApplyWatermarkToDevmode(SheetContext& sheet, WatermarkRecord& record);
