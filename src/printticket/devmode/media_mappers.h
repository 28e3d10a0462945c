// Between print tickets and settings: papers, media types, resolution, output bin, overlays.
#pragma once

#include "config/config_ticket_options.h"
#include "printticket/devmode/DevmodeHolder.h"

// The sheets that a paper, a media type or a tray is chosen for.
enum class MediaFeatureKind { page, frontCover, backCover, separator, exception };

// The paper that is printed on: the page's own, unless the page is scaled to another.
bool DevmodeHasTargetPaper(const DevmodeHolder& holder);
SHORT DevmodeGetEffectivePaperId(const DevmodeHolder& holder);
LONG DevmodeGetEffectivePaperWidth(const DevmodeHolder& holder);   // 0.01 mm
LONG DevmodeGetEffectivePaperLength(const DevmodeHolder& holder);  // 0.01 mm
bool DevmodeIsUserPaperSize(const DevmodeHolder& holder);

// The printer's paper of that name in the Print Schema, which may be null, or of that size in microns; else a
// user-defined size. One that the printer doesn't take changes nothing. A page exception keeps no paper.
void DevmodeSetPaper(DevmodeHolder& holder, MediaFeatureKind kind, const WCHAR* schemaName, LONG width, LONG length);

// Media types count from 1. One that the printer lacks changes nothing.
bool IsMediaType(const DevmodeHolder& holder, LONG type);
void DevmodeSetFrontCoverMediaType(DevmodeHolder& holder, LONG type);
void DevmodeSetBackCoverMediaType(DevmodeHolder& holder, LONG type);
void DevmodeSetInterleaveMediaType(DevmodeHolder& holder, LONG type);

// False, and no change, when the printer has no option to take.
bool DevmodeSetResolutionByName(DevmodeHolder& holder, const TicketOption& option);
bool DevmodeSetOutputBinByName(DevmodeHolder& holder, const TicketOption& option);
void DevmodeSetResolutionByDpi(DevmodeHolder& holder, LONG x, LONG y);

// Overlays are chosen on the driver's pages only: a ticket tells of them, but cannot change them.
inline void DevmodeSetOverlayCreateName(DevmodeHolder&, WideView /*name*/) {}
inline void DevmodeSetOverlayInclude(DevmodeHolder&, bool /*overPage*/, WideView /*file*/, WideView /*secondFile*/) {}
