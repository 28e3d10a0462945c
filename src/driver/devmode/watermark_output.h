// How a watermark reaches the paper. For most printers the driver prints it into an overlay file once and the settings
// name that file. On the XPS pipeline, and for images unless the printer takes plain images, the settings describe the
// watermark itself.
#pragma once

#include "config/configuration.h"
#include "driver/devmode/devmode.h"

bool WatermarkNeedsOverlay(const WatermarkRecord& record, const PrinterConfiguration& configuration);

// Names for the overlay files that are to be made, in the user's printer folder: one for monochrome jobs and one for
// colour jobs. Both are the same where one file serves. Without a file for colour its name is empty, as always when the
// watermark is only tried out.
void WatermarkNameFiles(WatermarkRecord& record, const PrinterConfiguration& configuration, bool trial);

// Makes it the watermark of the settings. An overlay that it needs is there already. The resolution is the job's, in
// dots per inch.
void WriteWatermark(DriverDevmode& settings, const WatermarkRecord& record, const PrinterConfiguration& configuration,
                    DWORD resolution);

// The way back, where the settings describe a text themselves.
WatermarkRecord ReadTextWatermark(const PrivateDevmode& settings);
void MoveToPlaceInSettings(WatermarkRecord& record, const PrivateDevmode& settings);

// The settings have no watermark afterwards. Its resolution and its size in dots stay.
void ClearWatermark(PrivateDevmode& settings);

// Parts of WriteWatermark: the overlay's file with its size, and the size in dots of an image that needs no overlay.
void NameWatermarkOverlay(PrivateDevmode& settings, const WatermarkRecord& record, bool forColor);
SIZE WatermarkImageSize(const WatermarkRecord& record, DWORD resolution);

bool IsColorJob(const DriverDevmode& settings);  // it takes the overlay for colour

// Deletes what was made from a watermark that is deleted or changed.
void WatermarkRemoveFiles(WatermarkRecord& record, const PrinterConfiguration& configuration);

// Reads only the size of a BMP file, in pixels. It is 0 when the file can't be read.
SIZE ReadFileToHeap(const WideText& path);
