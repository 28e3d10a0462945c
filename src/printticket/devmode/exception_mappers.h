// Between print tickets and the holder's page exceptions. An exception has the number n that its feature has in a
// ticket: 1 to kExceptionSlots.
#pragma once

#include "printticket/devmode/DevmodeHolder.h"

constexpr LONG kExceptionSlots = std::tuple_size_v<decltype(PageExceptions::styles)>;

inline ExceptionStyle& ExceptionStyleSlot(DevmodeHolder& holder, LONG n) { return holder.exceptions.styles.at(n - 1); }
inline const ExceptionStyle& ExceptionStyleSlot(const DevmodeHolder& holder, LONG n) {
    return holder.exceptions.styles.at(n - 1);
}

// Blank sheets are one kind, ExceptionSheetBefore, on whichever side of their pages they lie.
ExceptionType ExceptionSlotGetKind(const DevmodeHolder& holder, LONG n);
void ExceptionSlotSetKind(DevmodeHolder& holder, LONG n, ExceptionType kind);

ExceptionUsage ExceptionSlotGetUsage(const DevmodeHolder& holder, LONG n);
void ExceptionSlotSetUsage(DevmodeHolder& holder, LONG n, ExceptionUsage usage);  // and no page is listed

WideText ExceptionSlotFormatPages(const DevmodeHolder& holder, LONG n);  // "1,3,5"
void ExceptionSlotAddPage(DevmodeHolder& holder, LONG n, WORD page);     // while there is room: eight pages

void ExceptionSlotSetMediaType(DevmodeHolder& holder, LONG n, LONG type);  // from 1, when the printer has it

// A WatermarkPlacement. One that is to be scaled to the page is stored as centred.
WORD ExceptionSlotGetWatermarkPlacement(const DevmodeHolder& holder, LONG n);
void ExceptionSlotSetWatermarkPlacement(DevmodeHolder& holder, LONG n, WORD placement);

void ExceptionSlotSetOverlayFile(DevmodeHolder& holder, LONG n, WideView path);  // keeps the file's name, cut to fit
