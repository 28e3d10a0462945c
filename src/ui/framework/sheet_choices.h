// What the user has chosen so far: on the older page that edits a setting while it is active, else in the DEVMODE.
#pragma once

#include "ui/framework/controls/lists.h"

constexpr LONG kBookletLayout = 99;  // in the list of pages per sheet

bool SheetIsBookletOn(const SheetContext& sheet);
bool SheetIsNupOn(const SheetContext& sheet);             // several pages on a sheet
bool SheetHasCoversOrInserts(const SheetContext& sheet);  // or separators
DWORD SheetGetResolution(const SheetContext& sheet);      // dots per inch

// The radio buttons of the media page and of the colour page, whether the page is active or not.
LONG SheetGetCheckedOption(const SheetContext& sheet, Slot slot);  // -1 for none
SHORT SheetGetCheckedDuplex(const SheetContext& sheet);            // as dmDuplex; simplex for none
SHORT SheetGetCheckedColor(const SheetContext& sheet);             // as dmColor; 0 for none
