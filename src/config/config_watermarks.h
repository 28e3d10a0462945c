// The user's watermarks for a printer.
//
// Settings name a watermark by an overlay file that was made from it. Where no watermark has such a file, the results
// describe a plain one.
#pragma once

#include <span>

#include "config/configuration.h"

LONG ConfigGetWatermarkCount(const PrinterConfiguration& configuration);
std::span<const WatermarkRecord> ConfigGetWatermarks(const PrinterConfiguration& configuration);
// Saves them too. When that fails, as always when the saved ones could not be read, the list stays as it was.
[[nodiscard]] bool ConfigStoreWatermarks(PrinterConfiguration& configuration, std::span<const WatermarkRecord> records);

bool ConfigIsTextWatermark(const PrinterConfiguration& configuration, WideView fileName);
bool ConfigIsImageWatermark(const PrinterConfiguration& configuration, WideView fileName);

WideText ConfigGetWatermarkText(const PrinterConfiguration& configuration, WideView fileName);
WideText ConfigGetWatermarkFace(const PrinterConfiguration& configuration, WideView fileName);
DWORD ConfigGetWatermarkSize(const PrinterConfiguration& configuration, WideView fileName);   // points
SHORT ConfigGetWatermarkAngle(const PrinterConfiguration& configuration, WideView fileName);  // degrees
bool ConfigIsWatermarkOutline(const PrinterConfiguration& configuration, WideView fileName);
bool ConfigIsWatermarkBold(const PrinterConfiguration& configuration, WideView fileName);
bool ConfigIsWatermarkItalic(const PrinterConfiguration& configuration, WideView fileName);
WideText ConfigGetWatermarkImageName(const PrinterConfiguration& configuration, WideView fileName);  // else empty
const WCHAR* ConfigGetWatermarkImageFileName(const WatermarkRecord& image);  // its bitmap, where it has one

// "#FFFF0000" for red. The plain watermark is red where the printer has colour, and grey elsewhere.
WideText ConfigFormatWatermarkColor(const PrinterConfiguration& configuration, WideView fileName);
WideText ConfigFormatWatermarkColorAt(const PrinterConfiguration& configuration, LONG index);
WideText ConfigFormatDefaultWatermarkColor(const PrinterConfiguration& configuration);
