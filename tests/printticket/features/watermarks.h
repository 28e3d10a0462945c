// Watermarks for the user's list, with the overlay files that were made from them.
#pragma once

#include "config/settings_lists.h"
#include "driver/devmode/watermark_list.h"

// The record comes by value, so the caller's own stays as it was. Both paths share one base name:
// "draft" gives C:\Marks\draft.wmb and C:\Marks\draft.wmc.
inline WatermarkRecord withOverlay(WatermarkRecord record, const WideText& name) {
    SetFieldText(record.WMFileName, u"C:\\Marks\\" + name + u".wmb");
    SetFieldText(record.WMColorFile, u"C:\\Marks\\" + name + u".wmc");
    record.WMResolution = 600;
    record.WMWidth = record.WMHeight = 100;
    return record;
}

inline WatermarkRecord draftText() {
    // What is not set below keeps the value of the default text record.
    WatermarkRecord record = DefaultTextWatermark();
    SetFieldText(record.WMString, u"Draft: 2");
    SetFieldText(record.WMFace, u"David");
    SetFieldText(record.WMFontFile, u"C:\\Marks\\david.ttf");
    record.WMCharSet = 177;
    record.WMSize = 48;
    record.WMAngle = 300;
    record.WMBold = record.WMOutline = record.WMRTL = 1;
    record.WMColor = RGB(0x11, 0x22, 0x33);
    record.WMPlacement = WatermarkPlacement::topRight;
    // The two positions differ, as do the scales in logoImage(), so a mix-up of X and Y would
    // show.
    record.WMPositionX = 1270;
    record.WMPositionY = 254;
    return withOverlay(record, u"draft");
}

// A ticket loses the blank at the end.
inline WatermarkRecord spacedText() {
    WatermarkRecord record = DefaultTextWatermark();
    SetFieldText(record.WMString, u"COPY ");
    return withOverlay(record, u"copy");
}

inline WatermarkRecord logoImage() {
    // Unlike the text marks this one does not start from DefaultTextWatermark(), so it has to set
    // its type itself.
    WatermarkRecord record;
    record.WMType = WatermarkImage;
    SetFieldText(record.WMString, u"Logo");
    SetFieldText(record.WMImageName, u"C:\\Marks\\logo.png");
    record.WMScaleX = 50;
    record.WMScaleY = 75;
    record.WMTransparency = 50;
    return withOverlay(record, u"logo");
}
