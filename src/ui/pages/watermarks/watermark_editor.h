// The dialog in which the user makes or changes a text watermark.
#pragma once

#include "ui/framework/controls/dialog.h"

// Begins with the record, or with the default watermark when that is empty. What the user accepts is a text watermark
// without overlay files, whatever the record was.
std::optional<WatermarkRecord> AskForWatermark(Dialog page, const WatermarkRecord& record);
