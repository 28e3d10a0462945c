// Page exceptions: ranges of pages that differ from the rest of the job. A range has items (PageFeature and a value)
// and may have a text, the name of its medium. Ranges of different kinds overlap freely; an edit changes the pages that
// it names and no others.
//
//     if (LONG conflict = UiCheckPageExceptionFeature({3, 5}, PageFeature::medium, name, 0)) return show(conflict);
//     UiSetPageRangeFeatureText({3, 5}, kMediumText, name, PageFeature::medium, 0);
//     UiSetPageRangeFeatureSimple({3, 5}, PageFeature::medium, 0);
//     UiLoadValidatorExceptions();
//
// An index holds until the next edit. Without a controller there are no ranges, and a function returns what is said
// after "else", otherwise 0, false or an empty text.
#pragma once

#include <span>

#include "controller/controller_records.h"

// Setting. A medium, an insert or a subset takes two calls: its text makes the range, its value completes it. The text
// has the id kMediumText, that of an insert the insert's own. Sides, side, rotation and chapter start have only a
// value.
void UiSetPageRangeFeatureText(PageSpan pages, DWORD textId, WideView text, DWORD featureId, DWORD value);
void UiSetPageRangeFeatureSimple(PageSpan pages, DWORD featureId, DWORD value);

// Further items of a range: its punching, and the finishing of a subset.
void UiSetPageRangeItem(LONG range, DWORD itemId, DWORD value);

// Removing. Sides, side, rotation and chapter start go from any pages; a medium, an insert or a subset (by
// PageFeature::output) only with the pages, and the first two with the value, of its range.
void UiRemoveFeatureFromPageRange(PageSpan pages, DWORD featureId, DWORD value);
void UiRemovePageRangeAt(LONG range);

// The way back from edits that turn out to conflict.
TKV_PageCollection UiCopyPageExceptions();
void UiPutBackPageExceptions(const TKV_PageCollection& pages);

// Reading.
DWORD UiGetPageExceptionEdits();  // another number after each edit: a list keeps the one that it shows
LONG UiGetPageRangeCount();
PageSpan UiGetPageRange(LONG range);  // -1 to -1 for one that is not there
LONG UiGetPageRangeItemCount(LONG range);
RangeItem UiGetPageRangeItem(LONG range, LONG item);
PageRangeText UiGetPageRangeSetting(LONG range, LONG text = 0);
LONG UiFindPageRangeWithItem(PageSpan pages, DWORD itemId);  // the first that covers these pages, or -1; else -1

// Image shifts have a list of their own, in page order and without overlaps. Neighbours that say the same are joined.
void UiRemoveShiftRangesWithin(PageSpan pages);  // the one that covers these pages
void UiClearShiftRanges();
LONG UiGetShiftRangeCount();
PageSpan UiGetShiftRangeBounds(LONG range);
ShiftItem UiGetShiftSetting(LONG range, LONG item = 0);

// Conflicts: the string id of a message, 0 for none, or a negative status of the engine.

// Whether these pages could have this value. Nothing is stored.
LONG UiCheckPageExceptionFeature(PageSpan pages, DWORD featureId, WideView medium, DWORD value);
LONG UiCheckHolesInPageRange(LONG range);  // whether its sheets can be punched like the job
// To be called after an edit, so that later changes of job settings are checked against it. It costs nothing until
// then.
void UiLoadValidatorExceptions();
// Checks the whole job: true without a conflict. The other two tell what it has found.
bool UiValidatePageExceptions();
LONG UiGetValidationErrorCount();  // else 1
LONG UiGetValidationErrorCode(LONG index);

// Thousands of picked pages. Each of the calls above goes through all ranges; these do so once for all spans.

// How many of the spans pass UiCheckPageExceptionFeature before the first conflict; else all.
size_t UiCountAllowedSpans(std::span<const PageSpan> spans, DWORD featureId, WideView medium, DWORD value);
// Gives each span a range on this medium, punched like the job.
void UiSetMediumOnSpans(std::span<const PageSpan> spans, WideView medium);
// Adds an insert before or after each span, punched like the job.
void UiSetInsertOnSpans(std::span<const PageSpan> spans, DWORD featureId, WideView medium, DWORD value);
// Any of sides, side, rotation and chapter start. kUnset takes one from these pages.
void UiSetLayoutOnSpans(std::span<const PageSpan> spans, std::span<const RangeItem> layout);
// Makes each span a subset with this output, kUnset for that of the job, and these further items.
void UiSetSubsetOnSpans(std::span<const PageSpan> spans, DWORD output, std::span<const RangeItem> items);
void UiRemoveSubsetsFromSpans(std::span<const PageSpan> spans);  // what subsets have on other pages stays
bool UiHasSubsetOnSpans(std::span<const PageSpan> spans);        // on any of their pages
void UiSetShiftOnSpans(std::span<const PageSpan> spans, const ShiftSetting& setting);

// Nothing in the driver calls what follows.
void UiUpdatePageRangeItem(LONG range, DWORD itemId, DWORD value);  // only one that the range has
// The same for the range that UiFindPageRangeWithItem finds. The value 1 stands for the job's pattern of holes.
void UiSetPageRangeItemValue(PageSpan pages, DWORD itemId, DWORD value);
void UiRemovePageRangesWithItem(PageSpan pages, DWORD itemId);  // all that cover these pages
void UiRemovePageRange(PageSpan pages);  // the first medium or insert on exactly these pages, and their image shift
void UiClearPageRanges();                // image shifts too
LONG UiGetPageRangeSettingCount(LONG range);
void UiSetShiftRange(PageSpan pages, const ShiftSetting& setting);
