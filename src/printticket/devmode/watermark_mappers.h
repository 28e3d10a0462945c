// Between print tickets and settings: the watermark. Settings describe it themselves, or name an overlay file that was
// made from a watermark of the user's list; a ticket always describes it.
#pragma once

#include "printticket/devmode/DevmodeHolder.h"

WideText DevmodeFormatWatermarkColor(const DevmodeHolder& holder);  // "#FFC0C0C0"

// Of the list's record for the watermark; false and empty without one. An image has its bitmap in place of a font.
bool DevmodeIsWatermarkRtl(const DevmodeHolder& holder);
WideText DevmodeGetWatermarkFontFile(const DevmodeHolder& holder);

// A placement is a WatermarkPlacement, a usage one of WatermarkPages. Any other value stands for the first of them.
WORD WatermarkPlacementToCode(WORD stored);
WORD DevmodeGetWatermarkPlacement(const DevmodeHolder& holder);
SHORT DevmodeGetWatermarkUsage(const DevmodeHolder& holder);
void DevmodeSetWatermarkPlacement(DevmodeHolder& holder, WORD placement);
void DevmodeSetWatermarkUsage(DevmodeHolder& holder, SHORT usage);

// A text that is too long is cut. Other values out of range become those of a new watermark.
void DevmodeSetWatermarkText(DevmodeHolder& holder, WideView text);
void DevmodeSetWatermarkFont(DevmodeHolder& holder, WideView face);
void DevmodeSetWatermarkFontSize(DevmodeHolder& holder, LONG points);
void DevmodeSetWatermarkAngle(DevmodeHolder& holder, LONG degrees);
void DevmodeSetWatermarkOutline(DevmodeHolder& holder, bool outline);
void DevmodeSetWatermarkTransparency(DevmodeHolder& holder, LONG percent);
void DevmodeSetWatermarkOverlay(DevmodeHolder& holder, bool overPage);

// The first text of the list that looks like the one which the settings describe, in any character set; else null.
const WatermarkRecord* DevmodeFindTextWatermark(const DevmodeHolder& holder);

// Once the settings describe the ticket's watermark, with text, font, colour and scale: where the list has the same
// one, they get what was made from that. The watermark lies under the page then.
void DevmodeMatchWatermark(DevmodeHolder& holder, WatermarkType type);

// Text, font, size, angle and transparency stay for the next watermark.
void DevmodeClearWatermark(DevmodeHolder& holder);
