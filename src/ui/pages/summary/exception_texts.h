// Page exceptions in words, for every list that shows them: the summary, the finishing page and the editor's own.
//
//     for (const RangeItem& item : ItemsOfRange(range))
//         list.addRow({PageSpanText(pages), page.plainString(ExceptionCaptionId(item.id, pages)),
//                      page.plainString(ExceptionValueId(item))});     // "3..5", "Insert before", "Top tray"
//
// A function that ends in Id returns a string id, and 0, whose string is empty, where there is nothing to say.
#pragma once

#include <optional>

#include "controller/controller_records.h"
#include "ui/framework/controls/dialog.h"

// Of the settings controller's range with this index
std::vector<RangeItem> ItemsOfRange(LONG range);
std::optional<DWORD> FindItemValue(std::span<const RangeItem> items, DWORD itemId);  // of the first such item
WideText MediumOfRange(LONG range);                                                  // the body's when it names none

WideText PageSpanText(PageSpan pages);  // "3..5", or "3"

// What an item sets. The finishing items of a subset have no caption; an image shift and punching have one.
DWORD ExceptionCaptionId(DWORD itemId, PageSpan pages);
// What it sets it to. A medium has only its name, and an image shift its offsets.
DWORD ExceptionValueId(RangeItem item);
// Where a subset that goes to the stapler is stapled; 0 for any other range.
DWORD SubsetStapleId(std::span<const RangeItem> items);

// "Front: 2.00, 0.00  Back: -2.00, 0.00"
WideText FrontAndBackText(Dialog page, std::span<const float> lengths);
// The same of a page's image shift, "pt" included
WideText ShiftOffsetsText(Dialog page, const std::array<float, 4>& offsets);
WideText TwoDecimalsText(float number);  // with a point in every locale

// A row of a table that names the values of a setting.
struct ValueName {
    DWORD value;
    DWORD stringId;
};
DWORD NameIdOf(DWORD value, std::span<const ValueName> names, DWORD otherwise);
