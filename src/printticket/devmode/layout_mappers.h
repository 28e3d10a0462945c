// Between print tickets and settings: how pages lie on sheets and how the sheets are bound. Lengths are in microns.
#pragma once

#include "printticket/devmode/DevmodeHolder.h"

// Sides and order

void DevmodeSetDuplex(DevmodeHolder& holder, SHORT duplex);  // DMDUP_...; simplex on a printer that has nothing else
bool DevmodeIsCollated(const DevmodeHolder& holder);
void DevmodeSetCollate(DevmodeHolder& holder, bool collated);

// Several pages on a sheet, and one page on several sheets. A count that the printer cannot do changes nothing.

void DevmodeSetPagesPerSheet(DevmodeHolder& holder, LONG pages);
void DevmodeSetPosterSheets(DevmodeHolder& holder, LONG sheets);

// A direction is a PageOrder. Two pages have only two directions, so the count is set first.
SHORT DevmodeGetNUpDirection(const DevmodeHolder& holder);
void DevmodeSetNUpDirection(DevmodeHolder& holder, SHORT direction);

void DevmodeSetNUpBorderWidth(DevmodeHolder& holder, LONG width);
void DevmodeSetNUpBorderLength(DevmodeHolder& holder, LONG length);  // of corner marks
// Makes a solid border dashed; a negative length makes a dashed one solid.
void DevmodeSetNUpBorderDashLength(DevmodeHolder& holder, LONG length);

// Binding

void DevmodeSetBooklet(DevmodeHolder& holder, bool booklet, SHORT order);  // a PageOrder; only a booklet takes it

// Edges of the page as it is read. A booklet has its gutter in the middle, whatever edge is named.
enum class BindingEdge { top, left, bottom, right, none };
void DevmodeSetBindingGutter(DevmodeHolder& holder, LONG gutter, BindingEdge edge);

// 0 for an edge that is not bound.
LONG DevmodeGetBindingGutterLeft(const DevmodeHolder& holder);
LONG DevmodeGetBindingGutterTop(const DevmodeHolder& holder);
LONG DevmodeGetBindingGutterRight(const DevmodeHolder& holder);
LONG DevmodeGetBindingGutterBottom(const DevmodeHolder& holder);

// Scaling. A new way to scale keeps the alignment when the way was the same before, and is centred otherwise.

LONG DevmodeGetScalePercent(const DevmodeHolder& holder);
void DevmodeSetScalePercent(DevmodeHolder& holder, LONG percent);  // when it is above 0

// The ticket's paper must be in the settings already: it becomes the paper that is printed on. A page that is fitted to
// it gets the paper back that it had when the settings were loaded.
void DevmodeSetScaleFitToPaper(DevmodeHolder& holder);
void DevmodeSetScaleActualSize(DevmodeHolder& holder);

bool IsScaleTopLeft(SHORT mode);
bool IsScaleCentered(SHORT mode);
void DevmodeSetScaleTopLeft(DevmodeHolder& holder);
void DevmodeSetScaleCentered(DevmodeHolder& holder);
