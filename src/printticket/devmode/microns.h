// Print tickets measure in microns. Settings keep gutters, borders and offsets in dots of the job's resolution.
#pragma once

#include "pal/saturated.h"
#include "printticket/devmode/DevmodeHolder.h"

constexpr LONG kMicronsPerInch = 25400;

constexpr LONG HundredthsToMicrons(LONGLONG hundredths) { return Saturated<LONG>(hundredths * 10); }  // of a millimetre

// Dots lose the fraction of a micron on their way into a ticket. To the nearest dot, they come back as they were.
inline LONG MicronsToDots(const DevmodeHolder& holder, LONG microns) {
    const LONGLONG dots = LONGLONG{microns} * holder.devmode.priv.ulResolution;
    return Saturated<LONG>((dots + (microns < 0 ? -kMicronsPerInch : kMicronsPerInch) / 2) / kMicronsPerInch);
}
// 0 for settings without a resolution.
inline LONG DotsToMicrons(const DevmodeHolder& holder, LONGLONG dots) {
    const DWORD resolution = holder.devmode.priv.ulResolution;
    return resolution ? Saturated<LONG>(dots * kMicronsPerInch / resolution) : 0;
}
