// One watermark, as the per-printer settings file, the configuration and the property sheets keep it.
#pragma once

#include "pal/win32.h"

enum WatermarkType : DWORD { WatermarkNone = 0, WatermarkText = 1, WatermarkImage = 2 };

// The field names are the keys under which the settings files store the fields.
struct WatermarkRecord {
    DWORD WMType = WatermarkNone;  // none marks the end of a list
    WORD WMPlacement = 0;
    LONG WMPositionX = 0;  // 0.01 mm
    LONG WMPositionY = 0;
    SHORT WMTransparency = 0;  // percent
    WCHAR WMString[64] = {};   // the name in lists, and the text that is printed
    SHORT WMAngle = 0;         // tenths of a degree

    // Text
    WCHAR WMFace[33] = {};
    BYTE WMCharSet = 0;
    DWORD WMBold = 0;
    DWORD WMItalic = 0;
    DWORD WMSize = 0;  // points
    DWORD WMOutline = 0;
    COLORREF WMColor = 0;
    DWORD WMRTL = 0;

    // Image
    WCHAR WMImageName[260] = {};
    DWORD WMScaleX = 0;  // percent
    DWORD WMScaleY = 0;
    DWORD WMBmp = 0;  // the image file is a copy of the driver's own

    WCHAR WMFontFile[260] = {};      // of a text watermark
    WCHAR WMImageBmpName[260] = {};  // the image as a bitmap, used before WMImageName

    // The overlay files made from it
    SHORT WMResolution = 0;  // dots per inch
    DWORD WMWidth = 0;       // pixels
    DWORD WMHeight = 0;
    WCHAR WMFileName[260] = {};
    WCHAR WMColorFile[260] = {};
    DWORD WMChanged = 0;  // they must be made again

    bool operator==(const WatermarkRecord&) const = default;
};
