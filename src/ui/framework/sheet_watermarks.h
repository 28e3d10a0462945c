// The watermarks of an open sheet and the overlay files that most printers need of them.
#pragma once

#include "driver/printing/overlay_job.h"
#include "ui/framework/context/sheet_context.h"

// Prints the watermark into overlay files of its own and notes their names and size in the record, also when the files
// could not be made. For a text, WMChanged then says whether some of its characters are printed otherwise. A trial
// makes no file for colour.
OverlayResult CreateWatermarkFile(const SheetContext& sheet, WatermarkRecord& record, bool trial);

// False while an overlay that it needs is missing or shows it as it was before an edit.
bool IsWatermarkReady(const SheetContext& sheet, const WatermarkRecord& record);

// New overlay files take the place and the names of those that the record had: other documents print them too. False
// when they could not be made: the old ones are still there then, and a record without any has the names for the next
// attempt.
[[nodiscard]] bool MakeWatermarkReady(const SheetContext& sheet, WatermarkRecord& record);

// Makes it the watermark of the sheet's settings. False when it lacks its overlay, which they name all the same.
[[nodiscard]] bool ApplyWatermarkToDevmode(SheetContext& sheet, WatermarkRecord& record);
